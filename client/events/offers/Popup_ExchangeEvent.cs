using static Ironveil.Client.GameServer_Client_PlatformLogin;

namespace Ironveil.Client;

/// <summary>One day of the exchange event's strip.</summary>
public struct KX_EVENTATTENDANCE_INFO
{
    /// <summary>On so many days the player has come, the last time on this one: yyyyMMdd in UTC.</summary>
    public int attend_count;
    public string last_date;

    /// <summary>From 1.</summary>
    public int attend_id;

    /// <summary>Of the table XMasAttendanceItem; 0 ends the strip.</summary>
    public int item_id;
    public string item_name;
    public int item_count;
}

/// <summary>The exchange event: a strip of days with a gift each, and what event coins buy.</summary>
public sealed class Popup_ExchangeEvent : UIBase
{
    const string CheckKey = "EventPopupOpenCheck", DateKey = "EventPopupOpenData";
    const int ReceivedText = 2317, TooFewCoinsText = 3304;

    public SceneObject[] pages = [];
    public Button[] selects = [];
    public Transform[] content = [];
    public AttendanceItem attendanceItem = null!;

    /// <summary>The digits of the player's coins.</summary>
    public Image[] coinTextImg = [];
    public EVENTEXCHANGEITEM_INFO[] socksItem_Info = [];
    public SceneObject checkOn = null!;

    [NotStored] public List<AttendanceItem> attendanceObjList = [];

    /// <summary>The player's event coins.</summary>
    [NotStored] public int mySocksAmount;

    /// <summary>A day of the strip has been marked as today.</summary>
    [NotStored] public bool toDayCheck;

    /// <summary>The player has not asked to be left alone for today.</summary>
    [NotStored] public bool boxCheck = true;
    [NotStored] public int savedDate;

    /// <summary>A claim, and a purchase, wait for their answers.</summary>
    [NotStored] public bool attendanceDoubleClickCheck;
    [NotStored] public bool buyItemDoubleClickCheck;

    public static int GetToday() => Dates.DayNumber;

    /// <summary>Every answer fills the strip anew, since a day may have passed; the rest is done once.</summary>
    public void AttendanceInit(IEnumerable<KX_EVENTATTENDANCE_INFO> info)
    {
        var isFirst = attendanceObjList.Count == 0;
        toDayCheck = false;
        attendanceObjList = Rows.Show(content[0], attendanceItem, info.TakeWhile(day => day.item_id != 0), (cell, day) => cell.ExchangeEventInit(day, this));
        if (!isFirst)
            return;

        OnClick_PageChange(0);
        GameNet.TCP?.SendEmpty(KX_PLATFORM_EVENT_COIN_INFO_REQ);
        OnClick_PopupOffButton(true);
    }

    public void Event_Attendence_Reward_ACK(int item_id)
    {
        foreach (var cell in attendanceObjList.Where(cell => cell.eventAttendanceInfo.item_id == item_id))
        {
            cell.ReceiveSetting();
            UIManager.instance.OpenTextUI(Texts.Notice, ReceivedText);
        }
    }

    public void Exchange_Object_Info_ACK(int _objectAmount)
    {
        Set_CoinTextImg(mySocksAmount = _objectAmount);
        ExchangeItemSetting();
    }

    /// <summary>With at least two digits.</summary>
    public void Set_CoinTextImg(int amount)
    {
        var digits = Figures.Whole(Math.Max(amount, 0)).PadLeft(2, '0');
        foreach (var (i, image) in coinTextImg.Index())
        {
            image.Owner.SetActive(i < digits.Length);
            if (i < digits.Length)
                image.Sprite = GetImage(digits[i] - '0', "NumberImage", 0);
        }
    }

    public void ExchangeItemSetting()
    {
        foreach (var item in socksItem_Info)
        {
            var isBought = item.itemBuyComplete.Active;
            item.socksBtns.Interactable = !isBought && mySocksAmount >= item.socksBuyAmount;
            item.socksBtnDisable.SetActive(!isBought && !item.socksBtns.Interactable);
        }
    }

    /// <summary>The player has bought these, and no others: each month the event starts again.</summary>
    public void ExchageComplete(List<int> item_IDs)
    {
        foreach (var item in socksItem_Info)
            item.itemBuyComplete.SetActive(item_IDs.Contains(item.itemID));

        ExchangeItemSetting();
        buyItemDoubleClickCheck = false;
    }

    public void OnClick_PageChange(int pageNum)
    {
        Rows.ShowOnly(pages, pageNum);
        Rows.Choose(selects, pageNum);
        ExchangeItemSetting();
    }

    /// <param name="startCheck">Loads the tick instead of switching it.</param>
    public void OnClick_PopupOffButton(bool startCheck)
    {
        if (startCheck)
            GetOpenData();
        else
            boxCheck = !boxCheck;

        checkOn.SetActive(!boxCheck);
    }

    public void OnClick_BuySocksItem(int itemNum)
    {
        if (buyItemDoubleClickCheck)
            return;

        if (mySocksAmount < socksItem_Info[itemNum].socksBuyAmount)
        {
            UIManager.instance.OpenTextUI(Texts.Error, TooFewCoinsText);
            return;
        }

        buyItemDoubleClickCheck = true;
        GameNet.TCP?.Send(KX_PLATFORM_EVENT_BUY_ITEM_REQ, p => p.Write(socksItem_Info[itemNum].itemID));
    }

    public void OnClick_Close()
    {
        UIManager.instance.GetUI<Lobby_MainUI>(false)?.EventPagePopup();
        SetOpenData();
        OnClose();
    }

    public bool CheckOpen()
    {
        GetOpenData();
        return boxCheck || savedDate < GetToday();
    }

    public void GetOpenData() => (boxCheck, savedDate) = (Preferences.GetInt(CheckKey, 1) == 1, Preferences.GetInt(DateKey));

    public void SetOpenData()
    {
        Preferences.Set(CheckKey, boxCheck ? 1 : 0);
        Preferences.Set(DateKey, GetToday());
    }
}
