using System.Net;
using System.Net.Sockets;

namespace Ironveil.Tools;

/// <summary>
/// A network between one client and the servers, with delay, loss and outages. The client connects to this network's
/// address instead of the server's. Addresses of further servers in the messages are replaced, so that all of the
/// client's traffic stays in the network.
/// </summary>
public sealed class EmulatedNetwork : IDisposable
{
    /// <summary>How much longer a lost part of a stream takes, besides the round trip, in seconds.</summary>
    const double RetransmissionDelay = 0.2;

    /// <summary>How much later than the others a late datagram arrives, in seconds.</summary>
    const double Lateness = 0.7;

    readonly IPAddress address;
    readonly Func<double> time;
    readonly Random random;
    readonly Lock gate = new();
    readonly Dictionary<int, Socket> listeners = [];
    readonly List<StreamRelay> streams = [];
    readonly Dictionary<IPEndPoint, DatagramRelay> matchServers = [];
    readonly PriorityQueue<Action, (double Due, int Order)> datagrams = new();
    readonly List<(IngameProtocol Message, Mishap Mishap, Predicate<Packet>? Which)> mishaps = [];
    readonly ServerAddresses addresses;
    readonly double[] freeAt = new double[2];
    int datagramCount;
    bool hasDelivered;
    volatile bool isDisposed;

    /// <param name="address">The loopback address for the client.</param>
    /// <param name="server">The address of the session server.</param>
    /// <param name="addressKey">The passphrase with which the session server encrypts addresses.</param>
    /// <param name="time">A clock in seconds, such as the game's. Null uses real time.</param>
    /// <param name="runsByItself">Whether to run on an own thread. Otherwise, call <see cref="Deliver"/>.</param>
    public EmulatedNetwork(string address, string server, string addressKey, Func<double>? time = null, int seed = 1,
        bool runsByItself = true)
    {
        this.address = IPAddress.Parse(address);
        this.time = time ?? RealTime();
        random = new Random(seed);
        addresses = new ServerAddresses(this, IPAddress.Parse(server), addressKey);
        foreach (var port in new int[] { Ports.Manager, Ports.Session, Ports.Lobby })
        {
            var listener = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
            listener.Bind(new IPEndPoint(this.address, port));
            listener.Listen();
            listeners.Add(port, listener);
        }

        if (runsByItself)
            new Thread(Run) { IsBackground = true, Name = "emulated network" }.Start();
    }

    public IPAddress Address => address;

    /// <summary>The time to the server and back, in seconds.</summary>
    public double RoundTrip { get; set; }

    /// <summary>
    /// The maximum additional delay in one direction, in seconds. Datagrams overtake each other when this is longer
    /// than the time between them.
    /// </summary>
    public double Jitter { get; set; }

    /// <summary>The share of datagrams that are lost in each direction. Lost parts of streams are sent again.</summary>
    public double LostShare { get; set; }

    /// <summary>The share of datagrams that arrive twice.</summary>
    public double CopiedShare { get; set; }

    /// <summary>The throughput in each direction, in bytes per second.</summary>
    public double Throughput { get; set; } = double.PositiveInfinity;

    /// <summary>
    /// True during an outage. Datagrams are lost, and everything sent over TCP is delivered after the outage.
    /// </summary>
    public bool IsDown { get; set; }

    /// <summary>Where new connections end. Null lets them all continue.</summary>
    public BreakPoint? BreaksAt { get; set; }

    /// <summary>Whether datagrams that <see cref="Disturb"/> has chosen have not been sent yet.</summary>
    public bool HasMoreToDisturb
    {
        get
        {
            lock (gate)
                return mishaps.Count > 0;
        }
    }

    static Func<double> RealTime()
    {
        var clock = TimeProvider.System;
        var start = clock.GetTimestamp();
        return () => clock.GetElapsedTime(start).TotalSeconds;
    }

    /// <summary>
    /// Something happens to exactly one datagram: the next one with this message. The name of a message also says its
    /// direction.
    /// </summary>
    /// <param name="which">Selects one of several messages with the same name.</param>
    public void Disturb(Mishap mishap, IngameProtocol message, Predicate<Packet>? which = null)
    {
        lock (gate)
            mishaps.Add((message, mishap, which));
    }

    /// <summary>
    /// Nothing that is sent in the next seconds arrives before their end, as on weak Wi-Fi. Nothing is lost.
    /// </summary>
    public void Stall(double seconds)
    {
        lock (gate)
        {
            for (var direction = 0; direction < freeAt.Length; direction++)
                freeAt[direction] = Math.Max(freeAt[direction], time() + seconds);
        }
    }

    /// <summary>
    /// All open TCP connections die, but neither side is told, as after the restart of a router. On Linux, the
    /// system doesn't even confirm that data has arrived, so keep-alive probes fail too. New connections work.
    /// Some systems only allow this for root.
    /// </summary>
    public void DropConnections()
    {
        lock (gate)
            streams.ForEach(s => s.Die());
    }

    /// <summary>
    /// Delivers everything that is due. The network does this by itself about a thousand times a second. A test can
    /// also call it to be sure that everything sent so far was passed on. Returns whether there was anything.
    /// </summary>
    public bool Deliver()
    {
        lock (gate)
        {
            if (isDisposed)
                return false;

            hasDelivered = false;

            foreach (var (port, listener) in listeners)
                Accept(port, listener);

            foreach (var stream in streams)
                stream.Read();

            foreach (var server in matchServers.Values)
                server.Read();

            foreach (var stream in streams)
                stream.Deliver();

            while (datagrams.TryPeek(out _, out var next) && next.Due <= time())
            {
                datagrams.Dequeue()();
                hasDelivered = true;
            }

            streams.RemoveAll(s => s.IsClosed);
            return hasDelivered;
        }
    }

    void Run()
    {
        for (; !isDisposed; Thread.Sleep(1))
            Deliver();
    }

    void Accept(int port, Socket listener)
    {
        while (listener.Poll(0, SelectMode.SelectRead))
        {
            hasDelivered = true;
            // Without NoDelay, the system may keep small messages back for a while.
            var client = listener.Accept();
            client.NoDelay = true;
            var server = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
            try
            {
                server.Connect(addresses.Of(port), port);
                streams.Add(new StreamRelay(this, client, server, AnswersOf(port, server, client)));
            }
            catch (SocketException)
            {
                client.Dispose();
                server.Dispose();
            }
        }
    }

    /// <summary>The manager file is the only answer without messages.</summary>
    StreamDirection AnswersOf(int port, Socket server, Socket client) => port == Ports.Manager
        ? new StreamDirection(this, server, client, isToServer: false)
        : new MessageStream(this, server, client, addresses, BreaksAt is { } end && end.Port == port ? end : null);

    /// <summary>The address in this network that leads to a match server.</summary>
    public IPEndPoint AddressFor(IPEndPoint matchServer)
    {
        lock (gate)
        {
            if (!matchServers.TryGetValue(matchServer, out var relay))
                matchServers[matchServer] = relay = new DatagramRelay(this, matchServer);

            return relay.Address;
        }
    }

    /// <summary>Delivers a datagram later, or loses it.</summary>
    internal void Send(byte[] datagram, bool isToServer, Action deliver)
    {
        var mishap = TakeMishap(datagram);
        if (IsDown || mishap == Mishap.Lost || random.NextDouble() < LostShare)
            return;

        var delay = mishap == Mishap.Late ? Lateness : 0;
        var copies = mishap == Mishap.Copied || random.NextDouble() < CopiedShare ? 2 : 1;
        for (; copies > 0; copies--)
            datagrams.Enqueue(deliver, (ArrivalOf(datagram.Length, isToServer) + delay, datagramCount++));
    }

    /// <summary>What was planned for this datagram, if anything.</summary>
    Mishap? TakeMishap(byte[] datagram)
    {
        if (mishaps.Count == 0 || new ArnTCPProtocol().Decode(out var packet, datagram) < 1)
            return null;

        var index = mishaps.FindIndex(
            m => (ushort)m.Message == packet!.CommandID && m.Which?.Invoke(packet) != false);
        if (index < 0)
            return null;

        var mishap = mishaps[index].Mishap;
        mishaps.RemoveAt(index);
        return mishap;
    }

    /// <summary>When a part of a stream arrives.</summary>
    internal double ArrivalInStream(int size, bool isToServer)
    {
        var arrival = ArrivalOf(size, isToServer);
        while (random.NextDouble() < LostShare)
            arrival += RoundTrip + RetransmissionDelay;

        return arrival;
    }

    /// <summary>Whether a part of a stream can be passed on now.</summary>
    internal bool HasArrived(double arrival)
    {
        var isDue = !IsDown && arrival <= time();
        hasDelivered |= isDue;
        return isDue;
    }

    double ArrivalOf(int size, bool isToServer)
    {
        // Each direction sends one thing after another.
        ref var free = ref freeAt[isToServer ? 1 : 0];
        free = Math.Max(free, time()) + size / Throughput;
        return free + RoundTrip / 2 + Jitter * random.NextDouble();
    }

    public void Dispose()
    {
        lock (gate)
        {
            isDisposed = true;
            foreach (var listener in listeners.Values)
                listener.Dispose();

            streams.ForEach(s => s.Close());
            foreach (var server in matchServers.Values)
                server.Dispose();
        }
    }
}
