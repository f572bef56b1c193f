namespace Ironveil.Tools;

/// <summary>
/// Prints one line per measurement: name, value, unit and limit. Fails if a value exceeds its limit. Where possible,
/// a value is the ratio of two ways of doing the same work in one run, because machines differ and are noisy.
/// </summary>
static class Bench
{
    public const int ScreenWidth = 1280;
    public const int ScreenHeight = 720;

    /// <summary>All benchmarks by name. Each one has its own file.</summary>
    static readonly Dictionary<string, Action> All = new()
    {
        ["start"] = StartBench.Run,
        ["hooks"] = HooksBench.Run,
        ["screens"] = () =>
        {
            OpeningsBench.Run();
            ScreensBench.Run();
        },
        ["display"] = DisplayBench.Run,
        ["scene"] = SceneBench.PracticeMap,
        ["flushing"] = FlushingBench.Run,
        ["maps"] = MapsBench.Arenas,
        ["lands"] = MapsBench.Lands,
        ["resolution"] = WindowBench.Resolution,
        ["memory"] = WindowBench.Memory,
        ["surfaces"] = SurfacesBench.Run,
        ["smoke"] = SceneBench.Smoke,
        ["templates"] = TemplatesBench.Run,
        ["tables"] = TablesBench.Run,
        ["rays"] = RaysBench.Run,
        ["shots"] = ShotsBench.Run,
        ["weapons"] = WeaponsBench.Run,
        ["animators"] = AnimatorsBench.Run,
        ["dressing"] = DressingBench.Run,
        ["effects"] = EffectsBench.Run,
        ["sounds"] = SoundsBench.Run,
        ["match"] = MatchBench.Run,
        ["landMatch"] = () => MatchBench.Run("landMatch", eSceneType.survivor_shanghai, 1.5),
        ["packet"] = PacketsBench.Run,
        ["rooms"] = RoomsBench.Run,
        ["inventory"] = InventoryBench.Run,
        ["mail"] = MailBench.Run,
        ["chat"] = CommunityBench.Chat,
        ["ranking"] = CommunityBench.Ranking,
        ["login"] = LoginsBench.One,
        ["logins"] = LoginsBench.Many,
        ["bots"] = BotsBench.Run,
        ["shop"] = ShopBench.Run,
        ["matchBots"] = MatchBotsBench.Run,
        ["arenas"] = ArenasBench.Run,
        ["newcomer"] = () =>
        {
            WinsBench.Teams("newcomer", "fight");
            SurvivorsBench.Run();
        },
        ["goodPlayer"] = () =>
        {
            WinsBench.Teams("goodPlayer", "fight well");
            WinsBench.Survival("survival.goodPlayer", "fight well");
        },
        ["solo"] = () =>
        {
            WinsBench.Solo("solo.newcomer", "fight");
            WinsBench.Solo("solo.goodPlayer", "fight well");
        },
        ["save"] = SaveBench.Run,
        ["damage"] = DamageBench.Run,
    };

    /// <summary>True if a value exceeded its limit or could not be measured.</summary>
    public static bool HasFailed { get; set; }

    /// <summary>Runs each benchmark in its own process, so that they can't affect each other.</summary>
    public static int Run(string[] args)
    {
        if (args.FirstOrDefault(name => !All.ContainsKey(name)) is { } unknown)
        {
            Console.Error.WriteLine($"unknown bench {unknown}. Choose from: {string.Join(", ", All.Keys)}");
            return 2;
        }

        if (args.Length == 1 && All.TryGetValue(args[0], out var measure))
        {
            measure();
            return HasFailed ? 1 : 0;
        }

        foreach (var name in All.Keys)
        {
            if (args.Length > 0 && !args.Contains(name))
                continue;

            using var process = System.Diagnostics.Process.Start(Environment.ProcessPath!, ["bench", name]);
            process.WaitForExit();
            HasFailed |= process.ExitCode != 0;
        }

        return HasFailed ? 1 : 0;
    }

    public static void Print(string name, double value, string unit, double limit)
    {
        var isOver = double.IsNaN(value) || value > limit;
        HasFailed |= isOver;
        Console.WriteLine($"{name} {value:0.###} {unit} {limit:0.###}{(isOver ? "  OVER" : "")}");
    }

    /// <summary>Prints a value that must not be lower than its limit.</summary>
    public static void PrintMinimum(string name, double value, string unit, double minimum)
    {
        // Written this way so that NaN counts as too low.
        var isUnder = !(value >= minimum);
        HasFailed |= isUnder;
        Console.WriteLine($"{name} {value:0.###} {unit} {minimum:0.###}{(isUnder ? "  UNDER" : "")}");
    }

    /// <summary>Prints a value without a limit, because it depends more on the machine than on the game.</summary>
    public static void Print(string name, double value, string unit) =>
        Console.WriteLine($"{name} {value:0.###} {unit} -");

    /// <summary>Returns whether a benchmark can open its window. One that can't counts as failed.</summary>
    public static bool CanDraw(string name)
    {
        if (WindowHost.HasDisplay)
            return true;

        Console.Error.WriteLine($"{name}: SKIPPED because there is no display");
        HasFailed = true;
        return false;
    }

    /// <summary>
    /// The medians of two ways of doing the same work. They run alternately, so that both are disturbed equally.
    /// </summary>
    public static (double First, double Second) Medians(int runs, Action first, Action second)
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

    /// <summary>The median of several runs in milliseconds, after a warm-up.</summary>
    public static double Median(int runs, Action work)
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

    /// <summary>The time of one run in milliseconds.</summary>
    public static double Time(Action work)
    {
        var start = System.Diagnostics.Stopwatch.GetTimestamp();
        work();
        return System.Diagnostics.Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    public static double Median(List<double> times) => times.Order().ElementAt(times.Count / 2);
}
