using System.Collections;

namespace Ironveil.Client;

/// <summary>
/// The start-up sequence, from the start of the process or the return to the title, to the sign-in screen. The steps
/// have a fixed order. If one fails, the sequence ends and the player is told.
/// </summary>
public sealed partial class AppInitializer : Component
{
    public enum eInitStatus
    {
        PreProcessor = 0,
        Check_Permission = 1,
        Load_ClientManagerFile = 2,
        Check_Version = 3,
        Check_Bundle = 4,
        Check_ServerAccess = 5,
        Check_3rd_party = 6,
        OpenLoginUI = 7,
        End = 8,
    }

    public enum eInitError
    {
        Success = 0,
        Fail_PreProcessor = 1,
        Fail = 2,
    }

    const int GameTitleText = 1610;
    const int UpdateText = 1611;

    /// <summary>
    /// Starts a server on this machine if the game needs one. The first connection waits until the task has ended.
    /// </summary>
    public static Func<Task> EnsureServerIsRunning { get; set; } = StartNoServer;

    /// <summary>
    /// Finds the reason why the server on this machine isn't running. The result is null if there is no known problem.
    /// </summary>
    public static Func<Task<ServerFault?>> FindServerFault { get; set; } = FindNoFault;

    static AppInitializer() => Host.Resetting += () =>
    {
        EnsureServerIsRunning = StartNoServer;
        FindServerFault = FindNoFault;
    };

    /// <summary>The current or last step.</summary>
    [NotStored] public eInitStatus status;

    /// <summary>The result of the current or last step.</summary>
    [NotStored] public eInitError error;

    public Network_Title networkTitle = null!;

    protected override void WhenCreated()
    {
        App.KeepAwake();
        CSVManager.instance.ReadAllCsv();
        const int fast = 1, slow = 0;
        switch (Game_Optione.instance.FrameRateValue)
        {
            case fast:
                App.TargetFrameRate = 60;
                break;
            case slow:
                App.TargetFrameRate = 30;
                break;
        }
    }

    protected override void WhenStarted() => StartInitialize();

    public void StartInitialize()
    {
        status = eInitStatus.PreProcessor;
        StartRoutine(Process());
    }

    IEnumerator Process()
    {
        while (status != eInitStatus.End)
        {
            error = eInitError.Success;
            yield return StartRoutine(status switch
            {
                eInitStatus.PreProcessor => PreProcessor(),
                eInitStatus.Check_Permission => Check_Permission(),
                eInitStatus.Load_ClientManagerFile => Load_ClientManagerFile(),
                eInitStatus.Check_Version => Check_Version(),
                eInitStatus.Check_Bundle => Check_Bundle(),
                eInitStatus.Check_ServerAccess => Check_ServerAccess(),
                eInitStatus.Check_3rd_party => Check_3rd_party(),
                _ => OpenLoginUI(),
            });

            if (error != eInitError.Success)
                yield break;

            status++;
        }
    }

    /// <summary>Creates the objects that survive scene changes, and opens the title.</summary>
    IEnumerator PreProcessor()
    {
        try
        {
            // Only reads tables that could not be read in WhenCreated.
            CSVManager.instance.ReadAllCsv();
            TLanguageManager.Instance.Init();
            Game_Optione.instance.DoGameSound(Game_Optione.instance.gameSoundValue);
            MonoSingleTon<GameNet>.Load("Core/Core");
            PoolingManager.Instance.Init();
            MonoSingleTon<InputManager>.Load("Core/InputManager");
            MakeCanvas();
            UIManager.instance.Open<TitleUI>();
        }
        catch (Exception e)
        {
            Log.Error(e, "start-up");
            error = eInitError.Fail_PreProcessor;
            if (UIManager.instance != null)
                UIManager.instance.OpenTextUI("Error", e.Message, TextUIType.Netwrok, _ => QuitGame());
        }

        yield break;
    }

    static void MakeCanvas()
    {
        if (SceneObject.Find("Canvas") is null)
        {
            var canvas = SceneObject.Copy(ResourceManager.Instance.Load<SceneObject>("Core/Canvas")!);
            canvas.Name = canvas.Name.Replace("(Clone)", "");
        }

        // The canvas is kept when the game returns to the title, so it is only set up once.
        var screens = UIManager.instance;
        screens.OpenCount++;
        screens.SetResolution();
        if (screens.OpenCount <= 1)
            screens.SetCanvas();
    }

    IEnumerator Check_Permission()
    {
        yield return null;
        bool? answer = null;
        AndroidPluginCallback.inst.U2P_RequestPermission(isGranted => answer = isGranted);
        yield return Wait.Until(() => answer is not null);

        // Give the system a few frames to close its dialog.
        for (var frames = 5; frames > 0; frames--)
            yield return null;

        if (answer is true)
            yield break;

        error = eInitError.Fail;
        QuitGame();
    }

    IEnumerator Check_ServerAccess()
    {
        if (!GetClientData().Access)
        {
            UIManager.instance.Open<InspectionUI>();
            error = eInitError.Fail;
        }

        yield break;
    }

    /// <summary>
    /// Connects to the session server. If that fails, this step never ends. An error message leads the player back to
    /// the title, where the whole sequence starts again.
    /// </summary>
    IEnumerator Check_3rd_party()
    {
        networkTitle.Owner.SetActive(true);
        networkTitle.Initialize();
        yield return null;
        yield return Wait.Until(networkTitle.IsConnected);

        MonoSingleTon<TTSManager>.Load("Core/TextToSpeech");
        MonoSingleTon<SocialLoginManager>.Load("Core/SocialLoginManager");
    }

    IEnumerator OpenLoginUI()
    {
        yield return FirebaseScript.Instance.WaitUntilReady();

        if (LoadSceneManager.instance != null)
            LoadSceneManager.instance.LogOut = false;

        UIManager.instance.Open<LoginUI>();
    }

    static Task StartNoServer() => Task.CompletedTask;

    static Task<ServerFault?> FindNoFault() => Task.FromResult<ServerFault?>(null);

    public static void QuitGame() => App.Quit();
}
