using Ironveil.Server;

namespace Ironveil.Tools;

/// <summary>
/// The real client without a window, with its own server on the same clock. Both run as fast as they can.
/// </summary>
sealed class HeadlessGame : IDisposable
{
    const float Frame = 1 / 30f;

    readonly string folder = Directory.CreateTempSubdirectory("ironveil-headless").FullName;
    readonly ManualClock clock = new();
    readonly HeadlessClient client;

    public HeadlessGame()
    {
        Environment.SetEnvironmentVariable("KX_SessionServer", OwnAddress.First);
        Server = new LocalServer(ServerOptions.FromSettings() with { Clock = clock, Folder = folder });
        client = new HeadlessClient(OwnAddress.First, folder);
    }

    public LocalServer Server { get; }

    /// <summary>Runs one line of a script for `./drive`.</summary>
    public void Play(string line)
    {
        for (client.Begin(line); !client.IsIdle; client.Step(Frame))
            RunServer();
    }

    /// <summary>Runs the server until the client has all answers, so that results don't depend on the machine.</summary>
    void RunServer()
    {
        Loopback.GoRound();
        Server.Loop.Do(() => clock.Added += TimeSpan.FromSeconds(Frame)).Wait();
        // Timers that are due run after that turn and before this one.
        Server.Loop.Do(() => { }).Wait();
        Loopback.GoRound();
        // Files are loaded in real time.
        if (!InGameSend.ReadyToSend)
            Thread.Sleep(1);
    }

    public void Dispose()
    {
        client.Close();
        Server.Dispose();
        Directory.Delete(folder, recursive: true);
    }
}
