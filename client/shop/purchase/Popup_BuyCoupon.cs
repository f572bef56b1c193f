namespace Ironveil.Client;

/// <summary>Sells packs of both kinds of capsule coins at once, and shows how much money would be left.</summary>
public sealed class Popup_BuyCoupon : UIBase
{
    public readonly record struct CouponInfo(int couponID, int couponPrice, string couponName);

    /// <summary>The number of packs that cost SP. Those after them cost cash.</summary>
    const int SpPacks = 4;

    public static readonly CouponInfo[] infos =
    [
        new(243014, 2000, "1pcs"), new(243015, 10000, "5pcs"), new(243016, 20000, "10pcs"), new(243017, 57000, "30pcs"),
        new(243037, 500, "1pcs"), new(243038, 2500, "5pcs"), new(243039, 5000, "10pcs"), new(243040, 14900, "30pcs"),
        new(243041, 22900, "50pcs"), new(243042, 39900, "100pcs"),
    ];

    /// <summary>The first entry of each list means no pack.</summary>
    public DropDown spDrop = null!;
    public DropDown cashDrop = null!;

    // The player's coins and money, the price, and the remaining money.
    public Text uiPoSPCoupon = null!;
    public Text uiPoCashCoupon = null!;
    public Text uiPoSP = null!;
    public Text uiPoCash = null!;
    public Text uiUseSP = null!;
    public Text uiUseCash = null!;
    public Text uiRemainSP = null!;
    public Text uiRemainCash = null!;
    public Button buyButton = null!;

    /// <summary>The index of the selected SP pack in <see cref="infos"/>; -1 for none.</summary>
    [NotStored] public int selectedSPIdx = -1;

    /// <summary>The index of the selected cash pack in <see cref="infos"/>; -1 for none.</summary>
    [NotStored] public int selectedCashIdx = -1;

    /// <summary>Whether something is selected that the player can pay for.</summary>
    public bool isPossible => buyButton.Interactable;

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        selectedSPIdx = selectedCashIdx = -1;
        spDrop.SetWithoutNotify(0);
        cashDrop.SetWithoutNotify(0);
        RefreshUI();
    }

    public void RefreshUI()
    {
        static int Cost(int pack) => pack < 0 ? 0 : infos[pack].couponPrice;
        var user = UserInfo.instance.myStats.lobbyuserData;
        var sp = Cost(selectedSPIdx);
        var cash = Cost(selectedCashIdx);
        uiPoSPCoupon.Value = Numbers.Whole(user.sp_coin);
        uiPoCashCoupon.Value = Numbers.Whole(user.cash_coin);
        uiPoSP.Value = Numbers.Whole(user.salary);
        uiPoCash.Value = Numbers.Whole(user.cash);
        uiUseSP.Value = Numbers.Whole(sp);
        uiUseCash.Value = Numbers.Whole(cash);
        uiRemainSP.Value = Numbers.Whole(user.salary - sp);
        uiRemainCash.Value = Numbers.Whole(user.cash - cash);
        buyButton.Interactable = sp + cash > 0 && Price.CanPay(cash, isCash: true) && Price.CanPay(sp, isCash: false);
    }

    public void OnClick_SPCoupon()
    {
        selectedSPIdx = spDrop.Value - 1;
        RefreshUI();
    }

    public void OnClick_CashCoupon()
    {
        selectedCashIdx = cashDrop.Value == 0 ? -1 : SpPacks + cashDrop.Value - 1;
        RefreshUI();
    }

    public void OnClick_BuyCoupon()
    {
        if (isPossible && UIManager.instance.WaitFor(RequestKind.Purchase))
            BuyCapsuleCoin();
    }

    public void BuyCapsuleCoin()
    {
        foreach (var pack in (int[])[selectedSPIdx, selectedCashIdx])
        {
            if (pack >= 0)
                Purchase.BuyCoins(eCashItemType.CapsuleCoin, infos[pack].couponID);
        }

        OnClose();
    }

    public void OnClick_Close() => OnClose();
}
