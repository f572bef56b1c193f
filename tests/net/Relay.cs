using System.Net;
using System.Net.Sockets;
using Ironveil.Client;

namespace Ironveil.Tests;

/// <summary>
/// Stands between a client and a server and passes everything on, until the server has sent a certain message: then
/// the connection breaks off or falls silent.
/// </summary>
sealed class Relay : IDisposable
{
    /// <summary>In place of a message: before the first one.</summary>
    public const int AtOnce = 0;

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

    static async Task PassRequests(Socket client, Socket target)
    {
        var buffer = new byte[4096];
        while (await client.ReceiveAsync(buffer.AsMemory()) is > 0 and var size)
            await target.SendAsync(buffer.AsMemory(0, size));

        target.Dispose();
    }

    async Task PassAnswers(Socket target, Socket client)
    {
        var frames = new QkxTCPProtocol();
        var buffer = new byte[65536];
        var size = 0;
        var isOver = last == AtOnce;
        while (!isOver && await target.ReceiveAsync(buffer.AsMemory(size)) is > 0 and var got)
        {
            size += got;
            while (!isOver && frames.Decode(out var packet, buffer.AsSpan(0, size)) is > 0 and var frame)
            {
                await client.SendAsync(buffer.AsMemory(0, frame));
                size -= frame;
                buffer.AsSpan(frame, size).CopyTo(buffer);
                isOver = packet!.CommandID == last;
            }
        }

        if (breaksOff || !isOver)
            client.Dispose();
    }

    public void Dispose()
    {
        listener.Dispose();
        lock (open)
            open.ForEach(s => s.Dispose());
    }
}
