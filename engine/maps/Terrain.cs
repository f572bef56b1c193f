using System.Numerics;

namespace Ironveil.Engine;

/// <summary>A flat convex area of paint that lies slightly above the terrain. The lift is in metres.</summary>
readonly record struct PaintedArea(Vector2[] Outline, Surface Surface, float Lift);

/// <summary>
/// The ground of a large map: heights and colours at the corners of square cells, each split into two triangles.
/// Positions on it are the world's x and z. It only changes while the map is being read.
/// </summary>
sealed class Terrain
{
    /// <summary>The distance in metres over which the land beside a road returns to its own height.</summary>
    const float Verge = 9;

    /// <summary>The width in metres of the level strip on each side of a road.</summary>
    const float Shoulder = 1;

    /// <summary>Half the width in metres of the centre line of a road.</summary>
    const float HalfLineWidth = 0.1f;

    readonly float[,] heights;
    readonly Vector3[,] colors;
    readonly Grain[,] grains;

    /// <summary>Corners of level areas, which must not move any more.</summary>
    readonly bool[,] isFixed;

    /// <summary>For every road and level area: a function for the distance to its edge in metres.</summary>
    readonly List<Func<Vector2, float>> edgeDistances = [];

    /// <summary>The paints used so far. Each one lies a little higher than the one before.</summary>
    readonly List<Surface> paints = [];

    public Terrain(Vector2 low, Vector2 high, float step, Surface surface, Surface steep, Func<Vector2, float> height)
    {
        Low = low;
        Step = step;
        Surface = surface;
        Steep = steep;
        Columns = (int)MathF.Round((high.X - low.X) / step);
        Rows = (int)MathF.Round((high.Y - low.Y) / step);
        if (!(step > 0) || Columns < 1 || Rows < 1)
            throw new FormatException("it is smaller than one cell");

        heights = new float[Columns + 1, Rows + 1];
        colors = new Vector3[Columns + 1, Rows + 1];
        grains = new Grain[Columns + 1, Rows + 1];
        isFixed = new bool[Columns + 1, Rows + 1];
        foreach (var (column, row) in Corners(low, high))
        {
            heights[column, row] = height(PositionOf(column, row));
            colors[column, row] = surface.Rgb;
            grains[column, row] = surface.Grain;
        }
    }

    public Vector2 Low { get; }

    public float Step { get; }

    public int Columns { get; }

    public int Rows { get; }

    public Surface Surface { get; }

    /// <summary>The surface of slopes that are too steep to walk on.</summary>
    public Surface Steep { get; }

    public List<PaintedArea> PaintedAreas { get; } = [];

    /// <summary>The position of a point on the map, without its height.</summary>
    public static Vector2 Flat(Vector3 point) => new(point.X, point.Z);

    public Vector2 PositionOf(int column, int row) => Low + new Vector2(column, row) * Step;

    public Vector3 PointOf(int column, int row)
    {
        var position = PositionOf(column, row);
        return new Vector3(position.X, heights[column, row], position.Y);
    }

    public Vector3 ColorOf(int column, int row) => colors[column, row];

    public Grain GrainOf(int column, int row) => grains[column, row];

    public (int Column, int Row) CellOf(Vector2 position) =>
        (Math.Clamp((int)((position.X - Low.X) / Step), 0, Columns - 1),
            Math.Clamp((int)((position.Y - Low.Y) / Step), 0, Rows - 1));

    /// <summary>
    /// The two triangles of a cell, anticlockwise when seen from above. Every other cell is split along its other
    /// diagonal.
    /// </summary>
    public static (int Column, int Row)[][] TrianglesOf(int column, int row)
    {
        var first = (column, row);
        var right = (column + 1, row);
        var above = (column, row + 1);
        var opposite = (column + 1, row + 1);
        return (column + row) % 2 == 0
            ? [[first, right, opposite], [first, opposite, above]]
            : [[first, right, above], [right, opposite, above]];
    }

    /// <summary>The height exactly on the triangles. Beyond the border, the height at the border.</summary>
    public float HeightAt(Vector2 position)
    {
        var (column, row) = CellOf(position);
        var inCell = Vector2.Clamp((position - PositionOf(column, row)) / Step, Vector2.Zero, Vector2.One);
        var from = column;
        var to = column + 1;
        var x = inCell.X;
        var z = inCell.Y;
        // Every other cell is split along its other diagonal. Counting x from the right makes it like the rest: the
        // diagonal is where x and z are equal.
        var isMirrored = (column + row) % 2 != 0;
        if (isMirrored)
        {
            from = column + 1;
            to = column;
            x = 1 - x;
        }

        var first = heights[from, row];
        var last = heights[to, row + 1];
        return x > z
            ? first + (heights[to, row] - first) * x + (last - heights[to, row]) * z
            : first + (heights[from, row + 1] - first) * z + (last - heights[from, row + 1]) * x;
    }

    /// <summary>The normal of the land, averaged over a distance in metres.</summary>
    public Vector3 NormalAt(Vector2 position, float radius)
    {
        float Drop(Vector2 axis) => HeightAt(position - axis * radius) - HeightAt(position + axis * radius);
        return Vector3.Normalize(new Vector3(Drop(Vector2.UnitX), 2 * radius, Drop(Vector2.UnitY)));
    }

    /// <summary>Distance in metres to the nearest road or level area, at most 1000; negative on a road.</summary>
    public float ClearanceAt(Vector2 position)
    {
        var minimum = 1000f;
        foreach (var distance in edgeDistances)
            minimum = MathF.Min(minimum, distance(position));

        return minimum;
    }

    /// <summary>Levels a rectangle at the height of its centre, and blends the land around it.</summary>
    public void Level(Matrix4x4 placement, Vector2 size, float blend, Surface? paint)
    {
        Matrix4x4.Invert(placement, out var toRectangle);
        float Distance(Vector2 position)
        {
            var local = Flat(Vector3.Transform(new Vector3(position.X, 0, position.Y), toRectangle));
            return Vector2.Max(Vector2.Abs(local) - size / 2, Vector2.Zero).Length();
        }

        var middle = Flat(placement.Translation);
        var reach = new Vector2(size.Length() / 2 + Step + blend);
        foreach (var (column, row) in Corners(middle - reach, middle + reach))
        {
            // Cells that the rectangle only touches must be level too.
            var outside = Distance(PositionOf(column, row)) - Step;
            SetHeight(column, row, placement.Translation.Y, outside / blend);
            isFixed[column, row] |= outside <= 0;
        }

        edgeDistances.Add(Distance);
        Vector2 Corner(int x, int z) =>
            Flat(Vector3.Transform(new Vector3(x * size.X / 2, 0, z * size.Y / 2), placement));
        if (paint is { } surface)
            AddPaint(surface, Corner(-1, -1), Corner(1, -1), Corner(1, 1), Corner(-1, 1));
    }

    /// <summary>
    /// Builds a road along a line and rounds its corners. It is level from side to side and smooths the bumps along
    /// its way.
    /// </summary>
    /// <param name="dashes">The paint of a broken centre line.</param>
    public void Road(IReadOnlyList<Vector2> corners, float width, Surface paint, Surface? dashes)
    {
        var line = RoundCorners(corners);
        var levels = SmoothHeights(line);
        var reach = new Vector2(width + Verge);
        var low = line.Aggregate(Vector2.Min) - reach;
        var high = line.Aggregate(Vector2.Max) + reach;
        foreach (var (column, row) in Corners(low, high))
        {
            var (distance, linePosition) = Nearest(line, PositionOf(column, row));
            var index = Math.Min((int)linePosition, line.Length - 2);
            SetHeight(column, row, float.Lerp(levels[index], levels[index + 1], linePosition - index),
                (distance - width / 2 - Shoulder) / Verge);
        }

        edgeDistances.Add(position => Nearest(line, position).Distance - width / 2);
        Vector2 Left(int i)
        {
            var direction = Vector2.Normalize(line[Math.Min(i + 1, line.Length - 1)] - line[Math.Max(i - 1, 0)]);
            return new Vector2(-direction.Y, direction.X);
        }

        // Paints the road, or its centre line, from one point to the next.
        void Strip(Surface surface, int i, float halfWidth)
        {
            var start = Left(i) * halfWidth;
            var end = Left(i + 1) * halfWidth;
            AddPaint(surface, line[i] - start, line[i + 1] - end, line[i + 1] + end, line[i] + start);
        }

        for (var i = 0; i + 1 < line.Length; i++)
        {
            Strip(paint, i, width / 2);
            if (dashes is { } mark && i % 2 == 1)
                Strip(mark, i, HalfLineWidth);
        }
    }

    /// <param name="strength">How strongly a position is coloured, from 0 to 1.</param>
    public void Tint(Surface surface, Func<Vector2, float> strength)
    {
        foreach (var (column, row) in Corners(Low, PositionOf(Columns, Rows)))
        {
            var amount = Math.Clamp(strength(PositionOf(column, row)), 0, 1);
            colors[column, row] = Vector3.Lerp(colors[column, row], surface.Rgb, amount);
            if (amount > 0.5f)
                grains[column, row] = surface.Grain;
        }
    }

    /// <summary>Each new paint lies above the earlier ones.</summary>
    void AddPaint(Surface paint, params Vector2[] outline)
    {
        if (!paints.Contains(paint))
            paints.Add(paint);

        PaintedAreas.Add(new PaintedArea(outline, paint, 0.012f + 0.008f * paints.IndexOf(paint)));
    }

    /// <param name="blend">At 0 and below, the corner gets the height; from 1 on it keeps its own.</param>
    void SetHeight(int column, int row, float height, float blend)
    {
        if (!isFixed[column, row])
            heights[column, row] = float.Lerp(height, heights[column, row], Noise.Smooth(blend));
    }

    /// <summary>The corners of all cells in a rectangle.</summary>
    IEnumerable<(int Column, int Row)> Corners(Vector2 low, Vector2 high)
    {
        var first = CellOf(low);
        var last = CellOf(high);
        for (var column = first.Column; column <= last.Column + 1; column++)
        {
            for (var row = first.Row; row <= last.Row + 1; row++)
                yield return (column, row);
        }
    }

    /// <summary>Points about five metres apart on a line whose corners were rounded three times.</summary>
    static Vector2[] RoundCorners(IReadOnlyList<Vector2> corners)
    {
        const float spacing = 5;
        if (corners.Count < 2 || corners.Zip(corners.Skip(1)).Any(pair => pair.First == pair.Second))
            throw new FormatException("it needs at least two points, and consecutive points must differ");

        var line = corners.ToList();
        for (var round = 0; round < 3; round++)
        {
            // Cut off each corner.
            var cut = new List<Vector2> { line[0] };
            foreach (var (from, to) in line.Zip(line.Skip(1)))
            {
                cut.Add(Vector2.Lerp(from, to, 0.25f));
                cut.Add(Vector2.Lerp(from, to, 0.75f));
            }

            cut.Add(line[^1]);
            line = cut;
        }

        var points = new List<Vector2> { line[0] };
        var next = spacing;
        foreach (var (from, to) in line.Zip(line.Skip(1)))
        {
            var length = Vector2.Distance(from, to);
            for (; next < length; next += spacing)
                points.Add(Vector2.Lerp(from, to, next / length));

            next -= length;
        }

        // Here, next is how far the next point would lie beyond the end. If that is more than half the spacing, the
        // last point is too close to the end.
        if (points.Count > 1 && next > spacing / 2)
            points.RemoveAt(points.Count - 1);

        return [.. points, line[^1]];
    }

    /// <summary>
    /// Heights along a line without its bumps. The ends and the crossings with level areas stay unchanged.
    /// </summary>
    float[] SmoothHeights(Vector2[] line)
    {
        var levels = Array.ConvertAll(line, HeightAt);
        var keepsHeight = Array.ConvertAll(line, IsFixedAt);
        for (var pass = 0; pass < 12; pass++)
        {
            for (var i = 1; i + 1 < line.Length; i++)
            {
                if (!keepsHeight[i])
                    levels[i] = (levels[i - 1] + levels[i] + levels[i + 1]) / 3;
            }
        }

        return levels;
    }

    /// <summary>Whether the nearest corner must not move any more.</summary>
    bool IsFixedAt(Vector2 position)
    {
        var (column, row) = CellOf(position + new Vector2(Step / 2));
        return isFixed[column, row];
    }

    /// <summary>
    /// Distance of a position from a line, and the nearest place along the line, counted in its points.
    /// </summary>
    static (float Distance, float Along) Nearest(Vector2[] line, Vector2 position)
    {
        var nearest = float.MaxValue;
        var along = 0f;
        for (var i = 0; i + 1 < line.Length; i++)
        {
            var direction = line[i + 1] - line[i];
            var fraction = Math.Clamp(Vector2.Dot(position - line[i], direction) / direction.LengthSquared(), 0, 1);
            var squared = Vector2.DistanceSquared(position, line[i] + direction * fraction);
            if (squared < nearest)
            {
                nearest = squared;
                along = i + fraction;
            }
        }

        return (MathF.Sqrt(nearest), along);
    }
}
