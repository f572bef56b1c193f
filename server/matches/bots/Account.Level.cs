using Ironveil.Client;

namespace Ironveil.Server;

public sealed partial class Account
{
    /// <summary>Somebody who knows such games, but not this one.</summary>
    const float NewcomerLevel = 0.35f;

    const float MinLevel = -1, MaxLevel = 2;

    /// <summary>How far a win or a defeat moves the level.</summary>
    const float OutcomeStep = 0.2f;

    /// <summary>What kills and deaths of one match count at least, however many matches there were before.</summary>
    const float MinShare = 0.05f;

    /// <summary>
    /// How well a person plays, as a <see cref="Skill.Level"/>. The teams of a room are evened out by it.
    /// </summary>
    public float Level { get; set => field = Use(value); } = NewcomerLevel;

    /// <summary>
    /// Learns from a team match. Kills and deaths count most in the first matches. In the long run wins decide, so
    /// somebody who keeps losing gets stronger team mates.
    /// </summary>
    public void LearnLevel(MatchResult result)
    {
        if (!result.Match.Mode.HasTeams())
            return;

        var share = MathF.Max(MinShare, 1f / (Career.Matches + 1));
        var step = result.Outcome switch { eResultType.Win => OutcomeStep, eResultType.Lose => -OutcomeStep, _ => 0 };
        Level = Math.Clamp(float.Lerp(Level, result.Performance.Level, share) + step, MinLevel, MaxLevel);
    }
}
