using System.Collections.Concurrent;
using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// Presses and releases of mouse buttons that wait for a frame. Each button changes at most once per frame, so the
/// shortest click lasts one frame and two clicks during a slow frame stay two clicks.
/// </summary>
sealed class ButtonQueue
{
    readonly ConcurrentQueue<(Key Button, bool IsDown, Vector2 Position, Vector2 Travel)> waiting = new();

    /// <param name="position">The position of the pointer.</param>
    /// <param name="travel">How far a locked mouse had moved by then, since any moment.</param>
    public void Add(Key button, bool isDown, Vector2 position, Vector2 travel = default) =>
        waiting.Enqueue((button, isDown, position, travel));

    /// <summary>Passes this frame's changes to <see cref="Input"/>.</summary>
    /// <param name="travel">How far a locked mouse has moved by now, since the same moment.</param>
    /// <returns>The pointer position at the last of them, or null if there was none.</returns>
    public Vector2? Deliver(Vector2 travel = default)
    {
        Vector2? position = null;
        while (waiting.TryPeek(out var next) && !Input.WasPressed(next.Button) && !Input.WasReleased(next.Button))
        {
            waiting.TryDequeue(out _);
            Input.Change(next.Button, next.IsDown, movedSince: travel - next.Travel);
            position = next.Position;
        }

        return position;
    }
}
