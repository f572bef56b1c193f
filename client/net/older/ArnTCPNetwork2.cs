namespace Ironveil.Client;

/// <summary>The frames of the match server, over a stream.</summary>
public sealed class QkxTCPProtocol2 : ArnTCPProtocol;

/// <summary>A connection to a match server over a stream. The game itself uses datagrams.</summary>
public sealed class ArnTCPNetwork2() : TCPSession<QkxTCPProtocol2>(_RECV_BUFFER_SIZE, _SEND_BUFFER_SIZE)
{
    const int _RECV_BUFFER_SIZE = 9472;
    const int _SEND_BUFFER_SIZE = 9472;

    /// <summary>The packet keeps what was written into it.</summary>
    public int SendPacket(ushort packetID, Packet packet)
    {
        packet.CommandID = packetID;
        packet.CalculateWriteSize();
        return SendPacket(packet);
    }
}
