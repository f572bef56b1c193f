using System.Collections;
using static Ironveil.Client.GameServer_Client_ProtocolList_LobbyRenewel;

namespace Ironveil.Client;

/// <summary>One day in the monthly calendar.</summary>
public struct KX_ATTENDANCE_INFO
{
    /// <summary>Starts at 1.</summary>
    public int reward_day;
    [Unused] public int item_type;

    /// <summary>An id of the table AttendanceItem; 0 marks the end of the calendar.</summary>
    public int item_id;
}

// The monthly calendar.
public sealed partial class Lobby_EventPageUI
{
    const int DaysLeftText = 1774;

    public AttendanceItem attendanceItem = null!;
    public ScrollView attendanceScroll = null!;
    public Text eventRemainingWork = null!;

    [NotStored, Unused] public OrderedDictionary<int, KX_ATTENDANCE_INFO> attendance_info = [];
    [NotStored] public List<AttendanceItem> attendanceObjList = [];

    /// <summary>The number of rewards this month.</summary>
    [NotStored] public uint attendanceReward_size;

    /// <summary>How many of these rewards are left.</summary>
    [NotStored] public int nowRewardDay;

    // Name, item and list position of the day that is being claimed.
    [NotStored] public string selectAttendanceItem = "";
    [NotStored] public int selectAttendanceItemID;
    [NotStored] public int attendanceRewardNum;

    public void Get_Attendance_Info(OrderedDictionary<int, KX_ATTENDANCE_INFO> info, int attend_count,
        bool attend_today, uint reword_size)
    {
        attendance_info = info;
        attendanceReward_size = reword_size;
        ShowDaysLeft(attend_count);
        var count = 0;
        var days = info.Values.TakeWhile(day => day.item_id != 0);
        attendanceObjList = Rows.Show(content[0], attendanceItem, days,
            (cell, day) => cell.Init(day, attend_count, attend_today, this, ++count));
    }

    public void AttendanceReset() => Rows.Hide(content[0]);

    /// <summary>Asks the server for the reward of a day.</summary>
    /// <param name="count">The number of the day, which is <see cref="KX_ATTENDANCE_INFO.reward_day"/>.</param>
    public void ReceiveAttendance(int count) => GameNet.TCP?.Send(KX_ATTENDANCE_CHECK_REQ, p =>
    {
        p.Write(count);
        p.Write(Get_Month());
    });

    /// <summary>
    /// Called when the day was claimed. If the reward went into the inventory, one of the two methods below is called
    /// next and adds its duration to the popup.
    /// </summary>
    public void Get_Item(int attend_count)
    {
        Popup_RewardResultMessageUI.Open()?.Init(selectAttendanceItem, selectAttendanceItemID);
        if (attendanceObjList.ElementAtOrDefault(attendanceRewardNum) is { } cell
            && cell.info.item_id == selectAttendanceItemID)
        {
            cell.ReceiveSetting();
            ShowDaysLeft(attend_count);
        }

        Screens.StopWaiting();
    }

    /// <summary>Called when the player received the weapon or outfit item of the day.</summary>
    public void Get_Item(string item_code, uint increaseday) => ShowDaysWon(increaseday);

    /// <summary>Called when the player received the consumable of the day.</summary>
    public void Get_WebItem(uint item_code, uint increaseday) => ShowDaysWon(increaseday);

    void ShowDaysWon(uint increaseday)
    {
        Popup_RewardResultMessageUI.Open()?.Init(selectAttendanceItem, increaseday);
        attendanceObjList.Find(cell => cell.itemName == selectAttendanceItem)?.ReceiveSetting();
    }

    void ShowDaysLeft(int attended)
    {
        nowRewardDay = (int)attendanceReward_size - attended;
        eventRemainingWork.Value = $"{Numbers.Whole(nowRewardDay)} {GetLanguageText(DaysLeftText)}";
    }

    /// <summary>The height of the calendar is only known after one frame.</summary>
    IEnumerator ScrollToToday()
    {
        yield return null;
        const float bottom = 0, lowerRows = 0.1673237f, top = 1;
        attendanceScroll.VerticalPosition = nowRewardDay switch
        {
            < 5 => bottom,
            <= 16 => lowerRows,
            _ => top,
        };
    }
}
