namespace Ironveil.Engine;

/// <summary>Random-looking numbers that always stay the same for a position.</summary>
static class Noise
{
    /// <summary>From 0 to 1.</summary>
    public static float ValueAt(int x, int y)
    {
        var hash = (uint)x * 374761393u + (uint)y * 668265263u;
        hash = (hash ^ hash >> 13) * 1274126177u;
        return ((hash ^ hash >> 16) & 0xFFFF) / 65536f;
    }

    /// <summary>Smooth noise from -1 to 1 with features about one unit wide.</summary>
    public static float Hills(float x, float y)
    {
        var (i, k) = ((int)MathF.Floor(x), (int)MathF.Floor(y));
        var (u, v) = (Smooth(x - i), Smooth(y - k));
        return float.Lerp(float.Lerp(ValueAt(i, k), ValueAt(i + 1, k), u),
            float.Lerp(ValueAt(i, k + 1), ValueAt(i + 1, k + 1), u), v) * 2 - 1;
    }

    /// <summary>A smooth step from 0 to 1 that is constant outside that range.</summary>
    public static float Smooth(float t)
    {
        t = Math.Clamp(t, 0, 1);
        return t * t * (3 - 2 * t);
    }
}
