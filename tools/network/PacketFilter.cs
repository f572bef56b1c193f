using System.Net.Sockets;
using System.Runtime.InteropServices;

namespace Ironveil.Tools;

/// <summary>Lets Linux drop everything that arrives for a socket, before it confirms the arrival.</summary>
static class PacketFilter
{
    const int SocketLevel = 1;
    const int AttachFilter = 26;

    /// <summary>A program with one instruction: keep 0 bytes of the packet.</summary>
    static readonly nint Program = Marshal.AllocHGlobal(sizeof(long));

    static PacketFilter() => Marshal.WriteInt64(Program, 6);

    public static void DropAll(Socket socket)
    {
        // The number of instructions, and a pointer to them.
        Span<long> filter = [1, Program];
        socket.SetRawSocketOption(SocketLevel, AttachFilter, MemoryMarshal.AsBytes(filter));
    }
}
