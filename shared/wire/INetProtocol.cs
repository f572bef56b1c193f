namespace Ironveil.Client;

/// <summary>Converts packets to frames, and extracts packets from received bytes.</summary>
public interface INetProtocol
{
    /// <summary>
    /// Extracts the first packet and returns the length of its frame. Returns 0 if the frame is not complete yet, and
    /// -1 if it is invalid.
    /// </summary>
    int Decode(out Packet? packet, ReadOnlySpan<byte> netbuffer);

    /// <summary>Writes a frame and returns its length. If it doesn't fit, writes nothing and returns 0.</summary>
    int Encode(Packet packet, Span<byte> netbuffer);
}
