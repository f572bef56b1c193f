using System.Numerics;
using SkiaSharp;

namespace Ironveil.Engine;

/// <summary>Visits the objects of a screen and draws them, or measures the area they cover.</summary>
readonly ref struct TreePainter(Pen pen, ScreenPicture picture, UiRect root, Vector2 rootPivot, SKMatrix rootTransform)
{
    /// <summary>
    /// Measures the area that an object and everything below it cover, and updates the objects above.
    /// </summary>
    public void Measure(UiRect rect)
    {
        pen.Canvas = null;
        var pivot = Enter(rect);
        if (!rect.Owner.IsShown)
            rect.Drawn = SKRect.Empty;
        else
            Visit(rect, pivot, default, SKRect.Empty);

        pen.ResetTransform();
        for (var parent = rect; !ReferenceEquals(parent, root) && parent.Parent is UiRect next; parent = next)
            next.Drawn = Join(next.Drawn, rect.Drawn);
    }

    /// <summary>Draws everything that touches an area.</summary>
    public void Draw(SKCanvas canvas, SKRect area)
    {
        pen.Canvas = canvas;
        pen.Opacity = 1;
        Visit(root, rootPivot, Theme.Color("text1"), area);
        pen.Canvas = null;
    }

    /// <summary>Applies the transformations of all objects above one, and returns the position of its pivot.</summary>
    Vector2 Enter(UiRect rect)
    {
        if (ReferenceEquals(rect, root) || rect.Parent is not UiRect parent)
            return rootPivot;

        var pivot = Enter(parent);
        if (TransformOf(parent) is { IsIdentity: false } transform)
            pen.BeginTransform(pivot, transform);

        return PivotOf(rect, pivot);
    }

    SKMatrix TransformOf(UiRect rect) => ReferenceEquals(rect, root) ? rootTransform : rect.LocalMatrix();

    static Vector2 PivotOf(UiRect rect, Vector2 parentPivot)
    {
        var local = rect.LocalPosition;
        return new Vector2(parentPivot.X + local.X, parentPivot.Y - local.Y);
    }

    /// <summary>
    /// Draws or measures an object and everything below it. <paramref name="ink"/> is the colour that texts inherit,
    /// and <paramref name="damage"/> the area that must be drawn again.
    /// </summary>
    void Visit(UiRect rect, Vector2 pivot, Color ink, SKRect damage)
    {
        var draws = pen.Canvas is not null;
        var isOutside = draws && !rect.Drawn.IntersectsWith(damage);
        var isInvisible = rect.Opacity <= 0 && !ReferenceEquals(rect, root);
        if (isOutside || isInvisible)
        {
            if (!draws)
                rect.Drawn = SKRect.Empty;

            return;
        }

        // While measuring, collect the area of this object alone, and add it to that of its parent at the end.
        var outer = draws ? default : pen.SwapDrawnArea(SKRect.Empty);
        var transform = TransformOf(rect);
        var transformBefore = transform.IsIdentity ? default : pen.BeginTransform(pivot, transform);
        var opacityBefore = pen.Opacity;
        // The opacity of the whole screen is applied when its picture is drawn to the window.
        var opacity = ReferenceEquals(rect, root) ? 1 : rect.Opacity;
        var layer = opacity < 1 && BeginFade(rect, opacity);

        var area = SKRect.Create(pivot.X + rect.MinX, pivot.Y - rect.MaxY, rect.Width, rect.Height);
        var components = rect.Owner.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is Control { Enabled: true, IsDestroyed: false } control)
                ControlPainter.Paint(pen, picture, control, area, ref ink);
        }

        VisitChildren(rect, pivot, area, ink, damage);
        pen.EndLayer(layer);
        pen.Opacity = opacityBefore;
        if (!transform.IsIdentity)
            pen.EndTransform(transformBefore);

        if (draws)
            return;

        rect.Drawn = pen.SwapDrawnArea(outer);
        pen.Join(rect.Drawn);
    }

    /// <summary>
    /// Fades an object. One with a single control and no children is drawn with the pen's opacity. The parts of others
    /// would show through each other, so they are drawn into a layer, which is faded as a whole.
    /// </summary>
    /// <returns>Whether it began a layer.</returns>
    bool BeginFade(UiRect rect, float opacity)
    {
        // A Motion draws nothing.
        var controls = rect.Owner.Components.Count - (rect.Owner.Get<Motion>() != null ? 1 : 0);
        if (rect.ChildCount > 0 || controls != 1)
            return pen.BeginLayer(opacity, rect.Drawn);

        pen.Opacity *= opacity;
        return false;
    }

    void VisitChildren(UiRect rect, Vector2 pivot, SKRect area, Color ink, SKRect damage)
    {
        if (rect.ChildCount == 0)
            return;

        var clipped = rect.Clips ? pen.BeginClip(area) : default;
        for (var i = 0; i < rect.ChildCount; i++)
        {
            if (rect.Child(i) is UiRect { IsLifted: false } child && child.Owner.Active)
                Visit(child, PivotOf(child, pivot), ink, damage);
        }

        if (rect.Clips)
            pen.EndClip(clipped);
    }

    static SKRect Join(SKRect first, SKRect second)
    {
        if (first.IsEmpty)
            return second;

        return second.IsEmpty ? first : SKRect.Union(first, second);
    }
}
