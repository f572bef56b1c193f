using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>Sells what the tables offer.</summary>
public sealed class Shop(LocalServer server)
{
    public Offers Offers { get; } = new();

    /// <summary>Takes the price and gives the goods, or does neither, and answers in any case.</summary>
    /// <param name="offer">None for what the request can't buy.</param>
    /// <param name="answer">Gets the result and the weapons and clothes that were given.</param>
    /// <param name="isQuiet">The answer tells of the things given.</param>
    public void Sell(Player player, Offer? offer, Action<SaleResult, IReadOnlyList<Item>> answer, bool isQuiet = true)
    {
        if (Refusal(player.Account, offer) is { } refusal)
            answer(refusal, []);
        else
            server.Till.Deal(player.Account, [offer!.Price], offer.Goods, receipt => answer(ResultOf(receipt.Fault, offer), receipt.Items), isQuiet);
    }

    /// <summary>
    /// The answer is int8 result, uint32 CID and, with one, int32 days. It stands for a single piece; more, and what a
    /// package holds, come as notices behind a CID of 0.
    /// </summary>
    /// <param name="offer">A discount hands in one with a lower price.</param>
    public void SellConsumables(Player player, Offer? offer)
    {
        var cid = offer?.Goods is [{ Kind: GoodsKind.Consumable, Count: 1 } single] ? single.Id : 0;
        Sell(player, offer, (result, _) => AnswerDirectUse(player, result, result == SaleResult.Done ? cid : 0), isQuiet: cid != 0);
        if (offer is { Id: ItemRules.PrivatePackage or ItemRules.GeneralPackage } && player.Account.FindConsumable(offer.Id) is not null)
        {
            PayMonthPackage(player.Account, offer.Id);
            player.Send(KX_PLATFORM_CHECK_EXIST_MONTHPACKAGE_ACK, p => WriteMonthPackage(p, player.Account, offer.Id));
        }
    }

    public void AnswerDirectUse(Player player, SaleResult result, int cid = 0) => player.Send(KX_BUYDIRECTUSECASHITEM_ACK, p =>
    {
        p.Write((sbyte)result);
        p.Write(cid);
        if (cid != 0)
            p.Write(player.Account.FindConsumable(cid)!.DaysLeft(server.Loop.Now));
    });

    /// <summary>int32 whether it runs, int32 item; if it does, int32 days and a text.</summary>
    public void WriteMonthPackage(Packet packet, Account account, int id)
    {
        var days = DaysOfPackage(account, id);
        packet.WriteInts(days > 0 ? 1 : 0, id);
        if (days == 0)
            return;

        packet.Write(days);
        packet.Write("");
    }

    /// <summary>Gives what a month package brings a day, unless it has today.</summary>
    /// <returns>The goods that it gave.</returns>
    public Goods[] PayMonthPackage(Account account, int id)
    {
        var day = account.Events.On(server.Loop.Today);
        var gift = Offers.ContentsOf(id);
        if (DaysOfPackage(account, id) == 0 || day.PaidPackages.Contains(id) || !server.Till.Give(account, gift).IsDone)
            return [];

        day.PaidPackages.Add(id);
        return gift;
    }

    int DaysOfPackage(Account account, int id) =>
        id is ItemRules.PrivatePackage or ItemRules.GeneralPackage ? account.FindConsumable(id)?.DaysLeft(server.Loop.Now) ?? 0 : 0;

    static SaleResult? Refusal(Account account, Offer? offer) => offer switch
    {
        null => SaleResult.Unknown,
        { IsShown: false } => SaleResult.NotForSale,
        _ when offer.Goods.Any(g => g.Kind == GoodsKind.Item && account.Items.Exists(i => i.Code == g.Code && i.IsForEver)) => SaleResult.Owned,
        _ when account.Rank < offer.Rank => SaleResult.RankTooLow,
        _ => null,
    };

    static SaleResult ResultOf(DealFault fault, Offer offer) => fault switch
    {
        DealFault.None => SaleResult.Done,
        DealFault.Lacking => offer.Price.Kind == GoodsKind.Cash ? SaleResult.TooLittleCash : SaleResult.TooLittleSp,
        DealFault.Owned => SaleResult.Owned,
        DealFault.Full => offer.Kind == OfferKind.Arms ? SaleResult.InventoryFull : SaleResult.TooMany,
        _ => SaleResult.Unknown,
    };
}
