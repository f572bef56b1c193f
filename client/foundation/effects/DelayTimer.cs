namespace Ironveil.Client;

/// <summary>Hides all objects below it when it is shown, and shows them after a delay.</summary>
[Unused]
public sealed class DelayTimer : Component
{
    /// <summary>In seconds.</summary>
    public float delayTime;

    /// <summary>
    /// The objects to show after the delay. If the timer is hidden before that, the list keeps them for the next time,
    /// because <see cref="Collect"/> only finds visible objects.
    /// </summary>
    readonly List<SceneObject> tr = [];

    /// <summary>The time since the timer was shown, in seconds.</summary>
    float tt;

    /// <summary>Whether the objects were shown again.</summary>
    bool excuted;

    protected override void WhenEnabled()
    {
        tt = 0;
        excuted = false;
        Collect(Transform);
        foreach (var below in tr)
            below.OrNull()?.SetActive(false);
    }

    protected override void EveryFrame()
    {
        tt += Clock.Delta;
        if (excuted || tt < delayTime)
            return;

        foreach (var below in tr)
            below.OrNull()?.SetActive(true);

        tr.Clear();
        excuted = true;
    }

    void Collect(Transform parent)
    {
        foreach (var child in parent.Children.Where(c => c.Owner.Active))
        {
            tr.Add(child.Owner);
            Collect(child);
        }
    }
}
