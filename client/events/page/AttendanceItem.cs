using System.Globalization;
using static Ironveil.Client.CSVManager;
using static Ironveil.Client.GameServer_Client_PlatformLogin;

namespace Ironveil.Client;

/// <summary>One day in the monthly calendar or in the strip of the exchange event.</summary>
public sealed class AttendanceItem : Component
{
    const string TodayColor = "#ffe90b", OtherDayColor = "#69ffeb";

    public RewardCard itemImage = null!;
    public Text nameText = null!;
    public SceneObject receiveOK = null!;

    /// <summary>Part of <see cref="todayItem"/>, so only today's button is visible.</summary>
    public Button receiveButton = null!;
    public SceneObject todayItem = null!;

    /// <summary>The number of the day in the calendar.</summary>
    [Optional] public Text? receiveDayText;

    /// <summary>The position of the cell in the calendar. Its template doesn't show it.</summary>
    [Optional] public Text? dayText;

    /// <summary>The number of the day in the strip, as a picture.</summary>
    [Optional] public Image? dayImage;

    [NotStored] public string itemName = "";
    [NotStored] public Lobby_EventPageUI parent = null!;
    [NotStored] public KX_ATTENDANCE_INFO info;
    [NotStored] public Popup_ExchangeEvent eventParent = null!;
    [NotStored] public KX_EVENTATTENDANCE_INFO eventAttendanceInfo;

    RewardLook look;

    /// <summary>Today in UTC as yyyyMMdd.</summary>
    public static string Get_Day() => Numbers.Whole(Dates.DayNumber);

    /// <param name="attend_count">The number of days that the player has claimed this month.</param>
    /// <param name="attend_today">Whether today's reward was claimed.</param>
    /// <param name="count">The position of the cell, starting at 1.</param>
    public void Init(KX_ATTENDANCE_INFO info, int attend_count, bool attend_today, Lobby_EventPageUI parent, int count)
    {
        this.info = info;
        this.parent = parent;
        OptionReset();
        var isToday = info.reward_day == (attend_today ? attend_count : attend_count + 1);
        receiveOK.SetActive(info.reward_day <= attend_count);
        SetClaimable(isToday && !attend_today);

        var day = Numbers.Whole(info.reward_day);
        receiveDayText!.Value = day;
        itemName = RewardLook.Cell(CSVList.AttendanceItem, info.item_id, "ITEM_NAME") ?? "";
        // A reward that is missing from the table leaves the rest of the cell as it was.
        if (itemName == "")
            return;

        receiveDayText.Value = $"<color={(isToday ? TodayColor : OtherDayColor)}>{day}</color>";
        dayText?.Value = Numbers.Whole(count);
        look = RewardLook.Of(CSVList.AttendanceItem, info.item_id);
        Show(WithDays(itemName, RewardLook.Cell(CSVList.AttendanceItem, info.item_id, "DAYS")));
    }

    public void OptionReset()
    {
        receiveOK.SetActive(false);
        SetClaimable(false);
    }

    void SetClaimable(bool isClaimable)
    {
        receiveButton.Interactable = isClaimable;
        todayItem.SetActive(isClaimable);
    }

    public void OnClick_Receive()
    {
        if (!UIManager.instance.WaitFor(RequestKind.Attendance))
            return;

        parent.selectAttendanceItem = itemName;
        parent.selectAttendanceItemID = info.item_id;
        parent.attendanceRewardNum = info.reward_day - 1;
        parent.ReceiveAttendance(info.reward_day);
    }

    /// <summary>Marks the day as claimed.</summary>
    public void ReceiveSetting()
    {
        OptionReset();
        receiveOK.SetActive(true);
        // The reward's picture also looks different now.
        Show(nameText.Value);
    }

    public void ExchangeEventInit(KX_EVENTATTENDANCE_INFO info, Popup_ExchangeEvent xmasEvent)
    {
        eventAttendanceInfo = info;
        eventParent = xmasEvent;
        string? Column(string column) => RewardLook.Cell(CSVList.XMasAttendanceItem, info.item_id, column);

        itemName = Column("ITEM_NAME") ?? "";
        if (itemName == "")
            return;

        dayImage!.Sprite = ItemLook.Load("Event_Attendance_Day",
            "Event_Attendance_Day" + Numbers.Whole(info.attend_id));
        look = ItemLook.Load("Event_Attendance_Item", itemName) is { } picture
            ? new RewardLook(picture, "Item")
            : RewardLook.Named(itemName, Column("IMAGE_TYPE") ?? "");

        var isReceived = info.attend_id <= info.attend_count;
        var isDoneToday = info.attend_count > 0 && info.last_date == Get_Day();
        // The first day that isn't received yet is marked, unless the player has already received one today. The cells
        // are filled in order, and toDayCheck says that an earlier one is already marked.
        var isNext = info.attend_count == 0
            ? info.attend_id == 1
            : !isReceived && !isDoneToday && !xmasEvent.toDayCheck;
        xmasEvent.toDayCheck |= isNext;
        receiveOK.SetActive(isReceived);
        receiveButton.Interactable = !isReceived && !isDoneToday;
        todayItem.SetActive(isNext);
        // In this table, the name that players read is in the column IMAGE_NAME.
        Show(WithDays(Column("IMAGE_NAME") ?? "", Column("DAYS")));
    }

    /// <summary>The server decides which day is claimed.</summary>
    public void OnClick_ReceiveXMas()
    {
        if (eventParent.attendanceDoubleClickCheck)
            return;

        eventParent.attendanceDoubleClickCheck = true;
        GameNet.TCP?.SendEmpty(KX_PLATFORM_EVENT_ATTENDENCE_REWARD_REQ);
    }

    /// <param name="days">How long the reward lasts; null if it doesn't expire.</param>
    static string WithDays(string name, string? days) =>
        long.TryParse(days, CultureInfo.InvariantCulture, out var number)
            ? $"{name} ({ItemLook.Term(number)})"
            : name;

    void Show(string name)
    {
        nameText.Value = name;
        look.ShowOn(itemImage, isClaimable: todayItem.Active);
    }
}
