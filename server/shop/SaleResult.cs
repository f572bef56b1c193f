namespace Ironveil.Server;

/// <summary>The result of a purchase, as in its answer.</summary>
public enum SaleResult : sbyte
{
    Done = 1,
    AlreadyOwned = 2,
    Unknown = -1,
    TooLittleSp = -2,
    TooLittleCash = -3,
    RankTooLow = -4,
    InventoryFull = -6,
    NotForSale = -8,
    TooMany = -9,
}
