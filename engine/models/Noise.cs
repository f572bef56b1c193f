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
        var column = (int)MathF.Floor(x);
        var row = (int)MathF.Floor(y);
        var toNextColumn = Smooth(x - column);
        var toNextRow = Smooth(y - row);
        var here = float.Lerp(ValueAt(column, row), ValueAt(column + 1, row), toNextColumn);
        var next = float.Lerp(ValueAt(column, row + 1), ValueAt(column + 1, row + 1), toNextColumn);
        return float.Lerp(here, next, toNextRow) * 2 - 1;
    }

    /// <summary>A smooth step from 0 to 1 that is constant outside that range.</summary>
    public static float Smooth(float t)
    {
        t = Math.Clamp(t, 0, 1);
        return t * t * (3 - 2 * t);
    }
}
