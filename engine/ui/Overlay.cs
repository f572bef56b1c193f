namespace Ironveil.Engine;

/// <summary>
/// Lifts its object out of the order of the screen: drawn and hit above everything else, and cut off by nothing.
/// For open lists and tool tips.
/// </summary>
public sealed class Overlay : Control
{
    static readonly List<Overlay> Shown = [];

    /// <summary>The shown ones, lowest first.</summary>
    internal static IReadOnlyList<Overlay> All => Shown;

    protected internal override void WhenEnabled()
    {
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
