using System.Diagnostics;

namespace Ironveil.Tools;

/// <summary>
/// Draws a scene from the views that its map names: tools pictures SCENE FOLDER [VIEW ...]. Prints what a frame of each
/// costs.
/// </summary>
static class Pictures
{
    public static int Run(string[] args)
    {
        if (args.Length < 2)
        {
            Console.Error.WriteLine("pictures SCENE FOLDER [VIEW ...]");
            return 2;
        }

        var host = new WindowHost("Pictures", 1280, 720);
        App.TargetFrameRate = 1000;
        Scenes.LoadNow(args[0]);
        var map = SceneObject.FindOne<SceneMap>()?.File;
        var camera = Camera.Main;
        if (map is null || camera is null)
        {
            Console.Error.WriteLine($"scene {args[0]} has no map, or no main camera");
            return 1;
        }

        Directory.CreateDirectory(args[1]);
        foreach (var view in map.Views)
        {
            if (args.Length > 2 && !args[2..].Contains(view.Name))
                continue;

            camera.Transform.Position = view.From;
            camera.Transform.LookAt(view.To);
            camera.FieldOfView = view.FieldOfView;
            var times = Enumerable.Range(0, 30).Select(_ => TimeOf(host)).Order().ToArray();
            Console.WriteLine($"{view.Name,-10} {times[times.Length / 2]:F2} ms, {SceneRenderer.Triangles} triangles");
            host.TakePicture(Path.Combine(args[1], view.Name + ".png"));
            host.Frame();
        }

        host.Close();
        return 0;
    }

    static double TimeOf(WindowHost host)
    {
        var watch = Stopwatch.StartNew();
        host.Frame();
        return watch.Elapsed.TotalMilliseconds;
    }
}
