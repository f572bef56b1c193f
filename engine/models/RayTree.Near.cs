using System.Numerics;
using System.Runtime.Intrinsics;

namespace Ironveil.Engine;

sealed unsafe partial class RayTree
{
    /// <summary>
    /// Adds the indices of all triangles that may be within a distance of a line. A few of them may be slightly
    /// further away.
    /// </summary>
    public void Collect(Vector3 from, Vector3 to, float within, List<int> found)
    {
        if (leafCount == 0)
            return;

        var way = to - from;
        static float Inverse(float x) => MathF.Abs(x) < 1e-9f ? 1e9f : 1 / x;
        var ix = Vector256.Create(Inverse(way.X));
        var iy = Vector256.Create(Inverse(way.Y));
        var iz = Vector256.Create(Inverse(way.Z));
        var ox = Vector256.Create(from.X);
        var oy = Vector256.Create(from.Y);
        var oz = Vector256.Create(from.Z);
        var margin = Vector256.Create(within);

        const int room = 128;
        var waiting = stackalloc int[room];
        var count = 1;
        waiting[0] = 0;
        while (count > 0)
        {
            var node = waiting[--count];
            if (node < 0)
            {
                for (var i = 0; i < Width && ids[~node * Width + i] >= 0; i++)
                    found.Add(ids[~node * Width + i]);

                continue;
            }

            var box = boxes + node * BoxFloats;
            var enter = Vector256<float>.Zero;
            var leave = Vector256<float>.One;
            Narrow(Vector256.Load(box) - margin - ox, Vector256.Load(box + 3 * Width) + margin - ox, ix,
                ref enter, ref leave);
            Narrow(Vector256.Load(box + Width) - margin - oy, Vector256.Load(box + 4 * Width) + margin - oy,
                iy, ref enter, ref leave);
            Narrow(Vector256.Load(box + 2 * Width) - margin - oz, Vector256.Load(box + 5 * Width) + margin - oz,
                iz, ref enter, ref leave);
            var met = Vector256.ExtractMostSignificantBits(Vector256.LessThanOrEqual(enter, leave));
            for (; met != 0; met &= met - 1)
            {
                var child = children[node * Width + BitOperations.TrailingZeroCount(met)];
                if (child != int.MinValue)
                    waiting[count++] = child;
            }
        }
    }

    /// <summary>Limits a line to the part between two planes of each box.</summary>
    static void Narrow(Vector256<float> low, Vector256<float> high, Vector256<float> inverse,
        ref Vector256<float> enter, ref Vector256<float> leave)
    {
        var (one, other) = (low * inverse, high * inverse);
        enter = Vector256.Max(enter, Vector256.Min(one, other));
        leave = Vector256.Min(leave, Vector256.Max(one, other));
    }
}
