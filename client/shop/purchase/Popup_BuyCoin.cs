namespace Ironveil.Client;

/// <summary>Sells packs of coins for the supply box, and shows how much SP would be left.</summary>
public sealed class Popup_BuyCoin : UIBase
{
    /// <summary>The price of each pack in SP.</summary>
    public static readonly int[] Prices = [1000, 5000, 10000];

    /// <summary>The player's SP, the price, and the remaining SP.</summary>
    public Text[] goodsTexts = [];

    [NotStored] public Lobby_EventPageUI parent = null!;
    [NotStored] public LobbyUserData user = null!;

    /// <summary>The selected pack.</summary>
    [NotStored] public int dropValue;

    public int toUse => Prices.ElementAtOrDefault(dropValue);

    public void Init(Lobby_EventPageUI _parent, LobbyUserData _lobbyuserdata)
    {
        parent = _parent;
        user = _lobbyuserdata;
        ShowBuyGoods();
    }

    public void OnValueChange_Slot(DropDown _drop)
    {
        dropValue = _drop.Value;
        ShowBuyGoods();
    }

    public void ShowBuyGoods()
    {
        var remaining = user.salary - toUse;
        goodsTexts[0].Value = Numbers.Grouped(user.salary);
        goodsTexts[1].Value = Numbers.Grouped(toUse);
        var text = Numbers.Grouped(remaining);
        goodsTexts[2].Value = remaining < 0 ? $"<color=#ff0000>{text}</color>" : text;
    }

    public void OnClick_BuyCoin()
    {
        if (user.salary < toUse)
            Popup_SupplyBoxMessageUI.Show(Popup_SupplyBoxMessageUI.TooLittleSp);
        else if (UIManager.instance.WaitFor(RequestKind.Purchase))
            parent.Buy_SupplyBox_Coin(dropValue);
    }

    public void OnClick_Cancle() => OnClose();
}
