namespace Ironveil.Client;

/// <summary>The kinds of goods in the shop's money tab.</summary>
public enum eCashItemType
{
    None = 0,
    SP = 1,
    CASH = 2,
    Package = 3,

    [Unused] Temp4 = 4,
    CapsuleCoin = 5,
    SupplyCoin = 6,
}
