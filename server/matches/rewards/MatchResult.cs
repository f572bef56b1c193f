using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// The result of a match for one player, as counted by the server. Kills and deaths are in the player's <see
/// cref="Fighter"/>.
/// </summary>
public sealed class MatchResult(Fighter part)
{
    /// <summary>The number of kills that earn one supply key.</summary>
    const int KillsForKey = 5;

    public Fighter Part => part;

    /// <summary>The match that was played.</summary>
    public Match Match => part.Match;

    /// <summary>Win, loss or draw.</summary>
    public eResultType Outcome { get; } = part.Match.Rules.OutcomeOf(part);

    /// <summary>The player's rank within the team, starting at 1.</summary>
    public int Rank { get; } = part.Match.Rules.RankOf(part);

    /// <summary>The reward before any bonus.</summary>
    public MatchReward Earned { get; } = part.Match.Rules.RewardOf(part);

    public int Keys { get; } = part.Kills / KillsForKey;

    /// <summary>How well the player fought in this match.</summary>
    public Skill Performance { get; } = Skill.ShownBy(part);

    /// <summary>The experience and SP that were paid out. Null until the client has reported its result.</summary>
    public MatchReward? Paid { get; set; }

    /// <summary>Hits as counted by the client. They earn nothing and are only shown in the profile.</summary>
    public int Hits { get; set; }

    /// <summary>The hits to the head or chest.</summary>
    public int GoodHits { get; set; }

    /// <summary>True if the match led to a promotion.</summary>
    public bool IsPromotion { get; set; }

    /// <summary>True once the client has been told about the new rank and keys.</summary>
    public bool IsTold { get; set; }
}
