using System.Numerics;

namespace Ironveil.Engine;

// Converts the ground of a map to triangles.
sealed partial class Solids
{
    /// <summary>The ground is divided into squares of this many cells, with one light chart each.</summary>
    const int ChartCells = 12;

    /// <summary>Where the vertical part of the normal is below this, the ground is bare rock.</summary>
    const float SteepBelow = 0.76f;

    /// <summary>Adds smooth ground, with rock where it is steep. The painted areas on it share its light.</summary>
    public void Ground(Terrain terrain)
    {
        // Otherwise, the anchor of the solid before would put the whole ground into a single cell.
        anchor = null;
        var charts = new Dictionary<(int, int), LightChart>();
        LightChart ChartAt(int column, int row)
        {
            var square = (column / ChartCells, row / ChartCells);
            if (!charts.TryGetValue(square, out var chart))
            {
                chart = GroundChart(terrain, column - column % ChartCells, row - row % ChartCells);
                charts[square] = chart;
            }

            return chart;
        }

        // Neighbouring triangles with the same chart share their corners.
        var sharedCorners = new Dictionary<(LightChart, (int, int)), int>();
        for (var column = 0; column < terrain.Columns; column++)
        {
            for (var row = 0; row < terrain.Rows; row++)
            {
                foreach (var triangle in Terrain.TrianglesOf(column, row))
                    GroundTriangle(terrain, triangle, ChartAt(column, row), sharedCorners);
            }
        }

        // Paint has no collisions.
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
                    var corners = Array.ConvertAll(triangle, cell => terrain.PositionOf(cell.Column, cell.Row));
                    var piece = PartInside(triangle: corners, area.Outline);
                    PaintPiece(terrain, area, piece, chartAt(column, row));
                }
            }
        }
    }

    /// <summary>Creates the light chart of a square of cells. It lies flat, but its points are on the ground.</summary>
    LightChart GroundChart(Terrain terrain, int firstColumn, int firstRow)
    {
        var low = terrain.PositionOf(firstColumn, firstRow);
        var lastColumn = Math.Min(firstColumn + ChartCells, terrain.Columns);
        var lastRow = Math.Min(firstRow + ChartCells, terrain.Rows);
        var size = terrain.PositionOf(lastColumn, lastRow) - low;
        // FlatChart takes the reflected colour from the tint.
        tint = terrain.Surface.Rgb;
        var origin = new Vector3(low.X, 0, low.Y);
        var chart = FlatChart(origin, Vector3.UnitX, Vector3.UnitZ, size.X, size.Y, Vector3.UnitY);
        chart.PointAt = (x, z) =>
        {
            var position = low + new Vector2(x, z);
            var point = new Vector3(low.X + x, terrain.HeightAt(position), low.Y + z);
            return (point, terrain.NormalAt(position, radius: 0.2f));
        };
        return chart;
    }

    /// <summary>Adds a triangle of the ground: bare rock with its own corners, or smooth with shared corners.</summary>
    void GroundTriangle(Terrain terrain, (int Column, int Row)[] triangle, LightChart chart,
        Dictionary<(LightChart, (int, int)), int> sharedCorners)
    {
        var points = Array.ConvertAll(triangle, cell => terrain.PointOf(cell.Column, cell.Row));
        var normal = Vector3.Normalize(Vector3.Cross(points[2] - points[0], points[1] - points[0]));
        int[] corners;
        if (normal.Y < SteepBelow)
        {
            Surface = terrain.Steep;
            BeginSolid();
            var (along, across) = AlongLongestEdge(points, normal);
            corners = Array.ConvertAll(points, point =>
            {
                var grainPosition = new Vector2(Vector3.Dot(point, along), Vector3.Dot(point, across));
                return AddCorner(point, normal, chart, chart.Project(point), grainPosition);
            });
        }
        else
        {
            Surface = terrain.Surface;
            corners = Array.ConvertAll(triangle, SharedCorner);
        }

        Triangle(corners[0], corners[1], corners[2], normal);
        BlockLight(chart, normal, points);

        int SharedCorner((int Column, int Row) cell)
        {
            if (!sharedCorners.TryGetValue((chart, cell), out var corner))
            {
                var position = terrain.PositionOf(cell.Column, cell.Row);
                Surface = terrain.Surface with { Grain = terrain.GrainOf(cell.Column, cell.Row) };
                corner = GroundCorner(terrain, position, lift: 0, terrain.ColorOf(cell.Column, cell.Row), chart);
                Surface = terrain.Surface;
                sharedCorners[(chart, cell)] = corner;
            }

            return corner;
        }
    }

    /// <summary>Adds the part of a painted area that lies on one triangle of the ground.</summary>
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

    /// <summary>Adds a corner that lies on the ground, or above it by the lift in metres. Returns its index.</summary>
    int GroundCorner(Terrain terrain, Vector2 position, float lift, Vector3 color, LightChart chart)
    {
        var point = new Vector3(position.X, terrain.HeightAt(position) + lift, position.Y);
        tint = color;
        grainShift = Vector2.Zero;
        var normal = terrain.NormalAt(position, radius: terrain.Step * 0.6f);
        return AddCorner(point, normal, chart, chart.Project(point), position);
    }

    /// <summary>
    /// The part of a convex outline inside a triangle, whose corners run anticlockwise. Each edge of the triangle cuts
    /// off what lies outside it.
    /// </summary>
    static List<Vector2> PartInside(Vector2[] triangle, Vector2[] outline)
    {
        var result = outline.ToList();
        for (var edge = 0; edge < triangle.Length; edge++)
        {
            var start = triangle[edge];
            var direction = triangle[(edge + 1) % triangle.Length] - triangle[edge];
            // Positive inside the edge, negative outside, and proportional to the distance from it.
            float Depth(Vector2 point) => direction.X * (point.Y - start.Y) - direction.Y * (point.X - start.X);
            var before = result;
            result = [];
            for (var i = 0; i < before.Count; i++)
            {
                var from = before[i];
                var to = before[(i + 1) % before.Count];
                if (Depth(from) >= 0)
                    result.Add(from);

                var crossesEdge = Depth(from) * Depth(to) < 0;
                if (crossesEdge)
                    result.Add(Vector2.Lerp(from, to, Depth(from) / (Depth(from) - Depth(to))));
            }
        }

        return result;
    }
}
