using System.Globalization;

namespace Ironveil.Client;

/// <summary>
/// An entry of the shop with its options: the three lists have an id, a price and a number of days for each. It does not
/// change once its table is read, so rows and popups share it.
/// </summary>
public abstract class ShopItem
{
    /// <summary>What a purchase of the option sends.</summary>
    public List<string> itemIDs = [];
    public List<int> itemPrices = [];
    public List<int> itemPeriods = [];
    public string itemCode = "";

    /// <summary>Also the name of its picture.</summary>
    public string itemName = "";

    /// <summary>The rank that a buyer needs.</summary>
    public int itemRank;

    /// <summary>The text that describes it; 0 for none.</summary>
    public int itemInfo;

    /// <summary>Paid with cash, not with SP.</summary>
    public bool isCash;

    /// <summary>Runs out, or comes in several sizes.</summary>
    public bool isPeriod;

    protected ShopItem()
    {
    }

    /// <summary>With the one option of a row of a shop's table.</summary>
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

    /// <summary>The name on a card: without what the table adds in brackets.</summary>
    public virtual string Caption => itemName.Split('(')[0].Replace('_', ' ').ToUpperInvariant();

    public string Description => itemInfo > 0 ? TLanguageManager.GetText(itemInfo) : "";

    public abstract Sprite? Picture { get; }

    /// <summary>0 for an id that is no number.</summary>
    public int OptionId(int option) => int.TryParse(itemIDs[option], CultureInfo.InvariantCulture, out var id) ? id : 0;

    /// <summary>Takes another entry's first option as its own last one.</summary>
    public void AddOption(ShopItem other)
    {
        itemIDs.Add(other.itemIDs[0]);
        itemPrices.Add(other.itemPrices[0]);
        itemPeriods.Add(other.itemPeriods[0]);
    }

    protected static int Number(CSVRow row, string column) => Number(row[column]);

    protected static int Number(string? cell) => CSVManager.ToInt(cell) is not int.MinValue and var number ? number : 0;

    protected static Sprite? Load(string kind, string? name) => ItemLook.Load("Shop/" + kind, name);
}
