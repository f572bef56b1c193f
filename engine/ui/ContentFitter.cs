using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Makes its rectangle as large as its text or its layout needs. It grows away from where it is anchored.</summary>
public class ContentFitter : Layout
{
    [Stored] bool fitWidth;
    [Stored] bool fitHeight = true;
    [Stored] float mostWidth = float.MaxValue;

    public bool FitWidth
    {
        get => fitWidth;
        set => Set(ref fitWidth, value);
    }

    public bool FitHeight
    {
        get => fitHeight;
        set => Set(ref fitHeight, value);
    }

    /// <summary>A wider text is shortened, if it may be.</summary>
    public float MostWidth
    {
        get => mostWidth;
        set => Set(ref mostWidth, value);
    }

    protected override void Arrange()
    {
        if (Wanted() is { } wanted)
            Rect.Grow(new Vector2(fitWidth ? Math.Min(wanted.X, mostWidth) : Rect.Width, fitHeight ? wanted.Y : Rect.Height));
    }

    Vector2? Wanted()
    {
        foreach (var layout in Rect.Layouts ?? [])
        {
            if (layout.Measure() is { } size)
                return size;
        }

        return Get<Text>()?.PreferredSize;
    }
}
