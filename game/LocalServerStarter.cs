using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

namespace Ironveil.Game;

/// <summary>
/// Starts the local server when nothing answers at the session server's address and that address is this machine. It
/// is a program of its own, so that it serves other players here when this one has left, and ends by itself.
/// </summary>
static class LocalServerStarter
{
    const int SessionPort = 27930;
    const int PatienceMilliseconds = 10000;

    static Process? server;

    public static void Start()
    {
        if (Settings.Get("LocalServer") == "off" || Address is not { } address || Answers(address))
            return;

        var program = Path.Combine(AppContext.BaseDirectory, "Ironveil.Server" + (OperatingSystem.IsWindows() ? ".exe" : ""));
        if (!File.Exists(program))
        {
            Log.Warning("the local server is not beside the game");
            return;
        }

        // With pipes of its own the server does not keep the game's output open after the game has ended.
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

    /// <summary>Waits until a server that was started takes players in.</summary>
    public static void WaitUntilReady()
    {
        if (server is null)
            return;

        var start = Stopwatch.StartNew();
        while (!server.HasExited && start.ElapsedMilliseconds < PatienceMilliseconds && !Answers(Address!))
            Thread.Sleep(10);
    }

    /// <summary>The session server's address, if it is one of this machine only.</summary>
    static IPAddress? Address => Settings.Get("SessionServer") switch
    {
        "localhost" => IPAddress.Loopback,
        var text when IPAddress.TryParse(text, out var address) && IPAddress.IsLoopback(address) => address,
        _ => null,
    };

    static bool Answers(IPAddress address)
    {
        using var probe = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp);
        try
        {
            probe.Connect(address, SessionPort);
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }

    static void Report(string? line)
    {
        if (!string.IsNullOrEmpty(line))
            Log.Warning("local server: " + line.Trim());
    }
}
