using System.Collections;

namespace Ironveil.Engine;

/// <summary>A running routine. Other routines can wait for it.</summary>
public sealed class Routine : Wait
{
    /// <summary>The enumerator that is running, on top of those that continue after it.</summary>
    readonly Stack<IEnumerator> steps = new();
    Wait? currentWait;

    /// <summary>A routine runs once per frame at most, also in the frame in which it starts.</summary>
    int lastRunFrame = -1;

    internal Routine(Component owner, IEnumerator first)
    {
        Owner = owner;
        steps.Push(first);
    }

    internal Component Owner { get; }

    public bool IsRunning { get; private set; } = true;

    public override bool IsOver => !IsRunning;

    public void Stop()
    {
        IsRunning = false;
        currentWait = null;
    }

    /// <summary>Runs the routine to its next wait, if the current wait is over.</summary>
    internal void Advance()
    {
        if (!IsRunning || lastRunFrame == Clock.Frame)
            return;

        try
        {
            if (currentWait is { IsOver: false })
                return;

            currentWait = null;
            while (IsRunning && steps.Count > 0)
            {
                if (!steps.Peek().MoveNext())
                {
                    steps.Pop();
                    continue;
                }

                if (!IsRunning)
                    return;

                if (steps.Peek().Current is IEnumerator inner)
                {
                    steps.Push(inner);
                    continue;
                }

                currentWait = steps.Peek().Current as Wait;
                lastRunFrame = Clock.Frame;
                return;
            }

            IsRunning = false;
        }
        catch (Exception e)
        {
            IsRunning = false;
            Log.Error(e, $"routine of {Owner.GetType().Name} on {Owner.Owner.Name}");
        }
    }
}
