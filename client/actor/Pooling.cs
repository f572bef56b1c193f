namespace Ironveil.Client;

/// <summary>
/// Base of everything that a match shows and hides again and again. A pool hands such an object out and takes it back;
/// the hooks run in map scenes only.
/// </summary>
public class Pooling : Component
{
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

    /// <summary>Gives the object back to its pool.</summary>
    public void Remove()
    {
    }
}
