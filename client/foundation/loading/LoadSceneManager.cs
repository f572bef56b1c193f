using System.Collections;

namespace Ironveil.Client;

/// <summary>Changes the scene while the loading screen is shown. There is one per process.</summary>
public sealed class LoadSceneManager : Component
{
    public static LoadSceneManager instance { get; private set; } = null!;

    static LoadSceneManager() => Host.Resetting += () => instance = null!;

    /// <summary>The name of the scene that is being loaded, or an empty string.</summary>
    [NotStored] public string loadSceneName = "";
    [NotStored, Unused] public SceneLoad? loadAsyncOperation;

    /// <summary>The scene before the latest change.</summary>
    [NotStored] public eSceneType preScene;

    /// <summary>The target of the latest change, set as soon as it starts.</summary>
    [NotStored] public eSceneType currentScene;

    /// <summary>The loading screen of the current change.</summary>
    [NotStored] public LoadingUI? LoadingUI;

    /// <summary>Set when the player logs out, until the sign-in screen opens again.</summary>
    [NotStored, Unused] public bool LogOut;

    /// <summary>Whether the tutorial match is running. Invitations are then ignored.</summary>
    [NotStored] public bool tutorialCheck;

    /// <summary>A scene that was requested during another change.</summary>
    eSceneType? next;

    /// <summary>True until the new scene is active.</summary>
    public bool isChanging { get; set; }

    [Unused]
    public eSceneType GetCurSceneType => currentScene;

    protected override void WhenCreated()
    {
        if (instance == null)
            instance = this;

        Owner.KeepAcrossScenes();
    }

    /// <summary>
    /// Starts to change the scene and returns at once. During another change, the last requested scene is loaded
    /// afterwards.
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

        // A load-test bot only needs to know which scene it is in.
        if (UIManager.instance.isBlind)
        {
            preScene = currentScene;
            currentScene = sceneType;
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
            Fail($"unknown scene {loadSceneName}");
            yield break;
        }

        var progress = 0f;
        while (!load.Done && !load.AllowActivation)
        {
            // At 0.9 the scene is ready and waits for AllowActivation. The bar first moves on to its end. Its goal is
            // slightly past that, so that it really gets there.
            var goal = load.Progress < 0.9f ? load.Progress : 1.05f;
            progress = Math.Min(1, progress + (goal - progress) * Math.Min(1, Clock.Delta));
            if (LoadingUI != null)
                LoadingUI.i_progress.FillAmount = progress;

            if (progress < 1)
            {
                yield return null;
                continue;
            }

            // Late answers may have opened screens of the old scene, which would cover the new one.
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

    /// <summary>Returns to the title. If that is the scene that failed to load, ends the game.</summary>
    void Fail(string cause)
    {
        Log.Error(cause);
        isChanging = false;
        loadSceneName = "";
        next = null;
        var hasTitleFailed = currentScene == eSceneType.Title;
        UIManager.instance.OpenTextUI(Texts.Notice, Texts.CantReachServers, TextUIType.Netwrok, _ =>
        {
            if (hasTitleFailed)
                App.Quit();
            else
                LoadScene(eSceneType.Title);
        });
    }
}
