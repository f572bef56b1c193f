namespace Ironveil.Client;

/// <summary>A weapon for sale.</summary>
public sealed class WeaponShopItem : ShopItem
{
    public weaponType itemType;

    /// <summary>Larger ones are listed first.</summary>
    public int itemSort;
    public int itemAddSP;

    WeaponShopItem(CSVRow row)
        : base(row)
    {
        itemType = (weaponType)Number(row, "TYPE");
        itemSort = Number(row, "SORT");
        itemAddSP = Number(row, "ADD_SP");
    }

    public override Sprite? Picture => Load("Weapon", itemName);

    /// <summary>From a row of WeaponShopList; null for one that the table Weapon does not have.</summary>
    public static WeaponShopItem? Read(CSVRow row) =>
        ItemLook.Cell(CSVManager.CSVList.Weapon, row["ITEMCODE"] ?? "", "RANK") is { } rank ? new WeaponShopItem(row) { itemRank = Number(rank) } : null;
}
