using SkiaSharp;

namespace Ironveil.Engine;

/// <summary>
/// A blurred picture of the scene behind a screen, taken once when the screen opens. While it covers the window, the
/// scene itself is not drawn.
/// </summary>
public sealed class Backdrop : Graphic
{
    /// <summary>In design units.</summary>
    const float Blur = 10;

    /// <summary>Window pixels per pixel of the blurred picture, which needs little detail.</summary>
    const int Coarseness = 4;

    static readonly List<Backdrop> Shown = [];

    /// <summary>The size of the window in the picture; 0 without a picture.</summary>
    (int Width, int Height) size;

    public Backdrop()
    {
        FillsWindow = true;
        TakesPointer = false;
    }

    internal SKImage? Picture { get; private set; }

    /// <summary>Whether one of them covers a whole window of that size.</summary>
    internal static bool Covers(int width, int height)
    {
        foreach (var backdrop in Shown)
        {
            if (backdrop.size == (width, height) && backdrop.IsAtRest)
                return true;
        }

        return false;
    }

    /// <summary>Whether the screen has finished opening. Until then the scene shows through it.</summary>
    bool IsAtRest
    {
        get
        {
            for (var current = Rect; current?.Parent is UiRect parent; current = parent)
            {
                var isMoved = current.LocalPosition.X != 0 || current.LocalPosition.Y != 0;
                if (isMoved || current.Opacity < 1 || current.LocalScale.X < 1)
                    return false;
            }

            return true;
        }
    }

    /// <summary>Takes the picture for all backdrops that have none yet.</summary>
    internal static void TakeAll(ScreenTarget target)
    {
        foreach (var backdrop in Shown)
        {
            if (backdrop.size != (target.Width, target.Height))
                backdrop.Take(target);
        }
    }

    void Take(ScreenTarget target)
    {
        DropPicture();
        // Another backdrop may already hide the scene, so use its picture.
        var other = Shown.Find(b => b.size == (target.Width, target.Height))?.Picture;
        using var scene = other is null ? target.CaptureScene() : null;
        if ((other ?? scene) is not { } source)
            return;

        var sampling = new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear);
        using var small = CreateSmallSurface(target);
        // Start from an opaque background, because the scene's opacity in the window means nothing.
        small.Canvas.Clear(SKColors.Black);
        small.Canvas.DrawImage(source,
            SKRect.Create((float)target.Width / Coarseness, (float)target.Height / Coarseness), sampling);
        Picture = small.Snapshot();
        if (other is null)
            BlurPicture(target);

        size = (target.Width, target.Height);
        Repaint();
    }

    static SKSurface CreateSmallSurface(ScreenTarget target)
    {
        var info = new SKImageInfo(Math.Max(1, target.Width / Coarseness), Math.Max(1, target.Height / Coarseness));
        return target.Context is null ? SKSurface.Create(info) : SKSurface.Create(target.Context, budgeted: true, info);
    }

    void BlurPicture(ScreenTarget target)
    {
        var blur = Blur * DesignView.Scale(target.Width, target.Height) / Coarseness;
        using var sharp = Picture;
        using var soft = CreateSmallSurface(target);
        using var filter = SKImageFilter.CreateBlur(blur, blur, SKShaderTileMode.Clamp);
        using var paint = new SKPaint { ImageFilter = filter };
        soft.Canvas.DrawImage(sharp, 0, 0, new SKSamplingOptions(SKFilterMode.Nearest), paint);
        Picture = soft.Snapshot();
    }

    protected internal override void WhenEnabled() => Shown.Add(this);

    protected internal override void WhenDisabled()
    {
        Shown.Remove(this);
        DropPicture();
    }

    void DropPicture()
    {
        Picture?.Dispose();
        Picture = null;
        size = default;
    }

    internal static void Reset()
    {
        foreach (var backdrop in Shown)
            backdrop.DropPicture();
    }
}
