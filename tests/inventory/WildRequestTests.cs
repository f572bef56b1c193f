using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>
/// Sends random requests about items and the shop, with a fixed seed, over a connection that is sometimes cut.
/// </summary>
public class WildRequestTests : SignedInFixture
{
    const int RoundCount = 100, RequestsPerScreen = 50, RoundsPerConnection = 20;

    const ushort UpgradeKit = 1260, SecondaryKit = 1783, MeleeKit = 1784, RepairCoupon = 4136, SupplyKey = 4200,
        Crate = 5001, NameChange = 1029, NameColour = 1031, ExtraLoadouts = 1017, NoItem = 7;

    readonly Random random = new(5);

    /// <summary>The requests that have changed the account at least once.</summary>
    readonly HashSet<Enum> requestsWithEffect = [];
    Offer[] offers = [];

    /// <summary>Everything in an account, as amounts by name. For rented items it is the number of days.</summary>
    Dictionary<string, long> PossessionsOf(Account account)
    {
        var now = Server.Loop.Now;
        var all = Enum.GetValues<GoodsKind>()
            .Where(kind => kind < GoodsKind.Item) // money, coins and keys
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
        var bystander = FromServer(() => Server.Accounts.FindOrCreate("trinity"));
        var untouched = FromServer(() => PossessionsOf(bystander));
        for (var round = 0; round < RoundCount; round++)
        {
            if (round % RoundsPerConnection == 0)
                Reconnect(isFirst: round == 0);

            // Sometimes rich, mostly short of money.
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

        Assert.Equal(untouched, FromServer(() => PossessionsOf(bystander)));
        Enum[] all =
        [
            KX_SELLITEM_REQ, KX_BUYCHARACTER_REQ, KX_BUYARMS_REQ, KX_REPAIRITEM_REQ, KX_BUYCASHITEM_REQ,
            KX_BUYDIRECTUSECASHITEM_REQ, KX_BUYSPITEM_REQ, KX_SETITEMATTRIBUTE_REQ, KX_ENCHANT_REQ,
            KX_USE_CAPSULECOIN_REQ, KX_SHAKE_CAPSULE_REQ, KX_BUY_COIN_REQ, KX_PLATFORM_TOTAL_REPAIR_REQ,
            KX_PLATFORM_BUYDIRECTMONEY_REQ, KX_PLATFORM_DECOMPOSITION_REQ,
        ];
        Assert.Equal(all, requestsWithEffect.OrderBy(MessageNames.Number));
    }

    /// <summary>
    /// Cuts the connection after a sale was sent, and again in the middle of another request. Then signs in with guns
    /// in any condition.
    /// </summary>
    void Reconnect(bool isFirst)
    {
        if (!isFirst)
        {
            GameNet.TCP!.Send(GameServer_Client_ProtocolList_Expansion.KX_SELLITEM_REQ, p => p.Write(AnySerial()));
            GameNet.TCP.Disconnect();
            Task.Run(async () =>
            {
                using var wire = await RawClient.LogIn(Address, Id, Server.Options.AddressKey);
                const int serial = 1;
                var allButTwoBytes = Payload.Frame(KX_SELLITEM_REQ, serial).AsMemory(..^2);
                await wire.SendBytes(allButTwoBytes);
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

    /// <summary>One of the values at random, or the default if there are none.</summary>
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
        // The last two numbers belong to no kind of offer: the player draws from a capsule machine instead.
        var kind = random.Next(5) > 0 ? offer.Kind : (OfferKind)random.Next(8);
        var message = kind switch
        {
            OfferKind.Character => KX_BUYCHARACTER_REQ,
            OfferKind.Arms => OneOf<Enum>([KX_BUYARMS_REQ, KX_BUYCASHITEM_REQ]),
            OfferKind.Consumables => OneOf<Enum>([KX_BUYDIRECTUSECASHITEM_REQ, KX_BUYSPITEM_REQ]),
            OfferKind.CapsuleCoins or OfferKind.SupplyCoins => KX_BUY_COIN_REQ,
            OfferKind.Sp => KX_PLATFORM_BUYDIRECTMONEY_REQ,
            _ => OneOf<Enum>([KX_USE_CAPSULECOIN_REQ, KX_SHAKE_CAPSULE_REQ]),
        };
        var isDraw = message is KX_USE_CAPSULECOIN_REQ or KX_SHAKE_CAPSULE_REQ;
        var change = isDraw
            ? Ask(message, RandomMachine())
            : Ask(message, FieldsOfPurchase(message, id));
        // A monthly package also pays the cash of its first day.
        var isMonthly = offer.Goods.Any(g => g.Id is Lobby_MainUI.MonthPackage1ID or Lobby_MainUI.MonthPackage2ID);
        if (change.Count == 0 || isDraw || isMonthly)
            return;

        var currency = offer.Price.Kind;
        var received = offer.Goods.Where(g => g.Kind == currency).Sum(g => g.Count);
        Assert.Equal(received - offer.Price.Count, change.GetValueOrDefault(currency.ToString()));
    }

    object[] FieldsOfPurchase(Enum message, int offer)
    {
        const int sp = 2;
        return message switch
        {
            // The second field is unused.
            KX_BUYARMS_REQ or KX_BUYCASHITEM_REQ => [offer, (ushort)random.Next(9)],
            KX_BUY_COIN_REQ => [(int)OneOf([eCashItemType.CapsuleCoin, eCashItemType.SupplyCoin]), offer],
            KX_PLATFORM_BUYDIRECTMONEY_REQ => [sp, offer],
            _ => [offer],
        };
    }

    object[] RandomMachine()
    {
        var takesCash = random.Next(2) == 0;
        var machine = (ushort)random.Next(6);
        return [takesCash, machine];
    }

    /// <summary>
    /// Sells, dismantles, repairs, enchants or uses a random item. The popups only learn which item the answer is
    /// about. They don't send the request, because they would refuse most of them.
    /// </summary>
    void UseSomething()
    {
        var serial = AnySerial();
        switch (random.Next(12))
        {
            case 0:
                Screens.GetUI<InventorySellPopup>(true)!.Myisn = serial;
                Ask(KX_SELLITEM_REQ, serial);
                var changeBySecondSale = Ask(KX_SELLITEM_REQ, serial);
                Assert.Empty(changeBySecondSale);
                break;
            case 1:
                InventoryDestoryPopup.MyIsn = serial;
                Ask(KX_PLATFORM_DECOMPOSITION_REQ, serial);
                break;
            case < 5:
                Ask(OneOf<Enum>([KX_REPAIRITEM_REQ, KX_PLATFORM_TOTAL_REPAIR_REQ]), serial);
                break;
            case < 10:
                const byte unused = 0;
                var kit = OneOf([UpgradeKit, UpgradeKit, SecondaryKit, MeleeKit, RepairCoupon]);
                Ask(KX_ENCHANT_REQ, serial, kit, unused);
                break;
            default:
                var cid = OneOf([SupplyKey, Crate, NameChange, NameColour, UpgradeKit, ExtraLoadouts, NoItem]);
                Inventory.TouchItem();
                Host.Run(0.05);
                Inventory.webitem = Inventory.Rows.FirstOrDefault(row => row.itemCode == $"{cid}")?.Owner;
                var numberColourOrName = OneOf(["1", "3", "", "Morpheus", "<b>", "Tank"]);
                Ask(KX_SETITEMATTRIBUTE_REQ, cid, numberColourOrName);
                Inventory.webitem = null;
                break;
        }
    }

    /// <returns>The changes that the request made to the account.</returns>
    Dictionary<string, long> Ask(Enum message, params object[] fields)
    {
        var before = FromServer(() => PossessionsOf(Account));
        var bytes = Payload.Of(fields);
        GameNet.TCP!.GetPacketForSend().Write(bytes, 0, bytes.Length);
        GameNet.TCP.SendPacket(message.Number());
        Settle();

        var after = FromServer(() => PossessionsOf(Account));
        var change = before.Keys
            .Union(after.Keys)
            .Select(key => (key, By: after.GetValueOrDefault(key) - before.GetValueOrDefault(key)))
            .Where(c => c.By != 0)
            .ToDictionary();
        Assert.All(after.Values, amount => Assert.True(amount >= 0));
        var isPaid = change.Count == 0 || change.Values.Any(by => by < 0);
        Assert.True(isPaid, $"{message} gives for nothing: {string.Join(", ", change)}");
        if (change.Count > 0)
            requestsWithEffect.Add(message);

        return change;
    }
}
