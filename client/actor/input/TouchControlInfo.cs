using System.Globalization;
using System.Numerics;

namespace Ironveil.Client;

/// <summary>One finger on the screen.</summary>
public class TouchControlInfo(Touch touch)
{
    /// <summary>The values of <see cref="dragState"/>.</summary>
    public const int NotMoved = -1, FirstMovement = 0, Dragging = 1;

    /// <summary>The squared distance below which a finger hasn't moved.</summary>
    const float Still = 1e-10f;

    /// <summary>The latest touch event.</summary>
    public Touch originData { get; private set; } = touch;

    public bool isDrag => dragState == Dragging;

    /// <summary>
    /// The position after the first movement, from which a drag is measured. Until then, the position at which the
    /// finger was put down.
    /// </summary>
    public Vector2 startPosition { get; private set; } = touch.Position;

    /// <summary>
    /// A finger has moved if it is away from here. Despite the name, this isn't its position in the previous frame.
    /// </summary>
    Vector2 prevPosition => startPosition;

    public int dragState { get; private set; } = NotMoved;

    public void Update(Touch touch)
    {
        originData = touch;
        if (Vector2.DistanceSquared(prevPosition, touch.Position) < Still)
            return;

        if (dragState == NotMoved)
        {
            dragState = FirstMovement;
            startPosition = touch.Position;
        }
        else
        {
            dragState = Dragging;
        }
    }

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"""
        ===== touchId[{originData.FingerId}] =====
        tapCount: {originData.TapCount}
        phase: {originData.Phase}
        radius: {originData.Radius}
        position: {originData.Position}
        press: {originData.Pressure}
        delta: {originData.Delta}
        isDrag: {isDrag}
        ===================================
        """);
}
