using System.Diagnostics;
using System.Numerics;

namespace Ironveil.Tools;

static class DisplayBench
{
    /// <summary>
    /// A frame of practice mode at 1280 × 720 while the player fires, compared with the same frame without the HUD.
    /// </summary>
    public static void Run()
    {
        if (!CanDraw("display"))
            return;

        var host = new WindowHost("Bench", ScreenWidth, ScreenHeight);
        App.TargetFrameRate = 1000;
        ClientSetup.Prepare();
        Scenes.StartEmpty(nameof(eSceneType.Title));
        SceneObject.Copy(Assets.Load<SceneObject>("Core/Canvas")!);
        MonoSingleTon<GameNet>.Load("Core/Core");
        MonoSingleTon<InputManager>.Load("Core/InputManager");
        CSVManager.instance.ReadAllCsv();
        LoadSceneManager.instance.currentScene = eSceneType.ffa_RepairCenter;
        PracticeRoom.Fill();
        // The match waits for a full progress bar.
        UIManager.instance.GetUI<LoadingUI>(true)!.i_progress.FillAmount = 1;
        Scenes.LoadNow(nameof(eSceneType.ffa_RepairCenter));
        for (var i = 0; i < 200; i++)
            host.Frame();

        var display = InGameUI.instance!;
        var frames = 0;
        void Play(bool isShown)
        {
            const int framesPerShot = 6;
            display.Rect.Opacity = isShown ? 1 : 0;
            // The crosshair moves all the time, and the ammunition changes with every shot.
            frames++;
            display.aimUI.BaseTransform.LocalPosition = new Vector3(frames % 4 / 2, 0, 0);
            display.weaponInfoUI.BulletCount[0].Value = (frames / framesPerShot % 30).ToString();
            host.Frame();
        }

        // Several threads draw and wait for each other, so CPU time says more than elapsed time.
        var process = Process.GetCurrentProcess();
        double CpuTime(bool isShown)
        {
            const int count = 50;
            Play(isShown);
            process.Refresh();
            var start = process.TotalProcessorTime;
            for (var i = 0; i < count; i++)
                Play(isShown);

            process.Refresh();
            return (process.TotalProcessorTime - start).TotalMilliseconds;
        }

        var without = 0.0;
        var with = 0.0;
        for (var i = 0; i < 10; i++)
        {
            without += CpuTime(false);
            with += CpuTime(true);
        }

        Print("display.frame/without", with / without, "x", limit: 1.1);
        host.Close();
    }
}
