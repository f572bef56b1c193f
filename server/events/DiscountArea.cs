using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// Three shop offers are discounted each week: the next one of each group in content/Server/Discounts.csv.
/// </summary>
public sealed class DiscountArea
{
    readonly LocalServer server;
    readonly TableRow[][] groups = [.. Table.Read("Server/Discounts")
        .GroupBy(row => row.Int("GROUP"))
        .Select(group => group.ToArray())];

    public DiscountArea(LobbyServer lobby)
    {
        server = lobby.Server;
        lobby.On(KX_PLATFORM_DISCOUNT_ITEM_LIST_REQ, SendOffers);
        lobby.On(KX_PLATFORM_DISCOUNT_ITEM_BUY_REQ, Buy);
    }

    IEnumerable<TableRow> ThisWeek => groups.Select(group => group[server.Loop.Today.DayNumber / 7 % group.Length]);

    Offer OfferOf(TableRow row)
    {
        var offer = server.Shop.Offers.Find(row.Int("ITEMID"))
            ?? throw row.Fault("ITEMID", "the shop has no such offer");
        var price = offer.Price.Count * (100 - row.Int("PERCENT")) / 100;
        return offer with { Price = offer.Price with { Count = price } };
    }

    /// <summary>
    /// Answer: uint16 count, and for each offer int32 CID, percent, price, group, and whether the player already has
    /// it. Items that come in pieces are stored as permanent and never count as owned.
    /// </summary>
    void SendOffers(Player player, Packet packet) => player.Send(KX_PLATFORM_DISCOUNT_ITEM_LIST_ACK, p =>
    {
        p.Write((ushort)groups.Length);
        foreach (var row in ThisWeek)
        {
            var isActive = player.Account.FindConsumable(row.Int("CID")) is { IsPermanent: false };
            p.WriteInts(row.Int("CID"), row.Int("PERCENT"), OfferOf(row).Price.Count,
                row.Int("GROUP"), isActive ? 1 : 0);
        }
    });

    /// <summary>Request: int32 offer. Answer: that of the shop.</summary>
    void Buy(Player player, Packet packet)
    {
        packet.Read(out int id);
        server.Shop.SellConsumables(player, ThisWeek.Select(OfferOf).FirstOrDefault(offer => offer.Id == id));
    }
}
