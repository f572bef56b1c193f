namespace Ironveil.Client;

/// <summary>The rankings as numbered by the server, which is the number of the tab plus 1.</summary>
public enum RankingKind
{
    Points = 1,
    Wins = 2,
    Kills = 3,
    Survival = 4,
}
