namespace Ironveil.Engine;

/// <summary>Shows the position of a scroll view and lets the player change it.</summary>
public class ScrollBar : Control, IPointerDown, IDrag
{
    /// <summary>
    /// Minimum length of the handle in design units, so that it can still be grabbed in a very long list.
    /// </summary>
    const float MinHandleLength = 40;

    float grabOffset;

    public bool Horizontal;

    [Optional] public ScrollView? View;

    /// <summary>Start of the handle as a fraction of the bar, from the top or left.</summary>
    public float HandleStart => Position * (1 - HandleLength);

    /// <summary>Length of the handle as a fraction of the bar.</summary>
    public float HandleLength =>
        Length <= 0 ? 1 : Math.Clamp(Math.Max(VisibleFraction, MinHandleLength / Length), 0, 1);

    /// <summary>Whether there is anything to scroll.</summary>
    public bool IsNeeded => VisibleFraction < 1;

    /// <summary>The visible fraction of the content.</summary>
    float VisibleFraction { get; set; } = 1;

    /// <summary>0 at the top or left end of the content, 1 at the other end.</summary>
    float Position { get; set; }

    float Length => Horizontal ? Rect.Width : Rect.Height;

    internal override bool StopsPointer => IsNeeded;

    internal override bool ShowsPointer => true;

    internal void Show(float visibleFraction, float position)
    {
        if (VisibleFraction == visibleFraction && Position == position)
            return;

        VisibleFraction = visibleFraction;
        Position = position;
        Repaint();
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        pointer.DragsAtOnce = true;
        var pressed = FractionAt(pointer);
        // A press beside the handle moves its centre there.
        var isOnHandle = pressed >= HandleStart && pressed <= HandleStart + HandleLength;
        grabOffset = isOnHandle ? pressed - HandleStart : HandleLength / 2;
        OnDrag(pointer);
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (View == null || HandleLength >= 1)
            return;

        var position = Math.Clamp((FractionAt(pointer) - grabOffset) / (1 - HandleLength), 0, 1);
        if (Horizontal)
            View.HorizontalPosition = position;
        else
            View.VerticalPosition = 1 - position;
    }

    float FractionAt(PointerEvent pointer)
    {
        var local = Rect.FromScreen(pointer.Position);
        return Horizontal ? (local.X - Rect.MinX) / Rect.Width : (Rect.MaxY - local.Y) / Rect.Height;
    }
}
