using System.Numerics;

namespace Ironveil.Tests;

/// <summary>What players see of a map, apart from leaves. It can be used from any thread.</summary>
sealed class DrawnSurfaces : IDisposable
{
    /// <summary>The width of a body in metres.</summary>
    const float BodyWidth = 0.6f;

    /// <summary>Slightly turned, so that they don't run along the sides of boxes.</summary>
    static readonly Vector3[] Directions =
    [
        .. Enumerable.Range(0, 8)
            .Select(i => Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(new(0, i * 45 + 6, 0)))),
    ];

    /// <summary>The middle and the sides of a head.</summary>
    static readonly Vector3[] HeadWidth =
        [Vector3.Zero, new(0.15f, 0, 0), new(-0.15f, 0, 0), new(0, 0, 0.15f), new(0, 0, -0.15f)];

    readonly RayTree tree;
    readonly List<SurfaceOverlap> overlaps;

    public DrawnSurfaces(MapFile map)
    {
        var solids = new MapReader(map.Source, isDrawn: true).Drawn;
        var triangles = new List<Blocker>();
        for (var i = 0; i < solids.Near.Count; i += 3)
        {
            var corner = solids.Corners[solids.Near[i]];
            // Drawn triangles run the other way round.
            if (corner.Slot != MeshCorner.FoliageSlot)
                triangles.Add(new Blocker
                {
                    A = corner.Point,
                    B = solids.Corners[solids.Near[i + 2]].Point,
                    C = solids.Corners[solids.Near[i + 1]].Point,
                });
        }

        tree = new RayTree([.. triangles]);
        overlaps = SurfaceOverlap.FindAll(solids);
    }

    /// <summary>
    /// Whether a player with these eyes is inside of something that is wider than a body. They would see out, because
    /// surfaces are invisible from behind, but nobody would see them.
    /// </summary>
    public bool Hide(Vector3 eyes)
    {
        var distances = Array.ConvertAll(Directions, d => ToBack(eyes, d));
        for (var i = 0; i < distances.Length / 2; i++)
        {
            var opposite = distances[i + distances.Length / 2];
            if (distances[i] + opposite < BodyWidth)
                return false;
        }

        if (distances.All(float.IsFinite))
            return true;

        // Some directions may lead to another object or through a side that was left out. What is only in front of the
        // eyes doesn't count, such as the edge of an awning.
        const int enough = 5;
        var chin = eyes - new Vector3(0, 0.25f, 0);
        return Directions.Where((d, i) => float.IsFinite(distances[i]) && float.IsFinite(ToBack(chin, d))).Count()
            >= enough;
    }

    /// <summary>
    /// Whether a surface that is wider than a head cuts through a player between chest and eyes, such as an awning.
    /// </summary>
    public bool CutOff(Vector3 eyes)
    {
        const float toChest = 0.45f;
        return Array.TrueForAll(HeadWidth, IsCut);

        bool IsCut(Vector3 side) =>
            tree.Cast(eyes + side - new Vector3(0, toChest, 0), Vector3.UnitY, toChest, stopsAtFirst: true, out _);
    }

    /// <summary>Whether somebody who lies here is below the ground that players see.</summary>
    public bool Bury(Vector3 body)
    {
        const float maxDepth = 2;
        return ToBack(body + new Vector3(0, 0.1f, 0), Vector3.UnitY) < maxDepth;
    }

    /// <summary>The places where players see surfaces flicker.</summary>
    /// <param name="eyes">Where the eyes of players can be.</param>
    public IEnumerable<Vector3> Flickering(IReadOnlyList<Vector3> eyes)
    {
        // Hardly anybody looks from one of only a few places.
        const int minEyes = 5;
        return overlaps.Where(o => eyes.Where(eye => Sees(eye, o)).Take(minEyes).Count() == minEyes)
            .Select(o => o.Middle);
    }

    bool Sees(Vector3 eye, SurfaceOverlap overlap)
    {
        const float maxDistance = 20, minSlope = 0.1f, nearSurface = 0.02f;
        var toEye = eye - overlap.Middle;
        var distance = toEye.Length();
        return distance < maxDistance && Vector3.Dot(toEye, overlap.Normal) > distance * minSlope
            && !tree.IsBlocked(eye, -toEye / distance, distance - nearSurface);
    }

    /// <summary>The distance to a surface that is seen from behind; infinite if there is none.</summary>
    float ToBack(Vector3 from, Vector3 direction)
    {
        const float maxDistance = 8;
        var isHit = tree.Cast(from, direction, maxDistance, stopsAtFirst: false, out var hit);
        return isHit && hit.IsBack ? hit.Distance : float.PositiveInfinity;
    }

    public void Dispose() => tree.Dispose();
}
