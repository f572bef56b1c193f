using System.Numerics;
using System.Reflection;

namespace Ironveil.Engine;

/// <summary>
/// Animates the objects below its own object with the states of a controller. The game sets parameters and reads
/// which states play. Setting a parameter that the controller doesn't have does nothing. Works the same with and
/// without a window.
/// </summary>
public sealed class Animator : Component
{
    [Stored] AnimatorController? controller;

    readonly Dictionary<string, float> values = [];

    /// <summary>The parameters set by <see cref="SetTrigger"/>, which are reset when a layer reacts to them.</summary>
    readonly HashSet<string> triggers = [];
    LayerPlayback[] layers = [];
    Vector3[] pose = [];
    AnimationRig? rig;

    /// <summary>Multiplies the speed of all its animations.</summary>
    public float Speed = 1;

    /// <summary>Setting another controller starts that one in its first states. Parameters keep their values.</summary>
    public AnimatorController? Controller
    {
        get => controller;
        set
        {
            if (controller == value)
                return;

            controller = value;
            layers = [];
            rig = null;
        }
    }

    public int LayerCount => controller?.Layers.Count ?? 0;

    /// <summary>The trigger stays set until the controller has reacted to it.</summary>
    public void SetTrigger(string name)
    {
        triggers.Add(name);
        values[name] = 1;
    }

    public void SetInt(string name, int value) => values[name] = value;

    public void SetFloat(string name, float value) => values[name] = value;

    public void SetBool(string name, bool value) => values[name] = value ? 1 : 0;

    public int GetInt(string name) => (int)GetFloat(name);

    public float GetFloat(string name) => values.GetValueOrDefault(name);

    internal float GetFloat(string name, float fallback) => values.GetValueOrDefault(name, fallback);

    public bool GetBool(string name) => GetFloat(name) != 0;

    /// <summary>The state that is playing. During a transition it is the one being left.</summary>
    public StateInfo Current(int layer = 0) => Layer(layer) is { } run ? run.Current : default;

    /// <summary>The state being entered; the default value outside a transition.</summary>
    public StateInfo Next(int layer = 0) => Layer(layer) is { } run ? run.Next : default;

    public bool IsInTransition(int layer = 0) => Next(layer).Name is not null;

    /// <summary>Plays a state at once, starting at a time between 0 and 1.</summary>
    public void Play(string state, int layer = 0, float time = 0)
    {
        if (Layer(layer) is { } run && run.Layer.FindState(state) is { } target)
            run.PlayAtOnce(target, time);
    }

    /// <summary>How long a state takes at its present speed, in seconds; 0 if the layer doesn't have it.</summary>
    public float DurationOf(string state, int layer = 0) =>
        Layer(layer) is { } run && run.Layer.FindState(state) is { } found ? run.DurationOf(found) / Speed : 0;

    /// <summary>Length in seconds of the first clip with that name, or 0 if there is no such clip.</summary>
    public float ClipLength(string clip) => controller?.ClipLength(clip) ?? 0;

    LayerPlayback? Layer(int index)
    {
        Prepare();
        return index >= 0 && index < layers.Length ? layers[index] : null;
    }

    void Prepare()
    {
        if (controller is null || layers.Length == controller.Layers.Count)
            return;

        layers = controller.Layers.Select(l => new LayerPlayback(this, l)).ToArray();
        pose = new Vector3[controller.Channels.Count];
    }

    protected internal override void WhenEnabled()
    {
        Animators.Add(this);
        rig?.Restart();
        foreach (var layer in layers)
            layer.Restart();
    }

    protected internal override void WhenDisabled() => Animators.Remove(this);

    internal void EvaluateGuarded(float delta)
    {
        try
        {
            Evaluate(delta);
        }
        catch (Exception e)
        {
            Log.Error(e, $"animation of {Name}");
        }
    }

    /// <summary>Advances the states by one frame and poses the objects.</summary>
    void Evaluate(float delta)
    {
        Prepare();
        if (controller is null)
            return;

        var running = layers;
        rig ??= AnimationRig.For(controller, this);
        rig.Update(delta);
        foreach (var layer in layers)
            layer.ChooseTransition();

        foreach (var layer in layers)
            layer.EnterRequestedState();

        // Several layers may request their states with the same trigger, so it is only reset after all have seen it.
        // The triggers of transitions are reset by ChooseTransition.
        foreach (var layer in layers)
            ConsumeTrigger(layer.Layer.Trigger);

        foreach (var layer in layers)
            layer.Advance(delta * Speed);

        // A method called by a state may have set another controller.
        if (running != layers)
            return;

        pose.AsSpan().Clear();
        foreach (var layer in layers)
            layer.AddTo(pose);

        rig.Apply(pose);
    }

    /// <summary>Resets a trigger that the controller has reacted to.</summary>
    internal void ConsumeTrigger(string? trigger)
    {
        if (trigger is not null && triggers.Contains(trigger))
            values[trigger] = 0;
    }

    /// <summary>Calls a method without parameters on the first component of the object that has it.</summary>
    internal void Call(string name)
    {
        foreach (var component in Owner.Components)
        {
            // Private methods are only found in the class that declares them, so search the base classes too.
            for (var type = component.GetType(); type != typeof(Component) && type is not null; type = type.BaseType)
            {
                const BindingFlags declaredMembers = BindingFlags.Instance | BindingFlags.Public
                    | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
                if (type.GetMethod(name, declaredMembers, []) is not { } method)
                    continue;

                World.Guard(() => method.Invoke(component, BindingFlags.DoNotWrapExceptions, null, null, null),
                    $"{name} from the animation of {Name}");
                return;
            }
        }

        Log.Error($"{Name}: its animation calls {name}, but no component has this method");
    }
}
