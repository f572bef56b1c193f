using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// Adds up the movements of a locked mouse, in pixels. In virtual machines and over remote desktops, the pointer reports
/// its position instead of a movement. The event doesn't say which one it is, but the new position of the pointer does.
/// </summary>
sealed class MouseTravel
{
    /// <summary>No mouse moves this far in one event. Virtual machines count positions in smaller units.</summary>
    const float LongestMovement = 5000;

    /// <summary>The last event, until the position after it is known; then zero.</summary>
    Vector2 latest;

    /// <summary>The last position of a pointer that reports positions; null for a mouse.</summary>
    Vector2? lastPosition;

    public Vector2 Sum { get; private set; }

    /// <summary>Call this when the mouse gets locked, because the pointer was free until then.</summary>
    public void Restart() => lastPosition = null;

    /// <summary>Adds an event. It has a movement or a position.</summary>
    public void Add(Vector2 reported)
    {
        latest = reported;
        if (lastPosition is null)
            Sum += reported;
    }

    /// <summary>Call this whenever the pointer has a new position on the screen.</summary>
    public void SetPosition(Vector2 position)
    {
        // The window library has moved the pointer back to the middle of the window.
        if (latest == Vector2.Zero)
            return;

        // The two positions differ if the reported one is outside the window, which a locked pointer can't leave.
        var length = latest.Length();
        var isPosition = length > LongestMovement || Vector2.Distance(latest, position) < length / 4;
        if (isPosition)
            Sum += lastPosition is { } last ? position - last : -latest;
        else if (lastPosition is not null)
            Sum += latest;

        lastPosition = isPosition ? position : null;
        latest = Vector2.Zero;
    }
}
