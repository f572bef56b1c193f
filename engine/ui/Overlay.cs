namespace Ironveil.Engine;

/// <summary>
/// Lifts its object out of the order of its screen: drawn and hit above everything else there, and cut off by nothing.
/// For open lists and tool tips.
/// </summary>
public sealed class Overlay : Control
{
    static readonly List<Overlay> Shown = [];

    /// <summary>The shown ones, lowest first.</summary>
    internal static IReadOnlyList<Overlay> All => Shown;

    /// <summary>What hangs directly below the canvas and holds this; screens above that one cover it.</summary>
    internal UiRect? Screen { get; private set; }

    /// <summary>Drawn over the screens above its own too.</summary>
    internal bool IsAboveAll { get; set; }

    protected internal override void WhenEnabled()
    {
        for (var at = Rect; at?.Parent is UiRect above; at = above)
            Screen = at;

        Rect.IsLifted = true;
        Shown.Add(this);
        Repaint();
    }

    protected internal override void WhenDisabled()
    {
        Rect.IsLifted = false;
        Shown.Remove(this);
        Repaint();
    }

    internal static void Reset() => Shown.Clear();
}
