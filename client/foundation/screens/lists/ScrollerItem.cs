namespace Ironveil.Client;

/// <summary>
/// Base class of list rows that are filled from a list of arguments. Each row documents what it expects.
/// </summary>
public abstract class ScrollerItem : Component
{
    public virtual void GetmyInfo(object[] args)
    {
    }
}
