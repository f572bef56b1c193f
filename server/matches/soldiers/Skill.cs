namespace Ironveil.Server;

/// <summary>How good a bot is. This depends on its rank and number, so it is the same in every match.</summary>
/// <param name="Level">From 0 for a beginner to 1.</param>
public readonly record struct Skill(float Level)
{
    const float BestRank = 44;

    /// <summary>The skill that matches a newcomer, as measured by the bench "newcomer".</summary>
    public static Skill OfPeople => new(0.35f);

    /// <summary>Seconds from seeing an enemy to the first shot.</summary>
    public float Reaction => float.Lerp(1.05f, 0.35f, Level);

    /// <summary>The share of shots that hit an enemy who stands upright and still at close range.</summary>
    public float Aim => float.Lerp(0.13f, 0.42f, Level);

    /// <summary>The share of hits that are head shots.</summary>
    public float Heads => float.Lerp(0.02f, 0.12f, Level);

    /// <summary>The turning speed in degrees per second.</summary>
    public float Turn => float.Lerp(240, 480, Level);

    /// <summary>How far throws miss their target at most, in metres.</summary>
    public float Scatter => float.Lerp(4.5f, 1.5f, Level);

    public static Skill Of(Account account) => new(Math.Clamp(0.65f * MathF.Sqrt(account.Rank / BestRank) + account.Number * 37 % 100 * 0.0035f, 0, 1));
}
