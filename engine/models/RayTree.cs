using System.Numerics;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Ironveil.Engine;

/// <summary>The point where a ray hits a triangle of a <see cref="RayTree"/>.</summary>
struct LightHit
{
    public float Distance;

    /// <summary>Barycentric coordinates of the point, for the second and third corner of the triangle.</summary>
    public float U, V;

    /// <summary>The index of the triangle that was hit.</summary>
    public int Blocker;

    /// <summary>Whether the ray hit the back of the triangle.</summary>
    public bool IsBack;
}

/// <summary>
/// A bounding volume hierarchy: it quickly finds the triangles that a ray hits, mostly for precomputed light. A node
/// contains eight boxes with smaller nodes or leaves inside, a leaf contains eight triangles, and all eight are tested
/// at once with vector instructions. Safe to use from any thread.
/// </summary>
sealed unsafe partial class RayTree : IDisposable
{
    /// <summary>The number of entries in a node or leaf.</summary>
    const int Width = 8;

    /// <summary>The size of a node in <see cref="boxes"/>.</summary>
    const int BoxFloats = 6 * Width;

    /// <summary>The size of a leaf in <see cref="triangles"/>.</summary>
    const int TriangleFloats = 9 * Width;

    /// <summary>The number of places along an axis where a node may be split.</summary>
    const int Bins = 16;
    const int NoChild = int.MinValue;

    readonly IReadOnlyList<Blocker> blockers;

    /// <summary>For each triangle, the low corner of the box around it.</summary>
    readonly Vector3[] lows;

    /// <summary>For each triangle, the high corner of the box around it.</summary>
    readonly Vector3[] highs;

    /// <summary>For each triangle, the centre of the box around it.</summary>
    readonly Vector3[] middles;

    /// <summary>The indexes of the triangles, sorted so that every node covers one range.</summary>
    readonly int[] order;

    /// <summary>
    /// For each node, the boxes of its entries: first the low x of all eight, then low y, low z, high x, high y and
    /// high z.
    /// </summary>
    readonly float* boxes;

    /// <summary>
    /// For each leaf, its triangles: first the x of all eight first corners, then y and z. The vectors from there to
    /// the second and to the third corners follow in the same way.
    /// </summary>
    readonly float* triangles;

    /// <summary>
    /// For each entry of a node: the index of a node, the complement (~) of the index of a leaf, or
    /// <see cref="NoChild"/>.
    /// </summary>
    readonly int* children;

    /// <summary>For each entry of a leaf: the index of its triangle, or -1 if it is unused.</summary>
    readonly int* ids;
    int nodeCount;
    int leafCount;

    /// <summary>Whether rays ignore triangles that they hit from behind.</summary>
    public bool IgnoresBacks { get; init; }

    public RayTree(IReadOnlyList<Blocker> blockers)
    {
        this.blockers = blockers;
        var count = blockers.Count;
        lows = new Vector3[count];
        highs = new Vector3[count];
        middles = new Vector3[count];
        order = Enumerable.Range(0, count).ToArray();
        for (var i = 0; i < count; i++)
        {
            var blocker = blockers[i];
            lows[i] = Vector3.Min(blocker.A, Vector3.Min(blocker.B, blocker.C));
            highs[i] = Vector3.Max(blocker.A, Vector3.Max(blocker.B, blocker.C));
            middles[i] = (lows[i] + highs[i]) / 2;
        }

        var capacity = (nuint)(count + 64);
        boxes = (float*)NativeMemory.AlignedAlloc(capacity * BoxFloats * sizeof(float), 64);
        triangles = (float*)NativeMemory.AlignedAlloc(capacity * TriangleFloats * sizeof(float), 64);
        children = (int*)NativeMemory.AllocZeroed(capacity * Width * sizeof(int));
        ids = (int*)NativeMemory.AllocZeroed(capacity * Width * sizeof(int));
        if (count > 0)
            MakeNode(0, count);
    }

    ~RayTree() => Free();

    public void Dispose()
    {
        Free();
        GC.SuppressFinalize(this);
    }

    void Free()
    {
        NativeMemory.AlignedFree(boxes);
        NativeMemory.AlignedFree(triangles);
        NativeMemory.Free(children);
        NativeMemory.Free(ids);
    }

    (Vector3 Low, Vector3 High) Bounds(int from, int to)
    {
        var low = new Vector3(float.MaxValue);
        var high = new Vector3(float.MinValue);
        for (var i = from; i < to; i++)
        {
            low = Vector3.Min(low, lows[order[i]]);
            high = Vector3.Max(high, highs[order[i]]);
        }

        return (low, high);
    }

    /// <summary>Half the surface of a box.</summary>
    static float Area(Vector3 low, Vector3 high)
    {
        var size = Vector3.Max(high - low, Vector3.Zero);
        return size.X * size.Y + size.Y * size.Z + size.Z * size.X;
    }

    /// <summary>
    /// Splits a range into two parts and returns the start of the second. Searching a part costs about as much as the
    /// surface of its box times its number of triangles (the surface area heuristic). To find the cheapest split, the
    /// triangles are put into bins along each axis, and every boundary between two bins is tried.
    /// </summary>
    int Split(int from, int to)
    {
        // The bins divide the box around the centres of all triangles.
        var low = new Vector3(float.MaxValue);
        var high = new Vector3(float.MinValue);
        for (var i = from; i < to; i++)
        {
            low = Vector3.Min(low, middles[order[i]]);
            high = Vector3.Max(high, middles[order[i]]);
        }

        var bestCost = float.MaxValue;
        var bestAxis = -1;
        var bestBin = 0;
        Span<Vector3> binLows = stackalloc Vector3[Bins];
        Span<Vector3> binHighs = stackalloc Vector3[Bins];
        Span<int> binCounts = stackalloc int[Bins];
        // What the second part would cost if it started at that bin.
        Span<float> secondCosts = stackalloc float[Bins];
        int BinOf(int blocker, int axis) =>
            Math.Min(Bins - 1, (int)((middles[blocker][axis] - low[axis]) / (high[axis] - low[axis]) * Bins));

        for (var axis = 0; axis < 3; axis++)
        {
            if (high[axis] - low[axis] < 1e-5f)
                continue;

            binLows.Fill(new Vector3(float.MaxValue));
            binHighs.Fill(new Vector3(float.MinValue));
            binCounts.Clear();
            for (var i = from; i < to; i++)
            {
                var bin = BinOf(order[i], axis);
                binLows[bin] = Vector3.Min(binLows[bin], lows[order[i]]);
                binHighs[bin] = Vector3.Max(binHighs[bin], highs[order[i]]);
                binCounts[bin]++;
            }

            // The second part grows from the last bin down, and the first one from the first bin up.
            var sideLow = new Vector3(float.MaxValue);
            var sideHigh = new Vector3(float.MinValue);
            var count = 0;
            for (var bin = Bins - 1; bin > 0; bin--)
            {
                sideLow = Vector3.Min(sideLow, binLows[bin]);
                sideHigh = Vector3.Max(sideHigh, binHighs[bin]);
                count += binCounts[bin];
                secondCosts[bin] = count == 0 ? 0 : Area(sideLow, sideHigh) * count;
            }

            sideLow = new Vector3(float.MaxValue);
            sideHigh = new Vector3(float.MinValue);
            count = 0;
            for (var bin = 0; bin < Bins - 1; bin++)
            {
                sideLow = Vector3.Min(sideLow, binLows[bin]);
                sideHigh = Vector3.Max(sideHigh, binHighs[bin]);
                count += binCounts[bin];
                var isOnePartEmpty = count == 0 || count == to - from;
                if (isOnePartEmpty)
                    continue;

                var cost = Area(sideLow, sideHigh) * count + secondCosts[bin + 1];
                if (cost < bestCost)
                {
                    bestCost = cost;
                    bestAxis = axis;
                    bestBin = bin;
                }
            }
        }

        // All centres are at the same point.
        if (bestAxis < 0)
            return (from + to) / 2;

        // Move the triangles of the first part to the front.
        var middle = from;
        for (var i = from; i < to; i++)
        {
            if (BinOf(order[i], bestAxis) > bestBin)
                continue;

            (order[i], order[middle]) = (order[middle], order[i]);
            middle++;
        }

        return middle == from || middle == to ? (from + to) / 2 : middle;
    }

    /// <summary>Creates the node for a range of triangles, and everything below it. Returns its index.</summary>
    int MakeNode(int from, int to)
    {
        var node = nodeCount++;
        // Split the largest part again and again until there are eight.
        var ranges = new List<(int From, int To)> { (from, to) };
        while (ranges.Count < Width)
        {
            var largest = -1;
            var largestArea = -1f;
            for (var i = 0; i < ranges.Count; i++)
            {
                if (ranges[i].To - ranges[i].From <= Width)
                    continue;

                var (low, high) = Bounds(ranges[i].From, ranges[i].To);
                var area = Area(low, high);
                // A mistake in a model file can make corners NaN. Split such a part too, or this never ends.
                if (area > largestArea || float.IsNaN(area))
                {
                    largest = i;
                    largestArea = area;
                }
            }

            if (largest < 0)
                break;

            var (start, end) = ranges[largest];
            var middle = Split(start, end);
            ranges[largest] = (start, middle);
            ranges.Add((middle, end));
        }

        for (var i = 0; i < Width; i++)
        {
            // An unused entry is a box that no ray can reach.
            var (low, high) = i < ranges.Count
                ? Bounds(ranges[i].From, ranges[i].To)
                : (new Vector3(1e9f), new Vector3(1e9f));
            var box = boxes + node * BoxFloats + i;
            for (var axis = 0; axis < 3; axis++)
            {
                box[axis * Width] = low[axis];
                box[(axis + 3) * Width] = high[axis];
            }
        }

        for (var i = 0; i < Width; i++)
            children[node * Width + i] = i < ranges.Count ? MakeChild(ranges[i].From, ranges[i].To) : NoChild;

        return node;
    }

    int MakeChild(int from, int to) => to - from <= Width ? MakeLeaf(from, to) : MakeNode(from, to);

    /// <summary>Returns the complement of the leaf's index.</summary>
    int MakeLeaf(int from, int to)
    {
        var leaf = leafCount++;
        var start = triangles + leaf * TriangleFloats;
        for (var i = 0; i < Width; i++)
        {
            var isUsed = from + i < to;
            ids[leaf * Width + i] = isUsed ? order[from + i] : -1;
            var blocker = isUsed ? blockers[order[from + i]] : default;
            var edge1 = blocker.B - blocker.A;
            var edge2 = blocker.C - blocker.A;
            for (var axis = 0; axis < 3; axis++)
            {
                start[axis * Width + i] = blocker.A[axis];
                start[(axis + 3) * Width + i] = edge1[axis];
                start[(axis + 6) * Width + i] = edge2[axis];
            }
        }

        return ~leaf;
    }

    /// <summary>Whether anything is within the distance along the ray.</summary>
    public bool IsBlocked(Vector3 from, Vector3 direction, float distance) =>
        Cast(from, direction, distance, stopsAtFirst: true, out _);

    /// <summary>Finds the nearest triangle along the ray.</summary>
    /// <param name="stopsAtFirst">Returns any triangle within the distance instead, which is faster.</param>
    public bool Cast(Vector3 from, Vector3 direction, float distance, bool stopsAtFirst, out LightHit hit)
    {
        hit = new LightHit { Blocker = -1 };
        if (leafCount == 0)
            return false;

        static float Inverse(float x)
        {
            var isAlmostZero = MathF.Abs(x) < 1e-9f;
            if (!isAlmostZero)
                return 1 / x;

            return x < 0 ? -1e9f : 1e9f;
        }

        var ray = new WideRay(from, direction);
        var inverse = new Vector3(Inverse(direction.X), Inverse(direction.Y), Inverse(direction.Z));
        var inverseX = Vector256.Create(inverse.X);
        var inverseY = Vector256.Create(inverse.Y);
        var inverseZ = Vector256.Create(inverse.Z);
        // Which of the two planes of each axis the ray reaches first.
        var nearX = inverse.X >= 0 ? 0 : 3 * Width;
        var nearY = inverse.Y >= 0 ? Width : 4 * Width;
        var nearZ = inverse.Z >= 0 ? 2 * Width : 5 * Width;
        // The planes of an axis have two offsets, such as 0 and 3 widths for x. These are the other ones.
        var farX = 3 * Width - nearX;
        var farY = 5 * Width - nearY;
        var farZ = 7 * Width - nearZ;

        const int stackSize = 128;
        // The nodes and leaves that are left to visit, and the distances at which the ray enters them.
        var stack = stackalloc int[stackSize];
        var distances = stackalloc float[stackSize];
        var entries = stackalloc float[Width];
        var count = 1;
        stack[0] = 0;
        distances[0] = 0;
        hit.Distance = distance;
        while (count > 0)
        {
            var node = stack[--count];
            if (distances[count] > hit.Distance)
                continue;

            var isLeaf = node < 0;
            if (isLeaf)
            {
                HitLeaf(~node, ray, stopsAtFirst, ref hit);
                if (stopsAtFirst && hit.Blocker >= 0)
                    return true;

                continue;
            }

            // The ray is inside a box after it has entered it on all three axes, until it leaves it on one of them.
            var box = boxes + node * BoxFloats;
            var enterX = (Vector256.Load(box + nearX) - ray.FromX) * inverseX;
            var enterY = (Vector256.Load(box + nearY) - ray.FromY) * inverseY;
            var enterZ = (Vector256.Load(box + nearZ) - ray.FromZ) * inverseZ;
            var leaveX = (Vector256.Load(box + farX) - ray.FromX) * inverseX;
            var leaveY = (Vector256.Load(box + farY) - ray.FromY) * inverseY;
            var leaveZ = (Vector256.Load(box + farZ) - ray.FromZ) * inverseZ;
            var enter = Vector256.Max(Vector256.Max(enterX, enterY), Vector256.Max(enterZ, Vector256<float>.Zero));
            var leave = Vector256.Min(Vector256.Min(leaveX, leaveY),
                Vector256.Min(leaveZ, Vector256.Create(hit.Distance)));
            enter.Store(entries);
            var first = count;
            // Each set bit stands for a box that was hit.
            var hits = Vector256.ExtractMostSignificantBits(Vector256.LessThanOrEqual(enter, leave));
            for (; hits != 0; hits &= hits - 1)
            {
                var i = BitOperations.TrailingZeroCount(hits);
                var child = children[node * Width + i];
                if (child == NoChild)
                    continue;

                // Push the nearest node last, so that it is visited first.
                var index = count++;
                for (; index > first && distances[index - 1] < entries[i]; index--)
                {
                    distances[index] = distances[index - 1];
                    stack[index] = stack[index - 1];
                }

                distances[index] = entries[i];
                stack[index] = child;
            }
        }

        return hit.Blocker >= 0;
    }

    /// <summary>Replaces the hit if the ray hits a triangle of the leaf at a shorter distance.</summary>
    void HitLeaf(int leaf, in WideRay ray, bool stopsAtFirst, ref LightHit hit)
    {
        // The Möller–Trumbore test. From the first corner, a and b lead to the other two corners, and s leads to the
        // start of the ray; d is the ray's direction, and p and q are cross products.
        var corners = triangles + leaf * TriangleFloats;
        var ax = Vector256.Load(corners + 3 * Width);
        var ay = Vector256.Load(corners + 4 * Width);
        var az = Vector256.Load(corners + 5 * Width);
        var bx = Vector256.Load(corners + 6 * Width);
        var by = Vector256.Load(corners + 7 * Width);
        var bz = Vector256.Load(corners + 8 * Width);
        var dx = ray.DirectionX;
        var dy = ray.DirectionY;
        var dz = ray.DirectionZ;
        var px = dy * bz - dz * by;
        var py = dz * bx - dx * bz;
        var pz = dx * by - dy * bx;
        var facing = ax * px + ay * py + az * pz;
        var scale = Vector256<float>.One / facing;
        var sx = ray.FromX - Vector256.Load(corners);
        var sy = ray.FromY - Vector256.Load(corners + Width);
        var sz = ray.FromZ - Vector256.Load(corners + 2 * Width);
        var u = (sx * px + sy * py + sz * pz) * scale;
        var qx = sy * az - sz * ay;
        var qy = sz * ax - sx * az;
        var qz = sx * ay - sy * ax;
        var v = (dx * qx + dy * qy + dz * qz) * scale;
        var distances = (bx * qx + by * qy + bz * qz) * scale;
        var isHit = Vector256.GreaterThanOrEqual(u, Vector256<float>.Zero)
            & Vector256.GreaterThanOrEqual(v, Vector256<float>.Zero)
            & Vector256.LessThanOrEqual(u + v, Vector256<float>.One)
            & Vector256.GreaterThan(distances, Vector256.Create(1e-4f))
            & Vector256.LessThan(distances, Vector256.Create(hit.Distance));
        if (IgnoresBacks)
            isHit &= Vector256.GreaterThan(facing, Vector256<float>.Zero);

        // Each set bit stands for a triangle that was hit.
        for (var hits = Vector256.ExtractMostSignificantBits(isHit); hits != 0; hits &= hits - 1)
        {
            var i = BitOperations.TrailingZeroCount(hits);
            var blocker = ids[leaf * Width + i];
            if (distances[i] >= hit.Distance || blocker < 0)
                continue;

            hit = new LightHit
            {
                Distance = distances[i],
                U = u[i],
                V = v[i],
                Blocker = blocker,
                IsBack = facing[i] < 0,
            };
            if (stopsAtFirst)
                return;
        }
    }

    /// <summary>A ray whose coordinates are repeated for all eight entries of a node or leaf.</summary>
    readonly struct WideRay(Vector3 from, Vector3 direction)
    {
        public readonly Vector256<float> FromX = Vector256.Create(from.X);
        public readonly Vector256<float> FromY = Vector256.Create(from.Y);
        public readonly Vector256<float> FromZ = Vector256.Create(from.Z);
        public readonly Vector256<float> DirectionX = Vector256.Create(direction.X);
        public readonly Vector256<float> DirectionY = Vector256.Create(direction.Y);
        public readonly Vector256<float> DirectionZ = Vector256.Create(direction.Z);
    }
}
