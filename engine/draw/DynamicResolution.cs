namespace Ironveil.Engine;

/// <summary>
/// Chooses the resolution of the 3D picture: lower while frames take too long, higher when there is time again.
/// </summary>
sealed class DynamicResolution
{
    public const float MinScale = 0.5f;

    /// <summary>There are only a few sizes, since each one needs its own textures on the graphics card.</summary>
    const float Step = 0.125f;

    /// <summary>
    /// The number of frames judged together. Their median counts, so that a single slow frame changes nothing.
    /// </summary>
    const int Frames = 15;

    /// <summary>
    /// A higher resolution is chosen only if it is expected to take at most this fraction of the frame time.
    /// Otherwise it would soon be reduced again.
    /// </summary>
    const double Margin = 0.9;

    readonly double[] times = new double[Frames];
    int count;

    /// <summary>The fraction of the window's width and height.</summary>
    public float Scale { get; private set; } = 1;

    /// <param name="duration">Time spent on a frame with the scene, in seconds.</param>
    /// <param name="allowed">Time per frame at the current frame rate, in seconds.</param>
    public void AddFrame(double duration, double allowed)
    {
        times[count++] = duration;
        if (count < Frames)
            return;

        count = 0;
        Array.Sort(times);
        var median = times[Frames / 2];
        var morePixels = Math.Pow((Scale + Step) / Scale, 2);
        if (median > allowed)
            Scale = Math.Max(MinScale, Scale - (median > 1.5 * allowed ? 2 * Step : Step));
        else if (median * morePixels < allowed * Margin)
            Scale = Math.Min(1, Scale + Step);
    }
}
