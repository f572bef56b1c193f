using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Ironveil.Client;

namespace Ironveil.Game;

/// <summary>
/// Starts the local server when nothing answers at the session server's address and that address is this machine. It
/// is a program of its own, so that it serves other players here when this one has left, and ends by itself.
/// </summary>
public static class LocalServerStarter
{
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(10);

    static Process? server;
    static Stopwatch? waiting;

    /// <summary>
    /// Whether the game can connect, or find out that it can't. To be asked until it is so, and again before every new
    /// login: a server that has ended meanwhile is started anew.
    /// </summary>
    public static bool IsReady()
    {
        if (Settings.Get("LocalServer") == "off" || Address is not { } address || Answers(address, Ports.Session))
        {
            waiting = null;
            return true;
        }

        if (waiting is null)
        {
            waiting = Stopwatch.StartNew();
            if (server is null or { HasExited: true })
                Start();
        }

        if (server is { HasExited: false } && waiting.Elapsed < Patience)
            return false;

        waiting = null;
        return true;
    }

    /// <summary>The server listens on all its ports or on none: where only some answer, they are another program's.</summary>
    public static int? FindTakenPort()
    {
        if (Settings.Get("LocalServer") == "off" || Address is not { } address)
            return null;

        int[] ports = [Ports.Manager, Ports.Session, Ports.Lobby];
        var taken = Array.FindAll(ports, port => Answers(address, port));
        return taken.Length > 0 && taken.Length < ports.Length ? taken[0] : null;
    }

    /// <summary>Ends the server, if this process has started it.</summary>
    public static void Stop()
    {
        server?.Kill();
        server?.WaitForExit();
    }

    static void Start()
    {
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

    /// <summary>The session server's address, if it is one of this machine only.</summary>
    static IPAddress? Address => Settings.Get("SessionServer") switch
    {
        "localhost" => IPAddress.Loopback,
        var text when IPAddress.TryParse(text, out var address) && IPAddress.IsLoopback(address) => address,
        _ => null,
    };

    static bool Answers(IPAddress address, int port)
    {
        using var probe = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp);
        try
        {
            probe.Connect(address, port);
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }

    static void Report(string? line)
    {
        if (string.IsNullOrEmpty(line))
            return;

        if (line.Contains($" {LogLevel.Error}: ", StringComparison.Ordinal) || line.StartsWith("Unhandled exception", StringComparison.Ordinal))
            Log.Error("local server: " + line.Trim());
        else
            Log.Warning("local server: " + line.Trim());
    }
}
