using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// Marks a panel that asks for a choice. While it is shown, the pointer is not locked and the panel gets the digit
/// keys.
/// </summary>
public sealed class FreePointer : Component
{
    static readonly List<FreePointer> Shown = [];

    public static bool AnyShown => Shown.Count > 0;

    /// <summary>Whether this panel was opened last.</summary>
    public bool IsOnTop => AnyShown && ReferenceEquals(Shown[^1], this);

    /// <summary>
    /// Whether the key that opens and closes this panel may do so now, because no other panel is on top.
    /// </summary>
    public bool CanToggle => !AnyShown || IsOnTop;

    /// <summary>Whether a position of the screen belongs to such a panel, or to what covers the rest of the screen.</summary>
    public static bool IsAt(Vector2 position) =>
        AnyShown && HitTest.ObjectAt(position)?.GetAbove<FreePointer>() is not null;

    protected internal override void WhenEnabled() => Shown.Add(this);

    protected internal override void WhenDisabled() => Shown.Remove(this);

    /// <summary>
    /// Whether the key was pressed in this frame while this panel is on top. Nothing else sees that key press.
    /// </summary>
    public bool Take(Key key) => IsOnTop && !Focus.IsTyping && Input.Take(key);

    /// <summary>
    /// Which of the digit keys 1 to <paramref name="count"/> was pressed in this frame: 0 for the key 1, -1 for none.
    /// </summary>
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
