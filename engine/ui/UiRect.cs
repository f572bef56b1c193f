using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// The place of something on a screen: a rectangle in design units. Its local position is that of its pivot, counted
/// from the parent's pivot, y up. Anchors say which point of the parent it keeps its distance to, or, where they
/// differ, between which lines it stretches.
/// </summary>
public sealed class UiRect : Transform
{
    [Stored] Vector2 anchorMin = new(0.5f);
    [Stored] Vector2 anchorMax = new(0.5f);
    [Stored] Vector2 pivot = new(0.5f);
    [Stored] Vector2 sizeDelta = new(100);
    [Stored] Vector2 anchored;
    [Stored] bool clips;
    [Stored] float opacity = 1;

    /// <summary>Share of the parent, from its bottom left corner.</summary>
    public Vector2 AnchorMin
    {
        get => anchorMin;
        set => Set(ref anchorMin, value);
    }

    public Vector2 AnchorMax
    {
        get => anchorMax;
        set => Set(ref anchorMax, value);
    }

    /// <summary>The own point that positions mean; 0 is the left or bottom edge, 1 the right or top one.</summary>
    public Vector2 Pivot
    {
        get => pivot;
        set => Set(ref pivot, value);
    }

    /// <summary>What the size adds to the stretch between the anchors.</summary>
    public Vector2 SizeDelta
    {
        get => sizeDelta;
        set => Set(ref sizeDelta, value);
    }

    /// <summary>From the anchor to the pivot.</summary>
    public Vector2 AnchoredPosition
    {
        get => anchored;
        set => Set(ref anchored, value);
    }

    public Vector2 Size
    {
        get => Stretch + sizeDelta;
        set => SizeDelta = value - Stretch;
    }

    public float Width
    {
        get => Size.X;
        set => Size = new Vector2(value, Size.Y);
    }

    public float Height
    {
        get => Size.Y;
        set => Size = new Vector2(Size.X, value);
    }

    /// <summary>Cuts off what of its children reaches beyond it: neither drawn nor hit.</summary>
    public bool Clips
    {
        get => clips;
        set
        {
            clips = value;
            Changed();
        }
    }

    /// <summary>Of it and all below it, from 0 to 1.</summary>
    public float Opacity
    {
        get => opacity;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (opacity == value)
                return;

            opacity = value;
            Changed();
        }
    }

    /// <summary>Own edges, measured from the pivot.</summary>
    public float MinX => -pivot.X * Size.X;

    public float MaxX => (1 - pivot.X) * Size.X;

    public float MinY => -pivot.Y * Size.Y;

    public float MaxY => (1 - pivot.Y) * Size.Y;

    public override Vector3 LocalPosition
    {
        get => base.LocalPosition;
        set
        {
            base.LocalPosition = value;
            anchored = new Vector2(value.X, value.Y) - AnchorPoint;
        }
    }

    /// <summary>Puts the top left corner so far from that of the parent, and keeps it there when the parent grows.</summary>
    public void PlaceFromTopLeft(Vector2 at, Vector2 size)
    {
        anchorMin = anchorMax = new Vector2(0, 1);
        sizeDelta = size;
        anchored = new Vector2(at.X + pivot.X * size.X, -(at.Y + (1 - pivot.Y) * size.Y));
        Settle();
    }

    /// <summary>Fills the parent, less margins.</summary>
    public void Fill(float left = 0, float top = 0, float right = 0, float bottom = 0)
    {
        anchorMin = Vector2.Zero;
        anchorMax = Vector2.One;
        sizeDelta = new Vector2(-left - right, -top - bottom);
        anchored = new Vector2(left + pivot.X * sizeDelta.X, bottom + pivot.Y * sizeDelta.Y);
        Settle();
    }

    UiRect? Above => Parent as UiRect;

    Vector2 Stretch => Above is { } above ? above.Size * (anchorMax - anchorMin) : Vector2.Zero;

    /// <summary>The anchor's place, from the parent's pivot.</summary>
    Vector2 AnchorPoint => Above is { } above
        ? (anchorMin + (anchorMax - anchorMin) * pivot - above.pivot) * above.Size
        : Vector2.Zero;

    void Set(ref Vector2 field, Vector2 value)
    {
        if (field == value)
            return;

        field = value;
        Settle();
    }

    /// <summary>Works out the local position again, here and in everything that depends on the own size.</summary>
    void Settle()
    {
        var place = anchored + AnchorPoint;
        PlaceAt(new Vector3(place, base.LocalPosition.Z));
        foreach (var child in Children)
            (child as UiRect)?.Settle();

        Changed();
    }

    protected override void ParentChanged() => Settle();

    protected override void Moved() => Changed();

    protected override void ChildrenChanged() => Changed();

    void Changed()
    {
        if (Owner is not null)
            ScreenPainter.MarkChanged(this);
    }
}
