using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>Sells the offers of the tables.</summary>
public sealed class Shop(LocalServer server)
{
    public Offers Offers { get; } = new();

    /// <summary>Takes the price and gives the goods, or does neither, and always answers.</summary>
    /// <param name="offer">Null if the request can't buy it.</param>
    /// <param name="answer">Receives the result and the weapons and outfit items that were given.</param>
    /// <param name="isQuiet">Whether the answer contains the given items, so that no messages follow.</param>
    public void Sell(Player player, Offer? offer, Action<SaleResult, IReadOnlyList<Item>> answer, bool isQuiet = true)
    {
        if (CheckOffer(player.Account, offer) is { } refusal)
            answer(refusal, []);
        else
            server.Transactions.Deal(player.Account, [offer!.Price], offer.Goods,
                receipt => answer(ResultOf(receipt.Fault, offer), receipt.Items), isQuiet);
    }

    /// <summary>
    /// Answer: int8 result, uint32 CID and, if that isn't 0, int32 days for a single piece. Larger amounts and the
    /// contents of packages follow as separate messages.
    /// </summary>
    /// <param name="offer">A discount passes one with a reduced price.</param>
    public void SellConsumables(Player player, Offer? offer)
    {
        var cid = offer?.Goods is [{ Kind: GoodsKind.Consumable, Count: 1 } single] ? single.Id : 0;
        Sell(player, offer,
            (result, _) => AnswerConsumables(player, result, result == SaleResult.Done ? cid : 0), isQuiet: cid != 0);
        // A new month package gives its first daily items at once. Its offer and its consumable have the same number.
        if (offer is { Id: ItemRules.PrivatePackage or ItemRules.GeneralPackage }
            && player.Account.FindConsumable(offer.Id) is not null)
        {
            PayMonthPackage(player.Account, offer.Id);
            player.Send(KX_PLATFORM_CHECK_EXIST_MONTHPACKAGE_ACK, p => WriteMonthPackage(p, player.Account, offer.Id));
        }
    }

    public void AnswerConsumables(Player player, SaleResult result, int cid = 0) =>
        player.Send(KX_BUYDIRECTUSECASHITEM_ACK, p =>
    {
        p.Write((sbyte)result);
        p.Write(cid);
        if (cid != 0)
            p.Write(player.Account.FindConsumable(cid)!.DaysLeft(server.Loop.Now));
    });

    /// <summary>int32 whether it is active, int32 item; if it is, int32 days and an unused text.</summary>
    public void WriteMonthPackage(Packet packet, Account account, int id)
    {
        var days = DaysOfPackage(account, id);
        packet.WriteInts(days > 0 ? 1 : 0, id);
        if (days == 0)
            return;

        packet.Write(days);
        packet.Write(""); // unused
    }

    /// <summary>Gives the daily items of a month package, unless that has already happened today.</summary>
    /// <returns>The goods that were given.</returns>
    public Goods[] PayMonthPackage(Account account, int id)
    {
        var day = account.Events.DayOf(server.Loop.Today);
        var gift = Offers.ContentsOf(id);
        var isDue = DaysOfPackage(account, id) > 0 && !day.PaidPackages.Contains(id);
        if (!isDue || !server.Transactions.Give(account, gift).IsDone)
            return [];

        day.PaidPackages.Add(id);
        return gift;
    }

    int DaysOfPackage(Account account, int id) =>
        id is ItemRules.PrivatePackage or ItemRules.GeneralPackage
            ? account.FindConsumable(id)?.DaysLeft(server.Loop.Now) ?? 0
            : 0;

    static SaleResult? CheckOffer(Account account, Offer? offer) => offer switch
    {
        null => SaleResult.Unknown,
        { IsForSale: false } => SaleResult.NotForSale,
        _ when offer.Goods.Any(goods => OwnsItem(account, goods)) => SaleResult.AlreadyOwned,
        _ when account.Rank < offer.RequiredRank => SaleResult.RankTooLow,
        _ => null,
    };

    static bool OwnsItem(Account account, Goods goods) =>
        goods.Kind == GoodsKind.Item && account.Items.Exists(i => i.Code == goods.Code && i.IsPermanent);

    static SaleResult ResultOf(DealFault fault, Offer offer) => fault switch
    {
        DealFault.None => SaleResult.Done,
        DealFault.CantPay => offer.Price.Kind == GoodsKind.Cash ? SaleResult.TooLittleCash : SaleResult.TooLittleSp,
        DealFault.AlreadyOwned => SaleResult.AlreadyOwned,
        DealFault.Full => offer.Kind == OfferKind.Arms ? SaleResult.InventoryFull : SaleResult.TooMany,
        _ => SaleResult.Unknown,
    };
}
