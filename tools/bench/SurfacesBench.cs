namespace Ironveil.Tools;

static class SurfacesBench
{
    /// <summary>
    /// What it costs to generate the patterns of walls and floors, and the memory that remains in use once the graphics
    /// card has them.
    /// </summary>
    public static void Run()
    {
        if (!CanDraw("surfaces"))
            return;

        var host = new WindowHost("Bench", ScreenWidth, ScreenHeight);
        host.Frame();
        var usedBefore = GC.GetTotalMemory(forceFullCollection: true);
        var allocatedBefore = GC.GetTotalAllocatedBytes(precise: true);
        Print("surfaces.generate", Time(GrainPictures.Prepare), "ms");
        var allocated = GC.GetTotalAllocatedBytes(precise: true) - allocatedBefore;
        Print("surfaces.allocated", allocated / 1e6, "MB", limit: 90);
        _ = GrainPictures.LoadSurfaces();
        _ = GrainPictures.LoadClouds();
        Print("surfaces.kept", (GC.GetTotalMemory(forceFullCollection: true) - usedBefore) / 1e6, "MB", limit: 1);
        host.Close();
    }
}
