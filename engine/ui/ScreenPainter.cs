using SkiaSharp;

namespace Ironveil.Engine;

/// <summary>Draws the canvases, each screen into a surface of its own, and only when something on it changed.</summary>
static class ScreenPainter
{
    public static void MarkChanged(UiRect rect)
    {
    }

    /// <summary>Draws everything that is shown, at the window's own pixels.</summary>
    /// <param name="context">The GPU that surfaces are made on; none draws in main memory.</param>
    public static void Draw(SKCanvas canvas, GRContext? context, int width, int height)
    {
    }
}
