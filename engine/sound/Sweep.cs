using System.Globalization;

namespace Ironveil.Engine;

/// <summary>
/// A value that changes from one number to another, written as "9000>900". Equal steps of pitch take equal times.
/// </summary>
readonly record struct Sweep(float From, float To)
{
    public bool Changes => From != To;

    public bool IsSet => From > 0;

    public float ValueAt(float fraction) => Changes ? From * MathF.Pow(To / From, Math.Clamp(fraction, 0, 1)) : From;

    public static bool TryRead(string text, out Sweep sweep)
    {
        var parts = text.Split('>');
        sweep = default;
        if (parts.Length > 2 || !TryNumber(parts[0], out var from) || !TryNumber(parts[^1], out var to))
            return false;

        sweep = new Sweep(from, to);
        return true;
    }

    static bool TryNumber(string text, out float number) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out number) && float.IsFinite(number);
}
