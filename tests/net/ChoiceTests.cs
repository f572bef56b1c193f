using System.Net;
using System.Net.Sockets;

using static Ironveil.Client.eGameServerType;

namespace Ironveil.Tests;

/// <summary>The server and the channel that the login chooses.</summary>
public class ChoiceTests : NetFixture
{
    const int Account = 7;

    /// <summary>
    /// What the client sends as the number of the login server until that server has told it: the initial value in
    /// Network_Title. These tests skip the message that does it.
    /// </summary>
    const ushort LoginServer = 99;

    /// <summary>The number of the first game server in the list.</summary>
    const ushort FirstServer = 5;

    readonly Socket listener = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
    readonly Socket server;

    public ChoiceTests()
    {
        listener.Bind(IPEndPoint.Parse($"{Address}:{Ports.Session}"));
        listener.Listen();
        Title.Initialize();
        server = listener.Accept();
        server.ReceiveTimeout = 5000;
    }

    public override void Dispose()
    {
        server.Dispose();
        listener.Dispose();
        base.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>Delivers an answer of the session server.</summary>
    void Answer(Enum message, Action<Packet> write)
    {
        var packet = new Packet { CommandID = message.Number() };
        packet.SetBufferForSending(0);
        write(packet);
        packet.SetBufferForParsing(packet.StreamBuffer);
        Title.handlers.Handle(packet);
    }

    /// <summary>The client's next request: its name and payload.</summary>
    string NextRequest()
    {
        var bytes = new byte[256];
        var size = server.Receive(bytes);
        return MessageNames.Of(BitConverter.ToUInt16(bytes, 4)) + " " + Convert.ToHexString(bytes[6..size]);
    }

    void SendServers(params (eGameServerType Type, int Players, int MaxPlayers)[] servers) =>
        Answer(KX_SERVERLIST_ACK, p =>
    {
        p.Write((uint)Account);
        p.Write((ushort)servers.Length);
        foreach (var (i, server) in servers.Index())
        {
            p.Write((byte)server.Type);
            p.Write((ushort)(FirstServer + i));
            p.Write((ushort)server.Players);
            p.Write((ushort)server.MaxPlayers);
            p.Write("name");
        }
    });

    void SendChannels(params (CHANNEL_TYPE Type, int Players, int MaxPlayers)[] channels) =>
        Answer(KX_CHANNELLIST_ACK, p =>
    {
        p.Write((byte)channels.Length);
        foreach (var (type, players, maxPlayers) in channels)
        {
            p.Write("name");
            p.Write((ushort)players);
            p.Write((ushort)maxPlayers);
            p.Write((int)type);
        }
    });

    [Fact]
    public void The_first_game_server_with_free_places_is_chosen()
    {
        // 50 places stay free. The first server is not for everybody, and the next two are full.
        const eGameServerType other = (eGameServerType)1;
        SendServers((other, 0, 300), (Normal, 251, 300), (Normal, 0, 49), (Normal, 250, 300), (Normal, 0, 300));
        const ushort chosen = FirstServer + 3;
        Assert.Equal("KX_SERVERIP_REQ " + Payload.Hex(LoginServer, chosen), NextRequest());
        Assert.Equal((Account, (long)Account), (User.my_usn, UserInfo.instance.myStats.characterStats.usn));
    }

    [Fact]
    public void Full_servers_are_tried_again_after_three_seconds()
    {
        var start = Clock.Now;
        SendServers((Normal, 251, 300));
        PlayUntil(() => server.Available > 0);
        // False stands for a player who is not in an internet café.
        Assert.Equal("KX_SERVERLIST_REQ " + Payload.Hex(LoginServer, false), NextRequest());
        Assert.InRange(Clock.Now - start, 3, 3.2);
    }

    [Fact]
    public void No_game_server_at_all_means_maintenance()
    {
        SendServers();
        Assert.True(UIManager.instance.IsOpen<InspectionUI>());
    }

    [Theory]
    [InlineData(0, CHANNEL_TYPE.CT_RANK_CHANNEL, 3)]
    [InlineData(1, CHANNEL_TYPE.CT_RANK_CHANNEL, 2)]
    [InlineData(0, CHANNEL_TYPE.CT_CLAN_CHANNEL, 2)]
    public void New_players_enter_a_rookie_channel(int rank, CHANNEL_TYPE typeOfThird, byte channel)
    {
        // Rookies have the rank 0, and their channels the type CT_RANK_CHANNEL. Five places stay free, so the first
        // channel is full. Channels are numbered from 1.
        User.rank = rank;
        SendChannels((CHANNEL_TYPE.CT_GENERAL, 95, 100), (CHANNEL_TYPE.CT_GENERAL, 94, 100), (typeOfThird, 0, 6));
        Assert.Equal("KX_ENTERCHANNEL_REQ " + Payload.Hex(channel), NextRequest());
    }

    [Fact]
    public void Full_channels_are_tried_again_after_three_seconds()
    {
        var start = Clock.Now;
        SendChannels((CHANNEL_TYPE.CT_GENERAL, 95, 100), (CHANNEL_TYPE.CT_GENERAL, 0, 5));
        PlayUntil(() => server.Available > 0);
        const bool isLoggingIn = true;
        Assert.Equal("KX_CHANNELLIST_REQ " + Payload.Hex(isLoggingIn), NextRequest());
        Assert.InRange(Clock.Now - start, 3, 3.2);
    }

    /// <summary>
    /// The server asks for a nickname, but the sign-in has already failed: the server refuses it in the message before,
    /// or the connection is broken.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void After_a_failed_sign_in_no_further_message_is_handled(bool isRefused)
    {
        const byte refused = 1;
        if (isRefused)
            server.Send(Payload.Frame(KX_LOGIN_ACK, refused));

        server.Send(Payload.Frame(KX_PLATFORM_RANDOM_NICKNAME_ACK, "Neo"));
        Loopback.GoRound();
        if (!isRefused)
            SessionErrorChecker.PostNetworkError();

        PlayUntil(() => UIManager.instance.IsOpen<TextUI>());
        Host.Run(0.1);
        Assert.False(UIManager.instance.IsOpen<Popup_Create_Nickname>());
    }

    [Fact]
    public void A_second_account_message_does_not_start_a_second_login()
    {
        const int mustRegister = 0, isKnown = 1;
        void SendAccount(int status, int number) => Answer(KX_PLATFORM_LOGIN_ACK, p =>
        {
            p.Write(status);
            p.Write(number);
        });

        const int platform = 0, country = 0, account = 9;
        User.platform_id = "neo";
        // The client asks again at once, and from then on after three seconds.
        foreach (var delay in new[] { 0, 3 })
        {
            var start = Clock.Now;
            SendAccount(mustRegister, 0);
            PlayUntil(() => server.Available > 0);
            Assert.Equal("KX_PLATFORM_LOGIN_REQ " + Payload.Hex(platform, "neo", country), NextRequest());
            Assert.InRange(Clock.Now - start, delay, delay + 0.2);
        }

        SendAccount(isKnown, account);
        SendAccount(isKnown, account);
        const ushort version = 1244;
        Assert.StartsWith("KX_LOGIN_REQ " + Payload.Hex(version, account), NextRequest());
        Thread.Sleep(20);
        Assert.Equal(0, server.Available);
    }
}
