namespace Ironveil.Engine;

/// <summary>
/// For screens that show how things look: the control beside it shows a state while nothing else is the matter with it.
/// </summary>
public sealed class ShownState : Component
{
    public LookState State;

    /// <summary>As if the keyboard stood on it.</summary>
    public bool HasFocus;

    /// <summary>The bar of a scroll view shows the state that the view was given.</summary>
    internal static ShownState? Of(Control control) => control.Get<ShownState>() ?? (control as ScrollBar)?.View.OrNull()?.Get<ShownState>();
}
