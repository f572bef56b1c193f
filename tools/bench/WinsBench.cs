using Ironveil.Server;

namespace Ironveil.Tools;

/// <summary>
/// Several <see cref="SimulatedPlayer"/>s play twenty matches each. However well they play, they should win about half
/// of them, because the server adapts to each player.
/// </summary>
static class WinsBench
{
    static readonly MAP_INDEX[] TeamMaps =
    [
        MAP_INDEX.MAP_REPAIRCENTER, MAP_INDEX.MAP_CLASSICDESERTCAMP, MAP_INDEX.MAP_CLASSICSHANGHAI,
        MAP_INDEX.MAP_NERVEGAS, MAP_INDEX.MAP_WAREHOUSE, MAP_INDEX.MAP_CARGOSHIP, MAP_INDEX.MAP_MISSILE,
        MAP_INDEX.MAP_VENEZIA, MAP_INDEX.MAP_DESERTCAMP, MAP_INDEX.MAP_TOY,
    ];

    /// <param name="style">The command that plays a match.</param>
    public static void Teams(string name, string style) =>
        Run(name, style, EGameModeType.MODETYPE_TEAMSLAYER, TeamMaps, maxDeviation: 10);

    /// <summary>
    /// Only counts the second half of each player's matches. Bots get better with each win, so the first matches are
    /// easy for good players. These win more than half even against the best bots, which react no faster than people.
    /// </summary>
    /// <inheritdoc cref="Teams"/>
    public static void Solo(string name, string style) =>
        Run(name, style, EGameModeType.MODETYPE_SINGLE, TeamMaps, maxDeviation: 42, settlingMatches: 10);

    /// <inheritdoc cref="Teams"/>
    public static void Survival(string name, string style) =>
        Run(name, style, EGameModeType.MODETYPE_SURVIVOR, RoomRules.SurvivalMaps, maxDeviation: 15);

    /// <param name="maxDeviation">
    /// At least three times the standard error, so that chance alone doesn't exceed it. Chance decides more in survival.
    /// </param>
    /// <param name="settlingMatches">The number of matches of each player that don't count.</param>
    static void Run(
        string name, string style, EGameModeType mode, MAP_INDEX[] maps, double maxDeviation, int settlingMatches = 0)
    {
        const int players = 4, matches = 20;
        const double fairShare = 50;
        var mapOfEachMatch = Enumerable.Range(0, matches).Select(i => maps[i % maps.Length]).ToList();
        var processes = Enumerable.Range(0, players)
            .Select(_ => SimulatedMatches.Begin(style, mode, mapOfEachMatch))
            .ToList();
        var outcomes = processes.SelectMany(p => SimulatedMatches.End(p).Skip(settlingMatches)).ToList();
        var wins = 100.0 * outcomes.Count(o => o.IsWin) / outcomes.Count;
        Print($"{name}.wins", wins, "%");
        Print($"{name}.wins.off", Math.Abs(wins - fairShare), "%", maxDeviation);
        Print($"{name}.kills/deaths", (double)outcomes.Sum(o => o.Kills) / outcomes.Sum(o => o.Deaths), "x");
        Print($"{name}.pay", SimulatedMatches.SpPerMinute(outcomes), "SP/min");
    }
}
