using Raylib_cs;
using SkiaSharp;

namespace Ironveil.Engine;

/// <summary>Saves the texture of a camera as a PNG or JPEG file.</summary>
static class PictureFile
{
    /// <summary>
    /// With <paramref name="shrink"/>, several pixels become one, which smooths all edges. A silhouette is white
    /// wherever something was drawn. A <paramref name="square"/> picture is scaled to that width and height in
    /// pixels.
    /// </summary>
    public static unsafe void Save(ViewTexture picture, string fileName, int shrink = 1,
        bool isSilhouette = false, int? square = null)
    {
        var pixels = Rlgl.ReadTexturePixels(picture.TextureId, picture.Width, picture.Height,
            PixelFormat.UncompressedR8G8B8A8);
        var info = new SKImageInfo(picture.Width, picture.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var drawn = SKImage.FromPixelCopy(info, (IntPtr)pixels);
        Raylib.MemFree(pixels);

        var width = square ?? picture.Width / shrink;
        var height = square ?? picture.Height / shrink;
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var paint = new SKPaint();
        if (isSilhouette)
            paint.ColorFilter = SKColorFilter.CreateBlendMode(SKColors.White, SKBlendMode.SrcIn);

        // The first row of a texture is the bottom row.
        surface.Canvas.Scale(1, -1, 0, height / 2f);
        surface.Canvas.DrawImage(drawn, new SKRect(0, 0, width, height),
            new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear), paint);
        using var image = surface.Snapshot();
        using var data = fileName.EndsWith(".jpg", StringComparison.Ordinal)
            ? image.Encode(SKEncodedImageFormat.Jpeg, 86)
            : image.Encode(SKEncodedImageFormat.Png, 100);
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(fileName))!);
        File.WriteAllBytes(fileName, data.ToArray());
    }
}
