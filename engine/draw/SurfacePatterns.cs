/*
 * Recipes for eight surfaces, which layer noise, stones, lines, strokes or blocks onto a
 * GrainPattern. All keeps them as delegates, so a recipe only runs when it is invoked, and each
 * run builds new patterns. Mottled and Earth give several recipes their coarse part, and Bumps
 * gives several their embossed fine part. The order of calls on a pattern matters: layers added
 * after Emboss are not embossed with the rest.
 */
namespace Ironveil.Engine;

/// <summary>
/// The patterns on the surfaces of maps. Each one has two parts: a coarse one with half the width in pixels, and a fine
/// one that only shows from near.
/// </summary>
static class SurfacePatterns
{
    /// <summary>The width of a fine part in pixels. On a map it is 2.5 m.</summary>
    public const int Side = 1024;

    /// <summary>In the order of <see cref="Grain"/>.</summary>
    public static readonly Func<(GrainPattern Coarse, GrainPattern Fine)>[] All =
    [
        Concrete, Wood, Metal, Soil, Plaster, Brick, Blocks, Grass,
    ];

    static (GrainPattern Coarse, GrainPattern Fine) Concrete()
    {
        var coarse = Mottled();
        // Only noise above 0.93 leaves a mark, of -0.16, so the pores stay sparse; elsewhere this
        // layer adds 0.
        coarse.AddNoise(128, 128, 9, 1, pore => pore > 0.93f ? -0.16f : 0);
        var fine = Bumps(90, 90, 101, 2, 0.7f);
        fine.AddNoise(24, 24, 102, 3, n => (n - 0.5f) * 0.3f);
        fine.AddStones(103, 600, 1.5f, 5, -0.3f);
        return (coarse, fine);
    }

    static (GrainPattern Coarse, GrainPattern Fine) Wood()
    {
        var coarse = new GrainPattern(Side / 2);
        coarse.AddNoise(2, 48, 20, 3, fibre => (fibre - 0.5f) * 0.8f);
        // 0 in the middle of an annual ring, 1 at its edges.
        coarse.AddNoise(3, 4, 30, 3, ring =>
        {
            // The fraction of year starts again 14 times while ring goes from 0 to 1. A ring of
            // 0.25 gives year 3.5 and a result of -0.07; a ring of 0.5 gives year 7 and 0.07.
            var year = ring * 14;
            return (MathF.Abs(year - MathF.Floor(year) - 0.5f) * 2 - 0.5f) * 0.14f;
        });
        var fine = new GrainPattern(Side);
        fine.AddNoise(8, 256, 121, 1, n => (n - 0.5f) * 0.3f);
        fine.AddNoise(14, 200, 122, 1, n => n > 0.8f ? -0.18f : 0);
        return (coarse, fine);
    }

    static (GrainPattern Coarse, GrainPattern Fine) Metal()
    {
        var coarse = new GrainPattern(Side / 2);
        coarse.AddNoise(4, 4, 40, 4, n => (n - 0.5f) * 0.3f);
        coarse.AddNoise(3, 160, 50, 1, n => (n - 0.5f) * 0.07f);
        var fine = Bumps(40, 40, 131, 2, 0.5f);
        fine.AddLines(132, 150, 15, 85, 1.6f, 0.45f);
        fine.AddStones(133, 50, 1, 6, -0.3f);
        return (coarse, fine);
    }

    static (GrainPattern Coarse, GrainPattern Fine) Soil()
    {
        var coarse = Earth();
        // This changes the pattern that Earth returned. Grass doesn't get the pebbles, since Earth
        // makes a new pattern for each call.
        coarse.AddNoise(90, 90, 70, 1, pebble => pebble switch
        {
            > 0.82f => 0.16f,
            < 0.15f => -0.15f,
            _ => 0,
        });
        var fine = Bumps(50, 50, 141, 3, 0.9f);
        fine.AddStones(142, 900, 2.5f, 10, 0.4f);
        return (coarse, fine);
    }

    static (GrainPattern Coarse, GrainPattern Fine) Plaster()
    {
        var fine = new GrainPattern(Side);
        fine.AddStrokes(111, 900);
        fine.AddNoise(20, 30, 113, 2, n => n * 0.25f);
        fine.Emboss(7);
        // This noise comes after Emboss to stay a flat variation, while the strokes and the noise
        // before it serve as relief.
        fine.AddNoise(180, 180, 112, 1, n => (n - 0.5f) * 0.14f);
        return (Mottled(0.4f), fine);
    }

    static (GrainPattern Coarse, GrainPattern Fine) Brick()
    {
        var fine = Bumps(90, 90, 151, 2, 0.5f);
        fine.AddBlocks(152, 10, 30, 4.5f, 0.2f);
        return (Mottled(), fine);
    }

    static (GrainPattern Coarse, GrainPattern Fine) Blocks()
    {
        var fine = Bumps(40, 40, 161, 4, 1);
        fine.AddBlocks(162, 4, 8, 6, 0.12f);
        return (Mottled(), fine);
    }

    static (GrainPattern Coarse, GrainPattern Fine) Grass()
    {
        var fine = new GrainPattern(Side);
        fine.AddLines(171, 7000, 12, 45, MathF.Tau, 0.3f);
        return (Earth(), fine);
    }

    /// <summary>
    /// Subtracting 0.5 centres the layer on zero: at the default strength, noise of 1 adds 0.275
    /// and noise of 0 takes away as much. The seed is fixed, so changing it or the cell counts
    /// alters Concrete, Plaster, Brick and Blocks together.
    /// </summary>
    static GrainPattern Mottled(float strength = 0.55f)
    {
        var pattern = new GrainPattern(Side / 2);
        pattern.AddNoise(5, 5, 1, 6, n => (n - 0.5f) * strength);
        return pattern;
    }

    static GrainPattern Earth()
    {
        var pattern = new GrainPattern(Side / 2);
        pattern.AddNoise(9, 9, 60, 5, n => (n - 0.5f) * 0.8f);
        return pattern;
    }

    /// <summary>A fine pattern of noise that is lit from above.</summary>
    static GrainPattern Bumps(int columns, int rows, int seed, int octaves, float strength)
    {
        var pattern = new GrainPattern(Side);
        // The noise goes in unscaled, because strength is applied by Emboss.
        pattern.AddNoise(columns, rows, seed, octaves, n => n);
        pattern.Emboss(strength);
        return pattern;
    }
}
