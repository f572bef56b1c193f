using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Places its shown children in cells of one size, row by row.</summary>
public class GridLayout : Layout
{
    public Vector2 Cell = new(100);
    public Vector2 Spacing;

    /// <summary>Left, top, right, bottom.</summary>
    public Vector4 Padding;

    /// <summary>Cells a row; 0 takes as many as fit.</summary>
    public int Columns;
}
