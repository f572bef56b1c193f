namespace Ironveil.Engine;

/// <summary>A picture that a camera draws and an <see cref="Image"/> shows.</summary>
public sealed class ViewTexture(int width, int height)
{
    public int Width { get; } = width;

    public int Height { get; } = height;

    /// <summary>Keeps the picture that it has: neither its camera nor an image that shows it works for it.</summary>
    public bool IsStill { get; set; }

    /// <summary>OpenGL name of the finished picture, its first row at the bottom; 0 before a camera has drawn it.</summary>
    internal uint TextureId => Finished?.Color ?? 0;

    /// <summary>Goes up with every picture, so that a screen knows when it has to draw anew.</summary>
    internal int Version { get; set; }

    /// <summary>See-through where no model stands.</summary>
    internal bool IsCutOut { get; set; }

    internal PictureBuffer? Scene { get; set; }

    internal PictureBuffer? Finished { get; set; }
}
