namespace Ironveil.Client;

/// <summary>Runs a task on a thread of its own, at the usual priority whatever is asked for.</summary>
public sealed class ThreadTask
{
    readonly WaitForThreadedTask thread;

    public ThreadTask(Action<object?> task, ThreadPriority priority, object? args) => thread = new WaitForThreadedTask(task, argument: args);

    public bool isRunning => !thread.IsOver;
}
