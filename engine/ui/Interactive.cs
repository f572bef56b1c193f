namespace Ironveil.Engine;

/// <summary>A control that the player can use, with the pointer and with the keyboard.</summary>
public abstract class Interactive : Control
{
    [Stored] bool interactable = true;

    /// <summary>Off: drawn dim, and neither pointer nor keyboard do anything.</summary>
    public virtual bool Interactable
    {
        get => interactable;
        set
        {
            if (interactable == value)
                return;

            interactable = value;
            Repaint();
        }
    }

    public bool CanUse => interactable && IsActive;

    internal override bool StopsPointer => true;

    internal override bool ShowsPointer => true;

    /// <summary>Enter or Space, while it has the keyboard.</summary>
    internal virtual void Use()
    {
    }

    /// <summary>The player came here with Tab or an arrow key.</summary>
    internal virtual void ReachedByKey()
    {
    }

    /// <summary>Takes a key that was pressed, or repeats, while it has the keyboard; false leaves it to others.</summary>
    internal virtual bool TakeKey(Key key) => false;
}
