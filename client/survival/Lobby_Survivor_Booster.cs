using System.Collections;
using System.Globalization;

namespace Ironveil.Client;

/// <summary>The boosters of the survival mode, on the lobby's first page. Once a day it reminds of those that run out soon.</summary>
public class Lobby_Survivor_Booster : Component
{
    /// <summary>With a booster's name, the preference that is 1 while the player wants to be reminded of it.</summary>
    public const string BoosterKey = "CHEK_BOOSTR_";

    /// <summary>The preference with the day of the last look, as yyyyMMdd.</summary>
    public const string DateCheckKey = "CHEK_BOOSTR_DATE";

    /// <summary>The boosters' codes, in the order of their names.</summary>
    public const uint start_Cid = 3000, End_Cid = 3004;

    const string DateForm = "yyyyMMdd";

    /// <summary>With fewer days left a booster runs out soon.</summary>
    const uint Soon = 8;

    public static readonly string[] BossterNames = ["Item Boost", "Haste Boost", "Potion Boost", "Bag Boost", "Backpack Boost"];

    /// <summary>Boosters to remind of, and how many of them have had their turn.</summary>
    readonly List<int> needOpenedPopupList = [];
    int openPopupCount;

    public Icon[] Survivor_Buffs = [];

    /// <summary>How the day of the last look lies to today.</summary>
    public enum DateChek
    {
        /// <summary>There was none, or the clock has gone back.</summary>
        non = 0,
        same = 1,

        /// <summary>It has gone by.</summary>
        left = 2,
    }

    static UIManager Screens => UIManager.instance;

    /// <summary>Null for one that the player does not have.</summary>
    static uint? DaysLeft(uint code) =>
        UserInfo.instance.myStats.lobbyuserData.kx_webitem.TryGetValue(code, out var held) ? held.item_timeleft : null;

    /// <summary>The lobby's first page opens.</summary>
    public void Init()
    {
        IconInit();
        openPopupCount = 0;
        needOpenedPopupList.Clear();
        var today = Dates.Now.ToString(DateForm, CultureInfo.InvariantCulture);
        if (Preferences.GetText(DateCheckKey) is { Length: > 0 } last && Date_Check(last, today) != DateChek.left)
            return;

        for (var k = 0; k < BossterNames.Length; k++)
        {
            var isSoon = DaysLeft(start_Cid + (uint)k) < Soon;
            Preferences.Set(BoosterKey + BossterNames[k], isSoon ? 1 : 0);
            if (isSoon)
                needOpenedPopupList.Add(k);
        }

        Preferences.Set(DateCheckKey, today);
        RemindIn(1);
    }

    /// <summary>Both as yyyyMMdd.</summary>
    public static DateChek Date_Check(string first, string now)
    {
        if (first.Length == 0 || now.Length == 0)
            return DateChek.non;

        return first == now ? DateChek.same : date_analysis(first).CompareTo(date_analysis(now)) < 0 ? DateChek.left : DateChek.non;
    }

    /// <summary>What is no date lies before all others.</summary>
    static (int Year, int Month, int Day) date_analysis(string date) =>
        DateTime.TryParseExact(date, DateForm, CultureInfo.InvariantCulture, DateTimeStyles.None, out var day) ? (day.Year, day.Month, day.Day) : default;

    public void IconInit()
    {
        for (var code = start_Cid; code <= End_Cid; code++)
            changeIcon(code);
    }

    void changeIcon(uint code) =>
        Survivor_Buffs[code - start_Cid].Color = Theme.Color(DaysLeft(code) switch { null => "text1", < Soon => "red", _ => "top" });

    /// <summary>Says how long a booster still runs, or offers it.</summary>
    public void TouchBoosterIcon(int k)
    {
        var code = start_Cid + (uint)k;
        if (DaysLeft(code) is >= Soon and var days)
            Screens.GetUI<LobbyTopUI>(true)?.Open_Survivor_Buff_Text(BossterNames[k], days.ToString(CultureInfo.InvariantCulture));
        else if (MakeItem(code) is { } item)
            Popup_Info.Open().SetData(item, false);
    }

    /// <summary>Null when the shop does not have it.</summary>
    public static ItemShopItem? MakeItem(uint code) =>
        CSVManager.instance.GetCSV(CSVManager.CSVList.ItemShopList)?.Find(r => CSVManager.ToInt(r["CID"]) == code) is { } row ? new ItemShopItem(row) : null;

    void RemindIn(double seconds)
    {
        if (openPopupCount < needOpenedPopupList.Count && IsActive)
            StartRoutine(DealyedOpen_BoosterPopup(seconds));
    }

    IEnumerator DealyedOpen_BoosterPopup(double seconds)
    {
        yield return Wait.Seconds(seconds);
        if (openPopupCount < needOpenedPopupList.Count)
            OpenPopup_FirstShow(needOpenedPopupList[openPopupCount]);
    }

    void OpenPopup_FirstShow(int k)
    {
        if (Screens.IsOpen(eUItype.Lobby_EnterRoomUI))
            return;

        TouchBoosterIcon(k);
        Screens.GetOpen<Popup_Info>()?.Open_Booster_CheckBox(true, k);
        openPopupCount++;
    }

    /// <summary>The item's details were closed: the next reminder may come.</summary>
    public void Start_DealyedOpen_BoosterPopup() => RemindIn(0.1);

    public void result_buy_survivorboost(sbyte result)
    {
        Purchase.Tell(result);
        IconInit();
        Screens.GetOpen<Popup_Info>()?.OnClick_Confirm();
    }
}
