/*
 * Keeps one layer's playing state and clock, and blends its clips into a pose that the layers
 * share. Advance moves the clock and the fade, and AddTo turns them into channel values, so it
 * shows the time that Advance left. ChooseTransition and EnterRequestedState switch states through
 * Enter, which fades from the last values that AddTo stored. Parameters of the animator decide
 * transitions, clip sets, speeds and blend weights.
 */
using System.Numerics;

namespace Ironveil.Engine;

/// <summary>The playback of one layer by an animator.</summary>
sealed class LayerRun
{
    const int MaxClips = 8;

    readonly Animator animator;
    /// <summary>
    /// In the order of Layer.Channels, not indexed by channel number as a pose is.
    /// </summary>
    readonly Vector3[] output;
    readonly Vector3[] before;
    AnimationState playing;
    /// <summary>
    /// Null outside a fade, and also while a state fades into its own restart.
    /// </summary>
    AnimationState? leaving;
    /// <summary>
    /// A fraction of the state's length that runs on past 1: in a repeating state, 2.25 is a
    /// quarter into the third pass.
    /// </summary>
    float time;
    float leavingTime;
    float fade;
    float fadeLength;
    /// <summary>
    /// Chosen when a state begins and kept until the next one begins, so the clips don't change
    /// midway.
    /// </summary>
    int set;
    bool hasJustBegun;

    public LayerRun(Animator animator, AnimationLayer layer)
    {
        this.animator = animator;
        Layer = layer;
        output = new Vector3[layer.Channels.Length];
        before = new Vector3[layer.Channels.Length];
        playing = layer.States[0];
        Restart();
    }

    public AnimationLayer Layer { get; }

    public StateInfo Current => leaving is null ? Info(playing, time) : Info(leaving, leavingTime);

    public StateInfo Next => leaving is null ? default : Info(playing, time);

    int CurrentSet => Layer.SetFrom is { } name ? Layer.SetFor(animator.GetFloat(name)) : 0;

    StateInfo Info(AnimationState state, float at) => new(state.Name, at, LengthOf(state));

    /// <summary>Starts again in the first state.</summary>
    public void Restart() => Jump(Layer.States[0], 0);

    /// <summary>Plays a state at once, without a transition.</summary>
    public void Jump(AnimationState state, float at)
    {
        Begin(state, at);
        leaving = null;
        fade = 0;
    }

    /// <summary>
    /// Fades from the last output, which during a fade is itself a blend, so an interrupted fade
    /// doesn't jump. The old state and its time must be saved before Begin overwrites them.
    /// </summary>
    public void Enter(AnimationState state)
    {
        // A state that starts again doesn't fade out of itself.
        (leaving, leavingTime) = state == playing || state.Fade == 0 ? (null, 0) : (playing, time);
        output.CopyTo(before, 0);
        fade = fadeLength = state.Fade;
        Begin(state, 0);
    }

    void Begin(AnimationState state, float at)
    {
        playing = state;
        time = at;
        hasJustBegun = true;
        set = CurrentSet;
    }

    /// <summary>Takes the first transition whose conditions hold, or the one at the end of the state.</summary>
    public void ChooseTransition()
    {
        if (TryTransition(Layer.Transitions) || TryTransition(playing.Transitions))
            return;

        // A changed clip set restarts only repeating states; others finish with the clips they
        // began with.
        if (playing.Then is { } then && time >= 1 && !playing.Clips[set][0].Holds)
            Enter(then);
        else if (set != CurrentSet && playing.Repeats)
            Enter(playing);
    }

    bool TryTransition(List<(AnimationState To, AnimationCondition[] When)> transitions)
    {
        foreach (var (to, when) in transitions)
        {
            // Skipping the playing state keeps a lasting condition from restarting it in each
            // frame.
            if (to == playing || !Holds(when))
                continue;

            Enter(to);
            foreach (var condition in when)
                animator.Use(condition.Parameter);

            return true;
        }

        return false;
    }

    /// <summary>
    /// An empty list holds, so a transition without conditions is taken at once.
    /// </summary>
    bool Holds(AnimationCondition[] conditions)
    {
        foreach (var condition in conditions)
        {
            if (!condition.Holds(animator.GetFloat(condition.Parameter)))
                return false;
        }

        return true;
    }

    /// <summary>Enters the state with the requested number. Does nothing if the layer has no such state.</summary>
    public void EnterRequestedState()
    {
        if (Layer.Trigger is null || !animator.GetBool(Layer.Trigger))
            return;

        var number = animator.GetInt(Layer.NumberFrom!);
        foreach (var state in Layer.States)
        {
            if (state.Number != number)
                continue;

            Enter(state);
            return;
        }
    }

    public void Advance(float delta)
    {
        var speed = playing.Speed is { } name ? animator.GetFloat(name, 1) : 1;
        // Lies just before the start, so that a call at time 0 counts as passed in the first step.
        var previousTime = hasJustBegun ? time - 1e-6f : time;
        hasJustBegun = false;
        time += delta * speed / LengthOf(playing);
        // Only Current reports this time; the fade itself blends from a stored pose.
        if (leaving is not null)
            leavingTime += delta / LengthOf(leaving);

        fade = MathF.Max(0, fade - delta);
        if (fade == 0)
            leaving = null;

        var state = playing;
        // With a call at 0.2, a repeating state that goes from 1.1 to 1.3 lifts the floor from 0
        // to 1, so the call is due.
        foreach (var (at, method) in state.Calls)
        {
            // In a repeating state, once per repetition.
            var isDue = state.Repeats
                ? MathF.Floor(time - at) > MathF.Floor(previousTime - at)
                : previousTime < at && time >= at;
            if (isDue)
                animator.Call(method);

            // The called method may have changed the state.
            if (playing != state)
                return;
        }
    }

    Vector2 MixOf(AnimationState state) => new(
        state.MixedBy.Length > 0 ? animator.GetFloat(state.MixedBy[0]) : 0,
        state.MixedBy.Length > 1 ? animator.GetFloat(state.MixedBy[1]) : 0);

    /// <summary>
    /// Weights of 0.25 and 0.75 on clips of 1 and 2 seconds give 1.75 seconds.
    /// </summary>
    float LengthOf(AnimationState state)
    {
        var clips = state.Clips[set];
        if (clips.Length == 1)
            return clips[0].Length;

        Span<float> weights = stackalloc float[MaxClips];
        state.Mix(MixOf(state), weights);
        var length = 0f;
        for (var i = 0; i < clips.Length; i++)
            length += clips[i].Length * weights[i];

        return length;
    }

    /// <summary>Applies this layer on top of the pose of the earlier ones.</summary>
    public void AddTo(Span<Vector3> pose)
    {
        Span<Vector3> result = stackalloc Vector3[pose.Length];
        Span<float> weights = stackalloc float[MaxClips];
        result.Clear();
        weights[0] = 1;
        var clips = playing.Clips[set];
        if (clips.Length > 1)
            playing.Mix(MixOf(playing), weights);

        var at = playing.Repeats ? time - MathF.Floor(time) : Math.Clamp(time, 0, 1);
        for (var i = 0; i < clips.Length; i++)
        {
            if (weights[i] <= 0)
                continue;

            clips[i].AddTo(result, at, weights[i]);
            // Channels that the clip doesn't move take the earlier layers' value at its weight;
            // otherwise the blend would pull them towards zero.
            foreach (var channel in Layer.Channels)
            {
                if (!clips[i].Moves(channel))
                    result[channel] += pose[channel] * weights[i];
            }
        }

        // Without a fade the division is skipped, since fadeLength may be 0.
        var blend = fade > 0 ? 1 - fade / fadeLength : 1;
        // Eases both ends: with 0.05 of 0.2 seconds left, 0.75 becomes about 0.84.
        blend = blend * blend * (3 - 2 * blend);
        for (var i = 0; i < Layer.Channels.Length; i++)
        {
            ref var value = ref result[Layer.Channels[i]];
            if (blend < 1)
                value = Vector3.Lerp(before[i], value, blend);

            output[i] = value;
            pose[Layer.Channels[i]] = value;
        }
    }
}
