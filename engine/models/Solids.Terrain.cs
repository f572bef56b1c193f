using System.Numerics;

namespace Ironveil.Engine;

sealed partial class Solids
{
    /// <summary>Width in cells of a terrain's light chart.</summary>
    const int ChartCells = 12;

    /// <summary>Where the vertical part of the normal is below this, the ground is bare rock.</summary>
    const float SteepBelow = 0.76f;

    /// <summary>Smooth ground, with rock facets where it is steep. Its coats of paint share its light.</summary>
    public void Ground(Terrain land)
    {
        anchor = null;
        var charts = new Dictionary<(int, int), LightChart>();
        LightChart ChartAt(int i, int k) => charts.TryGetValue((i / ChartCells, k / ChartCells), out var chart) ? chart
            : charts[(i / ChartCells, k / ChartCells)] = GroundChart(land, i - i % ChartCells, k - k % ChartCells);

        var shared = new Dictionary<(LightChart, (int, int)), int>();
        for (var i = 0; i < land.Columns; i++)
        {
            for (var k = 0; k < land.Rows; k++)
            {
                foreach (var triangle in Terrain.TrianglesOf(i, k))
                    GroundTriangle(land, triangle, ChartAt(i, k), shared);
            }
        }

        IsSolid = false;
        foreach (var coat in IsDrawn ? land.Coats : [])
        {
            var first = land.CellOf(coat.Outline.Aggregate(Vector2.Min));
            var last = land.CellOf(coat.Outline.Aggregate(Vector2.Max));
            for (var i = first.I; i <= last.I; i++)
            {
                for (var k = first.K; k <= last.K; k++)
                {
                    foreach (var triangle in Terrain.TrianglesOf(i, k))
                        CoatPiece(land, coat,
                            Inside(coat.Outline, Array.ConvertAll(triangle, c => land.PlaceOf(c.I, c.K))),
                            ChartAt(i, k));
                }
            }
        }
    }

    LightChart GroundChart(Terrain land, int i, int k)
    {
        var low = land.PlaceOf(i, k);
        var size = land.PlaceOf(Math.Min(i + ChartCells, land.Columns), Math.Min(k + ChartCells, land.Rows)) - low;
        tint = land.Surface.Rgb;
        var chart = FlatChart(new Vector3(low.X, 0, low.Y), Vector3.UnitX, Vector3.UnitZ, size.X,
            size.Y, Vector3.UnitY);
        chart.Place = (s, t) => (new Vector3(low.X + s, land.HeightAt(low + new Vector2(s, t)), low.Y + t),
            land.NormalAt(low + new Vector2(s, t), 0.2f));
        return chart;
    }

    void GroundTriangle(Terrain land, (int I, int K)[] triangle, LightChart chart,
        Dictionary<(LightChart, (int, int)), int> shared)
    {
        var points = Array.ConvertAll(triangle, c => land.PointOf(c.I, c.K));
        var normal = Vector3.Normalize(Vector3.Cross(points[2] - points[0], points[1] - points[0]));
        int[] corners;
        if (normal.Y < SteepBelow)
        {
            Surface = land.Steep;
            BeginSolid();
            var (u, v) = AlongLongestEdge(points, normal);
            corners = Array.ConvertAll(points,
                p => AddCorner(p, normal, chart, chart.Project(p), new Vector2(Vector3.Dot(p, u), Vector3.Dot(p, v))));
        }
        else
        {
            Surface = land.Surface;
            corners = Array.ConvertAll(triangle, c => shared.TryGetValue((chart, c), out var known) ? known
                : shared[(chart, c)] = GroundCorner(land, land.PlaceOf(c.I, c.K), 0, land.ColorOf(c.I, c.K), chart));
        }

        Triangle(corners[0], corners[1], corners[2], normal);
        Block(chart, normal, points);
    }

    void CoatPiece(Terrain land, in Coat coat, List<Vector2> outline, LightChart chart)
    {
        Surface = coat.Surface;
        var first = Corners.Count;
        foreach (var place in outline)
            GroundCorner(land, place, coat.Lift,
                Surface.Rgb * (1 + 0.04f * Noise.Hills(place.X / 7, place.Y / 7)), chart);

        for (var i = 2; i < outline.Count; i++)
            Triangle(first, first + i - 1, first + i, Vector3.UnitY);
    }

    int GroundCorner(Terrain land, Vector2 place, float lift, Vector3 color, LightChart chart)
    {
        var point = new Vector3(place.X, land.HeightAt(place) + lift, place.Y);
        tint = color;
        grainShift = Vector2.Zero;
        return AddCorner(point, land.NormalAt(place, land.Step * 0.6f), chart, chart.Project(point), place);
    }

    /// <summary>The part of a convex outline that lies within another one, which runs anticlockwise.</summary>
    static List<Vector2> Inside(Vector2[] outline, Vector2[] frame)
    {
        var kept = outline.ToList();
        for (var edge = 0; edge < frame.Length; edge++)
        {
            var start = frame[edge];
            var way = frame[(edge + 1) % frame.Length] - frame[edge];
            float Depth(Vector2 point) => way.X * (point.Y - start.Y) - way.Y * (point.X - start.X);
            var before = kept;
            kept = [];
            for (var i = 0; i < before.Count; i++)
            {
                var from = before[i];
                var to = before[(i + 1) % before.Count];
                if (Depth(from) >= 0)
                    kept.Add(from);

                if (Depth(from) * Depth(to) < 0)
                    kept.Add(Vector2.Lerp(from, to, Depth(from) / (Depth(from) - Depth(to))));
            }
        }

        return kept;
    }
}
