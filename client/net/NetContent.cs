using System.Runtime.CompilerServices;

namespace Ironveil.Client;

/// <summary>
/// A connection to one of the servers. <see cref="Send{T}(T, Action{Packet})"/> sends a message with its fields. The
/// same in steps: call <see cref="GetPacketForSend"/>, write the fields, and call <see cref="SendPacket(ushort)"/>.
/// </summary>
public sealed class NetContent(NetManager net, NetManager.eSessionType sessionType)
{
    public enum eServerType
    {
        Unknown = 0,
        LobbyServer = 1,
        GameServer = 2,
        SessionServer = 3,
        LoginServer = 4,
    }

    const int NoSession = -1;

    readonly NetManager _net = net;
    readonly NetManager.eSessionType _sessionType = sessionType;
    readonly Packet _sendPacket = new();

    /// <summary>The initial size of a packet in bytes.</summary>
    readonly int _packetSize = sessionType switch
    {
        NetManager.eSessionType.TCP => 2048,
        NetManager.eSessionType.UDP => 1024,
        _ => 0,
    };

    /// <summary>Whether a connection exists that was neither closed by the client nor reported as lost.</summary>
    bool isWanted;

    /// <summary>Requests to the lobby server. Messages of the match server have other meanings.</summary>
    public OpenRequests OpenRequests { get; } = new();

    public int SessionID { get; private set; } = NoSession;

    public eServerType ConnectedServerType { get; set; }

    /// <summary>Whether a request was sent or a connection made, and nothing has been received since.</summary>
    public bool AwaitsAnswer { get; private set; }

    /// <summary>Game time of the last received message, or of the first request after it.</summary>
    public double QuietSince { get; private set; }

    /// <summary>Creates a new session and closes the last one.</summary>
    public int CreateSession()
    {
        DestroySession();
        SessionID = _net.CreateSession(_sessionType);
        return SessionID;
    }

    internal void DestroySession()
    {
        isWanted = false;
        _net.DestroySession(SessionID);
        SessionID = NoSession;
    }

    public bool Connect(string ip, ushort port, eServerType serverType)
    {
        ConnectedServerType = eServerType.Unknown;
        AwaitsAnswer = isWanted = false;
        OpenRequests.Clear();
        if (SessionID == NoSession || !_net.Connect(SessionID, ip.Trim(), port))
            return false;

        ConnectedServerType = serverType;
        isWanted = true;
        ExpectAnswer();
        return true;
    }

    public bool Disconnect()
    {
        AwaitsAnswer = isWanted = false;
        OpenRequests.Clear();
        return SessionID != NoSession && _net.Disconnect(SessionID);
    }

    public bool IsConnected(bool showLog = false) => SessionID != NoSession && _net.IsConnected(SessionID);

    /// <summary>
    /// Handles all waiting messages. If the connection is lost, the player is told once, unless one of the messages
    /// gave the reason or changed the server.
    /// </summary>
    public void DrainAndWatch(Action<Packet> handle)
    {
        // Messages arrive on another thread. If the connection breaks only while they are handled here, the last ones
        // may still be unread, so the next call decides.
        var isGone = isWanted && !IsConnected();
        MessageHandlers.Drain(this, handle);
        if (!isGone || !isWanted || IsConnected())
            return;

        isWanted = false;
        SessionErrorChecker.PostNetworkError();
    }

    /// <summary>The reusable packet for sending, emptied.</summary>
    public Packet GetPacketForSend()
    {
        _sendPacket.Release();
        _sendPacket.Clear();
        _sendPacket.SetBufferForSending(_packetSize);
        return _sendPacket;
    }

    /// <summary>Sends the packet. Does nothing without a connection.</summary>
    public int SendPacket(ushort commandID) => Send(commandID, isPing: false);

    /// <summary>Sends the packet with a member of one of the message enumerations.</summary>
    public int SendPacket<T>(T message) where T : unmanaged, Enum => SendPacket(Unsafe.As<T, ushort>(ref message));

    /// <summary>Sends a message without fields.</summary>
    public int SendEmpty<T>(T message) where T : unmanaged, Enum
    {
        GetPacketForSend();
        return SendPacket(message);
    }

    /// <summary>Sends a message with fields.</summary>
    public int Send<T>(T message, Action<Packet> write) where T : unmanaged, Enum
    {
        write(GetPacketForSend());
        return SendPacket(message);
    }

    /// <summary>Sends a message and measures the time until its answer.</summary>
    public int SendPing(ushort commandID) => Send(commandID, isPing: true);

    public bool RecvPacket(out Packet? packet)
    {
        packet = null;
        if (SessionID == NoSession || !_net.RecvPacket(SessionID, out packet))
            return false;

        AwaitsAnswer = false;
        QuietSince = Clock.Now;
        if (_sessionType == NetManager.eSessionType.TCP)
            OpenRequests.Received(packet!.CommandID);

        return true;
    }

    public int Latency() => _net.Latency(SessionID);

    int Send(ushort commandID, bool isPing)
    {
        if (_sessionType == NetManager.eSessionType.UDP && (Tutorial.IsTutorial() || Util.IsTraining()))
            return LoopBack(commandID);

        // Unlike IsConnected, isConnected only says whether the latest attempt to connect to any server has succeeded.
        if (SessionID == NoSession || !_net.isConnected)
            return 0;

        ExpectAnswer();
        if (_sessionType == NetManager.eSessionType.TCP)
            OpenRequests.Sent(commandID);

        _sendPacket.CommandID = commandID;
        return isPing ? _net.SendPing(SessionID, _sendPacket) : _net.SendPacket(SessionID, _sendPacket);
    }

    /// <summary>
    /// Practice has no server, so the client's message is returned as its own answer before this method returns.
    /// </summary>
    int LoopBack(ushort commandID)
    {
        // Use another packet, because the handler may send while it is reading.
        var answer = new Packet { CommandID = (ushort)(commandID + MatchAnswer.Offset) };
        answer.SetBufferForParsing(_sendPacket.StreamBuffer);
        Network_Ingame.ReceiveInGameServer(answer);
        return 0;
    }

    void ExpectAnswer()
    {
        if (AwaitsAnswer)
            return;

        AwaitsAnswer = true;
        QuietSince = Clock.Now;
    }
}
