namespace Ironveil.Tests;

/// <summary>The game in a map scene before a match: screens, pools and key bindings.</summary>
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

    /// <summary>Adds an asset to the test's own folder and loads assets from there.</summary>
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
