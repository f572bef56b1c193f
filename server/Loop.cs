using System.Collections.Concurrent;

namespace Ironveil.Server;

/// <summary>
/// The one thread on which the server thinks. Links bring their messages here, so no handler ever needs a lock.
/// It works in turns, a message or a plan each: what a turn changed is saved, and only then do its answers go out.
/// </summary>
public sealed class Loop : IDisposable
{
    /// <summary>How long the loop sleeps at most while something is planned.</summary>
    const int NapMilliseconds = 20;

    readonly BlockingCollection<Action> waiting = [];
    readonly PriorityQueue<Plan, double> planned = new();
    readonly List<(Link Link, byte[]? Frame)> answers = [];
    readonly TimeProvider clock;
    readonly Store store;
    readonly Thread thread;

    public Loop(TimeProvider clock, Store store)
    {
        this.clock = clock;
        this.store = store;
        thread = new Thread(Run) { Name = "server loop", IsBackground = true };
        thread.Start();
    }

    /// <summary>Saving has failed. Nothing is saved or answered from then on.</summary>
    public event Action? Broke;

    /// <summary>Why nothing can be saved any more.</summary>
    public StoreFault? Fault { get; private set; }

    /// <summary>The date and time of day, for days and terms. The player can change it while the server runs.</summary>
    public DateTimeOffset Now => clock.GetUtcNow();

    /// <summary>
    /// Seconds since some moment in the past. It runs on evenly when the date is changed, so everything that lasts is
    /// measured with it.
    /// </summary>
    public double Time => clock.GetElapsedTime(0).TotalSeconds;

    /// <summary>In UTC.</summary>
    public DateOnly Today => DateOnly.FromDateTime(Now.UtcDateTime);

    /// <summary>Does something on the loop; the task ends when it is done. After the end of the loop nothing happens.</summary>
    public Task Do(Action action)
    {
        var done = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        try
        {
            waiting.Add(() =>
            {
                Turn(action);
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
        planned.Enqueue(plan, Time + delay.TotalSeconds);
        return plan;
    }

    void Run()
    {
        while (!waiting.IsCompleted)
        {
            if (waiting.TryTake(out var action, planned.Count > 0 ? NapMilliseconds : Timeout.Infinite))
                action();

            while (planned.TryPeek(out _, out var due) && due <= Time)
                Turn(planned.Dequeue().Run);
        }
    }

    /// <summary>A turn that fails half way leaves nothing of what it changed in the store. To be called on the loop.</summary>
    internal void Turn(Action action, Func<string>? name = null)
    {
        if (Fault is not null)
            return;

        var isSaving = false;
        try
        {
            action();
            isSaving = true;
            store.Commit();
        }
        catch (StoreException e)
        {
            Log.Error($"{e.Message} The server ends.");
            Fault = e.Fault;
            Broke?.Invoke();
            answers.Clear();
        }
        catch (Exception e)
        {
            Log.Error(e, name?.Invoke() ?? "server");
            if (store.Undo() || isSaving)
                answers.Clear();
        }

        foreach (var (link, frame) in answers)
            link.Deliver(frame);

        answers.Clear();
    }

    /// <summary>Holds a frame, or with none the end of the link, until the turn is saved.</summary>
    internal void Hold(Link link, byte[]? frame)
    {
        if (Thread.CurrentThread == thread)
            answers.Add((link, frame));
        else
            link.Deliver(frame);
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
