using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// A square pattern that can be repeated in both directions. Its values are added to the brightness of a surface.
/// Lengths are in pixels, and the first row is the lowest.
/// </summary>
sealed class GrainPattern(int side)
{
    public float[] Values { get; } = new float[side * side];

    public float Mean => (float)Values.Average(v => (double)v);

    public void Add(float value)
    {
        for (var i = 0; i < Values.Length; i++)
            Values[i] += value;
    }

    /// <summary>
    /// Adds smooth noise. Each octave has twice the cells and slightly more than half the strength of the one before.
    /// </summary>
    /// <param name="change">What to add for each value of the noise, which is from 0 to 1.</param>
    public void AddNoise(int columns, int rows, int seed, int octaves, Func<float, float> change)
    {
        var sum = new float[Values.Length];
        var weight = 1f;
        var total = 0f;
        for (var octave = 0; octave < octaves; octave++)
        {
            var columnCount = columns << octave;
            var rowCount = rows << octave;
            var random = new Random(seed + octave);
            var cells = new float[columnCount * rowCount];
            for (var i = 0; i < cells.Length; i++)
                cells[i] = (float)random.NextDouble();

            var across = new (int Cell, int Next, float Fraction)[side];
            for (var x = 0; x < side; x++)
                across[x] = CellAt(x, columnCount);

            for (var y = 0; y < side; y++)
            {
                var (row, nextRow, fractionY) = CellAt(y, rowCount);
                var lower = cells.AsSpan(row * columnCount, columnCount);
                var upper = cells.AsSpan(nextRow * columnCount, columnCount);
                var line = sum.AsSpan(y * side, side);
                for (var x = 0; x < line.Length; x++)
                {
                    var (column, nextColumn, fractionX) = across[x];
                    var low = lower[column] + (lower[nextColumn] - lower[column]) * fractionX;
                    var high = upper[column] + (upper[nextColumn] - upper[column]) * fractionX;
                    line[x] += weight * (low + (high - low) * fractionY);
                }
            }

            total += weight;
            weight *= 0.55f;
        }

        for (var i = 0; i < sum.Length; i++)
            Values[i] += change(sum[i] / total);
    }

    /// <summary>The cell that a pixel lies in, the next one, and how much that one counts there.</summary>
    (int Cell, int Next, float Fraction) CellAt(int pixel, int cells)
    {
        var position = pixel * cells / (float)side;
        var cell = (int)position;
        var fraction = position - cell;
        return (cell, (cell + 1) % cells, fraction * fraction * (3 - 2 * fraction));
    }

    /// <summary>The light from above on this pattern, as if its values were heights.</summary>
    public GrainPattern Relief(float strength)
    {
        var relief = new GrainPattern(side);
        for (var y = 0; y < side; y++)
        {
            for (var x = 0; x < side; x++)
            {
                var left = Values[y * side + (x + side - 1) % side];
                var below = Values[(y + side - 1) % side * side + x];
                var here = Values[y * side + x];
                relief.Values[y * side + x] = (below - here + (here - left) * 0.5f) * strength;
            }
        }

        return relief;
    }

    /// <summary>Adds round stones that are lit from above, or holes if the strength is negative.</summary>
    public void AddStones(int seed, int count, float minRadius, float maxRadius, float strength)
    {
        var random = new Random(seed);
        for (var i = 0; i < count; i++)
        {
            var middle = new Vector2((float)random.NextDouble(), (float)random.NextDouble()) * side;
            // Most are small.
            var size = (float)random.NextDouble();
            var radius = float.Lerp(minRadius, maxRadius, size * size);
            var squeeze = 0.7f + 0.6f * (float)random.NextDouble();
            var reach = (int)(radius * 1.5f) + 2;
            for (var y = -reach; y <= reach; y++)
            {
                for (var x = -reach; x <= reach; x++)
                {
                    var offset = new Vector2(x / squeeze, y * squeeze) / radius;
                    var inside = Math.Clamp((1 - offset.Length()) * radius + 0.5f, 0, 1);
                    // A hole is darkest below its upper edge.
                    var light = strength > 0 ? 0.15f + offset.Y * 0.85f : 0.7f + offset.Y * 0.6f;
                    this[(int)middle.X + x, (int)middle.Y + y] += inside * light * strength;
                }
            }
        }
    }

    /// <summary>
    /// Covers the pattern with long strokes, as of a trowel. Each one slopes towards one of its long sides.
    /// </summary>
    public void AddStrokes(int seed, int count)
    {
        var random = new Random(seed);
        for (var i = 0; i < count; i++)
        {
            var middle = new Vector2((float)random.NextDouble(), (float)random.NextDouble()) * side;
            var (sin, cos) = MathF.SinCos(((float)random.NextDouble() - 0.5f) * 1.4f);
            var half = new Vector2(35 + (float)random.NextDouble() * 80, 10 + (float)random.NextDouble() * 18);
            var slope = ((float)random.NextDouble() - 0.5f) * 0.3f;
            var reach = (int)half.X + 1;
            for (var y = -reach; y <= reach; y++)
            {
                for (var x = -reach; x <= reach; x++)
                {
                    var along = (x * cos + y * sin) / half.X;
                    var across = (y * cos - x * sin) / half.Y + along * along * 0.5f;
                    var inside = Math.Clamp((1 - along * along - across * across) * 2.5f, 0, 1);
                    if (inside <= 0)
                        continue;

                    ref var value = ref this[(int)middle.X + x, (int)middle.Y + y];
                    value = float.Lerp(value, across * slope, inside * 0.8f);
                }
            }
        }
    }

    /// <summary>Adds thin lines that are brighter or darker: scratches, or blades of grass.</summary>
    /// <param name="spread">The angle between the steepest lines.</param>
    public void AddLines(int seed, int count, float minLength, float maxLength, float spread, float strength)
    {
        var random = new Random(seed);
        for (var i = 0; i < count; i++)
        {
            var at = new Vector2((float)random.NextDouble(), (float)random.NextDouble()) * side;
            var (sin, cos) = MathF.SinCos(((float)random.NextDouble() - 0.5f) * spread);
            var length = float.Lerp(minLength, maxLength, (float)random.NextDouble());
            var light = i % 3 == 0 ? -strength : strength;
            for (var step = 0f; step < length; step++)
            {
                var x = (int)(at.X + cos * step);
                var y = (int)(at.Y + sin * step);
                var fade = MathF.Sin(step / length * MathF.PI) * light;
                this[x, y] += fade;
                this[x, y + 1] += fade * 0.6f;
            }
        }
    }

    /// <summary>Adds rows of blocks with dark joints. Each block has its own brightness.</summary>
    /// <param name="rows">Must be even, because every other row is moved by half a block.</param>
    /// <param name="strength">How much the brightness of the blocks varies.</param>
    public void AddBlocks(int seed, int columns, int rows, float joint, float strength)
    {
        var random = new Random(seed);
        var shades = new float[columns * rows];
        for (var i = 0; i < shades.Length; i++)
            shades[i] = ((float)random.NextDouble() - 0.5f) * strength;

        var width = side / (float)columns;
        var height = side / (float)rows;
        for (var y = 0; y < side; y++)
        {
            var row = (int)(y / height);
            var up = y - row * height;
            for (var x = 0; x < side; x++)
            {
                var along = (x + row % 2 * width / 2) % side;
                var column = (int)(along / width);
                var right = along - column * width;
                var toEdge = MathF.Min(MathF.Min(up, height - up), MathF.Min(right, width - right));
                var inJoint = Math.Clamp(joint / 2 - toEdge + 0.5f, 0, 1);
                var belowTop = height - up - joint / 2;
                var upperEdge = belowTop is > 0 and < 3 ? (1 - inJoint) * 0.07f : 0;
                this[x, y] += float.Lerp(shades[row * columns + column], -0.3f, inJoint) + upperEdge;
            }
        }
    }

    ref float this[int x, int y] => ref Values[(y + side) % side * side + (x + side) % side];

    /// <summary>The same pattern with half the width. Each new value is the mean of four old ones.</summary>
    public GrainPattern Half()
    {
        var half = new GrainPattern(side / 2);
        for (var y = 0; y < side / 2; y++)
        {
            for (var x = 0; x < side / 2; x++)
            {
                var first = y * 2 * side + x * 2;
                half.Values[y * (side / 2) + x] =
                    (Values[first] + Values[first + 1] + Values[first + side] + Values[first + side + 1]) / 4;
            }
        }

        return half;
    }
}
