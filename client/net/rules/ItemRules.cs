namespace Ironveil.Client;

/// <summary>What the client shows and the server charges alike.</summary>
public static class ItemRules
{
    /// <summary>The durability of a weapon without a scratch.</summary>
    public const int Whole = 10000;

    public const uint NameChange = 1029, NameColour = 1031, RepairCoupon = 4136;

    /// <summary>Keys to the supply box that a player can carry.</summary>
    public const int MostKeys = 500;

    const int WearForCash = 200;

    /// <summary>For one weapon: 50 for each full tenth that is missing.</summary>
    public static int RepairSp(int duration) => (Whole - duration) / 1000 * 50;

    /// <summary>A coupon pays for one broken weapon that is repaired by itself.</summary>
    public static bool TakesCoupon(int condition, bool isOneOfAll) => !isOneOfAll && condition <= 0;

    /// <summary>For all weapons at once: 5 for each 1000 points that they lack together, rounded up.</summary>
    public static int RepairCash(int wear) => (wear + WearForCash - 1) / WearForCash;

    /// <summary>What one of them is charged: rounded down, so that the shares never come to more.</summary>
    public static int RepairCashShare(int wear) => wear / WearForCash;

    /// <param name="bonus">Percent, for its enchant level.</param>
    public static int Resale(int price, int bonus) => price * (100 + bonus) / 100;

    /// <summary>The upgrade kit for a class of weapons; 0 for thrown ones.</summary>
    public static uint KitFor(weaponType kind) => kind switch
    {
        weaponType.AssaultRifle or weaponType.SniperRifle or weaponType.MachineGun => 1260,
        weaponType.SecondaryWeapon => 1783,
        weaponType.MeleeWeapon => 1784,
        _ => 0,
    };
}
