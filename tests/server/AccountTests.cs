using static Ironveil.Client.LoadoutRules;

namespace Ironveil.Tests;

/// <summary>What players can change in their own accounts, and that the changes are saved.</summary>
public class AccountTests : ServerFixture
{
    /// <summary>Such as "SwiftFox42".</summary>
    const string RandomName = "([A-Z][a-z]+){2}[0-9]{2}";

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

    /// <summary>The expected names are regular expressions.</summary>
    [Theory]
    [InlineData("quentin", "Quentin")]
    [InlineData("ploy", "Ploy[0-9]{2}")] // taken
    [InlineData("admin7", RandomName)] // reserved for staff
    [InlineData("under_score", RandomName)]
    [InlineData("thirteenlongs", RandomName)]
    [InlineData("quentin@mail.example", RandomName)] // private
    public async Task A_new_player_is_offered_the_name_that_was_entered(string entered, string expected)
    {
        await OnLoop(() => Server.Accounts.Rename(Server.Accounts.FindOrCreate("other"), "Ploy"));
        var player = await Enter(LocalIdentity.MailOf(entered));
        Assert.Matches($"^{expected}$", player.Nick);
    }

    [Theory]
    [InlineData("Thomas", false)]
    [InlineData("NEO", false)]
    [InlineData("Neo", true)]
    [InlineData("trinity", true)]
    public async Task A_name_that_somebody_has_is_taken_even_if_it_is_the_player_s_own(string name, bool isTaken)
    {
        var player = await Enter(LocalIdentity.MailOf("neo"));
        await Enter(LocalIdentity.MailOf("trinity"));
        (await player.Ask(KX_CHECKOVERLAPNICKNAME_REQ, KX_CHECKOVERLAPNICKNAME_ACK, name)).Read(out bool answer);
        Assert.Equal(isTaken, answer);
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
