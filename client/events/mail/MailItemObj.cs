using System.Globalization;
using static Ironveil.Client.CSVManager;

namespace Ironveil.Client;

/// <summary>A mail with a gift, as the server sends it.</summary>
public struct KX_MAILBOX
{
    /// <summary>The number of the mail.</summary>
    public int seq;
    [Unused] public string other_nick;

    /// <summary>The number of its title text.</summary>
    public string title;
    public int item_id;
    [Unused] public string reg_date;

    /// <summary>Starts with yyyy-MM-dd.</summary>
    public string end_date;
    public int item_count;

    /// <summary>The number of days that the gift lasts; empty if it doesn't expire.</summary>
    public string message;
}

/// <summary>A row in the mailbox.</summary>
public sealed class MailItemObj : Component
{
    const int DaysLeftText = 1332, LastDayText = 1425, EndedText = 1449, TooManyKeysText = 1460,
        DaysText = 1932, DayText = 6517;

    public Text uiSender = null!;
    public Text uiMail = null!;

    /// <summary>The first child is shown while more than one day is left, the second after that.</summary>
    public Text uiExpire = null!;
    public Color cGreen = new(0.5f, 1, 0.7f);

    [NotStored] public KX_MAILBOX item;
    [NotStored] public int iTitle;
    [NotStored] public LobbyMailUI mail = null!;

    public void SetData(LobbyMailUI ui)
    {
        mail = ui;
        iTitle = int.TryParse(item.title, CultureInfo.InvariantCulture, out var title) ? title : 0;
        uiSender.Value = UIBase.GetLanguageText(iTitle, true);
        if (int.TryParse(item.message, CultureInfo.InvariantCulture, out var giftDays) && giftDays > 0)
        {
            var unit = UIBase.GetLanguageText(giftDays == 1 ? DayText : DaysText, true);
            uiSender.Value += $" {Numbers.Whole(giftDays)}{unit}";
        }

        uiMail.Value = GetItemName(item.item_id).ToUpperInvariant();
        var days = DaysLeft();
        uiExpire.Transform.Child(0).Owner.SetActive(days > 1);
        uiExpire.Transform.Child(1).Owner.SetActive(days <= 1);
        uiExpire.Color = days > 1 ? cGreen : Theme.Color("red");
        var text = days switch
        {
            > 1 => UIBase.GetLanguageText(DaysLeftText, true),
            1 => UIBase.GetLanguageText(LastDayText),
            _ => UIBase.GetLanguageText(EndedText),
        };
        uiExpire.Value = string.Format(CultureInfo.InvariantCulture, text, days);
    }

    /// <summary>
    /// Full days until the date in the mail; 0 if it can't be parsed. The server sends a later date than the real one,
    /// so that this is still 1 on the last day.
    /// </summary>
    int DaysLeft()
    {
        const string format = "yyyy-MM-dd";
        if (item.end_date.Length < format.Length)
            return 0;

        var date = item.end_date[..format.Length];
        return DateTime.TryParseExact(date, format, CultureInfo.InvariantCulture, DateTimeStyles.None, out var end)
            ? (end - Dates.UtcNow).Days
            : 0;
    }

    /// <summary>The title of the mail decides which tables contain the item.</summary>
    public string GetItemName(int id)
    {
        const int attendance = 201, dailyMission = 202, welcomeGift = 203, weeklyGift = 206, comebackGift = 214;
        string? Cell(CSVList table, string column = "NAME") => RewardLook.Cell(table, id, column);

        // "(7)" stands for seven days.
        var name = iTitle switch
        {
            attendance => Cell(CSVList.AttendanceItem, "ITEM_NAME") ?? Cell(CSVList.XMasAttendanceItem, "ITEM_NAME"),
            dailyMission => Cell(CSVList.DailyMission, "ITEM_NAME"),
            welcomeGift => "AWP (7)", // no table contains this gift
            weeklyGift or comebackGift => ShopItemName() ?? Cell(CSVList.CashShopList) + " (7)",
            _ => ShopItemName() ?? Cell(CSVList.CapsuleShopList) ?? CashItemName()
                ?? RewardLook.Cell(CSVList.Weapon, "ITEMCODE2", Numbers.Whole(id), "NAME"),
        };
        return name ?? "";

        string? ShopItemName() => Cell(CSVList.Webitems) ?? Cell(CSVList.WeaponShopList);

        string? CashItemName()
        {
            if (Cell(CSVList.CashShopList) is not { } cashItem)
                return null;

            return Cell(CSVList.CashShopList, "DURATION") is { } days ? $"{cashItem}( {days} )" : cashItem;
        }
    }

    public void OnClick_Receive()
    {
        if (UIManager.instance.MayRequest(RequestKind.Mail))
            TryReceive();
    }

    /// <returns>Whether a request was sent.</returns>
    public bool TryReceive()
    {
        var name = GetItemName(item.item_id);
        var givesKeys = name.Contains("Supply Box Key") || name.Contains("SUPPLY BOX KEY");
        if (givesKeys && UserInfo.instance.myStats.lobbyuserData.supplybox_key >= ItemRules.MaxKeys)
        {
            UIManager.instance.OpenTextUI(Texts.Notice, TooManyKeysText);
            return false;
        }

        mail.Recive_Mail_Item_Req(item.item_id, item.item_count, item.seq);
        return true;
    }
}
