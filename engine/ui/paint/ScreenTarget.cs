using SkiaSharp;

namespace Ironveil.Engine;

/// <summary>What the pictures of the screens are drawn onto: the window, or a picture in main memory.</summary>
abstract class ScreenTarget
{
    public int Width { get; protected set; }

    public int Height { get; protected set; }

    /// <summary>The GPU that draws; null in main memory.</summary>
    public abstract GRContext? Context { get; }

    /// <summary>A picture of the scene that was drawn below the screens.</summary>
    public abstract SKImage? CaptureScene();

    public abstract ScreenSheet MakeSheet(int width, int height);

    /// <summary>Called when all sheets are drawn and will now be copied to the target, lowest first.</summary>
    public abstract void BeginDrawingSheets();

    /// <summary>Draws part of a sheet onto the target.</summary>
    /// <param name="matrix">Converts pixels of the sheet to pixels of the target.</param>
    public abstract void DrawSheet(ScreenSheet sheet, SKRect part, in SKMatrix matrix, float opacity);

    public abstract void EndDrawingSheets();
}

/// <summary>The surface with the picture of one screen. It is kept until the screen changes.</summary>
abstract class ScreenSheet : IDisposable
{
    public abstract SKCanvas Canvas { get; }

    public abstract void Dispose();
}
