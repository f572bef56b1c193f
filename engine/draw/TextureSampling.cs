using Raylib_cs;
using SkiaSharp;

namespace Ironveil.Engine;

/// <summary>Uploads textures and sets how they are filtered and repeated.</summary>
static class TextureSampling
{
    /// <summary>The values of OpenGL for the parameters of a texture, and for their settings.</summary>
    const int MagnifyFilter = 0x2800, ShrinkFilter = 0x2801, WrapAcross = 0x2802, WrapDown = 0x2803;
    const int Linear = 0x2601, Repeat = 0x2901, Clamp = 0x812F;

    /// <summary>Uploads a picture to the graphics card. The caller owns the texture.</summary>
    public static unsafe uint Load(SKImage image, bool repeats)
    {
        using var pixels =
            new SKBitmap(new SKImageInfo(image.Width, image.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        image.ReadPixels(pixels.Info, pixels.GetPixels(), pixels.RowBytes, 0, 0);
        var texture = Rlgl.LoadTexture((void*)pixels.GetPixels(), image.Width, image.Height,
            PixelFormat.UncompressedR8G8B8A8, 1);
        Smooth(texture, repeats);
        return texture;
    }

    public static void Smooth(uint texture, bool repeats)
    {
        Rlgl.TextureParameters(texture, MagnifyFilter, Linear);
        Rlgl.TextureParameters(texture, ShrinkFilter, Linear);
        Rlgl.TextureParameters(texture, WrapAcross, repeats ? Repeat : Clamp);
        Rlgl.TextureParameters(texture, WrapDown, repeats ? Repeat : Clamp);
    }
}
