using System.Numerics;

namespace Ironveil.Engine;

sealed partial class Solids
{
    /// <summary>Width in cells of a terrain's light chart.</summary>
    const int ChartCells = 12;

    /// <summary>Where the vertical part of the normal is below this, the ground is bare rock.</summary>
    const float SteepBelow = 0.76f;

    /// <summary>Smooth ground, with rock facets where it is steep. Its coats of paint share its light.</summary>
    public void Ground(Terrain terrain)
    {
        anchor = null;
        var charts = new Dictionary<(int, int), LightChart>();
        LightChart ChartAt(int i, int k)
        {
            var key = (i / ChartCells, k / ChartCells);
            if (!charts.TryGetValue(key, out var chart))
                charts[key] = chart = GroundChart(terrain, i - i % ChartCells, k - k % ChartCells);

            return chart;
        }

        var shared = new Dictionary<(LightChart, (int, int)), int>();
        for (var i = 0; i < terrain.Columns; i++)
        {
            for (var k = 0; k < terrain.Rows; k++)
            {
                foreach (var triangle in Terrain.TrianglesOf(i, k))
                    GroundTriangle(terrain, triangle, ChartAt(i, k), shared);
            }
        }

        IsSolid = false;
        foreach (var area in IsDrawn ? terrain.PaintedAreas : [])
        {
            var first = terrain.CellOf(area.Outline.Aggregate(Vector2.Min));
            var last = terrain.CellOf(area.Outline.Aggregate(Vector2.Max));
            for (var i = first.I; i <= last.I; i++)
            {
                for (var k = first.K; k <= last.K; k++)
                {
                    foreach (var triangle in Terrain.TrianglesOf(i, k))
                    {
                        var corners = Array.ConvertAll(triangle, c => terrain.PositionOf(c.I, c.K));
                        PaintPiece(terrain, area, Inside(area.Outline, corners), ChartAt(i, k));
                    }
                }
            }
        }
    }

    LightChart GroundChart(Terrain terrain, int i, int k)
    {
        var low = terrain.PositionOf(i, k);
        var lastColumn = Math.Min(i + ChartCells, terrain.Columns);
        var lastRow = Math.Min(k + ChartCells, terrain.Rows);
        var size = terrain.PositionOf(lastColumn, lastRow) - low;
        tint = terrain.Surface.Rgb;
        var chart = FlatChart(new Vector3(low.X, 0, low.Y), Vector3.UnitX, Vector3.UnitZ, size.X,
            size.Y, Vector3.UnitY);
        chart.PointAt = (s, t) => (new Vector3(low.X + s, terrain.HeightAt(low + new Vector2(s, t)), low.Y + t),
            terrain.NormalAt(low + new Vector2(s, t), 0.2f));
        return chart;
    }

    void GroundTriangle(Terrain terrain, (int I, int K)[] triangle, LightChart chart,
        Dictionary<(LightChart, (int, int)), int> shared)
    {
        var points = Array.ConvertAll(triangle, c => terrain.PointOf(c.I, c.K));
        var normal = Vector3.Normalize(Vector3.Cross(points[2] - points[0], points[1] - points[0]));
        int[] corners;
        if (normal.Y < SteepBelow)
        {
            Surface = terrain.Steep;
            BeginSolid();
            var (u, v) = AlongLongestEdge(points, normal);
            corners = Array.ConvertAll(points,
                p => AddCorner(p, normal, chart, chart.Project(p), new Vector2(Vector3.Dot(p, u), Vector3.Dot(p, v))));
        }
        else
        {
            Surface = terrain.Surface;
            corners = Array.ConvertAll(triangle, SharedCorner);
        }

        Triangle(corners[0], corners[1], corners[2], normal);
        Block(chart, normal, points);

        int SharedCorner((int I, int K) c)
        {
            if (!shared.TryGetValue((chart, c), out var corner))
            {
                corner = GroundCorner(terrain, terrain.PositionOf(c.I, c.K), 0, terrain.ColorOf(c.I, c.K), chart);
                shared[(chart, c)] = corner;
            }

            return corner;
        }
    }

    void PaintPiece(Terrain terrain, in PaintedArea area, List<Vector2> outline, LightChart chart)
    {
        Surface = area.Surface;
        var first = Corners.Count;
        foreach (var position in outline)
            GroundCorner(terrain, position, area.Lift,
                Surface.Rgb * (1 + 0.04f * Noise.Hills(position.X / 7, position.Y / 7)), chart);

        for (var i = 2; i < outline.Count; i++)
            Triangle(first, first + i - 1, first + i, Vector3.UnitY);
    }

    int GroundCorner(Terrain terrain, Vector2 position, float lift, Vector3 color, LightChart chart)
    {
        var point = new Vector3(position.X, terrain.HeightAt(position) + lift, position.Y);
        tint = color;
        grainShift = Vector2.Zero;
        return AddCorner(point, terrain.NormalAt(position, terrain.Step * 0.6f), chart, chart.Project(point), position);
    }

    /// <summary>The part of a convex outline that lies within another one, which runs anticlockwise.</summary>
    static List<Vector2> Inside(Vector2[] outline, Vector2[] triangle)
    {
        var result = outline.ToList();
        for (var edge = 0; edge < triangle.Length; edge++)
        {
            var start = triangle[edge];
            var direction = triangle[(edge + 1) % triangle.Length] - triangle[edge];
            float Depth(Vector2 point) => direction.X * (point.Y - start.Y) - direction.Y * (point.X - start.X);
            var before = result;
            result = [];
            for (var i = 0; i < before.Count; i++)
            {
                var from = before[i];
                var to = before[(i + 1) % before.Count];
                if (Depth(from) >= 0)
                    result.Add(from);

                if (Depth(from) * Depth(to) < 0)
                    result.Add(Vector2.Lerp(from, to, Depth(from) / (Depth(from) - Depth(to))));
            }
        }

        return result;
    }
}
