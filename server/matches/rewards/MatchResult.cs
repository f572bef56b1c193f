using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// The result of a match for one player, as counted by the server. Kills and deaths are in the player's <see
/// cref="Fighter"/>.
/// </summary>
public sealed class MatchResult(Fighter fighter)
{
    public Fighter Fighter => fighter;

    /// <summary>The match that was played.</summary>
    public Match Match => fighter.Match;

    /// <summary>Win, loss or draw.</summary>
    public eResultType Outcome { get; } = fighter.Match.Rules.OutcomeOf(fighter);

    /// <summary>The player's rank within the team, starting at 1.</summary>
    public int Rank { get; } = fighter.Match.Rules.RankOf(fighter);

    /// <summary>The reward before any bonus.</summary>
    public MatchReward Earned { get; } = fighter.Match.Rules.RewardOf(fighter);

    /// <summary>The supply keys that the player has won.</summary>
    public int Keys { get; } = fighter.Match.Rules.KeysOf(fighter);

    /// <inheritdoc cref="Rules.Challenge"/>
    public float Challenge { get; } = fighter.Match.Rules.Challenge;

    /// <summary>How well the player fought in this match.</summary>
    public Skill Performance { get; } = Skill.FromMatch(fighter);

    /// <summary>The experience and SP that were paid out. Null until the client has reported its result.</summary>
    public MatchReward? Paid { get; set; }

    /// <summary>Hits as counted by the client. They earn nothing and are only shown in the profile.</summary>
    public int Hits { get; set; }

    /// <summary>The hits to the head or chest.</summary>
    public int GoodHits { get; set; }

    /// <summary>True if the match led to a promotion.</summary>
    public bool IsPromotion { get; set; }

    /// <summary>True once the client has been told about the new rank and keys.</summary>
    public bool IsAnnounced { get; set; }
}
