using System.Numerics;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Ironveil.Engine;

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
/// A bounding volume hierarchy. It finds the triangles that rays hit, for precomputed light. Nodes and leaves hold
/// eight entries each, which are tested at once. Safe to use from any thread.
/// </summary>
sealed unsafe partial class RayTree : IDisposable
{
    /// <summary>The number of entries in a node or leaf.</summary>
    const int Width = 8;
    const int BoxFloats = 6 * Width;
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
    readonly float* boxes;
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

    static float Area(Vector3 low, Vector3 high)
    {
        var size = Vector3.Max(high - low, Vector3.Zero);
        return size.X * size.Y + size.Y * size.Z + size.Z * size.X;
    }

    /// <summary>
    /// Splits a range into two parts that are cheapest to search, and returns the start of the second.
    /// </summary>
    int Split(int from, int to)
    {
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
        Span<float> above = stackalloc float[Bins];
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

            var sideLow = new Vector3(float.MaxValue);
            var sideHigh = new Vector3(float.MinValue);
            var count = 0;
            for (var bin = Bins - 1; bin > 0; bin--)
            {
                sideLow = Vector3.Min(sideLow, binLows[bin]);
                sideHigh = Vector3.Max(sideHigh, binHighs[bin]);
                count += binCounts[bin];
                above[bin] = count == 0 ? 0 : Area(sideLow, sideHigh) * count;
            }

            sideLow = new Vector3(float.MaxValue);
            sideHigh = new Vector3(float.MinValue);
            count = 0;
            for (var bin = 0; bin < Bins - 1; bin++)
            {
                sideLow = Vector3.Min(sideLow, binLows[bin]);
                sideHigh = Vector3.Max(sideHigh, binHighs[bin]);
                count += binCounts[bin];
                if (count == 0 || count == to - from)
                    continue;

                var cost = Area(sideLow, sideHigh) * count + above[bin + 1];
                if (cost < bestCost)
                {
                    bestCost = cost;
                    bestAxis = axis;
                    bestBin = bin;
                }
            }
        }

        if (bestAxis < 0)
            return (from + to) / 2;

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

    int MakeNode(int from, int to)
    {
        var node = nodeCount++;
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
                if (Area(low, high) > largestArea)
                {
                    largest = i;
                    largestArea = Area(low, high);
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
        Cast(from, direction, distance, true, out _);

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

        var inverse = new Vector3(Inverse(direction.X), Inverse(direction.Y), Inverse(direction.Z));
        // Inverse direction (i), origin (o) and direction (d) of the ray, repeated for all eight entries.
        var ix = Vector256.Create(inverse.X);
        var iy = Vector256.Create(inverse.Y);
        var iz = Vector256.Create(inverse.Z);
        var ox = Vector256.Create(from.X);
        var oy = Vector256.Create(from.Y);
        var oz = Vector256.Create(from.Z);
        var dx = Vector256.Create(direction.X);
        var dy = Vector256.Create(direction.Y);
        var dz = Vector256.Create(direction.Z);
        // Which of the two planes of each axis the ray reaches first.
        var nearX = inverse.X >= 0 ? 0 : 3 * Width;
        var nearY = inverse.Y >= 0 ? Width : 4 * Width;
        var nearZ = inverse.Z >= 0 ? 2 * Width : 5 * Width;
        var farX = 3 * Width - nearX;
        var farY = 5 * Width - nearY;
        var farZ = 7 * Width - nearZ;

        const int stackSize = 128;
        // The nodes that are left to visit, and the distances at which the ray enters them.
        var stack = stackalloc int[stackSize];
        var distances = stackalloc float[stackSize];
        var entries = stackalloc float[Width];
        var count = 1;
        stack[0] = 0;
        distances[0] = 0;
        var best = distance;
        while (count > 0)
        {
            var node = stack[--count];
            if (distances[count] > best)
                continue;

            if (node >= 0)
            {
                var box = boxes + node * BoxFloats;
                var enter = Vector256.Max(
                    Vector256.Max((Vector256.Load(box + nearX) - ox) * ix, (Vector256.Load(box + nearY) - oy) * iy),
                    Vector256.Max((Vector256.Load(box + nearZ) - oz) * iz, Vector256<float>.Zero));
                var leave = Vector256.Min(
                    Vector256.Min((Vector256.Load(box + farX) - ox) * ix, (Vector256.Load(box + farY) - oy) * iy),
                    Vector256.Min((Vector256.Load(box + farZ) - oz) * iz, Vector256.Create(best)));
                var hits = Vector256.ExtractMostSignificantBits(Vector256.LessThanOrEqual(enter, leave));
                enter.Store(entries);
                var first = count;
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

                continue;
            }

            var leaf = ~node;
            // The Möller–Trumbore test. From the first corner, a and b lead to the other two corners, and s leads to
            // the start of the ray; p and q are cross products.
            var t = triangles + leaf * TriangleFloats;
            var ax = Vector256.Load(t + 3 * Width);
            var ay = Vector256.Load(t + 4 * Width);
            var az = Vector256.Load(t + 5 * Width);
            var bx = Vector256.Load(t + 6 * Width);
            var by = Vector256.Load(t + 7 * Width);
            var bz = Vector256.Load(t + 8 * Width);
            var px = dy * bz - dz * by;
            var py = dz * bx - dx * bz;
            var pz = dx * by - dy * bx;
            var facing = ax * px + ay * py + az * pz;
            var scale = Vector256<float>.One / facing;
            var sx = ox - Vector256.Load(t);
            var sy = oy - Vector256.Load(t + Width);
            var sz = oz - Vector256.Load(t + 2 * Width);
            var u = (sx * px + sy * py + sz * pz) * scale;
            var qx = sy * az - sz * ay;
            var qy = sz * ax - sx * az;
            var qz = sx * ay - sy * ax;
            var v = (dx * qx + dy * qy + dz * qz) * scale;
            var distancesTo = (bx * qx + by * qy + bz * qz) * scale;
            var inside = Vector256.GreaterThanOrEqual(u, Vector256<float>.Zero)
                & Vector256.GreaterThanOrEqual(v, Vector256<float>.Zero)
                & Vector256.LessThanOrEqual(u + v, Vector256<float>.One)
                & Vector256.GreaterThan(distancesTo, Vector256.Create(1e-4f))
                & Vector256.LessThan(distancesTo, Vector256.Create(best));
            if (IgnoresBacks)
                inside &= Vector256.GreaterThan(facing, Vector256<float>.Zero);

            for (var found = Vector256.ExtractMostSignificantBits(inside); found != 0; found &= found - 1)
            {
                var i = BitOperations.TrailingZeroCount(found);
                if (distancesTo[i] >= best || ids[leaf * Width + i] < 0)
                    continue;

                best = distancesTo[i];
                hit = new LightHit
                {
                    Distance = best,
                    U = u[i],
                    V = v[i],
                    Blocker = ids[leaf * Width + i],
                    IsBack = facing[i] < 0,
                };
                if (stopsAtFirst)
                    return true;
            }
        }

        return hit.Blocker >= 0;
    }
}
