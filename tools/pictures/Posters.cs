using Ironveil.Client;

namespace Ironveil.Tools;

/// <summary>
/// Draws the pictures that stand for the arenas from their view "poster": tools posters [SCENE ...]. The one of the room
/// and the map choice goes into the content, the one of the loading screen into its pack.
/// </summary>
static class Posters
{
    /// <summary>Four have a loading picture of their own; those of the others are the general ones.</summary>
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
    };

    public static int Run(string[] args)
    {
        var host = new WindowHost("Posters", 320, 180);
        var camera = SceneObject.Create("Camera").Add<Camera>();
        var content = Assets.BuiltIn.Folder;
        foreach (var (number, scene) in Crowd.Arenas.Where(a => args.Length == 0 || args.Contains(a.Scene.ToString())))
        {
            var file = MapFile.OfScene(scene.ToString())!;
            var map = Crowd.ShowMap(file, file.Time);
            Crowd.Place(file, map);
            camera.Look(file.Views.Find(v => v.Name == "poster"));
            // Models are joined on other threads.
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
}
