using System.Globalization;
using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Red, green, blue and opacity, each from 0 to 1.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color White = new(1, 1, 1);
    public static readonly Color Black = new(0, 0, 0);
    public static readonly Color Clear = new(0, 0, 0, 0);

    public Color WithAlpha(float alpha) => this with { A = alpha };

    public static Color Lerp(Color from, Color to, float fraction)
    {
        var mixed = Vector4.Lerp(new Vector4(from.R, from.G, from.B, from.A),
            new Vector4(to.R, to.G, to.B, to.A), fraction);
        return new Color(mixed.X, mixed.Y, mixed.Z, mixed.W);
    }

    /// <summary>
    /// Parses six or eight hexadecimal digits (red, green, blue, opacity) or the name of a theme colour. An opacity
    /// may follow: "ink0 .62".
    /// </summary>
    public static bool TryParse(string text, out Color color) => TryParse(text, Theme.Colors, out color);

    internal static bool TryParse(string text, IReadOnlyDictionary<string, Color> named, out Color color)
    {
        var space = text.IndexOf(' ');
        var name = space < 0 ? text : text[..space];
        if (!named.TryGetValue(name, out color) && !TryParseDigits(name, out color))
            return false;

        if (space < 0)
            return true;

        var isNumber = float.TryParse(text.AsSpan(space), NumberStyles.Float,
            CultureInfo.InvariantCulture, out var opacity);
        color = color.WithAlpha(color.A * opacity);
        return isNumber;
    }

    static bool TryParseDigits(string text, out Color color)
    {
        color = default;
        var digits = text.StartsWith('#') ? text[1..] : text;
        if (digits.Length is not (6 or 8)
            || !uint.TryParse(digits, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var value))
            return false;

        if (digits.Length == 6)
            value = value << 8 | 0xFF;

        color = new Color((value >> 24) / 255f, (value >> 16 & 0xFF) / 255f,
            (value >> 8 & 0xFF) / 255f, (value & 0xFF) / 255f);
        return true;
    }
}
