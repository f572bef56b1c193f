using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Tracks the mouse or one finger over the screens and raises the events of the controls.</summary>
sealed class ScreenPointer(int id)
{
    /// <summary>Distance in design units that a pressed pointer must move before it drags.</summary>
    const float DragDistance = 8;

    /// <summary>Maximum time between the two clicks of a double click, in seconds.</summary>
    const double DoubleClick = 0.5;

    readonly PointerEvent pointer = new() { PointerId = id };
    readonly List<SceneObject> over = [];
    readonly List<SceneObject> before = [];
    SceneObject? pressed;
    SceneObject? clicked;
    SceneObject? dragged;
    (SceneObject? On, double At) lastClick;
    bool isDragging;
    int lastVersion = -1;

    public int Id => id;

    /// <summary>
    /// Processes one frame of this pointer. Does nothing if neither the pointer nor a screen has changed.
    /// </summary>
    public void Update(Vector2 position, bool wentDown, bool wentUp, float wheel)
    {
        var moved = position != pointer.Position;
        if (!moved && !wentDown && !wentUp && wheel == 0 && lastVersion == UiRect.Version)
            return;

        pointer.Delta = position - pointer.Position;
        pointer.Position = position;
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

        lastVersion = UiRect.Version;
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
        lastVersion = -1;
    }

    void Hover(SceneObject? hit)
    {
        before.Clear();
        before.AddRange(over);
        over.Clear();
        for (var current = hit; current is not null; current = current.Parent)
            over.Add(current);

        foreach (var exited in before)
        {
            if (over.Contains(exited))
                continue;

            Mark(exited, static c => c.SetHovered(false));
            Notify<IPointerExit>(exited, c => c.OnPointerExit(pointer));
        }

        for (var i = 0; i < over.Count; i++)
        {
            if (before.Contains(over[i]))
                continue;

            Mark(over[i], static c => c.SetHovered(true));
            Notify<IPointerEnter>(over[i], c => c.OnPointerEnter(pointer));
        }
    }

    void Press(SceneObject? hit)
    {
        pointer.PressPosition = pointer.Position;
        pointer.Pressed = hit;
        pointer.DragsAtOnce = false;
        isDragging = false;
        Focus.LeaveFor(hit);

        clicked = FindHandler<IPointerClick>(hit);
        pressed = FindHandler<IPointerDown>(hit) ?? clicked;
        dragged = FindHandler<IDrag>(hit);
        if (pressed is null)
            return;

        Mark(pressed, static c => c.SetPressed(true));
        Notify<IPointerDown>(pressed, c => c.OnPointerDown(pointer));
    }

    void Drag()
    {
        if (dragged is null)
            return;

        if (!isDragging)
        {
            var distance = Vector2.Distance(pointer.Position, pointer.PressPosition);
            if (distance < DragDistance && !pointer.DragsAtOnce)
                return;

            isDragging = true;
            clicked = null;
            if (!ReferenceEquals(pressed, dragged))
                ReleasePressed();

            Notify<IBeginDrag>(dragged, c => c.OnBeginDrag(pointer));
        }

        Notify<IDrag>(dragged, c => c.OnDrag(pointer));
    }

    void Scroll(SceneObject? hit, float notches)
    {
        if (FindHandler<IScroll>(hit) is { } scrolled)
            Notify<IScroll>(scrolled, c => c.OnScroll(pointer, notches));
    }

    void Release(SceneObject? hit)
    {
        var isClick = clicked is not null && ReferenceEquals(clicked, FindHandler<IPointerClick>(hit));
        var clickHere = isClick ? clicked : null;
        var endDrag = isDragging ? dragged : null;
        clicked = dragged = null;
        isDragging = false;
        ReleasePressed();
        if (clickHere is not null)
        {
            pointer.IsSecondClick = ReferenceEquals(lastClick.On, clickHere) && Clock.Now - lastClick.At <= DoubleClick;
            lastClick = (pointer.IsSecondClick ? null : clickHere, Clock.Now);
            Notify<IPointerClick>(clickHere, c => c.OnPointerClick(pointer));
        }

        if (endDrag is not null)
            Notify<IEndDrag>(endDrag, c => c.OnEndDrag(pointer));

        pointer.Pressed = null;
    }

    void ReleasePressed()
    {
        if (pressed is not { } held)
            return;

        pressed = null;
        Mark(held, static c => c.SetPressed(false));
        Notify<IPointerUp>(held, c => c.OnPointerUp(pointer));
    }

    /// <summary>The nearest object, from this one upwards, with a component that handles the event.</summary>
    static SceneObject? FindHandler<T>(SceneObject? from) where T : class
    {
        for (var current = from; current is not null; current = current.Parent)
        {
            foreach (var component in current.Components)
            {
                if (component is T && component.Enabled)
                    return current;
            }
        }

        return null;
    }

    static void Notify<T>(SceneObject target, Action<T> call) where T : class
    {
        // A handler may add or remove components, or hide the object.
        for (var i = 0; i < target.Components.Count; i++)
        {
            var component = target.Components[i];
            if (component is T handler && component.IsActive)
                World.Guard(() => call(handler), $"{component.GetType().Name} on {target.Name}, {typeof(T).Name}");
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
