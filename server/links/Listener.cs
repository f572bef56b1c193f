using System.Net;
using System.Net.Sockets;

namespace Ironveil.Server;

/// <summary>Accepts connections on a local address.</summary>
public sealed class Listener : IDisposable
{
    readonly Socket socket = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
    readonly Func<Socket, Task> serve;
    volatile bool isClosed;

    public Listener(IPAddress address, int port, Func<Socket, Task> serve)
    {
        // Players sign in with a name only, so the server must not be reachable from outside.
        if (!IPAddress.IsLoopback(address))
            throw new ArgumentException($"{address} is not a loopback address");

        this.serve = serve;
        try
        {
            socket.Bind(new IPEndPoint(address, port));
            socket.Listen(backlog: 512);
        }
        catch (SocketException e)
        {
            socket.Dispose();
            throw new SocketException((int)e.SocketErrorCode, $"{address}, port {port}: {e.Message}");
        }

        _ = Accept();
    }

    async Task Accept()
    {
        while (!isClosed)
        {
            try
            {
                _ = serve(await socket.AcceptAsync().ConfigureAwait(false));
            }
            catch (Exception e) when (e is SocketException or ObjectDisposedException)
            {
                // The connection was closed while being accepted, or there are too many. Try again with the next one.
                await Task.Delay(20).ConfigureAwait(false);
            }
        }
    }

    public void Dispose()
    {
        isClosed = true;
        socket.Dispose();
    }
}
