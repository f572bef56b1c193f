namespace Ironveil.Server;

public enum DealFault
{
    None,

    /// <summary>The account can't pay the price.</summary>
    CantPay,

    /// <summary>The account already has that character.</summary>
    AlreadyOwned,

    /// <summary>A balance, a stack or the item list would exceed what the client can display.</summary>
    Full,

    /// <summary>No table contains it, or the count or number of days is invalid.</summary>
    Unknown,
}

/// <summary>The result of a deal at the <see cref="Transactions"/>.</summary>
/// <param name="Items">The weapons and outfit items that were given or extended, in the order of the goods.</param>
public sealed record Receipt(DealFault Fault, IReadOnlyList<Item> Items)
{
    public bool IsDone => Fault == DealFault.None;
}
