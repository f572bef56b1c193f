using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Arranges its active children one after another. In a horizontal list they are centred vertically.</summary>
public class ListLayout : Layout
{
    [Stored] bool horizontal;
    [Stored] bool stretches;
    [Stored] float spacing;
    [Stored] Vector4 padding;
    [Stored] TextAlign align;

    public bool Horizontal
    {
        get => horizontal;
        set => Set(ref horizontal, value);
    }

    /// <summary>Makes every child as wide as the list or, in a horizontal list, as high.</summary>
    public bool Stretches
    {
        get => stretches;
        set => Set(ref stretches, value);
    }

    public float Spacing
    {
        get => spacing;
        set => Set(ref spacing, value);
    }

    /// <summary>Left, top, right, bottom.</summary>
    public Vector4 Padding
    {
        get => padding;
        set => Set(ref padding, value);
    }

    /// <summary>Where the children go when there is free space: at the start, in the middle or at the end.</summary>
    public TextAlign Align
    {
        get => align;
        set => Set(ref align, value);
    }

    internal override Vector2? Measure()
    {
        float along = 0, across = 0;
        var count = 0;
        foreach (var child in Rect.Children)
        {
            if (!child.Owner.Active || child is not UiRect rect)
                continue;

            count++;
            along += horizontal ? rect.Width : rect.Height;
            across = Math.Max(across, horizontal ? rect.Height : rect.Width);
        }

        along += spacing * Math.Max(0, count - 1);
        var size = horizontal ? new Vector2(along, across) : new Vector2(across, along);
        return size + new Vector2(padding.X + padding.Z, padding.Y + padding.W);
    }

    protected override void Arrange()
    {
        var inner = Rect.Size - new Vector2(padding.X + padding.Z, padding.Y + padding.W);
        var position = new Vector2(padding.X, padding.Y);
        if (align != TextAlign.Left)
        {
            var free = Rect.Size - Measure()!.Value;
            var fraction = align == TextAlign.Right ? 1 : 0.5f;
            position += horizontal ? new Vector2(free.X * fraction, 0) : new Vector2(0, free.Y * fraction);
        }

        for (var i = 0; i < Rect.ChildCount; i++)
        {
            if (!Rect.Child(i).Owner.Active || Rect.Child(i) is not UiRect child)
                continue;

            var size = child.Size;
            if (stretches)
                size = horizontal ? new Vector2(size.X, inner.Y) : new Vector2(inner.X, size.Y);

            child.PlaceFromTopLeft(horizontal ? position + new Vector2(0, (inner.Y - size.Y) / 2) : position, size);
            position += horizontal ? new Vector2(size.X + spacing, 0) : new Vector2(0, size.Y + spacing);
        }
    }
}
