using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Finds the control that gets the keyboard focus next.</summary>
static class FocusOrder
{
    /// <summary>The next control in the order of the template. After the last one comes the first.</summary>
    public static Interactive? Next(Interactive? from, bool back)
    {
        var controls = ReachableControls();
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
        var start = Centre(from.Rect);
        Interactive? best = null;
        var bestDistance = float.MaxValue;
        foreach (var control in ReachableControls())
        {
            var offset = Centre(control.Rect) - start;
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
    public static Button? AnswerButton() =>
        ReachableControls().OfType<Button>().LastOrDefault(button => button.TakesEnter);

    /// <summary>Whether another screen, or a panel of the same one, lies over the control.</summary>
    public static bool IsCovered(Interactive control) => !IsReachable(control);

    public static SceneObject ScreenOf(Control control)
    {
        var screen = control.Rect;
        while (screen.Parent is UiRect { Parent: UiRect } parent)
            screen = parent;

        return screen.Owner;
    }

    static List<Interactive> ReachableControls()
    {
        var found = new List<Interactive>();
        foreach (var canvas in Canvas.All)
        {
            foreach (var control in canvas.Owner.GetAllBelow<Interactive>())
            {
                if (control.CanUse && IsReachable(control))
                    found.Add(control);
            }
        }

        return found;
    }

    /// <summary>
    /// Whether nothing covers it. A control that is scrolled out of view is reachable if its scroll view is.
    /// </summary>
    static bool IsReachable(Interactive control)
    {
        // The object that must lie on top: the control, or the view that it is scrolled out of.
        var expected = control.Rect;
        for (var parent = control.Rect.Parent as UiRect; parent is not null; parent = parent.Parent as UiRect)
        {
            if (parent.Clips && !parent.Contains(parent.FromScreen(Centre(expected))))
                expected = parent;
        }

        // An empty part of a viewport belongs to the scroll view around it.
        return HitTest.ObjectAt(Centre(expected)) is { } hit
            && (hit.IsWithin(expected.Owner) || expected.Owner.IsWithin(hit));
    }

    static Vector2 Centre(UiRect rect) => rect.ToScreen(new Vector2(rect.MinX + rect.MaxX, rect.MinY + rect.MaxY) / 2);
}
