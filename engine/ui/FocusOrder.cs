using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Finds the control that the keyboard goes to next.</summary>
static class FocusOrder
{
    /// <summary>The next one in the order of the template, round and round.</summary>
    public static Interactive? Next(Interactive? from, bool back)
    {
        var controls = Reachable();
        if (controls.Count == 0)
            return null;

        var index = from is null ? -1 : controls.IndexOf(from);
        if (index < 0)
            return back ? controls[^1] : controls[0];

        return controls[(index + (back ? controls.Count - 1 : 1)) % controls.Count];
    }

    /// <summary>The nearest one in a direction; null when there is none.</summary>
    public static Interactive? Towards(Interactive from, Vector2 direction)
    {
        var start = Middle(from.Rect);
        Interactive? best = null;
        var bestWay = float.MaxValue;
        foreach (var control in Reachable())
        {
            var way = Middle(control.Rect) - start;
            var along = Vector2.Dot(way, direction);
            if (ReferenceEquals(control, from) || along <= 1)
                continue;

            // A step aside counts more than a step ahead.
            var length = along + 3 * (way - along * direction).Length();
            if (length < bestWay)
                (best, bestWay) = (control, length);
        }

        return best;
    }

    /// <summary>The button that Enter presses: of the topmost screen that has one in reach.</summary>
    public static Button? Answer() => Reachable().OfType<Button>().LastOrDefault(button => button.TakesEnter);

    /// <summary>Another screen has opened over it.</summary>
    public static bool IsCovered(Interactive control) =>
        HitTest.At(Middle(control.Rect)) is { } hit && !hit.IsWithin(ScreenOf(control));

    public static SceneObject ScreenOf(Control control)
    {
        var screen = control.Rect;
        while (screen.Parent is UiRect { Parent: UiRect } above)
            screen = above;

        return screen.Owner;
    }

    static List<Interactive> Reachable()
    {
        var found = new List<Interactive>();
        foreach (var canvas in Canvas.All)
        {
            foreach (var control in canvas.Owner.GetAllBelow<Interactive>())
            {
                if (control.CanUse && IsInReach(control))
                    found.Add(control);
            }
        }

        return found;
    }

    /// <summary>Nothing lies over it. What is scrolled out of a view counts as in reach when the view is.</summary>
    static bool IsInReach(Interactive control)
    {
        var expected = control.Rect;
        for (var above = control.Rect.Parent as UiRect; above is not null; above = above.Parent as UiRect)
        {
            if (above.Clips && !above.Holds(above.FromScreen(Middle(expected))))
                expected = above;
        }

        // An empty place of a viewport belongs to the scroll view around it.
        return HitTest.At(Middle(expected)) is { } hit && (hit.IsWithin(expected.Owner) || expected.Owner.IsWithin(hit));
    }

    static Vector2 Middle(UiRect rect) => rect.ToScreen(new Vector2(rect.MinX + rect.MaxX, rect.MinY + rect.MaxY) / 2);
}
