using HarfBuzzSharp;
using Buffer = HarfBuzzSharp.Buffer;

namespace Ironveil.Engine;

/// <summary>One drawn sign of a text. Lengths are shares of the font size.</summary>
/// <param name="Letter">Index of the first letter that it stands for.</param>
/// <param name="Advance">From here to the next sign.</param>
/// <param name="Right">Where it is drawn, from its place on the line.</param>
readonly record struct Glyph(FontFace Face, ushort Id, int Letter, float Advance, float Right, float Up);

/// <summary>Turns letters into placed signs, and remembers them: most texts are drawn again and again.</summary>
static class TextShaper
{
    /// <summary>Signs, not texts: those of many screens, but no more than half a megabyte of a chat's long lines.</summary>
    const int MostKept = 16384;

    static readonly Buffer Buffer = new();
    static readonly Dictionary<(FontFace, string, bool), Glyph[]> Known = [];
    static readonly Feature[] EvenDigits = [new(new Tag('t', 'n', 'u', 'm'), 1)];
    static int kept;

    /// <summary>Appends the signs of a text without line breaks, each run of letters in the font that has them.</summary>
    /// <param name="first">Index of the text's first letter in the whole text.</param>
    public static void Append(List<Glyph> glyphs, string text, int first, FontRole font, bool evenDigits)
    {
        var start = 0;
        FontFace? face = null;
        for (var i = 0; i < text.Length; i++)
        {
            // A mark belongs to the letter before it, a space to any font.
            if (face is not null && (LineBreaks.IsMark(text[i]) || char.IsLowSurrogate(text[i])))
                continue;

            var codePoint = char.IsHighSurrogate(text[i]) && i + 1 < text.Length && char.IsLowSurrogate(text[i + 1])
                ? char.ConvertToUtf32(text[i], text[i + 1])
                : text[i];
            var next = font.For(codePoint);
            if (ReferenceEquals(next, face))
                continue;

            if (face is not null)
                AppendRun(glyphs, text[start..i], first + start, face, evenDigits);

            (start, face) = (i, next);
        }

        if (face is not null)
            AppendRun(glyphs, text[start..], first + start, face, evenDigits);
    }

    static void AppendRun(List<Glyph> glyphs, string text, int first, FontFace face, bool evenDigits)
    {
        if (!Known.TryGetValue((face, text, evenDigits), out var run))
        {
            if (kept >= MostKept)
            {
                Known.Clear();
                kept = 0;
            }

            Known[(face, text, evenDigits)] = run = Shape(text, face, evenDigits);
            kept += run.Length;
        }

        foreach (var glyph in run)
            glyphs.Add(glyph with { Letter = glyph.Letter + first });
    }

    static Glyph[] Shape(string text, FontFace face, bool evenDigits)
    {
        Buffer.ClearContents();
        Buffer.AddUtf16(text);
        Buffer.GuessSegmentProperties();
        Buffer.Direction = Direction.LeftToRight;
        face.Shaper.Shape(Buffer, evenDigits ? EvenDigits : []);
        var infos = Buffer.GetGlyphInfoSpan();
        var places = Buffer.GetGlyphPositionSpan();
        var glyphs = new Glyph[infos.Length];
        var unit = 1 / face.UnitsPerEm;
        for (var i = 0; i < glyphs.Length; i++)
        {
            glyphs[i] = new Glyph(face, (ushort)infos[i].Codepoint, (int)infos[i].Cluster,
                places[i].XAdvance * unit, places[i].XOffset * unit, places[i].YOffset * unit);
        }

        return glyphs;
    }
}
