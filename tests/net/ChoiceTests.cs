using System.Net;
using System.Net.Sockets;

namespace Ironveil.Tests;

/// <summary>The server and the channel that the login chooses.</summary>
public class ChoiceTests : NetFixture
{
    readonly Socket listener = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
    readonly Socket server;

    public ChoiceTests()
    {
        listener.Bind(IPEndPoint.Parse(Address + ":27930"));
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

    void Answer(Enum message, Action<Packet> write)
    {
        var packet = new Packet { CommandID = message.Number() };
        packet.SetBufferForSending(0);
        write(packet);
        packet.SetBufferForParsing(packet.StreamBuffer);
        Title.handlers.Handle(packet);
    }

    /// <summary>The client's next request: number and payload.</summary>
    string Request()
    {
        var bytes = new byte[256];
        var size = server.Receive(bytes);
        return MessageNames.Of(BitConverter.ToUInt16(bytes, 4)) + " " + Convert.ToHexString(bytes[6..size]);
    }

    void Servers(params (int Type, int Users, int Most)[] servers) => Answer(KX_SERVERLIST_ACK, p =>
    {
        p.Write(7u);
        p.Write((ushort)servers.Length);
        for (var i = 0; i < servers.Length; i++)
        {
            p.Write((byte)servers[i].Type);
            p.Write((ushort)(i + 5));
            p.Write((ushort)servers[i].Users);
            p.Write((ushort)servers[i].Most);
            p.Write("name");
        }
    });

    void Channels(params (int Type, int Users, int Most)[] channels) => Answer(KX_CHANNELLIST_ACK, p =>
    {
        p.Write((byte)channels.Length);
        foreach (var (type, users, most) in channels)
        {
            p.Write("name");
            p.Write((ushort)users);
            p.Write((ushort)most);
            p.Write(type);
        }
    });

    [Fact]
    public void The_first_game_server_with_free_places_is_chosen()
    {
        Servers((1, 0, 300), (0, 251, 300), (0, 0, 49), (0, 250, 300), (0, 0, 300));
        Assert.Equal("KX_SERVERIP_REQ 63000800", Request());
        Assert.Equal((7, 7L), (User.my_usn, UserInfo.instance.myStats.characterStats.usn));
    }

    [Fact]
    public void Full_servers_are_tried_again_after_three_seconds()
    {
        var start = Clock.Now;
        Servers((0, 251, 300));
        PlayUntil(() => server.Available > 0);
        Assert.Equal("KX_SERVERLIST_REQ 630000", Request());
        Assert.InRange(Clock.Now - start, 3, 3.2);
    }

    [Fact]
    public void No_game_server_at_all_means_maintenance()
    {
        Servers();
        Assert.True(UIManager.instance.IsOpen<InspectionUI>());
    }

    [Theory]
    [InlineData(0, 8, "03")]
    [InlineData(1, 8, "02")]
    [InlineData(0, 4, "02")]
    public void New_players_enter_a_rookie_channel(int rank, int lastType, string channel)
    {
        User.rank = rank;
        Channels((0, 95, 100), (0, 94, 100), (lastType, 0, 6));
        Assert.Equal("KX_ENTERCHANNEL_REQ " + channel, Request());
    }

    [Fact]
    public void Full_channels_are_tried_again_after_three_seconds()
    {
        var start = Clock.Now;
        Channels((0, 95, 100), (0, 0, 5));
        PlayUntil(() => server.Available > 0);
        Assert.Equal("KX_CHANNELLIST_REQ 01", Request());
        Assert.InRange(Clock.Now - start, 3, 3.2);
    }

    [Fact]
    public void A_second_account_message_does_not_start_a_second_login()
    {
        void Account(int status, int number) => Answer(KX_PLATFORM_LOGIN_ACK, p =>
        {
            p.Write(status);
            p.Write(number);
        });

        User.plaform_login_ack = false;
        User.platform_id = "neo";
        Account(0, 0);
        PlayUntil(() => server.Available > 0);
        Assert.Equal("KX_PLATFORM_LOGIN_REQ 00000000" + "6E656F00" + "00000000", Request());

        Account(1, 9);
        Account(1, 9);
        Assert.StartsWith("KX_LOGIN_REQ DC0409000000", Request());
        Thread.Sleep(20);
        Assert.Equal(0, server.Available);
    }
}
