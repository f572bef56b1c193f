using System.Net;
using System.Net.Sockets;

namespace Ironveil.Tests;

/// <summary>
/// Forwards everything between a client and a server until the server has sent a certain message. Then the connection
/// is closed or goes silent.
/// </summary>
sealed class Relay : IDisposable
{
    /// <summary>In place of the last message: the client receives nothing at all.</summary>
    public const int AtOnce = 0;

    /// <summary>In place of the last message: the client receives everything.</summary>
    public const int Never = -1;

    readonly Socket listener = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
    readonly List<Socket> open = [];
    readonly IPEndPoint server;
    readonly int lastMessage;
    readonly bool breaksOff;

    /// <param name="lastMessage">The number of the last message that the client receives.</param>
    /// <param name="breaksOff">Whether the connection is closed then. Otherwise it goes silent.</param>
    public Relay(string address, string server, int port, int lastMessage, bool breaksOff)
    {
        this.server = IPEndPoint.Parse($"{server}:{port}");
        this.lastMessage = lastMessage;
        this.breaksOff = breaksOff;
        listener.Bind(IPEndPoint.Parse($"{address}:{port}"));
        listener.Listen();
        _ = Accept();
    }

    async Task Accept()
    {
        while (true)
        {
            var client = Keep(await listener.AcceptAsync());
            var target = Keep(new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp));
            await target.ConnectAsync(server);
            _ = PassRequests(client, target);
            _ = PassAnswers(target, client);
        }
    }

    Socket Keep(Socket socket)
    {
        lock (open)
            open.Add(socket);

        return socket;
    }

    async Task PassRequests(Socket client, Socket target)
    {
        await Pass(client, target, _ => true);
        target.Dispose();
    }

    async Task PassAnswers(Socket target, Socket client)
    {
        var isClosedByServer = false;
        if (lastMessage != AtOnce)
            isClosedByServer = await Pass(target, client, packet => packet.CommandID != lastMessage);

        // After the last message, the client waits for an answer that never comes, unless the connection breaks off.
        if (breaksOff || isClosedByServer)
            client.Dispose();
    }

    /// <summary>Forwards messages up to a certain one. Returns true if the connection was closed first.</summary>
    static async Task<bool> Pass(Socket from, Socket to, Func<Packet, bool> continuesAfter)
    {
        var frames = new QkxTCPProtocol();
        var buffer = new byte[65536];
        var size = 0;
        while (await from.ReceiveAsync(buffer.AsMemory(size)) is > 0 and var received)
        {
            size += received;
            while (frames.Decode(out var packet, buffer.AsSpan(0, size)) is > 0 and var frame)
            {
                await to.SendAsync(buffer.AsMemory(0, frame));
                size -= frame;
                buffer.AsSpan(frame, size).CopyTo(buffer);
                if (!continuesAfter(packet!))
                    return false;
            }
        }

        return true;
    }

    public void Dispose()
    {
        listener.Dispose();
        lock (open)
            open.ForEach(s => s.Dispose());
    }
}
