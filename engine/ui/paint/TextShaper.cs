using HarfBuzzSharp;
using Buffer = HarfBuzzSharp.Buffer;

namespace Ironveil.Engine;

/// <summary>One glyph of a text. Lengths are fractions of the font size.</summary>
/// <param name="Letter">Index of the first letter that it represents.</param>
/// <param name="Advance">Distance to the next glyph.</param>
/// <param name="Right">Offset at which it is drawn, from its position on the line.</param>
readonly record struct Glyph(FontFace Face, ushort Id, int Letter, float Advance, float Right, float Up);

/// <summary>
/// Converts letters to positioned glyphs and caches the results, since most texts are drawn repeatedly.
/// </summary>
static class TextShaper
{
    /// <summary>
    /// The maximum number of cached glyphs: enough for many screens, but limited to half a megabyte when long chat
    /// lines come in.
    /// </summary>
    const int MaxCachedGlyphs = 16384;

    static readonly Buffer Buffer = new();
    static readonly Dictionary<(FontFace, string, bool), Glyph[]> Cache = [];
    static readonly Feature[] EvenDigits = [new(new Tag('t', 'n', 'u', 'm'), 1)];
    static int cachedGlyphs;

    /// <summary>
    /// Appends the glyphs of a text without line breaks. Each run of letters uses a font that has them.
    /// </summary>
    /// <param name="first">Index of the first letter in the whole text.</param>
    public static void Append(List<Glyph> glyphs, string text, int first, FontRole font, bool evenDigits)
    {
        var start = 0;
        FontFace? face = null;
        for (var i = 0; i < text.Length; i++)
        {
            // Marks belong to the letter before them.
            if (face is not null && (LineBreaks.IsMark(text[i]) || char.IsLowSurrogate(text[i])))
                continue;

            var codePoint = char.IsHighSurrogate(text[i]) && i + 1 < text.Length && char.IsLowSurrogate(text[i + 1])
                ? char.ConvertToUtf32(text[i], text[i + 1])
                : text[i];
            var next = font.FaceFor(codePoint);
            if (ReferenceEquals(next, face))
                continue;

            if (face is not null)
                AppendRun(glyphs, text[start..i], first + start, face, evenDigits);

            start = i;
            face = next;
        }

        if (face is not null)
            AppendRun(glyphs, text[start..], first + start, face, evenDigits);
    }

    static void AppendRun(List<Glyph> glyphs, string text, int first, FontFace face, bool evenDigits)
    {
        if (!Cache.TryGetValue((face, text, evenDigits), out var run))
        {
            if (cachedGlyphs >= MaxCachedGlyphs)
            {
                Cache.Clear();
                cachedGlyphs = 0;
            }

            Cache[(face, text, evenDigits)] = run = Shape(text, face, evenDigits);
            cachedGlyphs += run.Length;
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
        var positions = Buffer.GetGlyphPositionSpan();
        var glyphs = new Glyph[infos.Length];
        var unit = 1 / face.UnitsPerEm;
        for (var i = 0; i < glyphs.Length; i++)
        {
            glyphs[i] = new Glyph(face, (ushort)infos[i].Codepoint, (int)infos[i].Cluster,
                positions[i].XAdvance * unit, positions[i].XOffset * unit, positions[i].YOffset * unit);
        }

        return glyphs;
    }
}
