namespace Ironveil.Client;

/// <summary>Passes the result of a sign-in attempt from a thread of the service to the main thread.</summary>
public sealed class GoogleAccountObj : Component
{
    public readonly record struct CallbackData(GoogleAccount.GoogleAccountCallback callback, eLoginError error,
        GoogleAccountResult result);

    readonly Lock access = new();
    readonly Queue<CallbackData> callbackList = [];
    bool bDestroy;

    /// <summary>Can be called from any thread.</summary>
    public void AddCallback(GoogleAccount.GoogleAccountCallback callback, eLoginError error, GoogleAccountResult result)
    {
        lock (access)
            callbackList.Enqueue(new CallbackData(callback, error, result));
    }

    /// <summary>Can be called from any thread. The object is destroyed after everything was delivered.</summary>
    public void DestroyFlag()
    {
        lock (access)
            bDestroy = true;
    }

    protected override void EveryFrame()
    {
        CallbackData[] waiting;
        bool isOver;
        lock (access)
        {
            waiting = callbackList.ToArray();
            callbackList.Clear();
            isOver = bDestroy;
            bDestroy = false;
        }

        // The object exists until the end of the frame, so the callbacks below still run. An exception in one of them
        // can't prevent its end.
        if (isOver)
            SceneObject.Destroy(Owner);

        foreach (var (callback, error, result) in waiting)
            callback(error, result);
    }
}
