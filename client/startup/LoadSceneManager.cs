namespace Ironveil.Client;

/// <summary>Changes the scene behind the loading screen. One for the whole process.</summary>
public sealed class LoadSceneManager : Component
{
    public static LoadSceneManager instance { get; private set; } = null!;

    /// <summary>Name of the scene on its way; empty when there is none.</summary>
    [NotStored] public string loadSceneName = "";

    /// <summary>The scene that the latest change left.</summary>
    [NotStored] public eSceneType preScene;

    /// <summary>The scene that the latest change leads to, from its beginning on.</summary>
    [NotStored] public eSceneType currentScene;

    /// <summary>The player logged out: set until the sign-in screen opens again.</summary>
    [NotStored] public bool LogOut;

    /// <summary>The tutorial match runs: invitations are ignored.</summary>
    [NotStored] public bool tutorialCheck;

    /// <summary>True until the new scene is active.</summary>
    public bool isChanging { get; set; }

    public eSceneType GetCurSceneType => currentScene;

    /// <summary>Begins the change to a scene and returns at once.</summary>
    public void LoadScene(eSceneType sceneType)
    {
    }

    protected override void WhenCreated()
    {
        if (instance == null)
            instance = this;

        Owner.KeepAcrossScenes();
    }
}
