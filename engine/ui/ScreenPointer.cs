using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Tracks the mouse or one finger over the screens and raises the events of the controls.</summary>
sealed class ScreenPointer(int id)
{
    /// <summary>Distance in design units that a pressed pointer must move before it drags.</summary>
    const float DragDistance = 8;

    readonly PointerEvent pointer = new() { PointerId = id };
    readonly List<SceneObject> hovered = [];
    readonly List<SceneObject> previouslyHovered = [];

    /// <summary>The object that is pressed now.</summary>
    SceneObject? pressed;

    /// <summary>The object that is clicked if the pointer is released on it.</summary>
    SceneObject? clicked;

    /// <summary>The object that gets the drag events of this press.</summary>
    SceneObject? dragged;
    bool isDragging;

    /// <summary>The value of <see cref="UiRect.Version"/> at the last update; -1 makes the next one run.</summary>
    int lastVersion = -1;

    public int Id => id;

    /// <summary>
    /// Processes one frame of this pointer. Does nothing if neither the pointer nor a screen has changed.
    /// </summary>
    public void Update(Vector2 position, bool wentDown, bool wentUp, float wheel)
    {
        var moved = position != pointer.Position;
        var hasInput = moved || wentDown || wentUp || wheel != 0;
        if (!hasInput && lastVersion == UiRect.Version)
            return;

        pointer.Delta = position - pointer.Position;
        pointer.Position = position;
        var target = HitTest.ObjectAt(position);
        Hover(target);
        if (wentDown)
            Press(target);

        if (moved)
            Drag();

        if (wheel != 0)
            Scroll(target, wheel);

        if (wentUp)
            Release(target);

        lastVersion = UiRect.Version;
    }

    /// <summary>
    /// Called when the pointer is gone: the finger was lifted, or the mouse now turns the view in the game.
    /// </summary>
    public void Leave()
    {
        if (hovered.Count == 0 && pressed is null && dragged is null)
            return;

        Release(null);
        Hover(null);
        lastVersion = -1;
    }

    void Hover(SceneObject? target)
    {
        previouslyHovered.Clear();
        previouslyHovered.AddRange(hovered);
        hovered.Clear();
        for (var current = target; current is not null; current = current.Parent)
            hovered.Add(current);

        foreach (var exited in previouslyHovered)
        {
            if (hovered.Contains(exited))
                continue;

            ForEachControl(exited, static c => c.SetHovered(false));
            Notify<IPointerExit>(exited, c => c.OnPointerExit(pointer));
        }

        for (var i = 0; i < hovered.Count; i++)
        {
            if (previouslyHovered.Contains(hovered[i]))
                continue;

            ForEachControl(hovered[i], static c => c.SetHovered(true));
            Notify<IPointerEnter>(hovered[i], c => c.OnPointerEnter(pointer));
        }
    }

    void Press(SceneObject? target)
    {
        pointer.PressPosition = pointer.Position;
        pointer.Pressed = target;
        pointer.DragsAtOnce = false;
        isDragging = false;
        dragged = FindHandler<IDrag>(target);

        var clickable = FindHandler<IPointerClick>(target);
        var pressable = FindHandler<IPointerDown>(target) ?? clickable;
        // Such a press can only become a drag, which is surely meant for what is there now.
        if (LastClick.WasMeantForAnother(clickable ?? pressable, pointer.Position))
            return;

        Focus.LeaveFor(target);
        clicked = clickable;
        pressed = pressable;
        if (pressed is null)
            return;

        ForEachControl(pressed, static c => c.SetPressed(true));
        Notify<IPointerDown>(pressed, c => c.OnPointerDown(pointer));
        // Some popups close at the press.
        if (clicked is null && pressed is { IsShown: false })
            LastClick.Set(pressed, pointer.Position);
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
            if (ListBehindSlider() is { } list)
                dragged = list;

            if (!ReferenceEquals(pressed, dragged))
                ReleasePressed();

            Notify<IBeginDrag>(dragged, c => c.OnBeginDrag(pointer));
        }

        Notify<IDrag>(dragged, c => c.OnDrag(pointer));
    }

    /// <summary>The list that a finger scrolls if it moves up or down from a slider in it.</summary>
    SceneObject? ListBehindSlider()
    {
        var move = Vector2.Abs(pointer.Position - pointer.PressPosition);
        var isOnSlider = id != PointerEvent.Mouse && move.Y > move.X && dragged!.Get<Slider>() is not null;
        return isOnSlider ? dragged!.GetAbove<ScrollView>()?.Owner : null;
    }

    void Scroll(SceneObject? target, float notches)
    {
        if (FindHandler<IScroll>(target) is { } scrolled)
            Notify<IScroll>(scrolled, c => c.OnScroll(pointer, notches));
    }

    void Release(SceneObject? target)
    {
        var isClick = clicked is not null && ReferenceEquals(clicked, FindHandler<IPointerClick>(target));
        var clickedNow = isClick ? clicked : null;
        var draggedNow = isDragging ? dragged : null;
        clicked = null;
        dragged = null;
        isDragging = false;
        ReleasePressed();
        if (clickedNow is not null)
        {
            pointer.IsSecondClick = LastClick.IsRepeatedBy(clickedNow);
            LastClick.Set(clickedNow, pointer.Position, pointer.IsSecondClick);
            Notify<IPointerClick>(clickedNow, c => c.OnPointerClick(pointer));
        }

        if (draggedNow is not null)
            Notify<IEndDrag>(draggedNow, c => c.OnEndDrag(pointer));

        pointer.Pressed = null;
    }

    void ReleasePressed()
    {
        if (pressed is not { } released)
            return;

        pressed = null;
        ForEachControl(released, static c => c.SetPressed(false));
        Notify<IPointerUp>(released, c => c.OnPointerUp(pointer));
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

    static void ForEachControl(SceneObject target, Action<Control> set)
    {
        foreach (var component in target.Components)
        {
            if (component is Control control)
                set(control);
        }
    }
}
