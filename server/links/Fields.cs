using System.Text;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>Writes fields that many messages share.</summary>
static class Fields
{
    /// <summary>Writes a text with a fixed length in bytes, padded with zeros or cut off.</summary>
    public static void WriteFixedText(this Packet packet, string text, int size)
    {
        var run = new byte[size];
        Encoding.UTF8.GetEncoder().Convert(text, run, flush: true, out _, out _, out _);
        packet.Write(run, 0, size);
    }

    /// <summary>Writes zeros for fields that aren't used, of that many bytes together.</summary>
    public static void WriteZeros(this Packet packet, int size) => packet.Write(new byte[size], 0, size);

    /// <summary>Writes 32-bit fields.</summary>
    public static void WriteInts(this Packet packet, params ReadOnlySpan<int> values)
    {
        foreach (var value in values)
            packet.Write(value);
    }

    /// <summary>uint8 kind and int32 number of coloured letters in a name, which are always 0.</summary>
    public static void WriteNoLetterColours(this Packet packet)
    {
        packet.Write((byte)0);
        packet.Write(0);
    }
}
