namespace Ironveil.Engine;

/// <summary>Something that is on or off, alone or as one of a group.</summary>
public class Toggle : Interactive, IPointerClick
{
    [Stored] bool isOn;

    [Optional] public ToggleGroup? Group;

    /// <summary>Shown while on.</summary>
    [Optional] public Graphic? CheckGraphic;

    public readonly Signal<bool> Changed = new();

    /// <summary>The player clicked it, whether that changed anything or not.</summary>
    public readonly Signal Clicked = new();

    public bool IsOn
    {
        get => isOn;
        set => Set(value, notify: true);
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

    public void OnPointerClick(PointerEvent pointer) => Use();

    internal override void Use()
    {
        if (!CanUse)
            return;

        IsOn = !IsOn;
        Clicked.Raise();
    }
}
