using System.Numerics;

namespace Ironveil.Server;

/// <summary>
/// Where one can walk on a map: places a metre apart, found by walking on from the ones where players come in. It never
/// changes.
/// </summary>
public sealed class WalkGrid
{
    /// <summary>Metres between neighbours, and between two looks at the ground on the way.</summary>
    const float Pace = 1, Look = 0.25f;

    /// <summary>What a character climbs at once, how tall and how wide it is.</summary>
    const float Step = 0.35f, Height = 1.9f, Radius = 0.4f;

    const int MostPlaces = 40_000;

    /// <summary>Class of the zones where water kills.</summary>
    const string DeadlyWater = "Sea_Dead";

    static readonly (int X, int Z)[] Directions = [(1, 0), (0, 1), (-1, 0), (0, -1), (1, 1), (-1, 1), (-1, -1), (1, -1)];

    readonly MapFile map;
    readonly MapSolids solids;
    readonly List<Vector3> places = [];
    readonly List<List<int>> neighbours = [];

    /// <summary>Several floors may lie above each other.</summary>
    readonly Dictionary<(int X, int Z), List<int>> byCell = [];

    public WalkGrid(MapFile map, MapSolids solids, IEnumerable<Vector3> starts)
    {
        (this.map, this.solids) = (map, solids);
        var waiting = new Queue<int>();
        foreach (var start in starts)
        {
            var middle = new Vector3(MathF.Round(start.X / Pace) * Pace, start.Y, MathF.Round(start.Z / Pace) * Pace);
            if (FindGround(middle, 1) is { } ground && Find(ground) < 0)
                waiting.Enqueue(Add(ground));
        }

        while (waiting.TryDequeue(out var place) && places.Count < MostPlaces)
        {
            foreach (var (x, z) in Directions)
            {
                var next = places[place] + new Vector3(x, 0, z) * Pace;
                if (Walk(places[place], next) is not { } ground)
                    continue;

                var found = Find(ground);
                if (found < 0)
                    waiting.Enqueue(found = Add(ground));

                neighbours[place].Add(found);
            }
        }
    }

    public int Count => places.Count;

    public Vector3 Any(Random random) => places[random.Next(places.Count)];

    static (int, int) Cell(Vector3 point) => ((int)MathF.Round(point.X / Pace), (int)MathF.Round(point.Z / Pace));

    int Add(Vector3 ground)
    {
        places.Add(ground);
        neighbours.Add([]);
        if (!byCell.TryGetValue(Cell(ground), out var floors))
            byCell[Cell(ground)] = floors = [];

        floors.Add(places.Count - 1);
        return places.Count - 1;
    }

    /// <summary>The place of that cell on the same floor, or -1.</summary>
    int Find(Vector3 point)
    {
        foreach (var place in byCell.GetValueOrDefault(Cell(point)) ?? [])
        {
            if (MathF.Abs(places[place].Y - point.Y) < Height / 2)
                return place;
        }

        return -1;
    }

    /// <summary>Where a character stands at a point, if the ground is there within a reach up and down.</summary>
    Vector3? FindGround(Vector3 point, float reach)
    {
        if (!solids.Ray(point + new Vector3(0, reach, 0), -Vector3.UnitY, reach * 2, out var ground, out var normal))
            return null;

        // Too steep to stand on.
        return normal.Y > 0.7f && !map.IsInZone(DeadlyWater, ground + new Vector3(0, 0.1f, 0)) ? ground : null;
    }

    /// <summary>Walks straight on; gives where one arrives, or null when something is in the way.</summary>
    public Vector3? Walk(Vector3 from, Vector3 to)
    {
        var way = new Vector3(to.X - from.X, 0, to.Z - from.Z);
        var steps = Math.Max(1, (int)MathF.Ceiling(way.Length() / Look));
        var at = from;
        for (var i = 1; i <= steps; i++)
        {
            var next = new Vector3(from.X + way.X * i / steps, at.Y, from.Z + way.Z * i / steps);
            if (FindGround(next, Step) is not { } ground)
                return null;

            at = ground;
        }

        var side = way.LengthSquared() > 0 ? Vector3.Normalize(new Vector3(-way.Z, 0, way.X)) * Radius : Vector3.Zero;
        // The rays reach a little further: from a place on the very face of a wall they would not notice it.
        var end = at + new Vector3(side.Z, 0, -side.X) / 4;
        foreach (var height in (ReadOnlySpan<float>)[Step + 0.15f, 1.1f, Height])
        {
            var up = new Vector3(0, height, 0);
            if (!solids.IsClear(from + side + up, end + side + up) || !solids.IsClear(from - side + up, end - side + up)
                || !solids.IsClear(from + up, end + side / 16 + up))
                return null;
        }

        return solids.IsClear(at + new Vector3(0, 0.1f, 0), at + new Vector3(0, Height, 0)) ? at : null;
    }

    /// <summary>The places on the shortest way between two points; empty when there is none.</summary>
    public List<Vector3> FindWay(Vector3 from, Vector3 to)
    {
        var (start, goal) = (Nearest(from), Nearest(to));
        var way = new List<Vector3>();
        if (start < 0 || goal < 0)
            return way;

        // Searched from the goal, so that the way comes out in order.
        var next = new int[places.Count];
        var costs = new float[places.Count];
        Array.Fill(next, -1);
        Array.Fill(costs, float.MaxValue);
        (next[goal], costs[goal]) = (goal, 0);
        var waiting = new PriorityQueue<int, float>();
        waiting.Enqueue(goal, 0);
        while (waiting.TryDequeue(out var place, out _) && place != start)
        {
            foreach (var other in neighbours[place])
            {
                var cost = costs[place] + Vector3.Distance(places[place], places[other]);
                if (costs[other] <= cost)
                    continue;

                (costs[other], next[other]) = (cost, place);
                waiting.Enqueue(other, cost + Vector3.Distance(places[other], places[start]));
            }
        }

        if (next[start] < 0)
            return way;

        for (var place = start; place != goal; place = next[place])
            way.Add(places[place]);

        way.Add(places[goal]);
        return way;
    }

    int Nearest(Vector3 point)
    {
        var (x, z) = Cell(point);
        var (best, distance) = (-1, float.MaxValue);
        for (var dx = -2; dx <= 2; dx++)
        {
            for (var dz = -2; dz <= 2; dz++)
            {
                foreach (var place in byCell.GetValueOrDefault((x + dx, z + dz)) ?? [])
                {
                    if (Vector3.DistanceSquared(places[place], point) is var away && away < distance)
                        (best, distance) = (place, away);
                }
            }
        }

        return best;
    }
}
