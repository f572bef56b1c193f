using System.Numerics;

namespace Ironveil.Engine;

/// <summary>A picture for screens, from an SVG, PNG or JPEG file. It is drawn at the window's own pixels.</summary>
public sealed class Sprite
{
    internal Sprite(AssetFile file, Vector2 size)
    {
        File = file;
        Size = size;
    }

    internal AssetFile File { get; }

    public string Name => File.Path;

    /// <summary>In design pixels.</summary>
    public Vector2 Size { get; }

    internal static Sprite? Read(AssetFile file) => new(file, Vector2.One);
}
