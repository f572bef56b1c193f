namespace Ironveil.Client;

/// <summary>The frame format of the lobby server, for single requests.</summary>
public sealed class ArnWebProtocol : QkxTCPProtocol;

/// <summary>
/// Sends one request over a separate connection. A worker thread closes it after the answer has arrived. The game
/// doesn't create such a connection at the moment.
/// </summary>
public sealed class ArnWebNetwork() : TCPSession<ArnWebProtocol>(_RECV_BUFFER_SIZE, _SEND_BUFFER_SIZE)
{
    public enum eNetState
    {
        Ready = 0,
        Connected = 1,
        TransferComplete = 2,
        ReceiveWait = 3,
        ReceiveComplete = 4,
        End = 5,
        Connect_Error = 6,
        Transfer_Error = 7,
    }

    const int _RECV_BUFFER_SIZE = 2048;
    const int _SEND_BUFFER_SIZE = 8192;

    /// <summary>The time between two checks for the answer.</summary>
    const int PollMilliseconds = 500;

    readonly Lock _lockObject = new();
    readonly ManualResetEventSlim _manualEvent = new();
    volatile eNetState _state = eNetState.End;
    volatile bool _isAlive;
    string _ip = "";
    ushort _port;

    [Unused]
    public eNetState NetworkState => _state;

    public override bool Initialize()
    {
        _isAlive = true;
        new Thread(Work) { Name = "web session", IsBackground = true }.Start();
        return base.Initialize();
    }

    /// <summary>Only stores the address for the next request.</summary>
    public override bool Connect(string ip, ushort port)
    {
        _ip = ip;
        _port = port;
        return true;
    }

    /// <summary>Returns -1 while another request is in progress. A failed request counts as finished.</summary>
    public override int SendPacket(Packet packet)
    {
        lock (_lockObject)
        {
            if (_state < eNetState.End)
                return -1;

            _state = eNetState.Ready;
            if (!base.Connect(_ip, _port))
                return Fail(eNetState.Connect_Error);

            _state = eNetState.Connected;
            var sent = base.SendPacket(packet);
            if (sent < 0)
                return Fail(eNetState.Transfer_Error);

            _state = eNetState.TransferComplete;
            _manualEvent.Set();
            return sent;
        }
    }

    public override bool RecvPacket(out Packet? packet)
    {
        packet = null;
        return _state == eNetState.End && base.RecvPacket(out packet);
    }

    public override void Destroy()
    {
        base.Destroy();
        _isAlive = false;
        _manualEvent.Set();
    }

    int Fail(eNetState error)
    {
        _state = error;
        return -1;
    }

    void Work()
    {
        while (_isAlive)
        {
            _manualEvent.Wait();
            if (_isAlive && !CheckForAnswer())
                Thread.Sleep(PollMilliseconds);
        }
    }

    /// <summary>If the server closes the connection without an answer, the request ends too.</summary>
    bool CheckForAnswer()
    {
        lock (_lockObject)
        {
            _state = eNetState.ReceiveWait;
            if (!_IsRecv() && IsConnected())
                return false;

            _state = eNetState.ReceiveComplete;
            // Disconnect would also delete the answer.
            CloseSocket();
            _manualEvent.Reset();
            _state = eNetState.End;
            return true;
        }
    }
}
