using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// The collision shape of a map, for use without its scene. It never changes, so it can be used from any thread.
/// </summary>
public sealed class MapSolids : IDisposable
{
    readonly Facet[] facets;
    readonly RayTree tree;

    /// <param name="boxes">Objects that were added to the map.</param>
    public MapSolids(MapFile map, params IEnumerable<(Vector3 Centre, Quaternion Rotation, Vector3 HalfSize)> boxes)
    {
        var shapes = map.Bodies.ConvertAll(b => b.Shape);
        var mapBoxes = shapes.SelectMany(s => s.Boxes).Select(b => (b.Centre, b.Rotation, b.HalfSize));
        var allBoxes = boxes.Concat(mapBoxes).ToArray();
        facets = new Facet[allBoxes.Length * Facet.PerBox + shapes.Sum(s => s.Triangles.Count / 3)];
        var count = 0;
        foreach (var (centre, rotation, halfSize) in allBoxes)
        {
            Facet.FromBox(new Solid(centre, rotation, halfSize, radius: 0), facets.AsSpan(count));
            count += Facet.PerBox;
        }

        foreach (var shape in shapes)
        {
            for (var i = 0; i + 2 < shape.Triangles.Count; i += 3)
                facets[count++] = new Facet(shape.Triangles[i], shape.Triangles[i + 1], shape.Triangles[i + 2]);
        }

        var triangles = Array.ConvertAll(facets, f => new Blocker { A = f.A, B = f.B, C = f.C });
        tree = new RayTree(triangles) { IgnoresBacks = true };
    }

    /// <summary>Finds the nearest surface along a ray. Surfaces hit from behind are ignored.</summary>
    /// <param name="direction">Must have length 1.</param>
    public bool Ray(Vector3 origin, Vector3 direction, float length, out Vector3 point, out Vector3 normal)
    {
        var isHit = tree.Cast(origin, direction, length, stopsAtFirst: false, out var hit);
        point = origin + direction * (isHit ? hit.Distance : length);
        normal = isHit ? facets[hit.Blocker].Normal : Vector3.Zero;
        return isHit;
    }

    /// <summary>Whether there is no obstacle between two points.</summary>
    public bool IsClear(Vector3 from, Vector3 to)
    {
        var offset = to - from;
        var length = offset.Length();
        return length < 1e-4f || !tree.IsBlocked(from, offset / length, length);
    }

    public void Dispose() => tree.Dispose();
}
