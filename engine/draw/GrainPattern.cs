using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// A square pattern that can be repeated in both directions. Its values are added to the brightness of a surface.
/// Lengths are in pixels, and the first row is the lowest.
/// </summary>
/// <param name="side">The width, a power of two.</param>
sealed class GrainPattern(int side)
{
    public float[] Values { get; } = new float[side * side];

    /// <summary>Shifts all values so that their mean is 0.</summary>
    public void Centre()
    {
        var sum = 0.0;
        foreach (var value in Values)
            sum += value;

        var mean = (float)(sum / Values.Length);
        for (var i = 0; i < Values.Length; i++)
            Values[i] -= mean;
    }

    /// <summary>
    /// Adds smooth noise. Each octave has twice the cells and slightly more than half the strength of the one before.
    /// </summary>
    /// <param name="change">What to add for each value of the noise, which is from 0 to 1.</param>
    public void AddNoise(int columns, int rows, int seed, int octaves, Func<float, float> change)
    {
        var noises = new Noise[octaves];
        for (var i = 0; i < octaves; i++)
            noises[i] = new Noise(side, columns << i, rows << i, seed + i);

        // All octaves of a row are added before the next row, so that the sum needs little memory.
        var line = new float[side];
        for (var y = 0; y < side; y++)
        {
            Array.Clear(line);
            var weight = 1f;
            var total = 0f;
            foreach (var noise in noises)
            {
                noise.AddRow(y, weight, line);
                total += weight;
                weight *= 0.55f;
            }

            var values = Values.AsSpan(y * side, side);
            for (var x = 0; x < line.Length; x++)
                values[x] += change(line[x] / total);
        }
    }

    /// <summary>Replaces the values, as if they were heights, by the light from above on them.</summary>
    public void Emboss(float strength)
    {
        // Each row needs the original of the one below, so start at the top.
        var top = Values[^side..];
        for (var y = side - 1; y >= 0; y--)
        {
            var row = Values.AsSpan(y * side, side);
            var below = y > 0 ? Values.AsSpan((y - 1) * side, side) : top;
            var left = row[^1];
            for (var x = 0; x < row.Length; x++)
            {
                var here = row[x];
                row[x] = (below[x] - here + (here - left) * 0.5f) * strength;
                left = here;
            }
        }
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
            var reachX = (int)(half.X * cos + half.Y * MathF.Abs(sin)) + 1;
            var reachY = (int)(half.X * MathF.Abs(sin) + half.Y * cos) + 1;
            for (var y = -reachY; y <= reachY; y++)
            {
                for (var x = -reachX; x <= reachX; x++)
                {
                    var along = (x * cos + y * sin) / half.X;
                    var across = (y * cos - x * sin) / half.Y + along * along * 0.5f;
                    var inside = 1 - along * along - across * across;
                    if (inside <= 0)
                        continue;

                    ref var value = ref this[(int)middle.X + x, (int)middle.Y + y];
                    value = float.Lerp(value, across * slope, inside * inside * (3 - 2 * inside) * 0.8f);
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
            var belowTop = height - up - joint / 2;
            var upperEdge = belowTop is > 0 and < 3 ? 0.07f : 0;
            var shift = row % 2 * width / 2;
            for (var x = 0; x < side; x++)
            {
                var column = (int)((x + shift) / width);
                var right = x + shift - column * width;
                var toEdge = MathF.Min(MathF.Min(up, height - up), MathF.Min(right, width - right));
                var inJoint = Math.Clamp(joint / 2 - toEdge + 0.5f, 0, 1);
                var shade = shades[row * columns + column % columns] + upperEdge;
                this[x, y] += float.Lerp(shade, -0.3f, inJoint);
            }
        }
    }

    ref float this[int x, int y] => ref Values[(y & (side - 1)) * side + (x & (side - 1))];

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

    /// <summary>Adds a pattern of the same width.</summary>
    public void Add(GrainPattern other, float strength)
    {
        for (var i = 0; i < Values.Length; i++)
            Values[i] += other.Values[i] * strength;
    }

    /// <summary>Adds a pattern with half the width, enlarged smoothly.</summary>
    public void AddEnlarged(GrainPattern smaller)
    {
        var half = side / 2;
        for (var y = 0; y < side; y++)
        {
            // The centres of the new pixels lie a quarter of an old one beside its centre.
            var near = y / 2;
            var next = near + (y % 2 == 0 ? -1 : 1) & (half - 1);
            var left = Blend(half - 1);
            var middle = Blend(0);
            for (var x = 0; x < half; x++)
            {
                var right = Blend((x + 1) & (half - 1));
                Values[y * side + x * 2] += float.Lerp(middle, left, 0.25f);
                Values[y * side + x * 2 + 1] += float.Lerp(middle, right, 0.25f);
                left = middle;
                middle = right;
            }

            float Blend(int x) => float.Lerp(smaller.Values[near * half + x], smaller.Values[next * half + x], 0.25f);
        }
    }

    /// <summary>One octave of noise: random values in a grid, with smooth transitions between them.</summary>
    sealed class Noise
    {
        readonly int columns;
        readonly int rows;
        readonly float[] cells;

        /// <summary>For each pixel of a row, the column it lies in, and how much the next one counts there.</summary>
        readonly (int Column, float Fraction)[] across;

        /// <summary>The cells at the current row. The first one is repeated at the end.</summary>
        readonly float[] current;
        readonly int side;

        public Noise(int side, int columns, int rows, int seed)
        {
            this.side = side;
            this.columns = columns;
            this.rows = rows;
            var random = new Random(seed);
            cells = new float[columns * rows];
            for (var i = 0; i < cells.Length; i++)
                cells[i] = (float)random.NextDouble();

            current = new float[columns + 1];
            across = new (int, float)[side];
            for (var x = 0; x < side; x++)
                across[x] = CellAt(x, columns);
        }

        public void AddRow(int y, float weight, float[] line)
        {
            var (row, fraction) = CellAt(y, rows);
            var lower = cells.AsSpan(row * columns, columns);
            var upper = cells.AsSpan((row + 1) % rows * columns, columns);
            for (var i = 0; i < columns; i++)
                current[i] = (lower[i] + (upper[i] - lower[i]) * fraction) * weight;

            current[columns] = current[0];
            for (var x = 0; x < line.Length; x++)
            {
                var (column, share) = across[x];
                line[x] += current[column] + (current[column + 1] - current[column]) * share;
            }
        }

        (int Cell, float Fraction) CellAt(int pixel, int count)
        {
            var position = pixel * count / (float)side;
            var cell = (int)position;
            var fraction = position - cell;
            return (cell, fraction * fraction * (3 - 2 * fraction));
        }
    }
}
