namespace Ironveil.Client;

/// <summary>Converts codes of the tables Weapon and Equipitems to the categories used by list filters.</summary>
public class Sort_LobbyUIItem : Singleton<Sort_LobbyUIItem>
{
    /// <summary>Uses the columns GROUP and SLOT.</summary>
    public weaponType GetWeaponType(int group, int slot) => ItemRules.ClassOf(group, slot);

    /// <summary>
    /// Uses the column CHR_ITEM. Its numbers are slots of the body (<see cref="EquipManager.Part"/>), or kinds of items
    /// that cover several slots, such as 121 for a jacket with sleeves (<see cref="EquipManager.GetInfos"/>).
    /// </summary>
    public equipType GetEquitType(int CHR_ITEM) => CHR_ITEM switch
    {
        0 or 1 or 5 or 212 => equipType.Head,
        6 or 7 or 8 or 213 => equipType.Face,
        11 or 12 or 13 or 121 or 122 or 123 or 124 or 210 => equipType.Chest,
        16 or 17 or 19 => equipType.Arm,
        >= 250 and <= 255 => equipType.Leg,
        26 or 27 => equipType.Foot,
        >= 31 and <= 35 => equipType.Accessory,
        81 or 82 or 83 => equipType.Suit,
        _ => equipType.None,
    };
}
