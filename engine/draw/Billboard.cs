using System.Numerics;
using SkiaSharp;

namespace Ironveil.Engine;

/// <summary>A flat picture that stands in the world, at its object's place and scale. It can be read from both sides.</summary>
public abstract class Billboard : Component
{
    uint texture;

    public Color Color = Color.White;

    /// <summary>One that shows through walls keeps the picture in sight everywhere.</summary>
    [Optional] public Material? Material;

    /// <summary>In metres, at a scale of 1.</summary>
    internal Vector2 Size { get; private set; }

    /// <summary>Whether the picture has to be made anew.</summary>
    private protected abstract bool IsStale { get; }

    /// <summary>Makes the picture, and says how wide and high it stands in the world; null shows nothing.</summary>
    private protected abstract SKImage? Paint(out Vector2 size);

    protected internal override void WhenEnabled() => BillboardPainter.Shown.Add(this);

    protected internal override void WhenDisabled() => BillboardPainter.Shown.Remove(this);

    protected internal override void WhenDestroyed() => Free();

    /// <summary>The picture on the graphics card; 0 when there is none.</summary>
    internal uint UpdateTexture()
    {
        if (!IsStale)
            return texture;

        Free();
        using var image = Paint(out var size);
        Size = size;
        if (image is null)
            return 0;

        return texture = TextureSampling.Load(image, repeats: false);
    }

    void Free()
    {
        if (texture != 0)
            Raylib_cs.Rlgl.UnloadTexture(texture);

        texture = 0;
    }
}
