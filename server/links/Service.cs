using System.Net;
using System.Net.Sockets;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// Listens on one address and keeps a client object for each connection. Everything but the sockets runs on the
/// server's loop.
/// </summary>
/// <typeparam name="TClient">What the server knows of the one at the other end.</typeparam>
public abstract class Service<TClient>(Loop loop) : IDisposable
    where TClient : class
{
    readonly Dictionary<Message, Action<TClient, Packet>> handlers = [];
    readonly HashSet<Message> missed = [];
    readonly HashSet<Link> links = [];
    Listener? listener;

    protected Loop Loop => loop;

    /// <summary>Open connections.</summary>
    public int LinkCount
    {
        get
        {
            lock (links)
                return links.Count;
        }
    }

    /// <summary>Says what happens when a client sends a message. Others are dropped, the first of a kind with a line in the log.</summary>
    public void On(Message message, Action<TClient, Packet> handler) => handlers.Add(message, handler);

    /// <summary>A connection stands: greets the client.</summary>
    protected abstract TClient Welcome(Link link);

    /// <summary>The connection is over.</summary>
    protected abstract void Leave(TClient client);

    /// <summary>Whether a client may send this message now.</summary>
    protected abstract bool MaySend(TClient client, Message message);

    public virtual void Start(IPAddress address, int port) => listener = new Listener(address, port, Serve);

    async Task Serve(Socket socket)
    {
        var link = new Link(socket, loop);
        lock (links)
            links.Add(link);

        TClient client = null!;
        await loop.Do(() => client = Welcome(link)).ConfigureAwait(false);
        try
        {
            // The next messages are read when these are done: nobody can heap up work here.
            while (await link.Receive().ConfigureAwait(false) is { Count: > 0 } packets)
                await loop.Do(() => Handle(link, client, packets)).ConfigureAwait(false);
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException or OperationCanceledException)
        {
            // Broken off, by either side.
        }

        await loop.Do(() => Leave(client)).ConfigureAwait(false);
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
                if (missed.Add(message))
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
