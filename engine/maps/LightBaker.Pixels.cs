using System.Numerics;

namespace Ironveil.Engine;

sealed partial class LightBaker
{
    /// <summary>The minimum light, so that even the darkest corner is visible.</summary>
    static readonly Vector3 MinimumLight = new(0.03f);

    /// <summary>
    /// Red, green and blue hold the square root of the light without the sun, alpha the visible fraction of the sun.
    /// </summary>
    byte[] ToPixels()
    {
        AddDirt();
        AddStains();
        var pixels = new byte[side * side * 4];
        Parallel.For(0, side, row =>
        {
            for (var i = row * side; i < (row + 1) * side; i++)
            {
                var light = Vector3.SquareRoot(Vector3.Max(sky[i], MinimumLight) / MaxLight);
                pixels[i * 4] = ToByte(light.X);
                pixels[i * 4 + 1] = ToByte(light.Y);
                pixels[i * 4 + 2] = ToByte(light.Z);
                pixels[i * 4 + 3] = ToByte(sun[i]);
            }
        });
        return pixels;
    }

    static byte ToByte(float value) => (byte)(Math.Clamp(value, 0, 1) * 255 + 0.5f);

    /// <summary>Darkens the edges of faces, like the joints between slabs.</summary>
    void AddDirt()
    {
        const float darkest = 0.62f;
        foreach (var chart in solids.Charts)
        {
            if (chart.Dirt <= 0)
                continue;

            for (var y = 0; y < chart.TexelHeight; y++)
            {
                for (var x = 0; x < chart.TexelWidth; x++)
                {
                    var u = x * chart.Width / (chart.TexelWidth - 1);
                    var v = y * chart.Height / (chart.TexelHeight - 1);
                    // The distance to the nearest edge, as a fraction of the width of the dirt.
                    var toEdge = MathF.Min(MathF.Min(u, chart.Width - u), MathF.Min(v, chart.Height - v)) / chart.Dirt;
                    if (toEdge < 1)
                        Darken(IndexOf(chart, x, y), float.Lerp(darkest, 1, toEdge));
                }
            }
        }
    }

    /// <summary>
    /// Adds stains on the ground. They are part of the light texture, so they cost nothing when drawing.
    /// </summary>
    void AddStains()
    {
        if (map.Stains.Count == 0)
            return;

        Parallel.ForEach(solids.Charts, chart =>
        {
            var (middle, normal) = chart.PointAt(chart.Width / 2, chart.Height / 2);
            var isOnGround = normal.Y >= 0.9f && middle.Y is >= -0.05f and <= 0.12f;
            var isSmall = chart.Width * chart.Height < 0.6f;
            if (!isOnGround || isSmall)
                return;

            for (var y = 0; y < chart.TexelHeight; y++)
            {
                for (var x = 0; x < chart.TexelWidth; x++)
                {
                    var point = PointOn(chart, x, y).Point;
                    var light = 1f;
                    foreach (var stain in map.Stains)
                        light *= 1 - stain.Strength * CoverageOf(stain, new Vector2(point.X, point.Z));

                    if (light < 1)
                        Darken(IndexOf(chart, x, y), light);
                }
            }
        });
    }

    /// <summary>How strongly a stain covers a point. Its edge is uneven and soft.</summary>
    static float CoverageOf(in MapStain stain, Vector2 point)
    {
        var offset = point - stain.Position;
        var distance = offset.Length() / stain.Radius;
        if (distance > 1.3f)
            return 0;

        var angle = MathF.Atan2(offset.Y, offset.X);
        distance += 0.16f * MathF.Sin(angle * 3 + stain.Position.X) + 0.09f * MathF.Sin(angle * 7 + stain.Position.Y);
        return Math.Clamp((1 - distance) * 2.6f, 0, 1);
    }

    void Darken(int index, float factor)
    {
        sun[index] *= factor;
        sky[index] *= factor;
    }
}
