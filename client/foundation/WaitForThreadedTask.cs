namespace Ironveil.Client;

/// <summary>
/// Lets a routine wait for an action that runs on another thread. The action stores its own results. If it fails, the
/// error is logged and the wait ends.
/// </summary>
public sealed class WaitForThreadedTask : Wait
{
    volatile bool isRunning = true;

    public WaitForThreadedTask(Action<object?> action, ThreadPriority priority = ThreadPriority.Normal,
        object? argument = null)
    {
        var thread = new Thread(() => Run(action, argument)) { IsBackground = true, Priority = priority };
        thread.Start();
    }

    public override bool IsOver => !isRunning;

    void Run(Action<object?> action, object? argument)
    {
        try
        {
            action(argument);
        }
        catch (Exception e)
        {
            Log.Error(e, "threaded task");
        }
        finally
        {
            isRunning = false;
        }
    }
}
