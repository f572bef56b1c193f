namespace Ironveil.Engine;

/// <summary>A control that the player can use with the pointer and the keyboard.</summary>
public abstract class Interactive : Control
{
    [Stored] bool interactable = true;

    /// <summary>While false, the control is drawn dimmed and ignores the pointer and the keyboard.</summary>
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

    /// <summary>
    /// Called each time the player clicks a control or uses it by key, before the control does anything, because that
    /// may hide it. The game plays its click here.
    /// </summary>
    public static Action? Used { get; set; }

    public bool CanUse => interactable && IsActive;

    internal override bool StopsPointer => true;

    internal override bool ShowsPointer => true;

    /// <summary>Called when Enter or Space is pressed while it has the focus.</summary>
    internal virtual void Use()
    {
    }

    /// <summary>Called when the player reached it with Tab or an arrow key.</summary>
    internal virtual void ReachedByKey()
    {
    }

    /// <summary>
    /// Handles a key that was pressed or repeats while the control has the focus. Returns false to leave it to
    /// others.
    /// </summary>
    internal virtual bool TakeKey(Key key) => false;
}
