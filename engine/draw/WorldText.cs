using System.Numerics;
using SkiaSharp;

namespace Ironveil.Engine;

/// <summary>A text that stands in the world, with its middle at the object's place.</summary>
public sealed class WorldText : Billboard
{
    /// <summary>Letters are painted this high, in pixels: about what they measure on the screen.</summary>
    const float PaintedSize = 32;

    /// <summary>Metres that a letter is high for each unit of the font size.</summary>
    const float MetresAUnit = 0.008f;

    /// <summary>Of the plate behind the letters: space at the sides and corners, in pixels.</summary>
    const int Padding = 12;
    const float Corner = 5;
    const float PlateOpacity = 0.76f;

    (string Text, float Size) painted;

    public string Text = "";
    public float FontSize = 32;

    /// <summary>
    /// In the window it is drawn over the finished picture: sharp at every resolution, at a size that can be read, and
    /// giving way to a nearer one.
    /// </summary>
    public bool IsLabel;

    /// <summary>Metres that a letter is high, at a scale of 1.</summary>
    internal float LetterHeight => FontSize * MetresAUnit;

    private protected override bool IsStale => painted != (Text, FontSize);

    private protected override SKImage? Paint(out Vector2 size)
    {
        painted = (Text, FontSize);
        size = Vector2.Zero;
        if (string.IsNullOrWhiteSpace(Text))
            return null;

        using var layout = new TextLayout(new TextRequest(Text, Theme.Text("name"), PaintedSize, float.PositiveInfinity, Shortens: false, Tags: false));
        var (width, height) = ((int)layout.Size.X + 2 * Padding, (int)layout.Size.Y);
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Clear();
        // It keeps the letters readable before any ground.
        using var plate = new SKPaint { Color = Theme.Color("ink0").WithAlpha(PlateOpacity).ToSkia(), IsAntialias = true };
        using var letters = new SKPaint { Color = SKColors.White, IsAntialias = true };
        surface.Canvas.DrawRoundRect(0, 0, width, height, Corner, Corner, plate);
        foreach (var piece in layout.PiecesAt(1))
            surface.Canvas.DrawText(piece.Blob, (width - layout.LineWidth(piece.Line)) / 2, piece.Line * layout.LineHeight + layout.Baseline, letters);

        size = new Vector2(width, height) * (LetterHeight / PaintedSize);
        return surface.Snapshot();
    }
}
