namespace Ironveil.Engine;

/// <summary>A smooth curve through given values that never overshoots them. The places must increase.</summary>
readonly struct Curve(float[] places, float[] values)
{
    public float this[float place]
    {
        get
        {
            var i = 0;
            while (i < places.Length - 2 && place > places[i + 1])
                i++;

            var span = places[i + 1] - places[i];
            var t = Math.Clamp((place - places[i]) / span, 0, 1);
            return float.Lerp(values[i], values[i + 1], t * t * (3 - 2 * t))
                + span * t * (1 - t) * (SlopeAt(i) * (1 - t) - SlopeAt(i + 1) * t);
        }
    }

    float SlopeAt(int i)
    {
        var before = Rise(Math.Max(i - 1, 0));
        var after = Rise(Math.Min(i, places.Length - 2));
        return before * after > 0 ? 2 * before * after / (before + after) : 0;
    }

    float Rise(int i) => (values[i + 1] - values[i]) / (places[i + 1] - places[i]);
}
