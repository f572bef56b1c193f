namespace Ironveil.Engine;

/// <summary>
/// Draws its object above everything else on its <see cref="Screen"/>, without clipping, and lets it get the pointer
/// first. For open lists and tooltips.
/// </summary>
public sealed class Overlay : Control
{
    static readonly List<Overlay> Shown = [];

    /// <summary>The shown overlays, lowest first.</summary>
    internal static IReadOnlyList<Overlay> All => Shown;

    /// <summary>
    /// The screen that holds it: the object directly below the canvas. Screens above that one cover the overlay,
    /// unless <see cref="IsAboveAll"/> is set.
    /// </summary>
    internal UiRect? Screen { get; private set; }

    /// <summary>Whether it is drawn above all screens. Only tooltips are.</summary>
    internal bool IsAboveAll { get; set; }

    protected internal override void WhenEnabled()
    {
        for (var current = Rect; current?.Parent is UiRect parent; current = parent)
            Screen = current;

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
