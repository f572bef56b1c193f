namespace Ironveil.Game;

/// <summary>
/// Tells the player why the game can't start. There is no window yet, so the system shows the message.
/// </summary>
static class StartFault
{
    public static void ShowNoWindow(string reason)
    {
        const int noWindowText = 4508;
        Show(noWindowText, reason);
    }

    public static void Show(Exception cause)
    {
        const int otherText = 4509, oldSystemText = 4510;
        var reason = cause.GetBaseException().Message;
        // The system's loader says which version of glibc it didn't find.
        Show(reason.Contains("GLIBC_") ? oldSystemText : otherText, reason);
    }

    static void Show(int text, string reason)
    {
        TLanguageManager.Instance.Init();
        var message = string.Format(TLanguageManager.GetText(text), reason, Launcher.LogFolder);
        Console.Error.WriteLine(message);
        SystemDialog.ShowError("Ironveil", message);
    }
}
