namespace Ironveil.Client;

/// <summary>A character or an outfit item.</summary>
public sealed class CharacterShopItem : ShopItem
{
    /// <summary>The ITEMID of the female characters.</summary>
    static readonly int[] Women = [404, 10627, 1424];

    public equipType itemType;

    // No screen reads the following four fields.

    /// <summary>A second slot that the item occupies.</summary>
    [Unused] public equipType itemType2;

    /// <summary>The model of the item.</summary>
    [Unused] public string itemObj = "";

    /// <summary>The ITEMID of the only character that the item fits. In the current table it is always 0.</summary>
    public int itemOwner;
    [Unused] public bool isMan;

    CharacterShopItem(CSVRow row)
        : base(row)
    {
    }

    public bool IsCharacter => itemType == equipType.Character;

    public override Sprite? Picture => Load(IsCharacter ? "Character" : "Equipment", itemName);

    /// <summary>Reads a row of CharacterShopList. Returns null for an item that is missing in Equipitems.</summary>
    public static CharacterShopItem? Read(CSVRow row)
    {
        var item = new CharacterShopItem(row);
        if (row["SET"] == "0")
        {
            item.itemType = equipType.Character;
            item.itemInfo = Number(row, "INFO");
            item.isMan = !Women.Contains(item.OptionId(0));
            return item;
        }

        string? Cell(string column) => ItemLook.Cell(CSVManager.CSVList.Equipitems, item.itemCode, column);
        if (Cell("ITEMCODE") is null)
            return null;

        item.itemType = Sort_LobbyUIItem.instance.GetEquitType(Number(Cell("CHR_ITEM")));
        item.itemType2 = CoversFeet(item.itemCode) ? equipType.Foot : equipType.None;
        item.itemOwner = Number(Cell("OWNER"));
        item.itemRank = Number(Cell("RANK"));
        item.itemObj = (Cell("OBJECT") ?? "").Split('.')[0];
        item.isMan = !Women.Contains(item.itemOwner);
        return item;
    }

    /// <summary>Whether the item is a pair of trousers with built-in shoes.</summary>
    public static bool CoversFeet(string code) =>
        ItemLook.Cell(CSVManager.CSVList.Equipitems, code, "CHR_ITEM") is "254" or "255";
}
