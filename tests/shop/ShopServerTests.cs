using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>What the local server sells, and what it refuses.</summary>
public class ShopServerTests : ServerFixture
{
    const double Day = 24 * 60 * 60;

    [Fact]
    public async Task Refused_requests_cost_nothing_and_give_a_reason()
    {
        var guest = await Enter("neo");
        await OnLoop(() =>
        {
            Server.Transactions.Give(guest.Account, Goods.Consumable(4136, Transactions.MaxInStack));
            guest.Account.Sp = 1000;
            guest.Account.Cash = 100;
        });
        var items = guest.Account.Items.Count;
        (Enum Request, object[] Fields, Enum Answer, sbyte Result)[] cases =
        [
            (KX_BUYCHARACTER_REQ, [401], KX_BUYCHARACTER_ACK, 2), (KX_BUYCHARACTER_REQ, [404], KX_BUYCHARACTER_ACK, -2),
            (KX_BUYCHARACTER_REQ, [21160], KX_BUYCHARACTER_ACK, -1),
            (KX_BUYARMS_REQ, [21160, (ushort)0], KX_BUYARMS_ACK, -2),
            (KX_BUYARMS_REQ, [21190, (ushort)0], KX_BUYARMS_ACK, -3),
            (KX_BUYARMS_REQ, [21100, (ushort)0], KX_BUYARMS_ACK, 2),
            (KX_BUYARMS_REQ, [21290, (ushort)0], KX_BUYARMS_ACK, -4),
            (KX_BUYARMS_REQ, [21440, (ushort)0], KX_BUYARMS_ACK, -8),
            (KX_BUYCASHITEM_REQ, [-5, (ushort)0], KX_BUYARMS_ACK, -1),
            (KX_BUYSPITEM_REQ, [34136], KX_BUYDIRECTUSECASHITEM_ACK, -9),
            (KX_BUYSPITEM_REQ, [243014], KX_BUYDIRECTUSECASHITEM_ACK, -1),
            (KX_BUYDIRECTUSECASHITEM_REQ, [244001], KX_BUYDIRECTUSECASHITEM_ACK, -3),
            (KX_BUYDIRECTUSECASHITEM_REQ, [], KX_BUYDIRECTUSECASHITEM_ACK, -1),
            (KX_PLATFORM_BUYDIRECTMONEY_REQ, [2, 241001], KX_BUYDIRECTUSECASHITEM_ACK, -3),
            (KX_PLATFORM_BUYDIRECTMONEY_REQ, [1, 241001], KX_BUYDIRECTUSECASHITEM_ACK, -1),
            (KX_BUY_COIN_REQ, [5, 243014], KX_BUY_COIN_ACK, 0), (KX_BUY_COIN_REQ, [5, 252166], KX_BUY_COIN_ACK, 0),
            (KX_SHAKE_CAPSULE_REQ, [false, (ushort)1], KX_USE_CAPSULECOIN_ACK, -1),
            (KX_USE_CAPSULECOIN_REQ, [true, (ushort)9], KX_USE_CAPSULECOIN_ACK, -1),
        ];
        foreach (var (request, fields, answer, expected) in cases)
        {
            // Enough money for the character that the player already owns, so that money is not the reason.
            await OnLoop(() => guest.Account.Sp = fields is [401] ? 5000 : 1000);
            (await guest.Ask(request, answer, fields)).Read(out sbyte result);
            AssertParts.Equal((request, fields, expected, fields is [401] ? 5000 : 1000),
                (request, fields, result, guest.Account.Sp));
        }

        Assert.Equal((100, items, 2),
            (guest.Account.Cash, guest.Account.Items.Count, guest.Account[GoodsKind.CashCapsuleCoins]));
    }

    [Fact]
    public async Task Purchases_survive_a_restart_and_their_days_add_up_and_run_out()
    {
        var guest = await Enter("neo");
        await guest.Ask(KX_BUYCHARACTER_REQ, KX_BUYCHARACTER_ACK, 404);
        await guest.Ask(KX_BUYARMS_REQ, KX_BUYARMS_ACK, 21160, (ushort)0);
        await guest.Ask(KX_BUYARMS_REQ, KX_BUYARMS_ACK, 21110, (ushort)0);
        await guest.Ask(KX_BUYARMS_REQ, KX_BUYARMS_ACK, 21110, (ushort)0);
        foreach (var (days, expected) in new[] { (13, new[] { "A017", "A012" }), (2, ["A017"]) })
        {
            Restart();
            SkipTime(days * Day);
            var account = (await Enter("neo")).Account;
            Assert.Equal(expected, account.Items.Select(i => i.Code).Where(code => code is "A017" or "A012"));
            Assert.Equal((2, StartingKit.Read().Sp - 1800 - 4800 - 2 * 900), (account.Characters.Count, account.Sp));
        }
    }

    [Fact]
    public async Task Other_players_in_a_match_see_bought_and_equipped_items()
    {
        var buyer = await Enter("neo");
        var other = await Enter("ida");
        await buyer.Ask(KX_BUYCHARACTER_REQ, KX_BUYCHARACTER_ACK, 404);
        await buyer.Ask(KX_BUYARMS_REQ, KX_BUYARMS_ACK, 21160, (ushort)0);
        await buyer.Ask(KX_BUYARMS_REQ, KX_BUYARMS_ACK, 11000, (ushort)0);
        var character = buyer.Account.Characters[^1].Serial;
        var rifle = buyer.Account.Items[^2].Serial;
        var helmet = buyer.Account.Items[^1].Serial;
        await buyer.Send(KX_SAVEBASICCHARACTERINDB_REQ, character);
        await buyer.Send(KX_SAVECHARACTERDATAINDB_REQ, 1, character, (long)helmet,
            Enumerable.Repeat<object>(0L, OwnedCharacter.OutfitSlotCount - 1).ToArray());
        await buyer.Send(KX_SAVEWAREDATAINDB_REQ, 1, buyer.Account.Loadouts[0].Serial, rifle,
            Enumerable.Repeat<object>(0, LoadoutRules.SlotCount - 1).ToArray());
        await JoinRoom(other, await CreateRoom(buyer));
        await other.Ask(KX_GAMEREADY_REQ, KX_GAMEREADY_ACK, (byte)0, (byte)0, (byte)StatusType.Ready, (byte)0);
        await buyer.Send(KX_GAMESTART_REQ);

        var seen = new KX_GAMEROOM_USERINFO();
        while (seen.nickname != buyer.Nick)
        {
            var notice = await other.Receive(KX_USERDBINFO_NOTICE);
            notice.Read(out byte _);
            notice.Read(out int _);
            notice.ReadEquipment(ref seen);
        }

        Assert.Equal((1002, 116, 1001),
            ((int)seen.country, (int)seen.kx_equip_weapon_info[0].primary_unique_id, seen.character_equip_itemcode[0]));
    }

    [Fact]
    public async Task A_monthly_package_pays_once_a_day_while_it_runs()
    {
        var guest = await Enter("neo");
        await guest.Ask(KX_BUYDIRECTUSECASHITEM_REQ, KX_PLATFORM_CHECK_EXIST_MONTHPACKAGE_ACK, 252633);
        var paid = guest.Account.Cash;
        Assert.Equal(StartingKit.Read().Cash - 990 + 60, paid);
        foreach (var (days, runs, gifts) in new[] { (1, 1, 1), (0, 1, 1), (5, 1, 2), (25, 0, 2) })
        {
            SkipTime(days * Day);
            (await guest.Ask(KX_PLATFORM_CHECK_EXIST_MONTHPACKAGE_REQ, KX_PLATFORM_CHECK_EXIST_MONTHPACKAGE_ACK,
                252633)).Read(out int result);
            Assert.Equal((runs, paid + 60 * gifts), (result, guest.Account.Cash));
        }
    }

    [Fact]
    public void The_prices_in_the_coin_popups_are_those_of_the_table()
    {
        var offers = new Offers();
        Assert.All(Popup_BuyCoupon.infos, pack => Assert.Equal((pack.couponPrice, pack.couponName),
            (offers.Find(pack.couponID)!.Price.Count, offers.Find(pack.couponID)!.Goods[0].Count + "pcs")));
        Assert.Equal(Popup_BuyCoin.Prices, Enumerable.Range(252166, 3).Select(id => offers.Find(id)!.Price.Count));
    }

    [Fact]
    public void A_new_player_can_afford_a_primary_weapon_after_buying_any_character()
    {
        var kit = StartingKit.Read();
        var forSp = new Offers().All
            .Where(offer => offer is { IsForSale: true, RequiredRank: 0, Price.Kind: GoodsKind.Sp })
            .Where(offer => offer.Price.Count <= kit.Sp)
            .ToArray();
        var rifles = Table.Read("Weapon")
            .Where(row => row["SLOT"] == "0")
            .Select(row => row["ITEMCODE"])
            .Except(kit.Loadouts.SelectMany(l => l.Values));
        Assert.InRange(
            forSp.Where(offer => offer.Kind == OfferKind.Character).Max(offer => offer.Price.Count)
                + forSp.Where(offer => rifles.Contains(offer.Goods[0].Code)).Min(offer => offer.Price.Count),
            0,
            kit.Sp);
    }
}
