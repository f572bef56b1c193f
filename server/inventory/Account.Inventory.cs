namespace Ironveil.Server;

public sealed partial class Account
{
    /// <summary>A code of the table Colors; empty for the default colour.</summary>
    public string NameColour { get; set => field = Touch(value); } = "";

    /// <summary>The progress towards emblems and titles.</summary>
    public Dictionary<Feat, int> Feats { get => Touch(field); set => field = Touch(value); } = [];
}
