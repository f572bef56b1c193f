using System.Collections.Concurrent;

namespace Ironveil.Server;

/// <summary>
/// The one thread on which the server thinks. Links bring their messages here, so no handler ever needs a lock.
/// </summary>
public sealed class Loop : IDisposable
{
    /// <summary>How long the loop sleeps at most while something is planned.</summary>
    const int NapMilliseconds = 20;

    readonly BlockingCollection<Action> waiting = [];
    readonly PriorityQueue<Plan, DateTimeOffset> planned = new();
    readonly TimeProvider clock;
    readonly Thread thread;

    public Loop(TimeProvider clock)
    {
        this.clock = clock;
        thread = new Thread(Run) { Name = "server loop", IsBackground = true };
        thread.Start();
    }

    public DateTimeOffset Now => clock.GetUtcNow();

    /// <summary>Does something on the loop; the task ends when it is done. After the end of the loop nothing happens.</summary>
    public Task Do(Action action)
    {
        var done = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        try
        {
            waiting.Add(() =>
            {
                Guard(action);
                done.SetResult();
            });
        }
        catch (Exception e) when (e is InvalidOperationException or ObjectDisposedException)
        {
            done.SetResult();
        }

        return done.Task;
    }

    /// <summary>Plans something for later. To be called on the loop.</summary>
    public Plan After(TimeSpan delay, Action action)
    {
        var plan = new Plan(action);
        planned.Enqueue(plan, Now + delay);
        return plan;
    }

    void Run()
    {
        while (!waiting.IsCompleted)
        {
            if (waiting.TryTake(out var action, planned.Count > 0 ? NapMilliseconds : Timeout.Infinite))
                action();

            while (planned.TryPeek(out _, out var due) && due <= Now)
                Guard(planned.Dequeue().Run);
        }
    }

    static void Guard(Action action)
    {
        try
        {
            action();
        }
        catch (Exception e)
        {
            Log.Error(e, "server");
        }
    }

    /// <summary>Ends the loop when what waits is done.</summary>
    public void Dispose()
    {
        waiting.CompleteAdding();
        if (Thread.CurrentThread != thread)
            thread.Join();
    }

    /// <summary>Something that the loop will do, unless it is cancelled before.</summary>
    public sealed class Plan(Action action)
    {
        bool isCancelled;

        public void Cancel() => isCancelled = true;

        internal void Run()
        {
            if (!isCancelled)
                action();
        }
    }
}
