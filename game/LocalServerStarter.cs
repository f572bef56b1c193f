using System.Diagnostics;
using System.Net;
using System.Net.NetworkInformation;
using Ironveil.Server;

namespace Ironveil.Game;

/// <summary>
/// Starts the local server if the session server's address is this machine and nothing answers there. The server is a
/// separate program: it can go on serving other players after this one has left, and stops by itself.
/// </summary>
public static class LocalServerStarter
{
    const int TakenPortText = 4503;

    static readonly Dictionary<StoreFault, int> StoreTexts = new()
    {
        [StoreFault.Damaged] = 4504,
        [StoreFault.DiskFull] = 4505,
        [StoreFault.NotWritable] = 4506,
        [StoreFault.InUse] = 4507,
    };

    static readonly TimeSpan StartTimeout = TimeSpan.FromSeconds(10);

    static Process? server;
    static Stopwatch? waitTime;

    /// <summary>
    /// Starts the server if needed. Call it until it returns true, which means that the game can try to connect, and
    /// again before every login, because the server may have stopped.
    /// </summary>
    public static bool EnsureRunning()
    {
        if (Settings.Get("LocalServer") == "off" || Address is not { } address || IsListening(address, Ports.Session))
        {
            waitTime = null;
            return true;
        }

        if (waitTime is null)
        {
            waitTime = Stopwatch.StartNew();
            if (server is null or { HasExited: true })
                Start();
        }

        // Two games that start together start two servers. The first one to open the database will answer both games.
        var isStarting = server is { HasExited: false } or { ExitCode: (int)StoreFault.InUse };
        if (isStarting && waitTime.Elapsed < StartTimeout)
            return false;

        waitTime = null;
        return true;
    }

    /// <summary>The reason why the server isn't running, if known.</summary>
    public static ServerFault? FindFault()
    {
        if (Settings.Get("LocalServer") == "off" || Address is not { } address)
            return null;

        int[] ports = [Ports.Manager, Ports.Session, Ports.Lobby];
        var usedPorts = Array.FindAll(ports, port => IsListening(address, port));
        if (usedPorts.Length == ports.Length)
            return null;

        if (server is { HasExited: true } && StoreTexts.TryGetValue((StoreFault)server.ExitCode, out var text))
            return new ServerFault(text, Store.FileIn(ServerOptions.FolderOf(address)));

        // The server listens on all of its ports or on none. If only some answer, another program is using them.
        return usedPorts.Length > 0 ? new ServerFault(TakenPortText, usedPorts[0]) : null;
    }

    /// <summary>Stops the server if this process started it.</summary>
    public static void Stop()
    {
        server?.Kill();
        server?.WaitForExit();
    }

    static void Start()
    {
        var program = Path.Combine(AppContext.BaseDirectory,
            "Ironveil.Server" + (OperatingSystem.IsWindows() ? ".exe" : ""));
        if (!File.Exists(program))
        {
            Log.Warning("the local server's program is missing");
            return;
        }

        // Redirect the output, so that the server doesn't keep the game's output open after the game has ended.
        server = Process.Start(new ProcessStartInfo(program)
        {
            CreateNoWindow = true,
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        })!;
        server.ErrorDataReceived += static (_, line) => Report(line.Data);
        server.BeginErrorReadLine();
        server.BeginOutputReadLine();
    }

    /// <summary>The session server's address if it is an address of this machine, otherwise null.</summary>
    static IPAddress? Address => Settings.Get("SessionServer") switch
    {
        "localhost" => IPAddress.Loopback,
        var text when IPAddress.TryParse(text, out var address) && IPAddress.IsLoopback(address) => address,
        _ => null,
    };

    /// <summary>
    /// Checks the system's list of listeners instead of connecting, because Windows takes two seconds to refuse a
    /// connection.
    /// </summary>
    static bool IsListening(IPAddress address, int port)
    {
        IPAddress[] addresses = [address, IPAddress.Any, IPAddress.IPv6Any];
        var listeners = IPGlobalProperties.GetIPGlobalProperties().GetActiveTcpListeners();
        return Array.Exists(listeners, l => l.Port == port && addresses.Contains(l.Address));
    }

    static void Report(string? line)
    {
        if (string.IsNullOrEmpty(line))
            return;

        if (line.Contains($" {LogLevel.Error}: ", StringComparison.Ordinal)
            || line.StartsWith("Unhandled exception", StringComparison.Ordinal))
            Log.Error("local server: " + line.Trim());
        else
            Log.Warning("local server: " + line.Trim());
    }
}
