namespace Ironveil.Engine;

/// <summary>Sits on a panel that asks for a choice: while it shows, a locked pointer is free, and the digits are the panel's.</summary>
public sealed class FreePointer : Component
{
    static readonly List<FreePointer> Shown = [];

    public static bool AnyShown => Shown.Count > 0;

    /// <summary>No panel was opened after this one.</summary>
    public bool IsOnTop => AnyShown && ReferenceEquals(Shown[^1], this);

    /// <summary>Whether the key that opens and closes this panel may do so now: no other one is on top.</summary>
    public bool IsFree => !AnyShown || IsOnTop;

    protected internal override void WhenEnabled() => Shown.Add(this);

    protected internal override void WhenDisabled() => Shown.Remove(this);

    /// <summary>Whether the key went down in this frame while this panel is on top; nobody else sees it then.</summary>
    public bool Take(Key key) => IsOnTop && !Focus.IsTyping && Input.Take(key);

    /// <summary>Which of the first <paramref name="count"/> digits went down in this frame: 0 for the key 1, -1 for none.</summary>
    public int TakeChoice(int count)
    {
        for (var choice = 0; choice < Math.Min(count, 9); choice++)
        {
            if (Take(Key.Digit1 + choice))
                return choice;
        }

        return -1;
    }

    internal static void Reset() => Shown.Clear();
}
