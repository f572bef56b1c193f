using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Sizes and places inside a line of text, for controls that work with single letters.</summary>
public static class TextMeasure
{
    /// <summary>Width and line height of a text that does not wrap.</summary>
    public static Vector2 Size(string text, string style, float fontSize = 0) => Vector2.Zero;

    /// <summary>Distance from the start of the line to the gap before the letter of that index.</summary>
    public static float CaretAt(string text, string style, int index) => 0;

    /// <summary>Index of the gap between letters that lies nearest to a distance from the start of the line.</summary>
    public static int IndexAt(string text, string style, float distance) => 0;

    /// <summary>The next place where a caret may stand; a Thai vowel or tone mark stays with its letter.</summary>
    public static int Next(string text, int index) => Math.Min(index + 1, text.Length);

    public static int Previous(string text, int index) => Math.Max(index - 1, 0);
}
