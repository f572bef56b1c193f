namespace Ironveil.Engine;

/// <summary>States of which one plays at a time. A later layer holds over the earlier ones for what its clips move.</summary>
sealed class AnimationLayer
{
    public readonly List<AnimationState> States = [];

    /// <summary>Ways out of every state.</summary>
    public readonly List<(AnimationState To, AnimationCondition[] When)> Ways = [];

    /// <summary>Trigger that enters the state whose number the other parameter holds.</summary>
    public string? Trigger;
    public string? NumberFrom;

    /// <summary>Parameter that chooses among the clip sets, such as the hold of a weapon.</summary>
    public string? SetFrom;

    /// <summary>For each set the values that choose it, and the files in which its clips are looked for.</summary>
    public readonly List<(float[] Values, string[] Files)> Sets = [];

    /// <summary>Channels that its clips move.</summary>
    public int[] Channels = [];

    public AnimationState? Named(string name) => States.Find(s => s.Name == name);

    public int SetFor(float value)
    {
        for (var i = 1; i < Sets.Count; i++)
        {
            if (Array.IndexOf(Sets[i].Values, value) >= 0)
                return i;
        }

        return 0;
    }
}
