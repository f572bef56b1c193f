using System.Collections;
using static Ironveil.Client.GameServer_Client_PlatformLogin;
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;

namespace Ironveil.Client;

/// <summary>Repairs one weapon for SP, or all of them for cash.</summary>
public sealed class InventoryRepairPopup : UIBase
{
    const int CouponsText = 1416, OneText = 5310, AllText = 5311;

    /// <summary>Seconds between the requests when all weapons are repaired.</summary>
    const double RequestInterval = 0.1;

    /// <summary>The colour of the coupon while the player has none.</summary>
    static readonly Color UnUsed = new(0.62352943f, 0.62352943f, 0.62352943f);

    public Text question = null!;
    public Text CostText = null!;
    public Text CouponText = null!;

    /// <summary>The picture of a coupon.</summary>
    public Image buttonBack = null!;

    /// <summary>Explains when coupons are used. Only shown if the player has some.</summary>
    public SceneObject couponHint = null!;

    /// <summary>The icons of SP and cash.</summary>
    public SceneObject[] coins = [];

    /// <summary>The serial numbers of the weapons.</summary>
    [NotStored] public List<int> MyIsn = [];

    /// <summary>The rows of the weapons in the inventory.</summary>
    [NotStored] public List<SceneObject> CallItem = [];

    /// <summary>
    /// The price in SP, or in cash for all weapons. It is displayed even if a coupon applies, because the server
    /// decides whether it takes the coupon.
    /// </summary>
    [NotStored] public int MyrePairCost;
    [NotStored] public bool AllRepair;
    [NotStored] public uint couponCount;

    Routine? repairMany;

    /// <summary>Whether the server may take a coupon instead of money.</summary>
    bool takesCoupon;

    public bool CouponHas => couponCount > 0;

    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    public void GetInfo(List<int> serials, int price, List<SceneObject> rows, bool isAllRepair)
    {
        MyIsn = serials;
        CallItem = rows;
        AllRepair = isAllRepair;
        repairMany?.Stop();
        couponCount = User.kx_webitem.GetValueOrDefault(ItemRules.RepairCoupon).item_count;
        var weapon = User.kx_item.GetValueOrDefault(serials[0]);
        takesCoupon = CouponHas && ItemRules.TakesCoupon(weapon.duration, isAllRepair);
        MyrePairCost = price;
        buttonBack.Color = CouponText.Color = CouponHas ? Color.White : UnUsed;
        buttonBack.Sprite = ItemLook.Consumable(ItemRules.RepairCoupon).Picture;
        CouponText.Value = UIUtil.GetLanguageText(CouponsText, couponCount);
        couponHint.SetActive(CouponHas);
        CostText.Value = Numbers.Whole(MyrePairCost) + (isAllRepair ? " CP" : " SP");
        coins[0].SetActive(!isAllRepair);
        coins[1].SetActive(isAllRepair);
        question.Value = isAllRepair
            ? UIUtil.GetLanguageText(AllText, serials.Count)
            : UIUtil.GetLanguageText(OneText, ItemLook.Weapon(weapon.itemcode).Caption);
    }

    public void TouchOK()
    {
        var balance = AllRepair ? User.cash : User.salary;
        if (balance < MyrePairCost && !takesCoupon)
        {
            Refuse(AllRepair ? InventoryTexts.TooLittleCash : InventoryTexts.TooLittleSp);
        }
        else if (AllRepair)
        {
            if (repairMany is not { IsRunning: true } && UIManager.instance.WaitFor(RequestKind.Repair))
                repairMany = StartRoutine(RepairOneByOne());
        }
        else if (User.kx_item.TryGetValue(MyIsn[0], out var weapon))
        {
            RepairOne(weapon);
        }
    }

    void RepairOne(KX_ITEM weapon)
    {
        if (weapon.duration >= ItemRules.FullDurability)
        {
            Refuse(InventoryTexts.IsWhole);
            return;
        }

        if (UIManager.instance.WaitFor(RequestKind.Repair))
            GameNet.TCP?.Send(KX_REPAIRITEM_REQ, p => p.Write(weapon.iasn));
    }

    IEnumerator RepairOneByOne()
    {
        foreach (var serial in MyIsn)
        {
            GameNet.TCP?.Send(KX_PLATFORM_TOTAL_REPAIR_REQ, p => p.Write(serial));
            yield return Wait.Seconds(RequestInterval);
        }
    }

    void Refuse(int text)
    {
        InventoryTexts.ShowMessage(InventoryTexts.Repair, text);
        OnClose();
    }

    /// <summary>Called when a weapon was repaired. Returns whether it was the last one.</summary>
    public bool TurnOffReapir()
    {
        foreach (var row in CallItem)
            row.OrNull()?.Get<Item_Inentory>()?.TurnOffRepair();

        var isUnfinished = MyIsn.Exists(serial =>
            User.kx_item.TryGetValue(serial, out var weapon) && weapon.duration < ItemRules.FullDurability);
        if (isUnfinished)
        {
            // Many weapons take longer than the timeout of the busy popup, so restart it.
            UIManager.instance.StopWaiting();
            UIManager.instance.Wait();
            return false;
        }

        CheckBalance();
        return true;
    }

    /// <summary>Does nothing, because the button only displays the number of coupons.</summary>
    [Unused]
    public void TuchCupon()
    {
    }

    public void TochClose() => OnClose();

    public override void OnClose()
    {
        InventoryUI.CoverEffects(false);
        base.OnClose();
    }
}
