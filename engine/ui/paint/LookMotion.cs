namespace Ironveil.Engine;

/// <summary>Fades the colours of a plate from one state to the next.</summary>
sealed class LookMotion
{
    /// <summary>Duration in seconds; the fade is linear.</summary>
    const double Length = 0.09;

    PlateColors from;
    PlateColors to;
    double start;
    LookState state;

    public LookMotion(LookState state, in PlateColors colors)
    {
        this.state = state;
        from = colors;
        to = colors;
        start = double.NegativeInfinity;
    }

    public bool IsMoving => Clock.Now - start < Length;

    public PlateColors Show(LookState newState, in PlateColors colors)
    {
        if (newState != state || colors != to)
        {
            // Only hovering is animated. Changes made by the game are shown at once.
            var eases = newState != state && newState <= LookState.Hover && state <= LookState.Hover;
            from = eases ? Now : colors;
            start = eases ? Clock.Now : double.NegativeInfinity;
            state = newState;
            to = colors;
        }

        return Now;
    }

    PlateColors Now => IsMoving ? PlateColors.Lerp(from, to, (float)((Clock.Now - start) / Length)) : to;
}
