namespace Ironveil.Server;

/// <summary>Each kind is bought with a request of its own.</summary>
public enum OfferKind
{
    Character,

    /// <summary>A weapon or a costume piece.</summary>
    Arms,

    /// <summary>Consumables, and packages of anything.</summary>
    Consumables,
    CapsuleCoins,
    SupplyCoins,
    Sp,
}

/// <summary>What a row of one of the shop's tables sells.</summary>
/// <param name="Id">Its ITEMID.</param>
/// <param name="IsShown">It is for sale.</param>
/// <param name="Rank">The lowest rank of a buyer.</param>
public sealed record Offer(int Id, OfferKind Kind, Goods Price, Goods[] Goods, bool IsShown, int Rank = 0);
