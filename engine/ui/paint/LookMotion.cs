namespace Ironveil.Engine;

/// <summary>Eases a plate from the colours it showed to those of its present state.</summary>
sealed class LookMotion
{
    /// <summary>Seconds; linear.</summary>
    const double Length = 0.09;

    PlateColors from;
    PlateColors to;
    double start;
    LookState state;

    public LookMotion(LookState state, in PlateColors colors)
    {
        this.state = state;
        from = to = colors;
        start = double.NegativeInfinity;
    }

    public bool IsMoving => Clock.Now - start < Length;

    public PlateColors Show(LookState wanted, in PlateColors colors)
    {
        if (wanted != state || colors != to)
        {
            // Only the pointer's coming and going is eased. What the game switches is there at once.
            var eases = wanted <= LookState.Hover && state <= LookState.Hover;
            (from, start) = eases ? (Now, Clock.Now) : (colors, double.NegativeInfinity);
            (state, to) = (wanted, colors);
        }

        return Now;
    }

    PlateColors Now => IsMoving ? PlateColors.Lerp(from, to, (float)((Clock.Now - start) / Length)) : to;
}
