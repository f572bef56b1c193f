/*
 * Advances the game one frame at a time and calls the hooks of live components. RunFrame is the
 * entry: it moves the clock, runs as many fixed steps as the elapsed time allows, then starts,
 * frame hooks, routines, animation and after hooks, and finally destroys what was marked. Refresh
 * decides whether a component is live; Activate and Deactivate then keep the hook lists in line
 * with that. Component hooks run inside try blocks that log exceptions, so a failing component
 * doesn't end the frame.
 */
namespace Ironveil.Engine;

/// <summary>Runs the hooks of all active components in the order defined for a frame.</summary>
public static class World
{
    internal static readonly HookList FrameHooks = new(HookKinds.Frame);
    internal static readonly HookList AfterHooks = new(HookKinds.After);
    internal static readonly HookList StepHooks = new(HookKinds.Step);

    static readonly List<Component> WaitingStart = [];
    static readonly List<SceneObject> MarkedObjects = [];
    static readonly List<Component> MarkedComponents = [];
    static long lastSequence;
    /// <summary>
    /// Scaled game time, in seconds, that no fixed step has used up yet. It carries over from frame
    /// to frame.
    /// </summary>
    static double stepTime;

    /// <summary>Runs one complete frame of <paramref name="delta"/> seconds, without drawing.</summary>
    public static void RunFrame(float delta)
    {
        // With a scale of 0, game time stands still, but frame and after hooks still run.
        delta *= Clock.Scale;
        Clock.Frame++;
        Clock.Delta = delta;
        Clock.Now += delta;

        Guard(Input.Poll, "input");
        Guard(ScreenEvents.Run, "pointer events");

        // The cap limits how many steps follow one slow frame; time above it is dropped. With a
        // cap of 0.1 and steps of 0.02, at most 5 steps run.
        stepTime += delta;
        if (stepTime > Clock.LongestMove)
            stepTime = Clock.LongestMove;

        // The tolerance keeps rounding errors from delaying a step by a frame. With steps of 0.02,
        // a stepTime of 0.05 gives two steps and leaves 0.01, so Interpolate receives 0.5.
        while (stepTime >= Clock.StepDelta - 1e-6)
        {
            stepTime -= Clock.StepDelta;
            StepHooks.Prepare();
            Run(StepHooks.Items, HookKinds.Step);
            Guard(Physics.Step, "physics");
        }

        Physics.Interpolate((float)(stepTime / Clock.StepDelta));

        // Start hooks come before the first frame hook of components that are already waiting. The
        // step hooks above check only IsLive, so they don't wait for the start.
        RunStarts();
        FrameHooks.Prepare();
        Run(FrameHooks.Items, HookKinds.Frame);
        Routines.RunAll();
        Guard(Animators.Evaluate, "animation");
        AfterHooks.Prepare();
        Run(AfterHooks.Items, HookKinds.After);
        RunStarts();
        // Waits until the hooks are done, so that marked objects aren't destroyed in the middle of
        // a pass.
        DestroyMarked();
        Scenes.ActivateLoaded();
        Guard(Layout.RunAll, "layout");
    }

    /// <summary>
    /// Must come before the component goes live, because Activate reads Hooks. Sequence numbers
    /// keep rising, even across Reset.
    /// </summary>
    internal static void Register(Component component)
    {
        component.Hooks = HookSet.Of(component.GetType());
        component.Sequence = ++lastSequence;
    }

    /// <summary>Creates, enables or disables a component to match its flag and whether its object is shown.</summary>
    internal static void Refresh(Component component)
    {
        var live = component.IsActive && component.Owner.IsInWorld;
        if (live && !component.WasCreated)
            Create(component);

        // The created hook may have hidden or destroyed the object.
        live = component.IsActive && component.Owner.IsInWorld;
        // Repeated calls without a change end here, so the enabled and disabled hooks run only on
        // a real transition.
        if (live == component.IsLive)
            return;

        // Set before the hook runs, so that a nested Refresh from inside it compares with the new
        // state.
        component.IsLive = live;
        if (live)
            Activate(component);
        else
            Deactivate(component);
    }

    internal static void Create(Component component)
    {
        if (component.WasCreated)
            return;

        // Set before the call, so a hook that leads back here, or throws, isn't run a second time.
        component.WasCreated = true;
        try
        {
            component.WhenCreated();
        }
        catch (Exception e)
        {
            Log.Error(e, Describe(component, "created"));
        }
    }

    static void Activate(Component component)
    {
        var uses = component.Hooks.Uses;
        if ((uses & HookKinds.Frame) != 0)
            FrameHooks.Add(component);

        if ((uses & HookKinds.After) != 0)
            AfterHooks.Add(component);

        if ((uses & HookKinds.Step) != 0)
            StepHooks.Add(component);

        if (component.Hooks.Starts && !component.WasStarted)
            WaitingStart.Add(component);

        // The lists are filled before this hook, so a component that disables itself in it is
        // already listed when Deactivate marks the removal.
        try
        {
            component.WhenEnabled();
        }
        catch (Exception e)
        {
            Log.Error(e, Describe(component, "enabled"));
        }
    }

    static void Deactivate(Component component)
    {
        // Before its next run, each list drops all components that are no longer live.
        FrameHooks.MarkRemoval();
        AfterHooks.MarkRemoval();
        StepHooks.MarkRemoval();
        try
        {
            component.WhenDisabled();
        }
        catch (Exception e)
        {
            Log.Error(e, Describe(component, "disabled"));
        }
    }

    static void RunStarts()
    {
        // Starting a component may enable others. They start in the same pass.
        for (var i = 0; i < WaitingStart.Count; i++)
        {
            var component = WaitingStart[i];
            // A component enabled twice before its start is listed twice; WasStarted skips the
            // second entry. One that is disabled by now loses its entry, and Activate adds it
            // again later.
            if (!component.IsLive || component.WasStarted)
                continue;

            component.WasStarted = true;
            try
            {
                component.WhenStarted();
            }
            catch (Exception e)
            {
                Log.Error(e, Describe(component, "start"));
            }
        }

        WaitingStart.Clear();
    }

    static void Run(List<Component> components, HookKinds kind)
    {
        var next = 0;
        while (next < components.Count)
        {
            // One try block around many calls is faster. After an exception, the loop continues with the next
            // component.
            try
            {
                // Choosing the kind outside the inner loops avoids a test per component.
                switch (kind)
                {
                    case HookKinds.Frame:
                        while (next < components.Count)
                        {
                            // The index moves on before the hook runs. If the third component
                            // throws, next is already 3: the catch block logs index 2 and the loop
                            // resumes at index 3.
                            var component = components[next++];
                            if (component.IsLive)
                                component.EveryFrame();
                        }

                        break;
                    case HookKinds.After:
                        while (next < components.Count)
                        {
                            var component = components[next++];
                            if (component.IsLive)
                                component.AfterFrame();
                        }

                        break;
                    default:
                        while (next < components.Count)
                        {
                            var component = components[next++];
                            if (component.IsLive)
                                component.EveryStep();
                        }

                        break;
                }
            }
            catch (Exception e)
            {
                Log.Error(e, Describe(components[next - 1], kind.ToString().ToLowerInvariant() + " hook"));
            }
        }
    }

    internal static void MarkDestroyed(SceneObject target)
    {
        if (!MarkedObjects.Contains(target))
            MarkedObjects.Add(target);
    }

    internal static void MarkDestroyed(Component target) => MarkedComponents.Add(target);

    internal static void DestroyMarked()
    {
        // Count is read again each time, so components marked during this loop are destroyed too.
        // Those marked while objects are destroyed below stay listed for the next call.
        for (var i = 0; i < MarkedComponents.Count; i++)
            MarkedComponents[i].Owner.DestroyNow(MarkedComponents[i]);

        MarkedComponents.Clear();

        for (var i = 0; i < MarkedObjects.Count; i++)
            MarkedObjects[i].DestroyNow();

        MarkedObjects.Clear();
    }

    internal static void Guard(Action action, string where)
    {
        try
        {
            action();
        }
        catch (Exception e)
        {
            Log.Error(e, where);
        }
    }

    static string Describe(Component component, string hook) =>
        $"{component.GetType().Name} on {component.Owner.Name}, {hook}";

    /// <summary>
    /// Drops pending starts and destructions without running them. Prepare follows at once, so the
    /// hook lists release components that are no longer live without waiting for a frame.
    /// </summary>
    internal static void Reset()
    {
        WaitingStart.Clear();
        MarkedObjects.Clear();
        MarkedComponents.Clear();
        stepTime = 0;
        FrameHooks.MarkRemoval();
        AfterHooks.MarkRemoval();
        StepHooks.MarkRemoval();
        FrameHooks.Prepare();
        AfterHooks.Prepare();
        StepHooks.Prepare();
    }
}
