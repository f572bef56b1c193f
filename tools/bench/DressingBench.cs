using System.Diagnostics;
using System.Numerics;

namespace Ironveil.Tools;

static class DressingBench
{
    /// <summary>
    /// The character in the lobby and the shop: what it adds to a frame, how long new clothes take to appear, and how
    /// much memory they leave in use.
    /// </summary>
    public static void Run()
    {
        if (!CanDraw("dressing"))
            return;

        var host = new WindowHost("Bench", 1280, 720);
        App.TargetFrameRate = 1000;
        CSVManager.instance.ReadAllCsv();
        SceneObject.Create("Camera").Add<Camera>().Transform.Position = new Vector3(0, 1, 2.2f);
        Camera.Active.First().Transform.LookAt(Vector3.UnitY);
        var codes = CSVManager.instance.GetCSV(CSVManager.CSVList.Equipitems)!
            .Where(r => !r.IsBlank)
            .Select(r => r["ITEMCODE"]!)
            .ToArray();
        var body = EquipManager.Create("DELTA")!.Get<Equip3>()!;

        // The median time of an action, which gets the number of the run.
        double Median(int count, Action<int> work) => Enumerable.Range(0, count).Select(i =>
        {
            var watch = Stopwatch.StartNew();
            work(i);
            return watch.Elapsed.TotalMilliseconds;
        }).Order().ElementAt(count / 2);

        void TryOn(int piece)
        {
            EquipManager.SetCloth(body, [codes[piece % codes.Length]]);
            do
                host.Frame();
            while (!ShownModels.AreReady);
        }

        double UsedMemory()
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
            host.Frame();
            return GC.GetTotalMemory(true) / 1e6;
        }

        Print("dressing.first_seen", Median(codes.Length, TryOn), "ms");
        var before = UsedMemory();
        Print("dressing.seen_again", Median(100, TryOn), "ms", limit: 50);
        Print("dressing.growth", UsedMemory() - before, "MB", limit: 2);
        var withFigure = Median(60, _ => host.Frame());
        body.Transform.Owner.SetActive(false);
        Print("dressing.figure_in_frame", withFigure - Median(60, _ => host.Frame()), "ms");
        host.Close();
    }
}
