using HarfBuzzSharp;
using SkiaSharp;
using SkiaSharp.HarfBuzz;

namespace Ironveil.Engine;

/// <summary>One font file of the system, ready for shaping and drawing.</summary>
sealed class FontFace(SKTypeface typeface)
{
    /// <summary>The font size at which the metrics are read.</summary>
    const float Reference = 1000;

    readonly Dictionary<float, SKFont> sizes = [];
    readonly SKFont font = new(typeface, Reference);
    Font? shaper;

    public SKTypeface Typeface => typeface;

    /// <summary>Height above the baseline and depth below it, as fractions of the font size.</summary>
    public (float Ascent, float Descent) Measures =>
        (-font.Metrics.Ascent / Reference, font.Metrics.Descent / Reference);

    public bool Has(int codePoint) => font.ContainsGlyph(codePoint);

    /// <summary>Works in font units, so that a shaped text can be used at every size.</summary>
    public Font Shaper => shaper ??= MakeShaper();

    public float UnitsPerEm => typeface.UnitsPerEm;

    /// <param name="size">In pixels.</param>
    public SKFont WithSize(float size)
    {
        if (sizes.TryGetValue(size, out var cached))
            return cached;

        // Best fit and animated sizes request many different sizes.
        if (sizes.Count > 64)
            sizes.Clear();

        return sizes[size] = new SKFont(typeface, size)
        {
            Edging = SKFontEdging.Antialias,
            Hinting = SKFontHinting.Slight,
            Subpixel = true,
            LinearMetrics = true,
        };
    }

    Font MakeShaper()
    {
        // On a system without any font there is no file, and texts stay empty.
        using var blob = typeface.OpenStream(out var index)?.ToHarfBuzzBlob() ?? Blob.Empty;
        using var face = new Face(blob, index) { UnitsPerEm = typeface.UnitsPerEm };
        var shaper = new Font(face);
        shaper.SetFunctionsOpenType();
        // A file that holds many weights and widths is shaped in the one that is drawn.
        if (typeface.VariationDesignPosition is { Length: > 0 } position)
            shaper.SetVariationCoordsDesign(Array.ConvertAll(position, axis => axis.Value));

        return shaper;
    }
}
