namespace Ironveil.Client;

/// <summary>Handles events of the whole application. There is one per process.</summary>
public sealed class Core : Component
{
    public static Core instance { get; private set; } = null!;

    /// <summary>Whether the manager file was read during this start-up.</summary>
    [NotStored] public bool ClientDataSetting;

    /// <summary>The data of the manager file, by platform.</summary>
    [NotStored] public Dictionary<string, ClientData> clientData = [];

    protected override void WhenCreated()
    {
        if (instance == null)
            instance = this;

        Init();
        Owner.KeepAcrossScenes();
        App.Paused += OnPause;
        App.Quitting += OnQuit;
    }

    protected override void WhenDestroyed()
    {
        App.Paused -= OnPause;
        App.Quitting -= OnQuit;
    }

    public void Init() => UserInfo.instance.Init();

    public void QuitGame() => App.Quit();

    public void BackToTitle(bool isOK)
    {
        if (isOK)
            GoToTitle();
    }

    /// <summary>
    /// Returns to the title screen. All ways back to the title use this method. The title closes a connection that is
    /// still open.
    /// </summary>
    /// <param name="afterOtherScene">
    /// If another scene is loading: whether the title is loaded after it, or not at all.
    /// </param>
    public static void GoToTitle(bool afterOtherScene = true)
    {
        var user = UserInfo.instance.myStats.lobbyuserData;
        // The client never uses these two values.
        user.background_return_check = false;
        user.already_platform_login = true;
        if (afterOtherScene || !LoadSceneManager.instance.isChanging)
            LoadSceneManager.instance.LoadScene(eSceneType.Title);
    }

    /// <summary>Returns to the title after the server has disconnected the player.</summary>
    public static void DisconnectToTitle()
    {
        GameNet.TCP?.Disconnect();
        GoToTitle();
    }

    /// <summary>
    /// After a pause, tells the player if the server has disconnected. At the title it doesn't matter.
    /// </summary>
    void OnPause(bool isPaused)
    {
        if (isPaused || SessionErrorChecker.isRecvError || GameNet.TCP is not { } link || link.IsConnected())
            return;

        if (Util.IsIngame())
            UIManager.instance.GetUI<InGameUI>(false)?.optionUI.SetBlockRotate(true);
        else if (LoadSceneManager.instance.currentScene != eSceneType.Lobby)
            return;

        UIManager.instance.OpenTextUI(Texts.Notice, Texts.ConnectionLost, TextUIType.Netwrok, BackToTitle);
    }

    static void OnQuit()
    {
        // Closing pages send their changes, so this must happen while there is still a connection.
        UIManager.instance.MainCanvas.OrNull()?.SetActive(false);
        GameNet.TCP?.Disconnect();
    }
}
