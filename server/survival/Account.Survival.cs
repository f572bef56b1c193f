using Ironveil.Client;

namespace Ironveil.Server;

public sealed partial class Account
{
    /// <summary>
    /// How much a win lowers the handicap, and an early death raises it. With these steps, a good player wins about
    /// half of the matches.
    /// </summary>
    const float WinStep = 0.1f, EarlyDeathStep = 0.15f;

    const float MaxHandicap = 1.2f;

    /// <summary>
    /// The best rank that counts as an early death: half of the players of a full match are still alive.
    /// </summary>
    const int EarlyDeathRank = 9;

    /// <summary>The map of the last quick match. The next one is on another map.</summary>
    public byte LastSurvivalMap { get; set => field = Touch(value); }

    /// <summary>
    /// How much bots hold back against this player in survival: 0 for not at all, 1 for as much as against a newcomer.
    /// </summary>
    public float SurvivalHandicap { get; set => field = Touch(value); } = 1;

    /// <summary>Updates the handicap after a survival match.</summary>
    public void UpdateSurvivalHandicap(MatchResult result)
    {
        if (result.Match.Mode != EGameModeType.MODETYPE_SURVIVOR)
            return;

        var step = result.Rank switch
        {
            1 => -WinStep,
            >= EarlyDeathRank => EarlyDeathStep,
            _ => 0,
        };
        SurvivalHandicap = Math.Clamp(SurvivalHandicap + step, 0, MaxHandicap);
    }
}
