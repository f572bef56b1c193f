using System.Numerics;
using SkiaSharp;

namespace Ironveil.Engine;

/// <summary>
/// Draws the canvases. What hangs directly below a canvas is a screen: each one has a picture of its own, which is only
/// drawn anew where something on it changed.
/// </summary>
static class ScreenPainter
{
    /// <summary>Frames that the picture of a hidden screen is kept, for those that come and go.</summary>
    const int FramesKept = 120;

    static readonly List<ScreenPicture> Pictures = [];
    static readonly Pen Pen = new();
    static int frame;

    /// <summary>Areas of screens that were drawn anew since the program began; a still screen adds none.</summary>
    internal static int AreasDrawn { get; set; }

    /// <summary>Something about the object or what is below it looks different.</summary>
    public static void MarkChanged(UiRect rect)
    {
        for (var at = rect; at is not null; at = at.Parent as UiRect)
        {
            if (at.Picture is not { } picture)
                continue;

            picture.Mark(rect);
            return;
        }
    }

    /// <summary>Draws everything that is shown, at the window's own pixels.</summary>
    /// <param name="context">The GPU that surfaces are made on; none draws in main memory.</param>
    public static void Draw(SKCanvas canvas, GRContext? context, int width, int height)
    {
        frame++;
        Pen.Context = context;
        Pen.Scale = DesignView.Scale(width, height);
        Pen.Origin = DesignView.Origin(width, height);
        Pen.Window = SKRect.Create(width, height);
        for (var i = 0; i < Canvas.All.Count; i++)
            DrawScreens(Canvas.All[i].Rect, canvas);

        DropHidden();
    }

    static void DrawScreens(UiRect top, SKCanvas canvas)
    {
        for (var i = 0; i < top.ChildCount; i++)
        {
            if (top.Child(i) is not UiRect screen)
                continue;

            if (!screen.Owner.Shown)
            {
                if (screen.Picture is { } last && screen.Owner.Get<Motion>() is { } motion)
                    last.DrawLeaving(canvas, motion.SecondsOut);

                continue;
            }

            Backdrop.Take(screen, canvas, Pen.Context, (int)Pen.Window.Width, (int)Pen.Window.Height);
            Draw(screen, canvas, PlaceOf(top));
            for (var j = 0; j < Overlay.All.Count; j++)
            {
                if (ReferenceEquals(Overlay.All[j].Screen, screen))
                    Draw(Overlay.All[j].Rect, canvas, null);
            }
        }
    }

    static void Draw(UiRect screen, SKCanvas canvas, Vector2? restPlace)
    {
        if (screen.Picture is null)
            Pictures.Add(screen.Picture = new ScreenPicture(screen));

        screen.Picture.LastFrame = frame;
        screen.Picture.Draw(canvas, Pen, PlaceOf(screen), restPlace);
    }

    /// <summary>Where the pivot is, in design units from the top left.</summary>
    static Vector2 PlaceOf(UiRect rect) => new(rect.Position.X, DesignView.Height - rect.Position.Y);

    /// <summary>What a window of that size would show, as a PNG file, drawn in main memory.</summary>
    public static byte[] TakePicture(int width, int height)
    {
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888));
        surface.Canvas.Clear(Theme.Color("ink0").ToSkia());
        Draw(surface.Canvas, null, width, height);
        using var image = surface.Snapshot();
        using var data = image.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }

    static void DropHidden()
    {
        for (var i = Pictures.Count - 1; i >= 0; i--)
        {
            if (frame - Pictures[i].LastFrame > FramesKept)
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

    /// <summary>Lets go of everything on the GPU.</summary>
    public static void Reset()
    {
        Backdrop.Reset();
        while (Pictures.Count > 0)
            Drop(Pictures.Count - 1);
    }
}
