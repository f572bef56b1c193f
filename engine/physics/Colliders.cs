using System.Numerics;
using System.Runtime.Intrinsics;

namespace Ironveil.Engine;

/// <summary>
/// All active colliders and their bounding boxes, eight of which are tested at once. Each eight boxes, called a block,
/// have a common box, which is tested first. Moving a collider is cheap: its box is only updated before the next query.
/// </summary>
static class Colliders
{
    /// <summary>How many boxes one vector instruction tests.</summary>
    const int Width = 8;

    /// <summary>Minimum x, y, z and maximum x, y, z.</summary>
    const int NumbersPerBox = 6;

    /// <summary>The coordinate of boxes in unused slots. No ray gets that far.</summary>
    const float Nowhere = 1e9f;

    /// <summary>
    /// The boxes in blocks of eight. A block has the minimum x of all eight boxes, then their minimum y, and so on.
    /// </summary>
    static float[] boxes = [];

    /// <summary>The common box of each block, in the same layout as <see cref="boxes"/>.</summary>
    static float[] blockBoxes = [];

    /// <summary>The blocks whose common box must be updated before the next query.</summary>
    static bool[] hasBlockChanged = [];
    static bool hasAnyBlockChanged;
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
            var capacity = Math.Max(Width * Width, count * 2);
            Array.Resize(ref colliders, capacity);
            Array.Resize(ref solids, capacity);
            Array.Resize(ref boxes, capacity * NumbersPerBox);
            Array.Resize(ref blockBoxes, capacity / Width * NumbersPerBox);
            Array.Resize(ref hasBlockChanged, capacity / Width);
            for (var slot = count; slot < capacity; slot++)
                ClearBox(slot);
        }

        // It gets its box at the next update.
        collider.Slot = count;
        colliders[count] = collider;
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
        ClearBox(last);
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
        if (!hasAnyBlockChanged)
            return;

        hasAnyBlockChanged = false;
        for (var block = 0; block < hasBlockChanged.Length; block++)
        {
            if (hasBlockChanged[block])
                UpdateBlock(block);
        }
    }

    static void UpdateBlock(int block)
    {
        hasBlockChanged[block] = false;
        var firstSlot = block * Width;
        if (firstSlot >= count)
        {
            Write(blockBoxes, block, new Vector3(Nowhere), new Vector3(Nowhere));
            return;
        }

        var low = new Vector3(float.MaxValue);
        var high = new Vector3(float.MinValue);
        var end = Math.Min(count, firstSlot + Width);
        for (var slot = firstSlot; slot < end; slot++)
        {
            var reach = solids[slot].BoundsHalfSize;
            low = Vector3.Min(low, solids[slot].Centre - reach);
            high = Vector3.Max(high, solids[slot].Centre + reach);
        }

        Write(blockBoxes, block, low, high);
    }

    static void UpdateBox(int slot)
    {
        var reach = solids[slot].BoundsHalfSize;
        SetBox(slot, solids[slot].Centre - reach, solids[slot].Centre + reach);
    }

    static void ClearBox(int slot) => SetBox(slot, new Vector3(Nowhere), new Vector3(Nowhere));

    static void SetBox(int slot, Vector3 low, Vector3 high)
    {
        Write(boxes, slot, low, high);
        hasBlockChanged[slot / Width] = true;
        hasAnyBlockChanged = true;
    }

    static void Write(float[] target, int number, Vector3 low, Vector3 high)
    {
        var firstOfBlock = number - number % Width;
        var index = firstOfBlock * NumbersPerBox + number % Width;
        for (var axis = 0; axis < 3; axis++)
        {
            target[index + axis * Width] = low[axis];
            target[index + (axis + 3) * Width] = high[axis];
        }
    }

    /// <summary>Finds the first collider that a ray hits, or that a ball hits if there is a radius.</summary>
    /// <param name="mask">One bit for each layer.</param>
    /// <param name="onlyFixed">Ignores triggers, characters and colliders of bodies.</param>
    public static bool Ray(Vector3 origin, Vector3 direction, float radius, float length, int mask,
        out RayHit hit, bool onlyFixed = false)
    {
        Refresh();
        var line = new WideLine(origin, direction, radius);
        Collider? found = null;
        var distance = length;
        var normal = Vector3.Zero;
        for (var group = 0; group * Width < count; group += Width)
        {
            // Each bit is a block whose common box the ray hits. The loop removes the lowest bit each time.
            var hitBlocks = line.Hits(ref blockBoxes[group * NumbersPerBox], distance);
            for (; hitBlocks != 0; hitBlocks &= hitBlocks - 1)
            {
                var firstSlot = (group + BitOperations.TrailingZeroCount(hitBlocks)) * Width;
                var hits = line.Hits(ref boxes[firstSlot * NumbersPerBox], distance);
                for (; hits != 0; hits &= hits - 1)
                {
                    var slot = firstSlot + BitOperations.TrailingZeroCount(hits);
                    if ((mask >> colliders[slot].Owner.Layer & 1) == 0)
                        continue;

                    if (onlyFixed && (colliders[slot].IsTrigger || colliders[slot].IsMover))
                        continue;

                    if (Hits(slot, origin, direction, radius, ref distance, ref normal))
                        found = colliders[slot];
                }
            }
        }

        hit = found is null
            ? default
            : new RayHit(found, origin + direction * distance - normal * radius, normal, distance);
        return found is not null;
    }

    /// <summary>A ray, or the way of a ball, whose numbers are repeated for eight boxes.</summary>
    readonly struct WideLine
    {
        readonly Vector256<float> originX, originY, originZ, inverseX, inverseY, inverseZ, margin;

        public WideLine(Vector3 origin, Vector3 direction, float radius)
        {
            static float Inverse(float x) => MathF.Abs(x) < 1e-9f ? 1e9f : 1 / x;
            originX = Vector256.Create(origin.X);
            originY = Vector256.Create(origin.Y);
            originZ = Vector256.Create(origin.Z);
            inverseX = Vector256.Create(Inverse(direction.X));
            inverseY = Vector256.Create(Inverse(direction.Y));
            inverseZ = Vector256.Create(Inverse(direction.Z));
            margin = Vector256.Create(radius);
        }

        /// <summary>Returns one bit for each of the eight boxes that it hits within a distance.</summary>
        public uint Hits(ref float box, float distance)
        {
            var enter = Vector256<float>.Zero;
            var leave = Vector256.Create(distance);
            Narrow(ref box, 0, originX, inverseX, ref enter, ref leave);
            Narrow(ref box, 1, originY, inverseY, ref enter, ref leave);
            Narrow(ref box, 2, originZ, inverseZ, ref enter, ref leave);
            return Vector256.ExtractMostSignificantBits(Vector256.LessThanOrEqual(enter, leave));
        }

        /// <summary>Limits it to the part that lies between two planes of each box.</summary>
        void Narrow(ref float box, int axis, Vector256<float> origin, Vector256<float> inverse,
            ref Vector256<float> enter, ref Vector256<float> leave)
        {
            var toLow = (Vector256.LoadUnsafe(ref box, (nuint)(axis * Width)) - margin - origin) * inverse;
            var toHigh = (Vector256.LoadUnsafe(ref box, (nuint)((axis + 3) * Width)) + margin - origin) * inverse;
            enter = Vector256.Max(enter, Vector256.Min(toLow, toHigh));
            leave = Vector256.Min(leave, Vector256.Max(toLow, toHigh));
        }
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
        var area = new WideBox(low, high);
        for (var group = 0; group * Width < count; group += Width)
        {
            var blocks = area.Overlaps(ref blockBoxes[group * NumbersPerBox]);
            for (; blocks != 0; blocks &= blocks - 1)
            {
                var firstSlot = (group + BitOperations.TrailingZeroCount(blocks)) * Width;
                var overlaps = area.Overlaps(ref boxes[firstSlot * NumbersPerBox]);
                for (; overlaps != 0; overlaps &= overlaps - 1)
                    found.Add(colliders[firstSlot + BitOperations.TrailingZeroCount(overlaps)]);
            }
        }
    }

    /// <summary>A box whose numbers are repeated for comparison with eight others.</summary>
    readonly struct WideBox(Vector3 low, Vector3 high)
    {
        readonly Vector256<float> lowX = Vector256.Create(low.X);
        readonly Vector256<float> lowY = Vector256.Create(low.Y);
        readonly Vector256<float> lowZ = Vector256.Create(low.Z);
        readonly Vector256<float> highX = Vector256.Create(high.X);
        readonly Vector256<float> highY = Vector256.Create(high.Y);
        readonly Vector256<float> highZ = Vector256.Create(high.Z);

        /// <summary>Returns one bit for each of the eight boxes that it overlaps.</summary>
        public uint Overlaps(ref float box)
        {
            var apart = Vector256.GreaterThan(Vector256.LoadUnsafe(ref box), highX)
                | Vector256.GreaterThan(Vector256.LoadUnsafe(ref box, Width), highY)
                | Vector256.GreaterThan(Vector256.LoadUnsafe(ref box, 2 * Width), highZ)
                | Vector256.LessThan(Vector256.LoadUnsafe(ref box, 3 * Width), lowX)
                | Vector256.LessThan(Vector256.LoadUnsafe(ref box, 4 * Width), lowY)
                | Vector256.LessThan(Vector256.LoadUnsafe(ref box, 5 * Width), lowZ);
            return ~Vector256.ExtractMostSignificantBits(apart) & 0xFF;
        }
    }

    public static void Reset()
    {
        for (var i = 0; i < count; i++)
        {
            colliders[i].Slot = -1;
            ClearBox(i);
        }

        Array.Clear(colliders);
        count = 0;
        Moved.Clear();
    }
}
