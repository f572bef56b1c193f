namespace Ironveil.Engine;

/// <summary>Something that is on or off, alone or as one of a group.</summary>
public class Toggle : Control, IPointerClick
{
    [Stored] bool isOn;
    [Stored] bool interactable = true;

    [Optional] public ToggleGroup? Group;

    /// <summary>Shown while on.</summary>
    [Optional] public Graphic? CheckGraphic;

    public readonly Signal<bool> Changed = new();

    public bool IsOn
    {
        get => isOn;
        set => Set(value, notify: true);
    }

    public bool Interactable
    {
        get => interactable;
        set
        {
            interactable = value;
            Repaint();
        }
    }

    public void SetWithoutNotify(bool value) => Set(value, notify: false);

    protected virtual void Set(bool value, bool notify)
    {
        if (isOn == value)
            return;

        isOn = value;
        Repaint();
        if (notify)
            Changed.Raise(value);
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        if (interactable && IsActive)
            IsOn = !IsOn;
    }
}

/// <summary>Toggles of which at most one is on.</summary>
public class ToggleGroup : Control
{
    /// <summary>Whether the last one may be switched off.</summary>
    public bool AllowNone;

    public IReadOnlyList<Toggle> Toggles => [];
}
