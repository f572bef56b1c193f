namespace Ironveil.Client;

/// <summary>The card of one of the shop's entries.</summary>
public abstract class ShopRow<T> : Component where T : ShopItem
{
    [NotStored] public T item = null!;

    /// <summary>Whether the player owns the item.</summary>
    [NotStored] public bool isPossesionItem;
    [NotStored] public bool isCashItem;

    public Text uiText = null!;
    public Image uiImage = null!;
    public Text uiPrice = null!;

    /// <summary>A short description, if there is room on the card.</summary>
    [Optional] public Text? uiInfo;

    /// <summary>The number of days included in the price.</summary>
    [Optional] public Text? uiTerm;

    /// <summary>The button for owned items, and the buy button.</summary>
    public SceneObject[] buttons = [];

    /// <summary>The icons for cash and SP.</summary>
    public SceneObject[] moneyIcons = [];

    /// <summary>Shown while the player is trying it on.</summary>
    [Optional] public SceneObject? selectedObj;

    protected static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    public void Show(T entry)
    {
        item = entry;
        SetData();
    }

    /// <summary>Updates the card.</summary>
    public virtual void SetData()
    {
        uiText.Value = item.Caption;
        uiPrice.Value = Numbers.Grouped(item.itemPrices[0]);
        uiImage.Sprite = item.Picture;
        uiInfo?.Value = item.Description;
        uiTerm?.Owner.Parent!.SetActive(item.isPeriod);
        uiTerm?.Value = ItemLook.Term(item.itemPeriods[0]);
        isPossesionItem = IsOwned();
        isCashItem = item.isCash;
        Rows.ShowOnly(buttons, isPossesionItem ? 0 : 1);
        Price.ShowCoin(moneyIcons, isCashItem);
    }

    /// <summary>Items that expire can always be bought again.</summary>
    protected virtual bool IsOwned() => !item.isPeriod && item.IsInInventory;

    protected void HideCoin() => Rows.ShowOnly(moneyIcons, -1);

    protected void ShowSelected(bool isSelected)
    {
        uiText.Color = isSelected ? Color.Black : Color.White;
        selectedObj?.SetActive(isSelected);
    }
}
