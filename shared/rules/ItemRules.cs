namespace Ironveil.Client;

/// <summary>Prices and limits for items, shown by the client and applied by the server.</summary>
public static class ItemRules
{
    /// <summary>Full durability of a weapon.</summary>
    public const int FullDurability = 10000;

    /// <summary>The CIDs of consumables.</summary>
    public const uint NameChange = 1029, NameColour = 1031, RepairCoupon = 4136;

    /// <summary>The highest enchantment grade of a weapon.</summary>
    public const byte TopGrade = 10;

    /// <summary>The maximum number of supply keys.</summary>
    public const int MaxKeys = 500;

    /// <summary>The maximum number of potions, and of resurrections, in a survival match.</summary>
    public const int MaxSurvivalItems = 99;

    /// <summary>The number of keys needed to open the supply box.</summary>
    public const int KeysForBox = 2;

    /// <summary>With this many days or more, an item never expires, and a consumable is a counted stack.</summary>
    public const int Permanent = 15000;

    /// <summary>The month packages, which give their owner items every day.</summary>
    public const int PrivatePackage = 252633, GeneralPackage = 252634;

    /// <summary>
    /// Supply coins for a dismantled outfit item. With more, renting the cheapest one would be the best way to buy
    /// coins.
    /// </summary>
    public const int CoinsForCostume = 1;

    /// <summary>
    /// The resale value in SP for which a dismantled weapon gives one capsule coin. With more coins, cheap weapons
    /// could be turned into draws with better prizes.
    /// </summary>
    const int ResaleForCoin = 600;

    /// <summary>The missing durability that costs one cash to repair.</summary>
    const int WearForCash = 200;

    public static bool IsWeapon(string? code) => code is ['A', ..];

    public static bool IsCostume(string? code) => code is ['B', ..];

    /// <summary>The class of a weapon from the columns GROUP and SLOT of its table.</summary>
    /// <param name="slot">Only matters for shotguns, which exist as primary and as secondary weapons.</param>
    public static weaponType ClassOf(int group, int slot) => group switch
    {
        WeaponGroups.Knife => weaponType.MeleeWeapon,
        WeaponGroups.Pistol => weaponType.SecondaryWeapon,
        WeaponGroups.Shotgun => ClassOfShotgun(slot),
        WeaponGroups.SubmachineGun or WeaponGroups.Rifle => weaponType.AssaultRifle,
        WeaponGroups.MachineGun or WeaponGroups.RotaryGun => weaponType.MachineGun,
        WeaponGroups.SniperRifle => weaponType.SniperRifle,
        WeaponGroups.Grenade or WeaponGroups.Smoke or WeaponGroups.Flash => weaponType.ThrowingWeapon,
        _ => weaponType.None,
    };

    static weaponType ClassOfShotgun(int slot) => slot switch
    {
        0 => weaponType.AssaultRifle,
        1 => weaponType.SecondaryWeapon,
        _ => weaponType.None,
    };

    /// <summary>The price to repair one weapon: 50 SP for each full tenth of durability that is missing.</summary>
    public static int RepairSp(int duration) => (FullDurability - duration) / 1000 * 50;

    /// <summary>A coupon can only repair a single broken weapon.</summary>
    public static bool TakesCoupon(int condition, bool isOneOfAll) => !isOneOfAll && condition <= 0;

    /// <summary>
    /// The price to repair all weapons: one cash for each 200 points of missing durability, rounded up.
    /// </summary>
    /// <param name="wear">The missing durability of all weapons together.</param>
    public static int RepairCash(int wear) => (wear + WearForCash - 1) / WearForCash;

    /// <summary>
    /// The price of a single weapon when all are repaired one after another. The prices add up to that for all
    /// weapons.
    /// </summary>
    /// <param name="allWear">The wear of all weapons that aren't repaired yet, including this one.</param>
    public static int RepairCashShare(int allWear, int wear) => RepairCash(allWear) - RepairCash(allWear - wear);

    /// <summary>SP capsule coins for a dismantled weapon.</summary>
    /// <param name="isPermanent">
    /// False for a rented weapon that has expired. It gives one coin, because a week's rent costs much less than the
    /// weapon is worth.
    /// </param>
    public static int CoinsForWeapon(int resale, bool isPermanent) =>
        isPermanent ? Math.Max(1, resale / ResaleForCoin) : 1;

    /// <summary>The value of an item when it is sold back.</summary>
    /// <param name="bonus">The percentage for its enchantment.</param>
    public static int Resale(int price, int bonus) => price * (100 + bonus) / 100;

    /// <summary>The CID of the upgrade kit for a class of weapons; 0 for grenades.</summary>
    public static uint KitFor(weaponType kind) => kind switch
    {
        weaponType.AssaultRifle or weaponType.SniperRifle or weaponType.MachineGun => 1260,
        weaponType.SecondaryWeapon => 1783,
        weaponType.MeleeWeapon => 1784,
        _ => 0,
    };
}
