/*
 * Searches from top to bottom and returns the first object that stops the pointer, or null.
 * ObjectAt goes through the canvases and their screens from last to first, and FindOnScreen tries
 * the overlays of a screen before its own tree. Find descends depth-first, so a child wins over
 * its parent and a later sibling over an earlier one.
 */
using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Finds what lies under a point of the screen.</summary>
public static class HitTest
{
    /// <summary>The topmost object at a position that stops the pointer.</summary>
    /// <param name="position">In design units from the bottom left.</param>
    public static SceneObject? ObjectAt(Vector2 position)
    {
        for (var i = Canvas.All.Count - 1; i >= 0; i--)
        {
            var top = Canvas.All[i].Rect;
            for (var j = top.ChildCount - 1; j >= 0; j--)
            {
                if (top.Child(j) is UiRect screen && screen.Owner.Active && FindOnScreen(screen, position) is { } hit)
                    return hit;
            }
        }

        return null;
    }

    static SceneObject? FindOnScreen(UiRect screen, Vector2 position)
    {
        for (var i = Overlay.All.Count - 1; i >= 0; i--)
        {
            if (ReferenceEquals(Overlay.All[i].Screen, screen) && Find(Overlay.All[i].Rect, position) is { } hit)
                return hit;
        }

        return Find(screen, position);
    }

    static SceneObject? Find(UiRect rect, Vector2 position)
    {
        var local = rect.FromScreen(position);
        var isInside = rect.Contains(local);
        // Either case rules out the whole subtree. Without Clips, being outside doesn't end the
        // search, because children may reach beyond this rectangle.
        var isInvisible = rect.Opacity == 0 || rect.Clips && !isInside;
        if (isInvisible || !PassesFilters(rect.Owner, position))
            return null;

        for (var i = rect.ChildCount - 1; i >= 0; i--)
        {
            // A lifted child is skipped together with everything below it.
            if (rect.Child(i) is UiRect { IsLifted: false } child && child.Owner.Active
                && Find(child, position) is { } hit)
                return hit;
        }

        return StopsPointer(rect, local, isInside) ? rect.Owner : null;
    }

    /// <summary>
    /// One enabled filter that rejects the position hides the object and its whole subtree, because
    /// Find asks before it looks at the children.
    /// </summary>
    static bool PassesFilters(SceneObject target, Vector2 position)
    {
        var components = target.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is IHitFilter filter && components[i].Enabled && !filter.IsHit(position))
                return false;
        }

        return true;
    }

    /// <summary>
    /// Whether a point lies just outside the left or right edge, where the control still stops the pointer.
    /// </summary>
    static bool IsInOverhang(Control control, Vector2 local) =>
        control.Overhang > 0 && (control.Rect.Contains(local with { X = local.X - control.Overhang })
            || control.Rect.Contains(local with { X = local.X + control.Overhang }));

    static bool StopsPointer(UiRect rect, Vector2 local, bool isInside)
    {
        var components = rect.Owner.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (!components[i].Enabled)
                continue;

            if (components[i] is Control control)
            {
                // A graphic that fills the window counts at any position that gets this far. With
                // an overhang of 5 and a right edge at 100, x = 103 counts too, because 98 is
                // inside.
                var isOver = isInside || control is Graphic { FillsWindow: true } || IsInOverhang(control, local);
                if (isOver && control.StopsPointer)
                    return true;
            }
            else if (isInside && components[i] is IPointerHandler)
            {
                return true;
            }
        }

        return false;
    }
}
