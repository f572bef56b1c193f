using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>Modified clients ask the local server for rewards that they are not entitled to.</summary>
public class ClaimTests : ServerFixture
{
    const int Day = 24 * 60 * 60;

    /// <summary>Starts in the morning, so that no test runs past midnight.</summary>
    public ClaimTests() =>
        SkipTime((new DateTimeOffset(2099, 3, 2, 6, 0, 0, TimeSpan.Zero) - DateTimeOffset.UtcNow).TotalSeconds);

    static async Task<int> Result(Guest guest, Enum request, params object[] fields)
    {
        (await guest.Ask(request, MessageNames.Of((ushort)(request.Number() + 1)), fields)).Read(out int result);
        return result;
    }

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
        (Enum Request, object[] Fields, int Done)[] claims =
            [(KX_ATTENDANCE_CHECK_REQ, [1, 209903], 0), (KX_PLATFORM_INGAMEMISSION_REWARD_REQ, [5], 1),
                (KX_PLATFORM_BATTLEPASS_BUY_REQ, [1], 1), (KX_PLATFORM_BATTLEPASS_REWARD_REQ, [0, 1], 1),
                (KX_PLATFORM_EVENT_ATTENDENCE_REWARD_REQ, [], 1), (KX_PLATFORM_COUPON_USE_REQ, ["WELCOME"], 1)];
        var neo = await Enter("neo");
        await OnLoop(() => neo.Account.Events.DayOf(Server.Loop.Today).Kills = 20);
        foreach (var (request, fields, done) in claims)
            Assert.Equal(done, await Result(neo, request, fields));

        var held = await Possessions(neo);
        foreach (var interrupt in new Action[] { () => { }, () => neo.Dispose(), Restart })
        {
            interrupt();
            neo = await Enter("neo");
            foreach (var (request, fields, _) in claims)
                Assert.True(await Result(neo, request, fields) < 0, $"{request} again");

            Assert.Equal(held, await Possessions(neo));
        }

        Assert.Equal(-1, await Result(neo, KX_ATTENDANCE_CHECK_REQ, 2, 209903));
        SkipTime(Day);
        Assert.Equal((0, -4), (await Result(neo, KX_ATTENDANCE_CHECK_REQ, 2, 209903),
            await Result(neo, KX_PLATFORM_INGAMEMISSION_REWARD_REQ, 5)));
    }

    [Fact]
    public async Task A_wrong_date_does_not_block_rewards_for_long_and_a_day_changes_only_once()
    {
        var neo = await Enter("neo");
        async Task<(int Result, int Earned)> Visit(int day, int month = 209903)
        {
            var before = neo.Account.Sp;
            for (var watched = 0; watched <= AdArea.MaxPerDay; watched++)
                await neo.Send(KX_PLATFORM_ADMOB_REWARD_REQ);

            var result = await Result(neo, KX_ATTENDANCE_CHECK_REQ, day, month);
            return (result, neo.Account.Sp - before);
        }

        const int allAds = AdArea.SpPerAd * AdArea.MaxPerDay;
        SetDate(TimeSpan.FromDays(60));
        Assert.Equal((0, allAds), await Visit(1, month: 209905));
        SetDate(TimeSpan.FromDays(-60));
        Assert.Equal((0, allAds), await Visit(1));
        SetDate(TimeSpan.FromDays(1));
        Assert.Equal((0, allAds), await Visit(2));
        foreach (var days in (int[])[-1, 1, -1, 1])
        {
            SetDate(TimeSpan.FromDays(days));
            Assert.Equal((-1, 0), await Visit(3));
        }
    }

    [Fact]
    public async Task Rewards_that_are_not_due_or_do_not_exist_give_nothing()
    {
        var neo = await Enter("neo");
        await OnLoop(() =>
        {
            neo.Account.Events.DayOf(Server.Loop.Today).Kills = 19;
            Server.Transactions.Give(neo.Account, new Goods(GoodsKind.SupplyKeys, 1),
                new Goods(GoodsKind.EventCoins, 9));
        });
        var held = await Possessions(neo);
        (Enum Request, object[] Fields, int Refusal)[] claims =
        [
            (KX_ATTENDANCE_CHECK_REQ, [2, 209903], -1), (KX_ATTENDANCE_CHECK_REQ, [0, 209903], -1),
            (KX_PLATFORM_INGAMEMISSION_REWARD_REQ, [5], -4), (KX_PLATFORM_INGAMEMISSION_REWARD_REQ, [9], -1),
            (KX_PLATFORM_BATTLEPASS_BUY_REQ, [2], -1),
            (KX_PLATFORM_BATTLEPASS_REWARD_REQ, [1, 0], -3), (KX_PLATFORM_BATTLEPASS_REWARD_REQ, [0, 1], -4),
            (KX_PLATFORM_BATTLEPASS_REWARD_REQ, [0, 2], -1), (KX_PLATFORM_BATTLEPASS_REWARD_REQ, [0, -1], -1),
            (KX_PLATFORM_BATTLEPASS_REWARD_REQ, [3, 0], -1), (KX_SUPPLYBOX_USE_REQ, [1909], -9),
        ];
        foreach (var (request, fields, refusal) in claims)
            Assert.Equal((request, refusal), (request, await Result(neo, request, fields)));

        await neo.Ask(KX_SUPPLYBOX_REFRESH_REQ, KX_SUPPLYBOX_ITEM_ACK, 1909);
        await neo.Ask(KX_PLATFORM_EVENT_BUY_ITEM_REQ, KX_PLATFORM_EVENT_BUY_ITEM_ACK, 255104);
        await neo.Ask(KX_PLATFORM_EVENT_BUY_ITEM_REQ, KX_PLATFORM_EVENT_BUY_ITEM_ACK, 255105);
        await neo.Ask(KX_PLATFORM_DISCOUNT_ITEM_BUY_REQ, KX_BUYDIRECTUSECASHITEM_ACK, 31260);
        Assert.Equal(held, await Possessions(neo));
    }

    [Fact]
    public async Task Mail_can_be_taken_once_by_its_owner_and_before_it_expires()
    {
        const int keys = 255104, kit = 31260;
        var neo = await Enter("neo");
        var tank = await Enter("tank");
        int[] numbers = [];
        await OnLoop(() =>
        {
            Server.Transactions.Give(neo.Account, Goods.Consumable(1260, Transactions.MaxInStack));
            foreach (var gift in new[] { keys, kit, keys })
                Server.Post.Send(neo.Account, MailTitle.Event, gift);

            numbers = [.. neo.Account.Mails.Select(mail => mail.Number)];
        });
        (Guest Who, int Item, int Count, int Mail, int Result)[] tries =
            [(tank, keys, 4, 0, 0), (neo, keys, 40, 0, 0), (neo, 255105, 4, 0, 0), (neo, keys, 4, 0, 5),
                (neo, keys, 4, 0, 0), (neo, kit, 1, 1, 0)];
        foreach (var (who, item, count, mail, result) in tries)
            Assert.Equal(result, await Result(who, KX_PLATFORM_MAIL_RECIVE_REQ, item, count, numbers[mail]));

        Assert.Equal((4, 0, 2),
            (neo.Account[GoodsKind.SupplyKeys], tank.Account[GoodsKind.SupplyKeys], neo.Account.Mails.Count));
        SkipTime(31 * Day);
        Assert.Equal(0, await Result(neo, KX_PLATFORM_MAIL_RECIVE_REQ, keys, 4, numbers[2]));
    }
}
