using System.Numerics;
using SkiaSharp;

namespace Ironveil.Engine;

/// <summary>A text in the world, centred at the object's position.</summary>
public sealed class WorldText : Billboard
{
    /// <summary>The height at which letters are painted, in pixels. This is about their size on the screen.</summary>
    const float PaintedSize = 32;

    /// <summary>The height of a letter in metres per unit of font size.</summary>
    const float MetresPerUnit = 0.008f;

    /// <summary>Width of the dark outline that keeps the letters readable on any background, in pixels.</summary>
    const float Outline = 5;

    /// <summary>Space around the letters for the outline, in pixels.</summary>
    const int Padding = 4;

    (string Text, float Size) painted;

    public string Text = "";
    public float FontSize = 32;

    /// <summary>
    /// Whether it is drawn over the finished picture: sharp at every resolution, in a readable size, and fading
    /// behind nearer labels.
    /// </summary>
    public bool IsLabel;

    /// <summary>The opacity of a label, from 0 to 1.</summary>
    public float Opacity = 1;

    /// <summary>The height of a letter in metres, at a scale of 1.</summary>
    internal float LetterHeight => FontSize * MetresPerUnit;

    private protected override bool IsStale => painted != (Text, FontSize);

    private protected override SKImage? Paint(out Vector2 size)
    {
        painted = (Text, FontSize);
        size = Vector2.Zero;
        if (string.IsNullOrWhiteSpace(Text))
            return null;

        using var layout = new TextLayout(new TextRequest(Text, Theme.Text("name"), PaintedSize, float.PositiveInfinity,
            Shortens: false, Tags: false));
        var width = (int)layout.Size.X + 2 * Padding;
        var height = (int)layout.Size.Y;
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Clear();
        using var outline = new SKPaint
        {
            Color = Theme.Color("ink0").ToSkia(),
            IsAntialias = true,
            Style = SKPaintStyle.Stroke,
            StrokeWidth = Outline,
            StrokeJoin = SKStrokeJoin.Round,
        };
        using var letters = new SKPaint { Color = SKColors.White, IsAntialias = true };
        foreach (var paint in new[] { outline, letters })
        {
            foreach (var piece in layout.PiecesAt(1))
            {
                var left = (width - layout.LineWidth(piece.Line)) / 2;
                surface.Canvas.DrawText(piece.Blob, left, piece.Line * layout.LineHeight + layout.Baseline, paint);
            }
        }

        size = new Vector2(width, height) * (LetterHeight / PaintedSize);
        return surface.Snapshot();
    }
}
