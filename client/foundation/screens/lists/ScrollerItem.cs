namespace Ironveil.Client;

/// <summary>Base of list rows that are filled from a list of arguments; each row says what it expects.</summary>
public abstract class ScrollerItem : Component
{
    public virtual void GetmyInfo(object[] args)
    {
    }
}
