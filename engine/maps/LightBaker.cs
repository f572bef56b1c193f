using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// Computes the light of a map: for each texel the visible fraction of the sun, and all other light (sky, lamps and
/// reflections). The same map always gives the same result.
/// </summary>
sealed partial class LightBaker
{
    /// <summary>The brightest light that a texel can store, without the sun.</summary>
    const float Brightest = 2.5f;

    /// <summary>How many rows of texels a thread processes at a time.</summary>
    const int RowsAtOnce = 16;

    readonly Solids solids;
    readonly MapFile map;
    readonly Daylight day;
    readonly RayTree tree;
    readonly int side;
    readonly float[] sun;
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

    public LightProbes MeasureProbes() => new(map, (point, number) =>
        Gather(point, Vector3.UnitY, 64, number) is { } above && Gather(point, -Vector3.UnitY, 64, number) is { } below
            ? new LightProbes.Probe(above + LampsAt(point, Vector3.UnitY, number),
                below + LampsAt(point, -Vector3.UnitY, number))
            : null);

    /// <summary>Processes all texels of all charts on many threads, large pieces first.</summary>
    void ForTexels(Action<LightChart, int, int, int> work)
    {
        var pieces = new List<(LightChart Chart, int From, int To)>();
        foreach (var chart in solids.Charts)
        {
            for (var y = 0; y < chart.TexelHeight; y += RowsAtOnce)
                pieces.Add((chart, y, Math.Min(chart.TexelHeight, y + RowsAtOnce)));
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

    static (Vector3 Point, Vector3 Normal) PlaceOf(LightChart chart, float x, float y) =>
        chart.Place(x * chart.Width / (chart.TexelWidth - 1), y * chart.Height / (chart.TexelHeight - 1));

    void BakeSun()
    {
        var toSun = day.ToSun;
        var across = Vector3.Normalize(Vector3.Cross(toSun, Vector3.UnitY));
        var along = Vector3.Cross(across, toSun);
        Vector3 Ray(int number, int count, float turn)
        {
            var onDisc = Spread(number, count, turn) * day.SunSize;
            return Vector3.Normalize(toSun + across * onDisc.X + along * onDisc.Y);
        }

        // Cast one ray per texel. -1 marks texels inside solids.
        ForTexels((chart, x, y, index) =>
        {
            var (point, normal) = PlaceOf(chart, x, y);
            if (Vector3.Dot(normal, toSun) < -0.15f)
                return;

            var chance = Noise.At(x + chart.TexelX, y + chart.TexelY);
            var isHit = tree.Cast(point + normal * 0.012f, Ray((int)(chance * 7.99f), 8, chance * 40), 200,
                false, out var hit);
            sun[index] = !isHit ? 1 : hit.IsBack && hit.Distance < 3 ? -1 : 0;
        });

        // At the edges of shadows, cast many rays across the texel and the disc of the sun.
        var first = (float[])sun.Clone();
        ForTexels((chart, x, y, index) =>
        {
            if (first[index] < 0 || IsEven(first, chart, x, y)
                || Vector3.Dot(PlaceOf(chart, x, y).Normal, toSun) < -0.15f)
                return;

            const int rays = 24;
            var turn = Noise.At(x + chart.TexelX + 77, y + chart.TexelY) * MathF.Tau;
            var seen = 0;
            for (var i = 0; i < rays; i++)
            {
                var shift = Spread((i * 7 + 3) % rays, rays, turn * 3) * 0.8f;
                var (point, normal) = PlaceOf(chart, x + shift.X, y + shift.Y);
                if (!tree.Cast(point + normal * 0.012f, Ray(i, rays, turn), 200, true, out _))
                    seen++;
            }

            sun[index] = seen / (float)rays;
        });

        for (var pass = 0; pass < 2; pass++)
            Soften();

        Parallel.ForEach(solids.Charts, FillSun);
    }

    /// <summary>Whether all neighbouring texels see the same fraction of the sun.</summary>
    bool IsEven(float[] shares, LightChart chart, int x, int y)
    {
        var own = shares[IndexOf(chart, x, y)];
        for (var row = Math.Max(0, y - 2); row <= Math.Min(chart.TexelHeight - 1, y + 2); row++)
        {
            for (var column = Math.Max(0, x - 2); column <= Math.Min(chart.TexelWidth - 1, x + 2); column++)
            {
                if (shares[IndexOf(chart, column, row)] is >= 0 and var other && other != own)
                    return false;
            }
        }

        return true;
    }

    void Soften()
    {
        var before = (float[])sun.Clone();
        ForTexels((chart, x, y, index) =>
        {
            if (before[index] < 0)
                return;

            var (sum, total) = (0f, 0f);
            for (var row = Math.Max(0, y - 1); row <= Math.Min(chart.TexelHeight - 1, y + 1); row++)
            {
                for (var column = Math.Max(0, x - 1); column <= Math.Min(chart.TexelWidth - 1, x + 1); column++)
                {
                    var share = before[IndexOf(chart, column, row)];
                    if (share < 0)
                        continue;

                    var weight = (column == x ? 2 : 1) * (row == y ? 2 : 1);
                    sum += share * weight;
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
        var found = new List<(int Index, float Share)>();
        for (var pass = 0; pass < 6; pass++)
        {
            var isWhole = true;
            found.Clear();
            for (var y = 0; y < chart.TexelHeight; y++)
            {
                for (var x = 0; x < chart.TexelWidth; x++)
                {
                    if (sun[IndexOf(chart, x, y)] >= 0)
                        continue;

                    isWhole = false;
                    if (Neighbours(chart, x, y) is { } share)
                        found.Add((IndexOf(chart, x, y), share));
                }
            }

            foreach (var (index, share) in found)
                sun[index] = share;

            if (isWhole)
                return;
        }

        for (var y = 0; y < chart.TexelHeight; y++)
        {
            for (var x = 0; x < chart.TexelWidth; x++)
                sun[IndexOf(chart, x, y)] = MathF.Max(0, sun[IndexOf(chart, x, y)]);
        }
    }

    float? Neighbours(LightChart chart, int x, int y)
    {
        var (sum, count) = (0f, 0);
        for (var row = Math.Max(0, y - 1); row <= Math.Min(chart.TexelHeight - 1, y + 1); row++)
        {
            for (var column = Math.Max(0, x - 1); column <= Math.Min(chart.TexelWidth - 1, x + 1); column++)
            {
                if (sun[IndexOf(chart, column, row)] is >= 0 and var share)
                {
                    sum = sum + share;
                    count = count + 1;
                }
            }
        }

        return count > 0 ? sum / count : null;
    }

    /// <summary>Distributes points evenly over a disc, along a golden spiral.</summary>
    static Vector2 Spread(int number, int count, float turn)
    {
        var radius = MathF.Sqrt((number + 0.5f) / count);
        var (sin, cos) = MathF.SinCos(number * 2.39996f + turn);
        return new Vector2(cos, sin) * radius;
    }
}
