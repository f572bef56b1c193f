namespace Ironveil.Engine;

/// <summary>A line of text to type. Its child "Text" shows it, "Hint" what stands there while it is empty.</summary>
public class InputField : Interactive
{
    [Stored] string text = "";

    /// <summary>Most characters; 0 for any number.</summary>
    public int Limit;

    /// <summary>Shows dots instead of the characters.</summary>
    public bool IsPassword;

    /// <summary>Takes digits only.</summary>
    public bool DigitsOnly;

    [Optional] public Text? TextPart;
    [Optional] public Text? HintPart;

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

    /// <summary>Drawn with a red frame: what stands there can't be used.</summary>
    public bool IsWrong { get; set; }

    /// <summary>Where the caret stands, from the left edge of the field; it shows while <see cref="CaretShown"/>.</summary>
    internal float CaretX { get; private set; }

    internal bool CaretShown { get; private set; }

    /// <summary>The marked part, from the left edge of the field; empty when both are equal.</summary>
    internal (float From, float To) MarkedX { get; private set; }

    /// <summary>Gives it the keyboard.</summary>
    public void Activate() => Focus.Set(this);

    public void Deactivate()
    {
        if (HasFocus)
            Focus.Set(null);
    }
}
