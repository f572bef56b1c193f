using System.Numerics;
using Raylib_cs;

namespace Ironveil.Engine;

/// <summary>
/// The textures of surfaces and clouds, generated from noise. The graphics card uses smaller sizes of a texture from
/// farther away. Only the largest ones contain the fine patterns of the surfaces, so that distant walls stay calm.
/// </summary>
static unsafe class GrainPictures
{
    const int CloudSide = 512;

    /// <summary>How strong the fine patterns are in each size of the texture, starting with the largest.</summary>
    static readonly float[] FineShares = [1, 0.9f, 0.55f, 0.2f];

    // Null once the graphics card has them, because they are large.
    static Lazy<byte[][]>? surfaces = new(MakeSurfaces);
    static Lazy<byte[]>? clouds = new(MakeClouds);

    /// <summary>
    /// Generates the patterns, which takes a moment. It can be called from any thread before they are needed.
    /// </summary>
    public static void Prepare() => _ = (surfaces?.Value, clouds?.Value);

    /// <summary>Creates a texture with a layer for each <see cref="Grain"/>.</summary>
    public static uint LoadSurfaces()
    {
        // Only a second window in the same process has to generate them again.
        var sizes = surfaces?.Value ?? MakeSurfaces();
        surfaces = null;
        return DriverCalls.LoadLayers(sizes, SurfacePatterns.Side, SurfacePatterns.All.Length);
    }

    public static uint LoadClouds()
    {
        var pixels = clouds?.Value ?? MakeClouds();
        clouds = null;
        fixed (byte* first = pixels)
        {
            var texture = Rlgl.LoadTexture(first, CloudSide, CloudSide, PixelFormat.UncompressedGrayscale, 1);
            TextureSampling.Smooth(texture, repeats: true);
            return texture;
        }
    }

    /// <summary>All layers in full size, then with half the width, and so on.</summary>
    static byte[][] MakeSurfaces()
    {
        var sizes = new byte[BitOperations.Log2(SurfacePatterns.Side) + 1][];
        for (var i = 0; i < sizes.Length; i++)
        {
            var side = SurfacePatterns.Side >> i;
            sizes[i] = new byte[side * side * SurfacePatterns.All.Length];
        }

        // The other cores load the title in the meantime. More than four threads would need too much memory.
        var threads = Math.Clamp(Environment.ProcessorCount / 2, 1, 4);
        var options = new ParallelOptions { MaxDegreeOfParallelism = threads };
        Parallel.For(0, SurfacePatterns.All.Length, options, layer =>
        {
            var (coarse, fine) = SurfacePatterns.All[layer]();
            // Otherwise the surface would become darker or brighter from near.
            fine.Centre();
            var smallerFine = fine.Half();
            fine.AddEnlarged(coarse);
            Store(fine, sizes[0], layer);
            for (var i = 1; i < sizes.Length; i++)
            {
                var smallerCoarse = coarse.Half();
                if (i < FineShares.Length)
                {
                    coarse.Add(smallerFine, FineShares[i]);
                    smallerFine = smallerFine.Half();
                }

                Store(coarse, sizes[i], layer);
                coarse = smallerCoarse;
            }
        });
        return sizes;
    }

    static void Store(GrainPattern pattern, byte[] pixels, int layer)
    {
        var first = layer * pattern.Values.Length;
        for (var i = 0; i < pattern.Values.Length; i++)
            pixels[first + i] = ToByte(0.5f + pattern.Values[i]);
    }

    static byte[] MakeClouds()
    {
        var noise = new GrainPattern(CloudSide);
        noise.AddNoise(4, 4, 77, 6, n => (n - 0.5f) * 1.25f);
        var pixels = new byte[CloudSide * CloudSide];
        Store(noise, pixels, layer: 0);
        return pixels;
    }

    static byte ToByte(float fraction) => (byte)(Math.Clamp(fraction, 0, 1) * 255);
}
