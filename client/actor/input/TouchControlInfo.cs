using System.Globalization;
using System.Numerics;

namespace Ironveil.Client;

/// <summary>One finger on the screen.</summary>
public class TouchControlInfo(Touch touch)
{
    /// <summary>The squared distance below which a finger hasn't moved.</summary>
    const float Still = 1e-10f;

    /// <summary>The position from which movement is measured.</summary>
    Vector2 prevPosition = touch.Position;

    /// <summary>The latest touch event.</summary>
    public Touch originData { get; private set; } = touch;

    public bool isDrag { get; private set; }

    /// <summary>The position at which the drag started.</summary>
    public Vector2 startPosition { get; private set; } = touch.Position;

    /// <summary>-1 if it hasn't moved, 0 after the first movement, 1 while dragging.</summary>
    public int dragState { get; private set; } = -1;

    public void Update(Touch touch)
    {
        originData = touch;
        if (Vector2.DistanceSquared(prevPosition, touch.Position) >= Still)
        {
            if (dragState == 0)
            {
                dragState = 1;
                isDrag = true;
            }
            else if (dragState == -1)
            {
                dragState = 0;
                startPosition = touch.Position;
            }
        }

        prevPosition = startPosition;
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
