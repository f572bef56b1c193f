namespace Ironveil.Engine;

/// <summary>Chooses how large the 3D picture is drawn: smaller while frames take too long, larger when there is time again.</summary>
sealed class DynamicResolution
{
    public const float Lowest = 0.5f;

    /// <summary>Few sizes, since each needs pictures of its own on the graphics card.</summary>
    const float Step = 0.125f;

    /// <summary>Frames that are judged together. Their middle one counts, so that a single hitch changes nothing.</summary>
    const int Frames = 15;

    /// <summary>Share of a frame's time that a larger picture is expected to need at most: it must not shrink again at once.</summary>
    const double Margin = 0.9;

    readonly double[] times = new double[Frames];
    int count;

    /// <summary>Share of the window's width and height.</summary>
    public float Scale { get; private set; } = 1;

    /// <param name="took">Seconds of work in a frame that drew the scene.</param>
    /// <param name="allowed">Seconds that the frame rate leaves for one.</param>
    public void Note(double took, double allowed)
    {
        times[count++] = took;
        if (count < Frames)
            return;

        count = 0;
        Array.Sort(times);
        var usual = times[Frames / 2];
        var morePixels = Math.Pow((Scale + Step) / Scale, 2);
        if (usual > allowed)
            Scale = Math.Max(Lowest, Scale - (usual > 1.5 * allowed ? 2 * Step : Step));
        else if (usual * morePixels < allowed * Margin)
            Scale = Math.Min(1, Scale + Step);
    }
}
