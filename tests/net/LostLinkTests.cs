using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>Connections that break during the login, and the way back to the title.</summary>
public class LostLinkTests : NetFixture
{
    const int SessionPort = Ports.Session, LobbyPort = Ports.Lobby;

    /// <summary>In place of the last answer: the client receives nothing at all.</summary>
    const int AtOnce = 0;

    /// <summary>The answers after which the connection breaks.</summary>
    public static readonly TheoryData<int, int> Steps = new()
    {
        { SessionPort, AtOnce },
        { SessionPort, (int)KX_CONNECT_ACK },
        { SessionPort, (int)KX_PLATFORM_LOGIN_ACK },
        { SessionPort, (int)KX_LOGIN_ACK },
        { SessionPort, (int)KX_SERVERLIST_ACK },
        { LobbyPort, AtOnce },
        { LobbyPort, (int)KX_CONNECTIONACCEPT_ACK },
        { LobbyPort, (int)KX_CONNECTION_ACK },
        { LobbyPort, (int)KX_SENDUSERDATA_ACK },
        { LobbyPort, (int)KX_CHARACTERDATAINDB_NOTICE },
        { LobbyPort, (int)KX_TITLE_COMPLETELIST_NOTICE },
        { LobbyPort, (int)KX_CHECKBALANCE_ACK },
        { LobbyPort, (int)KX_MESSENGER_EX_LOGIN_ACK },
        { LobbyPort, (int)KX_CHANNELLIST_ACK },
    };

    [Theory]
    [MemberData(nameof(Steps))]
    public void A_connection_that_is_closed_during_the_login_is_reported(int port, int lastAnswer) =>
        Check(port, lastAnswer, breaksOff: true);

    [Theory]
    [InlineData(SessionPort, AtOnce)]
    [InlineData(SessionPort, (int)KX_PLATFORM_LOGIN_ACK)]
    [InlineData(LobbyPort, AtOnce)]
    [InlineData(LobbyPort, (int)KX_CHARACTERDATAINDB_NOTICE)]
    [InlineData(LobbyPort, (int)KX_MESSENGER_EX_LOGIN_ACK)]
    public void A_server_that_goes_silent_during_the_login_is_reported(int port, int lastAnswer) =>
        Check(port, lastAnswer, breaksOff: false);

    void Check(int port, int lastAnswer, bool breaksOff)
    {
        using var server = new LocalServer(Options(Data));
        // A player without a nickname would first have to choose one.
        OnServer(server, () => server.Accounts.Rename(server.Accounts.FindOrCreate("neo"), "Neo"));
        UseNetwork().BreaksAt =
            new BreakPoint(port, lastAnswer == AtOnce ? null : (ushort)lastAnswer, IsClosed: breaksOff);

        Title.Initialize();
        // A connection that ends right after its greeting may be reported as lost before the greeting is read.
        var endsWithGreeting = port == SessionPort && lastAnswer is AtOnce or (int)KX_CONNECT_ACK;
        if (!endsWithGreeting)
            SignIn("neo");

        PlayUntil(() => SessionErrorChecker.isRecvError);
        Assert.False(IsLobbyLoadingOrOpen);
        Assert.False(Title.IsConnected());

        // The title is already the current scene. isChanging shows that the button of the message loads it again.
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
    public void A_failure_is_cleared_once_the_title_is_reached_unless_the_return_was_cancelled(bool isCancelled)
    {
        var checker = SessionErrorChecker.inst!;
        SessionErrorChecker.PostNetworkError();
        PlayUntil(() => SessionErrorChecker.isRecvError);
        // A scene seems to be loading until this is false again.
        LoadSceneManager.instance.isChanging = true;
        checker.BackToTitle(true);
        if (isCancelled)
            checker.DisableSceneChanging();

        LoadSceneManager.instance.isChanging = false;
        Host.Run(0.1);
        Assert.Equal(isCancelled, SessionErrorChecker.isRecvError);
    }

    [Fact]
    public void An_address_without_a_server_is_reported()
    {
        Title.Initialize();
        Assert.False(Title.IsConnected());
        PlayUntil(() => SessionErrorChecker.isRecvError);
    }
}
