namespace Ironveil.Tests;

/// <summary>The real client chooses a loadout in the lobby and plays with it on a real server.</summary>
public class ChosenLoadoutTests() : SignedInFixture(computerPlayers: 12)
{
    [Fact]
    public void A_match_starts_with_the_loadout_that_the_player_selected()
    {
        Enter();
        Screens.Open<InventoryUI>();
        // From loadout A to B.
        Inventory.ChangeType(add: true);
        Inventory.OnClose();
        Settle();

        JoinTeamMatch();
        var inventory = Character.MyPlayer!.Inven!;
        Assert.Equal(Client.Inventory.TypeValue.B, inventory.m_currentType);
        Assert.Equal([false, true, false, false], InGameSend.useType);
        const int loadoutB = 1;
        Assert.Equal(loadoutB, FromServer(() => Server.FindPlayer(Account)!.Seat!.Fighter!.Loadout));
    }
}
