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
    readonly List<SceneObject> hidden = [];
    float elapsed;
    bool isDone;

    protected override void WhenEnabled()
    {
        elapsed = 0;
        isDone = false;
        Collect(Transform);
        foreach (var below in hidden)
            below.OrNull()?.SetActive(false);
    }

    protected override void EveryFrame()
    {
        elapsed += Clock.Delta;
        if (isDone || elapsed < delayTime)
            return;

        foreach (var below in hidden)
            below.OrNull()?.SetActive(true);

        hidden.Clear();
        isDone = true;
    }

    void Collect(Transform parent)
    {
        foreach (var child in parent.Children.Where(c => c.Owner.Active))
        {
            hidden.Add(child.Owner);
            Collect(child);
        }
    }
}
