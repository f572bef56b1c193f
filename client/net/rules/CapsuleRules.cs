namespace Ironveil.Client;

/// <summary>What the capsule machines take.</summary>
public static class CapsuleRules
{
    /// <summary>Coins for one prize.</summary>
    public const int DrawCoins = 2, ShakeCoins = 3;

    /// <summary>Machines of odd numbers take the coins that are bought with cash, the others those for SP.</summary>
    public static bool TakesCash(int machine) => machine % 2 == 1;
}
