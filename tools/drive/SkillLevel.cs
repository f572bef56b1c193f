namespace Ironveil.Tools;

/// <summary>How well a <see cref="SimulatedPlayer"/> plays.</summary>
/// <param name="MinReaction">The shortest time from seeing an enemy to reacting, in seconds.</param>
/// <param name="MaxReaction">The longest time from seeing an enemy to reacting, in seconds.</param>
/// <param name="AimDelay">How far the aim lags behind a running enemy, in seconds.</param>
/// <param name="AimError">How far the aim is off at most, in degrees to each side.</param>
/// <param name="TurnRate">How fast the view turns: the share of the remaining angle per second.</param>
readonly record struct SkillLevel(
    float MinReaction, float MaxReaction, float AimDelay, float AimError, float TurnRate)
{
    /// <summary>Somebody who knows such games, but not this one.</summary>
    public static SkillLevel Newcomer => new(0.35f, 0.7f, 0.15f, 2.5f, 6);

    public static SkillLevel Good => new(0.2f, 0.35f, 0.08f, 1.2f, 10);
}
