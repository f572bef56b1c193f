using System.Numerics;

namespace Ironveil.Engine;

// Light from the sky, from lamps, and reflected by other surfaces.
sealed partial class LightBaker
{
    /// <summary>Rays are cast for every fourth texel only, because indirect light changes slowly.</summary>
    const int Coarse = 4;

    /// <summary>Rays start this far above a surface, in metres, so that they don't hit it.</summary>
    const float SurfaceOffset = 0.015f;

    const float SkyDistance = 200;

    /// <summary>
    /// Rays per point in each round. Each round includes the light that surfaces reflected in the round before.
    /// </summary>
    static readonly int[] RoundRays = [24, 24, 64];

    /// <summary>Calculates the light from the sky, the lamps and other surfaces for all texels.</summary>
    void BakeSky()
    {
        var grids = solids.Charts.Select(c => new CoarseGrid(c)).ToArray();
        // Start with the longest rows, so that all threads finish at about the same time.
        var rows = new List<(CoarseGrid Grid, int Row)>();
        foreach (var grid in grids.OrderByDescending(g => g.Width))
        {
            for (var row = 0; row < grid.Height; row++)
                rows.Add((grid, row));
        }

        for (var round = 0; round < RoundRays.Length; round++)
        {
            var currentRound = round;
            Parallel.ForEach(rows, r => GatherRow(r.Grid, r.Row, currentRound));
            var unlitGrids = grids.Where(g => Array.TrueForAll(g.Light, l => l.W == 0));
            Parallel.ForEach(unlitGrids, g => GatherMiddle(g, currentRound));
            Parallel.ForEach(grids, Interpolate);
            progress.Report(0.25f + 0.7f * RoundRays[..(round + 1)].Sum() / RoundRays.Sum());
        }
    }

    void GatherRow(CoarseGrid grid, int y, int round)
    {
        var chart = grid.Chart;
        for (var x = 0; x < grid.Width; x++)
        {
            var (point, normal) =
                chart.PointAt(x * chart.Width / (grid.Width - 1), y * chart.Height / (grid.Height - 1));
            var angle = Noise.ValueAt(x + chart.TexelX, y + chart.TexelY + round * 31) * MathF.Tau;
            var index = y * grid.Width + x;
            point += normal * SurfaceOffset;
            // The light of lamps is the same in every round.
            if (round == 0)
                grid.Lamps[index] = LampsAt(point, normal, angle);

            grid.Light[index] = GatherLight(point, normal, RoundRays[round], angle) is { } light
                ? new Vector4(light + grid.Lamps[index], 1)
                : default;
        }
    }

    /// <summary>
    /// Calculates the light at the centre of a small face whose edges are all covered, such as the wall between a
    /// door frame and a beam.
    /// </summary>
    void GatherMiddle(CoarseGrid grid, int round)
    {
        var (point, normal) = grid.Chart.PointAt(grid.Chart.Width / 2, grid.Chart.Height / 2);
        point += normal * SurfaceOffset;
        // Turn the pattern of the rays differently in each round.
        var angle = (float)round;
        grid.Middle = GatherLight(point, normal, RoundRays[round], angle) + LampsAt(point, normal, angle);
    }

    /// <summary>
    /// The light from the sky and from other surfaces that reaches a point; null if the point is inside a solid.
    /// </summary>
    Vector3? GatherLight(Vector3 point, Vector3 normal, int rays, float angle)
    {
        var notParallel = MathF.Abs(normal.Y) > 0.9f ? Vector3.UnitX : Vector3.UnitY;
        var across = Vector3.Normalize(Vector3.Cross(notParallel, normal));
        var along = Vector3.Cross(normal, across);
        var sum = Vector3.Zero;
        var backHits = 0;
        for (var i = 0; i < rays; i++)
        {
            var onDisc = PointOnDisc(i, rays, angle);
            var direction = across * onDisc.X + along * onDisc.Y
                + normal * MathF.Sqrt(MathF.Max(0.0004f, 1 - onDisc.LengthSquared()));
            if (!tree.Cast(point, direction, SkyDistance, stopsAtFirst: false, out var hit))
                sum += day.Sky(direction);
            else if (hit.IsBack)
                backHits++;
            else
                sum += ReflectedLight(hit);
        }

        var isInsideSolid = backHits * 3 > rays;
        if (isInsideSolid)
            return null;

        return sum / Math.Max(1, rays - backHits);
    }

    /// <summary>The light of all lamps at a point, and the fill light that is the same everywhere.</summary>
    Vector3 LampsAt(Vector3 point, Vector3 normal, float angle)
    {
        var sum = day.Fill;
        foreach (var lamp in map.Lamps)
            sum += LampLight(lamp, point, normal, angle) * day.Lamps;

        return sum;
    }

    /// <summary>The light that a surface reflects, as computed in the previous round.</summary>
    Vector3 ReflectedLight(in LightHit hit)
    {
        var blocker = solids.Blockers[hit.Blocker];
        var chart = blocker.Chart;
        var position = blocker.ChartPositionA * (1 - hit.U - hit.V)
            + blocker.ChartPositionB * hit.U + blocker.ChartPositionC * hit.V;
        var x = Math.Clamp((int)(position.X / chart.Width * (chart.TexelWidth - 1) + 0.5f), 0, chart.TexelWidth - 1);
        var y = Math.Clamp((int)(position.Y / chart.Height * (chart.TexelHeight - 1) + 0.5f), 0, chart.TexelHeight - 1);
        var index = IndexOf(chart, x, y);
        var normal = Vector3.Normalize(Vector3.Cross(blocker.B - blocker.A, blocker.C - blocker.A));
        var facing = MathF.Max(0, Vector3.Dot(normal, day.ToSun));
        return blocker.Albedo * (day.Sun * (sun[index] * facing) + sky[index] + new Vector3(blocker.Glow));
    }

    /// <summary>
    /// The light of one lamp at a point, less what solids cover. The angle turns the pattern of the rays.
    /// </summary>
    Vector3 LampLight(in MapLamp lamp, Vector3 point, Vector3 normal, float angle)
    {
        const float reach = 30;
        const int rays = 6;
        var offset = lamp.Position - point;
        var squared = offset.LengthSquared();
        if (squared > reach * reach)
            return Vector3.Zero;

        var direction = offset / MathF.Sqrt(squared);
        var facing = Vector3.Dot(normal, direction);
        // The lamp shines downwards in a cone with a soft edge.
        var edge = MathF.Cos(Angles.Radians(lamp.Angle / 2));
        var inCone = Math.Clamp((direction.Y - edge) / (1 - edge) * 1.6f, 0, 1);
        if (facing <= 0 || inCone <= 0)
            return Vector3.Zero;

        var visible = 0;
        for (var i = 0; i < rays; i++)
        {
            var onLamp = PointOnDisc(i, rays, angle) * lamp.Radius;
            var ray = lamp.Position + new Vector3(onLamp.X, 0, onLamp.Y) - point;
            var length = ray.Length();
            // The ray must not hit the lamp's own housing.
            if (!tree.IsBlocked(point, ray / length, length - 0.3f))
                visible++;
        }

        return lamp.Light * (facing * inCone * visible / rays / (squared + 0.3f));
    }

    /// <summary>Interpolates the light of the coarse grid for all texels of its chart.</summary>
    void Interpolate(CoarseGrid grid)
    {
        var chart = grid.Chart;
        // If no point has light, use that of the centre. If that is inside a solid too, estimate it from the sky.
        var smooth = grid.Smoothed(grid.Middle ?? day.Fill + (day.Zenith + day.Horizon + day.Ground) / 4);
        for (var y = 0; y < chart.TexelHeight; y++)
        {
            var rowPosition = y * (grid.Height - 1f) / (chart.TexelHeight - 1);
            var row = Math.Min((int)rowPosition, grid.Height - 2);
            for (var x = 0; x < chart.TexelWidth; x++)
            {
                var columnPosition = x * (grid.Width - 1f) / (chart.TexelWidth - 1);
                var column = Math.Min((int)columnPosition, grid.Width - 2);
                var first = row * grid.Width + column;
                sky[IndexOf(chart, x, y)] = Vector3.Lerp(
                    Vector3.Lerp(smooth[first], smooth[first + 1], columnPosition - column),
                    Vector3.Lerp(smooth[first + grid.Width], smooth[first + grid.Width + 1], columnPosition - column),
                    rowPosition - row);
            }
        }
    }

    /// <summary>The few points of a chart for which rays are cast.</summary>
    sealed class CoarseGrid(LightChart chart)
    {
        public LightChart Chart => chart;

        public int Width { get; } = PointsFor(chart.TexelWidth);

        public int Height { get; } = PointsFor(chart.TexelHeight);

        /// <summary>The light at each point. The fourth value is 0 where the point is inside a solid.</summary>
        public Vector4[] Light { get; } = new Vector4[PointsFor(chart.TexelWidth) * PointsFor(chart.TexelHeight)];

        /// <summary>The part of it that comes from lamps.</summary>
        public Vector3[] Lamps { get; } = new Vector3[PointsFor(chart.TexelWidth) * PointsFor(chart.TexelHeight)];

        /// <summary>The light at the centre of the chart. Only computed if no point has light.</summary>
        public Vector3? Middle { get; set; }

        static int PointsFor(int texels) => Math.Max(2, (texels + Coarse - 2) / Coarse + 1);

        /// <summary>Fills holes from their neighbours and smooths the result.</summary>
        /// <param name="fallback">The light for a chart whose points are all inside other solids.</param>
        public Vector3[] Smoothed(Vector3 fallback)
        {
            var filled = Light;
            for (var pass = 0; pass < 8 && Array.Exists(filled, l => l.W == 0); pass++)
            {
                var before = filled;
                filled = (Vector4[])before.Clone();
                for (var i = 0; i < filled.Length; i++)
                {
                    if (before[i].W > 0)
                        continue;

                    var sum = WeightedSum(before, i, static (_, _) => 1);
                    if (sum.W > 0)
                        filled[i] = sum / sum.W;
                }
            }

            var smooth = new Vector3[filled.Length];
            for (var i = 0; i < smooth.Length; i++)
            {
                var sum = WeightedSum(filled, i, static (right, down) => (right == 0 ? 2 : 1) * (down == 0 ? 2 : 1));
                smooth[i] = sum.W > 0 ? sum.AsVector3() / sum.W : fallback;
            }

            return smooth;
        }

        /// <summary>
        /// The sum of a value and its neighbours. The weight of each depends on how many columns and rows it is away.
        /// </summary>
        Vector4 WeightedSum(Vector4[] values, int index, Func<int, int, int> weight)
        {
            var (x, y) = (index % Width, index / Width);
            var sum = Vector4.Zero;
            for (var row = Math.Max(0, y - 1); row <= Math.Min(Height - 1, y + 1); row++)
            {
                for (var column = Math.Max(0, x - 1); column <= Math.Min(Width - 1, x + 1); column++)
                    sum += values[row * Width + column] * weight(column - x, row - y);
            }

            return sum;
        }
    }
}
