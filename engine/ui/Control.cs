namespace Ironveil.Engine;

/// <summary>Base class of everything on a screen that is drawn, arranged or reacts to the pointer.</summary>
public abstract class Control : Component
{
    [Stored] string look = "";
    [Stored] bool selected;

    /// <summary>The running colour transition between two states. Only the painter uses it.</summary>
    internal LookMotion? Motion;

    public UiRect Rect => (UiRect)Transform;

    /// <summary>The name of a look in the theme, such as "primary" for a button; empty for the default.</summary>
    public string Look
    {
        get => look;
        set
        {
            if (look == value)
                return;

            look = value;
            Repaint();
        }
    }

    /// <summary>Whether the pointer is over it or over something inside it.</summary>
    public bool IsHovered { get; private set; }

    /// <summary>Whether the pointer was pressed on it and is still held.</summary>
    public bool IsPressed { get; private set; }

    /// <summary>Whether it has the keyboard focus.</summary>
    public bool HasFocus { get; private set; }

    /// <summary>
    /// Whether its rectangle stops the pointer. Other controls let it through to whatever lies below.
    /// </summary>
    internal virtual bool StopsPointer => false;

    /// <summary>How far beyond the left and right of its rectangle it still stops the pointer.</summary>
    internal virtual float Overhang => 0;

    internal override void EnabledChanged() => Repaint();

    /// <summary>
    /// Whether its look changes while the pointer is over it. Panels don't change, which saves redrawing large areas.
    /// </summary>
    internal virtual bool ShowsPointer => false;

    internal void SetHovered(bool value)
    {
        if (IsHovered == value)
            return;

        IsHovered = value;
        if (ShowsPointer)
            Repaint();
    }

    internal void SetPressed(bool value)
    {
        if (IsPressed == value)
            return;

        IsPressed = value;
        Repaint();
    }

    internal void SetFocus(bool value)
    {
        if (HasFocus == value)
            return;

        HasFocus = value;
        FocusChanged();
        Repaint();
    }

    protected virtual void FocusChanged()
    {
    }

    /// <summary>Whether it is shown as the selected one of its kind: a tab, a row, a card.</summary>
    public virtual bool IsSelected
    {
        get => selected;
        set
        {
            if (selected == value)
                return;

            selected = value;
            Repaint();
        }
    }

    /// <summary>Marks it to be drawn again.</summary>
    protected virtual void Repaint()
    {
        if (Owner is not null)
            ScreenPainter.MarkChanged(Rect);
    }
}
