using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>
/// Sends random requests about items and the shop, with a fixed seed, over a connection that is sometimes cut.
/// </summary>
public class WildRequestTests : SignedInFixture
{
    const int RoundCount = 100, RequestsPerScreen = 50, RoundsPerConnection = 20;

    readonly Random random = new(5);
    readonly HashSet<Enum> requestsWithEffect = [];
    Offer[] offers = [];

    /// <summary>Everything in an account, as amounts by name. For rented items it is the number of days.</summary>
    Dictionary<string, long> Ledger(Account account)
    {
        var now = Server.Loop.Now;
        var all = Enum.GetValues<GoodsKind>()
            .Where(kind => kind < GoodsKind.Item)
            .ToDictionary(kind => kind.ToString(), kind => (long)account[kind]);
        foreach (var item in account.Items)
        {
            all[$"days {item.Serial}"] = item.DaysLeft(now);
            all[$"level {item.Serial}"] = item.Grade;
            all[$"condition {item.Serial}"] = item.Condition;
        }

        foreach (var consumable in account.Consumables)
        {
            var amount = consumable.IsPermanent ? consumable.Count : consumable.DaysLeft(now);
            all[$"consumable {consumable.Code}"] = amount;
        }

        foreach (var character in account.Characters)
            all[$"army {character.Army}"] = 1;

        return all;
    }

    [Fact]
    public void Random_requests_create_no_value_and_client_and_server_agree()
    {
        offers = [.. Server.Shop.Offers.All];
        var other = FromServer(() => Server.Accounts.FindOrCreate("trinity"));
        var untouched = FromServer(() => Ledger(other));
        for (var round = 0; round < RoundCount; round++)
        {
            if (round % RoundsPerConnection == 0)
                Reconnect(isFirst: round == 0);

            // Sometimes rich, mostly short of money, and with worn weapons after matches.
            Give(Goods.Sp(random.Next(4) == 0 ? 40000 : 1500), Goods.Cash(random.Next(4) == 0 ? 8000 : 100));
            for (var i = 0; i < RequestsPerScreen; i++)
                BuySomething();

            Screens.Open<InventoryUI>();
            for (var i = 0; i < RequestsPerScreen; i++)
                UseSomething();

            Inventory.OnClose();
            Settle();
            AssertAgreed();
        }

        Assert.Equal(untouched, FromServer(() => Ledger(other)));
        Enum[] all =
        [
            KX_SELLITEM_REQ, KX_BUYCHARACTER_REQ, KX_BUYARMS_REQ, KX_REPAIRITEM_REQ, KX_BUYCASHITEM_REQ,
            KX_BUYDIRECTUSECASHITEM_REQ, KX_BUYSPITEM_REQ, KX_SETITEMATTRIBUTE_REQ, KX_ENCHANT_REQ,
            KX_USE_CAPSULECOIN_REQ, KX_SHAKE_CAPSULE_REQ, KX_BUY_COIN_REQ, KX_PLATFORM_TOTAL_REPAIR_REQ,
            KX_PLATFORM_BUYDIRECTMONEY_REQ, KX_PLATFORM_DECOMPOSITION_REQ,
        ];
        Assert.Equal(all, requestsWithEffect.OrderBy(MessageNames.Number));
    }

    /// <summary>Cuts the connection after a sale was sent, and again during another one.</summary>
    void Reconnect(bool isFirst)
    {
        if (!isFirst)
        {
            GameNet.TCP!.Send(GameServer_Client_ProtocolList_Expansion.KX_SELLITEM_REQ, p => p.Write(AnySerial()));
            GameNet.TCP.Disconnect();
            Task.Run(async () =>
            {
                using var wire = await RawClient.LogIn(Address, Id, Server.Options.AddressKey);
                await wire.SendBytes(Payload.Frame(KX_SELLITEM_REQ, 1).AsMemory(..^2));
            }).GetAwaiter().GetResult();
        }

        OnServer(() =>
        {
            foreach (var gun in Account.Items.Where(item => Server.Catalogue.Find(item) is { Slot: < 2 }))
                gun.Condition = random.Next(10) * 1000;
        });
        Enter();
        AssertAgreed();
    }

    T OneOf<T>(IEnumerable<T> values) =>
        values.ToArray() is { Length: > 0 } all ? all[random.Next(all.Length)] : default!;

    /// <summary>
    /// Usually one of the player's own serial numbers, otherwise one that was sold, belongs to somebody else or
    /// doesn't exist.
    /// </summary>
    int AnySerial() => random.Next(4) > 0 ? OneOf(User.kx_item.Keys) : random.Next(-3, 400);

    /// <summary>Requests a random offer, often with the wrong message or the wrong currency.</summary>
    void BuySomething()
    {
        var offer = OneOf(offers);
        var id = random.Next(10) > 0 ? offer.Id : random.Next();
        var kind = random.Next(5) > 0 ? (int)offer.Kind : random.Next(8);
        var (message, fields) = ((Enum, object[]))(kind switch
        {
            (int)OfferKind.Character => (KX_BUYCHARACTER_REQ, [id]),
            (int)OfferKind.Arms => (OneOf<Enum>([KX_BUYARMS_REQ, KX_BUYCASHITEM_REQ]), [id, (ushort)random.Next(9)]),
            (int)OfferKind.Consumables => (OneOf<Enum>([KX_BUYDIRECTUSECASHITEM_REQ, KX_BUYSPITEM_REQ]), [id]),
            (int)OfferKind.CapsuleCoins or (int)OfferKind.SupplyCoins => (KX_BUY_COIN_REQ, [random.Next(5, 7), id]),
            (int)OfferKind.Sp => (KX_PLATFORM_BUYDIRECTMONEY_REQ, [2, id]),
            _ => (OneOf<Enum>([KX_USE_CAPSULECOIN_REQ, KX_SHAKE_CAPSULE_REQ]),
                new object[] { random.Next(2) == 0, (ushort)random.Next(6) }),
        });
        var change = Ask(message, fields);
        var isDraw = message is KX_USE_CAPSULECOIN_REQ or KX_SHAKE_CAPSULE_REQ;
        // A monthly package also pays the cash of its first day.
        var isMonthly = offer.Goods.Any(g => g.Id is Lobby_MainUI.MonthPackage1ID or Lobby_MainUI.MonthPackage2ID);
        if (change.Count == 0 || isDraw || isMonthly)
            return;

        var currency = offer.Price.Kind;
        var received = offer.Goods.Where(g => g.Kind == currency).Sum(g => g.Count);
        Assert.Equal(received - offer.Price.Count, change.GetValueOrDefault(currency.ToString()));
    }

    /// <summary>
    /// The popups have to know which item an answer is about, but are not allowed to refuse a request here.
    /// </summary>
    void UseSomething()
    {
        var serial = AnySerial();
        switch (random.Next(12))
        {
            case 0:
                Screens.GetUI<InventorySellPopup>(true)!.Myisn = serial;
                Ask(KX_SELLITEM_REQ, serial);
                Assert.Empty(Ask(KX_SELLITEM_REQ, serial));
                break;
            case 1:
                InventoryDestoryPopup.MyIsn = serial;
                Ask(KX_PLATFORM_DECOMPOSITION_REQ, serial);
                break;
            case < 5:
                Ask(OneOf<Enum>([KX_REPAIRITEM_REQ, KX_PLATFORM_TOTAL_REPAIR_REQ]), serial);
                break;
            case < 10:
                Ask(KX_ENCHANT_REQ, serial, OneOf<ushort>([1260, 1260, 1783, 1784, 4136]), (byte)0);
                break;
            default:
                var cid = OneOf<ushort>([4200, 5001, 1029, 1031, 1260, 1017, 7]);
                Inventory.TouchItem();
                Host.Run(0.05);
                Inventory.webitem = Inventory.Rows.FirstOrDefault(row => row.itemCode == $"{cid}")?.Owner;
                Ask(KX_SETITEMATTRIBUTE_REQ, cid, OneOf(["1", "3", "", "Morpheus", "<b>", "Tank"]));
                Inventory.webitem = null;
                break;
        }
    }

    /// <returns>The changes that the request made to the account.</returns>
    Dictionary<string, long> Ask(Enum message, params object[] fields)
    {
        var before = FromServer(() => Ledger(Account));
        var bytes = Payload.Of(fields);
        GameNet.TCP!.GetPacketForSend().Write(bytes, 0, bytes.Length);
        GameNet.TCP.SendPacket(message.Number());
        Settle();

        var after = FromServer(() => Ledger(Account));
        var change = before.Keys
            .Union(after.Keys)
            .Select(key => (key, By: after.GetValueOrDefault(key) - before.GetValueOrDefault(key)))
            .Where(c => c.By != 0)
            .ToDictionary();
        Assert.All(after.Values, amount => Assert.True(amount >= 0));
        Assert.True(change.Count == 0 || change.Values.Any(by => by < 0),
            $"{message} gives for nothing: {string.Join(", ", change)}");
        if (change.Count > 0)
            requestsWithEffect.Add(message);

        return change;
    }
}
