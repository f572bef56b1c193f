namespace Ironveil.Tools;

/// <summary>How well a <see cref="StandIn"/> plays.</summary>
/// <param name="Quickest">Shortest time from seeing an enemy to reacting, in seconds.</param>
/// <param name="Slowest">Longest time from seeing an enemy to reacting, in seconds.</param>
/// <param name="Lag">Seconds by which the aim follows a running enemy too late.</param>
/// <param name="Wander">Degrees by which the aim is off.</param>
/// <param name="TurnShare">Share of the rest of a turn that is made in a second.</param>
readonly record struct Hand(float Quickest, float Slowest, float Lag, float Wander, float TurnShare)
{
    /// <summary>Somebody who knows such games, but not this one.</summary>
    public static Hand Newcomer => new(0.35f, 0.7f, 0.15f, 2.5f, 6);

    public static Hand Good => new(0.2f, 0.35f, 0.08f, 1.2f, 10);
}
