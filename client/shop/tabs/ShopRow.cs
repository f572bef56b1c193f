namespace Ironveil.Client;

/// <summary>The card of one of the shop's entries.</summary>
public abstract class ShopRow<T> : Component where T : ShopItem
{
    [NotStored] public T item = null!;

    /// <summary>The player has it.</summary>
    [NotStored] public bool isPossesionItem;
    [NotStored] public bool isCashItem;

    public Text uiText = null!;
    public Image uiImage = null!;
    public Text uiPrice = null!;

    /// <summary>What it is good for, where the card has room for that.</summary>
    [Optional] public Text? uiInfo;

    /// <summary>The days that its price is for, on a plate of their own.</summary>
    [Optional] public Text? uiTerm;

    /// <summary>That of what the player has, and the one to buy it.</summary>
    public SceneObject[] buttons = [];

    /// <summary>Cash, SP.</summary>
    public SceneObject[] moneyIcons = [];

    /// <summary>Shown while it is tried on.</summary>
    [Optional] public SceneObject? selectedObj;

    protected static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    public void Show(T entry)
    {
        item = entry;
        SetData();
    }

    /// <summary>Shows the entry as things stand now.</summary>
    public virtual void SetData()
    {
        uiText.Value = item.Caption;
        uiPrice.Value = Figures.Grouped(item.itemPrices[0]);
        uiImage.Sprite = item.Picture;
        uiInfo?.Value = item.Description;
        uiTerm?.Owner.Parent!.SetActive(item.isPeriod);
        uiTerm?.Value = ItemLook.Term(item.itemPeriods[0]);
        isPossesionItem = IsOwned();
        isCashItem = item.isCash;
        Rows.ShowOnly(buttons, isPossesionItem ? 0 : 1);
        Price.ShowCoin(moneyIcons, isCashItem);
    }

    /// <summary>What runs out can always be bought again.</summary>
    protected virtual bool IsOwned() => !item.isPeriod && Owns(item.itemCode);

    protected static bool Owns(string? code) => User.kx_item.Values.Any(owned => owned.itemcode == code);

    protected void HideCoin() => Rows.ShowOnly(moneyIcons, -1);

    protected void ShowSelected(bool isSelected)
    {
        uiText.Color = isSelected ? Color.Black : Color.White;
        selectedObj?.SetActive(isSelected);
    }
}
