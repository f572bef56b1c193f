using System.Numerics;

namespace Ironveil.Client;

/// <summary>One finger on the screen.</summary>
public class TouchControlInfo(Touch touch)
{
    /// <summary>Its latest record.</summary>
    public Touch originData { get; private set; } = touch;

    public bool isDrag { get; private set; }

    /// <summary>Pixels.</summary>
    public Vector2 startPosition { get; private set; } = touch.Position;

    /// <summary>-1 not moved yet, 0 first movement seen, 1 dragging.</summary>
    public int dragState { get; private set; } = -1;

    public void Update(Touch touch) => originData = touch;
}
