using System.Collections;

namespace Ironveil.Engine;

/// <summary>
/// A behaviour attached to a scene object. The engine calls the hooks below. It checks once per class which of them
/// are overridden, so an unused hook costs nothing. Constructors must not touch the engine: use <see
/// cref="WhenCreated"/>.
/// </summary>
public abstract class Component : EngineObject
{
    [Stored] bool enabled = true;

    internal HookSet Hooks = null!;

    /// <summary>The position in the order of creation.</summary>
    internal long Sequence;

    /// <summary>The hooks for which the component is in the list of components to call.</summary>
    internal HookKinds ListedIn;
    internal bool WasCreated;
    internal bool WasStarted;

    /// <summary>Whether the component is created, enabled and on a shown object, and so gets its hooks.</summary>
    internal bool IsLive;

    public SceneObject Owner { get; internal set; } = null!;

    public Transform Transform => Owner.Transform;

    public string Name => Owner.Name;

    /// <summary>
    /// Components with a lower order get each hook of a frame earlier. Equal ones run in order of creation. <see
    /// cref="WhenStarted"/> ignores this and runs in the order in which components were enabled.
    /// </summary>
    protected internal virtual int Order => 0;

    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value)
                return;

            enabled = value;
            if (Owner is null)
                return;

            World.Refresh(this);
            EnabledChanged();
        }
    }

    /// <summary>Whether the component is enabled and its object is shown.</summary>
    public bool IsActive => enabled && !IsDestroyed && Owner.IsShown;

    /// <summary>Called after the component was added, enabled or disabled.</summary>
    internal virtual void EnabledChanged()
    {
    }

    public T? Get<T>() where T : class => Owner.Get<T>();

    public T Add<T>() where T : Component, new() => Owner.Add<T>();

    /// <summary>
    /// Starts a routine on this component's object and runs it up to its first wait. A routine may yield null (next
    /// frame), a <see cref="Wait"/>, another routine, or an enumerator to run inside it. It ends when the object is
    /// hidden or destroyed. On a hidden object nothing starts.
    /// </summary>
    public Routine StartRoutine(IEnumerator steps) => Routines.Start(this, steps);

    public void StopRoutine(Routine? routine) => routine?.Stop();

    public void StopAllRoutines() => Routines.StopAll(this);

    /// <summary>
    /// Called once on a template after it was read, never on its copies. Use it to fill stored fields that depend on
    /// the template's other objects.
    /// </summary>
    protected internal virtual void WhenTemplateRead()
    {
    }

    /// <summary>
    /// Called once, when the object is shown for the first time, inside the call that creates or shows it.
    /// </summary>
    protected internal virtual void WhenCreated()
    {
    }

    /// <summary>Called each time the component becomes active, also because a parent object was shown.</summary>
    protected internal virtual void WhenEnabled()
    {
    }

    /// <summary>Called once, before the component's first frame.</summary>
    protected internal virtual void WhenStarted()
    {
    }

    protected internal virtual void EveryFrame()
    {
    }

    /// <summary>Called after all frame hooks, routines and animators of the frame.</summary>
    protected internal virtual void AfterFrame()
    {
    }

    /// <summary>Called every <see cref="Clock.StepDelta"/> seconds, before the physics moves bodies.</summary>
    protected internal virtual void EveryStep()
    {
    }

    protected internal virtual void WhenDisabled()
    {
    }

    protected internal virtual void WhenDestroyed()
    {
    }

    /// <summary>
    /// Called when another collider enters a trigger of this object, or this object enters another trigger.
    /// </summary>
    protected internal virtual void WhenTriggerEntered(Collider other)
    {
    }

    protected internal virtual void WhileTriggered(Collider other)
    {
    }

    protected internal virtual void WhenTriggerLeft(Collider other)
    {
    }

    protected internal virtual void WhenTouched(Contact contact)
    {
    }

    protected internal virtual void WhileTouched(Contact contact)
    {
    }

    protected internal virtual void WhenTouchEnded(Contact contact)
    {
    }
}
