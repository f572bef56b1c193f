using System.Numerics;

namespace Ironveil.Engine;

/// <summary>A pointer on a screen: the mouse or a finger. Positions are design units from the bottom left.</summary>
public sealed class PointerEvent
{
    public const int Mouse = -1;

    /// <summary><see cref="Mouse"/>, or the number of the finger.</summary>
    public int PointerId { get; init; }

    public Vector2 Position { get; internal set; }

    /// <summary>Movement since the last frame.</summary>
    public Vector2 Delta { get; internal set; }

    public Vector2 PressPosition { get; internal set; }

    /// <summary>The object that the press began on.</summary>
    public SceneObject? Pressed { get; internal set; }

    /// <summary>The same object was clicked a moment before.</summary>
    public bool IsSecondClick { get; internal set; }

    /// <summary>Set while going down: dragging begins with the first movement, not only after some way.</summary>
    public bool DragsAtOnce { get; set; }
}

/// <summary>Base of the interfaces below. A component with one of them makes its rectangle stop the pointer.</summary>
public interface IPointerHandler;

// The event goes to the object that is hit or, where that has no component for it, to the nearest one above that has.

public interface IPointerDown : IPointerHandler
{
    void OnPointerDown(PointerEvent pointer);
}

/// <summary>Let go, or a drag of something above took over.</summary>
public interface IPointerUp : IPointerHandler
{
    void OnPointerUp(PointerEvent pointer);
}

/// <summary>Pressed and let go on the same object.</summary>
public interface IPointerClick : IPointerHandler
{
    void OnPointerClick(PointerEvent pointer);
}

/// <summary>The pointer came over the object or something inside it; all objects on the way up are told.</summary>
public interface IPointerEnter : IPointerHandler
{
    void OnPointerEnter(PointerEvent pointer);
}

public interface IPointerExit : IPointerHandler
{
    void OnPointerExit(PointerEvent pointer);
}

public interface IBeginDrag : IPointerHandler
{
    void OnBeginDrag(PointerEvent pointer);
}

public interface IDrag : IPointerHandler
{
    void OnDrag(PointerEvent pointer);
}

public interface IEndDrag : IPointerHandler
{
    void OnEndDrag(PointerEvent pointer);
}

public interface IScroll : IPointerHandler
{
    /// <param name="notches">Of the wheel; positive is away from the player.</param>
    void OnScroll(PointerEvent pointer, float notches);
}

/// <summary>Decides whether a point on the object counts as hit; for pictures that are not rectangles.</summary>
public interface IHitFilter
{
    /// <param name="position">Design units from the bottom left of the screen.</param>
    bool IsHit(Vector2 position);
}
