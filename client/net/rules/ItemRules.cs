namespace Ironveil.Client;

/// <summary>What the client shows and the server charges alike.</summary>
public static class ItemRules
{
    /// <summary>The durability of a weapon without a scratch.</summary>
    public const int Whole = 10000;

    public const uint NameChange = 1029, NameColour = 1031, RepairCoupon = 4136;

    /// <summary>Keys to the supply box that a player can carry.</summary>
    public const int MostKeys = 500;

    /// <summary>Keys that open the supply box once.</summary>
    public const int KeysForBox = 2;

    /// <summary>With this many days left or more, an item never runs out, and a consumable is a counted stack.</summary>
    public const int Permanent = 15000;

    /// <summary>The month packages: consumables that bring their owner something every day.</summary>
    public const int PrivatePackage = 252633, GeneralPackage = 252634;

    /// <summary>Supply coins for a dismantled costume piece.</summary>
    public const int CoinsForCostume = 2;

    /// <summary>
    /// SP of a weapon's resale price for each capsule coin. With more coins, cheap weapons would pay for draws that bring
    /// better ones.
    /// </summary>
    const int ResaleForCoin = 600;

    const int WearForCash = 200;

    public static bool IsWeapon(string? code) => code is ['A', ..];

    public static bool IsCostume(string? code) => code is ['B', ..];

    /// <summary>The class of a weapon, by the columns GROUP and SLOT of its table.</summary>
    public static weaponType ClassOf(int group, int slot) => (group, slot) switch
    {
        (111, _) => weaponType.MeleeWeapon,
        (112, _) or (113, 1) => weaponType.SecondaryWeapon,
        (113, 0) or (114 or 115, _) => weaponType.AssaultRifle,
        (116 or 120, _) => weaponType.MachineGun,
        (117, _) => weaponType.SniperRifle,
        (119 or 121 or 122, _) => weaponType.ThrowingWeapon,
        _ => weaponType.None,
    };

    /// <summary>For one weapon: 50 for each full tenth that is missing.</summary>
    public static int RepairSp(int duration) => (Whole - duration) / 1000 * 50;

    /// <summary>A coupon pays for one broken weapon that is repaired by itself.</summary>
    public static bool TakesCoupon(int condition, bool isOneOfAll) => !isOneOfAll && condition <= 0;

    /// <summary>For all weapons at once: 5 for each 1000 points that they lack together, rounded up.</summary>
    public static int RepairCash(int wear) => (wear + WearForCash - 1) / WearForCash;

    /// <summary>
    /// What one of them costs. They are repaired one after the other, and the shares add up to the price of all.
    /// </summary>
    /// <param name="allWear">The wear of all weapons that are not repaired yet, this one included.</param>
    public static int RepairCashShare(int allWear, int wear) => RepairCash(allWear) - RepairCash(allWear - wear);

    /// <summary>SP capsule coins for a dismantled weapon.</summary>
    public static int CoinsForWeapon(int resale) => Math.Max(1, resale / ResaleForCoin);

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
