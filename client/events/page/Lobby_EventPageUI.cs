using static Ironveil.Client.GameServer_Client_PlatformLogin;
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;

namespace Ironveil.Client;

/// <summary>
/// The events page with attendance, supply box, daily missions and coupons. It opens when the attendance data has
/// arrived.
/// </summary>
public sealed partial class Lobby_EventPageUI : UIBase
{
    public const int AttendanceTab = 0, SupplyBoxTab = 1, MissionTab = 2, CouponTab = 3;

    const int CouponTitle = 1772, NoCouponText = 1773;

    public SceneObject[] pages = [];
    public Button[] selects = [];

    /// <summary>The calendar, the row of the supply box, and its lists of top, rare and normal prizes.</summary>
    public Transform[] content = [];

    /// <summary>One beside the calendar, one on the coupon tab.</summary>
    public InputField[] couponInputField = [];

    static UIManager Screens => UIManager.instance;

    static LobbyUserData lobbyuserdata => UserInfo.instance.myStats.lobbyuserData;

    static LobbyTopUI? topUI => Screens.GetUI<LobbyTopUI>(true);

    /// <summary>Today in UTC as yyyyMMdd.</summary>
    public static int Get_Day() => Dates.DayNumber;

    /// <summary>The month of the device's clock as yyyyMM.</summary>
    public static int Get_Month() => Dates.Now.Year * 100 + Dates.Now.Month;

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        topUI?.UpdateMoney();
        lobbyuserdata.location = MY_CURRENT_LOCATION.EVENT;
        OnClick_PageSelect(AttendanceTab);
        itemListPopup.SetActive(false);
        SupplyOpenCount = 0;
        missionClearNoticeObj.SetActive(topUI is { missionNoticeCheck: true });
        Screens.StopWaiting();
    }

    public override void OnClose()
    {
        SendToBox(KX_SUPPLYBOX_LEAVE);
        CoroutineReset();
        ResetParameter();
        base.OnClose();
    }

    public override void OnUnanswered() => SupplyBoxRefused();

    /// <summary>Supply box and missions are shown when the server has answered.</summary>
    public void OnClick_PageSelect(int num)
    {
        switch (num)
        {
            case AttendanceTab:
                PageSetting(num);
                if (Owner.IsShown)
                    StartRoutine(ScrollToToday());

                break;
            case SupplyBoxTab:
                Onclick_SupplyBoxTab();
                break;
            case MissionTab:
                OnClick_Get_DailyMission_Info();
                break;
            case CouponTab:
                PageSetting(num);
                couponInputField[1].Activate();
                break;
        }
    }

    public void PageSetting(int num)
    {
        Rows.ShowOnly(pages, num);
        Rows.Choose(selects, num);
    }

    /// <summary>Clears calendar and prizes, which are loaded again at each visit.</summary>
    public void ResetParameter()
    {
        sfullItemList.ForEach(cell => cell.Owner.SetActive(false));
        sfullItemList.Clear();
        AttendanceReset();
        fullItemSetCheck = false;
        refreshCheck = false;
    }

    /// <param name="isAttendance">Whether to use the field beside the calendar, not the one on the coupon tab.</param>
    public void OnClick_UseCoupon(bool isAttendance)
    {
        var code = couponInputField[isAttendance ? 0 : 1].Text;
        if (code.Length == 0)
            Screens.OpenTextUI(CouponTitle, NoCouponText);
        else if (Screens.WaitFor(RequestKind.Coupon))
            GameNet.TCP?.Send(KX_PLATFORM_COUPON_USE_REQ, p => p.Write(code));
    }
}
