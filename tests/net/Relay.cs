using System.Net;
using System.Net.Sockets;

namespace Ironveil.Tests;

/// <summary>
/// Forwards everything between a client and a server until the server has sent a certain message. Then the connection
/// is closed or goes silent.
/// </summary>
sealed class Relay : IDisposable
{
    /// <summary>Used instead of a message: before the first one, or after none.</summary>
    public const int AtOnce = 0, Never = -1;

    readonly Socket listener = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
    readonly List<Socket> open = [];
    readonly IPEndPoint server;
    readonly int last;
    readonly bool breaksOff;

    public Relay(string address, string server, int port, int last, bool breaksOff)
    {
        this.server = IPEndPoint.Parse($"{server}:{port}");
        this.last = last;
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
        var isWhole = last != AtOnce && await Pass(target, client, packet => packet.CommandID != last);
        if (breaksOff || isWhole)
            client.Dispose();
    }

    /// <summary>Forwards messages until a certain one. Returns true if the connection was closed before.</summary>
    static async Task<bool> Pass(Socket from, Socket to, Func<Packet, bool> goesOn)
    {
        var frames = new QkxTCPProtocol();
        var buffer = new byte[65536];
        var size = 0;
        while (await from.ReceiveAsync(buffer.AsMemory(size)) is > 0 and var got)
        {
            size += got;
            while (frames.Decode(out var packet, buffer.AsSpan(0, size)) is > 0 and var frame)
            {
                await to.SendAsync(buffer.AsMemory(0, frame));
                size -= frame;
                buffer.AsSpan(frame, size).CopyTo(buffer);
                if (!goesOn(packet!))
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
