using System.Diagnostics;

namespace Ironveil.Tools;

static class EffectsBench
{
    /// <summary>
    /// The effects of sixteen shooters in one minute: muzzle flashes with sounds, hits, bullet holes and footsteps.
    /// </summary>
    public static void Run()
    {
        const int shooters = 16, framesPerShot = 6, framesPerStep = 18, frames = 3600;
        var host = new HeadlessHost();
        ClientSetup.Prepare();
        MonoSingleTon<GameNet>.Load("Core/Core");
        LoadSceneManager.instance.currentScene = eSceneType.ffa_RepairCenter;
        PoolingManager.Instance.Init();
        PoolingManager.PreLoad();
        var muzzles = Enumerable.Range(0, shooters).Select(i => SceneObject.Create("Muzzle" + i).Transform).ToArray();

        void Frame(int frame)
        {
            for (var i = 0; i < shooters; i++)
            {
                if ((frame + i) % framesPerShot == 0)
                {
                    Effect.Create("MuzzleFlash_3rd", "kestrel_fire", muzzles[i])?.SetDistance(60);
                    Effect.Create("spps_body_impact", "hit2")?.SetDistance(10);
                    // Only the local player's shots leave bullet holes.
                    if (i == 0)
                        PoolingManager.Effect.Create("spps_metal_Impact", search: true)?.Change_hide_time(30);
                }

                if ((frame + i) % framesPerStep == 0)
                    Effect.Create("Sound3D", "KX_S_M_W")?.SetDistance(30);
            }

            host.Step();
        }

        // The pool grows during the first half minute, which is how long bullet holes last.
        for (var i = 0; i < frames / 2 + 60; i++)
            Frame(i);

        var collections = GC.CollectionCount(1);
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        var start = Stopwatch.GetTimestamp();
        for (var i = 0; i < frames; i++)
            Frame(i);

        Print("effects.frame", Stopwatch.GetElapsedTime(start).TotalMilliseconds / frames, "ms", limit: 0.25);
        Print("effects.garbage", (GC.GetAllocatedBytesForCurrentThread() - bytes) / (double)frames,
            "bytes/frame", 1024);
        Print("effects.collections", GC.CollectionCount(1) - collections, "of generation 1", limit: 0);
        Host.Reset();
    }
}
