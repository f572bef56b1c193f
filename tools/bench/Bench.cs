namespace Ironveil.Tools;

/// <summary>
/// Prints a line a figure: name, value, unit and limit, and fails when one is over its limit. Where it can, a figure is
/// the ratio between two ways of doing the same work in one run, since machines are noisy.
/// </summary>
static partial class Bench
{
    /// <summary>All benches by name; each one stands in a file of its own.</summary>
    static readonly Dictionary<string, Action> All = new()
    {
        ["start"] = Start,
        ["hooks"] = Hooks,
        ["screens"] = () =>
        {
            Openings();
            Screens();
        },
        ["display"] = Display,
        ["scene"] = Scene,
        ["flushing"] = Flushing,
        ["maps"] = Maps,
        ["lands"] = Lands,
        ["resolution"] = Resolution,
        ["memory"] = Memory,
        ["smoke"] = Smoke,
        ["templates"] = Templates,
        ["tables"] = Tables,
        ["rays"] = Rays,
        ["shots"] = Shots,
        ["animators"] = Figures,
        ["dressing"] = Dressing,
        ["effects"] = Effects,
        ["match"] = Match,
        ["landMatch"] = () => Match("landMatch", eSceneType.survivor_shanghai, 1.5),
        ["packet"] = Packets,
        ["rooms"] = Rooms,
        ["inventory"] = Inventory,
        ["mail"] = Mailbox,
        ["chat"] = Chat,
        ["ranking"] = Ranking,
        ["login"] = Login,
        ["logins"] = Logins,
        ["bots"] = Bots,
        ["shop"] = ShopTabs,
        ["soldiers"] = Soldiers,
        ["newcomer"] = () =>
        {
            Newcomers();
            Survivors();
        },
        ["save"] = Save,
        ["damage"] = Damage,
    };

    /// <summary>A figure is over its limit, or could not be measured.</summary>
    static bool hasFailed;

    /// <summary>Each bench runs in a process of its own: what one leaves behind would disturb the next.</summary>
    public static int Run(string[] args)
    {
        if (args.FirstOrDefault(name => !All.ContainsKey(name)) is { } unknown)
        {
            Console.Error.WriteLine($"there is no bench {unknown}, only: {string.Join(", ", All.Keys)}");
            return 2;
        }

        if (args.Length == 1 && All.TryGetValue(args[0], out var measure))
        {
            measure();
            return hasFailed ? 1 : 0;
        }

        foreach (var name in All.Keys)
        {
            if (args.Length > 0 && !args.Contains(name))
                continue;

            using var alone = System.Diagnostics.Process.Start(Environment.ProcessPath!, ["bench", name]);
            alone.WaitForExit();
            hasFailed |= alone.ExitCode != 0;
        }

        return hasFailed ? 1 : 0;
    }

    static void Print(string name, double value, string unit, double limit)
    {
        var isOver = double.IsNaN(value) || value > limit;
        hasFailed |= isOver;
        Console.WriteLine($"{name} {value:0.###} {unit} {limit:0.###}{(isOver ? "  OVER" : "")}");
    }

    /// <summary>For a figure whose limit is the least that it may be.</summary>
    static void PrintLeast(string name, double value, string unit, double least)
    {
        var isUnder = !(value >= least);
        hasFailed |= isUnder;
        Console.WriteLine($"{name} {value:0.###} {unit} {least:0.###}{(isUnder ? "  UNDER" : "")}");
    }

    /// <summary>A figure that tells more of the machine than of the game has no limit.</summary>
    static void Print(string name, double value, string unit) => Console.WriteLine($"{name} {value:0.###} {unit} -");

    /// <summary>Whether a bench can open its window. One that can't has not passed.</summary>
    static bool CanDraw(string name)
    {
        if (WindowHost.HasDisplay)
            return true;

        Console.Error.WriteLine($"{name}: SKIPPED, it needs a display");
        hasFailed = true;
        return false;
    }

    /// <summary>The middle of several runs of two ways in turn, so that both meet the same disturbances.</summary>
    static (double First, double Second) Medians(int runs, Action first, Action second)
    {
        first();
        second();
        var times = new[] { new double[runs], new double[runs] };
        for (var i = 0; i < runs * 2; i++)
        {
            var start = System.Diagnostics.Stopwatch.GetTimestamp();
            (i % 2 == 0 ? first : second)();
            times[i % 2][i / 2] = System.Diagnostics.Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }

        Array.Sort(times[0]);
        Array.Sort(times[1]);
        return (times[0][runs / 2], times[1][runs / 2]);
    }

    /// <summary>The middle of several runs in milliseconds, after a warm-up.</summary>
    static double Median(int runs, Action work)
    {
        work();
        var times = new double[runs];
        for (var i = 0; i < runs; i++)
        {
            var start = System.Diagnostics.Stopwatch.GetTimestamp();
            work();
            times[i] = System.Diagnostics.Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }

        Array.Sort(times);
        return times[runs / 2];
    }
}
