namespace Ironveil.Client;

/// <summary>Hides what lies below it whenever it is shown, and reveals it after a delay.</summary>
public sealed class DelayTimer : Component
{
    /// <summary>Seconds.</summary>
    public float delayTime;

    /// <summary>Kept until they are revealed: hidden too early, it would never find them again.</summary>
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
