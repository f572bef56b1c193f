namespace Ironveil.Engine;

/// <summary>Tracks which control has the keyboard focus. While none has, all keys belong to the game.</summary>
public static class Focus
{
    static Interactive? current;
    static int typedFrame = -1;

    public static Interactive? Current => current.OrNull();

    /// <summary>
    /// Whether the player is typing, so that letters are text and not game keys. Stays true until the end of the
    /// frame in which a key ended the typing.
    /// </summary>
    public static bool IsTyping => Current is InputField || typedFrame == Clock.Frame;

    /// <summary>
    /// Whether a ring shows the focused control. It appears when the player uses the keyboard; after a click it isn't
    /// needed.
    /// </summary>
    internal static bool ShowsRing { get; set; }

    public static void Set(Interactive? control)
    {
        var before = Current;
        if (ReferenceEquals(before, control))
            return;

        if (before is InputField)
            typedFrame = Clock.Frame;

        current = control;
        before?.SetFocus(false);
        // Losing the focus can run game code that has moved the focus again.
        if (ReferenceEquals(current, control))
            control?.SetFocus(true);
    }

    /// <summary>Removes the focus when something else is pressed, unless it lies inside the focused control.</summary>
    internal static void LeaveFor(SceneObject? pressed)
    {
        ShowsRing = false;
        if (Current is { } control && pressed?.IsWithin(control.Owner) != true)
            Set(null);
    }

    internal static void Reset()
    {
        current = null;
        typedFrame = -1;
        ShowsRing = false;
    }
}
