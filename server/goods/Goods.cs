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

    /// <summary>A weapon or a piece of clothing. The kinds before this one are balances.</summary>
    Item,
    Consumable,
    Character,
    Emblem,
    Title,
}

/// <summary>One thing that is paid or given. It can be stored, as what a mail holds.</summary>
/// <param name="Id">CID of a consumable, army of a character, id of an emblem or a title, serial of an item that is paid.</param>
/// <param name="Code">ITEMCODE of an item that is given.</param>
public readonly record struct Goods(GoodsKind Kind, int Count = 1, int Id = 0, string Code = "", int Days = ItemRules.Permanent)
{
    public bool IsBalance => Kind < GoodsKind.Item;

    public static Goods Sp(int amount) => new(GoodsKind.Sp, amount);

    public static Goods Cash(int amount) => new(GoodsKind.Cash, amount);

    /// <summary>Given to somebody who has it for a time, it makes that time longer; else he gets one more.</summary>
    public static Goods Item(string code, int days = ItemRules.Permanent) => new(GoodsKind.Item, Code: code, Days: days);

    /// <summary>An item that its owner gives up.</summary>
    public static Goods Own(Item item) => new(GoodsKind.Item, Id: item.Serial);

    /// <summary>So many on the stack.</summary>
    public static Goods Consumable(int cid, int count = 1) => new(GoodsKind.Consumable, count, cid);

    /// <summary>A consumable that acts for so many days.</summary>
    public static Goods Timed(int cid, int days) => new(GoodsKind.Consumable, Id: cid, Days: days);

    public static Goods Character(int army) => new(GoodsKind.Character, Id: army);

    public static Goods Emblem(int id, int days = ItemRules.Permanent) => new(GoodsKind.Emblem, Id: id, Days: days);

    public static Goods Title(int id, int days = ItemRules.Permanent) => new(GoodsKind.Title, Id: id, Days: days);
}
