namespace Ironveil.Engine;

/// <summary>Which control has the keyboard. While none has, all keys belong to the game.</summary>
public static class Focus
{
    static Interactive? current;

    public static Interactive? Current => current.OrNull();

    /// <summary>The player is writing: letters mean text and not what they do in the game.</summary>
    public static bool IsTyping => Current is InputField;

    public static void Set(Interactive? control)
    {
        var before = Current;
        if (ReferenceEquals(before, control))
            return;

        current = control;
        before?.SetFocus(false);
        if (ReferenceEquals(current, control))
            control?.SetFocus(true);
    }

    /// <summary>Something else was pressed: the keyboard goes back to the game, unless it lies inside the control.</summary>
    internal static void LeaveFor(SceneObject? pressed)
    {
        if (Current is not { } control)
            return;

        for (var at = pressed; at is not null; at = at.Parent)
        {
            if (ReferenceEquals(at, control.Owner))
                return;
        }

        Set(null);
    }

    internal static void Reset() => current = null;
}
