namespace Ironveil.Client;

/// <summary>A player's results in a match, as far as the reward depends on them.</summary>
/// <param name="Players">The number of players without spectators and dummies.</param>
/// <param name="Place">The place on the scoreboard within the team; 1 for the best.</param>
public readonly record struct MatchStats(EGameModeType Mode, int Players, int Place, int Kills, int Deaths)
{
    public int Suicides { get; init; }

    public int RoundsWon { get; init; }

    /// <summary>Bombs that exploded or were defused, and escapes.</summary>
    public int Missions { get; init; }

    /// <summary>The last round, starting at 1.</summary>
    public int Round { get; init; }

    /// <summary>The remaining time in modes without rounds.</summary>
    public float SecondsLeft { get; init; }
}

/// <summary>The reward for a match: points, which are experience, and SP.</summary>
public readonly record struct MatchReward(int Points, int Sp)
{
    const int SuicideCost = 20;

    /// <summary>The additional SP for a long match.</summary>
    const int LongMatchSp = 200;

    /// <summary>The number of rounds from which a match counts as long.</summary>
    const int LongRounds = 4;

    /// <summary>In modes without rounds, a match counts as long after this many seconds.</summary>
    const int LongSeconds = 180;

    /// <summary>The initial value of the match clock.</summary>
    const int ClockSeconds = 600;

    /// <summary>With this many players or more, kills and deaths count for more.</summary>
    const int ManyPlayers = 9;

    /// <summary>The number of players in a full room, which gives the highest base reward.</summary>
    const int FullRoom = 16;

    /// <summary>The reward without any bonus.</summary>
    public static MatchReward Of(in MatchStats stats)
    {
        var players = stats.Players;
        var (pointsPerKill, pointsPerDeath) = players < ManyPlayers ? (10, 3) : (15, 5);
        var bonus = stats.Mode.IsIndividual() ? BonusAlone(players, stats.Place) : BonusInTeam(stats);
        var lost = stats.Deaths * pointsPerDeath + stats.Suicides * SuicideCost;
        var points = Math.Max(0, stats.Kills * pointsPerKill + bonus - lost);
        var (basePoints, baseSp) = players switch
        {
            <= 7 => (30, 50),
            FullRoom => (100, 200),
            _ => (70, 100),
        };
        var wasLong = stats.Mode.HasRounds()
            ? stats.Round >= LongRounds
            : ClockSeconds - stats.SecondsLeft > LongSeconds;
        return new MatchReward(points + basePoints, (int)(points * 1.5) + baseSp + (wasLong ? LongMatchSp : 0));
    }

    /// <summary>The points for the place on the scoreboard in modes without teams.</summary>
    static int BonusAlone(int players, int place) => players switch
    {
        <= 3 => place == 1 ? 10 : 0,
        < ManyPlayers => place is >= 1 and <= 5 ? (6 - place) * players : 0,
        _ => players * Math.Max(0, players - place - 4),
    };

    /// <summary>The points for the place in the team, rounds won and missions.</summary>
    static int BonusInTeam(in MatchStats stats)
    {
        var players = stats.Players;
        var place = stats.Place;
        var bonus = place is >= 1 and <= 3 ? (4 - place) * players : 0;
        if (stats.Mode.HasRounds())
            bonus += 2 * players * (stats.RoundsWon + stats.Missions);

        if (stats.Mode.HasPoints() && place >= 1 && place <= players)
            bonus += players * Math.Max(players / 2 - place + 1, 1);

        return bonus;
    }

    /// <summary>The percentage that the consumables for double points and double SP add to the points.</summary>
    public static int PointPercent(bool isPointUp, bool isDoubleUp) => (isPointUp ? 100 : 0) + (isDoubleUp ? 30 : 0);

    /// <summary>The percentage that the consumable for double SP adds to the SP.</summary>
    public static int SpPercent(bool isDoubleUp) => isDoubleUp ? 100 : 0;

    public MatchReward WithBonus(float pointPercent, float spPercent) =>
        new(Points + (int)(pointPercent / 100 * Points), Sp + (int)(spPercent / 100 * Sp));
}
