using System.Numerics;
using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>Checks that every arena is playable. The lighting is not computed for these tests.</summary>
public partial class ArenaTests : EngineFixture
{
    /// <summary>The speed with a rifle in metres per second.</summary>
    const float Pace = 5.95f;

    /// <summary>The heights of a player's eyes and chest.</summary>
    static readonly Vector3 Eyes = new(0, 1.65f, 0), Chest = new(0, 1.2f, 0);

    readonly List<string> faults = [];
    MapFile map = null!;
    MapSolids solids = null!;

    /// <summary>The places where players can walk.</summary>
    WalkGrid ground = null!;

    [Theory]
    [MemberData(nameof(MatchBotTests.Arenas), MemberType = typeof(MatchBotTests))]
    public void Arenas_are_playable(eSceneType scene)
    {
        Scenes.LoadNow(scene.ToString());
        map = MapFile.OfScene(scene.ToString())!;
        using var _ = solids = new MapSolids(map);
        Assert.Empty(Errors);
        Assert.Equal("Maps/" + scene, SceneObject.FindOne<SceneMap>()!.File!.Name);
        Assert.Equal([16, 8, 8], new[] { "Alone", "Red", "Blue" }.Select(list => map.Points[list].Count));
        ground = new WalkGrid(map, solids, [map.Points["Red"][0].Position]);

        CheckPlacesToAppear();
        var shortestWay =
            map.Points["Red"].Min(red => map.Points["Blue"].Min(blue => Seconds(red.Position, blue.Position)));
        Expect(shortestWay / 2, least: 7, most: 12, "the teams first meet");
        CheckCoverAndGaps();
        CheckHeightOfCover();
        // This map is designed for long shots.
        if (scene != eSceneType.Snipe_ValleySniper)
            CheckLinesOfSight();

        CheckMission(PlacesOf(MapMissions.Of(MatchBotTests.MapOf(scene))));
        CheckCameras();
        CheckReachablePlaces();
        Assert.True(faults.Count == 0, string.Join('\n', faults.Take(25)));
    }

    /// <summary>
    /// Players need room and a free view where they appear, and a way to the others. The teams don't see each other.
    /// </summary>
    void CheckPlacesToAppear()
    {
        foreach (var (at, yaw, _) in map.Points["Alone"].Concat(map.Points["Red"]).Concat(map.Points["Blue"]))
        {
            Expect(HasRoom(at, 0.4f), $"no room at {at}");
            // Eight metres straight ahead, and five metres up to 16 degrees to both sides.
            Expect(Sees(at + Eyes, yaw, 8) && Enumerable.Range(-4, 9).All(i => Sees(at + Eyes, yaw + i * 4, 5)),
                $"{at} faces a wall or a narrow gap");
            Expect(IsJoined(at), $"no way to {at}");
        }

        var start = map.Points["Alone"][0].Position;
        foreach (var (at, _, _) in map.Points.GetValueOrDefault("Targets") ?? [])
            Expect(HasRoom(at, 0.4f) && solids.IsClear(start + Eyes, at + Eyes * 0.7f),
                $"the target at {at} is hidden or has no room");

        foreach (var red in map.Points["Red"])
        {
            foreach (var blue in map.Points["Blue"])
                Expect(!solids.IsClear(red.Position + Eyes, blue.Position + Eyes),
                    $"{red.Position} sees {blue.Position}");
        }
    }

    /// <summary>
    /// Checks the lines of sight between all places. A gap counts only if a player's chest and head would be visible
    /// through it.
    /// </summary>
    void CheckLinesOfSight()
    {
        const float far = 45;
        var places = ground.Points;
        var openLines = places.AsParallel().SelectMany((a, i) => places.Take(i)
            .Where(b => Vector3.Distance(a, b) > far && IsOpen(a, b))
            .Select(b => (From: a, To: b)));
        foreach (var (from, to) in openLines)
            Expect(false, $"{from} sees {to}, more than {far} m away");

        bool IsOpen(Vector3 a, Vector3 b)
        {
            var side = Vector3.Normalize(Vector3.Cross(b - a, Vector3.UnitY));
            foreach (var metres in (ReadOnlySpan<float>)[0, -0.5f, 0.5f, -0.25f, 0.25f])
            {
                foreach (var up in (ReadOnlySpan<Vector3>)[Chest, Eyes])
                {
                    var shift = side * metres + up;
                    if (!solids.IsClear(a + shift, b + shift) || !solids.IsClear(b + shift, a + shift))
                        return false;
                }
            }

            return true;
        }
    }

    /// <summary>Checks that there is cover everywhere, and that no gap is so narrow that players get stuck.</summary>
    void CheckCoverAndGaps()
    {
        // The distance from the middle between four pieces of cover that are 10 m apart.
        const float toCover = 7;
        // A fine grid, because a gap can be only 0.2 m wide.
        var around = Enumerable.Range(-3, 7)
            .SelectMany(_ => Enumerable.Range(-3, 7), (x, z) => new Vector3(x, 0, z) * 0.29f)
            .ToList();
        var overhead = Vector3.UnitY * 2;
        foreach (var at in ground.Points)
        {
            // Something as high as a crouching player blocks the view in one of 48 directions.
            Expect(Enumerable.Range(0, 48).Any(i => !Sees(at + Vector3.UnitY * 0.9f, i * 7.5f, toCover)),
                $"no cover near {at}");
            // What is behind a wall doesn't count, because the player can't step there from this place.
            if (around.Exists(step => (IsWedge(at + step, Vector3.UnitX) || IsWedge(at + step, Vector3.UnitZ))
                && solids.IsClear(at + overhead, at + overhead + step)))
                Expect(false, $"a body could be wedged in near {at}");
        }

        // A gap as high as a player that continues for a step. Shorter ones, such as beside a post, don't count.
        bool IsWedge(Vector3 at, Vector3 across)
        {
            var knees = at + Vector3.UnitY * 0.5f;
            var head = at + overhead;
            var step = new Vector3(across.Z, 0, across.X) * 0.4f;
            return IsGap(head, across) && IsGap(knees, across) && IsGap(head + step, across);
        }

        // Whether two walls face each other, too close for a player to pass.
        bool IsGap(Vector3 at, Vector3 across) =>
            solids.Ray(at, across, 1, out var one, out var oneNormal)
                && solids.Ray(at, -across, 1, out var other, out var otherNormal)
            && Vector3.Dot(oneNormal, otherNormal) < -0.9f && Vector3.Distance(one, other) is > 0.2f and < 0.9f;
    }

    /// <summary>
    /// Checks that nobody can shoot over a cover that hides them completely. All players see and shoot from 1.7 m, but a
    /// woman's head ends at 1.64 m.
    /// </summary>
    void CheckHeightOfCover()
    {
        // A single ray may pass beside an edge or over a step.
        const int minRays = 5;
        const float toCover = 1.3f, freeView = 6, cellSize = 2;
        var shots = Vector3.UnitY * 1.69f;
        var visibleHead = Vector3.UnitY * 1.58f;
        var hidingPlaces = new List<Vector3>();
        foreach (var at in ground.Points)
        {
            for (var yaw = 0f; yaw < 360; yaw += 22.5f)
            {
                if (Sees(at + shots, yaw, freeView)
                    && solids.Ray(at + visibleHead, Towards(yaw), toCover, out var cover, out _))
                    hidingPlaces.Add(cover);
            }
        }

        var covers = hidingPlaces.GroupBy(p => (MathF.Floor(p.X / cellSize), MathF.Floor(p.Z / cellSize)))
            .Where(cell => cell.Count() >= minRays);
        ExpectNone(covers.Select(cell => cell.First()), "somebody could shoot unseen over the cover at");
    }

    /// <summary>The list of places that a mission needs.</summary>
    static string? PlacesOf(eMISSIONMODE mission) => mission switch
    {
        eMISSIONMODE.BLASTING => "Bomb",
        eMISSIONMODE.ESCAPE => "Escape",
        eMISSIONMODE.PLUNDER => "Plunder",
        _ => null,
    };

    /// <summary>
    /// Checks that the places of the mission have room, and that the blue team is there a little earlier.
    /// </summary>
    void CheckMission(string? mission)
    {
        Assert.Equal(mission, new[] { "Bomb", "Escape", "Plunder" }.SingleOrDefault(map.Points.ContainsKey));
        if (mission is null)
            return;

        var places = map.Points[mission].ConvertAll(p => p.Position);
        Assert.Equal(mission == "Escape" ? 1 : 2, places.Count);
        foreach (var at in places)
            Expect(HasRoom(at, 1.6f) && IsJoined(at), $"no room at or no way to the goal {at}");

        // The cargo is brought to the red team's own side.
        foreach (var at in mission == "Plunder" ? places[..1] : places)
        {
            var lead = Seconds(Middle("Red"), at) - Seconds(Middle("Blue"), at);
            Expect(lead, least: 3, most: 5, $"blue is ahead at {at}");
        }

        if (mission == "Bomb")
            Expect(!solids.IsClear(places[0] + Eyes, places[1] + Eyes), "the bomb places see each other");
    }

    void CheckCameras()
    {
        var cameras = SceneObject.FindOne<MapCameras>()!;
        var highest = ground.Points.Max(at => at.Y);
        Expect(cameras.Top.Transform.Position.Y > highest + 22 && cameras.Top.Transform.Forward.Y < -0.99f,
            "no view from above");
        Expect(cameras.Cameras.Count >= 3, "too few cameras");
    }

    /// <summary>
    /// Checks all places that players can reach. From each of them, a way leads back, nobody can hide inside of
    /// something, and no surfaces flicker. Players who drown still see their own body.
    /// </summary>
    void CheckReachablePlaces(bool isSurvival = false)
    {
        // Reading what is drawn takes a while, so another thread does it.
        var reading = Task.Run(() => new DrawnSurfaces(map));
        var explorer = new Explorer(map, ground, IsInside, isSurvival);
        explorer.Run();
        using var surfaces = reading.Result;
        var standing = new Vector3(0, 1.7f, 0);
        var crouched = new Vector3(0, 1.275f, 0);
        ExpectNone(explorer.Stops.Where(at => !IsInside(at)), "a player can leave the map at");
        ExpectNone(explorer.Traps().Where(IsInside), "a player gets stuck at");
        var hidden = explorer.Stops.AsParallel().AsOrdered()
            .Where(at => surfaces.Hide(at + standing) || surfaces.Hide(at + crouched));
        ExpectNone(hidden, "a player can hide inside of something at");
        ExpectNone(surfaces.Flickering([.. ground.Points.Select(at => at + standing)]), "two surfaces flicker at");
        // A few may lie under the wake of a ship or in a deeper place.
        var buried = explorer.Drowned.Count(surfaces.Bury);
        Expect(buried <= Math.Min(explorer.Drowned.Count / 10, 100),
            $"{buried} of {explorer.Drowned.Count} drowned players sink out of sight");
    }

    /// <summary>Reports one of several places that are close together.</summary>
    void ExpectNone(IEnumerable<Vector3> places, string fault)
    {
        const float apart = 2;
        var reported = new List<Vector3>();
        foreach (var at in places)
        {
            if (reported.Exists(other => Vector3.Distance(other, at) < apart))
                continue;

            reported.Add(at);
            Expect(false, $"{fault} {at}");
        }
    }

    /// <summary>Whether nothing is in the way in this direction and up to this distance.</summary>
    bool Sees(Vector3 from, float yaw, float metres) => solids.IsClear(from, from + Towards(yaw) * metres);

    bool IsInside(Vector3 at) =>
        at.X > map.Low.X - 0.5f && at.X < map.High.X + 0.5f && at.Z > map.Low.Z - 0.5f && at.Z < map.High.Z + 0.5f
            && at.Y > map.Low.Y - 4;

    /// <summary>Whether a place is one of those where players can walk.</summary>
    bool IsOnGround(Vector3 at) => ground.FindPath(at, at) is [var near] && Vector3.Distance(at, near) < 0.75f;

    /// <summary>Whether a way leads from a place to the red team.</summary>
    bool IsJoined(Vector3 at) =>
        ground.FindPath(at, Middle("Red")) is [var first, ..] && Vector3.Distance(first, at) < 1;

    /// <summary>
    /// Whether a place is on the floor, a standing player fits there, and nothing is nearer than this at knee height.
    /// </summary>
    bool HasRoom(Vector3 at, float radius) =>
        solids.Ray(at + Vector3.UnitY, -Vector3.UnitY, 2, out var floor, out _) && MathF.Abs(floor.Y - at.Y) < 0.12f
        && Physics.Overlap(at + new Vector3(0, 1.6f, 0), 0.4f, []) == 0
        && Enumerable.Range(0, 16)
            .All(i => solids.IsClear(at + Eyes * 0.4f, at + Eyes * 0.4f + Towards(i * 22.5f) * radius));

    /// <summary>The spawn point of a team that is closest to all others.</summary>
    Vector3 Middle(string team) =>
        map.Points[team].MinBy(p =>
            map.Points[team].Sum(other => Vector3.Distance(p.Position, other.Position))).Position;

    /// <summary>How long a player runs from one place to another.</summary>
    float Seconds(Vector3 start, Vector3 goal)
    {
        var path = ground.FindPath(start, goal);
        return path.Zip(path.Skip(1), Vector3.Distance).Sum() / Pace;
    }

    static Vector3 Towards(float yaw) => Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(new Vector3(0, yaw, 0)));

    void Expect(bool holds, string fault)
    {
        if (!holds)
            faults.Add(fault);
    }

    void Expect(float seconds, float least, float most, string what) =>
        Expect(seconds >= least && seconds <= most, $"{what}: {seconds:F1} s instead of {least} to {most}");
}
