using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Makes its rectangle as large as its text or its layout needs. It grows away from where it is anchored.</summary>
public class ContentFitter : Layout
{
    [Stored] bool fitWidth;
    [Stored] bool fitHeight = true;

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

    protected override void Arrange()
    {
        if (Wanted() is { } wanted)
            Rect.Grow(new Vector2(fitWidth ? wanted.X : Rect.Width, fitHeight ? wanted.Y : Rect.Height));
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
