namespace Ironveil.Client;

/// <summary>As servers number them: the tab and 1.</summary>
public enum RankingKind
{
    Points = 1,
    Wins = 2,
    Kills = 3,
    Survival = 4,
}
