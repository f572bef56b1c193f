/*
 * Loads each survival map in turn and checks its places, cameras and everything a player can
 * reach. The map, solids and ground fields must be set in that order before the helpers run,
 * because these read them. Asserts stop a test at once, while Expect collects faults that the last
 * line reports together.
 */
using System.Numerics;
using Ironveil.Server;

namespace Ironveil.Tests;

public partial class ArenaTests
{
    public static TheoryData<eSceneType> SurvivalScenes =>
        [.. RoomRules.SurvivalMaps.Select(m => MapScenes.Of((byte)m).Scene)];

    [Theory]
    [MemberData(nameof(SurvivalScenes))]
    public void Survival_maps_are_playable(eSceneType scene)
    {
        Scenes.LoadNow(scene.ToString());
        map = MapFile.OfScene(scene.ToString())!;
        // The field shares the object that is disposed when the test ends, so all ray checks must
        // run before then.
        using var _ = solids = new MapSolids(map);
        Assert.Equal("Maps/" + scene, SceneObject.FindOne<SceneMap>()!.File!.Name);

        // The number of places of each kind, how much room each needs, and how far it is from the next one.
        (string Name, int Count, float Room, float Apart)[] lists =
        [
            ("Survivor", 32, 2, 20), ("Item", 100, 1.5f, 3), ("Car", 45, 3.5f, 9),
            ("Alone", 16, 0.4f, 5), ("Red", 8, 0.4f, 1), ("Blue", 8, 0.4f, 1),
        ];

        // It contains only what can be reached from this place.
        ground = new WalkGrid(map, solids, [map.Points["Red"][0].Position]);
        var projection = MapProjection.Of(scene.ToString())!;
        foreach (var (name, count, room, apart) in lists)
        {
            var places = map.Points[name];
            Assert.Equal(count, places.Count);
            foreach (var (at, yaw, _) in places)
            {
                Expect(HasRoom(at, room) && IsOnGround(at), $"no room at or no way to {name} {at}");
                // Items are exempt, since only their room and reachability matter here.
                Expect(name == "Item" || Sees(at + Eyes, yaw, 5), $"no free view from {name} {at}");
                // The place itself is one of them.
                Expect(places.Count(other => Vector3.Distance(other.Position, at) < apart) == 1,
                    $"{name} {at} is too near to another");
                // Map coordinates count from the centre: with a visible height of 200, (-90, 40)
                // gives 90, which is below 100 and passes.
                var onMap = Vector2.Abs(projection.ToMap(at));
                Expect(MathF.Max(onMap.X, onMap.Y) < projection.VisibleHeight / 2, $"{name} {at} is off the big map");
            }
        }

        Assert.NotNull(Assets.Load<Sprite>("Images/Ingame/" + projection.Picture));
        CheckCameras();
        // The flag doubles the explorer's pace to 14.4 m/s and adds jumps from a vehicle's roof.
        CheckReachablePlaces(isSurvival: true);
        Assert.True(faults.Count == 0, string.Join('\n', faults.Take(25)));
    }
}
