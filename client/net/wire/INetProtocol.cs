namespace Ironveil.Client;

/// <summary>Turns packets into frames and cuts frames back out of received bytes.</summary>
public interface INetProtocol
{
    /// <summary>
    /// Cuts the first frame. Gives its length; 0 when the bytes do not hold a whole frame yet; -1 for a frame that can
    /// never be cut.
    /// </summary>
    int Decode(out Packet? packet, ReadOnlySpan<byte> netbuffer);

    /// <summary>Writes a frame and gives its length; 0, and nothing written, when it does not fit.</summary>
    int Encode(Packet packet, Span<byte> netbuffer);
}
