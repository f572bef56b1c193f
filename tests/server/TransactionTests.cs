using System.Text.Json;
using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>Deals, which give goods to a player for a price, and rented items that run out.</summary>
public class TransactionTests : ServerFixture
{
    /// <summary>The code of a rifle that every player owns from the start.</summary>
    const string Rifle = "A011";

    /// <summary>Consumables: name changes are counted, and the extra loadouts last for some days.</summary>
    const int NameChange = 1029, ExtraLoadouts = (int)LoadoutRules.ExtraItem;

    /// <summary>
    /// The reason, the price and the goods, for a player who has 100 SP, 20 cash and 3 name changes.
    /// </summary>
    public static TheoryData<DealFault, Goods[], Goods[]> Refused => new()
    {
        { DealFault.CantPay, [Goods.Sp(60), Goods.Sp(41)], [Goods.Item(Rifle)] },
        { DealFault.CantPay, [Goods.Sp(1), Goods.Cash(21)], [Goods.Item(Rifle)] },
        { DealFault.CantPay, [Goods.Consumable(NameChange, 4)], [Goods.Sp(5)] },
        // The same item twice.
        { DealFault.CantPay, [new(GoodsKind.Item, Id: 1), new(GoodsKind.Item, Id: 1)], [Goods.Sp(5)] },
        { DealFault.Unknown, [Goods.Sp(-5)], [] },
        { DealFault.Unknown, [Goods.Sp(5)], [Goods.Cash(1), Goods.Item("none")] },
        { DealFault.Unknown, [Goods.Sp(5)], [Goods.Item(Rifle, days: 0)] },
        { DealFault.AlreadyOwned, [Goods.Sp(5)], [Goods.Character(1)] },
        { DealFault.Full, [Goods.Sp(5)], [Goods.Consumable(NameChange, Transactions.MaxInStack - 2)] },
        { DealFault.Full, [], [Goods.Cash(int.MaxValue)] },
    };

    [Theory]
    [MemberData(nameof(Refused), DisableDiscoveryEnumeration = true)]
    public Task A_refused_deal_changes_nothing(DealFault fault, Goods[] price, Goods[] goods) => OnLoop(() =>
    {
        var account = Server.Accounts.FindOrCreate("neo");
        account.Sp = 100;
        account.Cash = 20;
        Server.Transactions.Give(account, Goods.Consumable(NameChange, 3));
        var before = JsonSerializer.Serialize(account);
        Assert.Equal(fault, Server.Transactions.Deal(account, price, goods).Fault);
        Assert.Equal(before, JsonSerializer.Serialize(account));
    });

    [Fact]
    public async Task A_deal_takes_the_price_gives_the_item_and_sends_the_changes()
    {
        var neo = await Enter("neo");
        var account = neo.Account;
        var sp = neo.Account.Sp;
        var cash = neo.Account.Cash;
        var pistol = account.FindItem(account.Loadouts[0].Slots[LoadoutRules.Secondary])!;
        await neo.ReceiveAll();
        await OnLoop(() => Server.Transactions.Deal(account, [Goods.Sp(30), Goods.OwnedItem(pistol)],
            [Goods.Item(Rifle, 7), Goods.Consumable(NameChange, 2)]));

        // The rifle, each of the two name changes, and the SP.
        Assert.Equal([KX_REWARDITEM_NOTICE, KX_REWARDITEM_NOTICE, KX_REWARDITEM_NOTICE, KX_GETSALARY_NOTICE],
            await neo.ReceiveAll());
        Assert.Equal((sp - 30, cash, 2), (account.Sp, account.Cash, account.FindConsumable(NameChange)!.Count));
        Assert.DoesNotContain(pistol.Serial,
            account.Loadouts.SelectMany(l => l.Slots).Concat(account.Items.Select(i => i.Serial)));
    }

    [Fact]
    public async Task Rental_times_add_up_run_out_and_are_removed_at_the_next_sign_in()
    {
        var account = (await Enter("neo")).Account;
        var emblem = Server.Catalogue.Emblems.First();
        const int slot = 1;
        Item rifle = null!;
        await OnLoop(() =>
        {
            Server.Transactions.Give(account, Goods.Item(Rifle, 7), Goods.Timed(ExtraLoadouts, 30),
                Goods.Emblem(emblem, 9));
            rifle = Server.Transactions.Give(account, Goods.Item(Rifle, 3)).Items[0];
            account.Loadouts[0].Slots[slot] = rifle.Serial;
            account.Emblem = emblem;
        });

        // The rifle was rented for 7 and 3 days. After 9.5 days only the emblem, rented for 9 days, is gone.
        SkipTime(TimeSpan.FromDays(9.5).TotalSeconds);
        await Enter("neo");
        Assert.Equal(1, rifle.DaysLeft(Server.Loop.Now));
        Assert.Equal(rifle, account.FindItem(rifle.Serial));
        Assert.Equal(0, account.Emblem);

        // After 10.5 days the rifle is gone too. The extra loadouts are left for 20 of their 30 days.
        SkipTime(TimeSpan.FromDays(1).TotalSeconds);
        await Enter("neo");
        Assert.Null(account.FindItem(rifle.Serial));
        Assert.Equal(0, account.Loadouts[0].Slots[slot]);
        Assert.Equal(20, account.FindConsumable(ExtraLoadouts)!.DaysLeft(Server.Loop.Now));
        Assert.Contains(account.Items, i => i is { Code: Rifle, IsPermanent: true });
    }

    [Theory]
    [InlineData("A,PRICE\r\n\"x, y\",12\r\n\r\nz,1O\r\n", "T.csv, line 4, column PRICE: \"1O\"")]
    [InlineData("A,PRICE\nx,\n", "T.csv, line 2, column PRICE: \"\"")]
    [InlineData("A,PRIZE\nx,1\n", "T.csv, line 2, column PRICE: unknown column")]
    [InlineData("A,PRICE\nx, y,1\n", "T.csv, line 2: 3 cells")]
    public void A_price_that_can_not_be_read_is_reported(string table, string fault) =>
        Assert.StartsWith(fault,
            Assert.Throws<TableException>(() => Table.Parse("T.csv", table).Sum(r => r.Int("PRICE"))).Message);
}
