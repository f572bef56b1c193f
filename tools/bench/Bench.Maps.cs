/*
 * Compares the drawing and loading of each arena with those of the first one in Crowd.Arenas,
 * which is kept as the yard. Load times a map and throws it away; the loop then shows the map
 * again with people, finds its slowest view and measures that in turns with the yard's. Without a
 * display nothing is measured.
 */
using System.Diagnostics;

namespace Ironveil.Tools;

static partial class Bench
{
    /// <summary>Every arena with 16 people against the yard: its slowest view, its first load and a later one.</summary>
    static void Maps()
    {
        if (!WindowHost.HasDisplay)
            return;

        App.DataFolder = Directory.CreateTempSubdirectory("ironveil").FullName;
        var host = new WindowHost("Bench", 1280, 720);
        App.TargetFrameRate = 1000;
        var camera = SceneObject.Create("Camera").Add<Camera>();
        // The first load of all also compiles the code.
        Load("Lobby", out _);
        (SceneObject Map, MapView View, double FirstLoad)? yard = null;
        foreach (var (_, scene) in Crowd.Arenas)
        {
            var first = Load(scene.ToString(), out _);
            var later = Load(scene.ToString(), out var file);
            var map = Crowd.ShowMap(file, file.Time);
            Crowd.Place(file, map);
            // The result is dropped: these 41 frames, one of them Median's warm-up, are spent
            // before the views are compared.
            FrameTime(map, file.Views[0], 40);
            var slowest = file.Views.MaxBy(view => FrameTime(map, view, 9));
            yard ??= (map, slowest, first);
            // The two take turns, so that both see the same noise of the machine.
            var ratios = Enumerable.Range(0, 7).Select(_ => FrameTime(map, slowest, 9) / FrameTime(yard.Value.Map, yard.Value.View, 9));
            if (map != yard.Value.Map)
            {
                // The query is lazy, so its seven pairs are timed only here, and not at all for
                // the yard itself. Element 3 of the 7 sorted ratios is the median.
                Print($"maps.{scene}.{slowest.Name}/yard", ratios.Order().ElementAt(3), "x", 1.15);
                Print($"maps.{scene}.firstLoad/yard", first / yard.Value.FirstLoad, "x", 1.5);
                SceneObject.Destroy(map);
            }

            Print($"maps.{scene}.load", later, "s", 1.5);
        }

        host.Close();
        Directory.Delete(App.DataFolder, true);

        double Load(string name, out MapFile file)
        {
            var watch = Stopwatch.StartNew();
            file = MapFile.Read(Assets.BuiltIn.Find("Maps/" + name, ".map")!);
            SceneObject.Destroy(Crowd.ShowMap(file, file.Time));
            var seconds = watch.Elapsed.TotalSeconds;
            // Runs after the time was read, so this frame isn't counted as loading.
            host.Frame();
            return seconds;
        }

        double FrameTime(SceneObject map, MapView view, int frames)
        {
            // A map is active only while it is timed; otherwise the yard would be drawn along with
            // the other arena.
            map.SetActive(true);
            camera.Look(view);
            var time = Median(frames, host.Frame);
            map.SetActive(false);
            return time;
        }
    }
}
