namespace Ironveil.Engine;

/// <summary>Base of everything on a screen that is drawn, laid out or answers to the pointer.</summary>
public abstract class Control : Component
{
    [Stored] string look = "";
    [Stored] bool selected;

    /// <summary>Colours on their way from one state to the next; the painter's own.</summary>
    internal LookMotion? Motion;

    public UiRect Rect => (UiRect)Transform;

    /// <summary>Name of a look of the theme, such as "primary" for a button; empty for the usual one.</summary>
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

    /// <summary>The pointer is over it or over something inside it.</summary>
    public bool IsHovered { get; private set; }

    /// <summary>The pointer went down on it and is still down.</summary>
    public bool IsPressed { get; private set; }

    /// <summary>Has the keyboard.</summary>
    public bool HasFocus { get; private set; }

    /// <summary>Whether its rectangle stops the pointer; other controls let it through to what lies below.</summary>
    internal virtual bool StopsPointer => false;

    /// <summary>How far to the left and right of its rectangle it still does.</summary>
    internal virtual float Overhang => 0;

    internal override void Switched() => Repaint();

    /// <summary>Whether it looks different below the pointer. Panels don't, and they are large.</summary>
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

    /// <summary>Shown as the chosen one of its kind: a tab, a row, a card.</summary>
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

    /// <summary>The looks changed: the screen is drawn anew.</summary>
    protected virtual void Repaint()
    {
        if (Owner is not null)
            ScreenPainter.MarkChanged(Rect);
    }
}
