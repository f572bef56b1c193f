using System.Collections;
using System.Diagnostics;

namespace Ironveil.Tools;

// Measurements that need the whole game in its window.
static class WindowBench
{
    /// <summary>
    /// A frame of a match with the lowest resolution of the 3D picture, compared with the full 1280 × 720.
    /// </summary>
    public static void Resolution() => Play(CompareResolutions);

    static IEnumerator CompareResolutions(PlayerCommands player)
    {
        const int turns = 5, frames = 30;
        yield return player.Start("signin Bench");
        yield return player.Start($"match {(int)EGameModeType.MODETYPE_TRAINING} {(int)MAP_INDEX.MAP_REPAIRCENTER}");
        App.TargetFrameRate = 1000;
        (string Size, float Scale, List<double> Times)[] settings =
            [("1280 720", 1, []), ("1280 720", DynamicResolution.MinScale, []),
                ("1920 1080", DynamicResolution.MinScale, [])];
        // Measured alternately, so that all are disturbed equally.
        for (var turn = 0; turn < turns; turn++)
        {
            foreach (var (size, scale, times) in settings)
            {
                Quality.RenderScale = scale;
                yield return player.Start("size " + size);
                for (var i = 0; i < frames; i++)
                {
                    var start = Stopwatch.GetTimestamp();
                    yield return null;
                    times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
                }
            }
        }

        var medians = Array.ConvertAll(settings, setting => setting.Times.Order().ElementAt(setting.Times.Count / 2));
        // Without a graphics card, WorldPainter flushes commands early. That saves more time at full resolution, so the
        // two values are closer than one would expect.
        Print("resolution.lowest720/full720", medians[1] / medians[0], "x", limit: 0.9);
        Print("resolution.lowest1080/full720", medians[2] / medians[0], "x", limit: 1.3);
    }

    /// <summary>
    /// The growth of the process between two passes over all maps, with a visit to the lobby after each match.
    /// </summary>
    public static void Memory() => Play(PlayRounds);

    static IEnumerator PlayRounds(PlayerCommands player)
    {
        const int warmUpRounds = 4;
        MAP_INDEX[] maps =
        [
            MAP_INDEX.MAP_REPAIRCENTER, MAP_INDEX.MAP_DESERTCAMP, MAP_INDEX.MAP_NERVEGAS, MAP_INDEX.MAP_SHANGHAI,
            MAP_INDEX.MAP_MISSILE, MAP_INDEX.MAP_CARGOSHIP, MAP_INDEX.MAP_WAREHOUSE, MAP_INDEX.MAP_VENEZIA,
        ];
        yield return player.Start("signin Bench");
        // Single values vary by tens of megabytes, because the allocator keeps freed memory. The lowest ones compare.
        long[] lowest = [long.MaxValue, long.MaxValue];
        for (var round = -warmUpRounds; round < lowest.Length * maps.Length; round++)
        {
            var map = maps[Math.Abs(round) % maps.Length];
            yield return player.Start($"match {(int)EGameModeType.MODETYPE_TRAINING} {(int)map}");
            yield return player.Start("key Fire 1");
            yield return player.Start("call OptionUI.OnClick_Exit");
            yield return player.Start("wait Lobby_MainUI");
            yield return player.Start("wait 2");
            if (round < 0)
                continue;

            var pass = round / maps.Length;
            lowest[pass] = Math.Min(lowest[pass], MemoryInUse());
        }

        Print("memory.growth", (lowest[1] - lowest[0]) / 1e6, "MB", limit: 30);
    }

    /// <summary>
    /// Excludes the memory that the garbage collector keeps in reserve, which varies by a hundred megabytes.
    /// </summary>
    static long MemoryInUse()
    {
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        return Environment.WorkingSet;
    }

    /// <summary>Runs the game as a new player until the script is finished.</summary>
    public static void Play(Func<PlayerCommands, IEnumerator> script)
    {
        if (!CanDraw(script.Method.Name))
            return;

        App.DataFolder = Directory.CreateTempSubdirectory("ironveil").FullName;
        Environment.SetEnvironmentVariable("KX_ServerData", App.DataFolder);
        Preferences.Set("ServiceCheck", "TRUE"); // has accepted the terms of service
        var running = new Stack<IEnumerator>();
        Game.Launcher.Run(ScreenWidth, ScreenHeight, host =>
        {
            running.Push(script(new PlayerCommands(host)));
            host.BeforeFrame += () =>
            {
                var isRunning = false;
                try
                {
                    isRunning = DrivenGame.Advance(running);
                }
                finally
                {
                    if (!isRunning)
                        App.Quit();
                }
            };
        });
        Game.LocalServerStarter.Stop();
        Directory.Delete(App.DataFolder, true);
        var wasClosedEarly = running.Count > 0;
        if (wasClosedEarly)
            HasFailed = true;
    }
}
