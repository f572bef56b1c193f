using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Tracks the mouse or one finger over the screens and raises the events of the controls.</summary>
sealed class ScreenPointer(int id)
{
    /// <summary>Distance in design units that a pressed pointer must move before it drags.</summary>
    const float DragWay = 8;

    /// <summary>Maximum time between the two clicks of a double click, in seconds.</summary>
    const double DoubleClick = 0.5;

    readonly PointerEvent now = new() { PointerId = id };
    readonly List<SceneObject> over = [];
    readonly List<SceneObject> before = [];
    SceneObject? pressed;
    SceneObject? clicked;
    SceneObject? dragged;
    (SceneObject? On, double At) lastClick;
    bool isDragging;
    int seenVersion = -1;

    public int Id => id;

    /// <summary>
    /// Processes one frame of this pointer. Does nothing if neither the pointer nor a screen has changed.
    /// </summary>
    public void Update(Vector2 position, bool wentDown, bool wentUp, float wheel)
    {
        var moved = position != now.Position;
        if (!moved && !wentDown && !wentUp && wheel == 0 && seenVersion == UiRect.Version)
            return;

        now.Delta = position - now.Position;
        now.Position = position;
        var hit = HitTest.At(position);
        Hover(hit);
        if (wentDown)
            Press(hit);

        if (moved)
            Drag();

        if (wheel != 0)
            Scroll(hit, wheel);

        if (wentUp)
            Release(hit);

        seenVersion = UiRect.Version;
    }

    /// <summary>
    /// Called when the pointer is gone: the finger was lifted, or the mouse now turns the view in the game.
    /// </summary>
    public void Leave()
    {
        if (over.Count == 0 && pressed is null && dragged is null)
            return;

        Release(null);
        Hover(null);
        seenVersion = -1;
    }

    void Hover(SceneObject? hit)
    {
        before.Clear();
        before.AddRange(over);
        over.Clear();
        for (var at = hit; at is not null; at = at.Parent)
            over.Add(at);

        foreach (var left in before)
        {
            if (over.Contains(left))
                continue;

            Mark(left, static c => c.SetHovered(false));
            Tell<IPointerExit>(left, c => c.OnPointerExit(now));
        }

        for (var i = 0; i < over.Count; i++)
        {
            if (before.Contains(over[i]))
                continue;

            Mark(over[i], static c => c.SetHovered(true));
            Tell<IPointerEnter>(over[i], c => c.OnPointerEnter(now));
        }
    }

    void Press(SceneObject? hit)
    {
        now.PressPosition = now.Position;
        now.Pressed = hit;
        now.DragsAtOnce = false;
        isDragging = false;
        Focus.LeaveFor(hit);

        clicked = Taker<IPointerClick>(hit);
        pressed = Taker<IPointerDown>(hit) ?? clicked;
        dragged = Taker<IDrag>(hit);
        if (pressed is null)
            return;

        Mark(pressed, static c => c.SetPressed(true));
        Tell<IPointerDown>(pressed, c => c.OnPointerDown(now));
    }

    void Drag()
    {
        if (dragged is null)
            return;

        if (!isDragging)
        {
            var way = Vector2.Distance(now.Position, now.PressPosition);
            if (way < DragWay && !now.DragsAtOnce)
                return;

            isDragging = true;
            clicked = null;
            if (!ReferenceEquals(pressed, dragged))
                LetGo();

            Tell<IBeginDrag>(dragged, c => c.OnBeginDrag(now));
        }

        Tell<IDrag>(dragged, c => c.OnDrag(now));
    }

    void Scroll(SceneObject? hit, float notches)
    {
        if (Taker<IScroll>(hit) is { } scrolled)
            Tell<IScroll>(scrolled, c => c.OnScroll(now, notches));
    }

    void Release(SceneObject? hit)
    {
        var clickHere = clicked is not null && ReferenceEquals(clicked, Taker<IPointerClick>(hit)) ? clicked : null;
        var endDrag = isDragging ? dragged : null;
        clicked = dragged = null;
        isDragging = false;
        LetGo();
        if (clickHere is not null)
        {
            now.IsSecondClick = ReferenceEquals(lastClick.On, clickHere) && Clock.Now - lastClick.At <= DoubleClick;
            lastClick = (now.IsSecondClick ? null : clickHere, Clock.Now);
            Tell<IPointerClick>(clickHere, c => c.OnPointerClick(now));
        }

        if (endDrag is not null)
            Tell<IEndDrag>(endDrag, c => c.OnEndDrag(now));

        now.Pressed = null;
    }

    void LetGo()
    {
        if (pressed is not { } held)
            return;

        pressed = null;
        Mark(held, static c => c.SetPressed(false));
        Tell<IPointerUp>(held, c => c.OnPointerUp(now));
    }

    /// <summary>The nearest object, from this one upwards, with a component that handles the event.</summary>
    static SceneObject? Taker<T>(SceneObject? from) where T : class
    {
        for (var at = from; at is not null; at = at.Parent)
        {
            foreach (var component in at.Components)
            {
                if (component is T && component.Enabled)
                    return at;
            }
        }

        return null;
    }

    static void Tell<T>(SceneObject target, Action<T> call) where T : class
    {
        // A handler may add or remove components, or hide the object.
        for (var i = 0; i < target.Components.Count; i++)
        {
            var component = target.Components[i];
            if (component is T wanted && component.IsActive)
                World.Guard(() => call(wanted), $"{component.GetType().Name} on {target.Name}, {typeof(T).Name}");
        }
    }

    static void Mark(SceneObject target, Action<Control> set)
    {
        foreach (var component in target.Components)
        {
            if (component is Control control)
                set(control);
        }
    }
}
