/*
 * Composes sheets, each a raster surface of its own made by MakeSheet, onto one main-memory
 * surface through DrawSheet, and CaptureScene takes the result from there.
 */
using SkiaSharp;

namespace Ironveil.Engine;

/// <summary>Draws screens without a window: for tests, and for pictures of templates.</summary>
class MemoryTarget : ScreenTarget, IDisposable
{
    readonly SKPaint paint = new();

    public MemoryTarget(int width, int height)
    {
        Width = width;
        Height = height;
        Surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888));
    }

    public SKSurface Surface { get; }

    public override GRContext? Context => null;

    public override SKImage CaptureScene() => Surface.Snapshot();

    public override ScreenSheet MakeSheet(int width, int height) => new Sheet(width, height);

    public override void BeginDrawingSheets()
    {
    }

    public override void EndDrawingSheets()
    {
    }

    public override void DrawSheet(ScreenSheet sheet, SKRect part, in SKMatrix matrix, float opacity)
    {
        var canvas = Surface.Canvas;
        canvas.Save();
        // Applied before the clip, so that the part is given in sheet pixels and the clip moves
        // and turns with the sheet.
        canvas.Concat(matrix);
        canvas.ClipRect(part);
        paint.ColorF = new SKColorF(1, 1, 1, opacity);
        // A move by whole pixels, such as (3, 5), copies pixels exactly with Nearest; a scale of
        // 1.1 or a rotation lands between pixels and needs Linear.
        var isOnlyMoved = matrix is { ScaleX: 1, ScaleY: 1, SkewX: 0, SkewY: 0 };
        canvas.DrawSurface(((Sheet)sheet).Surface, 0, 0,
            new SKSamplingOptions(isOnlyMoved ? SKFilterMode.Nearest : SKFilterMode.Linear), paint);
        canvas.Restore();
    }

    /// <summary>
    /// Sheets are not disposed here; whoever called MakeSheet has to do that.
    /// </summary>
    public void Dispose()
    {
        Surface.Dispose();
        paint.Dispose();
    }

    sealed class Sheet(int width, int height) : ScreenSheet
    {
        public SKSurface Surface { get; } = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888));

        public override SKCanvas Canvas => Surface.Canvas;

        public override void Dispose() => Surface.Dispose();
    }
}
