using System.Collections.Concurrent;
using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// Presses and releases of mouse buttons that wait for a frame. A button changes once a frame at most, so that even the
/// shortest click is held for one, and two clicks in one slow frame stay two.
/// </summary>
sealed class ButtonQueue
{
    readonly ConcurrentQueue<(Key Button, bool IsDown, Vector2 Place)> waiting = new();

    public void Add(Key button, bool isDown, Vector2 place) => waiting.Enqueue((button, isDown, place));

    /// <summary>Hands this frame's changes to <see cref="Input"/>.</summary>
    /// <returns>Where the pointer was at the last of them; null when there was none.</returns>
    public Vector2? Deliver()
    {
        Vector2? place = null;
        while (waiting.TryPeek(out var next) && !Input.WasPressed(next.Button) && !Input.WasReleased(next.Button))
        {
            waiting.TryDequeue(out _);
            Input.Change(next.Button, next.IsDown);
            place = next.Place;
        }

        return place;
    }
}
