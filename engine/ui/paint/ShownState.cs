namespace Ironveil.Engine;

/// <summary>Shows a control in a fixed state, for the page that displays all looks.</summary>
public sealed class ShownState : Component
{
    public LookState State;

    /// <summary>Shows the control as if it had the keyboard focus.</summary>
    public bool HasFocus;

    /// <summary>The scroll bar of a view uses the state that was given to the view.</summary>
    internal static ShownState? Of(Control control) =>
        control.Get<ShownState>() ?? (control as ScrollBar)?.View.OrNull()?.Get<ShownState>();
}
