using System.Net.Sockets;

namespace Ironveil.Client;

/// <summary>
/// Makes the system end a TCP connection when nothing arrives at the other side any more. Connections can die without
/// being closed, for example when a router restarts. Without a limit, Linux only notices it after a quarter of an hour,
/// and a side that sends nothing never does.
/// </summary>
public static class DeadConnection
{
    /// <summary>The time until a dead connection is ended. Shorter outages are survived.</summary>
    static readonly TimeSpan DefaultLimit = TimeSpan.FromSeconds(30);

    /// <summary>The number of probes without an answer that end an idle connection.</summary>
    const int ProbeCount = 4;

    static DeadConnection() => Host.Resetting += () => Limit = DefaultLimit;

    /// <summary>For new connections. Only tests change it.</summary>
    public static TimeSpan Limit { get; set; } = DefaultLimit;

    public static void Detect(Socket socket)
    {
        // While a connection is idle, the system sends probes. The first one is sent after a third of the time.
        var seconds = (int)Limit.TotalSeconds;
        var untilFirstProbe = Math.Max(1, seconds / 3);
        var betweenProbes = Math.Max(1, (seconds - untilFirstProbe) / ProbeCount);
        Try(() =>
        {
            socket.SetSocketOption(SocketOptionLevel.Socket, SocketOptionName.KeepAlive, true);
            socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveTime, untilFirstProbe);
            socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveInterval, betweenProbes);
            socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveRetryCount, ProbeCount);
        });

        // It sends none while sent data is unconfirmed. That has its own limit, which .NET has no name for.
        Try(() =>
        {
            var (option, value) = UnconfirmedDataLimit();
            socket.SetRawSocketOption((int)SocketOptionLevel.Tcp, option, BitConverter.GetBytes(value));
        });
    }

    /// <summary>The number of the system's option, and the limit in its unit.</summary>
    static (int Option, int Value) UnconfirmedDataLimit()
    {
        const int linuxUserTimeout = 18, macConnectionDropTime = 0x80, windowsMaxRetransmissionTime = 5;
        if (OperatingSystem.IsLinux())
            return (linuxUserTimeout, (int)Limit.TotalMilliseconds);

        return (OperatingSystem.IsMacOS() ? macConnectionDropTime : windowsMaxRetransmissionTime,
            (int)Limit.TotalSeconds);
    }

    static void Try(Action setOptions)
    {
        try
        {
            setOptions();
        }
        catch (SocketException e)
        {
            Log.Info($"this system can't limit how long a dead connection stays open: {e.Message}");
        }
    }
}
