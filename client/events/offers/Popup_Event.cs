using static Ironveil.Client.CSVManager;

namespace Ironveil.Client;

/// <summary>Shows three discounted items of the shop.</summary>
public sealed class Popup_Event : UIBase
{
    static readonly OncePerDay Reminder = new("EventItemOpenCheck", "EventItemOpenDate");

    public EventOffer[] offers = [];
    public SceneObject checkBox = null!;
    public SceneObject checkOn = null!;

    /// <summary>The offers that the server sent last.</summary>
    [NotStored] public List<Event_Item> itemIdList = [];

    /// <summary>
    /// False if the player chose not to see the popup again today. At the moment it only opens from the menu, which
    /// ignores this choice.
    /// </summary>
    [NotStored] public bool canOpen = true;

    /// <summary>The day on which the player chose that.</summary>
    [NotStored, Unused] public int savedDate;

    // The parts of the three cards, by kind.

    public Text[] itemName => [.. offers.Select(o => o.nameText)];

    [Unused]
    public Text[] itemPrice => [.. offers.Select(o => o.price)];

    [Unused]
    public Text[] itemDiscount => [.. offers.Select(o => o.discount)];

    [Unused]
    public Text[] itemDPrice => [.. offers.Select(o => o.reducedPrice)];

    [Unused]
    public RewardCard[] itemImages => [.. offers.Select(o => o.card)];

    [Unused]
    public SceneObject[] itemPossesion => [.. offers.Select(o => o.owned)];

    [Unused]
    public static int GetToday() => OncePerDay.Today;

    public static string GetitemName(int cid) => Column(cid, "NAME") ?? "";

    public static int GetitemPrice(int cid)
    {
        var price = ToInt(Column(cid, "PRICE"));
        return price == int.MinValue ? 0 : price;
    }

    /// <summary>The code of the weapon in a package, or an empty text.</summary>
    public static string GetPackageItem(int cid) => CashItemObj.GetPackageItem(Column(cid, "ITEMCODE") ?? "") ?? "";

    static string? Column(int cid, string column) =>
        RewardLook.Cell(CSVList.CashShopList, "CID", Numbers.Whole(cid), column)
            ?? RewardLook.Cell(CSVList.ItemShopList, "CID", Numbers.Whole(cid), column);

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        // This replaces the saved choice, which CheckOpen has just read: it may be from an earlier day.
        canOpen = CheckOpen();
        ShowCheck();
        CheckBalance();
    }

    /// <summary>
    /// Whether the popup may open today. Also sets <see cref="canOpen"/> to the saved choice, even if that was made on
    /// another day and no longer counts.
    /// </summary>
    public bool CheckOpen()
    {
        GetOpenData();
        return Reminder.MayOpenToday();
    }

    public void GetOpenData() => (canOpen, savedDate) = Reminder.Read();

    public void SetOpenData() => Reminder.Save(canOpen);

    public void SetData()
    {
        if (itemIdList.Count != offers.Length)
        {
            OnClose();
            return;
        }

        foreach (var (card, item) in offers.Zip(itemIdList))
            Show(card, item);
    }

    static void Show(EventOffer card, Event_Item item)
    {
        var name = GetitemName(item.cid);
        card.nameText.Value = name;
        card.price.Value = Numbers.Grouped(GetitemPrice(item.cid));
        card.discount.Value = $"-{Numbers.Whole(item.discount)}%";
        card.reducedPrice.Value = Numbers.Grouped(item.prices[0]);
        card.card.Show(ItemLook.Load("Shop/Item", name), Rarity.Rare);
        Price.ShowCoin(card.coins, Column(item.cid, "PRICE_TYPE") is "C" or "c");
        var weapon = GetPackageItem(item.cid);
        var ownsWeapon = UserInfo.instance.myStats.lobbyuserData.Owns(weapon, forGood: true);
        // The details of an offer only show its first two options.
        var ownsOption = item.state.Take(2).Any(state => state != 0);
        card.owned.SetActive(ownsWeapon || ownsOption);
    }

    public void OnClick_Buy(int index) => LoadData(index);

    /// <summary>Opens the details of an offer with its reduced prices.</summary>
    public void LoadData(int idx)
    {
        if (idx >= itemIdList.Count)
            return;

        var offer = itemIdList[idx];
        if (Find(CSVList.CashShopList, offer, row => new CashShopItem(row)) is { } cashItem)
        {
            Popup_Info.Open().SetData(cashItem, _isDiscount: true);
            return;
        }

        // The prices are already reduced, so the sale of the normal shop doesn't count.
        if (Find(CSVList.ItemShopList, offer, row => new ItemShopItem(row) { isSale = false }) is { } item)
            Popup_Info.Open().SetData(item, _isDiscount: true);
    }

    static T? Find<T>(CSVList table, Event_Item offer, Func<CSVRow, T> create) where T : ShopItem
    {
        // If several rows have this CID, the last one is the offer.
        if (ShopTable.ShownRows(table).LastOrDefault(row => row.GetInt("CID") == offer.cid) is not { } found)
            return null;

        var item = create(found);
        if (item.isPeriod && offer.prices.Count > 1)
        {
            // The second option is in the next row.
            var rows = CSVManager.instance.GetCSV(table)!;
            var next = rows[rows.IndexOf(found) + 1];
            if (!next.IsBlank)
                item.AddOption(create(next));
        }

        item.itemPrices = [.. offer.prices];
        return item;
    }

    public void OnClick_Check()
    {
        canOpen = !canOpen;
        ShowCheck();
    }

    public void OnClick_Confirm()
    {
        SetOpenData();
        OnClose();
    }

    public override void OnBackKey() => OnClick_Confirm();

    void ShowCheck()
    {
        checkBox.SetActive(canOpen);
        checkOn.SetActive(!canOpen);
    }
}
