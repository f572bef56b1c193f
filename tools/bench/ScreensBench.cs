/*
 * Times a page of 300 controls in a window against an empty frame and against the same shapes
 * drawn directly with SkiaSharp. Run warms up, times the unchanged page, counts what drawing it
 * allocates, lays out and paints, and last times the page when all of it has changed. MakeScreen
 * builds the page and DrawDirectly its counterpart. Both place their plates with PositionOf, but
 * repeat the other sizes, so a change to one needs the same change in the other.
 */
using Raylib_cs;
using SkiaSharp;

namespace Ironveil.Tools;

/// <summary>Measures how fast the controls of a screen are drawn.</summary>
static class ScreensBench
{
    /// <summary>
    /// A page of 300 controls over a visible scene: 100 panels, 100 buttons and 100 texts. Unchanged, it should cost
    /// next to nothing. If everything changes, it should cost little more than drawing the same shapes directly with
    /// the drawing library.
    /// </summary>
    public static void Run()
    {
        if (!CanDraw("screens"))
            return;

        var host = new WindowHost("bench", ScreenWidth, ScreenHeight);
        using var surface = new ScreenSurface();
        var screen = MakeScreen();
        void Frame(Action draw)
        {
            Raylib.BeginDrawing();
            Raylib.ClearBackground(new Raylib_cs.Color(17, 24, 27, 255));
            // Draw something in every frame, because the first thing drawn wakes the GPU or the threads that
            // emulate one.
            Raylib.DrawRectangle(0, 0, 8, 8, new Raylib_cs.Color(255, 255, 255, 255));
            // Raylib only collects the rectangle until its batch is flushed. Without this, it
            // could be drawn after the page and lie over it.
            Rlgl.DrawRenderBatchActive();
            draw();
            surface.Finish();
            Raylib.EndDrawing();
        }

        void Draw() => surface.Draw(ScreenWidth, ScreenHeight);

        const int runs = 120;
        // Let transitions finish, and let the runtime optimise the code that runs often.
        for (var i = 0; i < 300; i++)
        {
            World.RunFrame(1 / 60f);
            Frame(Draw);
        }

        // The empty frame holds the cost that all frames share, so it is subtracted from the other
        // medians below.
        var (empty, still) = Medians(runs, () => Frame(() => { }), () => Frame(Draw));
        var areas = ScreenPainter.AreasDrawn;
        var layouts = Layout.Runs;
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        // Calls the painter without Frame, because turning Draw into a delegate for Frame
        // allocates and would be counted here.
        for (var i = 0; i < runs; i++)
            ScreenPainter.Draw(surface);

        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        areas = ScreenPainter.AreasDrawn - areas;
        layouts = Layout.Runs - layouts;
        var (direct, changed) = Medians(runs, () => Frame(() => DrawDirectly(surface)), () =>
        {
            ScreenPainter.MarkChanged(screen);
            Frame(Draw);
        });

        Print("screens.still", still - empty, "ms");
        // Divided as a double, so that even a rare allocation breaks the limit: 60 bytes in 120
        // runs give 0.5, not 0.
        Print("screens.still.bytes", (double)bytes / runs, "bytes", limit: 0);
        Print("screens.still.layouts", layouts, "runs", limit: 0);
        Print("screens.still.drawn", areas, "areas", limit: 0);
        // With 1 ms empty, 3 ms direct and 4 ms changed, this is 3 / 2 = 1.5, just at the limit.
        Print("screens.changed.ratio", (changed - empty) / (direct - empty), "times", limit: 1.5);
        host.Close();
    }

    const int PlateWidth = 112;
    const int PlateHeight = 84;

    /// <summary>
    /// Ten plates in a row, with gaps of 8. Index 23 is column 3 of row 2, at (64 + 3 * 120, 128 +
    /// 2 * 92) = (424, 312).
    /// </summary>
    static (float X, float Y) PositionOf(int index) =>
        (64 + index % 10 * (PlateWidth + 8), 128 + index / 10 * (PlateHeight + 8));

    static UiRect MakeScreen()
    {
        var canvas = Canvas.Create("Canvas");
        var screen = SceneObject.Create("Screen", canvas.Transform);
        var rect = (UiRect)screen.Transform;
        rect.Size = new System.Numerics.Vector2(1920, 1080);
        for (var i = 0; i < 100; i++)
        {
            var (x, y) = PositionOf(i);
            var panel = SceneObject.Create("Panel", rect).Add<Panel>();
            panel.Look = "panel";
            panel.Rect.PlaceFromTopLeft(new(x, y), new(PlateWidth, PlateHeight));
            var button = SceneObject.Create("Button", panel.Transform).Add<Button>();
            button.Look = "plain";
            button.Rect.PlaceFromTopLeft(new(8, 8), new(PlateWidth - 16, 48));
            var text = SceneObject.Create("Text", button.Transform).Add<Text>();
            text.Style = "small";
            text.Value = "Item " + i;
            text.Rect.Fill(12);
        }

        return rect;
    }

    /// <summary>
    /// Scaled here because the texts are drawn after the canvas's scale is restored: a width of
    /// 1280 gives a size of 13.3.
    /// </summary>
    static readonly SKFont DirectFont = new(SKTypeface.FromFamilyName("Roboto"),
        20 * ScreenWidth / 1920f)
    { Subpixel = true };
    /// <summary>
    /// Built once, so the timing leaves out making the texts. Must stay below DirectFont, as static
    /// fields are initialised from top to bottom.
    /// </summary>
    static readonly SKTextBlob[] DirectTexts = Enumerable.Range(0, 100)
        .Select(i => SKTextBlob.Create("Item " + i, DirectFont)!)
        .ToArray();
    static ScreenSheet? directSheet;

    /// <summary>Draws the same 200 panels with their outlines and the same 100 texts directly.</summary>
    static void DrawDirectly(ScreenSurface window)
    {
        directSheet ??= window.MakeSheet(ScreenWidth, ScreenHeight);
        var canvas = directSheet.Canvas;
        // Raylib has used OpenGL since Skia last did, so Skia must forget the state it remembers.
        window.Context.ResetContext();
        // The sheet is kept between calls, and the translucent fills would add up on it.
        canvas.Clear();
        canvas.Save();
        canvas.Scale(ScreenWidth / 1920f);
        using var fill = new SKPaint { IsAntialias = true };
        using var line = new SKPaint { IsAntialias = true, IsStroke = true, StrokeWidth = 1.5f };
        for (var i = 0; i < 100; i++)
        {
            var (x, y) = PositionOf(i);
            fill.Color = new SKColor(17, 24, 27, 225);
            line.Color = new SKColor(255, 255, 255, 26);
            canvas.DrawRoundRect(x, y, PlateWidth, PlateHeight, 4, 4, fill);
            canvas.DrawRoundRect(x + 0.5f, y + 0.5f, PlateWidth - 1, PlateHeight - 1, 4, 4, line);
            fill.Color = new SKColor(255, 255, 255, 23);
            line.Color = new SKColor(255, 255, 255, 41);
            canvas.DrawRoundRect(x + 8, y + 8, PlateWidth - 16, 48, 4, 4, fill);
            canvas.DrawRoundRect(x + 8.5f, y + 8.5f, PlateWidth - 17, 47, 4, 4, line);
        }

        canvas.Restore();
        fill.Color = SKColors.White;
        for (var i = 0; i < 100; i++)
        {
            var (x, y) = PositionOf(i);
            // 20 is the button's inset of 8 plus the text's 12; 38 leads down to the baseline.
            canvas.DrawText(DirectTexts[i], (x + 20) * ScreenWidth / 1920f, (y + 38) * ScreenWidth / 1920f, fill);
        }

        window.BeginDrawingSheets();
        window.DrawSheet(directSheet, SKRect.Create(ScreenWidth, ScreenHeight), SKMatrix.Identity, 1);
        window.EndDrawingSheets();
    }
}
