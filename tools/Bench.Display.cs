/*
 * Measures what the match display costs by running the same frame with its opacity at 0 and at 1.
 * After the scene is loaded, Play does the work of one frame in both cases, so only the opacity
 * differs. The CPU time per frame is printed first, then the medians of both cases and their
 * ratio.
 */
using System.Diagnostics;
using System.Numerics;
using Ironveil.Client;

namespace Ironveil.Tools;

static partial class Bench
{
    /// <summary>What the display of a match adds to a frame of the yard at 1280 × 720, while the player runs and fires.</summary>
    static void Display()
    {
        if (!WindowHost.HasDisplay)
        {
            Console.Error.WriteLine("display: needs a display");
            return;
        }

        var host = new WindowHost("bench", ScreenWidth, ScreenHeight);
        App.TargetFrameRate = 1000;
        ClientSetup.Prepare();
        Scenes.StartEmpty(nameof(eSceneType.Title));
        SceneObject.Copy(Assets.Load<SceneObject>("Core/Canvas")!);
        MonoSingleTon<GameNet>.Load("Core/Core");
        MonoSingleTon<InputManager>.Load("Core/InputManager");
        LoadSceneManager.instance.currentScene = eSceneType.ffa_RepairCenter;
        PracticeRoom.Fill();
        UIManager.instance.GetUI<LoadingUI>(true)!.i_progress.FillAmount = 1;
        Scenes.LoadNow(nameof(eSceneType.ffa_RepairCenter));
        // These frames run unmeasured, so that work left over from loading does not count towards
        // either case.
        for (var i = 0; i < 200; i++)
            host.Frame();

        var display = InGameUI.instance!;
        var frames = 0;
        void Play(bool isShown)
        {
            display.Rect.Opacity = isShown ? 1 : 0;
            // Moves the crosshair part every frame, through offsets from 17 to 36: frame 19 gives
            // 36, frame 20 gives 17.
            var spread = 17 + ++frames % 20;
            display.aimUI.AimTop.Transform.LocalPosition = new Vector3(0, spread, 0);
            // Ten shots a second.
            if (frames % 12 < 2)
                display.weaponInfoUI.BulletCount[0].Value = (frames % 30).ToString();
            host.Frame();
        }
        // Averages the processor time of all threads over 150 frames, so time spent waiting is not
        // counted.
        double Cpu(Action one) { var p = Process.GetCurrentProcess(); p.Refresh(); var t = p.TotalProcessorTime; for (var i = 0; i < 150; i++) one(); p.Refresh(); return (p.TotalProcessorTime - t).TotalMilliseconds / 150; }
        for (var i = 0; i < 3; i++)
        Console.WriteLine($"cpu without {Cpu(() => Play(false)):0.00} with {Cpu(() => Play(true)):0.00}");

        var (without, with) = Medians(200, () => Play(false), () => Play(true));
        // A ratio of 1.02 means that the display makes a frame 2 % longer.
        Print("display.frame/without", with / without, "times", 1.05);
        Console.WriteLine($"{without} {with}");
        host.Close();
    }
}
