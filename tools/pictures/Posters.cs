using System.Numerics;

namespace Ironveil.Tools;

/// <summary>
/// Renders the pictures of the maps from their view "poster": tools posters [SCENE ...]. The picture for the room and
/// the map selection is saved in the content, the one for the loading screen in its pack. A survival map also gets
/// its overview map.
/// </summary>
static class Posters
{
    /// <summary>
    /// The maps whose poster is also used by the loading screen. The first four pictures are only shown for their own
    /// map, the others for all remaining scenes.
    /// </summary>
    static readonly Dictionary<eSceneType, string> LoadingPictures = new()
    {
        [eSceneType.Desertcamp] = nameof(eSceneType.Desertcamp),
        [eSceneType.Missle] = nameof(eSceneType.Missle),
        [eSceneType.Shanghai] = nameof(eSceneType.Shanghai),
        [eSceneType.Nervegas] = nameof(eSceneType.Nervegas),
        [eSceneType.ffa_RepairCenter] = "yard",
        [eSceneType.ffa_Desert] = "market",
        [eSceneType.ffa_cargoship] = "ship",
        [eSceneType.ffa_shanghai] = "quay",
        [eSceneType.venezia] = "lagoon",
    };

    public static int Run(string[] args)
    {
        var host = new WindowHost("Posters", 320, 180);
        var camera = SceneObject.Create("Camera").Add<Camera>();
        var content = Assets.BuiltIn.Folder;
        foreach (var (number, scene) in PopulatedMap.Arenas
            .Concat(PopulatedMap.SurvivalMaps)
            .Where(a => args.Length == 0 || args.Contains(a.Scene.ToString())))
        {
            var file = MapFile.OfScene(scene.ToString())!;
            var map = PopulatedMap.ShowMap(file, file.Time);
            if (MapProjection.Of(scene.ToString()) is { } projection)
                DrawBigMap(host, projection, Path.Combine(content, "Images/Ingame", projection.Picture + ".jpg"));

            PopulatedMap.PlaceCharacters(file, map);
            camera.Look(file.Views.Find(v => v.Name == "poster"));
            // Model parts are combined on other threads. Until they are ready, a tiny picture is enough.
            camera.Target = new ViewTexture(16, 9);
            for (var i = 0; i < 90; i++)
                host.Frame();

            Save(960, 495, Path.Combine(content, "UI/Lobby/Image/MapImage", $"MapImage{(int)number}.jpg"));
            if (LoadingPictures.TryGetValue(scene, out var name))
                Save(1920, 1080, Path.Combine(content, "../packs/loading/Loading", name + ".jpg"));

            SceneObject.Destroy(map);
            host.Frame();
        }

        host.Close();
        return 0;

        void Save(int width, int height, string fileName)
        {
            camera.Target = new ViewTexture(width * 2, height * 2);
            host.Frame();
            PictureFile.Save(camera.Target, fileName, shrink: 2);
        }
    }

    /// <summary>Seen from so high above that nothing is slanted, and rotated and scaled as the game expects.</summary>
    static void DrawBigMap(WindowHost host, MapProjection projection, string fileName)
    {
        // In metres. The camera sees everything between the last two.
        const float height = 6000, highestRoof = 150, deepestGround = -20;
        const int pixels = 3000;
        var centre = projection.ToWorld(Vector2.Zero);
        var up = projection.ToWorld(Vector2.UnitY) - centre;
        var metres = new Vector2(MapProjection.PictureSize) / projection.UnitsOfMetre;
        var camera = SceneObject.Create("Above").Add<Camera>();
        camera.Transform.Position = centre + Vector3.UnitY * height;
        camera.Transform.LocalEuler = new Vector3(90, Angles.Degrees(MathF.Atan2(up.X, up.Z)), 0);
        camera.Near = height - highestRoof;
        camera.Far = height - deepestGround;
        camera.FieldOfView = 2 * Angles.Degrees(MathF.Atan(metres.Y / 2 / height));
        camera.Target = new ViewTexture((int)(pixels * metres.X / metres.Y), pixels);
        host.Frame();
        // On some maps, the two axes have different scales. Saving squeezes the true proportions into a square.
        // If the big map only shows the middle of the picture, the whole picture gets more pixels, so that this part
        // is still PictureSize pixels high.
        PictureFile.Save(camera.Target, fileName,
            square: (int)(MapProjection.PictureSize * MapProjection.PictureSize / projection.VisibleHeight));
        SceneObject.Destroy(camera.Owner);
    }
}
