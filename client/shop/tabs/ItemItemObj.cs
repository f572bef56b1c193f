namespace Ironveil.Client;

/// <summary>The card of a consumable.</summary>
public sealed class ItemItemObj : ShopRow<ItemShopItem>
{
    const int ApplyingText = 5603;

    /// <summary>A booster with more days left than this can't be bought again yet.</summary>
    const int RenewalDays = 7;

    /// <summary>Whether the item can be bought now.</summary>
    [NotStored] public bool isCnaBuy = true;

    /// <summary>Marks a reduced price.</summary>
    public SceneObject DisCountSet = null!;

    /// <summary>The remaining days of a booster.</summary>
    public Text uiDayLeft = null!;

    /// <summary>
    /// Such items have a 1 in the column ADD_SP of the shop's table. The column ISPAYMENT only hides the coin beside
    /// the price. No item has a 1 in either of them at the moment.
    /// </summary>
    bool IsForRealMoney => item.itemAddSP == 1;

    public override void SetData()
    {
        base.SetData();
        DisCountSet.SetActive(item.isSale);
        var days = item.BoosterDaysLeft;
        uiDayLeft.Owner.Parent!.SetActive(days is not null);
        uiDayLeft.Value = days is { } left ? ItemLook.Term(left) : "";
        isCnaBuy = days is not > RenewalDays;
        const int buy = 1;
        var buyButton = buttons[buy].Get<Button>()!;
        buyButton.Interactable = isCnaBuy;
        if (item.isPayMent || IsForRealMoney || !isCnaBuy)
            HideCoin();

        if (!isCnaBuy)
            uiPrice.Value = UIBase.GetLanguageText(ApplyingText);
        else if (IsForRealMoney)
            uiPrice.Value = "";
    }

    protected override bool IsOwned() => item.OptionId(0) switch
    {
        Lobby_MainUI.MonthPackage1ID => UIManager.instance.GetUI<Lobby_MainUI>(false) is { IsPrivatePKG: true },
        Lobby_MainUI.MonthPackage2ID => UIManager.instance.GetUI<Lobby_MainUI>(false) is { IsGeneralPKG: true },
        _ => item.IsInInventory,
    };

    public void Onclick_Buy()
    {
        if (!isCnaBuy)
            return;

        if (IsForRealMoney)
            Popup_Info.Open().SetData(new CashShopItem(item), _isDiscount: false);
        else
            Popup_Info.Open().SetData(item, _isDiscount: false);
    }
}
