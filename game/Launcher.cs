using System.Globalization;

namespace Ironveil.Game;

/// <summary>
/// Starts the game in a window. The development tools start it the same way and also control the host.
/// </summary>
public static class Launcher
{
    public static int Run(int width, int height, Action<WindowHost>? prepare = null)
    {
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
        if (!WindowHost.HasDisplay)
        {
            Console.Error.WriteLine("There is no display to open a window on.");
            return 1;
        }

        _ = new LogFile(Path.Combine(App.DataFolder, "logs"), "game");

        // Start the server while the window opens.
        LocalServerStarter.EnsureRunning();
        AppInitializer.EnsureServerIsRunning = LocalServerStarter.EnsureRunning;
        AppInitializer.FindServerFault = LocalServerStarter.FindFault;
        ClientSetup.Prepare();
        var host = new WindowHost("Ironveil", width, height);
        prepare?.Invoke(host);
        Scenes.LoadAsync("Title").AllowActivation = true;
        host.Run();
        return 0;
    }
}
