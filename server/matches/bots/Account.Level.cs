using Ironveil.Client;

namespace Ironveil.Server;

public sealed partial class Account
{
    /// <summary>The level of somebody who has played similar games, but not this one.</summary>
    const float NewcomerLevel = 0.35f;

    const float MinLevel = -1, MaxLevel = 2;

    /// <summary>How much a win raises the level, and a defeat lowers it.</summary>
    const float OutcomeStep = 0.2f;

    /// <summary>The minimum weight of a match's kills and deaths, however many matches there were before.</summary>
    const float MinWeight = 0.05f;

    /// <summary>
    /// How much a win in a solo match raises the challenge, and any other result lowers it. So players win about half of
    /// their matches, unless even the best bots are too weak for them, or the weakest too good.
    /// </summary>
    const float ChallengeStep = 0.2f;

    /// <summary>
    /// How well a person plays, as a <see cref="Skill.Level"/>. Bots use it to make the teams of a room even.
    /// </summary>
    public float Level { get; set => field = Touch(value); } = NewcomerLevel;

    /// <summary>The number of matches from which the level was calculated.</summary>
    public int RatedMatches { get; set => field = Touch(value); }

    /// <summary>
    /// How good bots are in this player's solo matches: 0 for as good as usual, 1 for as good as they can be, and -1 for
    /// as weak as they can be.
    /// </summary>
    public float SoloChallenge { get; set => field = Touch(value); }

    /// <summary>
    /// Updates the level after a team match. Kills and deaths count most in the first matches. In the long run wins
    /// decide, so somebody who keeps losing gets stronger team mates.
    /// </summary>
    public void UpdateLevel(MatchResult result)
    {
        if (!result.Match.Mode.HasTeams())
            return;

        RatedMatches++;
        var weight = MathF.Max(MinWeight, 1f / RatedMatches);
        var step = result.Outcome switch { eResultType.Win => OutcomeStep, eResultType.Lose => -OutcomeStep, _ => 0 };
        var newLevel = float.Lerp(Level, result.Performance.Level, weight) + step;
        Level = Math.Clamp(newLevel, MinLevel, MaxLevel);
    }

    /// <summary>
    /// Updates the challenge after a solo match. A win only shows that the player can beat bots as good as those of
    /// that match. They may have been worse than usual for this player, because of a friend.
    /// </summary>
    public void UpdateSoloChallenge(MatchResult result)
    {
        if (result.Match.Mode != EGameModeType.MODETYPE_SINGLE)
            return;

        if (result.Outcome == eResultType.Win)
            SoloChallenge = Math.Clamp(result.Challenge + ChallengeStep, SoloChallenge, 1);
        else
            LowerSoloChallenge();
    }

    /// <summary>Called after a solo match that the player hasn't won, or has given up.</summary>
    public void LowerSoloChallenge() => SoloChallenge = MathF.Max(-1, SoloChallenge - ChallengeStep);
}
