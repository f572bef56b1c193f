using System.Collections;

namespace Ironveil.Client;

/// <summary>Changes the scene behind the loading screen. One for the whole process.</summary>
public sealed class LoadSceneManager : Component
{
    public static LoadSceneManager instance { get; private set; } = null!;

    /// <summary>Name of the scene on its way; empty when there is none.</summary>
    [NotStored] public string loadSceneName = "";
    [NotStored] public SceneLoad? loadAsyncOperation;

    /// <summary>The scene that the latest change left.</summary>
    [NotStored] public eSceneType preScene;

    /// <summary>The scene that the latest change leads to, from its beginning on.</summary>
    [NotStored] public eSceneType currentScene;

    /// <summary>The loading screen of the change under way.</summary>
    [NotStored] public LoadingUI? LoadingUI;

    /// <summary>The player logged out: set until the sign-in screen opens again.</summary>
    [NotStored] public bool LogOut;

    /// <summary>The tutorial match runs: invitations are ignored.</summary>
    [NotStored] public bool tutorialCheck;

    /// <summary>Asked for while another change was under way.</summary>
    eSceneType? next;

    /// <summary>True until the new scene is active.</summary>
    public bool isChanging { get; set; }

    public eSceneType GetCurSceneType => currentScene;

    protected override void WhenCreated()
    {
        if (instance == null)
            instance = this;

        Owner.KeepAcrossScenes();
    }

    /// <summary>
    /// Begins the change to a scene and returns at once. While another change is under way, the last scene asked for
    /// follows behind it.
    /// </summary>
    public void LoadScene(eSceneType sceneType)
    {
        if (Enum.GetName(sceneType) is not { } name)
            return;

        if (isChanging)
        {
            next = sceneType == currentScene ? null : sceneType;
            return;
        }

        // A bot only needs to know where it is.
        if (UIManager.instance.isBlind)
        {
            (preScene, currentScene) = (currentScene, sceneType);
            return;
        }

        preScene = Enum.Parse<eSceneType>(Scenes.Active.Name);
        loadSceneName = name;
        Util.HideMouse(false);
        UIManager.instance.DestroyAll();
        PoolingManager.ClearAll();
        isChanging = true;
        currentScene = sceneType;
        StartRoutine(Change());
    }

    IEnumerator Change()
    {
        ShowLoadingScreen();
        yield return null;

        var load = PDAManager.Instance.LoadSceneAsync(loadSceneName);
        loadAsyncOperation = load;
        if (!load.Found)
        {
            Fail($"there is no scene {loadSceneName}");
            yield break;
        }

        var shown = 0f;
        while (!load.Done && !load.AllowActivation)
        {
            // The bar runs past the end, so that it really gets there.
            var goal = load.Progress < 0.9f ? load.Progress : 1.05f;
            shown = Math.Min(1, shown + (goal - shown) * Math.Min(1, Clock.Delta));
            if (LoadingUI != null)
                LoadingUI.i_progress.FillAmount = shown;

            if (shown < 1)
            {
                yield return null;
                continue;
            }

            // Late answers have opened screens of the old scene, which would lie over the new one.
            UIManager.instance.DestroyAllBut(LoadingUI.OrNull());
            load.AllowActivation = true;
        }

        yield return Wait.Seconds(0.1);
        yield return load;

        isChanging = false;
        loadSceneName = "";
        if (next is { } waiting)
        {
            next = null;
            LoadScene(waiting);
            yield break;
        }

        if (SceneObject.FindOne<SceneBase>() is { } root)
            root.Initialize([preScene]);
        else
            Fail($"scene {currentScene} has no root");
    }

    void ShowLoadingScreen()
    {
        var manager = UIManager.instance;
        LoadingUI = manager.GetUI<LoadingUI>(true);
        LoadingUI?.ImageSetting(currentScene);
        LoadingUI?.NoticeSetting(loadSceneName);
        LoadingUI?.OnOpen([]);
        manager.StopWaiting();
    }

    /// <summary>The way on is back to the title or, when that is what failed, out of the game.</summary>
    void Fail(string cause)
    {
        Log.Error(cause);
        isChanging = false;
        loadSceneName = "";
        next = null;
        var isLost = currentScene == eSceneType.Title;
        UIManager.instance.OpenTextUI(Texts.Notice, 2043, TextUIType.Netwrok, _ =>
        {
            if (isLost)
                App.Quit();
            else
                LoadScene(eSceneType.Title);
        });
    }
}
