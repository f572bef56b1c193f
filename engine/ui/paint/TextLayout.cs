using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Ironveil.Engine;

/// <summary>Everything that the lines of a text depend on.</summary>
/// <param name="Size">Font size; 0 uses that of the style.</param>
/// <param name="Width">The width at which lines break or names are shortened; infinite for neither.</param>
/// <param name="Shortens">Whether a line that is too wide ends with "…" instead of being broken.</param>
/// <param name="Tags">Whether colour tags are read; otherwise they are plain text.</param>
readonly record struct TextRequest(string Value, TextStyle Style, float Size, float Width, bool Shortens, bool Tags);

/// <summary>A text broken into lines of positioned glyphs, in design units.</summary>
sealed class TextLayout : IDisposable
{
    /// <summary>The glyphs of a line; <paramref name="To"/> is the index after the last one.</summary>
    readonly record struct Line(int From, int To, float Width);

    /// <summary>A possible line break: the index of the glyph after it, and the width of the line up to it.</summary>
    readonly record struct Break(int At, float Width);

    /// <summary>The latest positions at which the current line could end.</summary>
    struct Breaks
    {
        /// <summary>
        /// Thai only has spaces between phrases. A line ends at the last space if that fills at least this fraction of
        /// the width. Otherwise it is broken inside a phrase, between two syllables.
        /// </summary>
        const float FullEnough = 0.6f;

        Break word;
        Break syllable;
        Break unit;
        Break letter;

        public void Add(LineBreaks.Kind kind, Break lineBreak)
        {
            switch (kind)
            {
                case LineBreaks.Kind.Word:
                    word = lineBreak;
                    break;
                case LineBreaks.Kind.Syllable:
                    syllable = lineBreak;
                    break;
                case LineBreaks.Kind.Unit:
                    unit = lineBreak;
                    break;
                case LineBreaks.Kind.Letter:
                    letter = lineBreak;
                    break;
            }
        }

        public readonly Break Best(float lineWidth)
        {
            if (syllable.Width > word.Width && word.Width < lineWidth * FullEnough)
                return syllable;

            if (word.At > 0)
                return word;

            return unit.At > 0 ? unit : letter;
        }
    }

    /// <summary>The colour of the text from a letter on; null for the ordinary colour.</summary>
    readonly record struct Tint(int Letter, Color? Color);

    /// <summary>Glyphs of one colour on one line, ready to be drawn.</summary>
    public readonly record struct Piece(SKTextBlob Blob, int Line, Color? Color);

    readonly List<Glyph> glyphs = [];
    readonly List<Line> lines = [];
    readonly List<Tint> tints = [];
    readonly List<Piece> pieces = [];
    readonly string text;
    float piecesScale;

    public TextLayout(in TextRequest request)
    {
        Request = request;
        var style = request.Style;
        // Fonts have no glyph for a tab, so it becomes a space.
        text = (request.Tags ? ReadTags(request.Value) : request.Value).Replace('\t', '\u2002');
        if (style.Capitals)
            text = text.ToUpperInvariant();

        var isThai = text.AsSpan().ContainsAnyInRange('\u0E00', '\u0E7F');
        var styleSize = isThai ? style.ThaiSize : style.Size;
        FontSize = request.Size > 0 ? request.Size : styleSize;
        LineHeight = (isThai ? style.ThaiLine : style.Line) * FontSize / styleSize;

        // All scripts share the baseline at which the Latin font is vertically centred.
        var (ascent, descent) = style.Font.Latin.Measures;
        ascent = MathF.Round(ascent * FontSize);
        descent = MathF.Round(descent * FontSize);
        Baseline = MathF.Floor((LineHeight - ascent - descent) / 2) + ascent;

        for (var start = 0; start <= text.Length;)
        {
            var end = text.IndexOf('\n', start);
            if (end < 0)
                end = text.Length;

            AddParagraph(start, end);
            start = end + 1;
        }

        Size = new Vector2(lines.Max(l => l.Width), lines.Count * LineHeight);
    }

    public TextRequest Request { get; }

    public float FontSize { get; }

    public float LineHeight { get; }

    /// <summary>Distance from the top of a line.</summary>
    public float Baseline { get; }

    public Vector2 Size { get; }

    public float LineWidth(int line) => lines[line].Width;

    /// <summary>Distance from the start of the first line to the position before a letter.</summary>
    public float CaretAt(int letter)
    {
        var x = 0f;
        foreach (var glyph in glyphs)
        {
            if (glyph.Letter >= letter)
                break;

            x += Advance(glyph);
        }

        return x;
    }

    /// <summary>The outline of the first line, with its baseline at y.</summary>
    public SKPath Outline(float x, float y)
    {
        using var outline = new SKPathBuilder();
        foreach (var glyph in glyphs)
        {
            using var path = glyph.Face.WithSize(FontSize).GetGlyphPath(glyph.Id);
            if (path is not null)
                outline.AddPath(path, x + glyph.Right * FontSize, y - glyph.Up * FontSize);

            x += Advance(glyph);
        }

        return outline.Detach();
    }

    /// <summary>Everything to draw, for a scale in pixels per design unit.</summary>
    public List<Piece> PiecesAt(float scale)
    {
        if (piecesScale == scale)
            return pieces;

        DropPieces();
        piecesScale = scale;
        for (var i = 0; i < lines.Count; i++)
            AddPieces(i, scale);

        return pieces;
    }

    /// <summary>Thai letters and marks without a width get no extra spacing.</summary>
    float Advance(in Glyph glyph)
    {
        var isSpaced = Request.Style.Spacing > 0 && glyph.Advance > 0 && !FontRole.IsThai(LetterOf(glyph));
        return (glyph.Advance + (isSpaced ? Request.Style.Spacing : 0)) * FontSize;
    }

    char LetterOf(in Glyph glyph) => glyph.Letter < text.Length ? text[glyph.Letter] : ' ';

    void AddParagraph(int start, int end)
    {
        var first = glyphs.Count;
        TextShaper.Append(glyphs, text[start..end], start, Request.Style.Font, Request.Style.EvenDigits);
        if (Request.Shortens)
        {
            Shorten(first);
            return;
        }

        Wrap(first);
    }

    /// <summary>
    /// Fills lines with the glyphs from <paramref name="first"/> on. Each line ends at the last break that fits.
    /// </summary>
    void Wrap(int first)
    {
        var lineStart = first;
        var breaks = default(Breaks);
        var width = 0f;
        var visibleWidth = 0f;
        for (var i = first; i < glyphs.Count; i++)
        {
            var glyph = glyphs[i];
            if (i > lineStart && glyph.Letter != glyphs[i - 1].Letter)
                breaks.Add(LineBreaks.KindBefore(text, glyph.Letter), new Break(i, visibleWidth));

            width += Advance(glyph);
            // Spaces at the end of a line may lie outside.
            if (!char.IsWhiteSpace(LetterOf(glyph)))
                visibleWidth = width;

            if (visibleWidth <= Request.Width + 0.01f || breaks.Best(Request.Width) is not { At: > 0 } end)
                continue;

            lines.Add(new Line(lineStart, end.At, end.Width));
            lineStart = end.At;
            // The glyphs after the break are measured again, as the start of the next line.
            i = lineStart - 1;
            breaks = default;
            width = 0;
            visibleWidth = 0;
        }

        lines.Add(new Line(lineStart, glyphs.Count, visibleWidth));
    }

    /// <summary>Cuts the line at its width and ends it with "…".</summary>
    void Shorten(int first)
    {
        var width = 0f;
        for (var i = first; i < glyphs.Count; i++)
            width += Advance(glyphs[i]);

        if (width > Request.Width + 0.01f)
        {
            var dots = new List<Glyph>();
            TextShaper.Append(dots, "…", first: 0, Request.Style.Font, evenDigits: false);
            var available = Request.Width - dots.Sum(d => d.Advance * FontSize);
            var end = glyphs.Count;
            while (end > first && (width > available || !CanEndAt(end)))
            {
                end--;
                width -= Advance(glyphs[end]);
            }

            // The dots belong to the first letter that was cut off.
            var letter = end < glyphs.Count ? glyphs[end].Letter : 0;
            glyphs.RemoveRange(end, glyphs.Count - end);
            foreach (var dot in dots)
            {
                glyphs.Add(dot with { Letter = letter });
                width += dot.Advance * FontSize;
            }
        }

        lines.Add(new Line(first, glyphs.Count, width));
    }

    /// <summary>Whether a shortened text may end before that glyph: not inside a letter, nor after a space.</summary>
    bool CanEndAt(int index)
    {
        var last = glyphs[index - 1];
        var splitsLetter = index < glyphs.Count && glyphs[index].Letter == last.Letter;
        return !splitsLetter && !char.IsWhiteSpace(LetterOf(last));
    }

    void AddPieces(int index, float scale)
    {
        var line = lines[index];
        using var builder = new SKTextBlobBuilder();
        var ids = new List<ushort>();
        var positions = new List<SKPoint>();
        var x = 0f;
        Color? color = null;
        FontFace? face = null;

        void EndRun()
        {
            if (ids.Count > 0)
                builder.AddPositionedRun(CollectionsMarshal.AsSpan(ids), face!.WithSize(FontSize * scale),
                    CollectionsMarshal.AsSpan(positions));

            ids.Clear();
            positions.Clear();
        }

        void EndPiece()
        {
            EndRun();
            if (builder.Build() is { } blob)
                pieces.Add(new Piece(blob, index, color));
        }

        for (var i = line.From; i < line.To; i++)
        {
            var glyph = glyphs[i];
            var nextColor = ColorAt(glyph.Letter);
            if (nextColor != color)
            {
                EndPiece();
                color = nextColor;
            }

            if (!ReferenceEquals(face, glyph.Face))
            {
                EndRun();
                face = glyph.Face;
            }

            ids.Add(glyph.Id);
            positions.Add(new SKPoint((x + glyph.Right * FontSize) * scale, -glyph.Up * FontSize * scale));
            x += Advance(glyph);
        }

        EndPiece();
    }

    Color? ColorAt(int letter)
    {
        Color? color = null;
        foreach (var tint in tints)
        {
            if (tint.Letter > letter)
                break;

            color = tint.Color;
        }

        return color;
    }

    /// <summary>
    /// Removes the colour tags from a text and remembers their ranges. Anything else in angle brackets is text.
    /// </summary>
    string ReadTags(string text)
    {
        if (!text.Contains('<'))
            return text;

        var result = new System.Text.StringBuilder(text.Length);
        var open = new Stack<Color?>();
        for (var i = 0; i < text.Length; i++)
        {
            var remaining = text.AsSpan(i);
            if (remaining.StartsWith("</color>", StringComparison.OrdinalIgnoreCase) && open.Count > 0)
            {
                open.Pop();
                tints.Add(new Tint(result.Length, open.Count > 0 ? open.Peek() : null));
                i += "</color>".Length - 1;
            }
            else if (remaining.StartsWith("<color=", StringComparison.OrdinalIgnoreCase)
                && remaining.IndexOf('>') is var end and > 0
                && Color.TryParse(remaining["<color=".Length..end].Trim('"').ToString(), out var color))
            {
                open.Push(color);
                tints.Add(new Tint(result.Length, color));
                i += end;
            }
            else
            {
                result.Append(text[i]);
            }
        }

        return result.ToString();
    }

    void DropPieces()
    {
        foreach (var piece in pieces)
            piece.Blob.Dispose();

        pieces.Clear();
        piecesScale = 0;
    }

    public void Dispose() => DropPieces();
}
