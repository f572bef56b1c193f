using System.Diagnostics;

namespace Ironveil.Tools;

static partial class Bench
{
    /// <summary>
    /// The yard with 16 moving people at 1280 x 720: the time of a whole frame, and against that of its drawing alone.
    /// </summary>
    static void Scene()
    {
        if (!CanDraw("scene"))
            return;

        var host = new WindowHost("Bench", 1280, 720);
        App.TargetFrameRate = 1000;
        var file = Assets.Load<MapFile>("Maps/ffa_RepairCenter")!;
        Crowd.ShowMap(file, file.Time);
        Crowd.Place(file);
        var view = file.Views.Find(v => v.Name == "yard");
        var camera = SceneObject.Create("Camera").Add<Camera>();
        camera.Look(view);
        for (var i = 0; i < 60; i++)
            host.Frame();

        // Both kinds of frame take turns, so that both see the same noise of the machine.
        var (whole, bare) = (new List<double>(), new List<double>());
        for (var i = 0; i < 120; i++)
        {
            whole.Add(Time(host.Frame));
            bare.Add(Time(host.DrawScene));
        }

        host.Close();
        Print("scene.frame", Middle(whole), "ms");
        Print("scene.frame/drawing", Middle(whole) / Middle(bare), "x", 1.25);

        static double Time(Action work)
        {
            var start = Stopwatch.GetTimestamp();
            work();
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }

        static double Middle(List<double> times) => times.Order().ElementAt(times.Count / 2);
    }
}
