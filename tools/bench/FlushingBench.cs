using Raylib_cs;

namespace Ironveil.Tools;

static class FlushingBench
{
    /// <summary>
    /// Software rendering of the practice map with and without early flushes (<see
    /// cref="WorldPainter.FlushesEarly"/>): whether the pictures differ, how much work is left once the whole map is
    /// submitted, and the frame time.
    /// </summary>
    public static void Run()
    {
        const int turns = 150;
        if (!CanDraw("flushing"))
            return;

        var host = SceneBench.OpenPracticeMap();
        if (!WorldPainter.FlushesEarly)
        {
            Console.WriteLine("flushing: not measured, because this machine has a graphics card");
            host.Close();
            return;
        }

        Print("flushing.picture",
            TakePicture(host, flushesEarly: true).SequenceEqual(TakePicture(host, flushesEarly: false)) ? 0 : 1,
            "differences", 0);
        var painter = new WorldPainter();
        var picture = new PictureBuffer(ScreenWidth, ScreenHeight);
        var unfinished = new[] { new List<double>(), new List<double>() };
        var frames = new[] { new List<double>(), new List<double>() };
        for (var i = 0; i < turns * 2; i++)
        {
            WorldPainter.FlushesEarly = i % 2 == 0;
            unfinished[i % 2].Add(UnfinishedShare(painter, picture));
            frames[i % 2].Add(Time(host.Frame));
        }

        host.Close();
        // Other programs often delay the pixel threads, so that more work is left. The best runs were disturbed least.
        Print("flushing.unfinished/without", Best(unfinished[0]) / Best(unfinished[1]), "x", limit: 0.8);
        Print("flushing.frame/without", Median(frames[0]) / Median(frames[1]), "x", limit: 0.8);

        static double Best(List<double> shares) => shares.Order().ElementAt(shares.Count / 20);
    }

    static byte[] TakePicture(WindowHost host, bool flushesEarly)
    {
        var file = Path.GetTempFileName();
        WorldPainter.FlushesEarly = flushesEarly;
        host.TakePicture(file);
        host.DrawScene();
        var bytes = File.ReadAllBytes(file);
        File.Delete(file);
        return bytes;
    }

    /// <summary>The share of the rendering work that remains once all cells of the map are submitted.</summary>
    static unsafe double UnfinishedShare(WorldPainter painter, PictureBuffer picture)
    {
        var map = SceneRenderer.Map!;
        var eye = Camera.Active[0].ToEye(ScreenWidth / (float)ScreenHeight, map.Scenery);
        picture.Begin();
        Rlgl.EnableDepthTest();
        Rlgl.DisableColorBlend();
        var start = Environment.CpuUsage.TotalTime;
        painter.DrawMap(map, eye, null, ShadowKind.None);
        var submitted = Environment.CpuUsage.TotalTime;
        // Reading a pixel waits until the picture is finished.
        Raylib.MemFree(Rlgl.ReadScreenPixels(1, 1));
        var end = Environment.CpuUsage.TotalTime;
        return (end - submitted) / (end - start);
    }
}
