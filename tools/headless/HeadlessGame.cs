using System.Collections;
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
    readonly HeadlessHost host;
    readonly PlayerCommands commands;

    public HeadlessGame()
    {
        var address = OwnAddress.First;
        Environment.SetEnvironmentVariable("KX_Data", folder);
        Environment.SetEnvironmentVariable("KX_SessionServer", address);
        Environment.SetEnvironmentVariable("KX_ManagerFile", $"http://{address}:{Ports.Manager}/ManagerFile.txt");
        Server = new LocalServer(ServerOptions.FromSettings() with { Clock = clock, Folder = folder });
        ClientSetup.Prepare();
        host = new HeadlessHost();
        commands = new PlayerCommands(host);
        Preferences.Set(LoginUI.ServiceCheck, "TRUE");
        Scenes.LoadAsync("Title").AllowActivation = true;
    }

    public LocalServer Server { get; }

    /// <summary>Runs one line of a script for `./drive`.</summary>
    public void Play(string line)
    {
        for (var running = new Stack<IEnumerator>([commands.Start(line)]); DrivenGame.Advance(running);)
        {
            Server.Loop.Do(() => clock.Added += TimeSpan.FromSeconds(Frame)).Wait();
            // Give the network some real time.
            Thread.Sleep(1);
            host.Step(Frame);
        }
    }

    public void Dispose()
    {
        GameNet.Instance.Destroy();
        Server.Dispose();
        Directory.Delete(folder, recursive: true);
    }
}
