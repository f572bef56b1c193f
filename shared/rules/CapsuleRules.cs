namespace Ironveil.Client;

/// <summary>The prices of the capsule machines.</summary>
public static class CapsuleRules
{
    /// <summary>In coins.</summary>
    public const int DrawCoins = 2, ShakeCoins = 3;

    /// <summary>
    /// Whether a machine takes coins bought with cash, which machines with odd numbers do. The others take coins
    /// bought with SP.
    /// </summary>
    public static bool TakesCash(int machine) => machine % 2 == 1;
}
