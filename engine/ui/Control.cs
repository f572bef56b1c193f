using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Base of everything on a screen that is drawn, laid out or answers to the pointer.</summary>
public abstract class Control : Component
{
    [Stored] string look = "";

    public UiRect Rect => (UiRect)Transform;

    /// <summary>Name of a look of the theme, such as "primary" for a button.</summary>
    public string Look
    {
        get => look;
        set
        {
            look = value;
            Repaint();
        }
    }

    /// <summary>The pointer is over it.</summary>
    public bool IsHovered { get; internal set; }

    /// <summary>The pointer went down on it and is still down.</summary>
    public bool IsPressed { get; internal set; }

    /// <summary>Has the keyboard.</summary>
    public bool HasFocus { get; internal set; }

    /// <summary>The looks changed: the screen is drawn anew.</summary>
    protected void Repaint()
    {
        if (Owner is not null)
            ScreenPainter.MarkChanged(Rect);
    }
}

/// <summary>A pointer on a screen: the mouse or a finger. Positions are design units from the bottom left.</summary>
public sealed class PointerEvent
{
    public int PointerId { get; init; }

    public Vector2 Position { get; internal set; }

    public Vector2 Delta { get; internal set; }

    public Vector2 PressPosition { get; internal set; }

    /// <summary>The object that the press began on.</summary>
    public SceneObject? Pressed { get; internal set; }
}

// A component that implements one of these gets the event when its object, or one below that does not take it, is hit.

public interface IPointerDown
{
    void OnPointerDown(PointerEvent pointer);
}

public interface IPointerUp
{
    void OnPointerUp(PointerEvent pointer);
}

public interface IPointerClick
{
    void OnPointerClick(PointerEvent pointer);
}

public interface IPointerEnter
{
    void OnPointerEnter(PointerEvent pointer);
}

public interface IPointerExit
{
    void OnPointerExit(PointerEvent pointer);
}

public interface IBeginDrag
{
    void OnBeginDrag(PointerEvent pointer);
}

public interface IDrag
{
    void OnDrag(PointerEvent pointer);
}

public interface IEndDrag
{
    void OnEndDrag(PointerEvent pointer);
}

/// <summary>Decides whether a point on the object counts as hit; for pictures that are not rectangles.</summary>
public interface IHitFilter
{
    bool IsHit(Vector2 position);
}
