using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Places its shown children one behind the other.</summary>
public class ListLayout : Layout
{
    public bool Horizontal;
    public float Spacing;

    /// <summary>Left, top, right, bottom.</summary>
    public Vector4 Padding;
}
