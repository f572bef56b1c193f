using System.Numerics;
using SkiaSharp;

namespace Ironveil.Engine;

/// <summary>A picture in the world, centred at the object's position.</summary>
public sealed class WorldPicture : Billboard
{
    /// <summary>The size of the longer side when it is painted, in pixels.</summary>
    const float PaintedSize = 128;

    (Sprite? Sprite, float Height) painted;

    [Optional] public Sprite? Sprite;

    /// <summary>In metres.</summary>
    public float Height = 1;

    private protected override bool IsStale => painted != (Sprite, Height);

    private protected override SKImage? Paint(out Vector2 size)
    {
        painted = (Sprite, Height);
        size = Vector2.Zero;
        if (Sprite is null)
            return null;

        var shape = Sprite.Size / MathF.Max(Sprite.Size.X, Sprite.Size.Y);
        size = shape * (Height / shape.Y);
        return Sprite.Render((int)MathF.Ceiling(shape.X * PaintedSize),
            (int)MathF.Ceiling(shape.Y * PaintedSize), mask: false);
    }
}
