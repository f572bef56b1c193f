using System.Numerics;

namespace Ironveil.Tools;

/// <summary>A map with characters on it, without a match.</summary>
static class PopulatedMap
{
    static readonly string[] Characters = ["DELTA", "SDU", "SAS", "KKX", "SIAM", "SWAT"];

    static readonly string[] Hats =
    [
        "kx_c_deltaforce_helmet", "kx_c_deltaforce_cap", "", "kx_c_deltaforce_helmet_ridge",
    ];

    static readonly string[] Cars = ["Buggy", "Pickup", "Van"];

    /// <summary>
    /// Places dressed characters with rifles at the points of the map's list "Crowd", or "Alone" if it has none. Half
    /// of them walk on the spot.
    /// </summary>
    public static void PlaceCharacters(MapFile map, SceneObject? parent = null)
    {
        if (!map.Points.TryGetValue("Crowd", out var points) && !map.Points.TryGetValue("Alone", out points))
            return;

        for (var i = 0; i < points.Count; i++)
        {
            var character = EquipManager.Create(Characters[i % Characters.Length])!;
            character.GetBelow<Figure>()!.IsPreview = false;
            character.Transform.SetParent(parent?.Transform);
            character.Transform.Position = points[i].Position;
            character.Transform.LocalEuler = new Vector3(0, points[i].Yaw, 0);
            TeamColors.Apply(character, i < points.Count / 2 ? eTEAMFLAG.BLUETEAM : eTEAMFLAG.REDTEAM);
            EquipManager.SetCloth(
                character.Get<Equip3>()!,
                [Hats[i % Hats.Length], "kx_c_deltaforce_vest"],
                [(int)EquipManager.Part.Head_Upper, (int)EquipManager.Part.Chest]);
            SceneObject.Copy(Assets.Load<SceneObject>("Weapon/KESTREL 7")!, character.Get<Character>()!.RightHand);
            var animator = character.GetBelow<Animator>()!;
            animator.Controller = Assets.Load<AnimatorController>("Animations/Body");
            animator.SetInt("WeaponType", (int)PlayerAnimator.ThirdType.Rifle);
            var isCrouched = i % 4 == 3;
            animator.SetFloat("Height", isCrouched ? 0 : 1);
            animator.SetFloat("MoveSpeed", isCrouched ? 0 : i % 4 * 0.4f);
            animator.SetBool("OnTheSpot", true);
        }
    }

    /// <summary>
    /// Places as many pick-ups as a survival match can have. Does nothing on a map without points for them.
    /// </summary>
    public static void PlacePickUps(MapFile map, SceneObject? parent = null)
    {
        const int count = 40;
        if (!map.Points.TryGetValue("Item", out var points))
            return;

        for (var i = 0; i < count; i++)
        {
            var item = SceneObject.Copy(Assets.Load<SceneObject>("Character/SurvivorItem")!, parent?.Transform)
                .Get<SurvivorItem>()!;
            item.Transform.Position = points[i * points.Count / count].Position;
            item.SetItem((SurvivorItem.SurvivorItemType)(1 + i % item.Boxes.Count), i);
        }
    }

    /// <summary>
    /// Places one car of each type as close to the characters as possible. Does nothing on a map without points for
    /// cars.
    /// </summary>
    public static SimpleCarController[] PlaceCars(MapFile map, SceneObject? parent = null) =>
        [.. Cars.Zip(CarPoints(map), (name, point) =>
        {
            var car = SceneObject.Copy(Assets.Load<SceneObject>("SurvivorCar/" + name)!, parent?.Transform)
                .Get<SimpleCarController>()!;
            // There is no match that decides which client simulates the car.
            car.Enabled = false;
            car.WakeToDo();
            car.Transform.Position = point.Position + Vector3.UnitY * 1.5f;
            car.Transform.Euler = new Vector3(0, point.Yaw, 0);
            return car;
        })];

    /// <summary>
    /// The view of the driver of the nearest car, looking towards the characters. Empty on a map without cars.
    /// </summary>
    public static IEnumerable<MapView> DriverView(MapFile map)
    {
        var centre = CentreOf(map);
        return CarPoints(map).Take(1).Select(car =>
        {
            var away = Vector3.Normalize(car.Position - centre);
            return new MapView("driver", car.Position + away * 7 + Vector3.UnitY * 4, centre, 62);
        });
    }

    static IEnumerable<MapPoint> CarPoints(MapFile map) =>
        (map.Points.GetValueOrDefault("Car") ?? []).OrderBy(car => Vector3.Distance(car.Position, CentreOf(map)));

    static Vector3 CentreOf(MapFile map) =>
        map.Points["Alone"].Aggregate(Vector3.Zero, (sum, point) => sum + point.Position) / map.Points["Alone"].Count;

    public static void Look(this Camera camera, MapView view)
    {
        camera.Transform.Position = view.From;
        camera.Transform.LookAt(view.To);
        camera.FieldOfView = view.FieldOfView;
    }

    /// <summary>The maps that players can choose, starting with the practice map.</summary>
    public static IEnumerable<(MAP_INDEX Number, eSceneType Scene)> Arenas => Enum.GetValues<MAP_INDEX>()
        .Where(map => map < MAP_INDEX.MAP_SURVIVAL_DESERT)
        .OrderBy(map => map != MAP_INDEX.MAP_REPAIRCENTER)
        .Select(map => (map, MapScenes.Of((byte)map).Scene));

    /// <summary>The large maps of survival.</summary>
    public static IEnumerable<(MAP_INDEX Number, eSceneType Scene)> SurvivalMaps => Enum.GetValues<MAP_INDEX>()
        .Where(map => map >= MAP_INDEX.MAP_SURVIVAL_DESERT)
        .Select(map => (map, MapScenes.Of((byte)map).Scene));

    /// <summary>Loads a map with its lighting into the current scene.</summary>
    public static SceneObject ShowMap(MapFile file, string time)
    {
        var map = SceneMap.Create(file, time, Console.Error.WriteLine, _ => { });
        SceneMap.Prepare([map], new Progress<float>()).Wait();
        map.Place(null);
        return map;
    }
}
