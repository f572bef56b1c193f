namespace Ironveil.Client;

/// <summary>The shop's tab for consumables.</summary>
public sealed class ItemShopUI : ShopTab
{
    [NotStored] public List<ItemShopItem> itemList = [];

    /// <summary>The entries of the selected filter, sorted by the price of their first option.</summary>
    [NotStored] public List<ItemShopItem> tempList = [];
    [NotStored] public eItemItemType curFilterType;
    [NotStored] public List<ItemItemObj> itemObjArr = [];

    /// <summary>One for each <see cref="eItemItemType"/> except the first, None.</summary>
    public ShopFilter[] filterObjs = [];
    public ItemItemObj itemObj = null!;

    public void LoadData()
    {
        itemList.Clear();
        foreach (var row in ShopTable.ShownRows(CSVManager.CSVList.ItemShopList))
            ShopTable.Add(itemList, new ItemShopItem(row));
    }

    public override void Init(LobbyShopUI ui) => OnClick_Filter((int)eItemItemType.Survivor);

    public void OnClick_Filter(int index)
    {
        curFilterType = (eItemItemType)index;
        Highlight(filterObjs, index - (int)eItemItemType.Item);
        LobbyShopUI.InitViewPos(itemViewTr);
        CreateItemObj();
    }

    void CreateItemObj()
    {
        tempList = [.. itemList.Where(item => item.itemType == curFilterType).OrderBy(item => item.itemPrices[0])];
        itemObjArr = Rows.Show(itemViewTr, itemObj, tempList, (row, item) => row.Show(item));
    }

    public void RefreshItems() => itemObjArr.ForEach(row => row.SetData());
}
