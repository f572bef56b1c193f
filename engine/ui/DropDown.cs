namespace Ironveil.Engine;

/// <summary>One entry of a drop-down.</summary>
[TemplateData]
public class DropDownOption
{
    public string Text = "";
}

/// <summary>A choice that opens a list. Its child "Label" shows the chosen entry.</summary>
public class DropDown : Interactive, IPointerClick
{
    [Stored] int value;

    public List<DropDownOption> Options = [];

    public readonly Signal<int> Changed = new();

    public int Value
    {
        get => value;
        set
        {
            value = Math.Clamp(value, 0, Math.Max(0, Options.Count - 1));
            if (this.value == value)
                return;

            SetWithoutNotify(value);
            Changed.Raise(value);
        }
    }

    /// <summary>Whether the list is open.</summary>
    public bool IsOpen { get; protected set; }

    public void SetWithoutNotify(int newValue)
    {
        value = Math.Clamp(newValue, 0, Math.Max(0, Options.Count - 1));
        RefreshShownValue();
    }

    /// <summary>Shows the text of the chosen entry again, after entries were changed.</summary>
    public void RefreshShownValue() => Repaint();

    public void OnPointerClick(PointerEvent pointer)
    {
    }

    public virtual void Open()
    {
    }

    public virtual void Close() => IsOpen = false;
}
