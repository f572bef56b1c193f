using System.Numerics;
using Ironveil.Server;

namespace Ironveil.Tools;

/// <summary>
/// Computes the lists of points of a survival map and writes them to Maps/Places: tools places [SCENE ...]. The
/// points can all be reached on foot. They are spread over the map and concentrated around the locations in the list
/// "Spot". Points of the last run stay where they still fit, so that a change of the map only moves those near it.
/// </summary>
sealed class Places(MapFile map, MapSolids solids)
{
    // How many points each list gets. The first 16 of "Survivor" are the spawn points, one for each player. Some of
    // the others are destinations of teleports, and the initial zone includes all of them.
    const int Survivors = 32;
    const int Players = 16;
    const int Team = 8;
    const int Cars = 45;
    const int Items = 100;
    const int ItemsAtSpots = 66;

    /// <summary>The name of the list with the items.</summary>
    const string Item = "Item";

    /// <summary>The radius of a location in metres.</summary>
    const float SpotRadius = 26;

    /// <summary>
    /// A point of the last run still fits if its distance to the others is at least this share of what is possible.
    /// </summary>
    const float MinShare = 0.8f;

    readonly List<Vector3> spots = map.Points["Spot"].ConvertAll(p => p.Position);
    readonly List<string> lines = ["# Written by \"tools places\"; write it anew after a change of the map."];
    List<Vector3> freePoints = [];

    public static int Run(string[] args)
    {
        _ = new HeadlessHost();
        foreach (var (_, scene) in PopulatedMap.SurvivalMaps)
        {
            if (args.Length > 0 && !args.Contains(scene.ToString()))
                continue;

            var map = MapFile.OfScene(scene.ToString())!;
            using var solids = new MapSolids(map);
            File.WriteAllLines(Path.Combine(Assets.BuiltIn.Folder, "Maps/Places", scene + ".map"),
                new Places(map, solids).Find());
        }

        return 0;
    }

    List<string> Find()
    {
        // The walk starts under the open sky at the first location.
        var start = Enumerable.Range(0, 20)
            .Select(i => spots[0] + Vector3.UnitX * i)
            .First(point => solids.IsClear(point + Vector3.UnitY * 50, point + Vector3.UnitY / 4));
        var ground = new WalkGrid(map, solids, [start]);
        const float lowestDryPoint = -0.3f;
        freePoints = [.. ground.Points
            .Where(point => point.Y > lowestDryPoint && IsEven(point) && HasRoom(point, 1.6f))];

        var centre = (map.Low + map.High) / 2;
        var spawnRadius = (map.High.X - map.Low.X) * 0.46f;
        var inland = freePoints.Where(point =>
            point.Y >= 0 && Distance(point, centre) < spawnRadius && HasRoom(point, 5));
        var starts = Spread("Survivor", inland, Survivors, [centre]);
        Write("Survivor", starts, point => YawTowards(point, centre));
        Write(Item, FindItems(starts));
        // At least 1.5 metres from the edge of the road, with space for a vehicle on all sides.
        var onRoads =
            freePoints.Where(point => ClearanceAt(point) < -1.5f && HasRoom(point, 4.5f) && !IsRoofed(point));
        Write("Car", Spread("Car", onRoads, Cars, []), YawAlongRoad);

        // The other modes are played at the first location.
        var atFirstSpot = freePoints.Where(point => Distance(point, spots[0]) < SpotRadius);
        Write("Alone", Spread("Alone", atFirstSpot, Players, []), point => YawTowards(point, spots[0]));
        foreach (var (team, side) in new[] { ("Red", -1), ("Blue", 1) })
        {
            var home = spots[0] + new Vector3(side * SpotRadius, 0, side * SpotRadius * 0.8f);
            var nearHome = freePoints.OrderBy(point => Distance(point, home)).Take(60);
            Write(team, Spread(team, nearHome, Team, []), point => YawTowards(point, spots[0]));
        }

        return lines;
    }

    /// <summary>
    /// One item in sight of every spawn point, most of the others at the locations, and the rest under single roofs.
    /// If there are too few roofs, the remaining items are on or near roads and level areas.
    /// </summary>
    List<Vector3> FindItems(List<Vector3> starts)
    {
        var mapCentre = (map.Low + map.High) / 2;
        const float metresAhead = 7;
        var spawnPoints = starts[..Players];
        var lastItems = LastPoints(Item, freePoints);
        var items = spawnPoints.ConvertAll(start =>
        {
            var ahead = start + Direction(YawTowards(start, mapCentre)) * metresAhead;
            var nearest = freePoints.MinBy(point => Vector3.Distance(point, ahead));
            // As far apart as two neighbouring points of the grid.
            const float tolerance = 1.5f;
            return lastItems.Where(point => Vector3.Distance(point, nearest) < tolerance).FirstOrDefault(nearest);
        });
        foreach (var spot in spots)
        {
            var near = freePoints.FindAll(point =>
                Distance(point, spot) < SpotRadius && MathF.Abs(point.Y - spot.Y) < 2);
            var count = ItemsAtSpots / spots.Count;
            var inside = Spread(Item, near.Where(IsRoofed), count / 2, items, minDistance: 8);
            items.AddRange(inside);
            var centre = near.Where(point => Distance(point, spot) < SpotRadius * 0.6f);
            items.AddRange(Spread(Item, centre, count - inside.Count, items));
        }

        var underRoofs = freePoints.Where(point => ClearanceAt(point) <= 0 && IsRoofed(point));
        items.AddRange(Spread(Item, underRoofs, Items - items.Count, items, minDistance: 15));
        items.AddRange(Spread(Item, freePoints.Where(point => ClearanceAt(point) < 3), Items - items.Count, items));
        return items;
    }

    /// <summary>
    /// Chooses points that are far apart from each other and from the others. Each one is the farthest from all points
    /// before it, so that the start of the list is spread out too.
    /// </summary>
    List<Vector3> Spread(string list, IEnumerable<Vector3> candidates, int count, List<Vector3> others,
        float minDistance = 1)
    {
        var places = candidates.ToArray();
        var last = LastPoints(list, places).ConvertAll(point => Array.IndexOf(places, point));
        var distances = Array.ConvertAll(places,
            point => others.Select(other => Distance(point, other)).DefaultIfEmpty(float.MaxValue).Min());
        var chosen = new List<Vector3>();
        while (chosen.Count < count)
        {
            var farthest = distances.DefaultIfEmpty().Max();
            if (farthest < minDistance)
                break;

            var minOfLast = MathF.Max(farthest * MinShare, minDistance);
            var next = last.FindIndex(i => distances[i] >= minOfLast);
            chosen.Add(places[next >= 0 ? last[next] : Array.IndexOf(distances, farthest)]);
            for (var i = 0; i < places.Length; i++)
                distances[i] = MathF.Min(distances[i], Distance(places[i], chosen[^1]));
        }

        return chosen;
    }

    /// <summary>The points that the last run has written to a list, if they are still among the candidates.</summary>
    List<Vector3> LastPoints(string list, IReadOnlyCollection<Vector3> candidates)
    {
        // The file contains rounded heights.
        const float tolerance = 0.1f;
        var written = map.Points.GetValueOrDefault(list) ?? [];
        return [.. written.SelectMany(old =>
            candidates.Where(point => Vector3.Distance(point, old.Position) < tolerance).Take(1))];
    }

    void Write(string list, List<Vector3> places, Func<Vector3, int>? yaw = null)
    {
        lines.Add("");
        lines.AddRange(places.Select(point =>
            $"point {list} {point.X:0.#} {point.Y:0.##} {point.Z:0.#} {yaw?.Invoke(point)}".TrimEnd()));
    }

    static IEnumerable<int> Yaws => Enumerable.Range(0, 24).Select(i => i * 15);

    /// <summary>The unobstructed direction that points closest to a goal.</summary>
    int YawTowards(Vector3 point, Vector3 goal) =>
        Yaws.MinBy(yaw => Distance(point + Direction(yaw), goal) + Obstruction(point, yaw));

    /// <summary>The penalty for a direction in which something is close.</summary>
    float Obstruction(Vector3 point, int yaw)
    {
        if (IsFree(point, yaw, 8))
            return 0;

        return IsFree(point, yaw, 5.5f) ? 5 : 10;
    }

    /// <summary>The direction that leads to the middle of a road, if possible without an obstacle.</summary>
    int YawAlongRoad(Vector3 point) =>
        Yaws.MinBy(yaw => ClearanceAt(point + Direction(yaw) * 10) + (IsFree(point, yaw, 15) ? 0 : 20));

    /// <summary>The distance to the nearest road or level area: 0 on a level area, negative on a road.</summary>
    float ClearanceAt(Vector3 point) => map.Terrain!.ClearanceAt(Terrain.Flat(point));

    bool IsEven(Vector3 point) => map.Terrain!.NormalAt(Terrain.Flat(point), 3).Y > 0.985f;

    bool IsRoofed(Vector3 point) => !solids.IsClear(point + Vector3.UnitY, point + Vector3.UnitY * 9);

    bool HasRoom(Vector3 point, float radius) => Yaws.All(yaw => IsFree(point, yaw, radius));

    bool IsFree(Vector3 point, int yaw, float metres) =>
        Array.TrueForAll([0.6f, 1.65f], height =>
        {
            var start = point + Vector3.UnitY * height;
            return solids.IsClear(start, start + Direction(yaw) * metres);
        });

    static float Distance(Vector3 one, Vector3 other) => Terrain.Flat(one - other).Length();

    static Vector3 Direction(float yaw) => new(MathF.Sin(Angles.Radians(yaw)), 0, MathF.Cos(Angles.Radians(yaw)));
}
