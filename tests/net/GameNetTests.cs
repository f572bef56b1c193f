/*
 * Checks the client's key exchange and its TCP channel against a real loopback socket. The
 * constructor initializes the shared GameNet instance and Dispose destroys it, so each test begins
 * with new keys and session numbers that start at 1. One test plays the server's side of the RSA
 * exchange, and the other follows a channel from having no session to having its session replaced.
 */
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;

namespace Ironveil.Tests;

/// <summary>The client's keys and its connections.</summary>
public class GameNetTests : EngineFixture
{
    readonly GameNet net;

    public GameNetTests()
    {
        net = GameNet.Instance;
        net.Initialize();
    }

    public override void Dispose()
    {
        net.Destroy();
        base.Dispose();
        GC.SuppressFinalize(this);
    }

    [Fact]
    public void Servers_can_encrypt_with_the_public_key()
    {
        using var server = RSA.Create();
        server.ImportRSAPublicKey(net.GetRSAPublicKey(), out var size);
        // The DER encoding of a 1024-bit key, in bytes.
        const int keySize = 140;
        // Header 3, modulus 3 + 129 with its leading zero, and exponent 2 + 3 make 140. An equal
        // size shows that the import left no bytes over.
        Assert.Equal((keySize, keySize), (size, net.PublicKey.Length));

        net.SetServerPublicKey(server.Encrypt([1, 2, 3], RSAEncryptionPadding.Pkcs1));
        Assert.Equal([1, 2, 3], net.ServerPublicKey);

        var old = net.PublicKey;
        net.Initialize();
        Assert.NotEqual(old, net.PublicKey);
    }

    [Fact]
    public void A_channel_sends_only_what_was_written_since_the_packet_was_taken()
    {
        using var listener = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        // Port 0 lets the system pick a free one, which Connect reads back below.
        listener.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        listener.Listen();

        var channel = GameNet.TCP!;
        // Without a session, nothing is sent.
        const int anyMessage = 700;
        channel.GetPacketForSend().Write(1);
        Assert.Equal(0, channel.SendPacket(anyMessage));
        Assert.Equal(1, channel.CreateSession());
        Assert.True(channel.Connect(" 127.0.0.1 ", (ushort)((IPEndPoint)listener.LocalEndPoint!).Port,
            NetContent.eServerType.GameServer));
        using var server = listener.Accept();

        const byte field = 9;
        channel.GetPacketForSend().Write("lost");
        // Taking the packet again discards "lost", so the frame is 6 bytes of header and 1 of
        // payload.
        channel.GetPacketForSend().Write(field);
        var expected = Payload.Frame(KX_EXITGAMESERVER_REQ, field);
        Assert.Equal(expected.Length, channel.SendPacket(KX_EXITGAMESERVER_REQ));
        var bytes = new byte[64];
        Assert.Equal(expected.Length, server.Receive(bytes));
        Assert.Equal(expected, bytes[..expected.Length]);

        // A new session replaces the old one, whose connection is closed.
        Assert.Equal(2, channel.CreateSession());
        // Receive returns 0 only once the peer has closed; until then it would block.
        Assert.Equal(0, server.Receive(bytes));
        Assert.False(channel.IsConnected());
    }
}
