namespace Ironveil.Client;

/// <summary>Hides its children when it is shown, and shows them after a delay.</summary>
public sealed class DelayTimer : Component
{
    /// <summary>In seconds.</summary>
    public float delayTime;

    /// <summary>The hidden children, so that they are found again even if this object was hidden early.</summary>
    readonly List<SceneObject> tr = [];
    float tt;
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
