using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Places its shown children in cells of one size, row by row.</summary>
public class GridLayout : Control
{
    public Vector2 Cell = new(100);
    public Vector2 Spacing;

    /// <summary>Cells a row; 0 takes as many as fit.</summary>
    public int Columns;
}

/// <summary>Places its shown children one behind the other.</summary>
public class ListLayout : Control
{
    public bool Horizontal;
    public float Spacing;

    /// <summary>Left, top, right, bottom.</summary>
    public Vector4 Padding;
}

/// <summary>Makes its rectangle as large as its text or its layout needs.</summary>
public class ContentFitter : Control
{
    public bool FitWidth;
    public bool FitHeight = true;
}
