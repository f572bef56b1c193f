using System.Net;
using System.Net.Sockets;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// Listens on an address and creates a client object for each connection. Everything except the network access runs
/// on the server's loop.
/// </summary>
/// <typeparam name="TClient">The server's data about a client.</typeparam>
public abstract class Service<TClient>(Loop loop) : IDisposable
    where TClient : class
{
    readonly Dictionary<Message, Action<TClient, Packet>> handlers = [];
    readonly HashSet<Message> unhandled = [];
    readonly HashSet<Link> links = [];
    Listener? listener;

    protected Loop Loop => loop;

    /// <summary>The number of open connections.</summary>
    public int LinkCount
    {
        get
        {
            lock (links)
                return links.Count;
        }
    }

    /// <summary>
    /// Sets the handler of a message. Messages without a handler are dropped, and the first one of each kind is
    /// logged.
    /// </summary>
    public void On(Message message, Action<TClient, Packet> handler) => handlers.Add(message, handler);

    /// <summary>Called when a client has connected.</summary>
    protected abstract TClient OnConnected(Link link);

    /// <summary>Called when the connection has ended.</summary>
    protected abstract void OnDisconnected(TClient client);

    /// <summary>Whether a client may send this message now.</summary>
    protected abstract bool MaySend(TClient client, Message message);

    public virtual void Start(IPAddress address, int port) => listener = new Listener(address, port, Serve);

    async Task Serve(Socket socket)
    {
        var link = new Link(socket, loop);
        lock (links)
            links.Add(link);

        TClient client = null!;
        await loop.Do(() => client = OnConnected(link)).ConfigureAwait(false);
        try
        {
            // Read further messages only when these are done, so that no client can pile up work.
            while (await link.Receive().ConfigureAwait(false) is { Count: > 0 } packets)
                await loop.Do(() => Handle(link, client, packets)).ConfigureAwait(false);
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException or OperationCanceledException)
        {
            // The connection was lost or closed.
        }

        await loop.Do(() => OnDisconnected(client)).ConfigureAwait(false);
        await link.Flushed.ConfigureAwait(false);
        link.Dispose();
        lock (links)
            links.Remove(link);
    }

    void Handle(Link link, TClient client, List<Packet> packets)
    {
        foreach (var packet in packets.TakeWhile(_ => !link.IsClosed))
        {
            var message = new Message(packet.CommandID);
            if (!handlers.TryGetValue(message, out var handler))
            {
                if (unhandled.Add(message))
                    Log.Info($"{GetType().Name} has no handler for message {message.Number}");

                continue;
            }

            if (MaySend(client, message))
                loop.Turn(() => handler(client, packet), () => $"{GetType().Name}, message {message.Number}");
        }
    }

    public virtual void Dispose()
    {
        listener?.Dispose();
        lock (links)
        {
            foreach (var link in links)
                link.Dispose();
        }

        GC.SuppressFinalize(this);
    }
}
