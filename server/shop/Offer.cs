namespace Ironveil.Server;

/// <summary>The kinds of offers. Each one has its own purchase request.</summary>
public enum OfferKind
{
    Character,

    /// <summary>A weapon or an outfit item.</summary>
    Arms,

    /// <summary>Consumables, and packages with any contents.</summary>
    Consumables,
    CapsuleCoins,
    SupplyCoins,
    Sp,
}

/// <summary>An offer from one of the shop's tables.</summary>
/// <param name="Id">The ITEMID in the table.</param>
public sealed record Offer(int Id, OfferKind Kind, Goods Price, Goods[] Goods, bool IsForSale, int RequiredRank = 0);
