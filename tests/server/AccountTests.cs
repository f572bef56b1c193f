namespace Ironveil.Tests;

/// <summary>What players can change in their own accounts, and that the changes are saved.</summary>
public class AccountTests : ServerFixture
{
    [Fact]
    public async Task A_nickname_is_still_there_after_a_restart()
    {
        var neo = await Enter("neo");
        Restart();
        Assert.Equal(neo.Account.Number, Server.Accounts.FindNick(neo.Nick)?.Number);

        // The name is also saved when nothing else in the account changes.
        await OnLoop(() => Server.Accounts.Rename(Server.Accounts.FindNick(neo.Nick)!, "Thomas"));
        Restart();
        Assert.Equal((neo.Account.Number, null),
            (Server.Accounts.FindNick("Thomas")?.Number, Server.Accounts.FindNick(neo.Nick)));
    }

    [Fact]
    public async Task A_loadout_only_accepts_owned_items_that_fit()
    {
        const int itemOfNobody = 4711;
        var neo = await Enter("neo");
        var first = neo.Account.Loadouts[0];
        var second = neo.Account.Loadouts[1];
        var wish = first.Slots.ToArray();
        var other = second.Slots.ToArray();
        var main = wish[LoadoutRules.Primary];
        Assert.NotEqual(0, wish[LoadoutRules.Secondary]);
        wish[LoadoutRules.Primary] = itemOfNobody;
        wish[LoadoutRules.Secondary] = itemOfNobody;
        // The rifle only fits into the first slot.
        other[LoadoutRules.Primary] = main;
        other[LoadoutRules.Secondary] = main;

        await neo.Send(KX_SAVEWAREDATAINDB_REQ, 2, first.Serial, wish.Cast<object>().ToArray(), second.Serial,
            other.Cast<object>().ToArray());
        await neo.ReceiveAll();
        var saved = neo.Account.Loadouts;
        Assert.Equal((0, main), (saved[0].Slots[LoadoutRules.Primary], saved[1].Slots[LoadoutRules.Primary]));
        Assert.DoesNotContain(itemOfNobody, saved[0].Slots);
        Assert.Equal(0, saved[1].Slots[LoadoutRules.Secondary]);
    }
}
