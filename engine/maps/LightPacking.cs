/*
 * Chooses a size in texels for each light chart, then a position in a square texture of the given
 * side. Pack lowers one common density until TryPlace finds room for all charts, weighting each
 * chart by its own density and by Importance. The results are left in the charts, where LightBaker
 * reads them to find a texel's index, so packing must come before baking.
 */
namespace Ironveil.Engine;

/// <summary>Places all light charts of a map in one texture.</summary>
static class LightPacking
{
    /// <summary>The maximum number of texels per metre.</summary>
    const float MaxDensity = 22;

    public static void Pack(IReadOnlyList<LightChart> charts, int side, MapFile map)
    {
        // Reduce the density step by step until all charts fit.
        var relativeDensities = new float[charts.Count];
        for (var i = 0; i < charts.Count; i++)
            relativeDensities[i] = charts[i].Density * Importance(charts[i], map);

        for (var density = MaxDensity; ; density *= 0.96f)
        {
            var texels = 0L;
            for (var i = 0; i < charts.Count; i++)
            {
                charts[i].TexelWidth = TexelsFor(charts[i].Width * density * relativeDensities[i]);
                charts[i].TexelHeight = TexelsFor(charts[i].Height * density * relativeDensities[i]);
                texels += charts[i].TexelWidth * charts[i].TexelHeight;
            }

            // The area test cheaply skips hopeless densities. Passing it isn't enough, because
            // rows leave gaps, so TryPlace decides.
            if (texels <= side * side && TryPlace(charts, side))
                return;
        }

        // The extra texel puts samples on both edges: 3 m at 22 texels per metre gives 66 steps
        // and 67 texels. At least 2 are needed because LightBaker divides by the size minus 1.
        int TexelsFor(float size) => Math.Clamp((int)MathF.Ceiling(size) + 1, 2, side);
    }

    /// <summary>Ceilings, roofs and everything outside the playing area get fewer texels.</summary>
    static float Importance(LightChart chart, MapFile map)
    {
        var low = map.Low;
        var high = map.High;
        var (point, normal) = chart.PointAt(chart.Width / 2, chart.Height / 2);
        const float margin = 0.2f;
        var isOutside = point.X < low.X - margin || point.X > high.X + margin || point.Z < low.Z - margin
            || point.Z > high.Z + margin;
        if (isOutside)
            return 0.4f;

        var isCeiling = normal.Y < -0.5f;
        if (isCeiling)
            return 0.6f;

        // Height counts from the terrain, if there is one, so that ground on a hill isn't taken
        // for a roof.
        var isRoof = normal.Y > 0.3f && point.Y - map.GroundOffsetAt(point).Y > 5.3f;
        return isRoof ? 0.4f : 1;
    }

    /// <summary>Places the charts in rows of equal height, the highest first.</summary>
    static bool TryPlace(IReadOnlyList<LightChart> charts, int side)
    {
        var x = 0;
        var y = 0;
        var rowHeight = 0;
        foreach (var chart in charts.OrderByDescending(c => c.TexelHeight).ThenByDescending(c => c.TexelWidth))
        {
            if (x + chart.TexelWidth > side)
            {
                x = 0;
                y += rowHeight;
                rowHeight = 0;
            }

            // The first chart of a row is its highest, thanks to the sorting, so later ones can't
            // stick out into the next row.
            if (rowHeight == 0)
                rowHeight = chart.TexelHeight;

            if (y + chart.TexelHeight > side)
                return false;

            chart.TexelX = x;
            chart.TexelY = y;
            x += chart.TexelWidth;
        }

        return true;
    }
}
