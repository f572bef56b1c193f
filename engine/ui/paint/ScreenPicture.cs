using System.Numerics;
using SkiaSharp;

namespace Ironveil.Engine;

/// <summary>
/// The rendered picture of one screen. Only the areas that have changed are redrawn. Moving or fading the whole
/// screen redraws nothing.
/// </summary>
sealed class ScreenPicture(UiRect root) : IDisposable
{
    /// <summary>With more changes than this, redrawing everything at once is faster.</summary>
    const int MaxChanges = 64;

    /// <summary>
    /// After this many changes, the next one inside a scroll view redraws the whole view, for example when all rows of
    /// a list move.
    /// </summary>
    const int MaxChangesInView = 16;

    const int MaxDamageAreas = 6;
    const int MaxCoveredAreas = 8;

    /// <summary>Pixels drawn beyond the edges of the window, since pages slide in from the side.</summary>
    const int Margin = 64;

    /// <summary>The objects that have changed since the last frame.</summary>
    readonly List<UiRect> changed = [];

    /// <summary>The animated objects, which change again in the next frame.</summary>
    readonly List<UiRect> moving = [];

    /// <summary>The areas to redraw in this frame.</summary>
    readonly AreaList damage = new(MaxDamageAreas);

    /// <summary>
    /// The areas that contain anything. In a match most of the screen is empty and doesn't have to be copied over the
    /// scene.
    /// </summary>
    readonly AreaList covered = new(MaxCoveredAreas);
    ScreenSheet? sheet;

    /// <summary>The area of the window that the sheet covers while the screen is at rest, in pixels.</summary>
    SKRectI bounds;

    /// <summary>Position of the pivot at rest, in design units. The picture is drawn for that position.</summary>
    Vector2 restPivot;

    /// <summary>The origin of the pen when the picture was drawn.</summary>
    Vector2 origin;

    /// <summary>The scale of the pen when the picture was drawn.</summary>
    float scale;

    /// <summary>How far the screen is from its rest position now, in pixels.</summary>
    float x;
    float y;

    /// <summary>The scale and rotation of the screen when the picture was drawn.</summary>
    SKMatrix drawnTransform = SKMatrix.Identity;

    /// <summary>The scale and rotation of the screen in the last frame.</summary>
    SKMatrix lastTransform = SKMatrix.Identity;
    bool allChanged = true;
    float opacity;

    /// <summary>When the screen was last shown.</summary>
    double lastTime;

    /// <summary>When the screen started to fade out; null while it is shown.</summary>
    double? hidingTime;

    /// <summary>Whether there was a complete page below the screen when it was hidden.</summary>
    bool wasAbovePage;

    /// <summary>Its opacity when it was last shown.</summary>
    float lastOpacity;

    /// <summary>The frame of the game in which it was last shown. A minimised window skips frames.</summary>
    int lastShownFrame;

    public UiRect Root => root;

    /// <summary>The last frame in which it was visible.</summary>
    public int LastFrame { get; set; }

    public void MarkChanged(UiRect rect)
    {
        if (allChanged || rect.IsMarked)
            return;

        if (ViewAround(rect) is { } view)
        {
            if (view.IsMarked)
                return;

            if (changed.Count >= MaxChangesInView)
            {
                RemoveChangesIn(view);
                rect = view;
            }
        }

        if (ReferenceEquals(rect, root) || changed.Count >= MaxChanges)
        {
            allChanged = true;
            return;
        }

        rect.IsMarked = true;
        changed.Add(rect);
    }

    /// <summary>The nearest object above that clips its content.</summary>
    UiRect? ViewAround(UiRect rect)
    {
        for (var current = rect; !ReferenceEquals(current, root) && current.Parent is UiRect above; current = above)
        {
            if (above.Clips && !ReferenceEquals(above, root))
                return above;
        }

        return null;
    }

    void RemoveChangesIn(UiRect view)
    {
        for (var i = changed.Count - 1; i >= 0; i--)
        {
            if (!ReferenceEquals(ViewAround(changed[i]), view))
                continue;

            changed[i].IsMarked = false;
            changed.RemoveAt(i);
        }
    }

    /// <summary>
    /// Fades out a hidden screen. Returns false when the fade has ended. The first frame still shows all of it, because
    /// what replaces it is usually not visible yet, and the next frame can take long. Then it fades slowly at first, so
    /// that the scene doesn't shine through both.
    /// </summary>
    /// <param name="revealsPage">
    /// Whether there is a complete page below it. The screen then fades at once and quickly, because the menus of that
    /// page may already lie over its texts.
    /// </param>
    public bool FadeOut(double seconds, bool revealsPage)
    {
        if (hidingTime is null)
        {
            // It was hidden while the window was minimised, so the player has long been somewhere else.
            if (Clock.Frame - lastShownFrame > 1)
                return false;

            wasAbovePage = revealsPage;
            hidingTime = revealsPage ? lastTime : Clock.Now;
        }

        var progress = (float)((Clock.Now - hidingTime.Value) / seconds);
        opacity = lastOpacity * (wasAbovePage ? MathF.Pow(1 - progress, 3) : 1 - MathF.Pow(progress, 3));
        return sheet is not null && progress < 1;
    }

    /// <summary>Updates the picture. Returns false if there is nothing to see.</summary>
    /// <param name="position">Current position of the pivot, in design units from the top left.</param>
    /// <param name="restPosition">Its position at rest, if known. The picture is drawn for that position.</param>
    public bool Update(ScreenTarget target, Pen pen, Vector2 position, Vector2? restPosition)
    {
        hidingTime = null;
        lastTime = Clock.Now;
        lastShownFrame = Clock.Frame;
        lastOpacity = root.Opacity;
        opacity = root.Opacity;
        if (opacity <= 0)
            return false;

        if (sheet is null || restPosition is not null && restPosition != restPivot)
        {
            restPivot = restPosition ?? position;
            allChanged = true;
        }

        var offset = (position - restPivot) * pen.Scale;
        x = MathF.Round(offset.X);
        y = MathF.Round(offset.Y);
        Redraw(target, pen);
        return sheet is not null;
    }

    /// <summary>Draws the picture onto the target.</summary>
    public void DrawTo(ScreenTarget target, Pen pen)
    {
        var transform = root.LocalMatrix();
        if (transform != drawnTransform)
        {
            // The screen's scale or rotation has changed since it was drawn. Change the whole picture by the
            // difference, around the pivot.
            var pivotX = restPivot.X * pen.Scale + pen.Origin.X;
            var pivotY = restPivot.Y * pen.Scale + pen.Origin.Y;
            var placement = SKMatrix.CreateTranslation(pivotX + x, pivotY + y)
                .PreConcat(transform.PreConcat(drawnTransform.Invert()))
                .PreConcat(SKMatrix.CreateTranslation(bounds.Left - pivotX, bounds.Top - pivotY));
            target.DrawSheet(sheet!, SKRect.Create(bounds.Width, bounds.Height), placement, opacity);
            return;
        }

        for (var i = 0; i < covered.Count; i++)
            DrawPart(target, covered[i], x, y);

        // A page that slides up into place is still too low. The strip above it shows the top of the page's picture at
        // rest, so that its background reaches the edge of the window.
        if (y > 0)
            DrawPart(target, SKRect.Create(pen.Window.Width, y), right: 0, down: 0);
    }

    void DrawPart(ScreenTarget target, SKRect part, float right, float down)
    {
        part = SKRect.Intersect(part, bounds);
        if (part.IsEmpty)
            return;

        part.Offset(-bounds.Left, -bounds.Top);
        target.DrawSheet(sheet!, part, SKMatrix.CreateTranslation(bounds.Left + right, bounds.Top + down), opacity);
    }

    /// <summary>
    /// Redraws the areas that changed objects covered before and cover now. Everything is redrawn if the whole screen
    /// has changed, or if something visible lies outside the picture.
    /// </summary>
    void Redraw(ScreenTarget target, Pen pen)
    {
        foreach (var rect in moving)
            MarkChanged(rect);

        moving.Clear();
        CheckResolution(pen);
        if (!allChanged && changed.Count == 0)
            return;

        var painter = new TreePainter(pen, this, root, restPivot, drawnTransform);
        damage.Clear();
        var isAnyGone = false;
        if (!allChanged)
        {
            foreach (var rect in changed)
                isAnyGone |= Remeasure(painter, rect);
        }

        // Measuring an object has also extended the drawn area of the root.
        if (allChanged || !Contains(root.Drawn, pen))
        {
            MeasureCoveredAreas(painter, pen);
            PrepareSheet(target, pen);
            damage.Clear();
            damage.Add(bounds);
        }
        else if (isAnyGone)
        {
            MeasureCoveredAreas(painter, pen);
        }

        foreach (var rect in changed)
            rect.IsMarked = false;

        changed.Clear();
        allChanged = false;
        if (sheet is not null)
            RedrawDamage(painter, sheet.Canvas);
    }

    /// <summary>Marks everything as changed if the scale of the screen or of the window has changed.</summary>
    void CheckResolution(Pen pen)
    {
        // A screen that grows while opening is drawn once at its full size. One that stays smaller is redrawn
        // sharply.
        var transform = root.LocalMatrix();
        if (transform != drawnTransform && transform == lastTransform)
        {
            drawnTransform = transform;
            allChanged = true;
        }

        lastTransform = transform;
        if (scale != pen.Scale || origin != pen.Origin)
        {
            scale = pen.Scale;
            origin = pen.Origin;
            allChanged = true;
        }
    }

    void RedrawDamage(in TreePainter painter, SKCanvas canvas)
    {
        for (var i = 0; i < damage.Count; i++)
        {
            var area = damage[i];
            canvas.Save();
            canvas.Translate(-bounds.Left, -bounds.Top);
            canvas.ClipRect(area);
            canvas.Clear();
            painter.Draw(canvas, area);
            canvas.Restore();
            ScreenPainter.AreasDrawn++;
        }
    }

    /// <summary>
    /// Marks the area that a changed object covered before and covers now. Returns whether it is no longer visible.
    /// </summary>
    bool Remeasure(TreePainter painter, UiRect rect)
    {
        var wasSeen = !rect.Drawn.IsEmpty;
        damage.Add(rect.Drawn);
        painter.Measure(rect);
        damage.Add(rect.Drawn);
        covered.Add(rect.Drawn);
        return wasSeen && rect.Drawn.IsEmpty;
    }

    /// <summary>
    /// Finds the drawn areas again, so that an object that covered the whole screen for a moment doesn't keep it
    /// covered.
    /// </summary>
    void MeasureCoveredAreas(in TreePainter painter, Pen pen)
    {
        covered.Clear();
        pen.Covered = covered;
        painter.Measure(root);
        pen.Covered = null;
    }

    /// <summary>The part of an area that lies in the window, or within a margin around it.</summary>
    SKRect Visible(SKRect drawn, Pen pen, int margin)
    {
        var window = pen.Window;
        window.Offset(-x, -y);
        window.Inflate(margin, margin);
        return SKRect.Intersect(drawn, window);
    }

    /// <summary>Whether the picture includes the visible part of an area.</summary>
    bool Contains(SKRect drawn, Pen pen)
    {
        var needed = Visible(drawn, pen, margin: 0);
        return needed.IsEmpty
            || sheet is not null && new SKRect(bounds.Left, bounds.Top, bounds.Right, bounds.Bottom).Contains(needed);
    }

    /// <summary>Creates a sheet for everything visible, unless the current one has the right size.</summary>
    void PrepareSheet(ScreenTarget target, Pen pen)
    {
        var visible = Visible(root.Drawn, pen, Margin);
        if (visible.IsEmpty)
        {
            sheet?.Dispose();
            sheet = null;
            return;
        }

        var newBounds = SKRectI.Ceiling(visible, outwards: true);
        if (sheet is not null && newBounds == bounds)
            return;

        bounds = newBounds;
        sheet?.Dispose();
        sheet = target.MakeSheet(bounds.Width, bounds.Height);
    }

    /// <summary>Redraws an object in every frame, because it is animated.</summary>
    public void KeepMoving(UiRect rect)
    {
        if (!moving.Contains(rect))
            moving.Add(rect);
    }

    public void Dispose()
    {
        foreach (var rect in changed)
            rect.IsMarked = false;

        sheet?.Dispose();
    }
}
