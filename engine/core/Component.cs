using System.Collections;

namespace Ironveil.Engine;

/// <summary>
/// A piece of behaviour on a scene object. The engine calls the hooks below; which ones a class overrides is found
/// out once per class, so an unused hook costs nothing. Constructors must not touch the engine: use
/// <see cref="WhenCreated"/>.
/// </summary>
public abstract class Component : EngineObject
{
    [Stored] bool enabled = true;

    internal HookSet Hooks = null!;
    internal long Sequence;
    internal Kinds Listed;
    internal bool WasCreated;
    internal bool WasStarted;

    /// <summary>Shown, enabled and created: gets its hooks.</summary>
    internal bool IsLive;

    public SceneObject Owner { get; internal set; } = null!;

    public Transform Transform => Owner.Transform;

    public string Name => Owner.Name;

    /// <summary>Components with a lower order get each hook of a frame earlier; equal ones in order of creation.</summary>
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
            Switched();
        }
    }

    /// <summary>Enabled on an object that is shown.</summary>
    public bool IsActive => enabled && !IsDestroyed && Owner.Shown;

    /// <summary>It was added, or switched on or off by its own flag.</summary>
    internal virtual void Switched()
    {
    }

    public T? Get<T>() where T : class => Owner.Get<T>();

    public T Add<T>() where T : Component, new() => Owner.Add<T>();

    /// <summary>
    /// Starts a routine on the own object; it runs to its first wait at once. It may yield null (next frame), a
    /// <see cref="Wait"/>, another routine, or an enumerator to run inside it. It ends with the object or when the
    /// object is hidden. On a hidden object nothing starts.
    /// </summary>
    public Routine StartRoutine(IEnumerator steps) => Routines.Start(this, steps);

    public void StopRoutine(Routine? routine) => routine?.Stop();

    public void StopAllRoutines() => Routines.StopAll(this);

    /// <summary>
    /// Once, on a template that was just read, and never on its copies: the place to fill stored fields that follow from
    /// the template's own objects.
    /// </summary>
    protected internal virtual void WhenTemplateRead()
    {
    }

    /// <summary>Once, when the object first becomes shown, inside the call that makes or shows it.</summary>
    protected internal virtual void WhenCreated()
    {
    }

    /// <summary>At every activation, also through a parent.</summary>
    protected internal virtual void WhenEnabled()
    {
    }

    /// <summary>Once, before the component's first frame.</summary>
    protected internal virtual void WhenStarted()
    {
    }

    protected internal virtual void EveryFrame()
    {
    }

    /// <summary>After all frame hooks, routines and animators of the frame.</summary>
    protected internal virtual void AfterFrame()
    {
    }

    /// <summary>Every <see cref="Clock.StepDelta"/> seconds, before the bodies move.</summary>
    protected internal virtual void EveryStep()
    {
    }

    protected internal virtual void WhenDisabled()
    {
    }

    protected internal virtual void WhenDestroyed()
    {
    }

    /// <summary>Another collider came into a trigger of this object, or a trigger onto this object.</summary>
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
