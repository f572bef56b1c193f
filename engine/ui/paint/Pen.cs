using System.Numerics;
using SkiaSharp;

namespace Ironveil.Engine;

/// <summary>
/// Draws a screen. Rectangles are given in design units from the top left corner of the design. Edges are rounded to
/// whole pixels, so that they are sharp in every window size. Without a canvas it only measures which area would be
/// drawn.
/// </summary>
sealed class Pen
{
    readonly SKPaint fill = new() { IsAntialias = true };
    readonly SKPaint stroke = new() { IsAntialias = true, IsStroke = true };
    readonly SKPaint picture = new() { IsAntialias = true };
    readonly SKPaint text = new() { IsAntialias = true, Shader = WhiteShader() };
    SKMatrix transform = SKMatrix.Identity;
    SKRect drawnArea;

    /// <summary>Clips what is measured; unlimited at first.</summary>
    SKRect limit = new(-1e6f, -1e6f, 1e6f, 1e6f);

    public SKCanvas? Canvas { get; set; }

    /// <summary>Collects every single area that is drawn while measuring.</summary>
    public AreaList? Covered { get; set; }

    /// <summary>The GPU that draws; null in main memory.</summary>
    public GRContext? Context { get; set; }

    /// <summary>Pixels per design unit.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>The top left corner of the design, in pixels.</summary>
    public Vector2 Origin { get; set; }

    /// <summary>The window, in pixels.</summary>
    public SKRect Window { get; set; }

    /// <summary>The area of the window in design units. It is at least as large as the design.</summary>
    public SKRect View =>
        SKRect.Create(-Origin.X / Scale, -Origin.Y / Scale, Window.Width / Scale, Window.Height / Scale);

    /// <summary>The opacity of everything drawn now, from 0 to 1.</summary>
    public float Opacity { get; set; } = 1;

    /// <summary>Replaces the drawn area that was collected so far, and returns the old one.</summary>
    public SKRect SwapDrawnArea(SKRect with)
    {
        var before = drawnArea;
        drawnArea = with;
        return before;
    }

    void AddDrawnArea(SKRect pixels)
    {
        if (Canvas is not null)
            return;

        pixels = SKRect.Intersect(transform.IsIdentity ? pixels : transform.MapRect(pixels), limit);
        Join(pixels);
        Covered?.Add(pixels);
    }

    /// <summary>Adds an area of the whole picture to the drawn area.</summary>
    public void Join(SKRect area)
    {
        if (!area.IsEmpty)
            drawnArea = drawnArea.IsEmpty ? area : SKRect.Union(drawnArea, area);
    }

    /// <summary>
    /// From now on, draws only inside an area. End it with <see cref="EndClip"/> and the value returned here.
    /// </summary>
    public SKRect BeginClip(SKRect area)
    {
        var before = limit;
        var pixels = ToPixels(area);
        if (Canvas is null)
        {
            limit = SKRect.Intersect(limit, transform.MapRect(pixels));
            return before;
        }

        Canvas.Save();
        Canvas.ClipRect(pixels, SKClipOperation.Intersect, antialias: !transform.IsIdentity);
        return before;
    }

    public void EndClip(SKRect before)
    {
        limit = before;
        Canvas?.Restore();
    }

    /// <summary>
    /// From now on, draws into a layer that is faded as a whole. End it with <see cref="EndLayer"/> and the value
    /// returned here.
    /// </summary>
    /// <param name="reach">
    /// The largest area that it can cover, in pixels of the whole picture. Large layers are slow.
    /// </param>
    public bool BeginLayer(float opacity, SKRect? reach = null)
    {
        if (opacity >= 1 || Canvas is null)
            return false;

        picture.ColorF = new SKColorF(1, 1, 1, opacity);
        if (reach is { } area && transform.IsIdentity)
            Canvas.SaveLayer(area, picture);
        else
            Canvas.SaveLayer(picture);

        return true;
    }

    public void EndLayer(bool begun)
    {
        if (begun)
            Canvas!.Restore();
    }

    /// <summary>
    /// Ends all transformations at once. <see cref="TreePainter.Measure"/> begins those of an object's parents, and
    /// ends them with this instead of <see cref="EndTransform"/>.
    /// </summary>
    public void ResetTransform() => transform = SKMatrix.Identity;

    public SKRect ToPixels(SKRect area)
    {
        var left = MathF.Round(area.Left * Scale + Origin.X);
        var top = MathF.Round(area.Top * Scale + Origin.Y);
        var right = MathF.Round(area.Right * Scale + Origin.X);
        var bottom = MathF.Round(area.Bottom * Scale + Origin.Y);
        // Keep squares square.
        if (MathF.Abs(area.Width - area.Height) < 0.01f)
            bottom = top + right - left;

        // Keep hairlines visible.
        return new SKRect(left, top, area.Width > 0 ? Math.Max(right, left + 1) : right,
            area.Height > 0 ? Math.Max(bottom, top + 1) : bottom);
    }

    float LineWidth(float width) => Math.Max(1, MathF.Round(width * Scale));

    /// <summary>
    /// From now on, rotates, scales or flips what is drawn, about a point. End it with <see cref="EndTransform"/> and
    /// the value returned here.
    /// </summary>
    public SKMatrix BeginTransform(Vector2 centre, in SKMatrix transformation)
    {
        var before = transform;
        var x = centre.X * Scale + Origin.X;
        var y = centre.Y * Scale + Origin.Y;
        var matrix = SKMatrix.CreateTranslation(x, y)
            .PreConcat(transformation)
            .PreConcat(SKMatrix.CreateTranslation(-x, -y));
        transform = transform.PreConcat(matrix);
        Canvas?.Save();
        Canvas?.Concat(matrix);
        return before;
    }

    public void EndTransform(in SKMatrix before)
    {
        transform = before;
        Canvas?.Restore();
    }

    public void Fill(SKRect area, Color color, float radius = 0)
    {
        if (color.A <= 0)
            return;

        var pixels = ToPixels(area);
        AddDrawnArea(pixels);
        if (Canvas is null)
            return;

        fill.ColorF = WithOpacity(color);
        Round(pixels, radius * Scale, fill);
    }

    /// <summary>Draws a line of that width inside the edge.</summary>
    public void Frame(SKRect area, Color color, float width, float radius)
    {
        if (color.A <= 0 || width <= 0)
            return;

        var pixels = ToPixels(area);
        AddDrawnArea(pixels);
        if (Canvas is null)
            return;

        var lineWidth = LineWidth(width);
        stroke.ColorF = WithOpacity(color);
        stroke.StrokeWidth = lineWidth;
        pixels.Inflate(-lineWidth / 2, -lineWidth / 2);
        Round(pixels, Math.Max(0, radius * Scale - lineWidth / 2), stroke);
    }

    /// <summary>Draws a line of that width at a distance outside the edge.</summary>
    public void Ring(SKRect area, Color color, float width, float distance, float radius)
    {
        area.Inflate(distance + width, distance + width);
        Frame(area, color, width, radius + distance + width);
    }

    /// <summary>Draws a rectangle, with rounded corners if the radius isn't 0.</summary>
    void Round(SKRect pixels, float radius, SKPaint paint)
    {
        if (radius > 0)
            Canvas!.DrawRoundRect(pixels, radius, radius, paint);
        else
            Canvas!.DrawRect(pixels, paint);
    }

    public void Gradient(SKRect area, GradientLook look, float radius)
    {
        var pixels = ToPixels(area);
        AddDrawnArea(pixels);
        if (Canvas is null)
            return;

        var end = look.Across ? new SKPoint(pixels.Right, pixels.Top) : new SKPoint(pixels.Left, pixels.Bottom);
        using var shader = SKShader.CreateLinearGradient(pixels.Location, end,
            Array.ConvertAll(look.Colors, c => c.ToSkia()), look.Places, SKShaderTileMode.Clamp);
        fill.Shader = shader;
        fill.ColorF = WithOpacity(Color.White);
        Round(pixels, radius * Scale, fill);
        fill.Shader = null;
    }

    public void Shadow(SKRect area, in Shadow shadow, float radius)
    {
        var reach = shadow.Blur * 3;
        var pixels = ToPixels(SKRect.Create(area.Left - reach, area.Top - reach + shadow.Down, area.Width + reach * 2,
            area.Height + reach * 2));
        AddDrawnArea(pixels);
        if (Canvas is null)
            return;

        picture.ColorF = WithOpacity(Color.Black.WithAlpha(shadow.Opacity));
        Canvas.DrawImage(ShadowCache.Get(area.Width, area.Height, radius, shadow.Blur), pixels,
            ShadowCache.Sampling, picture);
    }

    /// <param name="tint">A single colour that replaces all colours of the picture.</param>
    public void Picture(Sprite sprite, SKRect area, Color? tint, Color filter)
    {
        var pixels = ToPixels(area);
        AddDrawnArea(pixels);
        if (Canvas is null || pixels.Width < 1 || pixels.Height < 1)
            return;

        // A picture this much larger than any window is never seen as a whole.
        const int maxSize = 4096;
        // An enlarged picture needs more pixels. A single larger size is used, so that an animation doesn't create
        // many sizes.
        var enlargement = Canvas.TotalMatrix.ScaleX > 1.15f ? 1.5f : 1;
        var width = Math.Min((int)(pixels.Width * enlargement), maxSize);
        var height = Math.Min((int)(pixels.Height * enlargement), maxSize);
        if (PictureCache.Get(sprite, width, height, mask: tint is not null) is { } image)
            Picture(image, pixels, tint, filter);
    }

    /// <summary>
    /// Draws the small blurred picture of a <see cref="Backdrop"/>, enlarged. It is drawn again below everything that
    /// changes on the page, where a better filter would take a third of the frame time.
    /// </summary>
    public void Enlarged(SKImage image, SKRect area, Color filter)
    {
        var pixels = ToPixels(area);
        AddDrawnArea(pixels);
        if (Canvas is null)
            return;

        picture.ColorF = WithOpacity(Color.White.WithAlpha(filter.A));
        Canvas.DrawImage(image, pixels, new SKSamplingOptions(SKFilterMode.Linear), picture);
    }

    void Picture(SKImage image, SKRect pixels, Color? tint, Color filter)
    {
        picture.ColorF = WithOpacity(tint ?? Color.White.WithAlpha(filter.A));
        var colored = tint is null && filter.WithAlpha(1) != Color.White;
        if (colored)
            picture.ColorFilter = SKColorFilter.CreateBlendMode(filter.WithAlpha(1).ToSkia(), SKBlendMode.Modulate);

        Canvas!.DrawImage(image, pixels, new SKSamplingOptions(SKFilterMode.Linear), picture);
        if (!colored)
            return;

        picture.ColorFilter.Dispose();
        picture.ColorFilter = null;
    }

    /// <param name="color">For everything without a colour tag.</param>
    /// <param name="top">The top of the first line.</param>
    /// <param name="align">The fraction of the free width that goes to the left of a line.</param>
    public void Text(TextLayout layout, SKRect area, float top, float align, Color color)
    {
        var width = layout.Size.X;
        var left = area.Left + (area.Width - width) * align;
        // Tone marks and descenders may reach outside their line.
        var reach = layout.FontSize / 2;
        var all = ToPixels(SKRect.Create(left, top, width, layout.Size.Y));
        all.Inflate(reach * Scale, reach * Scale);
        AddDrawnArea(all);
        if (Canvas is null)
            return;

        foreach (var piece in layout.PiecesAt(Scale))
        {
            var x = (area.Left + (area.Width - layout.LineWidth(piece.Line)) * align) * Scale + Origin.X;
            var y = MathF.Round((top + piece.Line * layout.LineHeight + layout.Baseline) * Scale + Origin.Y);
            text.ColorF = WithOpacity(piece.Color is { } tint ? tint.WithAlpha(tint.A * color.A) : color);
            Canvas.DrawText(piece.Blob, x, y, text);
        }
    }

    /// <summary>Draws a bar with only its left corners rounded.</summary>
    public void LeftEdge(SKRect area, Color color, float radius)
    {
        var clip = BeginClip(area);
        Fill(new SKRect(area.Left, area.Top, area.Right + radius, area.Bottom), color, radius);
        EndClip(clip);
    }

    /// <summary>Draws a small triangle at the lower or upper edge of a plate, pointing away from it.</summary>
    public void Tip(SKRect plate, float middle, bool isUp, Color color)
    {
        const float halfWidth = 10;
        const float height = 8;
        var top = isUp ? plate.Top - height : plate.Bottom;
        var pixels = ToPixels(SKRect.Create(middle - halfWidth, top, halfWidth * 2, height));
        AddDrawnArea(pixels);
        if (Canvas is null)
            return;

        var (baseY, tipY) = isUp ? (pixels.Bottom, pixels.Top) : (pixels.Top, pixels.Bottom);
        using var builder = new SKPathBuilder();
        builder.AddPoly([new SKPoint(pixels.Left, baseY), new SKPoint(pixels.Right, baseY),
            new SKPoint(pixels.MidX, tipY)], close: true);
        using var path = builder.Detach();
        fill.ColorF = WithOpacity(color);
        Canvas.DrawPath(path, fill);
    }

    /// <summary>Draws the latest picture of a camera on the same GPU.</summary>
    public void Camera(ViewTexture view, SKRect area, Color filter)
    {
        var pixels = ToPixels(area);
        AddDrawnArea(pixels);
        if (Canvas is null || view.TextureId == 0 || Context is null)
            return;

        const uint texture2D = 0x0DE1;
        const uint rgba8 = 0x8058;
        using var texture = new GRBackendTexture(view.Width, view.Height, mipmapped: false,
            new GRGlTextureInfo(texture2D, view.TextureId, rgba8));
        using var image = SKImage.FromTexture(Context, texture, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888,
            view.IsCutOut ? SKAlphaType.Premul : SKAlphaType.Opaque);
        if (image is not null)
            Picture(image, pixels, tint: null, filter);
    }

    /// <summary>
    /// From now on, draws only inside a slice of a circle, clockwise from the top. End it with <see cref="EndSlice"/>.
    /// </summary>
    public void BeginSlice(SKRect area, float amount)
    {
        if (Canvas is null)
            return;

        var pixels = ToPixels(area);
        var reach = MathF.Max(pixels.Width, pixels.Height);
        using var builder = new SKPathBuilder();
        builder.MoveTo(pixels.MidX, pixels.MidY);
        builder.ArcTo(SKRect.Create(pixels.MidX - reach, pixels.MidY - reach, reach * 2, reach * 2), -90,
            360 * amount, forceMoveTo: false);
        builder.Close();
        using var slice = builder.Detach();
        Canvas.Save();
        Canvas.ClipPath(slice, SKClipOperation.Intersect, antialias: true);
    }

    public void EndSlice() => Canvas?.Restore();

    /// <summary>Draws an arc inside the area. Angles are in degrees, clockwise from the right.</summary>
    public void Arc(SKRect area, float from, float sweep, float width, Color color)
    {
        var pixels = ToPixels(area);
        AddDrawnArea(pixels);
        if (Canvas is null)
            return;

        stroke.ColorF = WithOpacity(color);
        stroke.StrokeWidth = width * Scale;
        pixels.Inflate(-width * Scale / 2, -width * Scale / 2);
        using var path = new SKPathBuilder();
        path.AddArc(pixels, from, sweep);
        using var arc = path.Detach();
        Canvas.DrawPath(arc, stroke);
    }

    /// <summary>
    /// Skia draws light text on dark backgrounds bolder than the font is, judging by the colour of the paint. A paint
    /// with a shader has no such colour, so this one-pixel white shader keeps the intended weight.
    /// </summary>
    static SKShader WhiteShader()
    {
        using var dot = new SKBitmap(new SKImageInfo(1, 1, SKColorType.Alpha8, SKAlphaType.Premul));
        dot.Erase(SKColors.White);
        using var image = SKImage.FromBitmap(dot);
        return image.ToShader();
    }

    SKColorF WithOpacity(Color color) => new(color.R, color.G, color.B, color.A * Opacity);
}
