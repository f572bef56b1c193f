namespace Ironveil.Engine;

/// <summary>A texture that a camera draws and an <see cref="Image"/> shows.</summary>
public sealed class ViewTexture(int width, int height)
{
    public int Width { get; } = width;

    public int Height { get; } = height;

    /// <summary>Whether it keeps its current picture. The camera then stops drawing it.</summary>
    public bool IsStill { get; set; }

    /// <summary>
    /// Whether the current picture contains all models. New ones are missing until other threads have built them.
    /// Always false for a view of the map.
    /// </summary>
    public bool IsComplete { get; set; }

    /// <summary>
    /// The OpenGL texture of the finished picture, with its first row at the bottom; 0 before a camera has drawn it.
    /// </summary>
    internal uint TextureId => Finished?.Color ?? 0;

    /// <summary>Increases with every picture, so that screens know when to redraw.</summary>
    internal int Version { get; set; }

    /// <summary>Whether it is transparent where no model is drawn.</summary>
    internal bool IsCutOut { get; set; }

    internal PictureBuffer? Scene { get; set; }

    internal PictureBuffer? Finished { get; set; }
}
