using static Ironveil.Client.GameServer_Client_PlatformLogin;

namespace Ironveil.Client;

/// <summary>One day in the calendar strip of the exchange event.</summary>
public struct KX_EVENTATTENDANCE_INFO
{
    /// <summary>The number of days on which the player has signed in.</summary>
    public int attend_count;

    /// <summary>The last of these days as yyyyMMdd in UTC.</summary>
    public string last_date;

    /// <summary>Starts at 1.</summary>
    public int attend_id;

    /// <summary>An id of the table XMasAttendanceItem; 0 marks the end of the strip.</summary>
    public int item_id;
    [Unused] public string item_name;
    [Unused] public int item_count;
}

/// <summary>The exchange event: a strip of days with one gift each, and items sold for event coins.</summary>
public sealed class Popup_ExchangeEvent : UIBase
{
    static readonly OncePerDay Reminder = new("EventPopupOpenCheck", "EventPopupOpenData");
    const int ReceivedText = 2317, TooFewCoinsText = 3304;

    public SceneObject[] pages = [];
    public Button[] selects = [];
    public Transform[] content = [];
    public AttendanceItem attendanceItem = null!;

    /// <summary>The digits of the player's coins.</summary>
    public Image[] coinTextImg = [];

    /// <summary>The items sold for event coins, which are called socks in the code.</summary>
    public EVENTEXCHANGEITEM_INFO[] socksItem_Info = [];

    /// <summary>The tick at "don't show again today".</summary>
    public SceneObject checkOn = null!;

    [NotStored] public List<AttendanceItem> attendanceObjList = [];

    /// <summary>The number of event coins the player has.</summary>
    [NotStored] public int mySocksAmount;

    /// <summary>Whether a day of the strip is marked as today.</summary>
    [NotStored] public bool toDayCheck;

    /// <summary>False if the player chose not to see the popup again today.</summary>
    [NotStored] public bool boxCheck = true;

    /// <summary>The day on which that choice was made.</summary>
    [NotStored, Unused] public int savedDate;

    /// <summary>
    /// <see cref="AttendanceItem.OnClick_ReceiveXMas"/> sets it while a claim waits for its answer.
    /// </summary>
    [NotStored] public bool attendanceDoubleClickCheck;

    /// <summary>Set while a purchase waits for its answer.</summary>
    [NotStored] public bool buyItemDoubleClickCheck;

    [Unused]
    public static int GetToday() => OncePerDay.Today;

    /// <summary>
    /// Fills the strip after every answer, since a new day may have started. Everything else is done only once.
    /// </summary>
    public void AttendanceInit(IEnumerable<KX_EVENTATTENDANCE_INFO> info)
    {
        var isFirst = attendanceObjList.Count == 0;
        toDayCheck = false;
        var days = info.TakeWhile(day => day.item_id != 0);
        attendanceObjList = Rows.Show(content[0], attendanceItem, days,
            (cell, day) => cell.ExchangeEventInit(day, this));
        if (!isFirst)
            return;

        OnClick_PageChange(pageNum: 0);
        GameNet.TCP?.SendEmpty(KX_PLATFORM_EVENT_COIN_INFO_REQ);
        OnClick_PopupOffButton(startCheck: true);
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
        mySocksAmount = _objectAmount;
        Set_CoinTextImg(mySocksAmount);
        ExchangeItemSetting();
    }

    /// <summary>Shows at least two digits.</summary>
    public void Set_CoinTextImg(int amount)
    {
        var digits = Numbers.Whole(Math.Max(amount, 0)).PadLeft(2, '0');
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

    /// <summary>Marks exactly these items as bought. The event starts again each month.</summary>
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

    /// <param name="startCheck">Loads the setting instead of changing it.</param>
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

    public override void OnBackKey() => OnClick_Close();

    /// <summary>The choice counts only on the day on which it was made.</summary>
    [Unused]
    public bool CheckOpen()
    {
        GetOpenData();
        return Reminder.MayOpenToday();
    }

    public void GetOpenData() => (boxCheck, savedDate) = Reminder.Read();

    public void SetOpenData() => Reminder.Save(boxCheck);
}
