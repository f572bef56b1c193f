using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// What one runs into on a map, for those who do without its scene. It never changes, so any number of threads may ask.
/// </summary>
public sealed class MapSolids : IDisposable
{
    readonly Facet[] facets;
    readonly RayTree tree;

    /// <param name="boxes">What has been put on the map since.</param>
    public MapSolids(MapFile map, params IEnumerable<(Vector3 Middle, Quaternion Turn, Vector3 Half)> boxes)
    {
        var found = new List<Facet>();
        var sides = new Facet[12];
        foreach (var (middle, turn, half) in boxes.Concat(map.Bodies.SelectMany(b => b.Shape.Boxes).Select(b => (b.Middle, b.Turn, b.Half))))
        {
            Facet.OfBox(new Solid(middle, turn, half, 0), sides);
            found.AddRange(sides);
        }

        foreach (var shape in map.Bodies.Select(b => b.Shape))
        {
            for (var i = 0; i + 2 < shape.Triangles.Count; i += 3)
                found.Add(new Facet(shape.Triangles[i], shape.Triangles[i + 1], shape.Triangles[i + 2]));
        }

        facets = found.ToArray();
        tree = new RayTree(Array.ConvertAll(facets, f => new Blocker { A = f.A, B = f.B, C = f.C })) { OnlyFronts = true };
    }

    /// <summary>The nearest surface along a ray. Surfaces that it meets from behind let it pass.</summary>
    /// <param name="direction">Of length 1.</param>
    public bool Ray(Vector3 origin, Vector3 direction, float length, out Vector3 point, out Vector3 normal)
    {
        var isMet = tree.Cast(origin, direction, length, false, out var hit);
        point = origin + direction * (isMet ? hit.Distance : length);
        normal = isMet ? facets[hit.Blocker].Normal : Vector3.Zero;
        return isMet;
    }

    /// <summary>Whether nothing stands between two points.</summary>
    public bool IsClear(Vector3 from, Vector3 to)
    {
        var way = to - from;
        var length = way.Length();
        return length < 1e-4f || !tree.IsBlocked(from, way / length, length);
    }

    public void Dispose() => tree.Dispose();
}
