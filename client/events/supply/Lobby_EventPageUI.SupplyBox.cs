using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;

namespace Ironveil.Client;

// The supply box.
public sealed partial class Lobby_EventPageUI
{
    const int BoxesInSeries = 10;

    /// <summary>The coin filter of the shop's money tab.</summary>
    const int CoinFilter = 5;

    /// <summary>The template of a card in the row.</summary>
    public SupplyBoxItem supplyBoxItem = null!;

    /// <summary>The template of a card in the list of all prizes.</summary>
    public SupplyBoxItem supplyBoxViewItem = null!;
    public RowSlide slot = null!;

    /// <summary>The buttons that move it.</summary>
    public Button[] arrows = [];

    /// <summary>The numbers of coins and keys.</summary>
    public Text[] goodsText = [];

    /// <summary>The panel with all prizes.</summary>
    public SceneObject itemListPopup = null!;

    /// <summary>Its lists of top, rare and normal prizes.</summary>
    public SceneObject[] Type_ItemList = [];

    /// <summary>The tabs of these lists.</summary>
    public Button[] itemListSelectBtn = [];

    /// <summary>All prizes, and their cards.</summary>
    [NotStored] public List<KX_SUPPLYBOX_FULL_ITEM_INFO> supplybox_full_item_info = [];
    [NotStored] public List<SupplyBoxItem> sfullItemList = [];

    /// <summary>The prizes in the visible row, and their cards.</summary>
    [NotStored] public List<KX_SUPPLYBOX_ITEM_INFO> supplybox_item_info = [];
    [NotStored] public List<SupplyBoxItem> sItemList = [];

    /// <summary>Whether the list of all prizes has arrived, which the row needs.</summary>
    [NotStored] public bool fullItemSetCheck;

    /// <summary>Whether the next row comes from a refresh and flashes.</summary>
    [NotStored] public bool refreshCheck;

    /// <summary>Set during a refresh, until the flashes of all new cards have ended.</summary>
    [NotStored] public bool supplyboxRefreshCheck;

    /// <summary>The number of flashes that have ended.</summary>
    [NotStored] public int supplyboxCount;

    /// <summary>Whether a box is being opened.</summary>
    [NotStored] public bool openSupplyBox;

    /// <summary>The number of boxes in this series whose prize was not received yet.</summary>
    [NotStored] public int SupplyOpenCount;

    /// <summary>
    /// Whether the row has arrived and is not displayed yet, because the list of all prizes is missing.
    /// </summary>
    bool isRowWaiting;

    /// <summary>The number of cards that flash after this refresh.</summary>
    int flashes;

    /// <summary>Sends a request about the supply box.</summary>
    public static void SendToBox(GameServer_Client_ProtocolList_Expansion request) =>
        GameNet.TCP?.Send(request, p => p.Write(GameNet.Instance.eventserial));

    public void Onclick_SupplyBoxTab()
    {
        SupplyOpenCount = 0;
        SendToBox(KX_SUPPLYBOX_ENTER);
        Screens.Wait();
    }

    /// <summary>Fills the list of all prizes.</summary>
    public void Get_SupplyBox_Full_Item_Info(List<KX_SUPPLYBOX_FULL_ITEM_INFO> list)
    {
        supplybox_full_item_info = list;
        sfullItemList.Clear();
        // The types start at 1, and the lists of prizes are the last three entries of the contents.
        for (var type = 1; type <= Type_ItemList.Length; type++)
        {
            var prizes = list.Where(prize => prize.item_type == type);
            sfullItemList.AddRange(Rows.Show(content[type + 1], supplyBoxViewItem, prizes,
                (cell, prize) => cell.Init(prize)));
        }

        fullItemSetCheck = true;
        if (isRowWaiting)
            ShowRow();
        else
            supplybox_item_info.ForEach(RefreshItemInfo);
    }

    /// <summary>Fills the row with the prizes that the player can win now.</summary>
    public void Get_SupplyBox_Item_Info(List<KX_SUPPLYBOX_ITEM_INFO> list)
    {
        Rows.Hide(content[1]);
        GoodsRefreshUI();
        supplybox_item_info = list;
        isRowWaiting = true;
        if (fullItemSetCheck)
            ShowRow();
    }

    void ShowRow()
    {
        sItemList = supplybox_item_info.ConvertAll(prize =>
        {
            var cell = Rows.Add(content[1], supplyBoxItem);
            var prizeInBox = FindPrize(prize.item_id);
            cell.Init(prize, prizeInBox.item_type, prizeInBox.item_count, refreshCheck);
            return cell;
        });
        if (refreshCheck)
        {
            supplyboxCount = 0;
            flashes = sItemList.Count(cell => cell.IsFlashing);
            supplyboxRefreshCheck = flashes > 0;
        }

        isRowWaiting = refreshCheck = false;
        Screens.StopWaiting();
    }

    KX_SUPPLYBOX_FULL_ITEM_INFO FindPrize(int id) => supplybox_full_item_info.FindLast(prize => prize.item_id == id);

    /// <summary>Updates how many of a prize are left.</summary>
    public void ItemRefreshUI(int _item_id, int _remain_count)
    {
        supplybox_full_item_info = supplybox_full_item_info.ConvertAll(prize => prize.item_id == _item_id
            ? prize with { item_count = _remain_count }
            : prize);
        supplybox_item_info = supplybox_item_info.ConvertAll(prize => prize.item_id == _item_id
            ? prize with { item_count = _remain_count }
            : prize);
        supplybox_full_item_info.FindAll(prize => prize.item_id == _item_id).ForEach(RefreshFullItemInfo);
        supplybox_item_info.FindAll(prize => prize.item_id == _item_id).ForEach(RefreshItemInfo);
    }

    public void RefreshFullItemInfo(KX_SUPPLYBOX_FULL_ITEM_INFO info) =>
        sfullItemList.FindAll(cell => cell.finfo.item_id == info.item_id).ForEach(cell => cell.Init(info));

    public void RefreshItemInfo(KX_SUPPLYBOX_ITEM_INFO info)
    {
        var prizeInBox = FindPrize(info.item_id);
        sItemList.FindAll(cell => cell.ninfo.item_id == info.item_id)
            .ForEach(cell => cell.Init(info, prizeInBox.item_type, prizeInBox.item_count, refreshCheck: false));
    }

    public void OnClick_SupplyBox_Refresh()
    {
        if (lobbyuserdata.supplybox_coin == 0)
        {
            Popup_SupplyBoxMessageUI.Show(Popup_SupplyBoxMessageUI.NoCoin);
        }
        else if (!supplyboxRefreshCheck && Screens.WaitFor(RequestKind.SupplyBox))
        {
            supplyboxRefreshCheck = refreshCheck = true;
            SendToBox(KX_SUPPLYBOX_REFRESH_REQ);
        }
    }

    /// <summary>Called when the flash of a card has ended.</summary>
    public void SupplyBoxRefreshChecker()
    {
        if (++supplyboxCount >= flashes)
        {
            supplyboxCount = 0;
            supplyboxRefreshCheck = false;
        }
    }

    public void OnClick_OpenSupplyBox() => OpenBoxes(series: 0);

    public void OnClick_OpenSupplyBox10Times() => OpenBoxes(BoxesInSeries);

    /// <param name="series">The number of boxes in a series; 0 for a single box.</param>
    void OpenBoxes(int series)
    {
        SupplyOpenCount = series;
        if (lobbyuserdata.supplybox_key < ItemRules.KeysForBox * Math.Max(series, 1))
            Popup_SupplyBoxMessageUI.Show(Popup_SupplyBoxMessageUI.TooFewKeys);
        else if (!openSupplyBox)
            SendSupplyBoxPacket();
    }

    public void SendSupplyBoxPacket()
    {
        if (!Screens.WaitFor(RequestKind.SupplyBox))
            return;

        openSupplyBox = true;
        SendToBox(KX_SUPPLYBOX_USE_REQ);
    }

    public void Receive_OpenSupplyBox(KX_ITEM item, uint increaseday) =>
        ShowPrize((popup, next) => popup.Init(item, increaseday, next));

    public void Receive_OpenSupplyBox(KX_WEBITEM_DATA item, uint increaseday, bool isCount) =>
        ShowPrize((popup, next) => popup.Init_WebItem(item, increaseday, isCount, next));

    /// <summary>The next box of a series opens when the player has closed this prize.</summary>
    void ShowPrize(Action<Popup_RewardResultMessageUI, Action?> fill)
    {
        if (Popup_RewardResultMessageUI.Open() is { } popup)
            fill(popup, --SupplyOpenCount > 0 ? SendSupplyBoxPacket : null);

        RefreshUI();
        openSupplyBox = false;
        Screens.StopWaiting();
    }

    /// <summary>Called when a request was refused: the buttons work again.</summary>
    public void SupplyBoxRefused()
    {
        openSupplyBox = supplyboxRefreshCheck = refreshCheck = false;
        SupplyOpenCount = 0;
    }

    public void RefreshUI()
    {
        GoodsRefreshUI();
        topUI?.UpdateMoney();
    }

    public void GoodsRefreshUI()
    {
        goodsText[0].Value = Numbers.Whole(lobbyuserdata.supplybox_coin);
        goodsText[1].Value = Numbers.Whole(lobbyuserdata.supplybox_key);
    }

    public void OnClick_ItemListPopup(bool check)
    {
        itemListPopup.SetActive(check);
        if (check)
            OnClick_ItemList(0);
    }

    public void OnClick_ItemList(int typeNum)
    {
        Rows.ShowOnly(Type_ItemList, typeNum);
        Rows.Choose(itemListSelectBtn, typeNum);
    }

    // The next two methods show one of the first two lists of prizes, or hide both. No button calls them.

    [Unused]
    public void OnClick_RareItemListOnOff(bool check) => ShowLists(check, false);

    [Unused]
    public void OnClick_CommonItemListOnOff(bool check) => ShowLists(false, check);

    void ShowLists(bool first, bool second)
    {
        Type_ItemList[0].SetActive(first);
        Type_ItemList[1].SetActive(second);
    }

    public void OnClick_PercentageButton() => Screens.Open<Popup_PercentagePage>();

    protected override void EveryFrame() => slot.ShowArrows(arrows);

    /// <param name="isleft">Whether the row moves to the left and shows later prizes.</param>
    public void OnClick_SlotMove(bool isleft) => slot.Move(isleft);

    /// <summary>Moves the row to its target at once.</summary>
    public void CoroutineReset() => slot.GoTargetSlotPos();

    public void OnClick_Buy_SupplyBox_Coin() => topUI?.OnClick_Recharging(CoinFilter);

    /// <summary>Buys coins without leaving the supply box.</summary>
    public void OnClick_CoinPacks()
    {
        Screens.Open<Popup_BuyCoin>();
        Screens.GetOpen<Popup_BuyCoin>()?.Init(this, lobbyuserdata);
    }

    /// <summary>Buys one of the three packs of supply coins.</summary>
    public void Buy_SupplyBox_Coin(int num)
    {
        // The ITEMIDs of the packs in the table CashShopList.
        var packId = num switch
        {
            0 => 252166,
            1 => 252167,
            _ => 252168,
        };
        Purchase.BuyCoins(eCashItemType.SupplyCoin, packId);
    }
}
