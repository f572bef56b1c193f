using System.Globalization;

namespace Ironveil.Client;

/// <summary>
/// An entry of the shop and its options. The three lists contain an id, a price and a number of days for each option.
/// It doesn't change after its table was read, so rows and popups share it.
/// </summary>
public abstract class ShopItem
{
    /// <summary>The id that is sent to buy each option.</summary>
    public List<string> itemIDs = [];
    public List<int> itemPrices = [];
    public List<int> itemPeriods = [];
    public string itemCode = "";

    /// <summary>Also the name of its picture.</summary>
    public string itemName = "";

    /// <summary>The rank that is required to buy it.</summary>
    public int itemRank;

    /// <summary>The number of its description text; 0 for none.</summary>
    public int itemInfo;

    /// <summary>Whether it costs cash instead of SP.</summary>
    public bool isCash;

    /// <summary>
    /// Whether it expires or is sold as 1, 6 or 12 pieces. The numbers of pieces are not stored here.
    /// </summary>
    public bool isPeriod;

    protected ShopItem()
    {
    }

    /// <summary>Creates an entry with the single option of a table row.</summary>
    protected ShopItem(CSVRow row, string priceColumn = "PRICE")
    {
        itemIDs.Add(row["ITEMID"] ?? "");
        itemPrices.Add(Number(row, priceColumn));
        itemPeriods.Add(Number(row, "DURATION"));
        itemCode = row["ITEMCODE"] ?? "";
        itemName = row["NAME"] ?? "";
        isCash = row["PRICE_TYPE"] is "c" or "C";
        isPeriod = row["DURATION_TYPE"] is "p" or "P";
    }

    /// <summary>The name shown on a card, without the suffix in brackets.</summary>
    public virtual string Caption => itemName.Split('(')[0].Replace('_', ' ').ToUpperInvariant();

    public string Description => itemInfo > 0 ? TLanguageManager.GetText(itemInfo) : "";

    public abstract Sprite? Picture { get; }

    /// <summary>
    /// Whether the player already has it in the form in which it is sold. A weapon that was lent for some days can
    /// still be bought for good.
    /// </summary>
    public bool IsInInventory => UserInfo.instance.myStats.lobbyuserData.Owns(itemCode, forGood: !isPeriod);

    /// <summary>Returns 0 for an id that is not a number.</summary>
    public int OptionId(int option) => int.TryParse(itemIDs[option], CultureInfo.InvariantCulture, out var id) ? id : 0;

    /// <summary>Adds the first option of another entry as the last option of this one.</summary>
    public void AddOption(ShopItem other)
    {
        itemIDs.Add(other.itemIDs[0]);
        itemPrices.Add(other.itemPrices[0]);
        itemPeriods.Add(other.itemPeriods[0]);
    }

    protected static int Number(CSVRow row, string column) => Number(row[column]);

    /// <summary>Returns 0 for a cell that is not a number.</summary>
    protected static int Number(string? cell) => CSVManager.ToInt(cell) is not int.MinValue and var number ? number : 0;

    protected static Sprite? Load(string kind, string? name) => ItemLook.Load("Shop/" + kind, name);
}
