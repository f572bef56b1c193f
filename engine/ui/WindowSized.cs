using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// Gives a screen the size of the whole window, so that objects anchored to its edges and corners lie at those of the
/// window. Other screens keep the size of the design and are centred.
/// </summary>
public sealed class WindowSized : Control
{
    static readonly List<WindowSized> Shown = [];

    protected internal override void WhenEnabled() => Shown.Add(this);

    protected internal override void WhenDisabled() => Shown.Remove(this);

    /// <param name="window">The size of the window in design units, which is at least 1920 × 1080.</param>
    internal static void Fit(Vector2 window)
    {
        foreach (var screen in Shown)
            screen.Rect.Size = window;
    }

    internal static void Reset() => Shown.Clear();
}
