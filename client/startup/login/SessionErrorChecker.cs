namespace Ironveil.Client;

/// <summary>
/// Shows network errors from any thread in a message box that leads back to the title. Further errors are ignored
/// until the title is open.
/// </summary>
public sealed class SessionErrorChecker : Component
{
    static readonly Lock lockObject = new();

    /// <summary>The error to display. Its texts are looked up on the main thread.</summary>
    static Func<(string Title, string Message)>? recvErrorMsg;

    /// <summary>The contents of the open message box, and what its button calls.</summary>
    (string Title, string Message, TextUI.ButtonCallback? Answered) shown;

    /// <summary>Whether the player has answered, and the scene change after that is not over yet.</summary>
    bool isChangingScene;

    static SessionErrorChecker() => Host.Resetting += () =>
    {
        inst = null;
        ClearErrorInfo();
    };

    public static SessionErrorChecker? inst { get; private set; }

    /// <summary>Whether a network error message is open. Safe to read from any thread.</summary>
    public static bool isRecvError
    {
        get
        {
            lock (lockObject)
                return field;
        }

        private set
        {
            lock (lockObject)
                field = value;
        }
    }

    /// <summary>Can be called from any thread. Replaces an earlier error that is not displayed yet.</summary>
    [Unused]
    public static void InputErrorMsg(string title, string msg) => Post(() => (title, msg));

    /// <summary>
    /// Can be called from any thread. Shows the standard message for a lost connection, with a line that tells where
    /// it happened.
    /// </summary>
    public static void PostNetworkError(string detail = "") => Post(() =>
    {
        var message = TLanguageManager.GetText(Texts.ConnectionLost);
        return (TLanguageManager.GetText(Texts.Notice), detail.Length == 0 ? message : message + "\n" + detail);
    });

    static void Post(Func<(string Title, string Message)> texts)
    {
        lock (lockObject)
        {
            if (!isRecvError)
                recvErrorMsg = texts;
        }
    }

    /// <summary>
    /// Shows the server's reason for ending the connection. It stays until the player confirms, and no later error
    /// replaces it.
    /// </summary>
    public static void ShowFarewell(int title, int text, TextUI.ButtonCallback answered)
    {
        GameNet.TCP?.Disconnect();
        ClearErrorInfo();
        isRecvError = true;
        var checker = inst!;
        checker.shown = (TLanguageManager.GetText(title), TLanguageManager.GetText(text), Answer);
        checker.Show();

        void Answer(bool isOK)
        {
            checker.isChangingScene = true;
            answered(isOK);
        }
    }

    public static void ClearErrorInfo()
    {
        lock (lockObject)
        {
            isRecvError = false;
            recvErrorMsg = null;
        }
    }

    /// <summary>Makes the message appear again after the player's answer.</summary>
    [Unused]
    public void DisableSceneChanging() => isChangingScene = false;

    protected override void WhenCreated()
    {
        if (inst != null)
        {
            SceneObject.Destroy(Owner);
            return;
        }

        inst = this;
        Owner.KeepAcrossScenes();
    }

    protected override void EveryFrame()
    {
        Check_ErrorMessage();
        Check_SceneChangine();
        Check_LostMessage();
    }

    void Check_ErrorMessage()
    {
        Func<(string Title, string Message)> texts;
        lock (lockObject)
        {
            if (isRecvError || recvErrorMsg is null || UIManager.instance == null)
                return;

            texts = recvErrorMsg;
            recvErrorMsg = null;
            isRecvError = true;
        }

        var (title, message) = texts();
        shown = (title, message, BackToTitle);
        Show();
    }

    void Show()
    {
        Log.Info($"disconnected: {shown.Message.Replace('\n', ' ')}");
        // No answer will arrive, and the timeout of the busy popup would show a second message.
        UIManager.instance.StopWaiting();
        UIManager.instance.OpenTextUI(shown.Title, shown.Message, TextUIType.Netwrok, shown.Answered);
    }

    /// <summary>
    /// If another message or a scene change has closed the box before the player answered, shows it again. Otherwise
    /// the player would be stuck with a dead connection.
    /// </summary>
    void Check_LostMessage()
    {
        // Load-test bots (isBlind) have no message box.
        var isLoading = isChangingScene || LoadSceneManager.instance is { isChanging: true };
        if (isRecvError && !isLoading && !UIManager.instance.isBlind && !UIManager.instance.IsOpen<TextUI>())
            Show();
    }

    /// <summary>Allows new errors once the scene change after the player's answer is over.</summary>
    void Check_SceneChangine()
    {
        if (!isChangingScene || LoadSceneManager.instance is { isChanging: true })
            return;

        isChangingScene = false;
        ClearErrorInfo();
        // Another scene was already loading when the player answered. Report the dead connection there.
        if (LoadSceneManager.instance is { currentScene: not eSceneType.Title }
            && GameNet.TCP is { } link && !link.IsConnected())
            PostNetworkError();
    }

    public void BackToTitle(bool isOK)
    {
        if (!isOK)
            return;

        if (Util.IsIngame())
            UIManager.instance.GetUI<InGameUI>(true)?.optionUI.SetBlockRotate(true);

        isChangingScene = true;
        try
        {
            // If another scene is loading, the title is not loaded after it. Check_SceneChangine then reports the lost
            // connection in that scene, and the player can try again.
            Core.GoToTitle(afterOtherScene: false);
        }
        catch (Exception e)
        {
            Log.Error(e, "returning to the title");
            isChangingScene = false;
            ClearErrorInfo();
        }
    }
}
