using System.Buffers.Binary;

namespace Ironveil.Client;

/// <summary>
/// The frame format of the match server: int16 total length, uint16 message id, int32 zero, payload. In spite of its
/// name, the game uses it over UDP, with one frame per datagram.
/// </summary>
public class ArnTCPProtocol : INetProtocol
{
    public const int PACKET_HEADERSIZE = 8;

    public int Decode(out Packet? packet, ReadOnlySpan<byte> netbuffer)
    {
        packet = null;
        if (netbuffer.Length < PACKET_HEADERSIZE)
            return 0;

        var total = BinaryPrimitives.ReadInt16LittleEndian(netbuffer);
        if (total < PACKET_HEADERSIZE)
            return -1;

        if (netbuffer.Length < total)
            return 0;

        packet = new Packet { CommandID = BinaryPrimitives.ReadUInt16LittleEndian(netbuffer[2..]) };
        packet.SetBufferForParsing(netbuffer[PACKET_HEADERSIZE..total]);
        return total;
    }

    public int Encode(Packet packet, Span<byte> netbuffer)
    {
        var total = packet.DataSize + PACKET_HEADERSIZE;
        if (netbuffer.Length < total || total > short.MaxValue)
            return 0;

        BinaryPrimitives.WriteInt16LittleEndian(netbuffer, (short)total);
        BinaryPrimitives.WriteUInt16LittleEndian(netbuffer[2..], packet.CommandID);
        BinaryPrimitives.WriteInt32LittleEndian(netbuffer[4..], 0);
        packet.StreamBuffer[..packet.DataSize].CopyTo(netbuffer[PACKET_HEADERSIZE..]);
        return total;
    }
}
