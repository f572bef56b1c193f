using System.Numerics;
using SkiaSharp;

namespace Ironveil.Engine;

/// <summary>
/// Draws the canvases. Every object directly below a canvas is a screen with its own picture, which is redrawn only
/// where something has changed.
/// </summary>
static class ScreenPainter
{
    /// <summary>
    /// How many frames the picture of a hidden screen is kept, for screens that are shown and hidden often.
    /// </summary>
    const int HiddenFrames = 120;

    static readonly List<ScreenPicture> Pictures = [];

    /// <summary>The screens of this frame, lowest first.</summary>
    static readonly List<ScreenPicture> Visible = [];

    static readonly Pen Pen = new();
    static int frame;

    /// <summary>How many areas of screens have been redrawn since the start. An unchanged screen adds none.</summary>
    internal static int AreasDrawn { get; set; }

    /// <summary>Marks an object, and everything below it, to be redrawn.</summary>
    public static void MarkChanged(UiRect rect)
    {
        for (var current = rect; current is not null; current = current.Parent as UiRect)
        {
            if (current.Picture is not { } picture)
                continue;

            picture.MarkChanged(rect);
            return;
        }
    }

    /// <summary>Draws everything that is shown, at the resolution of the target.</summary>
    public static void Draw(ScreenTarget target)
    {
        // A minimised window has no size.
        if (target.Width <= 0 || target.Height <= 0)
            return;

        frame++;
        Pen.Context = target.Context;
        Pen.Scale = DesignView.Scale(target.Width, target.Height);
        Pen.Origin = DesignView.Origin(target.Width, target.Height);
        Pen.Window = SKRect.Create(target.Width, target.Height);
        WindowSized.Fit(new Vector2(target.Width, target.Height) / Pen.Scale);
        Visible.Clear();
        Backdrop.TakeAll(target);
        for (var i = 0; i < Canvas.All.Count; i++)
            UpdateScreens(Canvas.All[i].Rect, target);

        for (var i = 0; i < Overlay.All.Count; i++)
        {
            if (Overlay.All[i].IsAboveAll)
                Update(Overlay.All[i].Rect, target, restPosition: null);
        }

        // Draw all pictures first with Skia, and then copy them to the window with raylib: switching between the two is
        // the slow part.
        target.BeginDrawingSheets();
        foreach (var picture in Visible)
            picture.DrawTo(target, Pen);

        target.EndDrawingSheets();
        DropHidden();
    }

    static void UpdateScreens(UiRect top, ScreenTarget target)
    {
        for (var i = 0; i < top.ChildCount; i++)
        {
            if (top.Child(i) is not UiRect screen)
                continue;

            if (!screen.Owner.IsShown)
            {
                // A screen that was just hidden may still be fading out.
                if (screen.Picture is { } last && screen.Owner.Get<Motion>() is { } motion
                    && last.FadeOut(motion.SecondsOut, RevealsPage(motion, top)))
                    Visible.Add(last);

                continue;
            }

            // At rest, a screen is centred on its canvas. It only leaves this position while it slides in or out.
            Update(screen, target, PositionOf(top));
            for (var j = 0; j < Overlay.All.Count; j++)
            {
                if (ReferenceEquals(Overlay.All[j].Screen, screen) && !Overlay.All[j].IsAboveAll)
                    Update(Overlay.All[j].Rect, target, restPosition: null);
            }
        }
    }

    /// <summary>Whether a hidden page reveals one that was already open below it, and no new one appears.</summary>
    static bool RevealsPage(Motion hidden, UiRect top)
    {
        if (hidden.Kind != MotionKind.Page)
            return false;

        for (var i = 0; i < top.ChildCount; i++)
        {
            if (top.Child(i).Owner.Get<Motion>() is { IsAppearing: true })
                return false;
        }

        return true;
    }

    /// <summary>Updates the picture of a screen, and lists it as visible if there is something to see.</summary>
    /// <param name="restPosition">The screen's position when it isn't moving, if known.</param>
    static void Update(UiRect screen, ScreenTarget target, Vector2? restPosition)
    {
        if (screen.Picture is null)
            Pictures.Add(screen.Picture = new ScreenPicture(screen));

        screen.Picture.LastFrame = frame;
        if (screen.Picture.Update(target, Pen, PositionOf(screen), restPosition))
            Visible.Add(screen.Picture);
    }

    /// <summary>Position of the pivot, in design units from the top left.</summary>
    static Vector2 PositionOf(UiRect rect) => new(rect.Position.X, DesignView.Height - rect.Position.Y);

    /// <summary>
    /// Draws the screens as they would look in a window of that size, in main memory, and returns a PNG file.
    /// </summary>
    public static byte[] TakePicture(int width, int height)
    {
        using var target = new MemoryTarget(width, height);
        target.Surface.Canvas.Clear(Theme.Color("ink0").ToSkia());
        Draw(target);
        using var image = target.Surface.Snapshot();
        using var data = image.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }

    static void DropHidden()
    {
        for (var i = Pictures.Count - 1; i >= 0; i--)
        {
            if (frame - Pictures[i].LastFrame > HiddenFrames)
                Drop(i);
        }
    }

    static void Drop(int index)
    {
        var picture = Pictures[index];
        picture.Root.Picture = null;
        picture.Dispose();
        Pictures.RemoveAt(index);
    }

    /// <summary>Frees everything on the GPU.</summary>
    public static void Reset()
    {
        Visible.Clear();
        Backdrop.Reset();
        while (Pictures.Count > 0)
            Drop(Pictures.Count - 1);
    }
}
