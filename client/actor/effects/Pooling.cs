namespace Ironveil.Client;

/// <summary>
/// Base of everything that a match shows and hides again and again. A pool hands such an object out and takes it back;
/// the hooks run in map scenes only.
/// </summary>
public class Pooling : Component
{
    bool m_onPlay;

    /// <summary>The name of the template that the pool made it from.</summary>
    [NotStored] public string name = "";

    /// <summary>Stays alive when its pool is emptied.</summary>
    [NotStored] public bool NoDestroyLoadScene;

    /// <summary>Once, when the object was made.</summary>
    public virtual void OnAwake()
    {
    }

    /// <summary>Each time it is handed out, inside the call that does it.</summary>
    public virtual void OnInit()
    {
    }

    /// <summary>Once, before its first frame.</summary>
    public virtual void OnStart()
    {
    }

    /// <summary>In the first frame after it was handed out.</summary>
    public virtual void OnActive()
    {
    }

    /// <summary>Every frame.</summary>
    public virtual void OnUpdate()
    {
    }

    /// <summary>When the pool takes it back.</summary>
    public virtual void OnRemove()
    {
    }

    /// <summary>Gives the object back to its pool. An effect fades first and then hides itself.</summary>
    public void Remove()
    {
        if (PoolingManager.IsLoad)
            return;

        if (Util.IsIngame())
            OnRemove();

        if (this is not Effect)
            Transform.Owner.SetActive(false);
    }

    protected override void WhenCreated()
    {
        name = Name;
        NoDestroyLoadScene = false;
        if (Util.IsIngame())
            OnAwake();
    }

    protected override void WhenEnabled()
    {
        if (PoolingManager.IsLoad || !Util.IsIngame())
            return;

        m_onPlay = true;
        OnInit();
    }

    protected override void WhenStarted()
    {
        if (Util.IsIngame())
            OnStart();
    }

    protected override void EveryFrame()
    {
        if (!Util.IsIngame())
            return;

        if (m_onPlay)
        {
            m_onPlay = false;
            OnActive();
        }

        OnUpdate();
    }
}
