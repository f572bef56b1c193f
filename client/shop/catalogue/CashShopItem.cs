namespace Ironveil.Client;

/// <summary>Money, coins or a package.</summary>
public sealed class CashShopItem : ShopItem
{
    public eCashItemType itemType;
    [Unused] public string? itemCid;

    /// <summary>Only in <see cref="ItemShopItem"/>, 1 means that real money is needed.</summary>
    [Unused] public int itemAddSP;

    /// <summary>Whether it is paid for with real money.</summary>
    public bool isPayMent;

    /// <param name="row">A row of the table CashShopList.</param>
    public CashShopItem(CSVRow row)
        : base(row)
    {
        itemType = (eCashItemType)Number(row, "ITEMTYPE");
        itemCid = row["CID"];
        itemAddSP = Number(row, "ADD_SP");
        itemInfo = Number(row, "INFO");
        isPayMent = row["ISPAYMENT"] == "1";
    }

    /// <summary>
    /// Creates an entry for a consumable that is paid for with real money. The purchase popup treats it like cash.
    /// The shop has none at the moment.
    /// </summary>
    public CashShopItem(ItemShopItem item)
    {
        itemType = eCashItemType.CASH;
        itemIDs = item.itemIDs;
        itemPrices = item.itemPrices;
        itemPeriods = item.itemPeriods;
        itemCode = item.itemCode;
        itemName = item.itemName;
        itemRank = item.itemRank;
        itemInfo = item.itemInfo;
        isCash = item.isCash;
        isPeriod = item.isPeriod;
        itemAddSP = 1;
        isPayMent = true;
    }

    /// <summary>Amounts of money are named "5000 SP" in the table and shown as "5,000 SP".</summary>
    public override string Caption => itemType is eCashItemType.SP or eCashItemType.CASH
        ? $"{Numbers.Grouped(Number(itemName.Replace($" {itemType}", "")))} {itemType}"
        : itemName.ToUpperInvariant();

    public override Sprite? Picture => Load("Item", itemName);
}
