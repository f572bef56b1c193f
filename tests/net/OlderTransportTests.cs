/*
 * Checks the bytes of these transports against a real TCP listener on the loopback address, and
 * the helpers through their results alone. The clients connect and send first, and the test
 * accepts afterwards: the system completes connections in the listener's backlog, so one thread is
 * enough. The listener is started in the constructor and disposed after the test. xUnit creates a
 * new instance of the class for each case, so no case meets connections left by another one.
 */
using System.Net;
using System.Net.Sockets;

namespace Ironveil.Tests;

/// <summary>Transports and helpers that the game still has but no longer uses for its own messages.</summary>
public class OlderTransportTests : EngineFixture
{
    readonly TcpListener listener = new(IPAddress.Loopback, 0);

    public OlderTransportTests() => listener.Start();

    /// <summary>
    /// The listener asks for port 0, so the system picks a free one. The real number is only known
    /// after Start, which the constructor calls.
    /// </summary>
    ushort Port => (ushort)((IPEndPoint)listener.LocalEndpoint).Port;

    /// <summary>A message with the single byte 7.</summary>
    static Packet PacketWithSeven(ushort message = 0)
    {
        var packet = new Packet { CommandID = message };
        packet.SetBufferForSending(0);
        packet.Write((byte)7);
        return packet;
    }

    static byte[] Read(Socket from, int size)
    {
        var bytes = new byte[size];
        // A single receive may return fewer bytes than were asked for, so ReadExactly repeats it
        // until the array is full. The timeout turns missing bytes into an exception instead of a
        // test that hangs. The stream doesn't own the socket, so the socket stays usable
        // afterwards.
        new NetworkStream(from) { ReadTimeout = 10000 }.ReadExactly(bytes);
        return bytes;
    }

    [Fact]
    public void A_web_session_sends_one_request_at_a_time_each_on_its_own_connection()
    {
        var net = new NetManager();
        var id = net.CreateSession(NetManager.eSessionType.WEB);
        // Nothing listens at this port.
        net.Connect(id, "127.0.0.1", 1);
        Assert.Equal(-1, net.SendPacket(id, PacketWithSeven()));

        net.Connect(id, "127.0.0.1", Port);
        // Connect was called once, but each round accepts a connection of its own. The session
        // therefore has to remember the address and connect again when the next request is sent.
        for (byte round = 1; round <= 2; round++)
        {
            Assert.NotNull(net._SendPacket(id, PacketWithSeven(round)));
            // The first request has no answer yet.
            Assert.Equal(-1, net.SendPacket(id, PacketWithSeven()));
            using var server = listener.AcceptSocket();
            // int32 size of the content, uint16 message, content.
            Assert.Equal([1, 0, 0, 0, round, 0, 7], Read(server, 7));
            server.Send([3, 0, 0, 0, 9, 0, 0xFF, round, 0]);
            Packet? answer = null;
            Assert.True(SpinWait.SpinUntil(() => net.RecvPacket(id, out answer), 10000));
            // The content is a text. This overload of Read ignores its argument and returns the bytes without the zero
            // at the end.
            Assert.Equal([0xFF, round], answer!.Read(""));
            // The server's socket is still open here and is only disposed at the end of the round,
            // so it is the session that ended the connection after the answer.
            Assert.False(net.IsConnected(id));
        }

        net.DestroySession(id);
    }

    [Fact]
    public void The_match_frames_work_over_a_stream_too()
    {
        var session = new ArnTCPNetwork2();
        session.Connect("127.0.0.1", Port);
        var packet = PacketWithSeven();
        // The same packet is sent twice. The number in the frame comes from the argument, not from
        // CommandID, which is 0 here.
        session.SendPacket(5, packet);
        session.SendPacket(6, packet);
        using var server = listener.AcceptSocket();
        // Two frames of nine bytes: uint16 size of the frame, uint16 message, four zeros, content.
        Assert.Equal([9, 0, 5, 0, 0, 0, 0, 0, 7, 9, 0, 6, 0, 0, 0, 0, 0, 7], Read(server, 18));
        session.Destroy();
    }

    [Fact]
    public void Arguments_are_written_by_their_exact_type_or_not_at_all()
    {
        GameNet.Instance.Initialize();
        GameNet.TCP!.CreateSession();
        GameNet.TCP.Connect("127.0.0.1", Port, NetContent.eServerType.LobbyServer);
        // A packet can't contain a character or null.
        Assert.False(NetUtil.OnSendPacket(1, [1, 'c']) || NetUtil.OnSendPacket(2, [null]));
        Assert.True(NetUtil.OnSendPacket(3, [(short)4, "a"]));
        // Nothing handles this message, so it is ignored.
        NetUtil.ProcessRecvPacket_Lobby(PacketWithSeven(3));
        using var server = listener.AcceptSocket();
        // The content has 4 bytes: two for the short and two for "a" with its zero. Without the
        // cast, the 4 would be boxed as an int and take four bytes itself.
        Assert.Equal([4, 0, 0, 0, 3, 0, 4, 0, 97, 0], Read(server, 10));
    }

    [Fact]
    public void A_packet_is_encrypted_with_the_session_key()
    {
        // The test vector for this key and a block of zeros.
        GameNet.Instance.ServerPublicKey = new byte[16];
        var packet = new Packet();
        packet.SetBufferForSending(0);
        // This writes only four bytes. Encryption fills them up with zeros to a block of 16, and
        // decryption doesn't remove the filling, so 16 bytes are expected at the end.
        packet.Write(0);
        GameNet.Instance.RijndaelEncryptPacket(packet);
        Assert.Equal("66E94BD4EF8A2C3B884CFA59CA342B2E", Convert.ToHexString(packet.StreamBuffer));

        packet.SetBufferForParsing(packet.StreamBuffer);
        GameNet.Instance.RijndaelDecryptPacket(packet);
        Assert.Equal(new byte[16], packet.BufferRead!.Data.ToArray());
    }

    [Fact]
    public void The_registry_keeps_the_first_object_even_without_the_component()
    {
        var bare = SceneObject.Create("Bare");
        var lit = SceneObject.Create("Lit").Add<Light>();
        // The tuple is evaluated from left to right. The bare object gets null because it has no
        // Light, yet it takes the place, so the second object gets null although it has one. Only
        // after Remove does the same call succeed.
        Assert.Equal((null, null), (ScriptMgr.instance.Add<Light>(bare), ScriptMgr.instance.Add<Light>(lit.Owner)));
        ScriptMgr.instance.Remove<Light>();
        Assert.Same(lit, ScriptMgr.instance.Add<Light>(lit.Owner));
    }

    [Fact]
    public void A_task_reports_its_end()
    {
        using var gate = new ManualResetEventSlim();
        // The function blocks until the gate is set. Otherwise it could end before isRunning is
        // checked.
        var task = new ThreadTask(given => ((ManualResetEventSlim)given!).Wait(), ThreadPriority.Highest, gate);
        Assert.True(task.isRunning);
        gate.Set();
        Assert.True(SpinWait.SpinUntil(() => !task.isRunning, 10000));
    }

    [Fact]
    public void The_machine_has_an_address() =>
        Assert.Equal(AddressFamily.InterNetwork,
            IPAddress.Parse(Network_Title.Client_IP(Network_Title.ADDRESSFAM.IPv4)).AddressFamily);

    [Theory]
    [InlineData(nameof(Network_Title.quit_callback), false, false, 0)]
    [InlineData(nameof(Network_Title.quit_callback), true, true, 0)]
    [InlineData(nameof(Network_Title.callback), false, false, 0)]
    [InlineData(nameof(Network_Title.callback), true, true, 1)]
    [InlineData(nameof(ArnTCPNetwork.ExitGame), false, true, 0)]
    public void Message_box_callbacks_quit_and_open_the_store(string answer, bool isOK, bool quits, int storePages)
    {
        TextUI.ButtonCallback[] answers = [Network_Title.quit_callback, Network_Title.callback,
            new ArnTCPNetwork().ExitGame];
        // Attributes can only hold constants, so a case names its callback, and the delegate is
        // found by its method name. Single throws if a name matches none or several.
        answers.Single(a => a.Method.Name == answer)(isOK);
        Assert.Equal(quits, App.IsQuitting);
        // With a count of 0 the expected sequence is empty, so this also checks that no page was
        // opened.
        Assert.Equal(Enumerable.Repeat(Settings.Get("StorePage"), storePages), Host.OpenedAddresses);
    }

    public override void Dispose()
    {
        listener.Dispose();
        base.Dispose();
        GC.SuppressFinalize(this);
    }
}
