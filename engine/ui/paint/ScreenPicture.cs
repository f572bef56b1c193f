using System.Numerics;
using SkiaSharp;

namespace Ironveil.Engine;

/// <summary>
/// What one screen last looked like, in a surface of its own. Only the areas where something changed are drawn anew. A
/// screen that moves or fades as a whole is not drawn anew at all.
/// </summary>
sealed class ScreenPicture(UiRect root) : IDisposable
{
    /// <summary>More changes than this are cheaper to draw as one.</summary>
    const int MostChanges = 64;

    const int MostDamage = 6;
    const int MostCovered = 8;

    /// <summary>Pixels that are drawn beyond the window's edges, since pages slide in from the side.</summary>
    const int Margin = 64;

    readonly List<UiRect> changed = [];
    readonly List<UiRect> moving = [];
    readonly AreaList damage = new(MostDamage);

    /// <summary>Where anything is drawn at all. A match shows little at its edges, and the rest need not be laid over the scene.</summary>
    readonly AreaList covered = new(MostCovered);
    readonly SKPaint paint = new();
    SKSurface? surface;
    SKRectI bounds;
    Vector2 home;
    Vector2 origin;
    float scale;
    float x;
    float y;
    SKMatrix drawnTurn = SKMatrix.Identity;
    SKMatrix lastTurn = SKMatrix.Identity;
    bool allChanged = true;
    double lastTime;
    float lastOpacity;

    public UiRect Root => root;

    /// <summary>The last frame in which it was on the window.</summary>
    public int LastFrame { get; set; }

    public void Mark(UiRect rect)
    {
        if (allChanged || rect.IsMarked)
            return;

        if (ReferenceEquals(rect, root) || changed.Count >= MostChanges)
        {
            allChanged = true;
            return;
        }

        rect.IsMarked = true;
        changed.Add(rect);
    }

    /// <summary>Fades out what the screen looked like when it was hidden.</summary>
    public void DrawLeaving(SKCanvas canvas, double seconds)
    {
        var share = (float)((Clock.Now - lastTime) / seconds);
        if (surface is null || share >= 1)
            return;

        paint.ColorF = new SKColorF(1, 1, 1, lastOpacity * (1 - share));
        for (var i = 0; i < covered.Count; i++)
            DrawPart(canvas, covered[i]);
    }

    /// <summary>Puts the screen onto the window's canvas, after bringing its picture up to date.</summary>
    /// <param name="place">Where its pivot is now, in design units from the top left.</param>
    /// <param name="restPlace">Where it is when it rests, if that is known; the picture is drawn for that place.</param>
    public void Draw(SKCanvas canvas, Pen pen, Vector2 place, Vector2? restPlace)
    {
        (lastTime, lastOpacity) = (Clock.Now, root.Opacity);
        if (root.Opacity <= 0)
            return;

        if (surface is null || restPlace is not null && restPlace != home)
        {
            home = restPlace ?? place;
            allChanged = true;
        }

        var offset = (place - home) * pen.Scale;
        (x, y) = (MathF.Round(offset.X), MathF.Round(offset.Y));
        Update(pen);
        if (surface is null)
            return;

        paint.ColorF = new SKColorF(1, 1, 1, root.Opacity);
        var turn = root.Turn();
        if (turn == drawnTurn)
        {
            for (var i = 0; i < covered.Count; i++)
                DrawPart(canvas, covered[i]);

            if (y > 0)
                DrawGap(canvas, pen.Window.Width);

            return;
        }

        var (middleX, middleY) = (home.X * pen.Scale + pen.Origin.X, home.Y * pen.Scale + pen.Origin.Y);
        canvas.Save();
        canvas.Translate(middleX + x, middleY + y);
        canvas.Concat(turn.PreConcat(drawnTurn.Invert()));
        canvas.DrawSurface(surface, bounds.Left - middleX, bounds.Top - middleY, new SKSamplingOptions(SKFilterMode.Linear), paint);
        canvas.Restore();
    }

    /// <summary>A page that rises leaves a strip free above it; its background is seen there as it will be.</summary>
    void DrawGap(SKCanvas canvas, float width)
    {
        canvas.Save();
        canvas.ClipRect(SKRect.Create(width, y));
        canvas.DrawSurface(surface, bounds.Left, bounds.Top, paint);
        canvas.Restore();
    }

    void DrawPart(SKCanvas canvas, SKRect part)
    {
        part.Offset(x, y);
        canvas.Save();
        canvas.ClipRect(part);
        canvas.DrawSurface(surface, bounds.Left + x, bounds.Top + y, paint);
        canvas.Restore();
    }

    void Update(Pen pen)
    {
        foreach (var rect in moving)
            Mark(rect);

        moving.Clear();
        // A screen that grows while it opens is drawn once, at its full size. One that stays smaller gets sharp again.
        var turn = root.Turn();
        if (turn != drawnTurn && turn == lastTurn)
        {
            drawnTurn = turn;
            allChanged = true;
        }

        lastTurn = turn;
        if (scale != pen.Scale || origin != pen.Origin)
        {
            (scale, origin) = (pen.Scale, pen.Origin);
            allChanged = true;
        }

        if (!allChanged && changed.Count == 0)
            return;

        var painter = new TreePainter(pen, this, root, home, drawnTurn);
        damage.Clear();
        if (!allChanged)
        {
            foreach (var rect in changed)
                Remeasure(painter, rect);
        }

        if (allChanged || !Holds(root.Drawn, pen))
        {
            covered.Clear();
            pen.Covered = covered;
            painter.Measure(root);
            pen.Covered = null;
            Prepare(pen);
            damage.Clear();
            damage.Add(bounds);
        }

        foreach (var rect in changed)
            rect.IsMarked = false;

        changed.Clear();
        allChanged = false;
        if (surface is null)
            return;

        for (var i = 0; i < damage.Count; i++)
        {
            var area = damage[i];
            var canvas = surface.Canvas;
            canvas.Save();
            canvas.Translate(-bounds.Left, -bounds.Top);
            canvas.ClipRect(area);
            canvas.Clear();
            painter.Draw(canvas, area);
            canvas.Restore();
            ScreenPainter.AreasDrawn++;
        }
    }

    /// <summary>Marks as damaged what a changed object covered and what it covers now.</summary>
    void Remeasure(TreePainter painter, UiRect rect)
    {
        damage.Add(rect.Drawn);
        painter.Measure(rect);
        damage.Add(rect.Drawn);
        covered.Add(rect.Drawn);
    }

    SKRect Visible(SKRect drawn, Pen pen, int margin)
    {
        var window = pen.Window;
        window.Offset(-x, -y);
        window.Inflate(margin, margin);
        return SKRect.Intersect(drawn, window);
    }

    bool Holds(SKRect drawn, Pen pen)
    {
        var needed = Visible(drawn, pen, 0);
        return needed.IsEmpty || surface is not null && new SKRect(bounds.Left, bounds.Top, bounds.Right, bounds.Bottom).Contains(needed);
    }

    void Prepare(Pen pen)
    {
        var visible = Visible(root.Drawn, pen, Margin);
        if (visible.IsEmpty)
        {
            surface?.Dispose();
            surface = null;
            return;
        }

        var wanted = SKRectI.Ceiling(visible, true);
        if (surface is not null && wanted == bounds)
            return;

        bounds = wanted;
        surface?.Dispose();
        var info = new SKImageInfo(bounds.Width, bounds.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        surface = pen.Context is null ? SKSurface.Create(info) : SKSurface.Create(pen.Context, true, info);
    }

    /// <summary>Has to be drawn again in the next frame, since it moves by itself.</summary>
    public void KeepMoving(UiRect rect)
    {
        if (!moving.Contains(rect))
            moving.Add(rect);
    }

    public void Dispose()
    {
        foreach (var rect in changed)
            rect.IsMarked = false;

        surface?.Dispose();
        paint.Dispose();
    }
}
