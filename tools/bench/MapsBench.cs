using System.Diagnostics;

namespace Ironveil.Tools;

static class MapsBench
{
    public static void Arenas()
    {
        // The first arena is the practice map itself.
        var others = PopulatedMap.Arenas.Skip(1).Select(a => a.Scene);
        CompareMaps(others, frameLimit: 1.15, firstLimit: 1.5, laterSeconds: 1.5);
    }

    public static void Lands()
    {
        CompareMaps(PopulatedMap.SurvivalMaps.Select(a => a.Scene), frameLimit: 1.25, firstLimit: 3, laterSeconds: 3);
        Print("lands.memory", Process.GetCurrentProcess().PeakWorkingSet64 / 1e6, "MB", limit: 1000);
    }

    /// <summary>
    /// Compares maps with 16 characters, pick-ups and cars to the practice map, the yard: the slowest view, the first
    /// load and a later one.
    /// </summary>
    /// <param name="laterSeconds">The limit of a later load. The others are ratios to the practice map.</param>
    static void CompareMaps(IEnumerable<eSceneType> scenes, double frameLimit, double firstLimit, double laterSeconds)
    {
        if (!CanDraw("maps"))
            return;

        App.DataFolder = Directory.CreateTempSubdirectory("ironveil").FullName;
        var host = new WindowHost("Bench", 1280, 720);
        App.TargetFrameRate = 1000;
        var camera = SceneObject.Create("Camera").Add<Camera>();
        SceneObject? shown = null;
        // The very first load also compiles the code.
        Load("Lobby", out _);
        (SceneObject Map, MapView View, double FirstLoad)? practiceMap = null;
        foreach (var scene in scenes.Prepend(eSceneType.ffa_RepairCenter))
        {
            // The first load calculates the light and stores it in the data folder, where the later one finds it.
            var firstLoad = Load(scene.ToString(), out _);
            var laterLoad = Load(scene.ToString(), out var file);
            var map = PopulatedMap.ShowMap(file, file.Time);
            PopulatedMap.PlaceCharacters(file, map);
            PopulatedMap.PlacePickUps(file, map);
            PopulatedMap.PlaceCars(file, map);
            var slowest = SlowestView(map, file);
            if (practiceMap is not { } yard)
            {
                practiceMap = (map, slowest, firstLoad);
                Print($"maps.{scene}.{slowest.Name}", FrameTime(map, slowest, 9), "ms");
            }
            else
            {
                // Measured alternately, so that both are disturbed equally.
                var ratios = Enumerable.Range(0, 7)
                    .Select(_ => FrameTime(map, slowest, 9) / FrameTime(yard.Map, yard.View, 9))
                    .ToList();
                Print($"maps.{scene}.{slowest.Name}/yard", Median(ratios), "x", frameLimit);
                Print($"maps.{scene}.firstLoad/yard", firstLoad / yard.FirstLoad, "x", firstLimit);
                SceneObject.Destroy(map);
            }

            Print($"maps.{scene}.load", laterLoad, "s", laterSeconds);
        }

        host.Close();
        Directory.Delete(App.DataFolder, true);

        // The time in seconds until the map is in the scene.
        double Load(string name, out MapFile file)
        {
            shown.OrNull()?.SetActive(false);
            shown = null;
            // Free the memory that earlier loads have left, as the game does between matches.
            GC.Collect();
            // As when the game changes scenes.
            AssetSource.ReleaseUnused();
            var watch = Stopwatch.StartNew();
            file = MapFile.Read(Assets.BuiltIn.Find("Maps/" + name, ".map")!);
            SceneObject.Destroy(PopulatedMap.ShowMap(file, file.Time));
            var seconds = watch.Elapsed.TotalSeconds;
            host.Frame();
            return seconds;
        }

        MapView SlowestView(SceneObject map, MapFile file)
        {
            const int warmUp = 40, rounds = 3;
            FrameTime(map, file.Views[0], warmUp);
            // Noise only adds time, so take the best of several rounds. Otherwise a disturbed measurement could
            // make a fast view look like the slowest.
            return Enumerable.Range(0, rounds)
                .SelectMany(_ => file.Views.Concat(PopulatedMap.DriverView(file)))
                .GroupBy(view => view, view => FrameTime(map, view, 3))
                .MaxBy(times => times.Min())!.Key;
        }

        double FrameTime(SceneObject map, MapView view, int frames)
        {
            camera.Look(view);
            if (map != shown)
            {
                shown.OrNull()?.SetActive(false);
                shown = map;
                shown.SetActive(true);
                // The first twenty frames of a map with pick-ups and cars take up to 1.5 times as long.
                for (var i = 0; i < 25; i++)
                    host.Frame();
            }

            return Median(frames, host.Frame);
        }
    }
}
