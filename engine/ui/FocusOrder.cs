using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Finds the control that gets the keyboard focus next.</summary>
static class FocusOrder
{
    /// <summary>The next control in the order of the template. After the last one comes the first.</summary>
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

    /// <summary>The nearest control in a direction, or null.</summary>
    public static Interactive? Towards(Interactive from, Vector2 direction)
    {
        var start = Middle(from.Rect);
        Interactive? best = null;
        var bestDistance = float.MaxValue;
        foreach (var control in Reachable())
        {
            var offset = Middle(control.Rect) - start;
            var along = Vector2.Dot(offset, direction);
            if (ReferenceEquals(control, from) || along <= 1)
                continue;

            // Distance to the side counts more than distance ahead.
            var distance = along + 3 * (offset - along * direction).Length();
            if (distance < bestDistance)
            {
                best = control;
                bestDistance = distance;
            }
        }

        return best;
    }

    /// <summary>The button that Enter presses: the one on the topmost screen that has a reachable one.</summary>
    public static Button? Answer() => Reachable().OfType<Button>().LastOrDefault(button => button.TakesEnter);

    /// <summary>Another screen, or a panel of the same one, lies over it.</summary>
    public static bool IsCovered(Interactive control) => !IsInReach(control);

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

    /// <summary>
    /// Whether nothing covers it. A control that is scrolled out of view is reachable if its scroll view is.
    /// </summary>
    static bool IsInReach(Interactive control)
    {
        var expected = control.Rect;
        for (var above = control.Rect.Parent as UiRect; above is not null; above = above.Parent as UiRect)
        {
            if (above.Clips && !above.Holds(above.FromScreen(Middle(expected))))
                expected = above;
        }

        // An empty part of a viewport belongs to the scroll view around it.
        return HitTest.At(Middle(expected)) is { } hit
            && (hit.IsWithin(expected.Owner) || expected.Owner.IsWithin(hit));
    }

    static Vector2 Middle(UiRect rect) => rect.ToScreen(new Vector2(rect.MinX + rect.MaxX, rect.MinY + rect.MaxY) / 2);
}
