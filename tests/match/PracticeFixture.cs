using System.Numerics;

namespace Ironveil.Tests;

/// <summary>A running match of practice mode, without a window.</summary>
public abstract class PracticeFixture : MatchFixture
{
    protected PracticeFixture(byte dummies = 0, PlatformKind platform = PlatformKind.Desktop, params string[] weapons)
    {
        App.Platform = platform;
        CSVManager.instance.ReadAllCsv();
        PracticeRoom.Fill(dummies, weapons);
        Begin();
    }

    /// <summary>Starts the same match again.</summary>
    protected void Restart()
    {
        Screens.DestroyAll();
        PoolingManager.ClearAll();
        Host.Step();
        Begin();
    }

    void Begin()
    {
        // The match waits for a full progress bar.
        Screens.GetUI<LoadingUI>(true)!.i_progress.FillAmount = 1;
        Scenes.LoadNow(nameof(eSceneType.ffa_RepairCenter));
        Assert.True(Host.RunUntil(() => !InputBlock.All && InGameSend.ReadyToSend, 1));
    }

    protected static Character Own => Character.MyPlayer!;

    protected static PlayerCamera View => Own._PlayerCamera!;

    protected static Vector3 Place => Own.Transform.Position;
}
