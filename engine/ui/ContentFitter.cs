using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Resizes its rectangle to fit its text or layout. It grows away from its anchor.</summary>
public class ContentFitter : Layout
{
    [Stored] bool fitWidth;
    [Stored] bool fitHeight = true;
    [Stored] float maxWidth = float.MaxValue;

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

    /// <summary>A text that is wider than this is shortened, if it allows that.</summary>
    public float MaxWidth
    {
        get => maxWidth;
        set => Set(ref maxWidth, value);
    }

    protected override void Arrange()
    {
        if (PreferredSize() is not { } size)
            return;

        var width = fitWidth ? Math.Min(size.X, maxWidth) : Rect.Width;
        var height = fitHeight ? size.Y : Rect.Height;
        Rect.Grow(new Vector2(width, height));
    }

    /// <summary>The size of the list or grid on the same object. Without one, the size of its text.</summary>
    Vector2? PreferredSize()
    {
        foreach (var layout in Rect.Layouts ?? [])
        {
            if (layout.Measure() is { } size)
                return size;
        }

        return Get<Text>()?.PreferredSize;
    }
}
