/*
 * Starts the tool that the first argument names and hands it the remaining arguments; its result
 * becomes the exit code. An unknown or missing name lists the keys of Tools and gives 2.
 */
using System.Globalization;

namespace Ironveil.Tools;

/// <summary>The development tools. Each command below is a class with a Run method.</summary>
static class Program
{
    static readonly Dictionary<string, Func<string[], int>> Tools = new()
    {
        ["drive"] = Drive.Run,
        ["player"] = DrivenGame.Run,
        ["network"] = NetworkCommand.Run,
        ["bench"] = Bench.Run,
        ["simulate"] = SimulatedMatches.Run,
        ["snapshot"] = Snapshot.Run,
        ["pictures"] = Pictures.Run,
        ["posters"] = Posters.Run,
        ["places"] = Places.Run,
        ["portrait"] = Portrait.Run,
        ["shoppictures"] = ShopPictures.Run,
        ["firstperson"] = FirstPersonPictures.Run,
        ["sounds"] = Sounds.Run,
    };

    static int Main(string[] args)
    {
        // Set before a tool runs, for this thread and new ones, so that numbers are read and
        // written as 1.5 whatever the system's language.
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
        if (args.Length > 0 && Tools.TryGetValue(args[0], out var run))
            return run(args[1..]);

        Console.Error.WriteLine("tools: " + string.Join(", ", Tools.Keys));
        return 2;
    }
}
