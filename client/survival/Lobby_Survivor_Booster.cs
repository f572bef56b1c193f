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

    /// <summary>The first booster's code; the others follow in the order of their names.</summary>
    public const uint start_Cid = 3000;

    /// <summary>With fewer days left a booster runs out soon.</summary>
    const uint Soon = 8;

    public static readonly string[] BossterNames = ["Item Boost", "Haste Boost", "Potion Boost", "Bag Boost", "Backpack Boost"];

    /// <summary>Boosters to remind of, and how many of them have had their turn.</summary>
    readonly List<int> needOpenedPopupList = [];
    int openPopupCount;

    public Icon[] Survivor_Buffs = [];

    static UIManager Screens => UIManager.instance;

    /// <summary>Null for one that the player does not have.</summary>
    static uint? DaysLeft(int k) =>
        UserInfo.instance.myStats.lobbyuserData.kx_webitem.TryGetValue(start_Cid + (uint)k, out var held) ? held.item_timeleft : null;

    /// <summary>The lobby's first page opens.</summary>
    public void Init()
    {
        IconInit();
        openPopupCount = 0;
        needOpenedPopupList.Clear();
        var today = Dates.Now.ToString("yyyyMMdd", CultureInfo.InvariantCulture);
        if (Preferences.GetText(DateCheckKey) == today)
            return;

        for (var k = 0; k < BossterNames.Length; k++)
        {
            Preferences.Set(BoosterKey + BossterNames[k], DaysLeft(k) < Soon ? 1 : 0);
            if (DaysLeft(k) < Soon)
                needOpenedPopupList.Add(k);
        }

        Preferences.Set(DateCheckKey, today);
        RemindIn(1);
    }

    public void IconInit()
    {
        for (var k = 0; k < Survivor_Buffs.Length; k++)
            Survivor_Buffs[k].Color = Theme.Color(DaysLeft(k) switch { null => "text1", < Soon => "red", _ => "top" });
    }

    /// <summary>Says how long a booster still runs, or offers it.</summary>
    public void TouchBoosterIcon(int k)
    {
        if (DaysLeft(k) is >= Soon and var days)
            Screens.GetUI<LobbyTopUI>(true)?.Open_Survivor_Buff_Text(BossterNames[k], days.ToString(CultureInfo.InvariantCulture));
        else if (MakeItem(start_Cid + (uint)k) is { } item)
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

    /// <summary>The item's details were closed: the next reminder may come, and the icons show what the player has now.</summary>
    public void DetailClosed()
    {
        RemindIn(0.1);
        IconInit();
    }

    public void result_buy_survivorboost(sbyte result)
    {
        Purchase.Tell(result);
        IconInit();
        Screens.GetOpen<Popup_Info>()?.OnClick_Confirm();
    }
}
