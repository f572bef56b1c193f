using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>Modified clients ask the local server for rewards that they are not entitled to.</summary>
public class ClaimTests : ServerFixture
{
    const int SecondsPerDay = 24 * 60 * 60;

    /// <summary>The month in which the tests start, as requests name it.</summary>
    const int March = 209903;

    /// <summary>The type of the mission to kill 20 enemies.</summary>
    const int KillMission = 5;

    const int FirstPass = 1, SupplyBoxEvent = 1909;

    /// <summary>Gifts with 4 and 20 supply keys, and one with an upgrade kit.</summary>
    const int FourKeys = 255104, TwentyKeys = 255105, Kit = 31260;

    /// <summary>Starts in the morning, so that no test runs past midnight.</summary>
    public ClaimTests() =>
        SkipTime((new DateTimeOffset(2099, 3, 2, 6, 0, 0, TimeSpan.Zero) - DateTimeOffset.UtcNow).TotalSeconds);

    /// <summary>Sends a request whose answer has the next number and starts with the result.</summary>
    static async Task<int> Result(Guest guest, Enum request, params object[] fields)
    {
        var answer = MessageNames.Of((ushort)(request.Number() + 1));
        (await guest.Ask(request, answer, fields)).Read(out int result);
        return result;
    }

    /// <summary>All amounts that a reward can change.</summary>
    async Task<string> Possessions(Guest guest)
    {
        var held = "";
        await OnLoop(() => held = string.Join(' ', [
            guest.Account.Cash, guest.Account.Sp, guest.Account.Items.Count,
            guest.Account.Consumables.Sum(c => c.Count), guest.Account.Mails.Count, .. guest.Account.Coins.Values]));
        return held;
    }

    [Fact]
    public async Task A_reward_is_given_once_even_after_a_lost_connection_or_a_restart()
    {
        const int day = 1, nextDay = 2, rank = 0, passReward = 1;
        (Enum Request, object[] Fields, int Result)[] claims =
        [
            (KX_ATTENDANCE_CHECK_REQ, [day, March], 0),
            (KX_PLATFORM_INGAMEMISSION_REWARD_REQ, [KillMission], 1),
            (KX_PLATFORM_BATTLEPASS_BUY_REQ, [FirstPass], 1),
            (KX_PLATFORM_BATTLEPASS_REWARD_REQ, [rank, passReward], 1),
            (KX_PLATFORM_EVENT_ATTENDENCE_REWARD_REQ, [], 1),
            (KX_PLATFORM_COUPON_USE_REQ, ["WELCOME"], 1),
        ];
        var neo = await Enter("neo");
        await OnLoop(() => neo.Account.Events.DayOf(Server.Loop.Today).Kills = 20);
        foreach (var (request, fields, result) in claims)
            Assert.Equal(result, await Result(neo, request, fields));

        var held = await Possessions(neo);
        foreach (var interrupt in new Action[] { () => { }, () => neo.Dispose(), Restart })
        {
            interrupt();
            neo = await Enter("neo");
            foreach (var (request, fields, _) in claims)
                Assert.True(await Result(neo, request, fields) < 0, $"{request} again");

            Assert.Equal(held, await Possessions(neo));
        }

        const int done = 0, refused = -1, notReached = -4;
        Assert.Equal(refused, await Result(neo, KX_ATTENDANCE_CHECK_REQ, nextDay, March));
        SkipTime(SecondsPerDay);
        Assert.Equal(done, await Result(neo, KX_ATTENDANCE_CHECK_REQ, nextDay, March));
        Assert.Equal(notReached, await Result(neo, KX_PLATFORM_INGAMEMISSION_REWARD_REQ, KillMission));
    }

    [Fact]
    public async Task A_wrong_date_does_not_block_rewards_for_long_and_a_day_changes_only_once()
    {
        var neo = await Enter("neo");

        // Watches one ad more than the player may, and claims the gift of a day in the calendar.
        async Task<(int Result, int Earned)> Visit(int day, int month = March)
        {
            var before = neo.Account.Sp;
            for (var watched = 0; watched <= AdArea.MaxPerDay; watched++)
                await neo.Send(KX_PLATFORM_ADMOB_REWARD_REQ);

            var result = await Result(neo, KX_ATTENDANCE_CHECK_REQ, day, month);
            return (result, neo.Account.Sp - before);
        }

        // The server keeps a player's records of the last two dates (EventRecord.DayOf). The first visit is in May by
        // mistake. That doesn't block the rewards of 2 and 3 March.
        const int allAds = AdArea.SpPerAd * AdArea.MaxPerDay, may = 209905, done = 0, refused = -1;
        SetDate(TimeSpan.FromDays(60));
        Assert.Equal((done, allAds), await Visit(day: 1, may));
        SetDate(TimeSpan.FromDays(-60));
        Assert.Equal((done, allAds), await Visit(day: 1));
        SetDate(TimeSpan.FromDays(1));
        Assert.Equal((done, allAds), await Visit(day: 2));

        // Back and forth between 2 and 3 March. The server has the records of both.
        foreach (var days in (int[])[-1, 1, -1, 1])
        {
            SetDate(TimeSpan.FromDays(days));
            Assert.Equal((refused, 0), await Visit(day: 3));
        }
    }

    [Fact]
    public async Task Rewards_that_are_not_due_or_do_not_exist_give_nothing()
    {
        var neo = await Enter("neo");
        // One kill, one key and one coin too few.
        await OnLoop(() =>
        {
            neo.Account.Events.DayOf(Server.Loop.Today).Kills = 19;
            Server.Transactions.Give(neo.Account, new Goods(GoodsKind.SupplyKeys, 1),
                new Goods(GoodsKind.EventCoins, 9));
        });
        var held = await Possessions(neo);
        const int unknown = -1, notReached = -4, rankTooLow = -3, needsPass = -4, boxRefused = -9;
        (Enum Request, object[] Fields, int Refusal)[] claims =
        [
            // Day and month. The player is at the first day.
            (KX_ATTENDANCE_CHECK_REQ, [2, March], -1),
            (KX_ATTENDANCE_CHECK_REQ, [0, March], -1),
            (KX_PLATFORM_INGAMEMISSION_REWARD_REQ, [KillMission], notReached),
            (KX_PLATFORM_INGAMEMISSION_REWARD_REQ, [9], unknown),
            (KX_PLATFORM_BATTLEPASS_BUY_REQ, [FirstPass + 1], unknown),
            // Rank and number of the reward. There are two for rank 0 and none for rank 3.
            (KX_PLATFORM_BATTLEPASS_REWARD_REQ, [1, 0], rankTooLow),
            (KX_PLATFORM_BATTLEPASS_REWARD_REQ, [0, 1], needsPass),
            (KX_PLATFORM_BATTLEPASS_REWARD_REQ, [0, 2], unknown),
            (KX_PLATFORM_BATTLEPASS_REWARD_REQ, [0, -1], unknown),
            (KX_PLATFORM_BATTLEPASS_REWARD_REQ, [3, 0], unknown),
            (KX_SUPPLYBOX_USE_REQ, [SupplyBoxEvent], boxRefused),
        ];
        foreach (var (request, fields, refusal) in claims)
            Assert.Equal((request, refusal), (request, await Result(neo, request, fields)));

        // New prizes cost a supply coin, which the player doesn't have, and four keys cost 10 event coins. Event coins
        // can't buy twenty keys, and the kit is never discounted.
        await neo.Ask(KX_SUPPLYBOX_REFRESH_REQ, KX_SUPPLYBOX_ITEM_ACK, SupplyBoxEvent);
        await neo.Ask(KX_PLATFORM_EVENT_BUY_ITEM_REQ, KX_PLATFORM_EVENT_BUY_ITEM_ACK, FourKeys);
        await neo.Ask(KX_PLATFORM_EVENT_BUY_ITEM_REQ, KX_PLATFORM_EVENT_BUY_ITEM_ACK, TwentyKeys);
        await neo.Ask(KX_PLATFORM_DISCOUNT_ITEM_BUY_REQ, KX_BUYDIRECTUSECASHITEM_ACK, Kit);
        Assert.Equal(held, await Possessions(neo));
    }

    [Fact]
    public async Task Mail_can_be_taken_once_by_its_owner_and_before_it_expires()
    {
        var neo = await Enter("neo");
        var tank = await Enter("tank");
        int[] numbers = [];
        await OnLoop(() =>
        {
            // There is no space for another kit.
            const int upgradeKit = 1260;
            Server.Transactions.Give(neo.Account, Goods.Consumable(upgradeKit, Transactions.MaxInStack));
            foreach (var gift in new[] { FourKeys, Kit, FourKeys })
                Server.Post.Send(neo.Account, MailTitle.Event, gift);

            numbers = [.. neo.Account.Mails.Select(mail => mail.Number)];
        });
        const int received = 5, refused = 0;
        (Guest Who, int Item, int Count, int Mail, int Result)[] tries =
        [
            (tank, FourKeys, 4, 0, refused),
            (neo, FourKeys, 40, 0, refused),
            (neo, TwentyKeys, 4, 0, refused),
            (neo, FourKeys, 4, 0, received),
            (neo, FourKeys, 4, 0, refused),
            (neo, Kit, 1, 1, refused),
        ];
        foreach (var (who, item, count, mail, result) in tries)
            Assert.Equal(result, await Result(who, KX_PLATFORM_MAIL_RECIVE_REQ, item, count, numbers[mail]));

        Assert.Equal((4, 0), (neo.Account[GoodsKind.SupplyKeys], tank.Account[GoodsKind.SupplyKeys]));
        Assert.Equal(2, neo.Account.Mails.Count);
        SkipTime(31 * SecondsPerDay);
        Assert.Equal(refused, await Result(neo, KX_PLATFORM_MAIL_RECIVE_REQ, FourKeys, 4, numbers[2]));
    }
}
