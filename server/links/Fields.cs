using System.Text;
using Ironveil.Client;

namespace Ironveil.Server;

static class Fields
{
    /// <summary>A text that takes exactly so many bytes, with zeros behind it. What is too long is cut.</summary>
    public static void WriteRun(this Packet packet, string text, int size)
    {
        var run = new byte[size];
        Encoding.UTF8.GetEncoder().Convert(text, run, flush: true, out _, out _, out _);
        packet.Write(run, 0, size);
    }

    /// <summary>So many fields of four bytes.</summary>
    public static void WriteInts(this Packet packet, params ReadOnlySpan<int> values)
    {
        foreach (var value in values)
            packet.Write(value);
    }

    /// <summary>uint8 kind and int32 number of the coloured letters of a name: nobody has any.</summary>
    public static void WriteNoRainbow(this Packet packet)
    {
        packet.Write((byte)0);
        packet.Write(0);
    }
}
