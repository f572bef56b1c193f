namespace Ironveil.Client;

/// <summary>
/// Base class of objects that are shown and hidden repeatedly in a match. A pool provides them and takes them back.
/// The hooks only run in map scenes.
/// </summary>
public class Pooling : Component
{
    /// <summary>Whether <see cref="OnActive"/> must still be called.</summary>
    bool m_onPlay;

    /// <summary>The name of its template.</summary>
    [NotStored] public string name = "";

    /// <summary>Whether it survives when its pool is cleared.</summary>
    [NotStored] public bool NoDestroyLoadScene;

    /// <summary>Called once after the object was created.</summary>
    public virtual void OnAwake()
    {
    }

    /// <summary>Called each time the pool provides it, inside that call.</summary>
    public virtual void OnInit()
    {
    }

    /// <summary>Called once, before the first frame.</summary>
    public virtual void OnStart()
    {
    }

    /// <summary>Called in the first frame after the pool has provided it.</summary>
    public virtual void OnActive()
    {
    }

    /// <summary>Called in every frame.</summary>
    public virtual void OnUpdate()
    {
    }

    /// <summary>Called when the pool takes it back.</summary>
    public virtual void OnRemove()
    {
    }

    /// <summary>Returns the object to its pool. An effect fades out first and then hides itself.</summary>
    public void Remove()
    {
        // While the effect pool is being filled, effects are only created and hidden, never played.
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
