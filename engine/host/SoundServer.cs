using System.Net.Sockets;

namespace Ironveil.Engine;

/// <summary>
/// The program that plays sound on Linux desktops, PulseAudio or PipeWire. The sound library doesn't notice when it
/// stops.
/// </summary>
static class SoundServer
{
    static string Folder =>
        Path.Combine(Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR") ?? "/run/user/0", "pulse");

    public static bool AcceptsConnections()
    {
        if (!OperatingSystem.IsLinux())
            return false;

        using var socket = new Socket(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
        try
        {
            socket.Connect(new UnixDomainSocketEndPoint(Path.Combine(Folder, "native")));
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }

    /// <summary>
    /// The folder of its process in /proc, which exists until the process ends. Null if it is unknown.
    /// </summary>
    public static string? FindProcess()
    {
        try
        {
            // The server keeps the file locked.
            using var file = new FileStream(Path.Combine(Folder, "pid"), FileMode.Open, FileAccess.Read,
                FileShare.ReadWrite);
            using var reader = new StreamReader(file);
            return "/proc/" + reader.ReadToEnd().Trim();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }
}
