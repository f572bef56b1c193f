using System.Net;
using System.Net.Sockets;

namespace Ironveil.Tools;

/// <summary>A port of an emulated network that leads to one match server.</summary>
sealed class DatagramRelay : IDisposable
{
    readonly EmulatedNetwork network;
    readonly IPEndPoint server;
    readonly Socket front = new(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);

    /// <summary>
    /// For each address of a client, the socket that sends its datagrams. The server sees different addresses, too.
    /// </summary>
    readonly Dictionary<EndPoint, Socket> senders = [];
    readonly byte[] buffer = new byte[65536];

    public DatagramRelay(EmulatedNetwork network, IPEndPoint server)
    {
        this.network = network;
        this.server = server;
        front.Bind(new IPEndPoint(network.Address, 0));
    }

    public IPEndPoint Address => (IPEndPoint)front.LocalEndPoint!;

    public void Read()
    {
        while (front.Poll(0, SelectMode.SelectRead))
        {
            EndPoint client = new IPEndPoint(IPAddress.Any, 0);
            var datagram = buffer[..front.ReceiveFrom(buffer, ref client)];
            if (!senders.TryGetValue(client, out var sender))
                senders[client] = sender = Connect();

            network.Send(datagram, isToServer: true, () => Try(() => sender.Send(datagram)));
        }

        foreach (var (client, sender) in senders)
        {
            while (sender.Poll(0, SelectMode.SelectRead))
            {
                var size = 0;
                Try(() => size = sender.Receive(buffer));
                var datagram = buffer[..size];
                if (size > 0)
                    network.Send(datagram, isToServer: false, () => Try(() => front.SendTo(datagram, client)));
            }
        }
    }

    Socket Connect()
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        socket.Connect(server);
        return socket;
    }

    /// <summary>The system reports here that nobody listens at an address. Such datagrams are lost.</summary>
    static void Try(Action action)
    {
        try
        {
            action();
        }
        catch (SocketException)
        {
            // See above.
        }
    }

    public void Dispose()
    {
        front.Dispose();
        foreach (var sender in senders.Values)
            sender.Dispose();
    }
}
