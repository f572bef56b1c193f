using System.Numerics;
using System.Runtime.Intrinsics;

namespace Ironveil.Engine;

sealed unsafe partial class RayTree
{
    /// <summary>
    /// Adds the indices of all triangles that may be within a distance of a line. Only their boxes are tested, eight
    /// triangles at a time, so some of them are further away.
    /// </summary>
    public void Collect(Vector3 from, Vector3 to, float distance, List<int> found)
    {
        if (leafCount == 0)
            return;

        var direction = to - from;
        static float Inverse(float x) => MathF.Abs(x) < 1e-9f ? 1e9f : 1 / x;
        // Inverse direction (i) and origin (o) of the line, repeated for all eight entries.
        var ix = Vector256.Create(Inverse(direction.X));
        var iy = Vector256.Create(Inverse(direction.Y));
        var iz = Vector256.Create(Inverse(direction.Z));
        var ox = Vector256.Create(from.X);
        var oy = Vector256.Create(from.Y);
        var oz = Vector256.Create(from.Z);
        var margin = Vector256.Create(distance);

        const int stackSize = 128;
        var stack = stackalloc int[stackSize];
        var count = 1;
        stack[0] = 0;
        while (count > 0)
        {
            var node = stack[--count];
            var isLeaf = node < 0;
            if (isLeaf)
            {
                var first = ~node * Width;
                for (var i = 0; i < Width && ids[first + i] >= 0; i++)
                    found.Add(ids[first + i]);

                continue;
            }

            // Cut the line with all eight boxes at once, each enlarged by the margin.
            var box = boxes + node * BoxFloats;
            var enter = Vector256<float>.Zero;
            var leave = Vector256<float>.One;
            Narrow(Vector256.Load(box) - margin - ox, Vector256.Load(box + 3 * Width) + margin - ox, ix,
                ref enter, ref leave);
            Narrow(Vector256.Load(box + Width) - margin - oy, Vector256.Load(box + 4 * Width) + margin - oy,
                iy, ref enter, ref leave);
            Narrow(Vector256.Load(box + 2 * Width) - margin - oz, Vector256.Load(box + 5 * Width) + margin - oz,
                iz, ref enter, ref leave);
            var hits = Vector256.ExtractMostSignificantBits(Vector256.LessThanOrEqual(enter, leave));
            // Each set bit stands for a box that was hit.
            for (; hits != 0; hits &= hits - 1)
            {
                var child = children[node * Width + BitOperations.TrailingZeroCount(hits)];
                if (child != NoChild)
                    stack[count++] = child;
            }
        }
    }

    /// <summary>Limits a line to the part between two planes of each box.</summary>
    static void Narrow(Vector256<float> low, Vector256<float> high, Vector256<float> inverse,
        ref Vector256<float> enter, ref Vector256<float> leave)
    {
        var one = low * inverse;
        var other = high * inverse;
        enter = Vector256.Max(enter, Vector256.Min(one, other));
        leave = Vector256.Min(leave, Vector256.Max(one, other));
    }
}
