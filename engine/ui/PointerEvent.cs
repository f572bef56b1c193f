using System.Numerics;

namespace Ironveil.Engine;

/// <summary>A pointer on a screen: the mouse or a finger. Positions are in design units from the bottom left.</summary>
public sealed class PointerEvent
{
    public const int Mouse = -1;

    /// <summary><see cref="Mouse"/> or the number of the finger.</summary>
    public int PointerId { get; init; }

    public Vector2 Position { get; internal set; }

    /// <summary>Movement since the last frame.</summary>
    public Vector2 Delta { get; internal set; }

    public Vector2 PressPosition { get; internal set; }

    /// <summary>The object on which the press started.</summary>
    public SceneObject? Pressed { get; internal set; }

    /// <summary>Whether the same object was clicked a moment before.</summary>
    public bool IsSecondClick { get; internal set; }

    /// <summary>
    /// Set this when the pointer is pressed: dragging then starts with the first movement instead of after some
    /// distance.
    /// </summary>
    public bool DragsAtOnce { get; set; }
}

/// <summary>Base of the interfaces below. A component with one of them makes its rectangle stop the pointer.</summary>
public interface IPointerHandler;

// An event goes to the object that was hit, or else to the nearest parent with a component for the event.

public interface IPointerDown : IPointerHandler
{
    void OnPointerDown(PointerEvent pointer);
}

/// <summary>Called when the pointer is released, or when an object above takes over the drag.</summary>
public interface IPointerUp : IPointerHandler
{
    void OnPointerUp(PointerEvent pointer);
}

/// <summary>Called when the pointer is pressed and released on the same object.</summary>
public interface IPointerClick : IPointerHandler
{
    void OnPointerClick(PointerEvent pointer);
}

/// <summary>Called when the pointer enters the object or something inside it. All parents are told too.</summary>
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
    /// <param name="notches">Notches of the wheel; positive is away from the player.</param>
    void OnScroll(PointerEvent pointer, float notches);
}

/// <summary>Decides whether a point on the object counts as a hit. For pictures that are not rectangles.</summary>
public interface IHitFilter
{
    /// <param name="position">In design units from the bottom left of the screen.</param>
    bool IsHit(Vector2 position);
}
