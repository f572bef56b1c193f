using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>Purchases. A request names only an offer: the tables say what it costs, and in which money.</summary>
public sealed class ShopArea
{
    /// <summary>The kind of money that is SP, and the kind of reward that is cash.</summary>
    const int SpMoney = 2;
    const byte CashReward = 3;

    readonly LobbyServer lobby;

    public ShopArea(LobbyServer lobby)
    {
        this.lobby = lobby;
        lobby.On(KX_BUYCHARACTER_REQ, BuyCharacter);
        lobby.On(KX_BUYARMS_REQ, BuyArms);
        lobby.On(KX_BUYCASHITEM_REQ, BuyArms);
        lobby.On(KX_BUYDIRECTUSECASHITEM_REQ, BuyConsumables);
        lobby.On(KX_BUYSPITEM_REQ, BuyConsumables);
        lobby.On(KX_BUY_COIN_REQ, BuyCoins);
        lobby.On(KX_PLATFORM_BUYDIRECTMONEY_REQ, BuySp);
        lobby.On(KX_PLATFORM_CHECK_EXIST_MONTHPACKAGE_REQ, CheckPackage);
    }

    Shop Shop => lobby.Server.Shop;

    /// <summary>The player's number in the shop on the web.</summary>
    public static void TellWebShopId(Player player) => player.TellInLobby(KX_PLATFORM_WEBSHOPID_NOTICE, p => p.Write($"IV-{player.Account.Number:D6}"));

    /// <summary>int32 offer.</summary>
    Offer? ReadOffer(Packet packet, OfferKind? kind)
    {
        packet.Read(out int id);
        return Shop.Offers.Find(id) is { } offer && offer.Kind == kind ? offer : null;
    }

    /// <summary>int32 offer. All characters go out before the answer, which is int8 result.</summary>
    void BuyCharacter(Player player, Packet packet) => Shop.Sell(player, ReadOffer(packet, OfferKind.Character), (result, _) =>
    {
        if (result == SaleResult.Done)
            player.Send(KX_CHARACTERDATAINDB_NOTICE, p => PlayerData.WriteCharacters(p, player.Account));

        player.Send(KX_BUYCHARACTER_ACK, p => p.Write((sbyte)result));
    });

    /// <summary>
    /// int32 offer, uint16. The answer is int8 result and, when it is bought, int32 serial, uint16 days, uint8 value, three
    /// bytes of enchanting, text code.
    /// </summary>
    void BuyArms(Player player, Packet packet) => Shop.Sell(player, ReadOffer(packet, OfferKind.Arms), (result, items) => player.Send(KX_BUYARMS_ACK, p =>
    {
        p.Write((sbyte)result);
        if (items is not [var item])
            return;

        p.Write(item.Serial);
        p.Write((ushort)item.DaysLeft(lobby.Server.Loop.Now));
        p.WriteRun("", 4);
        p.Write(item.Code);
    }));

    /// <summary>int32 offer.</summary>
    void BuyConsumables(Player player, Packet packet) => Shop.SellConsumables(player, ReadOffer(packet, OfferKind.Consumables));

    /// <summary>
    /// int32 kind of coins, int32 offer. The answer is uint8 whether they are bought, and then int32 SP and both kinds of
    /// capsule coins; supply coins come with a notice behind it.
    /// </summary>
    void BuyCoins(Player player, Packet packet)
    {
        packet.Read(out int kind);
        var offer = ReadOffer(packet, (eCashItemType)kind switch
        {
            eCashItemType.CapsuleCoin => OfferKind.CapsuleCoins,
            eCashItemType.SupplyCoin => OfferKind.SupplyCoins,
            _ => null,
        });
        var account = player.Account;
        Shop.Sell(player, offer, (result, _) => player.Send(KX_BUY_COIN_ACK, p =>
        {
            p.Write(result == SaleResult.Done);
            if (result == SaleResult.Done)
                p.WriteInts(account.Sp, account[GoodsKind.SpCapsuleCoins], account[GoodsKind.CashCapsuleCoins]);
        }));
    }

    /// <summary>
    /// int32 kind of money, int32 offer. The answer is int32 kind and int32 balance; as it can't refuse, that of a
    /// consumable does.
    /// </summary>
    void BuySp(Player player, Packet packet)
    {
        packet.Read(out int kind);
        Shop.Sell(player, ReadOffer(packet, kind == SpMoney ? OfferKind.Sp : null), (result, _) =>
        {
            if (result == SaleResult.Done)
                player.Send(KX_PLATFORM_BUY_MONEY_NOTICE, p => p.WriteInts(SpMoney, player.Account.Sp));
            else
                Shop.AnswerDirectUse(player, result);
        });
    }

    /// <summary>int32 item. The lobby asks whenever it opens, which is when a day's gift is paid.</summary>
    void CheckPackage(Player player, Packet packet)
    {
        packet.Read(out int id);
        player.Send(KX_PLATFORM_CHECK_EXIST_MONTHPACKAGE_ACK, p => Shop.WriteMonthPackage(p, player.Account, id));
        foreach (var gift in Shop.PayMonthPackage(player.Account, id).Where(g => g.Kind == GoodsKind.Cash))
            Till.TellReward(player, CashReward, p => p.Write(gift.Count));
    }
}
