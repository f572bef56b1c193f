using System.Numerics;
using System.Runtime.Intrinsics;

namespace Ironveil.Engine;

/// <summary>
/// All active colliders and their bounding boxes, eight of which are tested at once. Moving a collider is cheap: its
/// box is only updated before the next query.
/// </summary>
static class Colliders
{
    /// <summary>How many boxes one vector instruction tests.</summary>
    const int Width = 8;

    /// <summary>Minimum x, y, z and maximum x, y, z.</summary>
    const int NumbersPerBox = 6;

    /// <summary>
    /// The boxes in blocks of eight. A block has the minimum x of all eight boxes, then their minimum y, and so on.
    /// </summary>
    static float[] boxes = [];
    static Collider[] colliders = [];

    /// <summary>The shape of each collider in the world at its last update.</summary>
    static Solid[] solids = [];
    static int count;

    /// <summary>The objects whose colliders have moved or changed since the last query.</summary>
    static readonly List<Transform> Moved = [];

    public static int Count => count;

    public static ReadOnlySpan<Collider> All => colliders.AsSpan(0, count);

    public static ref readonly Solid SolidOf(Collider collider) => ref solids[collider.Slot];

    public static (Vector3 Low, Vector3 High) BoundsOf(Collider collider)
    {
        Refresh();
        var reach = solids[collider.Slot].BoundsHalfSize;
        return (solids[collider.Slot].Centre - reach, solids[collider.Slot].Centre + reach);
    }

    public static void Add(Collider collider)
    {
        if (count == colliders.Length)
        {
            var capacity = Math.Max(64, count * 2);
            Array.Resize(ref colliders, capacity);
            Array.Resize(ref solids, capacity);
            Array.Resize(ref boxes, capacity * NumbersPerBox);
        }

        collider.Slot = count;
        colliders[count] = collider;
        // Nothing hits a box that is inside out. It gets its real size at the next update.
        SetBox(count, new Vector3(float.MaxValue), new Vector3(float.MinValue));
        count++;
        collider.Transform.HasColliders = true;
        MarkMoved(collider.Transform);
    }

    public static void Remove(Collider collider)
    {
        if (collider.Slot < 0)
            return;

        var last = --count;
        var slot = collider.Slot;
        colliders[slot] = colliders[last];
        solids[slot] = solids[last];
        colliders[slot].Slot = slot;
        UpdateBox(slot);
        colliders[last] = null!;
        SetBox(last, new Vector3(float.MaxValue), new Vector3(float.MinValue));
        collider.Slot = -1;
    }

    public static void MarkMoved(Transform moved) => Moved.Add(moved);

    /// <summary>Updates the boxes of all colliders that have moved.</summary>
    public static void Refresh()
    {
        for (var i = 0; i < Moved.Count; i++)
        {
            if (Moved[i].IsDestroyed)
                continue;

            var components = Moved[i].Owner.Components;
            for (var k = 0; k < components.Count; k++)
            {
                if (components[k] is not Collider { Slot: >= 0 } collider)
                    continue;

                collider.ChangeCount++;
                solids[collider.Slot] = collider.ToSolid();
                UpdateBox(collider.Slot);
            }
        }

        Moved.Clear();
    }

    static void UpdateBox(int slot)
    {
        var reach = solids[slot].BoundsHalfSize;
        SetBox(slot, solids[slot].Centre - reach, solids[slot].Centre + reach);
    }

    static void SetBox(int slot, Vector3 low, Vector3 high)
    {
        var firstOfBlock = slot - slot % Width;
        var index = firstOfBlock * NumbersPerBox + slot % Width;
        for (var axis = 0; axis < 3; axis++)
        {
            boxes[index + axis * Width] = low[axis];
            boxes[index + (axis + 3) * Width] = high[axis];
        }
    }

    /// <summary>Finds the first collider that a ray hits, or that a ball hits if there is a radius.</summary>
    /// <param name="mask">One bit for each layer.</param>
    /// <param name="onlyFixed">Ignores triggers, characters and colliders of bodies.</param>
    public static bool Ray(Vector3 origin, Vector3 direction, float radius, float length, int mask,
        out RayHit hit, bool onlyFixed = false)
    {
        Refresh();
        static float Inverse(float x) => MathF.Abs(x) < 1e-9f ? 1e9f : 1 / x;
        var inverseX = Vector256.Create(Inverse(direction.X));
        var inverseY = Vector256.Create(Inverse(direction.Y));
        var inverseZ = Vector256.Create(Inverse(direction.Z));
        var originX = Vector256.Create(origin.X);
        var originY = Vector256.Create(origin.Y);
        var originZ = Vector256.Create(origin.Z);
        var margin = Vector256.Create(radius);
        Collider? found = null;
        var distance = length;
        var normal = Vector3.Zero;
        for (var block = 0; block < count; block += Width)
        {
            ref var box = ref boxes[block * NumbersPerBox];
            var enter = Vector256<float>.Zero;
            var leave = Vector256.Create(distance);
            Narrow(ref box, 0, margin, originX, inverseX, ref enter, ref leave);
            Narrow(ref box, 1, margin, originY, inverseY, ref enter, ref leave);
            Narrow(ref box, 2, margin, originZ, inverseZ, ref enter, ref leave);
            var hits = Vector256.ExtractMostSignificantBits(Vector256.LessThanOrEqual(enter, leave));
            // Each bit is a box that the ray hits. The loop removes the lowest bit each time.
            for (; hits != 0; hits &= hits - 1)
            {
                var slot = block + BitOperations.TrailingZeroCount(hits);
                if (slot >= count || (mask >> colliders[slot].Owner.Layer & 1) == 0)
                    continue;

                if (onlyFixed && (colliders[slot].IsTrigger || colliders[slot].IsMover))
                    continue;

                if (Hits(slot, origin, direction, radius, ref distance, ref normal))
                    found = colliders[slot];
            }
        }

        hit = found is null
            ? default
            : new RayHit(found, origin + direction * distance - normal * radius, normal, distance);
        return found is not null;
    }

    /// <summary>Limits a ray to the part that lies between two planes of each box.</summary>
    static void Narrow(ref float box, int axis, Vector256<float> margin, Vector256<float> origin,
        Vector256<float> inverse, ref Vector256<float> enter, ref Vector256<float> leave)
    {
        var toLow = (Vector256.LoadUnsafe(ref box, (nuint)(axis * Width)) - margin - origin) * inverse;
        var toHigh = (Vector256.LoadUnsafe(ref box, (nuint)((axis + 3) * Width)) + margin - origin) * inverse;
        enter = Vector256.Max(enter, Vector256.Min(toLow, toHigh));
        leave = Vector256.Min(leave, Vector256.Max(toLow, toHigh));
    }

    static bool Hits(int slot, Vector3 origin, Vector3 direction, float radius, ref float distance, ref Vector3 normal)
    {
        if (colliders[slot] is MeshCollider mesh)
            return radius > 0
                ? mesh.Ball(origin, radius, direction, ref distance, ref normal)
                : mesh.Ray(origin, direction, ref distance, ref normal);

        return radius > 0
            ? solids[slot].Ball(origin, radius, direction, ref distance, ref normal)
            : solids[slot].Ray(origin, direction, ref distance, ref normal);
    }

    /// <summary>Adds all colliders whose boxes overlap a box.</summary>
    public static void Collect(Vector3 low, Vector3 high, List<Collider> found)
    {
        Refresh();
        var lowX = Vector256.Create(low.X);
        var lowY = Vector256.Create(low.Y);
        var lowZ = Vector256.Create(low.Z);
        var highX = Vector256.Create(high.X);
        var highY = Vector256.Create(high.Y);
        var highZ = Vector256.Create(high.Z);
        for (var block = 0; block < count; block += Width)
        {
            ref var box = ref boxes[block * NumbersPerBox];
            var apart = Vector256.GreaterThan(Vector256.LoadUnsafe(ref box), highX)
                | Vector256.GreaterThan(Vector256.LoadUnsafe(ref box, Width), highY)
                | Vector256.GreaterThan(Vector256.LoadUnsafe(ref box, 2 * Width), highZ)
                | Vector256.LessThan(Vector256.LoadUnsafe(ref box, 3 * Width), lowX)
                | Vector256.LessThan(Vector256.LoadUnsafe(ref box, 4 * Width), lowY)
                | Vector256.LessThan(Vector256.LoadUnsafe(ref box, 5 * Width), lowZ);
            var hits = ~Vector256.ExtractMostSignificantBits(apart) & 0xFF;
            for (; hits != 0; hits &= hits - 1)
            {
                var slot = block + BitOperations.TrailingZeroCount(hits);
                if (slot < count)
                    found.Add(colliders[slot]);
            }
        }
    }

    public static void Reset()
    {
        for (var i = 0; i < count; i++)
            colliders[i].Slot = -1;

        Array.Clear(colliders);
        count = 0;
        Moved.Clear();
    }
}
