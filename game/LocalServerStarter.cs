using System.ComponentModel;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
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

    static readonly TimeSpan StartTimeout = TimeSpan.FromSeconds(30);

    /// <summary>
    /// A server on this machine accepts connections at once, but Windows takes two seconds to report a closed port.
    /// </summary>
    static readonly TimeSpan ConnectTimeout = TimeSpan.FromSeconds(0.3);

    static readonly TimeSpan ConnectInterval = TimeSpan.FromSeconds(0.02);

    static Task starting = Task.CompletedTask;
    static Process? server;

    /// <summary>
    /// Starts the server if needed. The task ends when the game can try to connect. Call this again before every login,
    /// because the server may have stopped.
    /// </summary>
    public static Task EnsureRunning()
    {
        if (starting.IsCompleted && Address is { } address)
            starting = Task.Run(() => StartIfNeeded(address));

        return starting;
    }

    static async Task StartIfNeeded(IPAddress address)
    {
        if (!IsRunning && IsDefault(address))
        {
            address = ChooseAddress(address, ServerOptions.FolderOf(address));
            Use(address);
        }

        if (await IsListening(address, Ports.Session))
            return;

        if (!IsRunning)
            Start();

        // Two games that start together start two servers. The first one to open the database will answer both games.
        var waitTime = Stopwatch.StartNew();
        while (server is { HasExited: false } or { ExitCode: (int)StoreFault.InUse }
            && waitTime.Elapsed < StartTimeout
            && !await IsListening(address, Ports.Session))
            await Task.Delay(ConnectInterval);
    }

    /// <summary>
    /// Another system user's server may already use the address. It would save this user's account in its own folder,
    /// so this user's server then gets an address that only this user has.
    /// </summary>
    /// <param name="folder">The folder of this user's server. It is locked while that server runs.</param>
    internal static IPAddress ChooseAddress(IPAddress address, string folder)
    {
        // Each start must get the same value, so string.GetHashCode doesn't fit.
        var hash = folder.Aggregate(0u, static (sum, letter) => sum * 31 + letter);
        // The server also uses the next address, and one in the upper half of the network.
        var ownAddress = new IPAddress([127, (byte)(1 + hash / 256 % 126), (byte)hash, 1]);
        var checkedAddress = Store.IsInUse(folder) ? ownAddress : address;
        return IsFree(checkedAddress) ? address : ownAddress;
    }

    static bool IsFree(IPAddress address)
    {
        try
        {
            using var listener = new TcpListener(address, Ports.Session);
            listener.Start();
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }

    /// <summary>macOS only has the first address of the loopback network.</summary>
    static bool IsDefault(IPAddress address) =>
        address.Equals(IPAddress.Loopback)
        && !OperatingSystem.IsMacOS()
        && Environment.GetEnvironmentVariable("KX_SessionServer") is null
        && Environment.GetEnvironmentVariable("KX_ManagerFile") is null;

    /// <summary>Changes the settings for this process and for the server that it starts.</summary>
    static void Use(IPAddress address)
    {
        if (address.Equals(IPAddress.Loopback))
            return;

        Environment.SetEnvironmentVariable("KX_ServerData", ServerOptions.FolderOf(IPAddress.Loopback));
        Environment.SetEnvironmentVariable("KX_SessionServer", address.ToString());
        Environment.SetEnvironmentVariable("KX_ManagerFile", $"http://{address}:{Ports.Manager}/ManagerFile.txt");
    }

    /// <summary>Finds the reason why the server isn't running. Returns null if there is no known problem.</summary>
    public static async Task<ServerFault?> FindFault()
    {
        if (Address is not { } address)
            return null;

        int[] ports = [Ports.Manager, Ports.Session, Ports.Lobby];
        var areListening = await Task.WhenAll(ports.Select(port => IsListening(address, port)));
        if (!areListening.Contains(false))
            return null;

        if (server is { HasExited: true } && StoreTexts.TryGetValue((StoreFault)server.ExitCode, out var text))
            return new ServerFault(text, Store.FileIn(ServerOptions.FolderOf(address)));

        // The server listens on all of its ports or on none. If only some answer, another program is using them.
        var usedPort = Array.IndexOf(areListening, true);
        return usedPort < 0 ? null : new ServerFault(TakenPortText, ports[usedPort]);
    }

    /// <summary>
    /// Stops the server if this process started it. Only the load test and the tools do this. The game leaves it
    /// running.
    /// </summary>
    public static void Stop()
    {
        server?.Kill();
        server?.WaitForExit();
    }

    static void Start()
    {
        var program = Path.Combine(AppContext.BaseDirectory,
            "Ironveil.Server" + (OperatingSystem.IsWindows() ? ".exe" : ""));
        try
        {
            // Redirect the output, so that the server doesn't keep the game's output open after the game has ended.
            server = Process.Start(new ProcessStartInfo(program)
            {
                CreateNoWindow = true,
                RedirectStandardInput = true,
                RedirectStandardOutput = true,
                RedirectStandardError = true,
            })!;
        }
        catch (Win32Exception e)
        {
            Log.Warning("can't start the local server: " + e.Message);
            return;
        }

        server.ErrorDataReceived += static (_, line) => Report(line.Data);
        server.BeginErrorReadLine();
        server.BeginOutputReadLine();
    }

    /// <summary>Whether the server that this process has started is still running.</summary>
    static bool IsRunning => server is { HasExited: false };

    /// <summary>The local server's address; null if the game uses a server that it can't start.</summary>
    static IPAddress? Address
    {
        get
        {
            if (Settings.Get("LocalServer") == "off")
                return null;

            var text = Settings.Get("SessionServer");
            if (text == "localhost")
                return IPAddress.Loopback;

            return IPAddress.TryParse(text, out var address) && IPAddress.IsLoopback(address) ? address : null;
        }
    }

    static async Task<bool> IsListening(IPAddress address, int port)
    {
        using var socket = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp);
        using var timeout = new CancellationTokenSource(ConnectTimeout);
        try
        {
            await socket.ConnectAsync(address, port, timeout.Token);
            return true;
        }
        catch (Exception e) when (e is SocketException or OperationCanceledException)
        {
            return false;
        }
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
