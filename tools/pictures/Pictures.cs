using System.Diagnostics;

namespace Ironveil.Tools;

/// <summary>
/// Draws a map from the views that it names: tools pictures MAP FOLDER [time=DAY] [VIEW ...]. People stand at the places
/// of its list "Crowd". Prints what a frame of each view costs.
/// </summary>
static class Pictures
{
    public static int Run(string[] args)
    {
        if (args.Length < 2 || Assets.Load<MapFile>("Maps/" + args[0]) is not { } file)
        {
            Console.Error.WriteLine("pictures MAP FOLDER [time=DAY] [VIEW ...]");
            return 2;
        }

        var host = new WindowHost("Pictures", 1280, 720);
        App.TargetFrameRate = 1000;
        var time = args.FirstOrDefault(a => a.StartsWith("time=", StringComparison.Ordinal))?[5..] ?? file.Time;
        Crowd.ShowMap(file, time);
        Crowd.Place(file);
        var camera = SceneObject.Create("Camera").Add<Camera>();
        Directory.CreateDirectory(args[1]);
        var wanted = args[2..].Where(a => !a.Contains('=')).ToArray();
        foreach (var view in file.Views.Where(v => wanted.Length == 0 || wanted.Contains(v.Name)))
        {
            camera.Transform.Position = view.From;
            camera.Transform.LookAt(view.To);
            camera.FieldOfView = view.FieldOfView;
            // Models are joined on other threads.
            for (var i = 0; i < 20; i++)
                host.Frame();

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
