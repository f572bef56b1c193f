using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// The playback of one layer by an animator. In each frame, the animator calls <see cref="ChooseTransition"/>,
/// <see cref="EnterRequestedState"/>, <see cref="Advance"/> and <see cref="AddTo"/>, each for all layers.
/// </summary>
sealed class LayerPlayback
{
    /// <summary>The maximum number of clips that a state can blend.</summary>
    const int MaxClips = 8;

    readonly Animator animator;

    /// <summary>The latest pose of this layer's channels.</summary>
    readonly Vector3[] output;

    /// <summary>The pose from which the current transition started.</summary>
    readonly Vector3[] fadeStart;
    AnimationState current;

    /// <summary>The state before the current one, during a transition.</summary>
    AnimationState? previous;

    /// <summary>The time in the current state, as a fraction of its length. It goes on counting after 1.</summary>
    float time;

    /// <summary>The same for the previous state.</summary>
    float previousTime;

    /// <summary>The remaining seconds of the transition.</summary>
    float fade;

    /// <summary>The duration of the transition in seconds.</summary>
    float fadeLength;

    /// <summary>The index of the clips that the current state plays.</summary>
    int clipSet;

    /// <summary>Whether the current state has not advanced yet.</summary>
    bool isNew;

    public LayerPlayback(Animator animator, AnimationLayer layer)
    {
        this.animator = animator;
        Layer = layer;
        output = new Vector3[layer.Channels.Length];
        fadeStart = new Vector3[layer.Channels.Length];
        current = layer.States[0];
        Restart();
    }

    public AnimationLayer Layer { get; }

    /// <summary>During a transition, the state that it leaves.</summary>
    public StateInfo Current => previous is null ? Info(current, time) : Info(previous, previousTime);

    /// <summary>During a transition, the state that it enters.</summary>
    public StateInfo Next => previous is null ? default : Info(current, time);

    int CurrentSet => Layer.SetParameter is { } name ? Layer.SetIndexFor(animator.GetFloat(name)) : 0;

    StateInfo Info(AnimationState state, float stateTime) => new(state.Name, stateTime, LengthOf(state));

    /// <summary>How long a state takes at its present speed, in seconds.</summary>
    public float DurationOf(AnimationState state) => LengthOf(state, CurrentSet) / SpeedOf(state);

    /// <summary>Starts again in the first state.</summary>
    public void Restart() => PlayAtOnce(Layer.States[0], 0);

    /// <summary>Plays a state at once, without a transition.</summary>
    public void PlayAtOnce(AnimationState state, float startTime)
    {
        Begin(state, startTime);
        previous = null;
        fade = 0;
    }

    /// <summary>Starts a state with a transition from the current pose.</summary>
    public void Enter(AnimationState state)
    {
        // When a state starts again, the poses are blended too, but the game sees no transition.
        var isTransition = state != current && state.FadeTime > 0;
        previous = isTransition ? current : null;
        previousTime = isTransition ? time : 0;
        output.CopyTo(fadeStart, 0);
        fadeLength = state.FadeTime;
        fade = fadeLength;
        Begin(state, 0);
    }

    void Begin(AnimationState state, float startTime)
    {
        current = state;
        time = startTime;
        isNew = true;
        clipSet = CurrentSet;
    }

    /// <summary>Takes the first transition whose conditions hold, or the one at the end of the state.</summary>
    public void ChooseTransition()
    {
        if (TryTransition(Layer.Transitions) || TryTransition(current.Transitions))
            return;

        var hasEnded = time >= 1 && !current.Clips[clipSet][0].Holds;
        // The game has selected other clips, such as those for another weapon. Actions are finished with the old ones.
        var hasNewClips = current.Repeats && clipSet != CurrentSet;
        if (hasEnded && current.NextState is { } next)
            Enter(next);
        else if (hasNewClips)
            Enter(current);
    }

    bool TryTransition(List<(AnimationState To, AnimationCondition[] When)> transitions)
    {
        foreach (var (to, when) in transitions)
        {
            if (to == current || !AreMet(when))
                continue;

            Enter(to);
            foreach (var condition in when)
                animator.ConsumeTrigger(condition.Parameter);

            return true;
        }

        return false;
    }

    bool AreMet(AnimationCondition[] conditions)
    {
        foreach (var condition in conditions)
        {
            if (!condition.IsMet(animator.GetFloat(condition.Parameter)))
                return false;
        }

        return true;
    }

    /// <summary>
    /// If the layer's trigger is set, enters the state with the requested number. Does nothing if the layer has no such
    /// state. Other layers may have the same trigger, so the animator resets it afterwards.
    /// </summary>
    public void EnterRequestedState()
    {
        if (Layer.Trigger is null || !animator.GetBool(Layer.Trigger))
            return;

        var number = animator.GetInt(Layer.NumberParameter!);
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
        // In a new state, calls at time 0 are due too.
        var timeBefore = isNew ? time - 1e-6f : time;
        isNew = false;
        time += delta * SpeedOf(current) / LengthOf(current);
        if (previous is not null)
            previousTime += delta / LengthOf(previous);

        fade = MathF.Max(0, fade - delta);
        if (fade == 0)
            previous = null;

        var state = current;
        foreach (var (callTime, method) in state.Calls)
        {
            // In a repeating state, once per repetition.
            var isDue = state.Repeats
                ? MathF.Floor(time - callTime) > MathF.Floor(timeBefore - callTime)
                : timeBefore < callTime && time >= callTime;
            if (isDue)
                animator.Call(method);

            // The called method may have changed the state.
            if (current != state)
                return;
        }
    }

    Vector2 BlendValuesOf(AnimationState state) => new(
        state.BlendParameters.Length > 0 ? animator.GetFloat(state.BlendParameters[0]) : 0,
        state.BlendParameters.Length > 1 ? animator.GetFloat(state.BlendParameters[1]) : 0);

    float SpeedOf(AnimationState state) => state.Speed is { } name ? animator.GetFloat(name, 1) : 1;

    float LengthOf(AnimationState state) => LengthOf(state, clipSet);

    float LengthOf(AnimationState state, int set)
    {
        var clips = state.Clips[set];
        if (clips.Length == 1)
            return clips[0].Length;

        Span<float> weights = stackalloc float[MaxClips];
        state.GetWeights(BlendValuesOf(state), weights);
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
        var clips = current.Clips[clipSet];
        if (clips.Length > 1)
            current.GetWeights(BlendValuesOf(current), weights);

        var clipTime = current.Repeats ? time - MathF.Floor(time) : Math.Clamp(time, 0, 1);
        for (var i = 0; i < clips.Length; i++)
        {
            if (weights[i] <= 0)
                continue;

            clips[i].AddTo(result, clipTime, weights[i]);
            // Channels that this clip doesn't move keep the values of the earlier layers.
            foreach (var channel in Layer.Channels)
            {
                if (!clips[i].Animates(channel))
                    result[channel] += pose[channel] * weights[i];
            }
        }

        var blend = fade > 0 ? 1 - fade / fadeLength : 1;
        // Start and end the transition gently.
        blend = blend * blend * (3 - 2 * blend);
        for (var i = 0; i < Layer.Channels.Length; i++)
        {
            ref var value = ref result[Layer.Channels[i]];
            if (blend < 1)
                value = Vector3.Lerp(fadeStart[i], value, blend);

            output[i] = value;
            pose[Layer.Channels[i]] = value;
        }
    }
}
