namespace Ironveil.Client;

/// <summary>Carries the result of one sign-in attempt from a thread of the service to the main thread.</summary>
public sealed class GoogleAccountObj : Component
{
    public readonly record struct CallbackData(GoogleAccount.GoogleAccountCallback callback, eLoginError error, GoogleAccountResult result);

    readonly Lock access = new();
    readonly Queue<CallbackData> callbackList = [];
    bool bDestroy;

    /// <summary>From any thread.</summary>
    public void AddCallback(GoogleAccount.GoogleAccountCallback callback, eLoginError error, GoogleAccountResult result)
    {
        lock (access)
            callbackList.Enqueue(new CallbackData(callback, error, result));
    }

    /// <summary>From any thread: the object goes once everything is delivered.</summary>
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

        if (isOver)
            SceneObject.Destroy(Owner);

        foreach (var (callback, error, result) in waiting)
            callback(error, result);
    }
}
