using System.Numerics;
using Ironveil.Server;

namespace Ironveil.Tools;

/// <summary>
/// Bots play on each arena in accelerated time. Are the matches varied and fair, and do the bots look like players?
/// A few matches only show large faults. <c>KX_BenchMatches=50</c> plays that many on each map, and
/// <c>KX_BenchMaps="9 18"</c> only plays on these.
/// </summary>
static class ArenasBench
{
    static int MatchCount =>
        int.TryParse(Environment.GetEnvironmentVariable("KX_BenchMatches"), out var count) ? count : 2;

    static IEnumerable<MAP_INDEX> Maps =>
        Environment.GetEnvironmentVariable("KX_BenchMaps")?.Split(' ').Select(m => (MAP_INDEX)int.Parse(m))
            ?? Enum.GetValues<MAP_INDEX>().Where(m => m < MAP_INDEX.MAP_SURVIVAL_DESERT);

    public static void Run()
    {
        if (Environment.GetEnvironmentVariable("KX_BenchMaps") is null)
            ListRooms();

        foreach (var map in Maps)
        {
            var name = $"arenas.{MapScenes.Of((byte)map).Name}";
            var isForRounds = MapRules.IsSelectable(EGameModeType.MODETYPE_TEAM, map);
            Teams(name, map, isForRounds ? EGameModeType.MODETYPE_TEAM : EGameModeType.MODETYPE_TEAMSLAYER);
            Teams($"{name}.sniper", map, EGameModeType.MODETYPE_SNIPER);

            var solo = Play(map, EGameModeType.MODETYPE_SINGLE, size: 8);
            var seen = 100.0 * solo.Sum(m => m.SeenRespawns) / solo.Sum(m => m.Respawns);
            Print($"{name}.solo.seenRespawns", seen, "%", limit: 15);
        }
    }

    /// <summary>The maps of the rooms that a player finds in the list during ten minutes.</summary>
    static void ListRooms()
    {
        var maps = new HashSet<byte>();
        using var game = new HeadlessGame();
        game.Play("signin Nora");
        for (var minute = 0; minute < 10; minute++)
        {
            game.Play("wait 60");
            game.Server.Loop.Do(() => maps.UnionWith(game.Server.Lobbies
                .SelectMany(lobby => lobby.Channels)
                .SelectMany(channel => channel.Rooms)
                .Select(room => room.Settings.Map))).Wait();
        }

        PrintMinimum("arenas.list", maps.Count, "maps", minimum: 6);
    }

    static void Teams(string name, MAP_INDEX map, EGameModeType mode)
    {
        var matches = Play(map, mode, size: 10);
        var rounds = matches.Sum(m => m.Rounds);
        var deaths = matches.SelectMany(m => m.Deaths).ToList();
        Print($"{name}.merged", (double)matches.Sum(m => m.MergedPairs) / rounds, "pairs/round", limit: 1);
        // Without a mission, both teams take the shortest way to each other.
        var usualShare = mode.HasMissions() ? 36 : 53;
        Print($"{name}.densest", 100 * ShareInDensestSquare(deaths), "% of deaths",
            usualShare + MaxError(deaths.Count));
        PrintMinimum($"{name}.contact", matches.SelectMany(m => m.FirstContacts).Average(), "s", minimum: 6);
        Print($"{name}.length", matches.Average(m => m.Seconds) / 60, "min", limit: 12);
        if (!mode.HasRounds())
            return;

        var wins = 100.0 * matches.Sum(m => ((TeamRules)m.Match.Rules).ScoreOf(eTEAMFLAG.REDTEAM)) / rounds;
        Print($"{name}.attackers", wins, "% of rounds");
        Print($"{name}.attackers.off", Math.Abs(wins - 50), "%", 6 + MaxError(rounds));
        if (mode.HasMissions() && MapMissions.Of((byte)map) == eMISSIONMODE.BLASTING)
        {
            Print($"{name}.planted", 100.0 * matches.Sum(m => m.PlantedBombs) / rounds, "% of rounds");
            Print($"{name}.exploded", 100.0 * matches.Sum(m => m.ExplodedBombs) / rounds, "% of rounds");
        }
    }

    /// <summary>
    /// By how many percentage points a share can be off by chance: three standard errors of a share of one half.
    /// </summary>
    static double MaxError(int count) => 3 * 50 / Math.Sqrt(count);

    /// <summary>Plays all matches on a map at the same time.</summary>
    static List<RecordedMatch> Play(MAP_INDEX map, EGameModeType mode, byte size)
    {
        var folder = Directory.CreateTempSubdirectory("ironveil-arenas").FullName;
        var matches = new List<RecordedMatch>();
        using (var arena = new BotArena(folder, seed: 1))
        {
            for (var i = 0; i < MatchCount; i++)
                matches.Add(new RecordedMatch(arena.Start(mode, (byte)map, size, mode.Info().DefaultCondition)));

            var running = matches.ToList();
            arena.RunWhile(() =>
            {
                running.RemoveAll(m => !m.Observe());
                return running.Count > 0;
            });
        }

        Directory.Delete(folder, recursive: true);
        return matches;
    }

    /// <summary>The largest share of the places that lies in a square of 9 × 9 m.</summary>
    static double ShareInDensestSquare(List<Vector3> places)
    {
        const float size = 9;
        var most = 0;
        foreach (var left in places)
        {
            var column = places.FindAll(p => p.X >= left.X && p.X <= left.X + size);
            foreach (var bottom in column)
                most = Math.Max(most, column.Count(p => p.Z >= bottom.Z && p.Z <= bottom.Z + size));
        }

        return (double)most / places.Count;
    }
}
