namespace Ironveil.Client;

/// <summary>A character or a costume piece for sale.</summary>
public sealed class CharacterShopItem : ShopItem
{
    /// <summary>ITEMID of the women, and OWNER of what fits only them.</summary>
    static readonly int[] Women = [404, 10627, 1424];

    public equipType itemType;

    /// <summary>A second place that the piece takes.</summary>
    public equipType itemType2;

    /// <summary>The piece's model.</summary>
    public string itemObj = "";

    /// <summary>The character that the piece fits.</summary>
    public int itemOwner;
    public bool isMan;

    CharacterShopItem(CSVRow row)
        : base(row)
    {
    }

    public bool IsCharacter => itemType == equipType.Character;

    public override Sprite? Picture => Load(IsCharacter ? "Character" : "Equipment", itemName);

    /// <summary>From a row of CharacterShopList; null for a piece that Equipitems does not have.</summary>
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

    /// <summary>Trousers that come with their own shoes.</summary>
    public static bool CoversFeet(string code) => ItemLook.Cell(CSVManager.CSVList.Equipitems, code, "CHR_ITEM") is "254" or "255";
}
