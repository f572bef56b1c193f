using System.Diagnostics;
using Ironveil.Server;

namespace Ironveil.Tools;

static class SurvivorsBench
{
    /// <summary>
    /// Newcomers play survival, some looking for fights and some hiding. This measures whether fighting is worth it:
    /// fighters should not finish far behind those who hide, and nobody should die right at the start.
    /// </summary>
    public static void Run()
    {
        const int matchesPerMap = 10;
        const double worstFighterPlace = 9, bestHiderPlace = 6;
        List<Process> BeginMatches(string style) =>
            [.. RoomRules.SurvivalMaps.Select(map => SimulatedMatches.Begin(style, EGameModeType.MODETYPE_SURVIVOR,
                Enumerable.Repeat(map, matchesPerMap)))];

        var fighters = BeginMatches("fight");
        var hiders = BeginMatches("hide");
        var fought = fighters.SelectMany(SimulatedMatches.End).ToList();
        var hidden = hiders.SelectMany(SimulatedMatches.End).ToList();
        Print("survival.fighter.place", MeanPlace(fought), "", worstFighterPlace);
        PrintMinimum("survival.hider.place", MeanPlace(hidden), "", bestHiderPlace);
        Print("survival.fighter.pay", SimulatedMatches.SpPerMinute(fought), "SP/min");
        Print("survival.hider.pay", SimulatedMatches.SpPerMinute(hidden), "SP/min");
        PrintEarlyDeaths("survival.fighter.early", fought);
        PrintEarlyDeaths("survival.hider.early", hidden);
    }

    static double MeanPlace(List<SimulatedMatches.Outcome> outcomes) =>
        outcomes.Count == 0 ? double.NaN : outcomes.Average(o => o.Place);

    /// <summary>Prints the share of matches that ended within the first minute.</summary>
    static void PrintEarlyDeaths(string name, List<SimulatedMatches.Outcome> outcomes)
    {
        const int early = 60;
        const double maxShare = 0.2;
        Print(name, (double)outcomes.Count(o => o.Seconds < early) / outcomes.Count, "of the matches", maxShare);
    }
}
