namespace Ironveil.Client;

/// <summary>The filters of the shop's item tab.</summary>
public enum eItemItemType
{
    None = 0,
    Item = 1,
    Package = 2,
    EnchantItem = 3,
    Survivor = 4,
    Cash = 5,
}

/// <summary>A consumable.</summary>
public sealed class ItemShopItem : ShopItem
{
    // The ids of the survival boosters in the shop.
    const int FirstBoosterId = 300000;
    const int LastBoosterId = 300004;

    /// <summary>The first booster's id among the player's consumables. The others follow in the same order.</summary>
    const int FirstBoosterCid = 3000;

    public eItemItemType itemType;

    /// <summary>1 if it is paid for with real money. No item has that at the moment.</summary>
    public int itemAddSP;

    /// <summary>
    /// Despite its name, this only hides the coin beside the price. No item has that at the moment.
    /// </summary>
    public bool isPayMent;

    /// <summary>Whether its price is reduced.</summary>
    public bool isSale;

    /// <param name="row">A row of the table ItemShopList. Its column ISSELL contains the reduced price.</param>
    public ItemShopItem(CSVRow row)
        : base(row, row["IS_SALE"] == "1" ? "ISSELL" : "PRICE")
    {
        itemType = (eItemItemType)Number(row, "ITEMTYPE");
        itemAddSP = Number(row, "ADD_SP");
        itemInfo = Number(row, "INFO");
        isPayMent = row["ISPAYMENT"] == "1";
        isSale = row["IS_SALE"] == "1";
    }

    public override Sprite? Picture => Load("Item", itemName) ?? Load("Item", FileName);

    string? FileName =>
        CSVManager.instance.GetStringItem(CSVManager.CSVList.Webitems, "ITEMID", itemIDs[0], "FILENAME");

    /// <summary>The remaining days of a survival booster that the player owns; null for everything else.</summary>
    public uint? BoosterDaysLeft
    {
        get
        {
            var id = OptionId(0);
            if (id is < FirstBoosterId or > LastBoosterId)
                return null;

            var cid = (uint)(id - FirstBoosterId + FirstBoosterCid);
            var owned = UserInfo.instance.myStats.lobbyuserData.kx_webitem;
            return owned.TryGetValue(cid, out var booster) ? booster.item_timeleft : null;
        }
    }
}
