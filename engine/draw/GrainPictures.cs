using Raylib_cs;

namespace Ironveil.Engine;

/// <summary>The tiling patterns of surfaces and clouds, generated from noise.</summary>
static unsafe class GrainPictures
{
    const int Side = 512;

    static readonly Lazy<byte[]> Surfaces = new(MakeSurfaces);
    static readonly Lazy<byte[]> Clouds = new(MakeClouds);

    /// <summary>
    /// Generates the patterns, which takes a moment. It can be called from any thread before they are needed.
    /// </summary>
    public static void Prepare() => _ = (Surfaces.Value, Clouds.Value);

    /// <param name="halvings">How often the width of the picture is halved.</param>
    public static uint LoadSurfaces(int halvings)
    {
        var pixels = Surfaces.Value;
        var side = Side;
        for (; halvings > 0; halvings--)
            pixels = Halve(pixels, ref side);

        return Load(pixels, side, hasMipmaps: true);
    }

    public static uint LoadClouds() => Load(Clouds.Value, Side, hasMipmaps: false);

    /// <summary>One pattern per channel, in the order of <see cref="Grain"/>: concrete, wood, metal, soil.</summary>
    static byte[] MakeSurfaces()
    {
        // Columns, rows, seed and octaves of each noise.
        var stone = Noise(5, 5, 1, 6);
        var pores = Noise(128, 128, 9, 1);
        var fibre = Noise(2, 48, 20, 3);
        var rings = Noise(3, 4, 30, 3);
        var sheet = Noise(4, 4, 40, 4);
        var brushed = Noise(3, 160, 50, 1);
        var earth = Noise(9, 9, 60, 5);
        var pebbles = Noise(90, 90, 70, 1);
        var pixels = new byte[Side * Side * 4];
        for (var i = 0; i < Side * Side; i++)
        {
            // 0 in the middle of an annual ring of the wood, 1 at its edges.
            var year = rings[i] * 14;
            var ring = MathF.Abs(year - MathF.Floor(year) - 0.5f) * 2;
            pixels[i * 4] = ToByte(0.5f + (stone[i] - 0.5f) * 0.55f - (pores[i] > 0.93f ? 0.16f : 0));
            pixels[i * 4 + 1] = ToByte(0.5f + (fibre[i] - 0.5f) * 0.8f + (ring - 0.5f) * 0.14f);
            pixels[i * 4 + 2] = ToByte(0.5f + (sheet[i] - 0.5f) * 0.3f + (brushed[i] - 0.5f) * 0.07f);
            var pebble = pebbles[i] switch
            {
                > 0.82f => 0.16f,
                < 0.15f => -0.15f,
                _ => 0,
            };
            pixels[i * 4 + 3] = ToByte(0.5f + (earth[i] - 0.5f) * 0.8f + pebble);
        }

        return pixels;
    }

    static byte[] MakeClouds()
    {
        var noise = Noise(4, 4, 77, 6);
        var pixels = new byte[Side * Side * 4];
        for (var i = 0; i < Side * Side; i++)
            pixels.AsSpan(i * 4, 4).Fill(ToByte(0.5f + (noise[i] - 0.5f) * 1.25f));

        return pixels;
    }

    static uint Load(byte[] pixels, int side, bool hasMipmaps)
    {
        fixed (byte* first = pixels)
        {
            var texture = new Texture2D
            {
                Id = Rlgl.LoadTexture(first, side, side, PixelFormat.UncompressedR8G8B8A8, 1),
                Width = side,
                Height = side,
                Mipmaps = 1,
                Format = PixelFormat.UncompressedR8G8B8A8,
            };
            if (hasMipmaps)
                Raylib.GenTextureMipmaps(ref texture);

            Raylib.SetTextureFilter(texture, TextureFilter.Bilinear);
            Raylib.SetTextureWrap(texture, TextureWrap.Repeat);
            return texture.Id;
        }
    }

    static byte[] Halve(byte[] pixels, ref int side)
    {
        var half = side / 2;
        var halved = new byte[half * half * 4];
        for (var y = 0; y < half; y++)
        {
            for (var x = 0; x < half; x++)
            {
                for (var channel = 0; channel < 4; channel++)
                {
                    // Each new pixel is the mean of four old ones.
                    var from = (y * 2 * side + x * 2) * 4 + channel;
                    var below = from + side * 4;
                    var sum = pixels[from] + pixels[from + 4] + pixels[below] + pixels[below + 4];
                    halved[(y * half + x) * 4 + channel] = (byte)(sum / 4);
                }
            }
        }

        side = half;
        return halved;
    }

    /// <summary>
    /// Smooth tiling noise from 0 to 1. Each octave has twice the cells and slightly more than half the strength of
    /// the one before.
    /// </summary>
    static float[] Noise(int columns, int rows, int seed, int octaves)
    {
        var sum = new float[Side * Side];
        var weight = 1f;
        var total = 0f;
        for (var octave = 0; octave < octaves; octave++)
        {
            var columnCount = columns << octave;
            var rowCount = rows << octave;
            var random = new Random(seed + octave);
            var cells = new float[columnCount * rowCount];
            for (var i = 0; i < cells.Length; i++)
                cells[i] = (float)random.NextDouble();

            for (var y = 0; y < Side; y++)
            {
                var (row, fractionY) = Cell(y, rowCount);
                var nextRow = (row + 1) % rowCount;
                for (var x = 0; x < Side; x++)
                {
                    var (column, fractionX) = Cell(x, columnCount);
                    var nextColumn = (column + 1) % columnCount;
                    var start = row * columnCount;
                    var nextStart = nextRow * columnCount;
                    sum[y * Side + x] += weight * float.Lerp(
                        float.Lerp(cells[start + column], cells[start + nextColumn], fractionX),
                        float.Lerp(cells[nextStart + column], cells[nextStart + nextColumn], fractionX),
                        fractionY);
                }
            }

            total += weight;
            weight *= 0.55f;
        }

        for (var i = 0; i < sum.Length; i++)
            sum[i] /= total;

        return sum;
    }

    /// <summary>The cell that a pixel lies in, and how much the next cell counts there.</summary>
    static (int Cell, float Fraction) Cell(int pixel, int cells)
    {
        var position = pixel * cells / (float)Side;
        var fraction = position - (int)position;
        return ((int)position, fraction * fraction * (3 - 2 * fraction));
    }

    static byte ToByte(float fraction) => (byte)(Math.Clamp(fraction, 0, 1) * 255);
}
