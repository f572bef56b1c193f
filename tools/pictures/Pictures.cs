using System.Diagnostics;

namespace Ironveil.Tools;

/// <summary>
/// Renders a map from its named views: tools pictures MAP FOLDER [time=DAY] [light=TEXELS] [grass=off] [VIEW ...]. DAY
/// is one of the map's times of day, and TEXELS the width of its light texture. Characters stand at the points of the
/// list "Crowd"; the view "top" is the spectators' view from above. Prints the frame time of each view.
/// </summary>
static class Pictures
{
    public static int Run(string[] args)
    {
        if (args.Length < 2 || Assets.Load<MapFile>("Maps/" + args[0]) is not { } file)
        {
            Console.Error.WriteLine("pictures MAP FOLDER [time=DAY] [light=TEXELS] [grass=off] [VIEW ...]");
            return 2;
        }

        var host = new WindowHost("Pictures", 1280, 720);
        App.TargetFrameRate = 1000;
        Quality.Grass = !args.Contains("grass=off");
        var time = args.FirstOrDefault(a => a.StartsWith("time=", StringComparison.Ordinal))?[5..] ?? file.Time;
        if (args.FirstOrDefault(a => a.StartsWith("light=", StringComparison.Ordinal)) is { } texels)
            SceneMap.LightTexels = int.Parse(texels[6..]);

        PopulatedMap.ShowMap(file, time);
        PopulatedMap.PlaceCharacters(file);
        var camera = SceneObject.Create("Camera").Add<Camera>();
        Directory.CreateDirectory(args[1]);
        var viewNames = args[2..].Where(a => !a.Contains('=')).ToArray();
        // A view straight down has no upper edge, so this one is slightly tilted.
        var top = file.Points.GetValueOrDefault("Top")?.Select(p =>
            new MapView("top", p.Position, To: p.Position with { Y = 0, Z = p.Position.Z + 0.01f }, FieldOfView: 62));
        foreach (var view in file.Views.Concat(top ?? []))
        {
            if (viewNames.Length > 0 && !viewNames.Contains(view.Name))
                continue;

            SceneRenderer.Map!.ShowsRoofs = view.Name != "top";
            camera.Look(view);
            // Model parts are combined on other threads.
            for (var i = 0; i < 8; i++)
                host.Frame();

            var times = Enumerable.Range(0, 7).Select(_ => TimeOf(host)).Order().ToArray();
            Console.WriteLine($"{view.Name,-10} {times[times.Length / 2]:F2} ms, {SceneRenderer.Triangles} triangles");
            host.TakePicture(Path.Combine(args[1], view.Name + ".png"));
            host.Frame(); // saves the picture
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
