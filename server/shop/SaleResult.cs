namespace Ironveil.Server;

/// <summary>How a purchase ended, as its answer says it.</summary>
public enum SaleResult : sbyte
{
    Done = 1,
    Owned = 2,
    Unknown = -1,
    TooLittleSp = -2,
    TooLittleCash = -3,
    RankTooLow = -4,
    InventoryFull = -6,
    NotForSale = -8,
    TooMany = -9,
}
