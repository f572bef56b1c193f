using System.Numerics;
using SkiaSharp;

namespace Ironveil.Engine;

/// <summary>A flat picture in the world, at its object's position and scale. It is readable from both sides.</summary>
public abstract class Billboard : Component
{
    uint texture;

    public Color Color = Color.White;

    /// <summary>With a material that shows through walls, the picture is always visible.</summary>
    [Optional] public Material? Material;

    /// <summary>In metres, at a scale of 1.</summary>
    internal Vector2 Size { get; private set; }

    /// <summary>Whether the picture must be painted again.</summary>
    private protected abstract bool IsStale { get; }

    /// <summary>Paints the picture and returns its size in the world; null shows nothing.</summary>
    private protected abstract SKImage? Paint(out Vector2 size);

    protected internal override void WhenEnabled() => BillboardPainter.Active.Add(this);

    protected internal override void WhenDisabled() => BillboardPainter.Active.Remove(this);

    protected internal override void WhenDestroyed() => Free();

    /// <summary>The texture on the graphics card; 0 without a picture.</summary>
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
