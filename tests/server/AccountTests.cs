using static Ironveil.Client.LoadoutRules;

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
        Assert.Equal(neo.Account.Number, Server.Accounts.FindNick("Thomas")?.Number);
        Assert.Null(Server.Accounts.FindNick(neo.Nick));
    }

    [Fact]
    public async Task A_loadout_only_accepts_owned_items_that_fit()
    {
        const int loadoutCount = 2, notOwned = 4711;
        var neo = await Enter("neo");
        var loadouts = neo.Account.Loadouts;
        var first = loadouts[0].Slots.ToArray();
        var second = loadouts[1].Slots.ToArray();
        var rifle = first[Primary];
        Assert.NotEqual(0, first[Secondary]);

        // The first loadout asks for an item of somebody else, and the second one for a rifle in the pistol's slot.
        first[Primary] = first[Secondary] = notOwned;
        second[Primary] = second[Secondary] = rifle;
        await neo.Send(KX_SAVEWAREDATAINDB_REQ, loadoutCount, loadouts[0].Serial, first.Cast<object>().ToArray(),
            loadouts[1].Serial, second.Cast<object>().ToArray());
        await neo.ReceiveAll();

        var saved = neo.Account.Loadouts;
        Assert.Equal(0, saved[0].Slots[Primary]);
        Assert.DoesNotContain(notOwned, saved[0].Slots);
        Assert.Equal(rifle, saved[1].Slots[Primary]);
        Assert.Equal(0, saved[1].Slots[Secondary]);
    }
}
