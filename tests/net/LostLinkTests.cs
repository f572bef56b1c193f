using System.Net;
using Ironveil.Server;

namespace Ironveil.Tests;

public class LostLinkTests : NetFixture
{
    static readonly string Hidden = OwnAddress.Second;

    public static readonly TheoryData<int, int> Steps = new()
    {
        { 27930, Relay.AtOnce }, { 27930, 49 }, { 27930, 30001 }, { 27930, 51 }, { 27930, 53 },
        { 27931, Relay.AtOnce }, { 27931, 99 }, { 27931, 101 }, { 27931, 103 }, { 27931, 610 }, { 27931, 24003 },
        { 27931, 1215 }, { 27931, 20701 }, { 27931, 105 },
    };

    [Theory]
    [MemberData(nameof(Steps))]
    public void A_connection_that_is_closed_during_the_login_is_reported(int port, int last) =>
        Check(port, last, breaksOff: true);

    [Theory]
    [InlineData(27930, Relay.AtOnce)]
    [InlineData(27930, 30001)]
    [InlineData(27931, Relay.AtOnce)]
    [InlineData(27931, 610)]
    [InlineData(27931, 20701)]
    public void A_server_that_goes_silent_during_the_login_is_reported(int port, int last) =>
        Check(port, last, breaksOff: false);

    void Check(int port, int last, bool breaksOff)
    {
        using var server = new LocalServer(Options(Data) with
        {
            Address = IPAddress.Parse(Hidden),
            GameServers = [IPAddress.Parse(Hidden)],
            GameServerAlias = IPAddress.Parse(Address),
        });
        OnServer(server, () => server.Accounts.Rename(server.Accounts.FindOrCreate("neo"), "Neo"));
        using var session = new Relay(Address, Hidden, 27930, port == 27930 ? last : -1, breaksOff);
        using var lobby = new Relay(Address, Hidden, 27931, port == 27931 ? last : -1, breaksOff);

        Title.Initialize();
        // A connection that ends right after its greeting may be reported as lost before the greeting is read.
        if (port != 27930 || last is not (Relay.AtOnce or 49))
            SignIn("neo");

        PlayUntil(() => SessionErrorChecker.isRecvError);
        Assert.False(IsLobbyLoadingOrOpen);
        Assert.False(Title.IsConnected());

        // The player can return to the title, and nothing of the old login is left.
        SessionErrorChecker.inst!.BackToTitle(true);
        Assert.Equal(eSceneType.Title, LoadSceneManager.instance.currentScene);
        Assert.True(LoadSceneManager.instance.isChanging);
    }

    [Fact]
    public void Returning_to_the_title_leaves_no_old_connections()
    {
        using var server = new LocalServer(Options(Data));
        for (var i = 0; i < 10; i++)
        {
            Title.Initialize();
            PlayUntil(() => User.session_server_connect);
        }

        PlayUntil(() => server.LinkCount == 1);
        Assert.True(Title.IsConnected());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_failure_is_cleared_once_the_title_is_reached_unless_the_return_was_cancelled(bool isCalledOff)
    {
        var checker = SessionErrorChecker.inst!;
        SessionErrorChecker.PostNetworkError();
        PlayUntil(() => SessionErrorChecker.isRecvError);
        LoadSceneManager.instance.isChanging = true;
        checker.BackToTitle(true);
        if (isCalledOff)
            checker.DisableSceneChanging();

        LoadSceneManager.instance.isChanging = false;
        Host.Run(0.1);
        Assert.Equal(isCalledOff, SessionErrorChecker.isRecvError);
    }

    [Fact]
    public void An_address_without_a_server_is_reported()
    {
        Title.Initialize();
        Assert.False(Title.IsConnected());
        PlayUntil(() => SessionErrorChecker.isRecvError);
    }
}
