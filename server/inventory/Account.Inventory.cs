namespace Ironveil.Server;

public sealed partial class Account
{
    /// <summary>Code of the table Colors; empty for the usual one.</summary>
    public string NameColour { get; set => field = Use(value); } = "";

    /// <summary>How often the player has done what emblems and titles are given for.</summary>
    public Dictionary<Feat, int> Feats { get => Use(field); set => field = Use(value); } = [];
}
