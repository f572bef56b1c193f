namespace Ironveil.Client;

/// <summary>Runs a task on its own thread. The requested priority is ignored.</summary>
[Unused]
public sealed class ThreadTask
{
    readonly WaitForThreadedTask thread;

    public ThreadTask(Action<object?> task, ThreadPriority priority, object? args) =>
        thread = new WaitForThreadedTask(task, argument: args);

    public bool isRunning => !thread.IsOver;
}
