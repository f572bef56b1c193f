using System.Numerics;

namespace Ironveil.Server;

/// <summary>
/// Where characters can walk on a map: points one metre apart, found by walking on from the spawn points. It doesn't
/// change after it was created. Only one thread at a time may search for paths.
/// </summary>
public sealed class WalkGrid
{
    /// <summary>The distance between neighbours, and between two checks of the ground on the way, in metres.</summary>
    const float Pace = 1, Look = 0.25f;

    /// <summary>The size of a character, and the highest step that it climbs.</summary>
    const float Step = 0.35f, Height = 1.9f, Radius = 0.4f;

    const int MostPlaces = 500_000;

    /// <summary>How many points the search for a stretch visits at most.</summary>
    const int MostLooked = 6000;

    /// <summary>The class of zones with deadly water.</summary>
    const string DeadlyWater = "Sea_Dead";

    /// <summary>Opposite directions are next to each other.</summary>
    static readonly (int X, int Z)[] Directions =
    [
        (1, 0), (-1, 0), (0, 1), (0, -1), (1, 1), (-1, -1), (-1, 1), (1, -1),
    ];

    readonly MapFile map;
    readonly MapSolids solids;
    readonly List<Vector3> places = [];

    /// <summary>For each point, its neighbour in each direction, or -1.</summary>
    readonly List<int> neighbours = [];

    /// <summary>The results of the last search, valid for points that this search has reached.</summary>
    readonly float[] costs;
    readonly int[] cameFrom, reachedIn;
    readonly PriorityQueue<(int Place, float Cost), float> waiting = new();
    int search;

    /// <summary>Several floors may lie above each other.</summary>
    readonly Dictionary<(int X, int Z), List<int>> byCell = [];

    public WalkGrid(MapFile map, MapSolids solids, IEnumerable<Vector3> starts)
    {
        this.map = map;
        this.solids = solids;
        foreach (var start in starts)
        {
            var middle = new Vector3(MathF.Round(start.X / Pace) * Pace, start.Y, MathF.Round(start.Z / Pace) * Pace);
            if (FindGround(middle, 1) is { } ground && Find(ground) < 0)
                Add(ground);
        }

        for (var done = 0; done < places.Count;)
        {
            if (places.Count > MostPlaces)
            {
                Log.Error($"{map.Name} has more than {MostPlaces} walkable points");
                break;
            }

            done = Spread(done);
        }

        costs = new float[places.Count];
        cameFrom = new int[places.Count];
        reachedIn = new int[places.Count];
    }

    public int Count => places.Count;

    public IReadOnlyList<Vector3> Places => places;

    public Vector3 Any(Random random) => places[random.Next(places.Count)];

    /// <summary>A random point within about this distance, on the floor that is nearest to the given point.</summary>
    public Vector3 Near(Vector3 point, float metres, Random random)
    {
        for (var tries = 0; tries < 8; tries++)
        {
            var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
            if (byCell.TryGetValue(Cell(point + new Vector3(sin, 0, cos) * metres * MathF.Sqrt(random.NextSingle())),
                out var floors))
                return places[floors.MinBy(place => MathF.Abs(places[place].Y - point.Y))];
        }

        return Nearest(point) is var nearest and >= 0 ? places[nearest] : point;
    }

    /// <summary>Returns whether a position is at one of the points.</summary>
    public bool Holds(Vector3 point) => Find(point) >= 0;

    /// <summary>Puts a position between two points on the ground.</summary>
    public Vector3 Settle(Vector3 point) => FindGround(point, 2 * Step) ?? point;

    /// <summary>Walks one step from all new points in parallel. Returns the number of points that are done.</summary>
    int Spread(int first)
    {
        var end = places.Count;
        var reached = new Vector3?[(end - first) * Directions.Length];
        Parallel.For(first, end, Arenas.Beside, place =>
        {
            for (var way = 0; way < Directions.Length; way++)
            {
                if (neighbours[place * Directions.Length + way] < 0)
                    reached[(place - first) * Directions.Length + way] = Walk(places[place],
                        places[place] + new Vector3(Directions[way].X, 0, Directions[way].Z) * Pace);
            }
        });

        for (var i = 0; i < reached.Length; i++)
        {
            if (reached[i] is not { } ground)
                continue;

            // A step that works in one direction also works in the other.
            var place = first + i / Directions.Length;
            var way = i % Directions.Length;
            var other = Find(ground) is var known and >= 0 ? known : Add(ground);
            neighbours[place * Directions.Length + way] = other;
            neighbours[other * Directions.Length + (way ^ 1)] = place;
        }

        return end;
    }

    static (int, int) Cell(Vector3 point) => ((int)MathF.Round(point.X / Pace), (int)MathF.Round(point.Z / Pace));

    int Add(Vector3 ground)
    {
        places.Add(ground);
        neighbours.AddRange([-1, -1, -1, -1, -1, -1, -1, -1]);
        if (!byCell.TryGetValue(Cell(ground), out var floors))
            byCell[Cell(ground)] = floors = [];

        floors.Add(places.Count - 1);
        return places.Count - 1;
    }

    /// <summary>The point of that cell on the same floor, or -1.</summary>
    int Find(Vector3 point)
    {
        if (!byCell.TryGetValue(Cell(point), out var floors))
            return -1;

        foreach (var place in floors)
        {
            if (MathF.Abs(places[place].Y - point.Y) < Height / 2)
                return place;
        }

        return -1;
    }

    /// <summary>
    /// Where a character stands, if there is ground within this distance above or below. Otherwise null.
    /// </summary>
    Vector3? FindGround(Vector3 point, float reach)
    {
        if (!solids.Ray(point + new Vector3(0, reach, 0), -Vector3.UnitY, reach * 2, out var ground, out var normal))
            return null;

        // Steeper ground can't be stood on.
        return normal.Y > 0.7f && !map.IsInZone(DeadlyWater, ground + new Vector3(0, 0.1f, 0)) ? ground : null;
    }

    /// <summary>Walks straight ahead. Returns the end position, or null if something is in the way.</summary>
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
        // Start the rays a little behind, because they would miss a wall that touches their start.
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

    /// <summary>The points on the shortest path between two positions, or an empty list.</summary>
    public List<Vector3> FindWay(Vector3 from, Vector3 to) =>
        Search(from, to, greed: 1, int.MaxValue, mustArrive: true);

    /// <summary>
    /// Finds a short path quickly. If the goal is far away or can't be reached, the path only leads closer to it.
    /// </summary>
    public List<Vector3> FindStretch(Vector3 from, Vector3 to) =>
        Search(from, to, greed: 1.4f, MostLooked, mustArrive: false);

    /// <param name="greed">How much the remaining distance counts compared with the distance already covered.</param>
    List<Vector3> Search(Vector3 from, Vector3 to, float greed, int mostLooked, bool mustArrive)
    {
        var (start, goal) = (Nearest(from), Nearest(to));
        if (start < 0 || goal < 0 && mustArrive)
            return [];

        var aim = goal < 0 ? to : places[goal];
        var (best, least) = (start, float.MaxValue);
        waiting.Clear();
        waiting.Enqueue((start, 0), 0);
        costs[start] = 0;
        cameFrom[start] = -1;
        reachedIn[start] = ++search;
        while (best != goal && mostLooked-- > 0 && waiting.TryDequeue(out var next, out _))
        {
            var place = next.Place;
            if (next.Cost > costs[place])
                continue;

            if (Vector3.DistanceSquared(places[place], aim) is var rest && rest < least)
            {
                best = place;
                least = rest;
            }

            for (var i = 0; i < Directions.Length; i++)
            {
                if (neighbours[place * Directions.Length + i] is not (>= 0 and var other))
                    continue;

                // A greedy search would keep finding slightly better paths to the same points. Ignore them.
                var cost = costs[place] + Vector3.Distance(places[place], places[other]);
                if (reachedIn[other] == search && (greed > 1 || costs[other] <= cost))
                    continue;

                costs[other] = cost;
                cameFrom[other] = place;
                reachedIn[other] = search;
                waiting.Enqueue((other, cost), cost + greed * Vector3.Distance(places[other], aim));
            }
        }

        var way = new List<Vector3>();
        for (var place = mustArrive && best != goal ? -1 : best; place >= 0; place = cameFrom[place])
            way.Add(places[place]);

        way.Reverse();
        return way;
    }

    /// <summary>A point behind a wall counts as farther away.</summary>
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
                    var away = Vector3.DistanceSquared(places[place], point);
                    if (away < distance && away < 2
                        && !solids.IsClear(point + Vector3.UnitY, places[place] + Vector3.UnitY))
                        away += 2;

                    if (away < distance)
                    {
                        best = place;
                        distance = away;
                    }
                }
            }
        }

        return best;
    }
}
