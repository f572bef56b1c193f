/*
 * Checks the shop from the server's side. Players enter a test server, Ask sends a request and
 * waits for the named type of answer, and the test then compares the result with the player's
 * account. Time passes only as far as a test skips it, which is how rented items and packages run
 * out. The last two tests need no server: they compare the table of offers with the prices in the
 * client's popups and with what a new player starts with.
 */
using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>What the local server sells, and what it refuses.</summary>
public class ShopServerTests : ServerFixture
{
    const double SecondsPerDay = 24 * 60 * 60;

    /// <summary>
    /// Its stack is filled to the limit below, so that an offer of one more is refused.
    /// </summary>
    const int RepairCoupon = 4136;

    /// <summary>The numbers of offers.</summary>
    const int StartingCharacter = 401, Character = 404, Rifle = 21160, RentedRifle = 21110, RentedHelmet = 11000,
        MonthlyPackage = 252633, FirstSupplyCoins = 252166;

    [Fact]
    public async Task Refused_requests_cost_nothing_and_give_a_reason()
    {
        var guest = await Enter("neo");
        // The account belongs to the running server, so the test changes it through OnLoop.
        await OnLoop(() =>
        {
            Server.Transactions.Give(guest.Account, Goods.Consumable(RepairCoupon, Transactions.MaxInStack));
            guest.Account.Sp = 1000;
            guest.Account.Cash = 100;
        });
        // Counted after the coupons were given, so that the comparison at the end shows only what
        // the requests added.
        var items = guest.Account.Items.Count;
        const SaleResult notBought = 0;
        const ushort unused = 0, cashMachine = 1, noMachine = 9;
        const int cashRifle = 21190, ownedRifle = 21100, rifleForHighRank = 21290, hiddenRifle = 21440;
        const int couponOffer = 34136, spCoins = 243014, package = 244001, spOffer = 241001;
        // What the player asks for when buying coins or money. Cash is not sold this way.
        const int capsuleCoin = 5, cash = 1, sp = 2;
        (Enum Request, object[] Fields, Enum Answer, SaleResult Result)[] cases =
        [
            (KX_BUYCHARACTER_REQ, [StartingCharacter], KX_BUYCHARACTER_ACK, SaleResult.AlreadyOwned),
            (KX_BUYCHARACTER_REQ, [Character], KX_BUYCHARACTER_ACK, SaleResult.TooLittleSp),
            (KX_BUYCHARACTER_REQ, [Rifle], KX_BUYCHARACTER_ACK, SaleResult.Unknown),
            (KX_BUYARMS_REQ, [Rifle, unused], KX_BUYARMS_ACK, SaleResult.TooLittleSp),
            (KX_BUYARMS_REQ, [cashRifle, unused], KX_BUYARMS_ACK, SaleResult.TooLittleCash),
            (KX_BUYARMS_REQ, [ownedRifle, unused], KX_BUYARMS_ACK, SaleResult.AlreadyOwned),
            (KX_BUYARMS_REQ, [rifleForHighRank, unused], KX_BUYARMS_ACK, SaleResult.RankTooLow),
            (KX_BUYARMS_REQ, [hiddenRifle, unused], KX_BUYARMS_ACK, SaleResult.NotForSale),
            (KX_BUYCASHITEM_REQ, [-5, unused], KX_BUYARMS_ACK, SaleResult.Unknown),
            (KX_BUYSPITEM_REQ, [couponOffer], KX_BUYDIRECTUSECASHITEM_ACK, SaleResult.TooMany),
            (KX_BUYSPITEM_REQ, [spCoins], KX_BUYDIRECTUSECASHITEM_ACK, SaleResult.Unknown),
            (KX_BUYDIRECTUSECASHITEM_REQ, [package], KX_BUYDIRECTUSECASHITEM_ACK, SaleResult.TooLittleCash),
            (KX_BUYDIRECTUSECASHITEM_REQ, [], KX_BUYDIRECTUSECASHITEM_ACK, SaleResult.Unknown),
            (KX_PLATFORM_BUYDIRECTMONEY_REQ, [sp, spOffer], KX_BUYDIRECTUSECASHITEM_ACK, SaleResult.TooLittleCash),
            (KX_PLATFORM_BUYDIRECTMONEY_REQ, [cash, spOffer], KX_BUYDIRECTUSECASHITEM_ACK, SaleResult.Unknown),
            // The first coins cost more SP than the player has, and the others are not capsule coins.
            (KX_BUY_COIN_REQ, [capsuleCoin, spCoins], KX_BUY_COIN_ACK, notBought),
            (KX_BUY_COIN_REQ, [capsuleCoin, FirstSupplyCoins], KX_BUY_COIN_ACK, notBought),
            // A shake costs 3 coins, and a new player has 2.
            (KX_SHAKE_CAPSULE_REQ, [false, cashMachine], KX_USE_CAPSULECOIN_ACK, SaleResult.Unknown),
            (KX_USE_CAPSULECOIN_REQ, [true, noMachine], KX_USE_CAPSULECOIN_ACK, SaleResult.Unknown),
        ];
        foreach (var (request, fields, answer, expected) in cases)
        {
            // Enough money for the character that the player already owns, so that money is not the reason.
            var balance = fields is [StartingCharacter] ? 5000 : 1000;
            // The balance is set again before each request, so a refusal that took SP shows up in
            // its own case and can't influence the next one.
            await OnLoop(() => guest.Account.Sp = balance);
            (await guest.Ask(request, answer, fields)).Read(out sbyte result);
            // The request and its fields are the same on both sides. They are there so that a
            // failure shows which case it was.
            AssertParts.Equal((request, fields, expected, balance),
                (request, fields, (SaleResult)result, guest.Account.Sp));
        }

        const int coinsOfNewPlayer = 2;
        // Cash, items and coins are never reset in the loop, so one check covers all the cases.
        Assert.Equal((100, items, coinsOfNewPlayer),
            (guest.Account.Cash, guest.Account.Items.Count, guest.Account[GoodsKind.CashCapsuleCoins]));
    }

    [Fact]
    public async Task Purchases_survive_a_restart_and_their_days_add_up_and_run_out()
    {
        var guest = await Enter("neo");
        await guest.Ask(KX_BUYCHARACTER_REQ, KX_BUYCHARACTER_ACK, Character);
        const ushort unused = 0;
        await guest.Ask(KX_BUYARMS_REQ, KX_BUYARMS_ACK, Rifle, unused);
        await guest.Ask(KX_BUYARMS_REQ, KX_BUYARMS_ACK, RentedRifle, unused);
        // The second rental extends the first instead of adding another rifle, so the code is
        // expected only once below.
        await guest.Ask(KX_BUYARMS_REQ, KX_BUYARMS_ACK, RentedRifle, unused);
        const string rifleCode = "A017", rentedRifleCode = "A012";
        const int characterPrice = 1800, riflePrice = 4800, weekPrice = 900;
        // Nothing but these four purchases may change the balance, neither a restart nor the end
        // of a rental.
        var remainingSp = StartingKit.Read().Sp - characterPrice - riflePrice - 2 * weekPrice;
        // The second rifle was rented for two weeks, and is gone after 13 + 2 days.
        (int Days, string[] Rifles)[] visits = [(13, [rifleCode, rentedRifleCode]), (2, [rifleCode])];
        // The days add up over the visits. After 13 of 14 days the rented rifle is still there,
        // and after 15 it is gone, while the other one stays.
        foreach (var (days, expected) in visits)
        {
            Restart();
            SkipTime(days * SecondsPerDay);
            // The account is fetched again after each restart, so it shows what was stored and not
            // what the old server had in memory.
            var account = (await Enter("neo")).Account;
            var codes = account.Items.Select(item => item.Code);
            // The player starts with other items, so only the two bought rifles are compared, in
            // the order in which they were bought.
            Assert.Equal(expected, codes.Where(code => code is rifleCode or rentedRifleCode));
            Assert.Equal((2, remainingSp), (account.Characters.Count, account.Sp));
        }
    }

    [Fact]
    public async Task Other_players_in_a_match_see_bought_and_equipped_items()
    {
        var buyer = await Enter("neo");
        var other = await Enter("ida");
        await buyer.Ask(KX_BUYCHARACTER_REQ, KX_BUYCHARACTER_ACK, Character);
        const ushort unused = 0;
        await buyer.Ask(KX_BUYARMS_REQ, KX_BUYARMS_ACK, Rifle, unused);
        await buyer.Ask(KX_BUYARMS_REQ, KX_BUYARMS_ACK, RentedHelmet, unused);
        // The new things are found by their position at the end of the lists, so this depends on
        // the order of the purchases: the rifle before the helmet.
        var character = buyer.Account.Characters[^1].Serial;
        var rifle = buyer.Account.Items[^2].Serial;
        var helmet = buyer.Account.Items[^1].Serial;

        // The player selects the new character, puts the helmet on it and the rifle into the first loadout.
        const int characterCount = 1, loadoutCount = 1;
        // Every slot has to be sent, so those after the first are filled with 0. Outfit slots are
        // long and weapon slots int, which is why the helmet is cast below and the rifle isn't.
        var emptyOutfitSlots = Enumerable.Repeat<object>(0L, OwnedCharacter.OutfitSlotCount - 1).ToArray();
        var emptyWeaponSlots = Enumerable.Repeat<object>(0, LoadoutRules.SlotCount - 1).ToArray();
        await buyer.Send(KX_SAVEBASICCHARACTERINDB_REQ, character);
        await buyer.Send(KX_SAVECHARACTERDATAINDB_REQ, characterCount, character, (long)helmet, emptyOutfitSlots);
        await buyer.Send(KX_SAVEWAREDATAINDB_REQ, loadoutCount, buyer.Account.Loadouts[0].Serial, rifle,
            emptyWeaponSlots);
        // The order is fixed: the buyer's room must exist before the other player can join it, and
        // the buyer starts the match once the other one is ready.
        await JoinRoom(other, await CreateRoom(buyer));
        await other.GetReady();
        await buyer.Send(KX_GAMESTART_REQ);

        var seen = new KX_GAMEROOM_USERINFO();
        // A notice may describe another player, so they are read until the buyer's arrives. Each
        // one overwrites the previous equipment.
        while (seen.nickname != buyer.Nick)
        {
            var notice = await other.Receive(KX_USERDBINFO_NOTICE);
            // The two values before the equipment are skipped. They must be read all the same,
            // with these types, to reach the right position.
            notice.Read(out byte _);
            notice.Read(out int _);
            notice.ReadEquipment(ref seen);
        }

        // The character's UNIQUEID in the table Force, sent in the field "country", and the CIDs of the two items.
        const int characterNumber = 1002, rifleNumber = 116, helmetNumber = 1001;
        Assert.Equal((characterNumber, rifleNumber, helmetNumber),
            ((int)seen.country, (int)seen.kx_equip_weapon_info[0].primary_unique_id, seen.character_equip_itemcode[0]));
    }

    [Fact]
    public async Task A_monthly_package_pays_once_a_day_while_it_runs()
    {
        var guest = await Enter("neo");
        // The answer to wait for is the one about the running package, not the usual one for this
        // request.
        await guest.Ask(KX_BUYDIRECTUSECASHITEM_REQ, KX_PLATFORM_CHECK_EXIST_MONTHPACKAGE_ACK, MonthlyPackage);
        // This already includes the gift of the first day, so the purchase costs 990 - 60 = 930 at
        // first. The visits below count from here.
        var cash = guest.Account.Cash;
        const int price = 990, dailyCash = 60;
        Assert.Equal(StartingKit.Read().Cash - price + dailyCash, cash);
        // The package runs for 30 days. It pays nothing for days without a visit.
        (int DaysLater, int IsRunning, int Gifts)[] visits = [(1, 1, 1), (0, 1, 1), (5, 1, 2), (25, 0, 2)];
        // Gifts are counted in total. The second visit is on the same day and adds none, and the
        // third adds one for five days. The last is 31 days after the purchase, so the package has
        // ended and pays nothing.
        foreach (var (days, isRunning, gifts) in visits)
        {
            SkipTime(days * SecondsPerDay);
            (await guest.Ask(KX_PLATFORM_CHECK_EXIST_MONTHPACKAGE_REQ, KX_PLATFORM_CHECK_EXIST_MONTHPACKAGE_ACK,
                MonthlyPackage)).Read(out int result);
            Assert.Equal((isRunning, cash + dailyCash * gifts), (result, guest.Account.Cash));
        }
    }

    [Fact]
    public void The_prices_in_the_coin_popups_are_those_of_the_table()
    {
        var offers = new Offers();
        // The popup has its own list of packs, so both price and amount are compared. An offer of
        // 5 coins has to be named "5pcs".
        Assert.All(Popup_BuyCoupon.infos, pack => Assert.Equal((pack.couponPrice, pack.couponName),
            (offers.Find(pack.couponID)!.Price.Count, offers.Find(pack.couponID)!.Goods[0].Count + "pcs")));
        // The three offers have consecutive numbers, and the popup's prices must be in the same
        // order.
        var coinOffers = Enumerable.Range(FirstSupplyCoins, 3).Select(id => offers.Find(id)!);
        Assert.Equal(Popup_BuyCoin.Prices, coinOffers.Select(offer => offer.Price.Count));
    }

    [Fact]
    public void A_new_player_can_afford_a_primary_weapon_after_buying_any_character()
    {
        var kit = StartingKit.Read();
        // What costs more than the starting SP or needs a rank is left out, since a new player
        // can't buy it anyway.
        var forSp = new Offers().All
            .Where(offer => offer is { IsForSale: true, RequiredRank: 0, Price.Kind: GoodsKind.Sp })
            .Where(offer => offer.Price.Count <= kit.Sp)
            .ToArray();
        // Weapons that are already in a starting loadout don't count, because the player has no
        // need to buy them.
        var primaryWeapons = Table.Read("Weapon")
            .Where(row => row["SLOT"] == "0")
            .Select(row => row["ITEMCODE"])
            .Except(kit.Loadouts.SelectMany(l => l.Values));
        // Max and Min throw if nothing matches, so the test also fails if no character or no
        // weapon is left.
        var dearestCharacter = forSp
            .Where(offer => offer.Kind == OfferKind.Character)
            .Max(offer => offer.Price.Count);
        var cheapestWeapon = forSp
            .Where(offer => primaryWeapons.Contains(offer.Goods[0].Code))
            .Min(offer => offer.Price.Count);
        // This is the worst case: if the dearest character and the cheapest weapon are affordable
        // together, a weapon is within reach after any other character too.
        Assert.InRange(dearestCharacter + cheapestWeapon, 0, kit.Sp);
    }
}
