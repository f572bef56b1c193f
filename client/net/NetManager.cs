/*
 * Keeps the network sessions in a table and passes each call to the session with the given number.
 * NetContent holds such a number: it gets one from CreateSession, connects, sends and receives
 * with it, and ends with DestroySession. An unknown number never throws but gives false, 0 or -1,
 * or does nothing. The table has no lock, so calls must not overlap on different threads.
 */
namespace Ironveil.Client;

/// <summary>All sessions by number.</summary>
public sealed class NetManager
{
    public enum eSessionType
    {
        TCP = 0,
        UDP = 1,
        WEB = 2,
        Count = 3,
    }

    readonly Dictionary<int, ISession> _sessions = [];
    /// <summary>
    /// Only counts up, so the number of a destroyed session doesn't come to mean a newer one.
    /// </summary>
    int _keyIndex;

    /// <summary>
    /// The result of the latest connection attempt of any session. No channel sends while it is false.
    /// </summary>
    public bool isConnected { get; private set; }

    /// <summary>Creates a session and returns its number, starting at 1, or -1 if it can't be used.</summary>
    public int CreateSession(eSessionType type)
    {
        ISession session = type switch
        {
            eSessionType.TCP => new ArnTCPNetwork(),
            eSessionType.UDP => new ArnUDPNetwork(),
            eSessionType.WEB => new ArnWebNetwork(),
            _ => throw new ArgumentOutOfRangeException(nameof(type)),
        };
        // A session that fails here is not stored and uses up no number: success, failure, success
        // gives 1, -1, 2.
        if (!session.Initialize())
            return -1;

        _sessions[++_keyIndex] = session;
        return _keyIndex;
    }

    public bool Connect(int sessionid, string ip, ushort port)
    {
        // An unknown number returns before isConnected is set, so the result of the previous
        // attempt stays.
        if (!_sessions.TryGetValue(sessionid, out var session))
            return false;

        isConnected = session.Connect(ip, port);
        return isConnected;
    }

    public bool Disconnect(int sessionid)
    {
        if (!_sessions.TryGetValue(sessionid, out var session))
            return false;

        // The session stays in the table, so the same number can connect again. isConnected
        // doesn't change either.
        session.Disconnect();
        return true;
    }

    public bool IsConnected(int sessionid) =>
        _sessions.TryGetValue(sessionid, out var session) && session.IsConnected();

    public int SendPacket(int sessionid, Packet packet) => Send(sessionid, packet, isPing: false);

    /// <summary>Sends a packet. Returns null for an unknown session, otherwise the packet, already released.</summary>
    [Unused]
    public Packet? _SendPacket(int sessionid, Packet packet)
    {
        // The result of sending is dropped, so a returned packet only shows that the number is
        // known.
        SendPacket(sessionid, packet);
        return _sessions.ContainsKey(sessionid) ? packet : null;
    }

    public int SendPing(int sessionid, Packet packet) => Send(sessionid, packet, isPing: true);

    public bool RecvPacket(int sessionid, out Packet? packet)
    {
        // An out parameter needs a value even when the lookup fails and the session is never
        // asked.
        packet = null;
        return _sessions.TryGetValue(sessionid, out var session) && session.RecvPacket(out packet);
    }

    public int Latency(int sessionid) => _sessions.TryGetValue(sessionid, out var session) ? session.latency : 0;

    public void DestroySession(int sessionid)
    {
        if (_sessions.Remove(sessionid, out var session))
            session.Destroy();
    }

    int Send(int sessionid, Packet packet, bool isPing)
    {
        if (!_sessions.TryGetValue(sessionid, out var session))
            return -1;

        // The size must be settled before the session encodes the packet, and the release must
        // wait until the session has returned.
        packet.CalculateWriteSize();
        var sent = isPing ? session.SendPing(packet) : session.SendPacket(packet);
        packet.Release();
        return sent;
    }
}
