using System.Buffers;
using System.Numerics;
using System.Runtime.CompilerServices;

namespace Ironveil.Server;

/// <summary>
/// Where characters can walk on a map: points one metre apart, found by walking on from the spawn points. It doesn't
/// change after it was created. Only one thread at a time may search for paths.
/// </summary>
public sealed class WalkGrid
{
    /// <summary>The distance between neighbouring points in metres.</summary>
    const float Spacing = 1;

    /// <summary>The distance between two checks of the ground in metres.</summary>
    const float CheckDistance = 0.25f;

    /// <summary>The size of a character in metres.</summary>
    const float Height = 1.9f, Radius = 0.4f;

    /// <summary>The highest step that a character climbs, in metres.</summary>
    const float StepHeight = 0.35f;

    /// <summary>Ground is too steep to stand on if its normal points up less than this.</summary>
    const float SteepestNormal = 0.7f;

    const int MaxPoints = 500_000;

    /// <summary>The maximum number of points that the search for a partial path visits.</summary>
    const int MaxVisited = 6000;

    /// <summary>Opposite directions are next to each other, so flipping the last bit of an index turns round.</summary>
    static readonly (int X, int Z)[] Directions =
    [
        (1, 0), (-1, 0), (0, 1), (0, -1), (1, 1), (-1, -1), (-1, 1), (1, -1),
    ];

    readonly MapFile map;
    readonly MapSolids solids;
    readonly List<Vector3> points = [];

    /// <summary>For each point, the index of its neighbour in each direction, or -1.</summary>
    readonly List<int> neighbours = [];

    /// <summary>The results of the last search, valid for points that this search has reached.</summary>
    readonly float[] costs;
    readonly int[] cameFrom, reachedInSearch;
    readonly PriorityQueue<(int Index, float Cost), float> queue = new();
    int searchNumber;

    /// <summary>The first point of each cell. Several floors may lie above each other.</summary>
    readonly Dictionary<(int X, int Z), int> firstInCell = [];

    /// <summary>For each point, the index of the next one in its cell, or -1.</summary>
    readonly List<int> nextInCell = [];

    public WalkGrid(MapFile map, MapSolids solids, IEnumerable<Vector3> starts)
    {
        this.map = map;
        this.solids = solids;
        foreach (var start in starts)
        {
            var x = MathF.Round(start.X / Spacing) * Spacing;
            var z = MathF.Round(start.Z / Spacing) * Spacing;
            if (FindGround(new Vector3(x, start.Y, z), 1) is { } ground && IndexAt(ground) < 0)
                Add(ground);
        }

        for (var done = 0; done < points.Count;)
        {
            if (points.Count > MaxPoints)
            {
                Log.Error($"{map.Name} has more than {MaxPoints} walkable points");
                break;
            }

            done = ExpandFrom(done);
        }

        costs = new float[points.Count];
        cameFrom = new int[points.Count];
        reachedInSearch = new int[points.Count];
    }

    public int Count => points.Count;

    public IReadOnlyList<Vector3> Points => points;

    public Vector3 RandomPoint(Random random) => points[random.Next(points.Count)];

    /// <summary>A random point within about this distance, on the floor nearest to the given position.</summary>
    public Vector3 RandomPointNear(Vector3 position, float metres, Random random)
    {
        for (var tries = 0; tries < 8; tries++)
        {
            var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
            var candidate = position + new Vector3(sin, 0, cos) * metres * MathF.Sqrt(random.NextSingle());
            if (NearestFloor(Cell(candidate), position.Y) is var floor and >= 0)
                return points[floor];
        }

        var nearest = FindNearest(position);
        return nearest >= 0 ? points[nearest] : position;
    }

    public bool HasPointAt(Vector3 position) => IndexAt(position) >= 0;

    /// <summary>Moves a position up or down to the ground. It may lie between the points of the grid.</summary>
    public Vector3 SnapToGround(Vector3 position) => FindGround(position, 2 * StepHeight) ?? position;

    /// <summary>
    /// Walks one step in each direction from all points since the given index, in parallel, and adds the new points.
    /// Returns the index after the last point that is done.
    /// </summary>
    int ExpandFrom(int first)
    {
        var end = points.Count;
        var steps = (end - first) * Directions.Length;
        // A large map needs hundreds of these arrays, and collecting them would stop the loop.
        var reached = ArrayPool<Vector3?>.Shared.Rent(steps);
        var options = new ParallelOptions { TaskScheduler = Arenas.LoadingScheduler };
        Parallel.For(first, end, options, index =>
        {
            for (var direction = 0; direction < Directions.Length; direction++)
            {
                var (x, z) = Directions[direction];
                var isKnown = neighbours[index * Directions.Length + direction] >= 0;
                reached[(index - first) * Directions.Length + direction] =
                    isKnown ? null : Walk(points[index], points[index] + new Vector3(x, 0, z) * Spacing);
            }
        });

        for (var i = 0; i < steps; i++)
        {
            if (reached[i] is not { } ground)
                continue;

            var index = first + i / Directions.Length;
            var direction = i % Directions.Length;
            var neighbour = IndexAt(ground);
            if (neighbour < 0)
                neighbour = Add(ground);

            // A step that works in one direction also works in the other.
            neighbours[index * Directions.Length + direction] = neighbour;
            neighbours[neighbour * Directions.Length + (direction ^ 1)] = index;
        }

        ArrayPool<Vector3?>.Shared.Return(reached);
        return end;
    }

    static (int, int) Cell(Vector3 position) =>
        ((int)MathF.Round(position.X / Spacing), (int)MathF.Round(position.Z / Spacing));

    /// <summary>Returns the index of the new point.</summary>
    int Add(Vector3 ground)
    {
        var index = points.Count;
        points.Add(ground);
        nextInCell.Add(-1);
        neighbours.AddRange(-1, -1, -1, -1, -1, -1, -1, -1);
        if (!firstInCell.TryAdd(Cell(ground), index))
        {
            var last = firstInCell[Cell(ground)];
            while (nextInCell[last] >= 0)
                last = nextInCell[last];

            nextInCell[last] = index;
        }

        return index;
    }

    /// <summary>The index of the first point in a cell, or -1.</summary>
    int FirstIn((int X, int Z) cell) => firstInCell.TryGetValue(cell, out var index) ? index : -1;

    /// <summary>The index of the point in a cell that is nearest to a height, or -1.</summary>
    int NearestFloor((int X, int Z) cell, float height)
    {
        var nearest = FirstIn(cell);
        for (var index = nearest; index >= 0; index = nextInCell[index])
        {
            if (MathF.Abs(points[index].Y - height) < MathF.Abs(points[nearest].Y - height))
                nearest = index;
        }

        return nearest;
    }

    /// <summary>The index of the point in the same cell and on the same floor, or -1.</summary>
    int IndexAt(Vector3 position)
    {
        for (var index = FirstIn(Cell(position)); index >= 0; index = nextInCell[index])
        {
            if (MathF.Abs(points[index].Y - position.Y) < Height / 2)
                return index;
        }

        return -1;
    }

    /// <summary>
    /// Where a character stands, if there is ground within this distance above or below. Otherwise null.
    /// </summary>
    Vector3? FindGround(Vector3 position, float reach)
    {
        var top = position + new Vector3(0, reach, 0);
        if (!solids.Ray(top, -Vector3.UnitY, reach * 2, out var ground, out var normal) || normal.Y <= SteepestNormal)
            return null;

        return Arena.IsDeadly(map, ground + new Vector3(0, 0.1f, 0)) ? null : ground;
    }

    /// <summary>Walks straight ahead. Returns the end position, or null if something is in the way.</summary>
    public Vector3? Walk(Vector3 from, Vector3 to)
    {
        var movement = new Vector3(to.X - from.X, 0, to.Z - from.Z);
        var checks = Math.Max(1, (int)MathF.Ceiling(movement.Length() / CheckDistance));
        var position = from;
        for (var i = 1; i <= checks; i++)
        {
            var next = new Vector3(from.X + movement.X * i / checks, position.Y, from.Z + movement.Z * i / checks);
            if (FindGround(next, StepHeight) is not { } ground)
                return null;

            position = ground;
        }

        var side = movement.LengthSquared() > 0
            ? Vector3.Normalize(new Vector3(-movement.Z, 0, movement.X)) * Radius
            : Vector3.Zero;
        // Extend the rays a little, because they would miss a wall that touches their end. The middle ray also runs
        // slightly to the side, because it would miss a wall whose surface it follows.
        // Turning the side vector by 90 degrees gives the direction of the movement.
        var ahead = new Vector3(side.Z, 0, -side.X);
        var end = position + ahead / 4;
        foreach (var height in (ReadOnlySpan<float>)[StepHeight + 0.15f, 1.1f, Height])
        {
            var up = new Vector3(0, height, 0);
            if (!solids.IsClear(from + side + up, end + side + up)
                || !solids.IsClear(from - side + up, end - side + up)
                || !solids.IsClear(from + up, end + side / 16 + up))
                return null;
        }

        var hasHeadroom = solids.IsClear(position + new Vector3(0, 0.1f, 0), position + new Vector3(0, Height, 0));
        return hasHeadroom ? position : null;
    }

    /// <summary>The points on the shortest path between two positions, or an empty list.</summary>
    public List<Vector3> FindPath(Vector3 from, Vector3 to) =>
        Search(from, to, greed: 1, int.MaxValue, mustArrive: true);

    /// <summary>
    /// Finds a short path quickly. If the goal is far away or can't be reached, the path only leads closer to it.
    /// </summary>
    public List<Vector3> FindPartialPath(Vector3 from, Vector3 to) =>
        Search(from, to, greed: 1.4f, MaxVisited, mustArrive: false);

    /// <param name="greed">How much the remaining distance counts compared with the distance already covered.</param>
    // Without this attribute, the runtime stops the loop for 8 ms in the middle of a search to optimize the method.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    List<Vector3> Search(Vector3 from, Vector3 to, float greed, int maxVisited, bool mustArrive)
    {
        var start = FindNearest(from);
        var goal = FindNearest(to);
        if (start < 0 || goal < 0 && mustArrive)
            return [];

        var target = goal < 0 ? to : points[goal];
        var closest = start;
        var closestDistance = float.MaxValue;
        queue.Clear();
        queue.Enqueue((start, 0), 0);
        costs[start] = 0;
        cameFrom[start] = -1;
        reachedInSearch[start] = ++searchNumber;
        while (closest != goal && maxVisited-- > 0 && queue.TryDequeue(out var next, out _))
        {
            var index = next.Index;
            // A shorter path to this point was found after this entry was queued.
            if (next.Cost > costs[index])
                continue;

            var distance = Vector3.DistanceSquared(points[index], target);
            if (distance < closestDistance)
            {
                closest = index;
                closestDistance = distance;
            }

            for (var i = 0; i < Directions.Length; i++)
            {
                var neighbour = neighbours[index * Directions.Length + i];
                if (neighbour < 0)
                    continue;

                // A greedy search would keep finding slightly better paths to the same points. Ignore them.
                var cost = costs[index] + Vector3.Distance(points[index], points[neighbour]);
                if (reachedInSearch[neighbour] == searchNumber && (greed > 1 || costs[neighbour] <= cost))
                    continue;

                costs[neighbour] = cost;
                cameFrom[neighbour] = index;
                reachedInSearch[neighbour] = searchNumber;
                queue.Enqueue((neighbour, cost), cost + greed * Vector3.Distance(points[neighbour], target));
            }
        }

        return mustArrive && closest != goal ? [] : PathTo(closest);
    }

    /// <summary>The path from the start of the last search to a point that it has reached.</summary>
    List<Vector3> PathTo(int end)
    {
        var path = new List<Vector3>();
        for (var index = end; index >= 0; index = cameFrom[index])
            path.Add(points[index]);

        path.Reverse();
        return path;
    }

    /// <summary>The index of the nearest point, or -1. A point behind a wall counts as farther away.</summary>
    int FindNearest(Vector3 position)
    {
        // All distances are squared. Only points nearer than the penalty are checked for walls.
        const float wallPenalty = 2;
        var (x, z) = Cell(position);
        var nearest = -1;
        var nearestDistance = float.MaxValue;
        for (var dx = -2; dx <= 2; dx++)
        {
            for (var dz = -2; dz <= 2; dz++)
            {
                for (var index = FirstIn((x + dx, z + dz)); index >= 0; index = nextInCell[index])
                {
                    var distance = Vector3.DistanceSquared(points[index], position);
                    if (distance < nearestDistance && distance < wallPenalty
                        && !solids.IsClear(position + Vector3.UnitY, points[index] + Vector3.UnitY))
                        distance += wallPenalty;

                    if (distance < nearestDistance)
                    {
                        nearest = index;
                        nearestDistance = distance;
                    }
                }
            }
        }

        return nearest;
    }
}
