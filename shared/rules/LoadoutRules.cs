namespace Ironveil.Client;

/// <summary>The loadouts that a player prepares in the lobby: their number, and their slots.</summary>
public static class LoadoutRules
{
    public const int Primary = 0, Secondary = 5, Grenade = 10, Smoke = 11, Flash = 12, Melee = 13;

    /// <summary>The number of slots in messages and saved loadouts. Those without a name are always empty.</summary>
    public const int SlotCount = 17;

    /// <summary>The consumable that adds two loadouts.</summary>
    public const uint ExtraItem = 1017;

    /// <summary>The number of loadouts without <see cref="ExtraItem"/>.</summary>
    public const int DefaultCount = 2;

    /// <summary>The number of loadouts with <see cref="ExtraItem"/>.</summary>
    public const int MaxCount = 4;

    /// <summary>The slots that are the same in every loadout.</summary>
    public static readonly int[] ThrownSlots = [Grenade, Smoke, Flash];

    /// <summary>All slots that a player can fill, in the order of the keys 1 to 6.</summary>
    public static readonly int[] Slots = [Primary, Secondary, Melee, .. ThrownSlots];

    /// <summary>Whether a primary weapon of that GROUP is allowed in sniper rooms.</summary>
    public static bool IsForSnipers(int group) => group == WeaponGroups.SniperRifle;

    /// <summary>The slot for a weapon with that SLOT and GROUP in the table Weapon, or null.</summary>
    public static int? SlotFor(int slot, int group) => (slot, group) switch
    {
        (0, _) => Primary,
        (1, _) => Secondary,
        (2, _) => Melee,
        (3, WeaponGroups.Grenade) => Grenade,
        (3, WeaponGroups.Smoke) => Smoke,
        (3, WeaponGroups.Flash) => Flash,
        _ => null,
    };
}
