namespace Ironveil.Engine;

/// <summary>A control that is on or off, alone or as one of a group.</summary>
public class Toggle : Interactive, IPointerClick
{
    [Stored] bool isOn;
    [Stored] ToggleGroup? group;

    /// <summary>Shown while the toggle is on.</summary>
    [Optional] public Graphic? CheckGraphic;

    public readonly Signal<bool> Changed = new();

    /// <summary>Raised when the player clicks it, whether or not that changed anything.</summary>
    public readonly Signal Clicked = new();

    public ToggleGroup? Group
    {
        get => group;
        set
        {
            group?.Leave(this);
            group = value;
            if (WasCreated)
                group?.Join(this);
        }
    }

    public bool IsOn
    {
        get => isOn;
        set => Set(value, notify: true);
    }

    public override bool IsSelected
    {
        get => isOn;
        set => IsOn = value;
    }

    public void SetWithoutNotify(bool value) => Set(value, notify: false);

    protected internal override void WhenCreated()
    {
        group?.Join(this);
        ShowCheck();
    }

    protected internal override void WhenDestroyed() => group.OrNull()?.Leave(this);

    protected virtual void Set(bool value, bool notify)
    {
        var mustStayOn = !value && group != null && !group.CanTurnOff(this);
        if (isOn == value || mustStayOn)
            return;

        isOn = value;
        // Turn the others off first, so that a listener never sees two that are on.
        if (value)
            group.OrNull()?.TurnOffOthers(this, notify);

        ShowCheck();
        Repaint();
        if (notify)
            Changed.Raise(value);
    }

    void ShowCheck()
    {
        if (CheckGraphic != null)
            CheckGraphic.Rect.Opacity = isOn ? 1 : 0;
    }

    public void OnPointerClick(PointerEvent pointer) => Use();

    internal override void Use()
    {
        if (!CanUse)
            return;

        Used?.Invoke();
        IsOn = !IsOn;
        Clicked.Raise();
    }
}
