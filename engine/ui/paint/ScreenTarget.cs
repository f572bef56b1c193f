using SkiaSharp;

namespace Ironveil.Engine;

/// <summary>What the pictures of screens are laid onto: the window, or a picture in main memory.</summary>
abstract class ScreenTarget
{
    public int Width { get; protected set; }

    public int Height { get; protected set; }

    /// <summary>The GPU that draws; none in main memory.</summary>
    public abstract GRContext? Context { get; }

    /// <summary>What is there already: the scene.</summary>
    public abstract SKImage? Behind();

    public abstract ScreenSheet MakeSheet(int width, int height);

    /// <summary>All sheets are drawn; from here on they are laid onto the target, lowest first.</summary>
    public abstract void BeginLaying();

    /// <summary>Lays a part of a sheet onto the target.</summary>
    /// <param name="place">From the sheet's pixels to those of the target.</param>
    public abstract void Lay(ScreenSheet sheet, SKRect part, in SKMatrix place, float opacity);

    public abstract void EndLaying();
}

/// <summary>The picture of one screen. It stays until the screen looks different.</summary>
abstract class ScreenSheet : IDisposable
{
    public abstract SKCanvas Canvas { get; }

    public abstract void Dispose();
}
