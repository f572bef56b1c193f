namespace Ironveil.Client;

/// <summary>Gates of the own player's input. Weapon steps close and open them.</summary>
public static class InputBlock
{
    public static bool All;
    public static bool Fire;
    public static bool Reload;

    /// <summary>Of weapons.</summary>
    public static bool Change;

    /// <summary>A reload is running.</summary>
    public static bool DoReloading;

    static InputBlock() => Host.Forgetting += () => All = Fire = Reload = Change = DoReloading = false;
}
