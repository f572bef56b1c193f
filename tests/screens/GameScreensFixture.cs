namespace Ironveil.Tests;

/// <summary>The engine with the game's canvases and scene switcher, in the scene Title.</summary>
public abstract class GameScreensFixture : EngineFixture
{
    protected readonly UIManager Screens;

    protected GameScreensFixture()
    {
        Scenes.StartEmpty(nameof(eSceneType.Title));
        Screens = SceneObject.Copy(Assets.Load<SceneObject>("Core/Canvas")!).Get<UIManager>()!;
        Screens.SetResolution();
        Screens.SetCanvas();
        MonoSingleTon<GameNet>.Load("Core/Core");
    }
}
