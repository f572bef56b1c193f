using Ironveil.Server;
using static Ironveil.Client.SurvivorItem.SurvivorItemType;
using Booster = Ironveil.Server.SurvivalRules.Booster;

namespace Ironveil.Tests;

/// <summary>
/// A table of all consumables, and what each one gives to its owner. Those that help in a match are in <see
/// cref="PerkEffectTests"/>. A new one needs a row in one of them.
/// </summary>
public class ConsumableEffectTests : ServerFixture
{
    const int NameChange = (int)ItemRules.NameChange, NameColour = (int)ItemRules.NameColour,
        RepairCoupon = (int)ItemRules.RepairCoupon;

    const int MainKit = 1260, SecondaryKit = 1783, MeleeKit = 1784, SupplyKey = 4200, Crate = 5001;

    /// <summary>The consumables from this one on are only the names of gifts.</summary>
    const int FirstGift = 255101;

    /// <summary>The boosters for survival, and a figure at the start of the match without and with the booster.</summary>
    static readonly (Booster Name, Func<Survivor, double> Figure, double Without, double With)[] boosters =
    [
        (Booster.Item, survivor => survivor.Slots.Count(item => item != Non), 0, 1),
        (Booster.Speed, SecondsOfSpeed, 0, 30),
        (Booster.Potion, survivor => survivor.Potions, 0, 1),
        (Booster.Bag, survivor => survivor.Slots.Length, 4, 5),
        (Booster.Backpack, survivor => survivor.Slots.Length, 4, 6),
    ];

    /// <summary>
    /// The consumables that are used up: the request of a player who uses one, and a figure of the account before and
    /// after.
    /// </summary>
    static readonly (int Cid, Func<Guest, Task> Use, Func<Account, object> Figure, object Before, object After)[] used =
    [
        (NameChange, Use(NameChange, "Trinity"), account => account.Nick == "Trinity", false, true),
        (NameColour, Use(NameColour, "3"), account => account.NameColour, "", "3"),
        (RepairCoupon, Repair("A011"), account => Find(account, "A011").Condition, 0, 10000),
        (MainKit, Upgrade(MainKit, "A011"), account => Find(account, "A011").Grade, 0, 1),
        (SecondaryKit, Upgrade(SecondaryKit, "A034"), account => Find(account, "A034").Grade, 0, 1),
        (MeleeKit, Upgrade(MeleeKit, "A039"), account => Find(account, "A039").Grade, 0, 1),
        (SupplyKey, Use(SupplyKey, "1"), account => account[GoodsKind.SupplyKeys], 0, 1),
        (Crate, Use(Crate, "1"), account => account.FindConsumable(SupplyKey)?.Count ?? 0, 0, 2),
    ];

    /// <summary>
    /// How long the player is faster. Some of that time has passed since the match began, more on a slow machine.
    /// </summary>
    static double SecondsOfSpeed(Survivor survivor)
    {
        var left = survivor.TimeLeft(SpeedUp);
        var passed = RoomRules.Duration(EGameModeType.MODETYPE_SURVIVOR) - survivor.Fighter.Match.SecondsLeft;
        return left > 0 ? left + passed : 0;
    }

    static Item Find(Account account, string code) => account.Items.First(item => item.Code == code);

    static Func<Guest, Task> Use(int cid, string input) => guest =>
        guest.Send(KX_SETITEMATTRIBUTE_REQ, (ushort)cid, input);

    static Func<Guest, Task> Repair(string code) => guest =>
        guest.Send(KX_REPAIRITEM_REQ, Find(guest.Account, code).Serial);

    static Func<Guest, Task> Upgrade(int kit, string code) => guest =>
    {
        const byte unused = 0;
        return guest.Send(KX_ENCHANT_REQ, Find(guest.Account, code).Serial, (ushort)kit, unused);
    };

    [Fact]
    public void Every_consumable_is_in_a_table()
    {
        int[] measured =
        [
            .. Enum.GetValues<Perk>().Select(perk => (int)perk),
            .. boosters.Select(row => (int)row.Name),
            .. used.Select(row => row.Cid),
        ];
        var all = Table.Read("Webitems").Select(row => row.Int("CID"));
        Assert.Equal(all.Where(cid => cid < FirstGift).Order(), measured.Order());

        var offers = new Offers();
        var sold = offers.All.Where(offer => offer.IsForSale).SelectMany(offer => offer.Goods)
            .Concat(CapsuleMachine.ReadAll().SelectMany(machine => machine.Prizes).Select(prize => prize.Goods))
            .Where(goods => goods.Kind == GoodsKind.Consumable)
            .Select(goods => goods.Id);
        var hasNoEffect = sold.Except(measured).Where(cid => offers.ContentsOf(cid).Length == 0);
        Assert.Empty(hasNoEffect);
    }

    [Fact]
    public async Task Every_consumable_that_is_used_up_gives_something()
    {
        var neo = await Enter("neo");
        await OnLoop(() =>
        {
            Find(neo.Account, "A011").Condition = 0;
            neo.Account.Sp = 0;
            foreach (var row in used)
                Server.Transactions.Give(neo.Account, Goods.Consumable(row.Cid));
        });
        foreach (var (cid, use, figure, before, after) in used)
        {
            Assert.Equal((cid, before), (cid, await Read()));
            await use(neo);
            await neo.ReceiveAll();
            Assert.Equal((cid, after), (cid, await Read()));

            async Task<object> Read()
            {
                object value = null!;
                await OnLoop(() => value = figure(neo.Account));
                return value;
            }
        }
    }

    /// <summary>The first player has no booster, the last one has all, and each of the others has one.</summary>
    [Fact]
    public async Task Every_booster_helps_at_the_start_of_a_survival_match()
    {
        var all = Array.ConvertAll(boosters, row => row.Name);
        Booster[][] owned = [[], .. all.Select(booster => new[] { booster }), all];
        var players = new List<Guest>();
        foreach (var names in owned)
        {
            var goods = Array.ConvertAll(names, booster => Goods.Timed((int)booster, days: 30));
            var player = await Enter($"player{players.Count}");
            players.Add(player);
            await OnLoop(() => Server.Transactions.Give(player.Account, goods));
        }

        await StartMatch((byte)EGameModeType.MODETYPE_SURVIVOR, [.. players]);
        await OnLoop(() =>
        {
            var match = Server.Lobbies[0].FindPlayer(players[0].Id)!.Seat!.Room.Match!;
            var survivors = players.ConvertAll(player =>
                ((SurvivalRules)match.Rules).SurvivorOf(match.Fighters.First(fighter => fighter.Id == player.Id))!);
            for (var i = 0; i < boosters.Length; i++)
            {
                var (name, figure, without, with) = boosters[i];
                Assert.Equal((name, without, with),
                    (name, figure(survivors[0]), Math.Round(figure(survivors[i + 1]))));
            }

            Assert.Equal(7, survivors[^1].Slots.Length);
        });
    }

    /// <summary>Names such as "SUPPLY BOX KEY X4", and texts such as "60 cash for each day".</summary>
    [Fact]
    public void Names_and_texts_say_how_much_a_player_gets()
    {
        var gifts = new Gifts();
        foreach (var row in Table.Read("Webitems").Where(row => row.Int("CID") >= FirstGift))
        {
            if (gifts[row.Int("ITEMID")].Count is > 1 and var count)
                PromisedNumbers.AssertIn(row["NAME"], count);
        }

        foreach (var row in Table.Read("CashShopList").Where(row => row.Int("AMOUNT") > 1))
            PromisedNumbers.AssertIn(row["NAME"], row.Int("AMOUNT"));

        var offers = new Offers();
        foreach (var row in Table.Read("CashShopList").Concat(Table.Read("ItemShopList")))
        {
            var counts = offers.ContentsOf(row.Int("ITEMID")).Select(goods => goods.Count).Where(count => count > 1);
            PromisedNumbers.AssertIn(row.Int("INFO"), [.. counts]);
        }
    }
}
