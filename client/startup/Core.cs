namespace Ironveil.Client;

/// <summary>Watches the application as a whole. One for the process.</summary>
public sealed class Core : Component
{
    const int ConnectionLostText = 2045;

    public static Core instance { get; private set; } = null!;

    /// <summary>The manager file was read in this start-up.</summary>
    [NotStored] public bool ClientDataSetting;

    /// <summary>What the manager file says, by platform.</summary>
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

    /// <summary>Every way back to the title ends here. A connection that is still open is closed by the title.</summary>
    /// <param name="afterOtherScene">Whether the title follows a scene that is loading already, or is left out then.</param>
    public static void GoToTitle(bool afterOtherScene = true)
    {
        var user = UserInfo.instance.myStats.lobbyuserData;
        user.background_return_check = false;
        user.already_platform_login = true;
        if (afterOtherScene || !LoadSceneManager.instance.isChanging)
            LoadSceneManager.instance.LoadScene(eSceneType.Title);
    }

    /// <summary>The same for a player whom the server has turned away.</summary>
    public static void DisconnectToTitle()
    {
        GameNet.TCP?.Disconnect();
        GoToTitle();
    }

    /// <summary>Back from a pause, the player learns that the server has gone meanwhile. At the title it does not matter.</summary>
    void OnPause(bool isPaused)
    {
        if (isPaused || SessionErrorChecker.isRecvError || GameNet.TCP is not { } link || link.IsConnected())
            return;

        if (Util.IsIngame())
            UIManager.instance.GetUI<InGameUI>(false)?.optionUI.SetBlockRotate(true);
        else if (LoadSceneManager.instance.currentScene != eSceneType.Lobby)
            return;

        UIManager.instance.OpenTextUI(Texts.Notice, ConnectionLostText, TextUIType.Netwrok, BackToTitle);
    }

    static void OnQuit()
    {
        // Pages that disappear send what was changed on them, which needs the link.
        UIManager.instance.MainCanvas.OrNull()?.SetActive(false);
        GameNet.TCP?.Disconnect();
    }
}
