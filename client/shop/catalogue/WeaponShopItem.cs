namespace Ironveil.Client;

/// <summary>A weapon.</summary>
public sealed class WeaponShopItem : ShopItem
{
    public weaponType itemType;

    /// <summary>Larger values are listed first.</summary>
    public int itemSort;

    [Unused] public int itemAddSP;

    WeaponShopItem(CSVRow row)
        : base(row)
    {
        itemType = (weaponType)Number(row, "TYPE");
        itemSort = Number(row, "SORT");
        itemAddSP = Number(row, "ADD_SP");
    }

    public override Sprite? Picture => Load("Weapon", itemName);

    /// <summary>Reads a row of WeaponShopList. Returns null for a weapon that is missing in the table Weapon.</summary>
    public static WeaponShopItem? Read(CSVRow row) =>
        ItemLook.Cell(CSVManager.CSVList.Weapon, row["ITEMCODE"] ?? "", "RANK") is { } rank
            ? new WeaponShopItem(row) { itemRank = Number(rank) }
            : null;
}
