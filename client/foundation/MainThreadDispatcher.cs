using System.Collections.Concurrent;

namespace Ironveil.Client;

/// <summary>
/// Runs actions from other threads on the main thread, in order, once per frame. The first access to the instance must
/// be on the main thread.
/// </summary>
public sealed class MainThreadDispatcher : MonoSingleTon<MainThreadDispatcher>
{
    readonly ConcurrentQueue<Action> waiting = [];

    /// <summary>Can be called from any thread.</summary>
    public void Enqueue(Action action) => waiting.Enqueue(action);

    /// <summary>Calls back on the main thread when the task has ended, also if it failed.</summary>
    public void After(Task task, Action then) => task.ContinueWith(_ => Enqueue(then), TaskScheduler.Default);

    protected override void EveryFrame()
    {
        // Actions added during this loop run in the next frame.
        for (var remaining = waiting.Count; remaining > 0 && waiting.TryDequeue(out var action); remaining--)
        {
            try
            {
                action();
            }
            catch (Exception e)
            {
                Log.Error(e, "action on the main thread");
            }
        }
    }
}
