using System.Globalization;

namespace Ironveil.Game;

/// <summary>
/// Starts the game in a window. The development tools start it the same way and also control the host.
/// </summary>
public static class Launcher
{
    public static string LogFolder => Path.Combine(App.DataFolder, "logs");

    /// <param name="reportNoWindow">
    /// Called with the reason if the window can't be opened. Then the process ends.
    /// </param>
    public static int Run(int width, int height, Action<WindowHost>? prepare = null,
        Action<string>? reportNoWindow = null)
    {
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
        if (!WindowHost.HasDisplay)
        {
            Console.Error.WriteLine("There is no display to open a window on.");
            return 1;
        }

        _ = new LogFile(LogFolder, "game");

        // Start the server while the window opens.
        LocalServerStarter.EnsureRunning();
        AppInitializer.EnsureServerIsRunning = LocalServerStarter.EnsureRunning;
        AppInitializer.FindServerFault = LocalServerStarter.FindFault;
        ClientSetup.Prepare();
        var host = new WindowHost("Ironveil", width, height, reportNoWindow);
        prepare?.Invoke(host);
        Scenes.LoadAsync("Title").AllowActivation = true;
        host.Run();
        return 0;
    }
}
