namespace Ironveil.Client;

/// <summary>The reward for a place in a survival match.</summary>
/// <param name="ResultPoint">Experience.</param>
/// <param name="SurvivorSp">Points for the survival ranking.</param>
public readonly record struct SurvivalReward(int ResultPoint, int ResultSp, int SurvivorSp)
{
    static readonly (int LastPlace, SurvivalReward Reward)[] Places =
    [
        (1, new(150, 200, 500)), (5, new(80, 150, 150)), (12, new(60, 90, 90)),
        (18, new(50, 75, 75)), (24, new(25, 50, 50)),
        (30, new(15, 30, 30)), (32, new(5, 10, 10)),
    ];

    /// <summary>The reward without any bonus; zero for an invalid place.</summary>
    /// <param name="place">Starts at 1.</param>
    public static SurvivalReward Of(int place) =>
        IsPlace(place) ? Places.First(p => place <= p.LastPlace).Reward : default;

    public static bool IsPlace(int place) => place >= 1 && place <= Places[^1].LastPlace;

    public static implicit operator MatchReward(SurvivalReward reward) => new(reward.ResultPoint, reward.ResultSp);
}
