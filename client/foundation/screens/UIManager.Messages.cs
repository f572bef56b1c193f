namespace Ironveil.Client;

public sealed partial class UIManager
{
    /// <summary>The prefix of messages that a load-test bot writes to the log.</summary>
    public const string BlindMessage = "message: ";

    /// <summary>Questions always have two buttons.</summary>
    const bool HasOneButton = false;

    public void OpenTextUI(string title, string text) => Message(title, text);

    /// <summary>Asks a question with two buttons.</summary>
    public void OpenTextUI(string title, string text, string button1Text, string button2text,
        TextUI.ButtonCallback? B) =>
        Message(title, text, HasOneButton, button1Text, button2text, B!);

    public void OpenTextUI(string title, string text, TextUIType type, TextUI.ButtonCallback? callback) =>
        Message(title, text, type, callback!);

    public void OpenTextUI(int titleIdx, int textIdx) => Message(titleIdx, textIdx);

    /// <summary>Asks a question with two buttons.</summary>
    public void OpenTextUI(int titleIdx, int textIdx, string button1Text, string button2text,
        TextUI.ButtonCallback? B) =>
        Message(titleIdx, textIdx, HasOneButton, button1Text, button2text, B!);

    public void OpenTextUI(int titleIdx, int textIdx, TextUIType type, TextUI.ButtonCallback? callback) =>
        Message(titleIdx, textIdx, type, callback!);

    [Unused]
    public void OpenNoticeUI(string title, string text) => GetUI<NoticeUI>(true)?.OnOpen([title, text]);

    public void OpenNoticeUI(int titleIdx, int textIdx) => GetUI<NoticeUI>(true)?.OnOpen([titleIdx, textIdx]);

    public bool IsWaiting => IsOpen(eUItype.Popup_LoadingUI);

    /// <summary>Shows the busy popup until <see cref="StopWaiting"/> is called.</summary>
    public void Wait() => Open<Popup_LoadingUI>();

    /// <summary>
    /// Shows the busy popup for a request that must not be made twice. Returns false if it can't be made now, see <see
    /// cref="MayRequest"/>.
    /// </summary>
    public bool WaitFor(RequestKind kind)
    {
        if (!MayRequest(kind))
            return false;

        Wait();
        return true;
    }

    /// <summary>
    /// Whether a request can be made now. Tells the player if the last one of this kind still has no answer.
    /// </summary>
    public bool MayRequest(RequestKind kind)
    {
        if (GameNet.TCP?.OpenRequests.Has(kind) != true)
            return true;

        OpenTextUI(Texts.Notice, Texts.StillNoAnswer);
        return false;
    }

    public void StopWaiting() => CloseIfOpen(eUItype.Popup_LoadingUI);

    /// <summary>
    /// Like <see cref="StopWaiting"/>, for data that also arrives without a click, for example when the lobby has just
    /// opened. If the player waits for one of the <see cref="OpenRequests"/>, the busy popup stays open.
    /// </summary>
    public void StopWaitingForData()
    {
        if (GetOpen<Popup_LoadingUI>() is { } popup && GameNet.TCP?.OpenRequests.HasSince(popup.OpeningTime) != true)
            popup.OnClose();
    }

    /// <summary>Shows the busy popup in one of its forms.</summary>
    public void OpenLoadingUI(LoadingType type, string message)
    {
        var popup = GetUI<Popup_LoadingUI>(true);
        popup?.OnOpen([type]);
        if (message.Length > 0)
            popup?.SetText(message);
    }

    /// <summary>Shows a message, and replaces the current one.</summary>
    void Message(params object[] args)
    {
        if (isBlind)
            Log.Warning(BlindMessage + (args[1] is int text ? TLanguageManager.GetText(text) : args[1]));

        GetUI<TextUI>(true)?.OnOpen(args);
    }
}
