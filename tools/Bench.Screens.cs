/*
 * Measures what a user interface costs when nothing changes, when all of it is marked changed, and
 * when like shapes are drawn by hand. Screens times whole window frames through Frame and
 * subtracts the time of a frame whose screen is inactive. DrawDirectly is the yardstick; it shares
 * PlaceOf with MakeScreen, so both put their plates in the same places. The counters are read
 * between phases, so the order of the phases decides what each difference contains.
 */
using Raylib_cs;
using SkiaSharp;

namespace Ironveil.Tools;

static partial class Bench
{
    const int ScreenWidth = 1280;
    const int ScreenHeight = 720;

    /// <summary>
    /// A screen of 300 controls, 100 plates, buttons and texts each: left alone it should cost next to nothing; changed
    /// everywhere it should cost hardly more than the same shapes drawn straight with the drawing library.
    /// </summary>
    static void Screens()
    {
        if (!WindowHost.HasDisplay)
        {
            Console.Error.WriteLine("screens: needs a display");
            return;
        }

        var host = new WindowHost("bench", ScreenWidth, ScreenHeight);
        using var surface = new ScreenSurface();
        var screen = MakeScreen();
        void Frame(Action draw)
        {
            Raylib.BeginDrawing();
            Raylib.ClearBackground(new Raylib_cs.Color(17, 24, 27, 255));
            draw();
            surface.Finish();
            Raylib.EndDrawing();
        }

        void Draw() => surface.Draw(ScreenWidth, ScreenHeight);

        const int runs = 120;
        Frame(Draw);
        screen.Owner.SetActive(false);
        // With the screen inactive this is the price of clearing, finishing and presenting alone,
        // which is later subtracted from the other three medians.
        var empty = Median(runs, () => Frame(Draw));
        screen.Owner.SetActive(true);
        World.RunFrame(1 / 60f);
        Frame(Draw);
        var still = Median(runs, () => Frame(Draw));

        var areas = ScreenPainter.AreasDrawn;
        var layouts = Layout.Runs;
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        // Calls the painter without Frame, so that allocations of the window calls and of the
        // delegates stay out of the count.
        for (var i = 0; i < runs; i++)
            ScreenPainter.Draw(surface.Canvas, surface.Context, ScreenWidth, ScreenHeight);

        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        var changed = Median(runs, () =>
        {
            ScreenPainter.MarkChanged(screen);
            Frame(Draw);
        });
        var direct = Median(runs, () => Frame(() => DrawDirectly(surface)));

        Print("screens.still", still - empty, "ms", 1);
        Print("screens.still.bytes", (double)bytes / runs, "bytes", 0);
        Print("screens.still.layouts", Layout.Runs - layouts, "runs", 0);
        // Median runs its work once more as a warm-up, so the changed phase draws 120 + 1 frames.
        // One area for each of them is taken off. The rest should be 0: an area drawn by the loop
        // above, or a second one in a changed frame, shows up here.
        Print("screens.still.drawn", ScreenPainter.AreasDrawn - areas - runs - 1, "areas", 0);
        Print("screens.changed", changed - empty, "ms", 0);
        Print("screens.changed.direct", direct - empty, "ms", 0);
        Print("screens.changed.ratio", (changed - empty) / (direct - empty), "times", 1.5);
        host.Close();
    }

    /// <summary>
    /// Places are in units of a 1920 x 1080 layout, ten to a row. Index 37 is column 7 of row 3 and
    /// gives (1328, 336); the plate of index 99 ends at (1872, 1042), still inside.
    /// </summary>
    static (float X, float Y) PlaceOf(int index) => (40 + index % 10 * 184, 30 + index / 10 * 102);

    static UiRect MakeScreen()
    {
        var canvas = Canvas.Create("Canvas");
        var screen = SceneObject.Create("Screen", canvas.Transform);
        var rect = (UiRect)screen.Transform;
        rect.Size = new System.Numerics.Vector2(1920, 1080);
        for (var i = 0; i < 100; i++)
        {
            var (x, y) = PlaceOf(i);
            var panel = SceneObject.Create("Panel", rect).Add<Panel>();
            panel.Look = "panel";
            panel.Rect.PlaceFromTopLeft(new(x, y), new(176, 94));
            var button = SceneObject.Create("Button", panel.Transform).Add<Button>();
            button.Look = "plain";
            button.Rect.PlaceFromTopLeft(new(8, 8), new(160, 48));
            var text = SceneObject.Create("Text", button.Transform).Add<Text>();
            text.Style = "small";
            text.Value = "Button " + i;
            text.Rect.Fill(12);
        }

        return rect;
    }

    /// <summary>
    /// The font has its final size, 20 * 1280 / 1920 = 13.3 pixels. It has to stand before
    /// DirectTexts, because static initialisers run in textual order and the blobs need it.
    /// </summary>
    static readonly SKFont DirectFont = new(SKTypeface.FromFamilyName("Roboto"), 20 * ScreenWidth / 1920f) { Subpixel = true };
    static readonly SKTextBlob[] DirectTexts = Enumerable.Range(0, 100).Select(i => SKTextBlob.Create("Button " + i, DirectFont)!).ToArray();
    static SKSurface? directSurface;

    /// <summary>The same 200 plates with their hairlines, and the same 100 texts, by hand.</summary>
    static void DrawDirectly(ScreenSurface window)
    {
        // Made by the first call, which is Median's warm-up, and then reused, so its creation
        // isn't in the timed frames.
        directSurface ??= SKSurface.Create(window.Context, true, new SKImageInfo(ScreenWidth, ScreenHeight));
        var canvas = directSurface.Canvas;
        canvas.Clear();
        canvas.Save();
        canvas.Scale(ScreenWidth / 1920f);
        using var fill = new SKPaint { IsAntialias = true };
        using var line = new SKPaint { IsAntialias = true, IsStroke = true, StrokeWidth = 1.5f };
        for (var i = 0; i < 100; i++)
        {
            var (x, y) = PlaceOf(i);
            fill.Color = new SKColor(17, 24, 27, 225);
            line.Color = new SKColor(255, 255, 255, 26);
            canvas.DrawRoundRect(x, y, 176, 94, 4, 4, fill);
            canvas.DrawRoundRect(x + 0.5f, y + 0.5f, 175, 93, 4, 4, line);
            fill.Color = new SKColor(255, 255, 255, 23);
            line.Color = new SKColor(255, 255, 255, 41);
            canvas.DrawRoundRect(x + 8, y + 8, 160, 48, 4, 4, fill);
            canvas.DrawRoundRect(x + 8.5f, y + 8.5f, 159, 47, 4, 4, line);
        }

        canvas.Restore();
        fill.Color = SKColors.White;
        for (var i = 0; i < 100; i++)
        {
            var (x, y) = PlaceOf(i);
            // The scale ended with Restore and the font already has its final size, so only the
            // position is scaled here: text 0 starts at (60 * 2 / 3, 68 * 2 / 3) = (40, 45.3).
            canvas.DrawText(DirectTexts[i], (x + 20) * ScreenWidth / 1920f, (y + 38) * ScreenWidth / 1920f, fill);
        }

        window.Canvas.DrawSurface(directSurface, 0, 0);
        window.Flush();
    }
}
