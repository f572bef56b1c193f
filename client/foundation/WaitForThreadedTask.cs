namespace Ironveil.Client;

/// <summary>
/// Lets a routine wait for an action that runs on a thread of its own. The action hands over its results itself;
/// a failing one is logged and ends the wait too.
/// </summary>
public sealed class WaitForThreadedTask : Wait
{
    volatile bool isRunning = true;

    public WaitForThreadedTask(Action<object?> action, ThreadPriority priority = ThreadPriority.Normal, object? argument = null)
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
