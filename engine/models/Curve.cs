namespace Ironveil.Engine;

/// <summary>A smooth curve through given values that never overshoots them. The positions must increase.</summary>
readonly struct Curve(float[] positions, float[] values)
{
    public float this[float position]
    {
        get
        {
            var i = 0;
            while (i < positions.Length - 2 && position > positions[i + 1])
                i++;

            var span = positions[i + 1] - positions[i];
            var t = Math.Clamp((position - positions[i]) / span, 0, 1);
            // A cubic Hermite curve between the two values.
            return float.Lerp(values[i], values[i + 1], t * t * (3 - 2 * t))
                + span * t * (1 - t) * (SlopeAt(i) * (1 - t) - SlopeAt(i + 1) * t);
        }
    }

    /// <summary>
    /// The slope of the curve at a given value: the harmonic mean of the slopes on both sides, or 0 at a peak or dip,
    /// so that the curve doesn't overshoot.
    /// </summary>
    float SlopeAt(int i)
    {
        var before = Rise(Math.Max(i - 1, 0));
        var after = Rise(Math.Min(i, positions.Length - 2));
        return before * after > 0 ? 2 * before * after / (before + after) : 0;
    }

    /// <summary>The slope of the straight line from a value to the next one.</summary>
    float Rise(int i) => (values[i + 1] - values[i]) / (positions[i + 1] - positions[i]);
}
