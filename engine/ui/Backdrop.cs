using SkiaSharp;

namespace Ironveil.Engine;

/// <summary>
/// The scene behind the screens as it was when this came up, blurred once. The scene itself is not drawn meanwhile.
/// </summary>
public sealed class Backdrop : Graphic
{
    /// <summary>Design units.</summary>
    const float Blur = 10;

    /// <summary>A blurred picture needs few pixels.</summary>
    const int Coarseness = 4;

    static readonly List<Backdrop> Shown = [];

    (int Width, int Height) size;

    public Backdrop()
    {
        FillsWindow = true;
        TakesPointer = false;
    }

    internal SKImage? Picture { get; private set; }

    /// <summary>Whether one covers all of a window of that size.</summary>
    internal static bool Covers(int width, int height)
    {
        foreach (var backdrop in Shown)
        {
            if (backdrop.size == (width, height) && backdrop.IsAtRest)
                return true;
        }

        return false;
    }

    /// <summary>A page that still comes in lets the scene through.</summary>
    bool IsAtRest
    {
        get
        {
            for (var at = Rect; at?.Parent is UiRect above; at = above)
            {
                if (at.Opacity < 1 || at.LocalScale.X < 1 || at.LocalPosition.Y != 0 || at.LocalPosition.X != 0)
                    return false;
            }

            return true;
        }
    }

    /// <summary>Keeps what the window shows below a screen, for the backdrops on it that have no picture yet.</summary>
    internal static void Take(UiRect screen, SKCanvas window, GRContext? context, int width, int height)
    {
        foreach (var backdrop in Shown)
        {
            if (backdrop.size != (width, height) && backdrop.Owner.IsWithin(screen.Owner))
                backdrop.Take(window, context, width, height);
        }
    }

    void Take(SKCanvas window, GRContext? context, int width, int height)
    {
        Drop();
        // Below another page lies its picture of the scene, sharp buttons and all.
        var other = Shown.Find(b => b.size == (width, height))?.Picture;
        using var behind = other is null ? window.Surface?.Snapshot() : null;
        if ((other ?? behind) is not { } source)
            return;

        var info = new SKImageInfo(width / Coarseness, height / Coarseness);
        using var small = context is null ? SKSurface.Create(info) : SKSurface.Create(context, true, info);
        var blur = Blur * DesignView.Scale(width, height) / Coarseness;
        using var filter = SKImageFilter.CreateBlur(blur, blur, SKShaderTileMode.Clamp);
        using var paint = new SKPaint { ImageFilter = other is null ? filter : null };
        small.Canvas.DrawImage(source, SKRect.Create(info.Width, info.Height), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear), paint);
        Picture = small.Snapshot();
        size = (width, height);
        Repaint();
    }

    protected internal override void WhenEnabled() => Shown.Add(this);

    protected internal override void WhenDisabled()
    {
        Shown.Remove(this);
        Drop();
    }

    void Drop()
    {
        Picture?.Dispose();
        Picture = null;
        size = default;
    }

    internal static void Reset()
    {
        foreach (var backdrop in Shown)
            backdrop.Drop();
    }
}
