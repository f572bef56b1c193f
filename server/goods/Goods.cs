using Ironveil.Client;

namespace Ironveil.Server;

public enum GoodsKind
{
    Sp,
    Cash,
    SpCapsuleCoins,
    CashCapsuleCoins,
    SupplyCoins,
    SupplyKeys,
    EventCoins,

    /// <summary>A weapon or an outfit item. All kinds before this one are balances.</summary>
    Item,
    Consumable,
    Character,
    Emblem,
    Title,
}

/// <summary>Something that is paid or given. It can be stored, for example as the gift of a mail.</summary>
/// <param name="Id">
/// The CID of a consumable, the army of a character, the id of an emblem or title, or the serial number of an item
/// used as payment.
/// </param>
/// <param name="Code">The ITEMCODE of an item to give.</param>
public readonly record struct Goods(GoodsKind Kind, int Count = 1, int Id = 0, string Code = "",
    int Days = ItemRules.Permanent)
{
    public bool IsBalance => Kind < GoodsKind.Item;

    /// <summary>Reads goods from a server table with the columns KIND, COUNT, ID, ITEMCODE and DAYS.</summary>
    public static Goods Read(TableRow row) => new(row.Enum<GoodsKind>("KIND"), row.Int("COUNT"),
        row.Int("ID", ifEmpty: 0), row["ITEMCODE"], row.Int("DAYS", ifEmpty: ItemRules.Permanent));

    public static Goods Sp(int amount) => new(GoodsKind.Sp, amount);

    public static Goods Cash(int amount) => new(GoodsKind.Cash, amount);

    /// <summary>
    /// If the player already has the item for a limited time, that time is extended. Otherwise a new item is added.
    /// </summary>
    public static Goods Item(string code, int days = ItemRules.Permanent) =>
        new(GoodsKind.Item, Code: code, Days: days);

    /// <summary>An item that its owner gives away.</summary>
    public static Goods OwnedItem(Item item) => new(GoodsKind.Item, Id: item.Serial);

    /// <summary>A number of pieces on a counted stack.</summary>
    public static Goods Consumable(int cid, int count = 1) => new(GoodsKind.Consumable, count, cid);

    /// <summary>A consumable that lasts for a number of days.</summary>
    public static Goods Timed(int cid, int days) => new(GoodsKind.Consumable, Id: cid, Days: days);

    public static Goods Character(int army) => new(GoodsKind.Character, Id: army);

    public static Goods Emblem(int id, int days = ItemRules.Permanent) => new(GoodsKind.Emblem, Id: id, Days: days);

    public static Goods Title(int id, int days = ItemRules.Permanent) => new(GoodsKind.Title, Id: id, Days: days);
}
