using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// The rectangle of an object on a screen, in design units. Its local position is the distance from the parent's
/// pivot to its own, y up. Where both anchors are equal, the rectangle keeps its distance to that point of the
/// parent; where they differ, it stretches with the parent.
/// </summary>
public sealed class UiRect : Transform
{
    [Stored] Vector2 anchorMin = new(0.5f);
    [Stored] Vector2 anchorMax = new(0.5f);
    [Stored] Vector2 pivot = new(0.5f);
    [Stored] Vector2 sizeDelta = new(100);
    [Stored] Vector2 anchored;
    [Stored] Vector2 size = new(100);
    [Stored] bool clips;
    [Stored] float opacity = 1;

    /// <summary>Increases with every change of a position, a size or the object tree of any screen.</summary>
    internal static int Version { get; private set; }

    /// <summary>The layouts that arrange its children or fit its size; null for most.</summary>
    internal List<Layout>? Layouts;

    /// <summary>The scroll view whose content this is.</summary>
    internal ScrollView? Scroller;

    /// <summary>Whether an <see cref="Overlay"/> draws it above the rest of its screen.</summary>
    internal bool IsLifted;

    /// <summary>
    /// The area that it covered when it was last drawn, in pixels of its screen's picture. Only the painter uses it.
    /// </summary>
    internal SkiaSharp.SKRect Drawn;

    /// <summary>Whether it is already in its screen's list of changed objects.</summary>
    internal bool IsMarked;

    /// <summary>The picture of the screen, if this is the root of one.</summary>
    internal ScreenPicture? Picture;

    /// <summary>
    /// The point of the parent that the bottom left corner follows, as a fraction from the parent's bottom left.
    /// </summary>
    public Vector2 AnchorMin
    {
        get => anchorMin;
        set => Set(ref anchorMin, value);
    }

    /// <summary>
    /// The point of the parent that the top right corner follows, as a fraction from the parent's bottom left.
    /// </summary>
    public Vector2 AnchorMax
    {
        get => anchorMax;
        set => Set(ref anchorMax, value);
    }

    /// <summary>
    /// The point of the rectangle that positions refer to; 0 is the left or bottom edge, 1 the right or top edge.
    /// </summary>
    public Vector2 Pivot
    {
        get => pivot;
        set
        {
            if (pivot == value)
                return;

            pivot = value;
            Place(includeChildren: true);
        }
    }

    /// <summary>The size that is added to the distance between the anchors.</summary>
    public Vector2 SizeDelta
    {
        get => sizeDelta;
        set => Set(ref sizeDelta, value);
    }

    /// <summary>Position of the pivot relative to the anchor.</summary>
    public Vector2 AnchoredPosition
    {
        get => anchored;
        set => Set(ref anchored, value);
    }

    /// <summary>Setting it doesn't move the pivot.</summary>
    public Vector2 Size
    {
        get => size;
        set => SizeDelta = sizeDelta + value - size;
    }

    public float Width
    {
        get => size.X;
        set => Size = new Vector2(value, size.Y);
    }

    public float Height
    {
        get => size.Y;
        set => Size = new Vector2(size.X, value);
    }

    /// <summary>Whether the parts of its children that lie outside are neither drawn nor hit.</summary>
    public bool Clips
    {
        get => clips;
        set
        {
            clips = value;
            Changed();
        }
    }

    /// <summary>Opacity of the object and everything below it, from 0 to 1.</summary>
    public float Opacity
    {
        get => opacity;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (opacity == value)
                return;

            opacity = value;
            Moved();
        }
    }

    // The edges of the rectangle, measured from the pivot.
    public float MinX => -pivot.X * size.X;

    public float MaxX => (1 - pivot.X) * size.X;

    public float MinY => -pivot.Y * size.Y;

    public float MaxY => (1 - pivot.Y) * size.Y;

    public override Vector3 LocalPosition
    {
        get => base.LocalPosition;
        set
        {
            base.LocalPosition = value;
            anchored = new Vector2(value.X, value.Y) - AnchorPoint;
            Scroller.OrNull()?.MarkChanged();
        }
    }

    /// <summary>
    /// Sets the distance between the top left corners of this rectangle and the parent, and keeps it when the parent
    /// grows.
    /// </summary>
    public void PlaceFromTopLeft(Vector2 offset, Vector2 size) => PlaceFrom(new Vector2(0, 1), offset, size);

    /// <summary>
    /// Sets the distance inwards from a corner, an edge's middle or the centre of the parent, and keeps it. From the
    /// middle, positive values go right and down.
    /// </summary>
    /// <param name="corner">A fraction of the parent from its bottom left: (1, 0) is the bottom right corner.</param>
    public void PlaceFrom(Vector2 corner, Vector2 offset, Vector2 size)
    {
        anchorMin = corner;
        anchorMax = corner;
        sizeDelta = size;
        var cornerOffset = new Vector2(InwardOffset(0, corner.X, offset.X), InwardOffset(1, corner.Y, offset.Y));
        anchored = cornerOffset + (pivot - corner) * size;
        Place();
    }

    /// <summary>Fills the parent except for the margins.</summary>
    public void Fill(float left = 0, float top = 0, float right = 0, float bottom = 0)
    {
        anchorMin = Vector2.Zero;
        anchorMax = Vector2.One;
        sizeDelta = new Vector2(-left - right, -top - bottom);
        anchored = new Vector2(left + pivot.X * sizeDelta.X, bottom + pivot.Y * sizeDelta.Y);
        Place();
    }

    /// <summary>
    /// Gives one axis (0 horizontal, 1 vertical) a fixed size at a distance inwards from an edge or the middle of the
    /// parent.
    /// </summary>
    /// <param name="edge">A fraction of the parent, from its left or bottom.</param>
    internal void PlaceAxis(int axis, float edge, float offset, float length)
    {
        anchorMin[axis] = edge;
        anchorMax[axis] = edge;
        sizeDelta[axis] = length;
        anchored[axis] = InwardOffset(axis, edge, offset) + (pivot[axis] - edge) * length;
        Place();
    }

    /// <summary>Positive values go away from the edge; from the middle they go right and down.</summary>
    static float InwardOffset(int axis, float edge, float offset)
    {
        var isFarEdge = axis == 0 ? edge > 0.5f : edge >= 0.5f;
        return isFarEdge ? -offset : offset;
    }

    /// <summary>
    /// Changes the size and grows away from the anchor: an object anchored at the top left grows right and down.
    /// </summary>
    public void Grow(Vector2 newSize)
    {
        var change = newSize - size;
        if (change == Vector2.Zero)
            return;

        anchored += (pivot - anchorMin) * change;
        sizeDelta += change;
        Place();
    }

    /// <summary>Whether the rectangle contains a point, given relative to the pivot.</summary>
    internal bool Contains(Vector2 local) => local.X >= MinX && local.X < MaxX && local.Y >= MinY && local.Y < MaxY;

    /// <summary>Converts design units from the bottom left of the screen to the space of this object.</summary>
    public Vector2 FromScreen(Vector2 position)
    {
        var local = ToLocal(new Vector3(position, 0));
        return new Vector2(local.X, local.Y);
    }

    /// <summary>Converts from the space of this object to design units from the bottom left of the screen.</summary>
    public Vector2 ToScreen(Vector2 local)
    {
        var world = ToWorld(new Vector3(local, 0));
        return new Vector2(world.X, world.Y);
    }

    UiRect? ParentRect => Parent as UiRect;

    /// <summary>Position of the anchor relative to the parent's pivot.</summary>
    Vector2 AnchorPoint => ParentRect is { } parent
        ? (anchorMin + (anchorMax - anchorMin) * pivot - parent.pivot) * parent.size
        : Vector2.Zero;

    void Set(ref Vector2 field, Vector2 value)
    {
        if (field == value)
            return;

        field = value;
        Place();
    }

    /// <summary>Computes size and local position again, here and in everything that depends on them.</summary>
    void Place(bool includeChildren = false)
    {
        var newSize = sizeDelta + (ParentRect is { } parent ? parent.size * (anchorMax - anchorMin) : Vector2.Zero);
        var resized = newSize != size;
        size = newSize;
        PlaceAt(new Vector3(anchored + AnchorPoint, base.LocalPosition.Z));
        if (resized || includeChildren)
        {
            for (var i = 0; i < ChildCount; i++)
                (Child(i) as UiRect)?.Place();
        }

        if (resized)
        {
            ArrangeAgain();
            ParentRect?.ArrangeAgain();
        }

        if (resized || includeChildren)
            Changed();
    }

    /// <summary>Called when something its layouts depend on has changed.</summary>
    internal void ArrangeAgain()
    {
        if (Layouts is null)
            return;

        foreach (var layout in Layouts)
            layout.MarkChanged();
    }

    protected override void ParentChanged()
    {
        Place();
        Changed();
    }

    /// <summary>A whole screen that moves or fades is not redrawn.</summary>
    protected override void Moved()
    {
        if (Picture is null)
            Changed();
        else
            Version++;
    }

    protected override void ChildrenChanged()
    {
        ArrangeAgain();
        Changed();
    }

    /// <summary>Called when the object was activated or deactivated.</summary>
    protected internal override void ActiveChanged()
    {
        ParentRect?.ArrangeAgain();
        Changed();
    }

    void Changed()
    {
        Version++;
        if (Owner is not null)
            ScreenPainter.MarkChanged(this);
    }
}
