namespace Ironveil.Client;

/// <summary>Movements that begin fast and slow down towards their target.</summary>
public static class Easing
{
    /// <summary>The frame rate at which the speeds were tuned.</summary>
    const float TunedFrameRate = 60;

    /// <summary>
    /// The fraction of the remaining way to cover in this frame. The movement takes the same time at every frame rate.
    /// </summary>
    /// <param name="speed">
    /// At 60 frames per second, each frame covers a 60th of this. From 60 on, the movement arrives at once.
    /// </param>
    public static float Fraction(float speed) =>
        1 - MathF.Pow(MathF.Max(0, 1 - speed / TunedFrameRate), Clock.Delta * TunedFrameRate);
}
