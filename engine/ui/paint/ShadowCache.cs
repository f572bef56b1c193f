using SkiaSharp;

namespace Ironveil.Engine;

/// <summary>
/// The shadows of rounded rectangles, drawn once per size. They are stored small, since a blur has no fine detail.
/// </summary>
static class ShadowCache
{
    /// <summary>Design units per pixel.</summary>
    const float Coarseness = 4;

    const int MaxShadows = 64;

    public static readonly SKSamplingOptions Sampling = new(SKCubicResampler.Mitchell);

    static readonly Dictionary<(float, float, float, float), SKImage> Shadows = [];

    /// <summary>The shadow of a rounded rectangle, with a margin of three times the blur.</summary>
    public static SKImage Get(float width, float height, float radius, float blur)
    {
        var key = (MathF.Round(width), MathF.Round(height), radius, blur);
        if (Shadows.TryGetValue(key, out var shadow))
            return shadow;

        if (Shadows.Count >= MaxShadows)
            Shadows.Clear();

        var margin = blur * 3;
        var info = new SKImageInfo(
            (int)MathF.Ceiling((width + margin * 2) / Coarseness),
            (int)MathF.Ceiling((height + margin * 2) / Coarseness), SKColorType.Alpha8);
        using var surface = SKSurface.Create(info);
        using var filter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur);
        using var paint = new SKPaint { IsAntialias = true, MaskFilter = filter };
        surface.Canvas.Clear();
        surface.Canvas.Scale(info.Width / (width + margin * 2), info.Height / (height + margin * 2));
        surface.Canvas.DrawRoundRect(margin, margin, width, height, radius, radius, paint);
        return Shadows[key] = surface.Snapshot();
    }
}
