using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// The boxes and triangles of a map or a large model. There may be many of them, but they should not move, because
/// each move sorts them again.
/// </summary>
public sealed class MeshCollider : Collider
{
    [Stored] SolidShape? shape;
    Facet[] facets = [];

    /// <summary>The boxes in world space. Their sides are the first facets.</summary>
    Solid[] boxes = [];

    /// <summary>The bounding boxes of <see cref="boxes"/>.</summary>
    (Vector3 Centre, Vector3 BoundsHalfSize)[] bounds = [];
    RayTree? tree;
    Matrix4x4 builtMatrix;

    /// <summary>The result of the last call of <see cref="FindNear"/>.</summary>
    static readonly List<int> Near = [];

    public SolidShape? Shape
    {
        get => shape;
        set
        {
            shape = value;
            tree = null;
            if (Slot >= 0)
                Colliders.MarkMoved(Transform);
        }
    }

    internal ReadOnlySpan<Facet> Facets => facets;

    internal ReadOnlySpan<Solid> Boxes => boxes;

    /// <summary>The bounding box of everything.</summary>
    internal override Solid ToSolid()
    {
        var matrix = Transform.WorldMatrix;
        if (tree is null || matrix != builtMatrix)
            Rebuild(matrix);

        var low = new Vector3(float.MaxValue);
        var high = new Vector3(float.MinValue);
        foreach (var facet in facets)
        {
            low = Vector3.Min(low, facet.Low);
            high = Vector3.Max(high, facet.High);
        }

        return facets.Length == 0 ? new Solid(Transform.Position, Quaternion.Identity, Vector3.Zero, radius: 0)
            : new Solid((low + high) / 2, Quaternion.Identity, (high - low) / 2, radius: 0);
    }

    protected internal override void WhenDestroyed()
    {
        base.WhenDestroyed();
        shape = null;
        tree = null;
        facets = [];
        boxes = [];
        bounds = [];
    }

    void Rebuild(Matrix4x4 matrix)
    {
        boxes = Array.ConvertAll(shape?.Boxes.ToArray() ?? [], ToWorldBox);
        bounds = Array.ConvertAll(boxes, b => (b.Centre, b.BoundsHalfSize));
        var boxFacets = new Facet[boxes.Length * Facet.PerBox];
        for (var i = 0; i < boxes.Length; i++)
            Facet.FromBox(boxes[i], boxFacets.AsSpan(i * Facet.PerBox, Facet.PerBox));

        var triangles = new List<Facet>();
        var corners = shape?.Triangles ?? [];
        for (var i = 0; i + 2 < corners.Count; i += 3)
        {
            var a = corners[i];
            var b = corners[i + 1];
            var c = corners[i + 2];
            // A mirrored object turns its triangles inside out.
            if (matrix.GetDeterminant() < 0)
                (b, c) = (c, b);

            var facet = new Facet(Transform.ToWorld(a + Centre), Transform.ToWorld(b + Centre),
                Transform.ToWorld(c + Centre));
            if (facet.Normal != Vector3.Zero)
                triangles.Add(facet);
        }

        facets = [.. boxFacets, .. triangles];
        var blockers = Array.ConvertAll(facets, f => new Blocker { A = f.A, B = f.B, C = f.C });
        tree = new RayTree(blockers) { IgnoresBacks = true };
        builtMatrix = matrix;
    }

    Solid ToWorldBox(SolidBox box) =>
        new(Transform.ToWorld(box.Centre + Centre), Transform.Rotation * box.Rotation,
            box.HalfSize * Vector3.Abs(Transform.Scale), radius: 0);

    internal bool Ray(Vector3 origin, Vector3 direction, ref float distance, ref Vector3 normal)
    {
        if (tree is null || !tree.Cast(origin, direction, distance, stopsAtFirst: false, out var hit))
            return false;

        distance = hit.Distance;
        normal = facets[hit.Blocker].Normal;
        return true;
    }

    internal bool Ball(Vector3 origin, float radius, Vector3 direction, ref float distance, ref Vector3 normal)
    {
        var isHit = false;
        foreach (var i in FindNear(origin, origin + direction * distance, radius))
            isHit |= facets[i].Ball(origin, radius, direction, ref distance, ref normal);

        return isHit;
    }

    /// <summary>
    /// Whether a solid overlaps it. The inside of a closed shape made of triangles counts as outside; the inside of a
    /// box doesn't.
    /// </summary>
    internal bool Overlaps(in Solid solid)
    {
        var centre = solid.Centre;
        var reach = solid.BoundsHalfSize;
        for (var i = 0; i < bounds.Length; i++)
        {
            if (Vector3.LessThanOrEqualAll(Vector3.Abs(bounds[i].Centre - centre), bounds[i].BoundsHalfSize + reach)
                && boxes[i].Overlaps(solid))
                return true;
        }

        // Anything that is neither a ball nor a capsule is treated as its bounding sphere.
        var isBox = solid.Radius == 0;
        var (from, to) = isBox ? (solid.Centre, solid.Centre) : solid.Line;
        var maxDistance = isBox ? solid.HalfSize.Length() : solid.Radius;
        foreach (var i in FindNear(from, to, maxDistance))
        {
            var isSideOfBox = i < boxes.Length * Facet.PerBox;
            if (!isSideOfBox && facets[i].DistanceTo(from, to, out _) < maxDistance)
                return true;
        }

        return false;
    }

    /// <summary>Indices of the facets near a line. The list is valid until the next call.</summary>
    internal List<int> FindNear(Vector3 from, Vector3 to, float maxDistance)
    {
        Near.Clear();
        tree?.Collect(from, to, maxDistance, Near);
        return Near;
    }
}
