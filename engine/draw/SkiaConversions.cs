using System.Numerics;
using SkiaSharp;

namespace Ironveil.Engine;

static class SkiaConversions
{
    public static SKColor ToSkia(this Color color) => new(Byte(color.R), Byte(color.G), Byte(color.B), Byte(color.A));

    /// <summary>The rotation, flip and scale of an object about its pivot, as seen from the front.</summary>
    public static SKMatrix LocalMatrix(this UiRect rect)
    {
        if (rect.LocalScale == Vector3.One && rect.LocalRotation.IsIdentity)
            return SKMatrix.Identity;

        var right = Vector3.Transform(Vector3.UnitX, rect.LocalRotation) * rect.LocalScale.X;
        var up = Vector3.Transform(Vector3.UnitY, rect.LocalRotation) * rect.LocalScale.Y;
        // The y axis of a screen points up, and that of Skia down. This changes the sign of the values that mix both
        // axes.
        return new SKMatrix(right.X, -up.X, 0, -right.Y, up.Y, 0, 0, 0, 1);
    }

    static byte Byte(float fraction) => (byte)MathF.Round(Math.Clamp(fraction, 0, 1) * 255);
}
