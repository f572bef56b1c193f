using System.Numerics;
using System.Text;

namespace Ironveil.Engine;

/// <summary>A single-line text field. Its child "Text" shows the text, and "Hint" is shown while it is empty.</summary>
public class InputField : Interactive, IPointerDown, IDrag
{
    const char Dot = '•';

    /// <summary>Space kept for the caret at the end of a text that is longer than the field.</summary>
    const float CaretSpace = 3;

    [Stored] string text = "";
    [Stored] bool isWrong;

    int caret;

    /// <summary>The other end of the selection. It is equal to the caret if nothing is selected.</summary>
    int selectionStart;

    /// <summary>The maximum number of characters; 0 for no limit.</summary>
    public int Limit;

    /// <summary>Shows dots instead of the characters.</summary>
    public bool IsPassword;

    /// <summary>Accepts digits only.</summary>
    public bool DigitsOnly;

    [Optional] public Text? TextPart;
    [Optional] public Text? HintPart;

    /// <summary>Raised when the text changes, also by code.</summary>
    public readonly Signal<string> Changed = new();

    /// <summary>
    /// Raised when Enter is pressed while typing. The field has already lost the focus; a handler may activate it
    /// again.
    /// </summary>
    public readonly Signal<string> Submitted = new();

    public string Text
    {
        get => text;
        set
        {
            value = FitToLimit(value ?? "", Limit);
            if (text == value)
                return;

            text = value;
            PlaceCaret(value.Length);
            ShowText();
            Changed.Raise(value);
        }
    }

    /// <summary>Draws a red frame, because the text is not valid.</summary>
    public bool IsWrong
    {
        get => isWrong;
        set
        {
            if (isWrong == value)
                return;

            isWrong = value;
            Repaint();
        }
    }

    /// <summary>
    /// Position of the caret, from the left edge of the field. It is drawn while the field has the focus.
    /// </summary>
    internal float CaretX { get; private set; }

    /// <summary>The selected range, from the left edge of the field. Empty when both values are equal.</summary>
    internal (float From, float To) SelectionX { get; private set; }

    /// <summary>The selected text.</summary>
    public string SelectedText => text[Math.Min(caret, selectionStart)..Math.Max(caret, selectionStart)];

    /// <summary>Gives the field the keyboard focus, with the caret at the end of the text.</summary>
    public void Activate()
    {
        if (!CanUse)
            return;

        PlaceCaret(text.Length);
        Focus.Set(this);
        ShowText();
    }

    public void Deactivate()
    {
        if (HasFocus)
            Focus.Set(null);
    }

    protected internal override void WhenCreated()
    {
        PlaceCaret(text.Length);
        ShowText();
    }

    protected internal override void WhenDisabled() => Deactivate();

    protected override void FocusChanged() => ShowText();

    internal override void ReachedByKey() => SelectAll();

    /// <summary>Selects the text, so that typing replaces it.</summary>
    public void SelectAll() => Move(text.Length, 0);

    /// <summary>Fills in a text that typing replaces.</summary>
    public void Suggest(string suggestion)
    {
        Text = suggestion;
        Activate();
        SelectAll();
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        pointer.DragsAtOnce = true;
        if (!CanUse)
            return;

        // Find the place first, because with the focus, a long text scrolls to the caret.
        PlaceCaret(IndexAt(pointer.Position));
        Focus.Set(this);
        ShowText();
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (HasFocus)
            Move(IndexAt(pointer.Position), selectionStart);
    }

    /// <summary>Replaces the selection with text from the keyboard or the clipboard.</summary>
    internal void Write(string typed)
    {
        var accepted = new StringBuilder();
        foreach (var character in typed.Replace('\n', ' ').Replace('\t', ' '))
        {
            if (!char.IsControl(character) && (!DigitsOnly || char.IsAsciiDigit(character)))
                accepted.Append(character);
        }

        // FitToLimit takes 0 as no limit.
        var hasLimit = Limit != 0;
        var available = hasLimit ? Limit - text.Length + SelectedText.Length : 0;
        if (accepted.Length == 0 || hasLimit && available <= 0)
            return;

        var start = Math.Min(caret, selectionStart);
        var end = Math.Max(caret, selectionStart);
        Replace(start, end, FitToLimit(accepted.ToString(), available));
    }

    /// <summary>The longest start of a text that is within the limit and doesn't cut a character in two.</summary>
    static string FitToLimit(string text, int limit)
    {
        if (limit == 0 || text.Length <= limit)
            return text;

        return char.IsHighSurrogate(text[limit - 1]) ? text[..(limit - 1)] : text[..limit];
    }

    /// <summary>Moves the caret and ends the selection.</summary>
    void PlaceCaret(int index)
    {
        caret = index;
        selectionStart = index;
    }

    void Replace(int from, int to, string replacement)
    {
        if (from == to && replacement == "")
            return;

        text = text[..from] + replacement + text[to..];
        PlaceCaret(from + replacement.Length);
        ShowText();
        Changed.Raise(text);
    }

    internal override bool TakeKey(Key key)
    {
        var withControl = Input.WithControl;
        if (withControl && TakeShortcut(Input.LetterOn(key)))
            return true;

        switch (key)
        {
            case Key.Left:
                Step(withControl ? WordBefore(caret) : TextMeasure.Previous(text, caret),
                    Math.Min(caret, selectionStart));
                return true;
            case Key.Right:
                Step(withControl ? WordAfter(caret) : TextMeasure.Next(text, caret),
                    Math.Max(caret, selectionStart));
                return true;
            case Key.Home or Key.Up:
                Step(0, 0);
                return true;
            case Key.End or Key.Down:
                Step(text.Length, text.Length);
                return true;
            case Key.Backspace:
                Erase(withControl ? WordBefore(caret) : CharacterBefore(caret));
                return true;
            case Key.Delete:
                Erase(withControl ? WordAfter(caret) : TextMeasure.Next(text, caret));
                return true;
            case Key.Enter:
                Deactivate();
                Submitted.Raise(text);
                return true;
            // All other keys that produce characters arrive as text.
            default:
                return key is not (Key.Tab or Key.Escape or Key.F11);
        }
    }

    /// <summary>Shortcuts follow the letters of the player's keyboard, not the positions of the keys.</summary>
    bool TakeShortcut(char? letter)
    {
        switch (letter)
        {
            case 'A':
                SelectAll();
                return true;
            case 'C':
                Copy();
                return true;
            case 'X':
                if (Copy())
                    Erase(caret);

                return true;
            case 'V':
                Write(App.Clipboard);
                return true;
            default:
                return false;
        }
    }

    /// <summary>Copies the selection to the clipboard, unless this is a password.</summary>
    bool Copy()
    {
        if (IsPassword || SelectedText == "")
            return false;

        App.Clipboard = SelectedText;
        return true;
    }

    /// <summary>
    /// Moves the caret. With Shift the selection is extended; without it, an existing selection ends and the caret
    /// moves to one of its ends.
    /// </summary>
    void Step(int to, int endOfSelection)
    {
        if (Input.WithShift)
            Move(to, selectionStart);
        else if (caret != selectionStart)
            Move(endOfSelection, endOfSelection);
        else
            Move(to, to);
    }

    /// <summary>Moves both ends of the selection, and shows the result.</summary>
    void Move(int newCaret, int newSelectionStart)
    {
        caret = newCaret;
        selectionStart = newSelectionStart;
        ShowText();
    }

    /// <summary>Deletes the selection or, if there is none, the text between the caret and a position.</summary>
    void Erase(int upTo)
    {
        var other = caret != selectionStart ? selectionStart : upTo;
        Replace(Math.Min(caret, other), Math.Max(caret, other), "");
    }

    /// <summary>
    /// The previous caret position. Marks above and below a letter count as characters, so they are deleted one by
    /// one.
    /// </summary>
    int CharacterBefore(int index) =>
        index >= 2 && char.IsLowSurrogate(text[index - 1]) ? index - 2 : Math.Max(0, index - 1);

    int WordBefore(int index)
    {
        while (index > 0 && char.IsWhiteSpace(text[index - 1]))
            index--;

        while (index > 0 && !char.IsWhiteSpace(text[index - 1]))
            index--;

        return index;
    }

    int WordAfter(int index)
    {
        while (index < text.Length && !char.IsWhiteSpace(text[index]))
            index++;

        while (index < text.Length && char.IsWhiteSpace(text[index]))
            index++;

        return index;
    }

    string DisplayedText => IsPassword ? new string(Dot, text.Length) : text;

    int IndexAt(Vector2 position)
    {
        if (TextPart == null)
            return text.Length;

        var rect = TextPart.Rect;
        var distance = rect.FromScreen(position).X - rect.MinX;
        var pointerX = Rect.FromScreen(position).X;
        // At the border of the field, the pointer means the last visible letter. Only beyond it does a long text scroll.
        if (pointerX >= Rect.MinX && pointerX <= Rect.MaxX)
        {
            var scroll = -rect.AnchoredPosition.X;
            distance = Math.Clamp(distance, scroll, scroll + Math.Max(0, rect.Width - CaretSpace));
        }

        return TextMeasure.IndexAt(DisplayedText, TextPart.Style, distance);
    }

    void ShowText()
    {
        // The caret may never be behind the end of the text.
        caret = Math.Min(caret, text.Length);
        selectionStart = Math.Min(selectionStart, text.Length);
        Repaint();
        if (HintPart != null)
            HintPart.Rect.Opacity = text == "" ? 1 : 0;

        if (TextPart == null)
            return;

        TextPart.Value = DisplayedText;
        var caretOffset = OffsetOf(caret);
        var selectionOffset = OffsetOf(selectionStart);
        var start = Scroll(caretOffset);
        CaretX = start + caretOffset;
        SelectionX = (start + Math.Min(caretOffset, selectionOffset), start + Math.Max(caretOffset, selectionOffset));
    }

    float OffsetOf(int index) => TextMeasure.CaretAt(DisplayedText, TextPart!.Style, index);

    /// <summary>
    /// Scrolls a long text so that the caret is visible. Returns the start of the text from the left edge of the
    /// field.
    /// </summary>
    float Scroll(float caretOffset)
    {
        var rect = TextPart!.Rect;
        var available = rect.Width - CaretSpace;
        var maxScroll = Math.Max(0, OffsetOf(text.Length) - available);
        // Without the focus, the field shows the start of the text.
        var scroll = HasFocus ? Math.Clamp(-rect.AnchoredPosition.X, caretOffset - available, caretOffset) : 0;
        rect.AnchoredPosition = rect.AnchoredPosition with { X = -Math.Clamp(scroll, 0, maxScroll) };
        return Rect.FromScreen(rect.ToScreen(new Vector2(rect.MinX, 0))).X - Rect.MinX;
    }
}
