namespace Ironveil.Engine;

/// <summary>A line of text to type.</summary>
public class InputField : Control
{
    [Stored] string text = "";

    /// <summary>Most characters; 0 for any number.</summary>
    public int Limit;

    /// <summary>Shows dots instead of the characters.</summary>
    public bool IsPassword;

    /// <summary>Takes digits only.</summary>
    public bool DigitsOnly;

    public string Hint = "";

    public bool Interactable = true;

    public readonly Signal<string> Changed = new();

    /// <summary>Enter was pressed while typing.</summary>
    public readonly Signal<string> Submitted = new();

    public string Text
    {
        get => text;
        set
        {
            value ??= "";
            if (text == value)
                return;

            text = value;
            Repaint();
            Changed.Raise(value);
        }
    }

    /// <summary>Gives it the keyboard.</summary>
    public void Activate()
    {
    }

    public void Deactivate()
    {
    }
}
