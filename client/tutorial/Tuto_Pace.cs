namespace Ironveil.Client;

/// <summary>
/// Converts the durations of the tutorial's animations, which are given in 1/60 seconds, to the length of the current
/// frame.
/// </summary>
static class Tuto_Pace
{
    /// <summary>The part of an animation of that many steps that belongs to this frame.</summary>
    public static float ShareOf(float steps) => Clock.Delta * 60 / steps;
}
