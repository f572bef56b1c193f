namespace Ironveil.Tests;

/// <summary>
/// The network between the real client and the real server dies without closing the connections. Only Linux can emulate
/// this completely.
/// </summary>
public class DeadConnectionTests : SignedInFixture
{
    readonly EmulatedNetwork network;

    public DeadConnectionTests() : base(computerPlayers: 12)
    {
        // The system measures it in real time.
        DeadConnection.Limit = TimeSpan.FromSeconds(3);
        network = UseNetwork();
        Enter();
    }

    [PacketFilterTheory]
    [InlineData(true)]
    [InlineData(false)]
    public void In_the_lobby_the_player_is_told_and_the_server_removes_them(bool sendsRequests)
    {
        network.DropConnections();
        PlayUntil(() =>
        {
            if (sendsRequests)
                GameNet.TCP!.SendEmpty(KX_CHECKBALANCE_REQ);

            return SessionErrorChecker.isRecvError;
        });
        Assert.StartsWith(TLanguageManager.GetText(Texts.ConnectionLost), Screens.GetOpen<TextUI>()!.text.Value);
        PlayUntil(() => FromServer(() => Server.FindPlayer(Account) is null));
    }

    /// <summary>The network still confirms what the client sends, so the system notices nothing.</summary>
    [Fact]
    public void In_a_match_the_silence_of_both_servers_is_noticed_too()
    {
        JoinTeamMatch();
        network.IsDown = true;
        var start = Clock.Now;
        PlayUntil(() => SessionErrorChecker.isRecvError);
        Assert.InRange(Clock.Now - start, 29, 32);
    }

    [PacketFilterFact]
    public void In_a_match_the_player_is_told_and_the_others_see_them_leave()
    {
        JoinTeamMatch();
        var match = FromServer(() => Server.FindPlayer(Account)!.Seat!.Fighter!.Match);
        network.IsDown = true;
        network.DropConnections();
        PlayUntil(() => SessionErrorChecker.isRecvError);
        PlayUntil(() => FromServer(() => match.Players.All(f => f.Id != User.id)));
    }
}
