using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Measures lines of text, for controls that work with single letters.</summary>
public static class TextMeasure
{
    /// <summary>Width and line height of a text without wrapping.</summary>
    public static Vector2 Size(string text, string style, float fontSize = 0)
    {
        using var layout = CreateLayout(text, style, fontSize);
        return layout.Size;
    }

    /// <summary>Distance from the start of the line to the position before a letter.</summary>
    public static float CaretAt(string text, string style, int index)
    {
        using var layout = CreateLayout(text, style);
        return layout.CaretAt(index);
    }

    /// <summary>
    /// Index of the position between letters that is nearest to a distance from the start of the line.
    /// </summary>
    public static int IndexAt(string text, string style, float distance)
    {
        using var layout = CreateLayout(text, style);
        var best = 0;
        for (var index = 0; ; index = Next(text, index))
        {
            if (MathF.Abs(layout.CaretAt(index) - distance) < MathF.Abs(layout.CaretAt(best) - distance))
                best = index;

            if (index >= text.Length)
                return best;
        }
    }

    /// <summary>The next position for the caret. A Thai vowel or tone mark stays with its letter.</summary>
    public static int Next(string text, int index)
    {
        do
            index++;
        while (index < text.Length && IsInside(text, index));

        return Math.Min(index, text.Length);
    }

    public static int Previous(string text, int index)
    {
        do
            index--;
        while (index > 0 && IsInside(text, index));

        return Math.Max(index, 0);
    }

    static bool IsInside(string text, int index) => LineBreaks.IsMark(text[index]) || char.IsLowSurrogate(text[index]);

    static TextLayout CreateLayout(string text, string style, float fontSize = 0) =>
        new(new TextRequest(text, Theme.Text(style), fontSize, float.PositiveInfinity, Shortens: false, Tags: false));
}
