using Raylib_cs;

namespace Ironveil.Engine;

/// <summary>
/// The textures of surfaces and clouds, generated from noise. The graphics card uses smaller sizes of a texture from
/// farther away. Only the largest ones contain the fine patterns of the surfaces, so that distant walls stay calm.
/// </summary>
static unsafe class GrainPictures
{
    const int CloudSide = 512;
    const int Side = SurfacePatterns.Side;

    /// <summary>Each layer of the texture contains four patterns, one per channel.</summary>
    static readonly int Layers = SurfacePatterns.All.Length / 4;

    /// <summary>How strong the fine patterns are in each size of the texture, starting with the largest.</summary>
    static readonly float[] FineShares = [1, 0.9f, 0.55f, 0.2f];

    /// <summary>The texture of the surfaces in all sizes.</summary>
    static readonly Lazy<byte[][]> Surfaces = new(MakeSurfaces);
    static readonly Lazy<byte[]> Clouds = new(MakeClouds);

    /// <summary>
    /// Generates the patterns, which takes a moment. It can be called from any thread before they are needed.
    /// </summary>
    public static void Prepare() => _ = (Surfaces.Value, Clouds.Value);

    /// <param name="halvings">How many of the largest sizes are left out.</param>
    public static uint LoadSurfaces(int halvings) =>
        DriverCalls.LoadLayers(Surfaces.Value.AsSpan(halvings), Side >> halvings, Layers);

    public static uint LoadClouds()
    {
        fixed (byte* first = Clouds.Value)
        {
            var texture = Rlgl.LoadTexture(first, CloudSide, CloudSide, PixelFormat.UncompressedR8G8B8A8, 1);
            TextureSampling.Smooth(texture, repeats: true);
            return texture;
        }
    }

    /// <summary>The patterns in the order of <see cref="Grain"/>.</summary>
    static byte[][] MakeSurfaces()
    {
        var sizes = new byte[(int)Math.Log2(Side) + 1][];
        for (var i = 0; i < sizes.Length; i++)
            sizes[i] = new byte[(Side >> i) * (Side >> i) * 4 * Layers];

        Parallel.For(0, SurfacePatterns.All.Length, new ParallelOptions { MaxDegreeOfParallelism = 4 }, i =>
        {
            var (coarse, fine) = SurfacePatterns.All[i]();
            // Otherwise the surface would become darker or brighter from near.
            fine.Add(-fine.Mean);
            for (var size = 0; size < sizes.Length; size++)
            {
                var share = size < FineShares.Length ? FineShares[size] : 0;
                var pixels = sizes[size];
                var first = i / 4 * (pixels.Length / Layers) + i % 4;
                for (var pixel = 0; pixel < coarse.Values.Length; pixel++)
                    pixels[first + pixel * 4] = ToByte(0.5f + coarse.Values[pixel] + share * fine.Values[pixel]);

                if (size < sizes.Length - 1)
                    (coarse, fine) = (coarse.Half(), fine.Half());
            }
        });
        return sizes;
    }

    static byte[] MakeClouds()
    {
        var noise = new GrainPattern(CloudSide);
        noise.AddNoise(4, 4, 77, 6, n => 0.5f + (n - 0.5f) * 1.25f);
        var pixels = new byte[CloudSide * CloudSide * 4];
        for (var i = 0; i < noise.Values.Length; i++)
            pixels.AsSpan(i * 4, 4).Fill(ToByte(noise.Values[i]));

        return pixels;
    }

    static byte ToByte(float fraction) => (byte)(Math.Clamp(fraction, 0, 1) * 255);
}
