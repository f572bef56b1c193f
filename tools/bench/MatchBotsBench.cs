using System.Diagnostics;

namespace Ironveil.Tools;

static class MatchBotsBench
{
    /// <summary>
    /// Twenty matches of sixteen bots for a minute: the load of a CPU core, and how long the slowest ticks of all
    /// matches together take.
    /// </summary>
    public static void Run()
    {
        var folder = Directory.CreateTempSubdirectory("ironveil-match-bots").FullName;
        using (var arena = new BotArena(folder, seed: 1))
        {
            var maps = Enum.GetValues<MAP_INDEX>().Where(m => MapMissions.Of((byte)m) != eMISSIONMODE.NONE).ToArray();
            for (var i = 0; i < 20; i++)
                arena.Start(i % 2 == 0 ? EGameModeType.MODETYPE_TEAM : EGameModeType.MODETYPE_TEAMSLAYER,
                    (byte)maps[i % maps.Length], 16, goal: 200);

            // The code is compiled during the first half minute.
            const int ticksPerSecond = 10, warmUp = 30 * ticksPerSecond, measured = 60 * ticksPerSecond;
            var times = new List<double>();
            var watch = Stopwatch.StartNew();
            arena.RunWhile(() =>
            {
                // Ticks follow each other without a pause, so this is how long the last one took for all matches.
                times.Add(watch.Elapsed.TotalMilliseconds);
                watch.Restart();
                return times.Count < warmUp + measured;
            });
            Print("matchBots", times.Skip(warmUp).Average() / 1000 / BotArena.TickLength, "cores", limit: 0.5);
            var slowest = times.Skip(warmUp).OrderDescending().ToArray();
            // Up to three slow ticks can be chance, for example because the machine was busy. More of them, or a much
            // slower one, are a fault.
            Print("matchBots.beat", slowest[3], "ms", limit: 20);
            Print("matchBots.longest", slowest[0], "ms", limit: 50);
        }

        Directory.Delete(folder, recursive: true);
    }
}
