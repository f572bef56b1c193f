using System.Numerics;

namespace Ironveil.Engine;

sealed partial class Solids
{
    /// <summary>Width in cells of a terrain's light chart.</summary>
    const int ChartCells = 12;

    /// <summary>Where the vertical part of the normal is below this, the ground is bare rock.</summary>
    const float SteepBelow = 0.76f;

    /// <summary>Adds smooth ground, with rock where it is steep. The painted areas on it share its light.</summary>
    public void Ground(Terrain terrain)
    {
        anchor = null;
        var charts = new Dictionary<(int, int), LightChart>();
        LightChart ChartAt(int column, int row)
        {
            var key = (column / ChartCells, row / ChartCells);
            if (!charts.TryGetValue(key, out var chart))
                charts[key] = chart = GroundChart(terrain, column - column % ChartCells, row - row % ChartCells);

            return chart;
        }

        var shared = new Dictionary<(LightChart, (int, int)), int>();
        for (var column = 0; column < terrain.Columns; column++)
        {
            for (var row = 0; row < terrain.Rows; row++)
            {
                foreach (var triangle in Terrain.TrianglesOf(column, row))
                    GroundTriangle(terrain, triangle, ChartAt(column, row), shared);
            }
        }

        IsSolid = false;
        if (!IsDrawn)
            return;

        foreach (var area in terrain.PaintedAreas)
            Paint(terrain, area, ChartAt);
    }

    /// <summary>Cuts a painted area along the triangles of the ground, so that it follows them.</summary>
    void Paint(Terrain terrain, in PaintedArea area, Func<int, int, LightChart> chartAt)
    {
        var first = terrain.CellOf(area.Outline.Aggregate(Vector2.Min));
        var last = terrain.CellOf(area.Outline.Aggregate(Vector2.Max));
        for (var column = first.Column; column <= last.Column; column++)
        {
            for (var row = first.Row; row <= last.Row; row++)
            {
                foreach (var triangle in Terrain.TrianglesOf(column, row))
                {
                    var corners = Array.ConvertAll(triangle, c => terrain.PositionOf(c.Column, c.Row));
                    PaintPiece(terrain, area, Inside(area.Outline, corners), chartAt(column, row));
                }
            }
        }
    }

    /// <summary>The light chart of a block of cells.</summary>
    LightChart GroundChart(Terrain terrain, int firstColumn, int firstRow)
    {
        var low = terrain.PositionOf(firstColumn, firstRow);
        var lastColumn = Math.Min(firstColumn + ChartCells, terrain.Columns);
        var lastRow = Math.Min(firstRow + ChartCells, terrain.Rows);
        var size = terrain.PositionOf(lastColumn, lastRow) - low;
        tint = terrain.Surface.Rgb;
        var origin = new Vector3(low.X, 0, low.Y);
        var chart = FlatChart(origin, Vector3.UnitX, Vector3.UnitZ, size.X, size.Y, Vector3.UnitY);
        chart.PointAt = (s, t) =>
        {
            var position = low + new Vector2(s, t);
            var point = new Vector3(low.X + s, terrain.HeightAt(position), low.Y + t);
            return (point, terrain.NormalAt(position, 0.2f));
        };
        return chart;
    }

    void GroundTriangle(Terrain terrain, (int Column, int Row)[] triangle, LightChart chart,
        Dictionary<(LightChart, (int, int)), int> shared)
    {
        var points = Array.ConvertAll(triangle, c => terrain.PointOf(c.Column, c.Row));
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

        int SharedCorner((int Column, int Row) cell)
        {
            if (!shared.TryGetValue((chart, cell), out var corner))
            {
                var position = terrain.PositionOf(cell.Column, cell.Row);
                corner = GroundCorner(terrain, position, 0, terrain.ColorOf(cell.Column, cell.Row), chart);
                shared[(chart, cell)] = corner;
            }

            return corner;
        }
    }

    void PaintPiece(Terrain terrain, in PaintedArea area, List<Vector2> outline, LightChart chart)
    {
        Surface = area.Surface;
        var first = Corners.Count;
        foreach (var position in outline)
        {
            // Slightly uneven paint looks more natural.
            var brightness = 1 + 0.04f * Noise.Hills(position.X / 7, position.Y / 7);
            GroundCorner(terrain, position, area.Lift, Surface.Rgb * brightness, chart);
        }

        for (var i = 2; i < outline.Count; i++)
            Triangle(first, first + i - 1, first + i, Vector3.UnitY);
    }

    int GroundCorner(Terrain terrain, Vector2 position, float lift, Vector3 color, LightChart chart)
    {
        var point = new Vector3(position.X, terrain.HeightAt(position) + lift, position.Y);
        tint = color;
        grainShift = Vector2.Zero;
        var normal = terrain.NormalAt(position, terrain.Step * 0.6f);
        return AddCorner(point, normal, chart, chart.Project(point), position);
    }

    /// <summary>The part of a convex outline inside a triangle, whose corners run anticlockwise.</summary>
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
