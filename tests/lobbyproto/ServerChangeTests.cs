/*
 * Runs the client against a LocalServer within the test and moves the player between its lobbies.
 * EnterLobby has to come first, since it signs in and sets up the connection that Choose uses.
 * Choose then leaves the channel with User.selecting_server set, and PlayUntil keeps both sides
 * running until the expected state is reached. Changes to the server's data go through OnServer.
 */
using System.Net;
using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>
/// Changing from one game server to another without leaving the lobby, against the real local server.
/// </summary>
public class ServerChangeTests : NetFixture
{
    void EnterLobby(LocalServer server)
    {
        // A player without a nickname would first have to choose one.
        OnServer(server, () => server.Accounts.Rename(server.Accounts.FindOrCreate("neo"), "Neo"));
        Title.Initialize();
        SignIn("neo");
        PlayUntil(() => IsLobbyLoadingOrOpen);
        // The title is only removed once the lobby is loading. The lobby's own object is then
        // created by hand in its place.
        SceneObject.Destroy(Title.Owner);
        SceneObject.Create("Network_Lobby").Add<Network_Lobby>();
        Host.Step();
    }

    /// <summary>Selects another game server, as the screen does.</summary>
    ServerSelectUI Choose(int number)
    {
        var picker = UIManager.instance.GetUI<ServerSelectUI>(true)!;
        picker.Owner.SetActive(true);
        // The number and the flag have to be set before the request, because the same request
        // without the flag merely leaves a channel, as the test with the lost clan shows.
        picker.selectedServer = number;
        User.selecting_server = true;
        GameNet.TCP!.SendEmpty(KX_LEAVECHANNEL_REQ);
        return picker;
    }

    [Fact]
    public void A_player_can_change_the_server_repeatedly()
    {
        using var server = new LocalServer(Options(Data) with
        {
            GameServers = [IPAddress.Parse(Address), IPAddress.Parse(OwnAddress.Second)],
        });
        EnterLobby(server);
        // Goes to the second server and back, so the second change starts from a connection that
        // was itself the result of a change.
        foreach (var number in new[] { 1, 0 })
        {
            var picker = Choose(number);
            PlayUntil(() => !User.selecting_server);
            Assert.Equal(number, User.my_server);
            Assert.False(picker.Owner.Active);
            Assert.True(GameNet.TCP!.IsConnected());
            Assert.False(UIManager.instance.IsOpen<TextUI>());
        }

        Assert.Empty(Errors);
    }

    /// <summary>
    /// With one ordinary server at index 0, the clan server has index 1.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_clan_server_only_accepts_clan_members(bool hasClan)
    {
        using var server = new LocalServer(Options(Data) with { ClanServer = IPAddress.Parse(OwnAddress.Second) });
        EnterLobby(server);
        if (hasClan)
            OnServer(server, () =>
                server.Community.Clans.Create(server.Lobbies[0].Players.Single().Account, "Zion", server.Loop.Now));

        const int clanServer = 1;
        var isAnswered = false;
        void OnMessage(Packet packet) => isAnswered |= packet.CommandID == (ushort)KX_ENTERCHANNEL_ACK;

        // Waits for the answer itself, because a refusal leaves no channel to wait for. The
        // handler is added before the request and removed afterwards, so that it doesn't outlast
        // the test.
        MessageHandlers.Handled += OnMessage;
        Choose(clanServer);
        PlayUntil(() => isAnswered);
        MessageHandlers.Handled -= OnMessage;
        Assert.Equal(hasClan, server.Lobbies[clanServer].Players.Single().Channel is not null);
    }

    [Fact]
    public void A_player_who_loses_their_clan_can_use_the_other_channels_of_the_clan_server()
    {
        const int clanServer = 1;
        const byte otherChannel = 2;
        using var server = new LocalServer(Options(Data) with { ClanServer = IPAddress.Parse(OwnAddress.Second) });
        EnterLobby(server);
        var clans = server.Community.Clans;
        OnServer(server, () => clans.Create(server.Lobbies[0].Players.Single().Account, "Zion", server.Loop.Now));
        Choose(clanServer);
        PlayUntil(() => !User.selecting_server);
        // The clan is closed while the player is already on the clan server. The flag is false
        // again by now, so the next two requests change the channel, not the server.
        OnServer(server, () => clans.Close(clans.Find("Zion")!));
        GameNet.TCP!.SendEmpty(KX_LEAVECHANNEL_REQ);
        GameNet.TCP.Send(KX_ENTERCHANNEL_REQ, p => p.Write(otherChannel));
        PlayUntil(() => server.Lobbies[clanServer].Players.Single().Channel?.Number == otherChannel);
    }

    [Fact]
    public void If_the_new_server_is_gone_the_player_returns_to_the_title()
    {
        // The inner block disposes of the server, which leaves the client with a dead connection.
        using (var server = new LocalServer(Options(Data)))
            EnterLobby(server);

        // Puts the client in the middle of a change. The flag has to be cleared along with the
        // error, or the change would seem to go on.
        User.selecting_server = true;
        PlayUntil(() => SessionErrorChecker.isRecvError);
        Assert.False(User.selecting_server);
    }
}
