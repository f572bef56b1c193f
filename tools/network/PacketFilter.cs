using System.Net.Sockets;
using System.Runtime.InteropServices;

namespace Ironveil.Tools;

/// <summary>Lets Linux drop everything that arrives for a socket, before it confirms the arrival.</summary>
public static class PacketFilter
{
    const int SocketLevel = 1;
    const int AttachFilter = 26;

    /// <summary>A program with one instruction: keep 0 bytes of the packet.</summary>
    static readonly nint Program = WriteProgram();

    /// <summary>Some systems only allow this for root.</summary>
    public static bool IsAllowed { get; } = Try();

    static nint WriteProgram()
    {
        const long keepNothing = 6;
        var program = Marshal.AllocHGlobal(sizeof(long));
        Marshal.WriteInt64(program, keepNothing);
        return program;
    }

    static bool Try()
    {
        if (!OperatingSystem.IsLinux())
            return true;

        using var socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        try
        {
            DropAll(socket);
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }

    public static void DropAll(Socket socket)
    {
        // The number of instructions, and a pointer to them.
        Span<long> filter = [1, Program];
        socket.SetRawSocketOption(SocketLevel, AttachFilter, MemoryMarshal.AsBytes(filter));
    }
}
