using System.Numerics;
using Ironveil.Server;

namespace Ironveil.Tools;

/// <summary>
/// Computes the lists of points of a survival map and writes them to Maps/Places: tools places [SCENE ...]. The
/// points can all be reached on foot. They are spread over the map and concentrated around the locations in the list
/// "Spot".
/// </summary>
sealed class Places(MapFile map, MapSolids solids)
{
    const int Survivors = 32, Players = 16, Team = 8, Cars = 45, Items = 100, ItemsInSpots = 66;

    /// <summary>The radius of a location in metres.</summary>
    const float SpotReach = 26;

    readonly List<Vector3> spots = map.Points["Spot"].ConvertAll(p => p.Position);
    readonly List<string> lines = ["# Written by \"tools places\"; write it anew after a change of the map."];
    List<Vector3> roomy = [];

    public static int Run(string[] args)
    {
        _ = new HeadlessHost();
        foreach (var (_, scene) in Crowd.Lands.Where(a => args.Length == 0 || args.Contains(a.Scene.ToString())))
        {
            var map = MapFile.OfScene(scene.ToString())!;
            using var solids = new MapSolids(map);
            File.WriteAllLines(Path.Combine(Assets.BuiltIn.Folder, "Maps/Places", scene + ".map"),
                new Places(map, solids).Find());
        }

        return 0;
    }

    List<string> Find()
    {
        var start = Enumerable.Range(0, 20)
            .Select(i => spots[0] + Vector3.UnitX * i)
            .First(at => solids.IsClear(at + Vector3.UnitY * 50, at + Vector3.UnitY / 4));
        var ground = new WalkGrid(map, solids, [start]);
        var chance = new Random(1);
        roomy = [.. Enumerable.Range(0, ground.Count * 2)
            .Select(_ => ground.RandomPoint(chance))
            .Distinct()
            .Where(at => at.Y > -0.3f && IsEven(at) && HasRoom(at, 1.6f))];

        var middle = (map.Low + map.High) / 2;
        var inland =
            roomy.Where(at => at.Y >= 0 && Apart(at, middle) < (map.High.X - map.Low.X) * 0.46f && HasRoom(at, 5));
        var starts = Spread(inland, Survivors, [middle]);
        Write("Survivor", starts, at => View(at, middle));
        Write("Item", FindItems(starts));
        Write("Car", Spread(roomy.Where(at => ClearanceAt(at) < -1.5f && HasRoom(at, 4.5f) && !IsRoofed(at)),
            Cars, []), AlongRoad);

        // The other modes are played at the first location.
        Write("Alone", Spread(roomy.Where(at => Apart(at, spots[0]) < SpotReach), Players, []),
            at => View(at, spots[0]));
        foreach (var (team, side) in new[] { ("Red", -1), ("Blue", 1) })
        {
            var home = spots[0] + new Vector3(side * SpotReach, 0, side * SpotReach * 0.8f);
            Write(team, Spread(roomy.OrderBy(at => Apart(at, home)).Take(50), Team, []), at => View(at, spots[0]));
        }

        return lines;
    }

    /// <summary>
    /// One item in sight of every spawn point, most of the others at the locations, and the rest under single roofs.
    /// </summary>
    List<Vector3> FindItems(List<Vector3> starts)
    {
        var middle = (map.Low + map.High) / 2;
        var items = starts[..Players].ConvertAll(start =>
            roomy.MinBy(at => Vector3.Distance(at, start + Towards(View(start, middle)) * 7)));
        foreach (var spot in spots)
        {
            var near = roomy.FindAll(at => Apart(at, spot) < SpotReach && MathF.Abs(at.Y - spot.Y) < 2);
            var share = ItemsInSpots / spots.Count;
            var inside = Spread(near.Where(IsRoofed), share / 2, items, least: 8);
            items.AddRange(inside);
            items.AddRange(Spread(near.Where(at => Apart(at, spot) < SpotReach * 0.6f), share - inside.Count, items));
        }

        items.AddRange(Spread(roomy.Where(at => ClearanceAt(at) <= 0 && IsRoofed(at)), Items - items.Count,
            items, least: 15));
        items.AddRange(Spread(roomy.Where(at => ClearanceAt(at) < 3), Items - items.Count, items));
        return items;
    }

    /// <summary>
    /// Each point is the farthest one from all points before it, so that the start of the list is spread out too.
    /// </summary>
    static List<Vector3> Spread(IEnumerable<Vector3> choice, int count, List<Vector3> others, float least = 1)
    {
        var places = choice.ToArray();
        var gaps = Array.ConvertAll(places,
            at => others.Select(other => Apart(at, other)).DefaultIfEmpty(float.MaxValue).Min());
        var chosen = new List<Vector3>();
        while (chosen.Count < count && gaps.DefaultIfEmpty().Max() is var widest && widest >= least)
        {
            chosen.Add(places[Array.IndexOf(gaps, widest)]);
            for (var i = 0; i < places.Length; i++)
                gaps[i] = MathF.Min(gaps[i], Apart(places[i], chosen[^1]));
        }

        return chosen;
    }

    void Write(string list, List<Vector3> places, Func<Vector3, int>? yaw = null)
    {
        lines.Add("");
        lines.AddRange(places.Select(at =>
            $"point {list} {at.X:0.#} {at.Y:0.##} {at.Z:0.#} {yaw?.Invoke(at)}".TrimEnd()));
    }

    static IEnumerable<int> Yaws => Enumerable.Range(0, 24).Select(i => i * 15);

    /// <summary>The unobstructed direction that points closest to a goal.</summary>
    int View(Vector3 at, Vector3 goal) =>
        Yaws.MinBy(yaw => Apart(at + Towards(yaw), goal) + (IsFree(at, yaw, 8) ? 0 : IsFree(at, yaw, 5.5f) ? 5 : 10));

    int AlongRoad(Vector3 at) =>
        Yaws.MinBy(yaw => ClearanceAt(at + Towards(yaw) * 10) + (IsFree(at, yaw, 15) ? 0 : 20));

    float ClearanceAt(Vector3 at) => map.Terrain!.ClearanceAt(Terrain.Flat(at));

    bool IsEven(Vector3 at) => map.Terrain!.NormalAt(Terrain.Flat(at), 3).Y > 0.985f;

    bool IsRoofed(Vector3 at) => !solids.IsClear(at + Vector3.UnitY, at + Vector3.UnitY * 9);

    bool HasRoom(Vector3 at, float radius) => Yaws.All(yaw => IsFree(at, yaw, radius));

    bool IsFree(Vector3 at, int yaw, float metres) =>
        Array.TrueForAll([0.6f, 1.65f],
            height => solids.IsClear(at + Vector3.UnitY * height, at + Vector3.UnitY * height + Towards(yaw) * metres));

    static float Apart(Vector3 one, Vector3 other) => Terrain.Flat(one - other).Length();

    static Vector3 Towards(float yaw) => new(MathF.Sin(Angles.Radians(yaw)), 0, MathF.Cos(Angles.Radians(yaw)));
}
