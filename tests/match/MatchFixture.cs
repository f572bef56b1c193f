namespace Ironveil.Tests;

/// <summary>The game as it stands in a map scene: screens, pools and logical keys, but no match yet.</summary>
public abstract class MatchFixture : GameScreensFixture
{
    protected readonly ScriptedInput Player;
    protected readonly AssetSource Shipped = Assets.BuiltIn;

    protected MatchFixture()
    {
        Player = new ScriptedInput();
        LoadSceneManager.instance.currentScene = eSceneType.ffa_RepairCenter;
        PoolingManager.Instance.Init();
        MonoSingleTon<InputManager>.Load("Core/InputManager");
    }

    /// <summary>Lets the game load its assets from the test's own folder, and puts one into it.</summary>
    protected void Provide(string path, string text)
    {
        var file = Path.Combine(Data, path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
        Assets.BuiltIn = new AssetSource(Data);
    }

    public override void Dispose()
    {
        Assets.BuiltIn = Shipped;
        base.Dispose();
    }
}
