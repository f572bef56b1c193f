namespace Ironveil.Server;

public sealed partial class Account
{
    /// <summary>A code of the table Colors; empty for the default colour.</summary>
    public string NameColour { get; set => field = Use(value); } = "";

    /// <summary>The progress towards emblems and titles.</summary>
    public Dictionary<Feat, int> Feats { get => Use(field); set => field = Use(value); } = [];
}
