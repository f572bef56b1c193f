using System.Collections.Concurrent;
using System.Runtime.CompilerServices;

namespace Ironveil.Server;

/// <summary>
/// The server's main loop: one thread that runs all game logic, so handlers need no locks. Links queue their messages
/// here. Each message or scheduled action is one turn: its changes are saved first, then its answers are sent.
/// </summary>
public sealed class Loop : IDisposable
{
    /// <summary>The longest sleep while an action is scheduled.</summary>
    const int MaxSleepMilliseconds = 20;

    /// <summary>The hour of local time at which <see cref="Today"/> changes. Few people play then.</summary>
    const int StartOfDay = 5;

    readonly BlockingCollection<Action> queue = [];
    readonly PriorityQueue<Timer, double> timers = new();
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

    /// <summary>Raised when saving has failed. Nothing is saved or answered after that.</summary>
    public event Action? SavingFailed;

    /// <summary>The fault that stopped saving, if any.</summary>
    public StoreFault? Fault { get; private set; }

    /// <summary>
    /// The current date and time, for daily resets and expiry dates. The player can change the system clock while the
    /// server runs.
    /// </summary>
    public DateTimeOffset Now => clock.GetUtcNow();

    /// <summary>
    /// A monotonic time in seconds. It is not affected by changes to the system clock, so use it for durations and
    /// timeouts.
    /// </summary>
    public double Time => clock.GetElapsedTime(0).TotalSeconds;

    /// <summary>
    /// The date for daily rewards. The date in UTC changes in the evening in America: somebody who plays there every
    /// evening would sometimes come twice on one date and miss the next.
    /// </summary>
    public DateOnly Today => DateOnly.FromDateTime(clock.GetLocalNow().DateTime.AddHours(-StartOfDay));

    /// <summary>
    /// Runs an action on the loop. The task completes when the action is done. Does nothing once the loop has
    /// stopped.
    /// </summary>
    public Task Do(Action action)
    {
        var done = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        try
        {
            queue.Add(() =>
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

    /// <summary>Schedules an action. Call this on the loop only.</summary>
    public Timer After(TimeSpan delay, Action action)
    {
        var timer = new Timer(action);
        timers.Enqueue(timer, Time + delay.TotalSeconds);
        return timer;
    }

    // Without this attribute, the runtime stops the loop for 4 ms to optimize it after a while.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Run()
    {
        while (!queue.IsCompleted)
        {
            if (queue.TryTake(out var action, timers.Count > 0 ? MaxSleepMilliseconds : Timeout.Infinite))
                action();

            while (timers.TryPeek(out _, out var due) && due <= Time)
                Turn(timers.Dequeue().Run);
        }
    }

    /// <summary>Runs one turn. If it throws, its changes to the store are undone. Call this on the loop only.</summary>
    internal void Turn(Action action, Func<string>? name = null)
    {
        if (Fault is not null)
            return;

        try
        {
            action();
            // The action may contain a turn that couldn't be saved.
            if (Fault is null)
                store.Commit();
        }
        catch (StoreException e)
        {
            Log.Error($"{e.Message} The server stops.");
            Fault = e.Fault;
            SavingFailed?.Invoke();
            answers.Clear();
        }
        catch (Exception e)
        {
            Log.Error(e, name?.Invoke() ?? "server");
            // Send no answers about changes that were undone. A turn without changes still sends its own.
            if (store.Undo())
                answers.Clear();
        }

        foreach (var (link, frame) in answers)
            link.Deliver(frame);

        answers.Clear();
    }

    /// <summary>Queues a frame until the turn is saved. Without a frame, the link is closed at that point.</summary>
    internal void SendAfterTurn(Link link, byte[]? frame)
    {
        if (Thread.CurrentThread == thread)
            answers.Add((link, frame));
        else
            link.Deliver(frame);
    }

    /// <summary>Finishes the queued work and stops the loop.</summary>
    public void Dispose()
    {
        queue.CompleteAdding();
        if (Thread.CurrentThread != thread)
            thread.Join();
    }

    /// <summary>A scheduled action that can be cancelled.</summary>
    public sealed class Timer(Action action)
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
