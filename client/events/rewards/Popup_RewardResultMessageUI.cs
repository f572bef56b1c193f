using static Ironveil.Client.CSVManager;
using static Ironveil.Client.RewardLook;

namespace Ironveil.Client;

/// <summary>
/// Shows a reward that the player received. After opening it, call the Init method for the source of the reward.
/// </summary>
public sealed class Popup_RewardResultMessageUI : UIBase
{
    const int PermanentText = 1119, PieceText = 1993;

    /// <summary>Positions in <see cref="title"/>.</summary>
    const int RewardTitle = 0, PrizeTitle = 1, OpenedBoxTitle = 2;

    /// <summary>Positions in <see cref="rewardText"/>.</summary>
    const int PrizeCaption = 1, GiftCaption = 2;

    /// <summary>Positions in <see cref="ItemBG"/>.</summary>
    const int Gift = 0, NormalPrize = 1, RarePrize = 2, PermanentPrize = 3;

    /// <summary>The backgrounds for a gift and for a normal, a rare and a permanent prize.</summary>
    static readonly Rarity[] ItemBG = [Rarity.Ready, Rarity.Normal, Rarity.Rare, Rarity.Top];

    /// <summary>The titles for a reward, a prize of the supply box, and an opened box.</summary>
    public SceneObject[] title = [];
    public SceneObject[] rewardText = [];
    public RewardCard itemImage = null!;
    public Text itemText = null!;

    /// <summary>
    /// Called once by the OK button. In a series of supply boxes, it asks the server to open the next one. The answer
    /// opens this popup again.
    /// </summary>
    [NotStored] public Action? DoClose;

    RewardLook look;
    int background;

    /// <summary>Opens the popup, or returns the one that is already open.</summary>
    public static Popup_RewardResultMessageUI? Open()
    {
        UIManager.instance.Open<Popup_RewardResultMessageUI>();
        return UIManager.instance.GetOpen<Popup_RewardResultMessageUI>();
    }

    /// <summary>Shows the reward of a claimed attendance day.</summary>
    public void Init(string itemName, int itemID)
    {
        background = Gift;
        look = Of(CSVList.AttendanceItem, itemID);
        ShowGift(Coloured(itemName, Rarity.Normal));
    }

    /// <summary>
    /// Called next if that reward is an item: keeps its picture, and adds how long it lasts. An item without an end is
    /// counted instead: one piece.
    /// </summary>
    public void Init(string itemName, uint increaseday)
    {
        background = Gift;
        var line = ItemLook.IsPermanent(increaseday)
            ? $"{itemName} 1{GetLanguageText(PieceText)}"
            : WithDays(itemName, increaseday);
        ShowGift(Coloured(line, Rarity.Normal));
    }

    /// <summary>Shows a weapon or outfit item from the supply box.</summary>
    public void Init(KX_ITEM item, uint increaseday, Action? _DoClose)
    {
        DoClose = _DoClose;
        var name = Cell(CSVList.SupplyBox, "ITEMCODE", item.itemcode, "IMAGE_LOAD_NAME") ?? "";
        look = Of(CSVList.SupplyBox, "ITEMCODE", item.itemcode);
        // In the supply box, weapons for a week are rare prizes and those for a day normal ones. Any other
        // duration keeps the previous background.
        background = increaseday switch
        {
            >= ItemRules.Permanent => PermanentPrize,
            7 => RarePrize,
            1 => NormalPrize,
            _ => background,
        };
        var rarity = increaseday switch
        {
            >= ItemRules.Permanent => Rarity.Top,
            7 => Rarity.Rare,
            _ => Rarity.Normal,
        };
        var line = ItemLook.IsPermanent(increaseday)
            ? name + GetLanguageText(PermanentText)
            : WithDays(name, increaseday);
        Show(PrizeTitle, PrizeCaption, Coloured(line, rarity));
    }

    /// <summary>Shows a consumable from the supply box.</summary>
    public void Init_WebItem(KX_WEBITEM_DATA item, uint increaseday, bool isCount, Action? _DoClose)
    {
        var cid = Numbers.Whole(item.item_code);
        string? Column(string column) => Cell(CSVList.SupplyBox, "CID", cid, column);

        // U is a top prize, R a rare and N a normal one. A rare prize for one day counts as a normal one. Its name is
        // that of its picture, followed by the number of days.
        var rating = Column("RATING");
        var isRareForOneDay = rating == "R" && increaseday == 1;
        background = rating switch
        {
            "U" => PermanentPrize,
            "R" when !isRareForOneDay => RarePrize,
            "R" or "N" => NormalPrize,
            _ => Gift,
        };
        var name = isRareForOneDay ? Column("IMAGE_LOAD_NAME") + "(1)" : Column("NAME");
        look = Of(CSVList.SupplyBox, "CID", cid);
        DoClose = _DoClose;
        name = ItemLook.WithLocalTerm(name ?? "");
        // The space after the name of a timed item is invisible, and nothing depends on it.
        var line = isCount ? name : name + " ";
        Show(PrizeTitle, PrizeCaption, Coloured(line, Rarity.Normal));
    }

    /// <summary>Keeps the background of the previous reward.</summary>
    [Unused]
    public void Init_DailyMission(string itemName, int itemID)
    {
        look = Of(CSVList.DailyMission, itemID);
        ShowGift(itemName);
    }

    /// <summary>
    /// Shows the reward of a battle pass or a mission. Keeps the background of the previous reward.
    /// </summary>
    public void Init_BattlePassReward(string? loadImageName, string? itemName)
    {
        look = Named(loadImageName, "Item", "Equipment", "Weapon");
        // The last place to look is outside the shop's pictures. Nothing is there today.
        if (look.Picture is null)
            look = new RewardLook(ItemLook.Load("Item", loadImageName), "Item");

        ShowGift(itemName ?? "");
    }

    /// <summary>Shows the contents of a box from the inventory.</summary>
    public void Init_OpenRandomBox(string itemCode, int timeleft)
    {
        string? NameIn(CSVList table) => Cell(table, "ITEMCODE", itemCode, "NAME");

        var name = NameIn(CSVList.Weapon)
            ?? NameIn(CSVList.CharacterShopList)
            ?? NameIn(CSVList.Equipitems)
            ?? NameIn(CSVList.ItemShopList)
            ?? Cell(CSVList.Webitems, "CID", itemCode, "NAME")
            ?? "";
        RewardLook[] looks =
        [
            Named(name, "Item"),
            Named(NameIn(CSVList.Equipitems), "Equipment"),
            Named(name, "Equipment", "Weapon"),
        ];
        look = Array.Find(looks, candidate => candidate.Picture is not null);
        background = timeleft switch
        {
            >= ItemRules.Permanent => PermanentPrize,
            > 6 => RarePrize,
            _ => NormalPrize,
        };
        var line = ItemLook.IsPermanent(timeleft)
            ? $"{name} {GetLanguageText(PermanentText)}"
            : WithDays(name, timeleft);
        Show(OpenedBoxTitle, PrizeCaption, Coloured(line, ItemBG[background]));
    }

    public void OnClick_OK()
    {
        DoClose?.Invoke();
        OnClose();
    }

    /// <summary>
    /// Also ends a series of supply boxes that the player left with the back key. Otherwise the OK button of a later
    /// reward would continue it.
    /// </summary>
    public override void OnClose()
    {
        DoClose = null;
        base.OnClose();
    }

    static string WithDays(string name, long days) => $"{name} {ItemLook.Term(days)}";

    void ShowGift(string line) => Show(RewardTitle, GiftCaption, line);

    void Show(int heading, int caption, string line)
    {
        Rows.ShowOnly(title, heading);
        Rows.ShowOnly(rewardText, caption);
        itemText.Value = line;
        look.ShowOn(itemImage, ItemBG[background]);
    }
}
