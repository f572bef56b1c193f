using System.Collections;
using static Ironveil.Client.GameServer_Client_ProtocolList_LobbyRenewel;

namespace Ironveil.Client;

/// <summary>One day of the month's calendar.</summary>
public struct KX_ATTENDANCE_INFO
{
    /// <summary>From 1.</summary>
    public int reward_day;
    public int item_type;

    /// <summary>Of the table AttendanceItem; 0 ends the calendar.</summary>
    public int item_id;
}

// The month's calendar.
public sealed partial class Lobby_EventPageUI
{
    const int DaysLeftText = 1774;

    public AttendanceItem attendanceItem = null!;
    public ScrollView attendanceScroll = null!;
    public Text eventRemainingWork = null!;

    [NotStored] public OrderedDictionary<int, KX_ATTENDANCE_INFO> attendance_info = [];
    [NotStored] public List<AttendanceItem> attendanceObjList = [];

    /// <summary>The month has so many rewards, and so many of them are left.</summary>
    [NotStored] public uint attendanceReward_size;
    [NotStored] public int nowRewardDay;

    // Name, item and place in the list of the day that is being claimed.
    [NotStored] public string selectAttendanceItem = "";
    [NotStored] public int selectAttendanceItemID;
    [NotStored] public int attendanceRewardNum;

    public void Get_Attendance_Info(OrderedDictionary<int, KX_ATTENDANCE_INFO> info, int attend_count, bool attend_today, uint reword_size)
    {
        (attendance_info, attendanceReward_size) = (info, reword_size);
        ShowDaysLeft(attend_count);
        var count = 0;
        attendanceObjList = Rows.Show(content[0], attendanceItem, info.Values.TakeWhile(day => day.item_id != 0), (cell, day) =>
            cell.Init(day, attend_count, attend_today, this, ++count));
    }

    public void AttendanceReset() => Rows.Hide(content[0]);

    public void ReceiveAttendance(int count)
    {
        GameNet.TCP?.Send(KX_ATTENDANCE_CHECK_REQ, p =>
        {
            p.Write(count);
            p.Write(Get_Month());
        });
        Screens.Wait();
    }

    /// <summary>The day is claimed.</summary>
    public void Get_Item(int attend_count)
    {
        Popup_RewardResultMessageUI.Open()?.Init(selectAttendanceItem, selectAttendanceItemID);
        if (attendanceObjList.ElementAtOrDefault(attendanceRewardNum) is { } cell && cell.info.item_id == selectAttendanceItemID)
        {
            cell.ReceiveSetting();
            ShowDaysLeft(attend_count);
        }

        Screens.StopWaiting();
    }

    /// <summary>The day's weapon or piece of clothing has come.</summary>
    public void Get_Item(string item_code, uint increaseday) => ShowDaysWon(increaseday);

    /// <summary>The day's consumable has come.</summary>
    public void Get_WebItem(uint item_code, uint increaseday) => ShowDaysWon(increaseday);

    void ShowDaysWon(uint increaseday)
    {
        Popup_RewardResultMessageUI.Open()?.Init(selectAttendanceItem, increaseday);
        attendanceObjList.Find(cell => cell.itemName == selectAttendanceItem)?.ReceiveSetting();
    }

    void ShowDaysLeft(int attended)
    {
        nowRewardDay = (int)attendanceReward_size - attended;
        eventRemainingWork.Value = $"{Figures.Whole(nowRewardDay)} {GetLanguageText(DaysLeftText)}";
    }

    /// <summary>The calendar has its height only after a frame.</summary>
    IEnumerator ScrollToToday()
    {
        yield return null;
        attendanceScroll.VerticalPosition = nowRewardDay switch { < 5 => 0, <= 16 => 0.1673237f, _ => 1 };
    }
}
