namespace Ironveil.Engine;

/// <summary>
/// A layer of an animation: a set of states, one of which plays at a time. For the channels that its clips move, a
/// later layer overrides the earlier ones.
/// </summary>
sealed class AnimationLayer
{
    public readonly List<AnimationState> States = [];

    /// <summary>Transitions that are possible from every state.</summary>
    public readonly List<(AnimationState To, AnimationCondition[] When)> Transitions = [];

    /// <summary>The trigger that enters the state with the requested number.</summary>
    public string? Trigger;

    /// <summary>The parameter that contains this number.</summary>
    public string? NumberParameter;

    /// <summary>The parameter that selects the clip set, such as the kind of weapon held.</summary>
    public string? SetParameter;

    /// <summary>The clip sets: the parameter values that select each, and the files with its clips.</summary>
    public readonly List<(float[] Values, string[] Files)> Sets = [];

    /// <summary>The channels that its clips move.</summary>
    public int[] Channels = [];

    public AnimationState? FindState(string name) => States.Find(s => s.Name == name);

    /// <summary>
    /// The clip set for a value of that parameter. The first one is for all values that no other set names.
    /// </summary>
    public int SetIndexFor(float value)
    {
        for (var i = 1; i < Sets.Count; i++)
        {
            if (Array.IndexOf(Sets[i].Values, value) >= 0)
                return i;
        }

        return 0;
    }
}
