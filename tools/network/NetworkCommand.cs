using System.Globalization;
using Ironveil.Game;

namespace Ironveil.Tools;

/// <summary>
/// An emulated network that is controlled by commands: in scripts, or by hand for a game in another terminal.
/// </summary>
static class NetworkCommand
{
    /// <summary>Starts the local server if needed, and opens a network that leads to it.</summary>
    /// <param name="client">The number of the client that uses it, counted from 0.</param>
    public static EmulatedNetwork Open(int client)
    {
        LocalServerStarter.EnsureRunning().Wait();
        return new EmulatedNetwork(
            OwnAddress.OfNetwork(client), Settings.Get("SessionServer"), Settings.Get("AddressKey"));
    }

    /// <summary>The settings with which a client uses a network.</summary>
    public static Dictionary<string, string> SettingsFor(EmulatedNetwork network) => new()
    {
        ["KX_SessionServer"] = $"{network.Address}",
        ["KX_ManagerFile"] = $"http://{network.Address}:{Ports.Manager}/ManagerFile.txt",
    };

    /// <summary>
    /// Changes a network. The words are the round trip in milliseconds and the packet loss in percent, or down, up,
    /// drop, or lose and a message. Returns null, or what is wrong with them.
    /// </summary>
    public static string? Apply(EmulatedNetwork network, string[] words)
    {
        switch (words)
        {
            case ["down"]:
                network.IsDown = true;
                return null;
            case ["up"]:
                network.IsDown = false;
                return null;
            case ["drop"]:
                network.DropConnections();
                return null;
            case ["lose", var name] when Enum.TryParse<IngameProtocol>(name, out var message):
                network.Disturb(Mishap.Lost, message);
                return null;
            case [var roundTrip, var loss] when Read(roundTrip) is { } milliseconds && Read(loss) is { } percent:
                network.RoundTrip = milliseconds / 1000;
                network.LostShare = percent / 100;
                return null;
            default:
                return "this is neither a round trip and a loss, nor down, up, drop or lose MESSAGE";
        }
    }

    static double? Read(string number) =>
        double.TryParse(number, CultureInfo.InvariantCulture, out var value) ? value : null;

    /// <summary>Opens a network and reads commands until the input ends.</summary>
    public static int Run(string[] args)
    {
        using var network = Open(client: 0);
        if (Apply(network, args) is { } error)
        {
            Console.Error.WriteLine(error);
            return 2;
        }

        Console.WriteLine("Start the game in another terminal:");
        Console.WriteLine(string.Join(' ', SettingsFor(network).Select(s => $"{s.Key}={s.Value}")) + " ./play");
        Console.WriteLine("Then change the network here: 300 5, down, up, drop, or lose NG_TIMER_ACK. Ctrl+D ends it.");
        while (Console.ReadLine() is { } line)
        {
            if (Apply(network, line.Split(' ', StringSplitOptions.RemoveEmptyEntries)) is { } problem)
                Console.WriteLine(problem);
        }

        return 0;
    }
}
