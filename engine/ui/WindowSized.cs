using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// Gives a screen the size of the window where that is wider or higher than the design. Objects anchored to an edge
/// or corner of the screen then lie at the edge of the window.
/// </summary>
public sealed class WindowSized : Control
{
    static readonly List<WindowSized> Shown = [];

    protected internal override void WhenEnabled() => Shown.Add(this);

    protected internal override void WhenDisabled() => Shown.Remove(this);

    /// <param name="window">In design units.</param>
    internal static void Fit(Vector2 window)
    {
        foreach (var screen in Shown)
            screen.Rect.Size = window;
    }

    internal static void Reset() => Shown.Clear();
}
