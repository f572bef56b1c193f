using System.Collections;

namespace Ironveil.Engine;

/// <summary>All running routines, in the order they were started.</summary>
static class Routines
{
    static readonly List<Routine> Running = [];

    public static Routine Start(Component owner, IEnumerator steps)
    {
        var routine = new Routine(owner, steps);
        if (owner == null || !owner.Owner.IsShown)
        {
            routine.Stop();
            Log.Warning($"{owner?.GetType().Name} on {owner?.Name} is hidden, so its coroutine doesn't start");
            return routine;
        }

        Running.Add(routine);
        routine.Advance();
        return routine;
    }

    public static void RunAll()
    {
        // Routines that start in this loop are added to the end, and have already run to their first wait.
        var count = Running.Count;
        for (var i = 0; i < count; i++)
            Running[i].Advance();

        Running.RemoveAll(static r => !r.IsRunning);
    }

    public static void StopAll(Component owner)
    {
        foreach (var routine in Running)
        {
            if (ReferenceEquals(routine.Owner, owner))
                routine.Stop();
        }
    }

    /// <summary>Stops the routines of all hidden objects.</summary>
    public static void StopHidden()
    {
        foreach (var routine in Running)
        {
            if (routine.IsRunning && !routine.Owner.Owner.IsShown)
                routine.Stop();
        }
    }

    public static void Reset() => Running.Clear();
}
