namespace Ironveil.Engine;

/// <summary>Which control has the keyboard. While none has, all keys belong to the game.</summary>
public static class Focus
{
    static Interactive? current;
    static int typedFrame = -1;

    public static Interactive? Current => current.OrNull();

    /// <summary>
    /// The player is writing: letters mean text and not what they do in the game. That holds to the end of the frame
    /// whose key ended the writing.
    /// </summary>
    public static bool IsTyping => Current is InputField || typedFrame == Clock.Frame;

    /// <summary>The player moves with the keyboard and has to see where; after a click that is plain.</summary>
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
        if (ReferenceEquals(current, control))
            control?.SetFocus(true);
    }

    /// <summary>Something else was pressed: the keyboard goes back to the game, unless it lies inside the control.</summary>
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
