namespace Ironveil.Client;

/// <summary>
/// Turns a network failure on any thread into one message box, whose confirmation leads back to the title. While the
/// box is shown, and until the title is there, further failures are dropped.
/// </summary>
public sealed class SessionErrorChecker : Component
{
    const int NetworkErrorText = 2045;

    static readonly Lock lockObject = new();

    /// <summary>The failure to show; its texts are looked up on the main thread.</summary>
    static Func<(string Title, string Message)>? recvErrorMsg;

    (string Title, string Message, TextUI.ButtonCallback? Answered) shown;
    bool isChangingScene;

    static SessionErrorChecker() => Host.Forgetting += () =>
    {
        inst = null;
        ClearErrorInfo();
    };

    public static SessionErrorChecker? inst { get; private set; }

    /// <summary>A network message box is shown. May be asked from any thread.</summary>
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

    /// <summary>From any thread. A later failure replaces one that is not shown yet.</summary>
    public static void InputErrorMsg(string title, string msg) => Post(() => (title, msg));

    /// <summary>From any thread: the usual message for a lost connection, with a line that tells where it came from.</summary>
    public static void PostNetworkError(string detail = "") => Post(() =>
    {
        var message = TLanguageManager.GetText(NetworkErrorText);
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

    /// <summary>The server has said why it ends the connection. That is shown until it is answered, and no word of a lost one covers it.</summary>
    public static void ShowFarewell(int title, int text, TextUI.ButtonCallback answered)
    {
        GameNet.TCP?.Disconnect();
        ClearErrorInfo();
        isRecvError = true;
        var mailbox = inst!;
        mailbox.shown = (TLanguageManager.GetText(title), TLanguageManager.GetText(text), Answer);
        mailbox.Show();

        void Answer(bool isOK)
        {
            mailbox.isChangingScene = true;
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
        // No answer will come, and the end of the waiting would bring a second message.
        UIManager.instance.StopWaiting();
        UIManager.instance.OpenTextUI(shown.Title, shown.Message, TextUIType.Netwrok, shown.Answered);
    }

    /// <summary>
    /// Another message or a change of the scene took the box away before the player answered. Without it he would sit
    /// on a dead connection that nothing reports any more.
    /// </summary>
    void Check_LostMessage()
    {
        if (isRecvError && !UIManager.instance.isBlind && !isChangingScene && LoadSceneManager.instance is not { isChanging: true } && !UIManager.instance.IsOpen<TextUI>())
            Show();
    }

    /// <summary>The way back is over: failures count again.</summary>
    void Check_SceneChangine()
    {
        if (!isChangingScene || LoadSceneManager.instance is { isChanging: true })
            return;

        isChangingScene = false;
        ClearErrorInfo();
        // A change that was under way before the answer has led elsewhere, and nothing would report the dead connection again.
        if (LoadSceneManager.instance is { currentScene: not eSceneType.Title } && GameNet.TCP is { } link && !link.IsConnected())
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
            // If another scene is loading, the player gets there. A connection that is still lost is then reported again.
            Core.GoToTitle(afterOtherScene: false);
        }
        catch (Exception e)
        {
            Log.Error(e, "back to the title");
            isChangingScene = false;
            ClearErrorInfo();
        }
    }
}
