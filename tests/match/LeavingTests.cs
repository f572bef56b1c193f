namespace Ironveil.Tests;

/// <summary>What remains of a match for a player who doesn't return to its room.</summary>
public class LeavingTests() : SignedInFixture(computerPlayers: 12)
{
    /// <summary>The end of the lowest rank. Any reward contains points, so it leads to the next rank.</summary>
    const int LastPointOfRecruit = 3499;

    [Fact]
    public void A_player_who_leaves_before_the_result_still_gets_reward_and_rank()
    {
        OnServer(() => Account.Characters[0].Exp = LastPointOfRecruit);
        Enter();
        JoinTeamMatch();
        var sp = User.salary;
        var rank = User.rank;
        OnServer(() => Server.FindPlayer(Account)!.LastFighter!.Match.Finish());
        // The client adds the SP when the match ends. The player leaves before the result screen opens a second later.
        PlayUntil(() => User.salary > sp);
        OptionUI.ExitMatch();

        PlayUntil(() => Screens.IsOpen<Lobby_MainUI>() && !Screens.IsOpen<LoadingUI>());
        Settle();
        AssertAgreed();
        Assert.Equal(FromServer(() => Account.Characters[0].Exp), User.kx_character[0].exp);
        Assert.Equal((rank + 1, rank + 1), (User.rank, FromServer(() => Account.Rank)));
    }

    [Fact]
    public void A_player_who_is_removed_while_reading_the_result_is_told_in_the_lobby()
    {
        Enter();
        JoinTeamMatch();
        OnServer(() => Server.FindPlayer(Account)!.LastFighter!.Match.Finish());
        PlayUntil(() => Screens.IsOpen<ResultUI>());
        OnServer(() =>
        {
            var player = Server.FindPlayer(Account)!;
            player.Seat!.Room.Leave(player);
            player.Notify(KX_FORCEDLEAVEROOM_ACK);
        });
        PlayUntil(() => Screens.IsOpen<Lobby_MainUI>() && !Screens.IsOpen<LoadingUI>());
        Host.Run(0.2);
        Assert.True(Screens.IsOpen<Popup_ForcedExitMessageUI>());

        // The message doesn't return with the next lobby.
        Screens.CloseUI(eUItype.Popup_ForcedExitMessageUI);
        JoinTeamMatch();
        OptionUI.ExitMatch();
        PlayUntil(() => Screens.IsOpen<Lobby_MainUI>() && !Screens.IsOpen<LoadingUI>());
        Host.Run(0.2);
        Assert.False(Screens.IsOpen<Popup_ForcedExitMessageUI>());
    }
}
