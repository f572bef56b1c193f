using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>How a match ended for one who played it, by the server's own count. Kills and the like stand with his part.</summary>
public sealed class MatchResult(Fighter part)
{
    /// <summary>Kills for each supply key.</summary>
    const int KillsForKey = 5;

    public Fighter Part => part;

    /// <summary>Knows mode and map, and who else was in it to the end.</summary>
    public Match Match => part.Match;

    /// <summary>Won, lost or drawn.</summary>
    public eResultType Outcome { get; } = part.Match.Rules.OutcomeOf(part);

    /// <summary>In his team, from 1.</summary>
    public int Place { get; } = part.Match.Rules.PlaceOf(part);

    /// <summary>What the match allows him before any bonus.</summary>
    public MatchReward Earned { get; } = part.Match.Rules.RewardOf(part);

    public int Keys { get; } = part.Kills / KillsForKey;

    /// <summary>Experience and SP that he got; null until his client has reported.</summary>
    public MatchReward? Paid { get; set; }

    /// <summary>As his client has counted them; they bring nothing, and only his profile shows them.</summary>
    public int Hits { get; set; }

    /// <summary>Those of them to head or chest.</summary>
    public int GoodHits { get; set; }

    /// <summary>It brought him a new rank.</summary>
    public bool IsPromotion { get; set; }

    /// <summary>His lobby has heard of rank and keys.</summary>
    public bool IsTold { get; set; }
}
