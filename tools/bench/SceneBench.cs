using System.Numerics;

namespace Ironveil.Tools;

static class SceneBench
{
    /// <summary>
    /// The practice map with 16 moving characters at 1280 × 720: the time of a whole frame, and its ratio to the
    /// drawing time alone.
    /// </summary>
    public static void PracticeMap()
    {
        if (!CanDraw("scene"))
            return;

        var host = OpenPracticeMap();
        // Measured alternately, so that both are disturbed equally.
        var frameTimes = new List<double>();
        var drawingTimes = new List<double>();
        for (var i = 0; i < 120; i++)
        {
            frameTimes.Add(Time(host.Frame));
            drawingTimes.Add(Time(host.DrawScene));
        }

        host.Close();
        Print("scene.frame", Median(frameTimes), "ms");
        Print("scene.frame/drawing", Median(frameTimes) / Median(drawingTimes), "x", limit: 1.25);
    }

    /// <summary>
    /// The same view from inside two smoke clouds at their thickest, compared with the view without smoke.
    /// </summary>
    public static void Smoke()
    {
        if (!CanDraw("smoke"))
            return;

        var host = OpenPracticeMap();
        var eye = SceneObject.Find("Camera")!.Transform;
        var clouds = new List<Particles>();
        foreach (var distance in (float[])[0.5f, 2])
        {
            var cloud = SceneObject.Copy(Assets.Load<SceneObject>("Effect/Smoke")!.Transform.Child(0).Owner);
            cloud.Transform.Position = eye.Position + eye.Forward * distance - Vector3.UnitY * 1.6f;
            cloud.Transform.Euler = new Vector3(-90, 0, 0);
            clouds.Add(cloud.Get<Particles>()!);
            clouds[^1].IsLooping = true;
        }

        for (var thickest = Clock.Now + clouds[0].Lifetime; Clock.Now < thickest;)
            host.Frame();

        // In every second frame the clouds are in a layer that the camera doesn't draw.
        var hiddenLayer = Layers.NumberOf("AutoAim");
        eye.Owner.Get<Camera>()!.Without = "AutoAim";
        var times = new[] { new List<double>(), new List<double>() };
        for (var i = 0; i < 120; i++)
        {
            clouds.ForEach(c => c.Owner.Layer = i % 2 * hiddenLayer);
            times[i % 2].Add(Time(host.Frame));
        }

        host.Close();
        Print("smoke.frame/clear", Median(times[0]) / Median(times[1]), "x", limit: 1.4);
    }

    public static WindowHost OpenPracticeMap()
    {
        var host = new WindowHost("Bench", ScreenWidth, ScreenHeight);
        App.TargetFrameRate = 1000;
        var file = Assets.Load<MapFile>("Maps/ffa_RepairCenter")!;
        PopulatedMap.ShowMap(file, file.Time);
        PopulatedMap.PlaceCharacters(file);
        var view = file.Views.Find(v => v.Name == "yard");
        var camera = SceneObject.Create("Camera").Add<Camera>();
        camera.Look(view);
        for (var i = 0; i < 60; i++)
            host.Frame();

        return host;
    }
}
