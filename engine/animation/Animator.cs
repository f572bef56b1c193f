using System.Numerics;
using System.Reflection;

namespace Ironveil.Engine;

/// <summary>
/// Moves the objects below its own one through the states of a controller. The game sets parameters and asks which
/// states play; setting a parameter that the controller lacks does nothing. Runs alike with and without a window.
/// </summary>
public sealed class Animator : Component
{
    [Stored] AnimatorController? controller;

    readonly Dictionary<string, float> values = [];
    readonly HashSet<string> triggers = [];
    LayerRun[] layers = [];
    Vector3[] pose = [];
    AnimationRig? rig;
    GroundSense? ground;

    /// <summary>Multiplies the speed of everything it plays.</summary>
    public float Speed = 1;

    /// <summary>Giving it another controller starts that one from its first states; parameters keep their values.</summary>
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

    /// <summary>Stays set until the controller has answered to it.</summary>
    public void SetTrigger(string name)
    {
        triggers.Add(name);
        values[name] = 1;
    }

    public void ResetTrigger(string name) => values[name] = 0;

    public void SetInt(string name, int value) => values[name] = value;

    public void SetFloat(string name, float value) => values[name] = value;

    public void SetBool(string name, bool value) => values[name] = value ? 1 : 0;

    public int GetInt(string name) => (int)GetFloat(name);

    public float GetFloat(string name) => values.GetValueOrDefault(name);

    internal float GetFloat(string name, float otherwise) => values.GetValueOrDefault(name, otherwise);

    public bool GetBool(string name) => GetFloat(name) != 0;

    /// <summary>The state that plays; during a transition still the one that is left.</summary>
    public StateInfo Current(int layer = 0) => Layer(layer) is { } run ? run.Current : default;

    /// <summary>The state that is being entered; no state outside a transition.</summary>
    public StateInfo Next(int layer = 0) => Layer(layer) is { } run ? run.Next : default;

    public bool IsInTransition(int layer = 0) => Next(layer).Name is not null;

    /// <summary>Plays a state at once from a time between 0 and 1.</summary>
    public void Play(string state, int layer = 0, float time = 0)
    {
        if (Layer(layer) is { } run && run.Layer.Named(state) is { } wanted)
            run.Jump(wanted, time);
    }

    /// <summary>Seconds that the first clip of that name takes; 0 when there is none.</summary>
    public float ClipLength(string clip) => controller?.ClipLength(clip) ?? 0;

    LayerRun? Layer(int index)
    {
        Prepare();
        return index >= 0 && index < layers.Length ? layers[index] : null;
    }

    void Prepare()
    {
        if (controller is null || layers.Length == controller.Layers.Count)
            return;

        layers = controller.Layers.Select(l => new LayerRun(this, l)).ToArray();
        pose = new Vector3[controller.Channels.Count];
        ground = controller.Ground == 0 ? null : new GroundSense(this, controller.Ground);
    }

    protected internal override void WhenEnabled()
    {
        Animators.Add(this);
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

    /// <summary>Moves the states on by a frame and the objects to where they are then.</summary>
    void Evaluate(float delta)
    {
        Prepare();
        if (controller is null)
            return;

        var running = layers;
        ground?.Feel(delta);
        foreach (var layer in layers)
            layer.Choose();

        foreach (var layer in layers)
            layer.AnswerTrigger();

        foreach (var layer in layers)
            Use(layer.Layer.Trigger);

        foreach (var layer in layers)
            layer.Advance(delta * Speed);

        // What they called may have given it another controller.
        if (running != layers)
            return;

        rig ??= AnimationRig.For(controller, Transform);
        pose.AsSpan().Clear();
        foreach (var layer in layers)
            layer.AddTo(pose);

        rig.Apply(pose);
    }

    /// <summary>A trigger that was answered is no longer set.</summary>
    internal void Use(string? trigger)
    {
        if (trigger is not null && triggers.Contains(trigger))
            values[trigger] = 0;
    }

    internal void Call(string name)
    {
        foreach (var component in Owner.Components)
        {
            for (var type = component.GetType(); type != typeof(Component) && type is not null; type = type.BaseType)
            {
                const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
                if (type.GetMethod(name, own, []) is not { } method)
                    continue;

                World.Guard(() => method.Invoke(component, BindingFlags.DoNotWrapExceptions, null, null, null), $"{name} from the animation of {Name}");
                return;
            }
        }

        Log.Error($"{Name}: no component has the method {name} that its animation calls");
    }
}
