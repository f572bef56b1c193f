using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

namespace Ironveil.Client;

/// <summary>
/// Sends and receives datagrams of one server, with one message each. They are decoded on system threads and wait in
/// a queue for the main thread. Errors are not reported to the player, because a match detects by itself that the
/// server is silent.
/// </summary>
/// <typeparam name="T">The frame format.</typeparam>
public class UDPSession<T>(int recvBufferSize, int sendBufferSize) : ISession
    where T : INetProtocol, new()
{
    const int _MAX_MTU_SIZE = 1400;

    /// <summary>The message that answers a ping.</summary>
    const ushort latency_ACK = (ushort)IngameProtocol.NG_PLAY_LATENCY_ACK;

    /// <summary>When this many messages are waiting, further ones are dropped, as the network may also do.</summary>
    const int MaxWaiting = 16384;

    readonly T _protocol = new();
    readonly Lock _lockObject = new();
    readonly Queue<Packet> _recv_queue = new(256);
    readonly byte[] sendbuffer = new byte[sendBufferSize];
    readonly ExponentialMovingAverage rtt = new(10);
    readonly Stopwatch stopwatch = new();
    volatile Socket? _socket;
    SocketAddress? _serverEndPoint;
    int _latency;
    double startLatency;

    /// <summary>The average time in one direction, in milliseconds.</summary>
    public int latency
    {
        get
        {
            lock (_lockObject)
                return _latency;
        }
    }

    public virtual bool Initialize() => true;

    public virtual void Destroy()
    {
        Disconnect();
        lock (_lockObject)
            _recv_queue.Clear();
    }

    public virtual bool Connect(string ip, ushort port)
    {
        Disconnect();
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        try
        {
            if (!IPAddress.TryParse(ip, out var address) || address.AddressFamily != AddressFamily.InterNetwork)
                address = Dns.GetHostAddresses(ip, AddressFamily.InterNetwork)[0];

            _serverEndPoint = new IPEndPoint(address, port).Serialize();
            // On Windows, the firewall may ask the player about a socket that other machines could reach.
            var isLocal = IPAddress.IsLoopback(address);
            socket.Bind(new IPEndPoint(isLocal ? IPAddress.Loopback : IPAddress.Any, 0));
        }
        catch (Exception e) when (e is SocketException or IndexOutOfRangeException or ArgumentException)
        {
            socket.Dispose();
            return false;
        }

        _socket = socket;
        stopwatch.Restart();
        _ = Receive(socket);
        return true;
    }

    /// <summary>Messages that were already received can still be read.</summary>
    public virtual void Disconnect()
    {
        var socket = _socket;
        _socket = null;
        socket?.Dispose();
        stopwatch.Stop();
    }

    /// <summary>Always false, because datagrams are sent without a connection. The game doesn't ask.</summary>
    public virtual bool IsConnected() => _socket is { Connected: true };

    public virtual int SendPacket(Packet packet)
    {
        var size = _protocol.Encode(packet, sendbuffer);
        return size < 1 ? -1 : SendPacket(sendbuffer, size);
    }

    public int SendPacket(byte[] buffer, int size)
    {
        var socket = _socket;
        if (size > _MAX_MTU_SIZE || socket is null || _serverEndPoint is null)
            return -1;

        try
        {
            return socket.SendTo(buffer.AsSpan(0, size), SocketFlags.None, _serverEndPoint);
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            return -1;
        }
    }

    /// <summary>Sends a message whose answer is used to measure the latency.</summary>
    public int SendPing(Packet packet)
    {
        Volatile.Write(ref startLatency, stopwatch.Elapsed.TotalSeconds);
        return SendPacket(packet);
    }

    public virtual bool RecvPacket(out Packet? packet)
    {
        lock (_lockObject)
            return _recv_queue.TryDequeue(out packet);
    }

    async Task Receive(Socket socket)
    {
        var _netbuffer = new byte[recvBufferSize];
        var _remoteEndPoint = new SocketAddress(AddressFamily.InterNetwork);
        while (_socket == socket)
        {
            try
            {
                var size = await socket.ReceiveFromAsync(_netbuffer, SocketFlags.None, _remoteEndPoint)
                    .ConfigureAwait(false);
                var endLatency = stopwatch.Elapsed.TotalSeconds;
                if (size > 0 && _serverEndPoint is { } server && IsSame(_remoteEndPoint, server))
                    Extract(_netbuffer.AsSpan(0, size), endLatency);
            }
            catch (ObjectDisposedException)
            {
                return;
            }
            catch (SocketException)
            {
                // A server that is still starting may refuse the port at first.
                await Task.Delay(20).ConfigureAwait(false);
            }
        }
    }

    /// <summary>
    /// Compares the port and the IPv4 address. The other bytes differ between systems: macOS writes the length of the
    /// address into the first byte of received ones.
    /// </summary>
    internal static bool IsSame(SocketAddress one, SocketAddress other)
    {
        const int start = 2, end = 8;
        return one.Buffer.Span[start..end].SequenceEqual(other.Buffer.Span[start..end]);
    }

    void Extract(ReadOnlySpan<byte> datagram, double endLatency)
    {
        if (_protocol.Decode(out var packet, datagram) < 1)
            return;

        lock (_lockObject)
        {
            if (packet!.CommandID == latency_ACK)
            {
                rtt.Add(endLatency - Volatile.Read(ref startLatency));
                _latency = HalfInMilliseconds(rtt.Value);
            }

            if (_recv_queue.Count < MaxWaiting)
                _recv_queue.Enqueue(packet);
        }
    }

    /// <summary>The time in one direction, from a round trip in seconds.</summary>
    internal static int HalfInMilliseconds(double roundTrip) => (int)(Math.Round(roundTrip * 1000) * 0.5);
}
