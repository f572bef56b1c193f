namespace Ironveil.Server;

/// <summary>How good a computer player is. It follows from his rank and his number, so he is the same in every match.</summary>
/// <param name="Level">From 0 for a beginner to 1.</param>
public readonly record struct Skill(float Level)
{
    const float BestRank = 44;

    /// <summary>The computer player whom a newcomer equals: see the bench of that name.</summary>
    public static Skill OfPeople => new(0.35f);

    /// <summary>Seconds from seeing an enemy to the first shot.</summary>
    public float Reaction => float.Lerp(1.05f, 0.35f, Level);

    /// <summary>Share of his shots that hit somebody who stands upright and still close by.</summary>
    public float Aim => float.Lerp(0.13f, 0.42f, Level);

    /// <summary>Share of his hits that go to the head.</summary>
    public float Heads => float.Lerp(0.02f, 0.12f, Level);

    /// <summary>Degrees a second.</summary>
    public float Turn => float.Lerp(240, 480, Level);

    /// <summary>Metres by which a throw goes wrong.</summary>
    public float Scatter => float.Lerp(4.5f, 1.5f, Level);

    public static Skill Of(Account account) => new(Math.Clamp(0.65f * MathF.Sqrt(account.Rank / BestRank) + account.Number * 37 % 100 * 0.0035f, 0, 1));
}
