namespace Ironveil.Client;

/// <summary>
/// Turns a network failure on any thread into one message box, whose confirmation leads back to the title. While the
/// box is shown, further failures are dropped.
/// </summary>
public sealed class SessionErrorChecker : Component
{
    static readonly Lock lockObject = new();

    /// <summary>The failure to show; its texts are looked up on the main thread.</summary>
    static Func<(string Title, string Message)>? recvErrorMsg;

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

    /// <summary>From any thread: "network error", with a line that tells where it came from.</summary>
    public static void PostNetworkError(string detail = "") => Post(() => ("", detail));

    static void Post(Func<(string Title, string Message)> texts)
    {
        lock (lockObject)
        {
            if (!isRecvError)
                recvErrorMsg = texts;
        }
    }
}
