using System.Buffers.Binary;

namespace Ironveil.Client;

/// <summary>The frame format of session and lobby servers: int32 payload length, uint16 message id, payload.</summary>
public class QkxTCPProtocol : INetProtocol
{
    public const int PACKET_HEADERSIZE = 6;

    /// <summary>
    /// The maximum payload in bytes. A larger length means that this is not one of our servers, and must not make the
    /// buffer grow.
    /// </summary>
    public int MaxPayload { get; init; } = 4 << 20;

    public int Decode(out Packet? packet, ReadOnlySpan<byte> netbuffer)
    {
        packet = null;
        if (netbuffer.Length < PACKET_HEADERSIZE)
            return 0;

        var length = BinaryPrimitives.ReadInt32LittleEndian(netbuffer);
        if (length < 0 || length > MaxPayload)
            return -1;

        if (netbuffer.Length < length + PACKET_HEADERSIZE)
            return 0;

        packet = new Packet { CommandID = BinaryPrimitives.ReadUInt16LittleEndian(netbuffer[4..]) };
        packet.SetBufferForParsing(netbuffer.Slice(PACKET_HEADERSIZE, length));
        return length + PACKET_HEADERSIZE;
    }

    public int Encode(Packet packet, Span<byte> netbuffer)
    {
        var size = packet.DataSize;
        if (netbuffer.Length < size + PACKET_HEADERSIZE)
            return 0;

        BinaryPrimitives.WriteInt32LittleEndian(netbuffer, size);
        BinaryPrimitives.WriteUInt16LittleEndian(netbuffer[4..], packet.CommandID);
        packet.StreamBuffer[..size].CopyTo(netbuffer[PACKET_HEADERSIZE..]);
        return size + PACKET_HEADERSIZE;
    }
}
