using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Shows a part of a larger content, moved by wheel, bar or dragging.</summary>
public class ScrollView : Control
{
    internal override bool StopsPointer => true;

    /// <summary>What moves; it hangs below the viewport, which cuts it off.</summary>
    public UiRect Content = null!;
    public UiRect Viewport = null!;
    [Optional] public ScrollBar? VerticalBar;
    [Optional] public ScrollBar? HorizontalBar;
    public bool Horizontal;
    public bool Vertical = true;

    /// <summary>Gives way beyond the ends and springs back; otherwise it stops there.</summary>
    public bool Elastic = true;

    /// <summary>Runs on after a drag.</summary>
    public bool Inertia = true;

    /// <summary>Tells the normalised position after every move.</summary>
    public readonly Signal<Vector2> Changed = new();

    /// <summary>1 is the top, 0 the bottom.</summary>
    public float VerticalPosition { get; set; } = 1;

    /// <summary>0 is the left end, 1 the right one.</summary>
    public float HorizontalPosition { get; set; }
}
