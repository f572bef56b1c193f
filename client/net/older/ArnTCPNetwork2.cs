namespace Ironveil.Client;

/// <summary>The frame format of the match server, used over TCP.</summary>
public sealed class QkxTCPProtocol2 : ArnTCPProtocol;

/// <summary>A TCP connection to a match server. The game uses UDP instead.</summary>
[Unused]
public sealed class ArnTCPNetwork2() : TCPSession<QkxTCPProtocol2>(_RECV_BUFFER_SIZE, _SEND_BUFFER_SIZE)
{
    const int _RECV_BUFFER_SIZE = 9472;
    const int _SEND_BUFFER_SIZE = 9472;

    /// <summary>Sends a packet with this message number. It can be sent again afterwards.</summary>
    public int SendPacket(ushort packetID, Packet packet)
    {
        packet.CommandID = packetID;
        packet.CalculateWriteSize();
        return SendPacket(packet);
    }
}
