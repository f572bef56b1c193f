namespace Ironveil.Server;

public enum DealFault
{
    None,

    /// <summary>The account can't pay.</summary>
    Lacking,

    /// <summary>It has that character already.</summary>
    Owned,

    /// <summary>A balance, a stack or the list of items would hold more than the client can show.</summary>
    Full,

    /// <summary>No table knows it, or its count or days make no sense.</summary>
    Unknown,
}

/// <summary>How a deal at the <see cref="Till"/> went.</summary>
/// <param name="Items">The weapons and clothes that were given or got more time, in the order of the goods.</param>
public sealed record Receipt(DealFault Fault, IReadOnlyList<Item> Items)
{
    public bool IsDone => Fault == DealFault.None;
}
