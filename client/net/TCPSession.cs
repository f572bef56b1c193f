using System.Diagnostics;
using System.Net.Sockets;

namespace Ironveil.Client;

/// <summary>
/// A TCP connection. Data is received on system threads, and the main thread extracts the messages. Connecting and
/// sending run on the main thread and wait. Errors are reported to the <see cref="SessionErrorChecker"/>.
/// </summary>
/// <typeparam name="T">The frame format.</typeparam>
public class TCPSession<T>(int recvBufferSize, int sendBufferSize) : ISession
    where T : INetProtocol, new()
{
    /// <summary>The timeout for connecting. The system's own timeout would freeze the game for minutes.</summary>
    const int TimeoutMilliseconds = 5000;

    /// <summary>The message that answers a ping.</summary>
    const ushort latency_ACK = 48;

    /// <summary>With this many unread bytes, receiving pauses until the main thread has caught up.</summary>
    const int MaxUnread = 8 << 20;

    readonly T _protocol = new();
    readonly ByteQueue _recvbuffer = new(recvBufferSize);
    readonly byte[] sendbuffer = new byte[sendBufferSize];
    readonly Lock _lockObject = new();
    volatile Socket? _socket;
    int _latency;
    long startLatency;

    public string IP { get; private set; } = "";

    public ushort Port { get; private set; }

    /// <summary>The time between the last ping and its answer, in milliseconds.</summary>
    public int latency
    {
        get
        {
            lock (_lockObject)
                return _latency;
        }
    }

    public virtual bool Initialize() => true;

    public virtual void Destroy() => Disconnect();

    public virtual bool Connect(string ip, ushort port)
    {
        Disconnect();
        IP = ip;
        Port = port;

        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        try
        {
            if (!socket.ConnectAsync(ip, port).Wait(TimeoutMilliseconds))
                throw new SocketException((int)SocketError.TimedOut);

            socket.NoDelay = true;
            socket.SendTimeout = TimeoutMilliseconds;
            DeadConnection.Detect(socket);
        }
        catch (Exception e) when (e is AggregateException or SocketException or ArgumentException)
        {
            socket.Dispose();
            Log.Warning($"no connection to {ip}:{port}: {e.GetBaseException().Message}");
            SessionErrorChecker.PostNetworkError("- ErrorCode 02 -");
            return false;
        }

        lock (_lockObject)
        {
            _socket = socket;
        }

        _ = _BeginReceive(socket);
        return true;
    }

    public virtual void Disconnect()
    {
        Socket? socket;
        lock (_lockObject)
        {
            socket = _socket;
            _socket = null;
            // Messages that have already arrived must not continue what was given up, and their remaining bytes don't
            // belong to the next server.
            _recvbuffer.Clear();
        }

        Close(socket);
    }

    /// <summary>Ends the connection. What has already arrived can still be read.</summary>
    protected void CloseSocket() => Close(_socket);

    public virtual bool IsConnected() => _socket is { Connected: true };

    /// <summary>Whether there are unread bytes.</summary>
    public bool _IsRecv() => Unread() > 0;

    /// <summary>Callback for a message box about this connection.</summary>
    public void ExitGame(bool isOK) => App.Quit();

    /// <inheritdoc cref="ExitGame"/>
    [Unused]
    public void BackToTitle(bool isOK) => Core.instance.BackToTitle(isOK);

    public virtual int SendPacket(Packet packet)
    {
        var size = _protocol.Encode(packet, sendbuffer);
        return size < 1 ? -1 : SendPacket(sendbuffer, size);
    }

    /// <summary>
    /// Sends bytes unchanged and waits until the system has accepted them. Returns how many were sent: 0 without a
    /// connection, and -1 after an error.
    /// </summary>
    public int SendPacket(byte[] buffer, int size)
    {
        var socket = _socket;
        if (socket is null)
            return 0;

        if (!socket.Connected)
        {
            SessionErrorChecker.PostNetworkError("- ErrorCode 03 -");
            return 0;
        }

        try
        {
            return socket.Send(buffer, 0, size, SocketFlags.None);
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            SessionErrorChecker.PostNetworkError("- ErrorCode 04 -");
            return -1;
        }
    }

    public int SendPing(Packet packet)
    {
        startLatency = Stopwatch.GetTimestamp();
        return SendPacket(packet);
    }

    public virtual bool RecvPacket(out Packet? packet)
    {
        int size;
        lock (_lockObject)
        {
            size = _protocol.Decode(out packet, _recvbuffer.DequeueInfo());
            // A message that wraps around the end of the buffer is incomplete until the bytes are in one piece.
            if (size == 0 && _recvbuffer.dataSize > _recvbuffer.DequeueInfo().Length)
            {
                _recvbuffer.SwitchBuffer();
                size = _protocol.Decode(out packet, _recvbuffer.DequeueInfo());
            }

            if (size > 0)
            {
                _recvbuffer.DequeueComplete(size);
                if (packet!.CommandID == latency_ACK)
                    _latency = (int)Stopwatch.GetElapsedTime(startLatency).TotalMilliseconds;

                return true;
            }
        }

        // Keep the invalid frame: nothing after it can be decoded.
        if (size < 0)
            Close(_socket);

        return false;
    }

    async Task _BeginReceive(Socket socket)
    {
        var _netbuffer = new byte[recvBufferSize];
        try
        {
            while (true)
            {
                var size = await socket.ReceiveAsync(_netbuffer.AsMemory()).ConfigureAwait(false);
                // While a network error is displayed, nothing more is read. Its message box leads to the title, which
                // creates a new connection.
                if (SessionErrorChecker.isRecvError)
                    return;

                if (size < 1)
                {
                    // The server has closed the connection. Its last messages may contain the reason, so the code
                    // that reads them tells the player.
                    Close(socket);
                    return;
                }

                if (!_OnReceive(socket, _netbuffer.AsSpan(0, size), out var unread))
                    return;

                for (; unread > MaxUnread && socket.Connected; unread = Unread())
                    await Task.Delay(20).ConfigureAwait(false);
            }
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            Close(socket);
            // Closing the socket ourselves is not an error.
            var isBroken = e is SocketException { SocketErrorCode: not SocketError.OperationAborted };
            // Nothing may be reported after Disconnect, because the message would then end the next connection.
            lock (_lockObject)
            {
                if (isBroken && _socket == socket)
                    SessionErrorChecker.PostNetworkError();
            }
        }
    }

    /// <summary>Appends received bytes. Returns false if the session now uses another socket.</summary>
    bool _OnReceive(Socket socket, ReadOnlySpan<byte> bytes, out int unread)
    {
        lock (_lockObject)
        {
            unread = 0;
            if (_socket != socket)
                return false;

            _recvbuffer.Enqueue(bytes);
            unread = _recvbuffer.dataSize;
            return true;
        }
    }

    int Unread()
    {
        lock (_lockObject)
            return _recvbuffer.dataSize;
    }

    static void Close(Socket? socket)
    {
        if (socket is null)
            return;

        try
        {
            if (socket.Connected)
                socket.Shutdown(SocketShutdown.Both);
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            // The other side has already closed it.
        }

        socket.Dispose();
    }
}
