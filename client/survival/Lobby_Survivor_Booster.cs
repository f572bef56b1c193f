using System.Collections;
using System.Globalization;

namespace Ironveil.Client;

/// <summary>
/// The survival boosters on the lobby's main page. Once per day, the player is reminded of boosters that expire soon.
/// </summary>
public class Lobby_Survivor_Booster : Component
{
    /// <summary>
    /// Followed by a booster's name, the preference that stores the checkbox in its reminder: 1 if it is unchecked.
    /// The checkbox has no effect, since each reminder is only shown once per day anyway.
    /// </summary>
    public const string BoosterKey = "CHEK_BOOSTR_";

    /// <summary>The preference with the date of the last check, as yyyyMMdd.</summary>
    public const string DateCheckKey = "CHEK_BOOSTR_DATE";

    /// <summary>The codes of the boosters, in the order of their names.</summary>
    public const uint start_Cid = 3000, End_Cid = 3004;

    const string DateForm = "yyyyMMdd";

    /// <summary>A booster with fewer days left expires soon.</summary>
    const uint SoonDays = 8;

    public static readonly string[] BossterNames =
    [
        "Item Boost", "Haste Boost", "Potion Boost", "Bag Boost", "Backpack Boost",
    ];

    /// <summary>The boosters that the player is reminded of.</summary>
    readonly List<int> needOpenedPopupList = [];

    /// <summary>How many of these reminders were already shown.</summary>
    int openPopupCount;

    /// <summary>Waits until the next reminder can open.</summary>
    Routine? reminder;

    public Icon[] Survivor_Buffs = [];

    /// <summary>The date of the last check compared to today.</summary>
    public enum DateChek
    {
        /// <summary>There was no check, or the clock was set back.</summary>
        non = 0,
        same = 1,

        /// <summary>The last check was on an earlier day.</summary>
        left = 2,
    }

    static UIManager Screens => UIManager.instance;

    static string Today => Dates.Now.ToString(DateForm, CultureInfo.InvariantCulture);

    /// <summary>Null if the player doesn't have it.</summary>
    static uint? DaysLeft(uint code) =>
        UserInfo.instance.myStats.lobbyuserData.kx_webitem.TryGetValue(code, out var held) ? held.item_timeleft : null;

    /// <summary>Called when the lobby's main page opens.</summary>
    public void Init()
    {
        IconInit();
        openPopupCount = 0;
        needOpenedPopupList.Clear();
        var lastCheck = Preferences.GetText(DateCheckKey);
        if (!string.IsNullOrEmpty(lastCheck) && Date_Check(lastCheck, Today) != DateChek.left)
            return;

        for (var k = 0; k < BossterNames.Length; k++)
        {
            var isSoon = DaysLeft(start_Cid + (uint)k) < SoonDays;
            // The checkbox in a reminder starts unchecked.
            Preferences.Set(BoosterKey + BossterNames[k], isSoon ? 1 : 0);
            if (isSoon)
                needOpenedPopupList.Add(k);
        }

        // Otherwise the first reminder saves the date.
        if (needOpenedPopupList.Count == 0)
            SaveDate();

        RemindIn(seconds: 1);
    }

    /// <summary>
    /// Called when the player returns to the main page. Another page may have opened before the first reminder, or given
    /// the player a booster.
    /// </summary>
    protected override void WhenEnabled()
    {
        IconInit();
        RemindIn(seconds: 1);
    }

    static void SaveDate() => Preferences.Set(DateCheckKey, Today);

    /// <summary>Both dates as yyyyMMdd.</summary>
    public static DateChek Date_Check(string first, string now)
    {
        if (first.Length == 0 || now.Length == 0)
            return DateChek.non;

        if (first == now)
            return DateChek.same;

        var isEarlier = date_analysis(first).CompareTo(date_analysis(now)) < 0;
        return isEarlier ? DateChek.left : DateChek.non;
    }

    /// <summary>An invalid date comes before all others.</summary>
    static (int Year, int Month, int Day) date_analysis(string date) =>
        DateTime.TryParseExact(date, DateForm, CultureInfo.InvariantCulture, DateTimeStyles.None, out var day)
            ? (day.Year, day.Month, day.Day)
            : default;

    /// <summary>Colours each icon by the remaining days of its booster.</summary>
    public void IconInit()
    {
        for (var code = start_Cid; code <= End_Cid; code++)
            changeIcon(code);
    }

    void changeIcon(uint code) =>
        Survivor_Buffs[code - start_Cid].Color = Theme.Color(DaysLeft(code) switch
        {
            null => "text1",
            < SoonDays => "red",
            _ => "top",
        });

    /// <summary>Shows the remaining time of a booster, or offers it for sale.</summary>
    /// <param name="k">The index of the booster.</param>
    public void TouchBoosterIcon(int k)
    {
        var code = start_Cid + (uint)k;
        var days = DaysLeft(code);
        if (days >= SoonDays)
        {
            var text = Numbers.Whole(days.Value);
            Screens.GetUI<LobbyTopUI>(true)?.Open_Survivor_Buff_Text(BossterNames[k], text);
        }
        else if (MakeItem(code) is { } item)
        {
            Popup_Info.Open().SetData(item, _isDiscount: false);
        }
    }

    /// <summary>Null if the shop doesn't sell it.</summary>
    public static ItemShopItem? MakeItem(uint code)
    {
        var table = CSVManager.instance.GetCSV(CSVManager.CSVList.ItemShopList);
        var row = table?.Find(r => CSVManager.ToInt(r["CID"]) == code);
        return row is null ? null : new ItemShopItem(row);
    }

    /// <summary>
    /// Whether a reminder would cover what the player is reading or typing, such as the list of what has expired.
    /// </summary>
    static bool IsPlayerBusy =>
        Screens.IsOpen<Popup_NoticeText>()
        || Screens.TopPopup() is not null
        || Screens.GetOpen<LobbyTopUI>() is { chattingObj.onChattingWindow: true };

    void RemindIn(double seconds)
    {
        // Two at the same time would replace one reminder by the next.
        reminder?.Stop();
        if (openPopupCount < needOpenedPopupList.Count && IsActive)
            reminder = StartRoutine(DealyedOpen_BoosterPopup(seconds));
    }

    IEnumerator DealyedOpen_BoosterPopup(double seconds)
    {
        yield return Wait.Seconds(seconds);
        yield return Wait.Until(() => !IsPlayerBusy);
        if (openPopupCount < needOpenedPopupList.Count)
            OpenPopup_FirstShow(needOpenedPopupList[openPopupCount]);
    }

    void OpenPopup_FirstShow(int index)
    {
        if (Screens.IsOpen(eUItype.Lobby_EnterRoomUI))
            return;

        SaveDate();
        TouchBoosterIcon(index);
        Screens.GetOpen<Popup_Info>()?.Open_Booster_CheckBox(opened: true, index);
        openPopupCount++;
    }

    /// <summary>Called when the item details were closed, so that the next reminder can follow.</summary>
    public void Start_DealyedOpen_BoosterPopup() => RemindIn(seconds: 0.1);

    public void result_buy_survivorboost(sbyte result)
    {
        Purchase.ShowResult(result);
        IconInit();
        Screens.GetOpen<Popup_Info>()?.OnClick_Confirm();
    }
}
