namespace Ironveil.Client;

/// <summary>Blocks parts of the local player's input. Weapon actions set and clear these flags.</summary>
public static class InputBlock
{
    public static bool All;
    public static bool Fire;
    public static bool Reload;

    /// <summary>Changing weapons.</summary>
    public static bool Change;

    /// <summary>Whether a reload is in progress.</summary>
    public static bool DoReloading;

    static InputBlock() => Host.Resetting += () => All = Fire = Reload = Change = DoReloading = false;
}
