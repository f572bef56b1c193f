namespace Ironveil.Client;

/// <summary>The shop's tab for packages, coins and money.</summary>
public sealed class CashShopUI : ShopTab
{
    /// <summary>The first row with this code is never offered. The current table has none.</summary>
    const string WithdrawnCode = "F067";

    [NotStored] public List<CashShopItem> itemList = [];

    /// <summary>The entries of the selected filter, in the order of the list.</summary>
    [NotStored] public List<CashShopItem> tempList = [];
    [NotStored] public eCashItemType curFilterType;
    [NotStored] public List<CashItemObj> itemObjArr = [];

    /// <summary>Packages, coins, money.</summary>
    public ShopFilter[] filterObjs = [];
    public CashItemObj itemObj = null!;

    public void LoadData()
    {
        var rows = ShopTable.ShownRows(CSVManager.CSVList.CashShopList).ToList();
        if (rows.Find(row => row["ITEMCODE"] == WithdrawnCode) is { } withdrawn)
            rows.Remove(withdrawn);

        itemList.Clear();
        foreach (var row in rows)
            ShopTable.Add(itemList, new CashShopItem(row));
    }

    public override void Init(LobbyShopUI ui)
    {
        if (Screens.GetOpen<LobbyTopUI>() is { gotoCashShop: true } bar)
        {
            OnClick_Filter(bar.curMoneyType);
            bar.gotoCashShop = false;
            return;
        }

        // The capsule tab can ask for the coins, but they are also the default.
        OnClick_Filter((int)eCashItemType.CapsuleCoin);
        ui.gotoCoinShop = false;
    }

    public void OnClick_Filter(int index)
    {
        curFilterType = (eCashItemType)index;
        var filter = curFilterType switch
        {
            eCashItemType.SP or eCashItemType.CASH => 2,
            eCashItemType.CapsuleCoin or eCashItemType.SupplyCoin => 1,
            _ => 0,
        };
        Highlight(filterObjs, filter);
        LobbyShopUI.InitViewPos(itemViewTr);
        CreateItemObj();
    }

    void CreateItemObj()
    {
        // The tab's buttons choose CapsuleCoin for all coins, and CASH for all money. Only the button beside the
        // player's SP, at the top of the lobby, chooses SP, which is then listed alone.
        var alsoListed = curFilterType switch
        {
            eCashItemType.CapsuleCoin => eCashItemType.SupplyCoin,
            eCashItemType.CASH => eCashItemType.SP,
            _ => curFilterType,
        };
        tempList = itemList.FindAll(item => item.itemType == curFilterType || item.itemType == alsoListed);
        itemObjArr = Rows.Show(itemViewTr, itemObj, tempList, (row, item) => row.Show(item));
    }

    public void RefreshItems() => itemObjArr.ForEach(row => row.SetData());
}
