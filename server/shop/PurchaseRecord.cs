namespace Ironveil.Server;

/// <summary>What the shop keeps of a player.</summary>
public sealed class PurchaseRecord : Kept
{
    /// <summary>For each month package the last day, in UTC, for which it paid.</summary>
    public Dictionary<int, DateOnly> GiftDays { get; set; } = [];
}

public sealed partial class Account
{
    public PurchaseRecord Purchases { get => Use(field); set => field = Use(value); } = new();
}
