using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>Statistics of all matches that a player has played to the end.</summary>
public sealed class Career : SavedObject
{
    public int Matches { get; set; }

    public int Wins { get; set; }

    public int Losses { get; set; }

    public int Points { get; set; }

    /// <summary>Points for the places reached in survival matches.</summary>
    public int SurvivalPoints { get; set; }

    public int Kills { get; set; }

    public int Deaths { get; set; }

    public int Assists { get; set; }

    public int HeadKills { get; set; }

    public int Hits { get; set; }

    /// <summary>Hits to the head or chest.</summary>
    public int GoodHits { get; set; }

    public int Rounds { get; set; }

    public int RoundsSurvived { get; set; }

    public int Missions { get; set; }

    public float KillsPerDeath => (float)Kills / Math.Max(Deaths, 1);

    public float AssistsPerRound => (float)Assists / Math.Max(Rounds, 1);

    public void Add(MatchResult result)
    {
        var fighter = result.Fighter;
        // Paid is never null here. For bots, Community.Record sets it just before.
        var points = (result.Paid ?? result.Earned).Points;
        var rounds = fighter.RoundsWon + fighter.RoundsLost;
        Matches++;
        Wins += result.Outcome == eResultType.Win ? 1 : 0;
        Losses += result.Outcome == eResultType.Lose ? 1 : 0;
        Points += points;
        SurvivalPoints += result.Match.Mode == EGameModeType.MODETYPE_SURVIVOR
            ? SurvivalReward.Of(result.Rank).SurvivorSp
            : 0;
        Kills += fighter.Kills;
        Deaths += fighter.Deaths;
        Assists += fighter.Assists;
        HeadKills += fighter.HeadKills;
        Hits += result.Hits;
        GoodHits += result.GoodHits;
        Rounds += rounds;
        RoundsSurvived += Math.Max(0, rounds - fighter.Deaths);
        Missions += fighter.Missions;
    }
}
