using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// Computes the light of a map: for each texel the visible fraction of the sun, and all other light (sky, lamps and
/// reflections). The same map always gives the same result.
/// </summary>
sealed partial class LightBaker
{
    /// <summary>The brightest light that a texel can store, without the sun.</summary>
    const float MaxLight = 2.5f;

    /// <summary>How many rows of texels a thread processes at a time.</summary>
    const int RowsPerPiece = 16;

    /// <summary>Rays to the sun start this far above a surface, in metres, so that they don't hit it.</summary>
    const float SunRayOffset = 0.012f;

    /// <summary>The length of rays to the sun, in metres.</summary>
    const float SunRayLength = 200;

    readonly Solids solids;
    readonly MapFile map;
    readonly Daylight day;
    readonly RayTree tree;

    /// <summary>Width and height of the light map in texels.</summary>
    readonly int side;

    /// <summary>For each texel, the visible fraction of the sun; -1 inside a solid.</summary>
    readonly float[] sun;

    /// <summary>For each texel, all light except that of the sun.</summary>
    readonly Vector3[] sky;
    readonly IProgress<float> progress;

    public LightBaker(Solids solids, MapFile map, Daylight day, RayTree tree, int side, IProgress<float> progress)
    {
        this.solids = solids;
        this.map = map;
        this.day = day;
        this.tree = tree;
        this.side = side;
        this.progress = progress;
        sun = new float[side * side];
        sky = new Vector3[side * side];
    }

    public byte[] Bake()
    {
        BakeSun();
        progress.Report(0.25f);
        BakeSky();
        return ToPixels();
    }

    public LightProbes MeasureProbes() => new(map, MeasureProbe);

    /// <summary>Returns null inside a solid.</summary>
    LightProbes.Probe? MeasureProbe(Vector3 point, int number)
    {
        const int rays = 64;
        if (GatherLight(point, Vector3.UnitY, rays, number) is not { } above)
            return null;

        if (GatherLight(point, -Vector3.UnitY, rays, number) is not { } below)
            return null;

        above += LampsAt(point, Vector3.UnitY, number);
        below += LampsAt(point, -Vector3.UnitY, number);
        return new LightProbes.Probe(above, below);
    }

    /// <summary>
    /// Processes all texels of all charts on many threads, large pieces first. The work gets the chart, the column and
    /// row in it, and the texel's index in the light map.
    /// </summary>
    void ForTexels(Action<LightChart, int, int, int> work)
    {
        var pieces = new List<(LightChart Chart, int From, int To)>();
        foreach (var chart in solids.Charts)
        {
            for (var y = 0; y < chart.TexelHeight; y += RowsPerPiece)
                pieces.Add((chart, y, Math.Min(chart.TexelHeight, y + RowsPerPiece)));
        }

        var order = pieces.OrderByDescending(p => (p.To - p.From) * p.Chart.TexelWidth).ToArray();
        Parallel.ForEach(order, piece =>
        {
            for (var y = piece.From; y < piece.To; y++)
            {
                for (var x = 0; x < piece.Chart.TexelWidth; x++)
                    work(piece.Chart, x, y, IndexOf(piece.Chart, x, y));
            }
        });
    }

    int IndexOf(LightChart chart, int x, int y) => (chart.TexelY + y) * side + chart.TexelX + x;

    static (Vector3 Point, Vector3 Normal) PointOn(LightChart chart, float x, float y) =>
        chart.PointAt(x * chart.Width / (chart.TexelWidth - 1), y * chart.Height / (chart.TexelHeight - 1));

    void BakeSun()
    {
        var toSun = day.ToSun;
        var across = Vector3.Normalize(Vector3.Cross(toSun, Vector3.UnitY));
        var along = Vector3.Cross(across, toSun);
        Vector3 SunRay(int number, int count, float angle)
        {
            var onDisc = PointOnDisc(number, count, angle) * day.SunSize;
            return Vector3.Normalize(toSun + across * onDisc.X + along * onDisc.Y);
        }

        bool IsTurnedAway(Vector3 normal) => Vector3.Dot(normal, toSun) < -0.15f;

        // Cast one ray per texel. -1 marks texels inside solids.
        ForTexels((chart, x, y, index) =>
        {
            var (point, normal) = PointOn(chart, x, y);
            if (IsTurnedAway(normal))
                return;

            // Each texel aims at another one of eight points on the sun's disc, which is turned by a random angle.
            var noise = Noise.ValueAt(x + chart.TexelX, y + chart.TexelY);
            var ray = SunRay((int)(noise * 7.99f), 8, angle: noise * 40);
            var isHit = tree.Cast(point + normal * SunRayOffset, ray, SunRayLength, stopsAtFirst: false, out var hit);
            // The back of a surface nearby. Solids are not thicker than this, in metres.
            const float maxThickness = 3;
            var isInsideSolid = isHit && hit.IsBack && hit.Distance < maxThickness;
            if (isInsideSolid)
                sun[index] = -1;
            else
                sun[index] = isHit ? 0 : 1;
        });

        // At the edges of shadows, cast many rays across the texel and the disc of the sun.
        var firstPass = (float[])sun.Clone();
        ForTexels((chart, x, y, index) =>
        {
            if (firstPass[index] < 0 || IsUniform(firstPass, chart, x, y))
                return;

            if (IsTurnedAway(PointOn(chart, x, y).Normal))
                return;

            const int rays = 24;
            // The numbers 77, 7 and 3 are arbitrary. They keep these patterns from matching each other, or that of the
            // first pass.
            var angle = Noise.ValueAt(x + chart.TexelX + 77, y + chart.TexelY) * MathF.Tau;
            var visible = 0;
            for (var i = 0; i < rays; i++)
            {
                var shift = PointOnDisc((i * 7 + 3) % rays, rays, angle * 3) * 0.8f;
                var (point, normal) = PointOn(chart, x + shift.X, y + shift.Y);
                if (!tree.IsBlocked(point + normal * SunRayOffset, SunRay(i, rays, angle), SunRayLength))
                    visible++;
            }

            sun[index] = visible / (float)rays;
        });

        for (var pass = 0; pass < 2; pass++)
            Soften();

        Parallel.ForEach(solids.Charts, FillSun);
    }

    /// <summary>Whether all texels around this one see the same fraction of the sun.</summary>
    bool IsUniform(float[] fractions, LightChart chart, int x, int y)
    {
        var expected = fractions[IndexOf(chart, x, y)];
        for (var row = Math.Max(0, y - 2); row <= Math.Min(chart.TexelHeight - 1, y + 2); row++)
        {
            for (var column = Math.Max(0, x - 2); column <= Math.Min(chart.TexelWidth - 1, x + 2); column++)
            {
                if (fractions[IndexOf(chart, column, row)] is >= 0 and var other && other != expected)
                    return false;
            }
        }

        return true;
    }

    /// <summary>Blurs the edges of the shadows.</summary>
    void Soften()
    {
        var before = (float[])sun.Clone();
        ForTexels((chart, x, y, index) =>
        {
            if (before[index] < 0)
                return;

            var sum = 0f;
            var total = 0f;
            for (var row = Math.Max(0, y - 1); row <= Math.Min(chart.TexelHeight - 1, y + 1); row++)
            {
                for (var column = Math.Max(0, x - 1); column <= Math.Min(chart.TexelWidth - 1, x + 1); column++)
                {
                    var fraction = before[IndexOf(chart, column, row)];
                    if (fraction < 0)
                        continue;

                    var weight = (column == x ? 2 : 1) * (row == y ? 2 : 1);
                    sum += fraction * weight;
                    total += weight;
                }
            }

            sun[index] = sum / total;
        });
    }

    /// <summary>
    /// Texels inside solids get the light of their neighbours, so that no darkness shows at the edges.
    /// </summary>
    void FillSun(LightChart chart)
    {
        var filled = new List<(int Index, float Fraction)>();
        for (var pass = 0; pass < 6; pass++)
        {
            var isComplete = true;
            filled.Clear();
            for (var y = 0; y < chart.TexelHeight; y++)
            {
                for (var x = 0; x < chart.TexelWidth; x++)
                {
                    if (sun[IndexOf(chart, x, y)] >= 0)
                        continue;

                    isComplete = false;
                    if (NeighbourAverage(chart, x, y) is { } fraction)
                        filled.Add((IndexOf(chart, x, y), fraction));
                }
            }

            foreach (var (index, fraction) in filled)
                sun[index] = fraction;

            if (isComplete)
                return;
        }

        for (var y = 0; y < chart.TexelHeight; y++)
        {
            for (var x = 0; x < chart.TexelWidth; x++)
                sun[IndexOf(chart, x, y)] = MathF.Max(0, sun[IndexOf(chart, x, y)]);
        }
    }

    float? NeighbourAverage(LightChart chart, int x, int y)
    {
        var sum = 0f;
        var count = 0;
        for (var row = Math.Max(0, y - 1); row <= Math.Min(chart.TexelHeight - 1, y + 1); row++)
        {
            for (var column = Math.Max(0, x - 1); column <= Math.Min(chart.TexelWidth - 1, x + 1); column++)
            {
                if (sun[IndexOf(chart, column, row)] is >= 0 and var fraction)
                {
                    sum += fraction;
                    count++;
                }
            }
        }

        return count > 0 ? sum / count : null;
    }

    /// <summary>Distributes points evenly over a disc, along a golden spiral.</summary>
    static Vector2 PointOnDisc(int number, int count, float angle)
    {
        var radius = MathF.Sqrt((number + 0.5f) / count);
        var (sin, cos) = MathF.SinCos(number * 2.39996f + angle);
        return new Vector2(cos, sin) * radius;
    }
}
