/*
 * Runs the client's TCP and UDP sessions while the test plays the server with bare sockets on this
 * machine. Frame builds the bytes of a TCP message by hand, and Filled builds a packet for the
 * session to send, so both directions are checked without a server of the game. Data arrives with
 * a delay, so Receive and the waits for a lost connection poll the session with a limit of 30
 * seconds. The TCP tests are about finding messages in a stream, and the UDP tests about which
 * datagrams count.
 */
using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace Ironveil.Tests;

/// <summary>The client's TCP and UDP sessions against plain sockets.</summary>
public class SessionTests : EngineFixture
{
    /// <summary>
    /// With port 0, the system picks a free port when a socket is bound. The value also serves as a
    /// start value for ReceiveFrom, which replaces it with the sender's address.
    /// </summary>
    static readonly IPEndPoint AnyPort = new(IPAddress.Loopback, 0);

    static Socket Listen()
    {
        var listener = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        listener.Bind(AnyPort);
        listener.Listen();
        return listener;
    }

    static ushort PortOf(Socket socket) => (ushort)((IPEndPoint)socket.LocalEndPoint!).Port;

    static byte[] Frame(ushort id, byte[] payload)
    {
        // The header has 6 bytes: the size as an int32 and the number as a uint16. The size
        // doesn't include the header, so an empty message with the number 8 is 0 0 0 0 8 0.
        var frame = new byte[payload.Length + 6];
        BitConverter.TryWriteBytes(frame, payload.Length);
        BitConverter.TryWriteBytes(frame.AsSpan(4), id);
        payload.CopyTo(frame, 6);
        return frame;
    }

    static Packet Filled(ushort id, int size)
    {
        var packet = new Packet { CommandID = id };
        packet.SetBufferForSending(0);
        packet.Write(new byte[size], 0, size);
        // With a size of 0, the message consists of its header alone.
        packet.CalculateWriteSize();
        return packet;
    }

    static Packet Receive(ISession session)
    {
        Packet? packet = null;
        // RecvPacket doesn't wait; it returns false while no complete message is there. The limit
        // makes a lost message fail the test instead of blocking it.
        Assert.True(SpinWait.SpinUntil(() => session.RecvPacket(out packet), 30000), "nothing came");
        return packet!;
    }

    [Fact]
    public void Messages_are_separated_however_their_bytes_arrive()
    {
        using var listener = Listen();
        var session = new ArnTCPNetwork();
        // A host name is used here, not an address. The listener only accepts IPv4, so the session
        // has to find that address for the name.
        Assert.True(session.Connect("localhost", PortOf(listener)));
        using var server = listener.Accept();

        // Longer than the buffer, so that it grows and wraps, and split at odd positions.
        var sent = Enumerable.Range(1, 40)
            .Select(i => Frame((ushort)i, [.. Enumerable.Repeat((byte)i, i * 97)]))
            .ToArray();
        var bytes = sent.SelectMany(f => f).ToArray();
        // The fixed seed gives the same splits in every run, so a failure can be repeated. Pieces
        // have 1 to 4999 bytes, while message 40 has 3886 with its header: a piece can hold
        // several messages or only a part of one.
        var random = new Random(3);
        for (var at = 0; at < bytes.Length;)
        {
            var size = Math.Min(random.Next(1, 5000), bytes.Length - at);
            server.Send(bytes, at, size, SocketFlags.None);
            at += size;
        }

        for (var i = 1; i <= 40; i++)
        {
            var packet = Receive(session);
            Assert.Equal((i, i * 97), (packet.CommandID, packet.DataSize));
            // Each byte of message i is i, so a single byte from a neighbouring message would be
            // found. The method returns -1 if there is none.
            Assert.True(packet.BufferRead!.Data.IndexOfAnyExcept((byte)i) < 0);
        }

        Assert.False(session.RecvPacket(out _));
        session.Destroy();
    }

    [Fact]
    public void A_new_connection_does_not_start_with_the_bytes_of_the_old_one()
    {
        using var listener = Listen();
        var session = new ArnTCPNetwork();
        session.Connect("127.0.0.1", PortOf(listener));
        using var first = listener.Accept();
        // Only 50 of 106 bytes are sent, so the session holds an unfinished message when it
        // disconnects.
        first.Send(Frame(7, new byte[100]).AsSpan(0, 50));
        // Let the first half of the message arrive.
        Thread.Sleep(50);

        session.Disconnect();
        session.Connect("127.0.0.1", PortOf(listener));
        using var second = listener.Accept();
        second.Send(Frame(8, []));
        // If the 50 old bytes were kept, the 6 new ones would count as content of message 7. It
        // would still lack 50 bytes, and nothing would ever be received.
        Assert.Equal(8, Receive(session).CommandID);
        session.Destroy();
    }

    [Fact]
    public void A_server_that_closes_the_connection_is_noticed()
    {
        using var listener = Listen();
        var session = new ArnTCPNetwork();
        session.Connect("127.0.0.1", PortOf(listener));
        listener.Accept().Dispose();
        Assert.True(SpinWait.SpinUntil(() => !session.IsConnected(), 30000));
        // Without a connection, the result is 0. A message that is too long gives -1 instead, as
        // another test shows.
        Assert.Equal(0, session.SendPacket(Filled(1, 0)));
    }

    [Fact]
    public void Unreadable_data_closes_the_connection()
    {
        using var listener = Listen();
        var session = new ArnTCPNetwork();
        session.Connect("127.0.0.1", PortOf(listener));
        using var server = listener.Accept();
        // The first message claims to be two gigabytes long.
        server.Send([0xFF, 0xFF, 0xFF, 0x7F, 1, 0, .. Frame(8, [])]);
        // The claimed size is int.MaxValue. It is positive, so a check for negative sizes wouldn't
        // stop it, and a session that waited for the content would stay connected until the time
        // limit.
        Assert.True(SpinWait.SpinUntil(() => !session.RecvPacket(out _) && !session.IsConnected(), 30000));
    }

    [Fact]
    public void Only_what_fits_into_the_buffer_is_sent()
    {
        using var listener = Listen();
        var session = new ArnTCPNetwork();
        Assert.Equal(0, session.SendPacket(Filled(1, 0)));
        session.Connect("127.0.0.1", PortOf(listener));
        const int bufferSize = 9472, header = 6;
        // The result counts the header too, so 9466 bytes of content fill the buffer exactly. One
        // more byte is refused with -1, and no part of the message is reported as sent.
        Assert.Equal(bufferSize, session.SendPacket(Filled(1, bufferSize - header)));
        Assert.Equal(-1, session.SendPacket(Filled(1, bufferSize - header + 1)));
        session.Destroy();
    }

    [Fact]
    public void Each_datagram_has_one_message_and_only_the_server_s_are_accepted()
    {
        using var server = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        server.Bind(AnyPort);
        using var stranger = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        var session = new ArnUDPNetwork();
        session.Connect("127.0.0.1", PortOf(server));

        const int maxSize = 1400, header = 8;
        const ushort ping = (ushort)NG_PLAY_LATENCY_REQ;
        // The limit includes the header of 8 bytes: 1392 bytes of content make 1400 and are sent,
        // 1393 are refused.
        Assert.Equal(-1, session.SendPacket(Filled(1, maxSize - header + 1)));
        Assert.Equal(maxSize, session.SendPing(Filled(ping, maxSize - header)));
        var request = new byte[2000];
        EndPoint client = AnyPort;
        // The server learns the client's port from this datagram, and all later ones are sent
        // there. The array is longer than the limit, so that a datagram above 1400 bytes would be
        // noticed.
        Assert.Equal(maxSize, server.ReceiveFrom(request, ref client));
        // The header has the size of the datagram (1400), the message, and four zeros.
        Assert.Equal((byte[])[0x78, 0x05, (byte)ping, 0, 0, 0, 0, 0], request[..header]);

        // Every message with the number 99 has to be dropped: from a stranger, too short, with a wrong length, or
        // behind another one in the same datagram.
        stranger.SendTo([8, 0, 99, 0, 0, 0, 0, 0], client);
        // With 3 bytes, the datagram is shorter than a header, although the number can already be
        // read.
        server.SendTo([8, 0, 99], client);
        // The length is 0 but has to cover at least the header.
        server.SendTo([0, 0, 99, 0, 0, 0, 0, 0], client);
        // The datagram has 17 bytes, but its header says 9. Message 48 is accepted with its single
        // byte of content, and the 8 bytes behind it are ignored.
        server.SendTo([9, 0, 48, 0, 0, 0, 0, 0, 5, 8, 0, 99, 0, 0, 0, 0, 0], client);
        server.SendTo([8, 0, 50, 0, 0, 0, 0, 0], client);

        var answer = Receive(session);
        Assert.Equal((48, 1), (answer.CommandID, answer.DataSize));
        // Message 50 was sent last. When it comes directly after 48, the datagrams before it have
        // been dealt with, and none with the number 99 got through.
        Assert.Equal(50, Receive(session).CommandID);
        Assert.False(session.RecvPacket(out _));
        session.Destroy();
    }

    /// <summary>
    /// Otherwise, Windows may ask about the firewall before the first match. A server that is reached by the machine's
    /// address in the network counts as one elsewhere.
    /// </summary>
    [Fact]
    public void Other_machines_cannot_reach_the_socket_for_a_local_match_server()
    {
        var ownAddresses = NetworkInterface.GetAllNetworkInterfaces()
            .Where(network => network.OperationalStatus != OperationalStatus.Down)
            .SelectMany(network => network.GetIPProperties().UnicastAddresses)
            .Select(a => a.Address)
            .Where(a => a.AddressFamily == AddressFamily.InterNetwork);
        foreach (var address in ownAddresses)
        {
            using var server = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
            server.ReceiveTimeout = 60_000;
            server.Bind(new IPEndPoint(address, 0));
            var session = new ArnUDPNetwork();
            Assert.True(session.Connect(address.ToString(), PortOf(server)));
            // This message only serves to tell the server which port the client uses.
            session.SendPacket(Filled(1, 0));
            EndPoint client = AnyPort;
            server.ReceiveFrom(new byte[100], ref client);

            // For a loopback server the client's socket is bound to loopback, so no other machine
            // can reach it. For any other address it is bound to all interfaces, even if that
            // address belongs to this machine.
            var expectedAddress = IPAddress.IsLoopback(address) ? IPAddress.Loopback : IPAddress.Any;
            var expected = new IPEndPoint(expectedAddress, ((IPEndPoint)client).Port);
            // The system's own list of UDP sockets is searched for the client's port, because the
            // session's socket isn't accessible here.
            Assert.Contains(expected, IPGlobalProperties.GetIPGlobalProperties().GetActiveUdpListeners());
            session.Destroy();
        }
    }

    /// <summary>
    /// Half of 0.0625 seconds is 31.25 ms and becomes 31; half of 0.1875 is 93.75 ms and becomes
    /// 94. The result is therefore rounded, not cut off.
    /// </summary>
    [Theory]
    [InlineData(0.1, 50)]
    [InlineData(0.0625, 31)]
    [InlineData(0.1875, 94)]
    public void Latency_is_half_the_round_trip(double seconds, int latency) =>
        Assert.Equal(latency, ArnUDPNetwork.HalfInMilliseconds(seconds));

    [Fact]
    public void New_round_trips_change_the_average_a_little()
    {
        var average = new ExponentialMovingAverage(10);
        average.Add(0.1);
        // The first value becomes the average itself. If it were mixed with a start value of 0,
        // the average would begin far too low.
        Assert.Equal(0.1, average.Value);
        // With 10 samples, a new value moves the average by 2/11 of the difference.
        average.Add(0.2);
        Assert.Equal(0.118182, average.Value, 6);
    }

    [Theory]
    [InlineData("10.0.0.5:4000", true)]
    [InlineData("10.0.0.6:4000", false)]
    [InlineData("10.0.0.5:4001", false)]
    public void The_match_server_is_recognised_by_address_and_port(string sender, bool isServer)
    {
        var server = IPEndPoint.Parse("10.0.0.5:4000").Serialize();
        var received = IPEndPoint.Parse(sender).Serialize();
        // On macOS, only received addresses contain their length.
        received.Buffer.Span[0] ^= 16;
        // The first byte now differs in each case, even for the same sender. IsSame has to ignore
        // it and decide by the address and port alone, or the match server's own datagrams would
        // be rejected.
        Assert.Equal(isServer, ArnUDPNetwork.IsSame(received, server));
    }
}
