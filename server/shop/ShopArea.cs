using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>Purchases. A request only names an offer; price and currency come from the tables.</summary>
public sealed class ShopArea
{
    /// <summary>The reward kind of cash.</summary>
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

    /// <summary>Sends the player's number for the web shop, which the title screen reads too.</summary>
    public static void SendWebShopId(Player player) =>
        player.Notify(KX_PLATFORM_WEBSHOPID_NOTICE, p => p.Write($"IV-{player.Account.Number:D6}"));

    /// <summary>int32 offer.</summary>
    Offer? ReadOffer(Packet packet, OfferKind? kind)
    {
        packet.Read(out int id);
        return Shop.Offers.Find(id) is { } offer && offer.Kind == kind ? offer : null;
    }

    /// <summary>Request: int32 offer. All characters are sent before the answer, which is int8 result.</summary>
    void BuyCharacter(Player player, Packet packet) =>
        Shop.Sell(player, ReadOffer(packet, OfferKind.Character), (result, _) =>
    {
        if (result == SaleResult.Done)
            player.Send(KX_CHARACTERDATAINDB_NOTICE, p => PlayerData.WriteCharacters(p, player.Account));

        player.Send(KX_BUYCHARACTER_ACK, p => p.Write((sbyte)result));
    });

    /// <summary>
    /// Request: int32 offer, uint16 unused. Answer: int8 result and, if successful, int32 serial, uint16 days, uint8
    /// value, three bytes of enchantment, text code.
    /// </summary>
    void BuyArms(Player player, Packet packet) =>
        Shop.Sell(player, ReadOffer(packet, OfferKind.Arms), (result, items) => player.Send(KX_BUYARMS_ACK, p =>
    {
        p.Write((sbyte)result);
        if (items is not [var item])
            return;

        p.Write(item.Serial);
        p.Write((ushort)item.DaysLeft(lobby.Server.Loop.Now));
        p.WriteZeros(4); // the value and the enchantment
        p.Write(item.Code);
    }));

    /// <summary>int32 offer.</summary>
    void BuyConsumables(Player player, Packet packet) =>
        Shop.SellConsumables(player, ReadOffer(packet, OfferKind.Consumables));

    /// <summary>
    /// Request: int32 kind of coins, int32 offer. Answer: uint8 whether the purchase was successful, int32 SP and
    /// both kinds of capsule coins. Supply coins follow in a separate message.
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
    /// Request: int32 currency, int32 offer. Answer: int32 kind and int32 balance. It can't report a refusal, so the
    /// answer for consumables is used for that.
    /// </summary>
    void BuySp(Player player, Packet packet)
    {
        packet.Read(out int kind);
        Shop.Sell(player, ReadOffer(packet, kind == MoneyCode.Sp ? OfferKind.Sp : null), (result, _) =>
        {
            if (result == SaleResult.Done)
                player.Send(KX_PLATFORM_BUY_MONEY_NOTICE, p => p.WriteInts(MoneyCode.Sp, player.Account.Sp));
            else
                Shop.AnswerConsumables(player, result);
        });
    }

    /// <summary>
    /// Request: int32 item. The lobby sends this for each month package whenever it opens, so their daily contents are
    /// given here. At the moment these are only cash.
    /// </summary>
    void CheckPackage(Player player, Packet packet)
    {
        packet.Read(out int id);
        player.Send(KX_PLATFORM_CHECK_EXIST_MONTHPACKAGE_ACK, p => Shop.WriteMonthPackage(p, player.Account, id));
        foreach (var gift in Shop.PayMonthPackage(player.Account, id).Where(g => g.Kind == GoodsKind.Cash))
            Transactions.SendReward(player, CashReward, p => p.Write(gift.Count));
    }
}
