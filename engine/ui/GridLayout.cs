/*
 * Places children in cells of one fixed size and reports the size that the grid needs. Measure and
 * Arrange both take the number of columns from ColumnCount, so they agree as long as the width
 * stays the same. Each setter goes through Set, which queues the layout again only if the value
 * differs.
 */
using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Arranges its active children in cells of equal size, row by row.</summary>
public class GridLayout : Layout
{
    [Stored] Vector2 cell = new(100);
    [Stored] Vector2 spacing;
    [Stored] Vector4 padding;
    [Stored] int columns;

    public Vector2 Cell
    {
        get => cell;
        set => Set(ref cell, value);
    }

    public Vector2 Spacing
    {
        get => spacing;
        set => Set(ref spacing, value);
    }

    /// <summary>Left, top, right, bottom.</summary>
    public Vector4 Padding
    {
        get => padding;
        set => Set(ref padding, value);
    }

    /// <summary>Cells per row; 0 for as many as fit.</summary>
    public int Columns
    {
        get => columns;
        set => Set(ref columns, value);
    }

    int ColumnCount
    {
        get
        {
            if (columns > 0)
                return columns;

            // Keeps a column that fits exactly, in spite of rounding errors.
            const float tolerance = 0.001f;
            // A row has one gap fewer than columns, so one spacing is added: a width of 320 with
            // cells of 100 and gaps of 10 gives 330 / 110 = 3.
            var available = Rect.Width - padding.X - padding.Z + spacing.X;
            return Math.Max(1, (int)(available / Math.Max(1, cell.X + spacing.X) + tolerance));
        }
    }

    internal override Vector2? Measure()
    {
        var count = 0;
        foreach (var child in Rect.Children)
        {
            if (child.Owner.Active)
                count++;
        }

        var usedColumns = Math.Min(count, ColumnCount);
        // Rounds up: 7 children in 3 columns give (7 + 2) / 3 = 3 rows. Without children, only the
        // padding remains.
        var rows = (count + ColumnCount - 1) / ColumnCount;
        var gaps = new Vector2(Math.Max(0, usedColumns - 1), Math.Max(0, rows - 1)) * spacing;
        var margins = new Vector2(padding.X + padding.Z, padding.Y + padding.W);
        return new Vector2(usedColumns, rows) * cell + gaps + margins;
    }

    protected override void Arrange()
    {
        var index = 0;
        var columnCount = ColumnCount;
        for (var i = 0; i < Rect.ChildCount; i++)
        {
            if (!Rect.Child(i).Owner.Active || Rect.Child(i) is not UiRect child)
                continue;

            var offset = new Vector2(index % columnCount, index / columnCount) * (cell + spacing);
            child.PlaceFromTopLeft(offset + new Vector2(padding.X, padding.Y), cell);
            // Counts placed children only, so an inactive one leaves no empty cell.
            index++;
        }
    }
}
