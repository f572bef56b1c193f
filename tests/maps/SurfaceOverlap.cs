using System.Numerics;

namespace Ironveil.Tests;

/// <summary>
/// A place where two surfaces of different colours overlap in the same plane. It flickers while players move, because
/// either surface may be drawn in front.
/// </summary>
/// <param name="Normal">The direction that both surfaces face.</param>
readonly record struct SurfaceOverlap(Vector3 Middle, Vector3 Normal)
{
    /// <summary>Surfaces with a larger gap between them only flicker from far away, in metres.</summary>
    const float MaxGap = 0.0002f;

    /// <summary>Smaller overlaps are hardly visible, in square metres.</summary>
    const float MinArea = 0.02f;

    /// <summary>The smallest difference between two colours that players notice, from 0 to 1.</summary>
    const float MinContrast = 0.12f;

    /// <summary>Finds the overlaps between all surfaces that are visible from near, apart from leaves.</summary>
    public static List<SurfaceOverlap> FindAll(Solids solids)
    {
        var triangles = new List<Triangle>();
        for (var i = 0; i < solids.Near.Count; i += 3)
        {
            // Drawn triangles run the other way round.
            var triangle = new Triangle(solids.Corners[solids.Near[i]], solids.Corners[solids.Near[i + 2]].Point,
                solids.Corners[solids.Near[i + 1]].Point);
            if (triangle.Area > MinArea && triangle.Slot != MeshCorner.FoliageSlot)
                triangles.Add(triangle);
        }

        var overlaps = new List<SurfaceOverlap>();
        foreach (var group in triangles.GroupBy(t => Vector3.Round(t.Normal * 100)))
        {
            var parallel = group.OrderBy(t => t.Offset).ToArray();
            for (var i = 0; i < parallel.Length; i++)
            {
                for (var j = i + 1; j < parallel.Length && parallel[j].Offset - parallel[i].Offset < MaxGap; j++)
                {
                    if (parallel[i].MayOverlap(parallel[j]) && parallel[i].Overlap(parallel[j]) is { } overlap)
                        overlaps.Add(overlap);
                }
            }
        }

        return overlaps;
    }

    sealed class Triangle
    {
        readonly Vector3[] corners;
        readonly Vector3 color, low, high;

        public Triangle(in Corner a, Vector3 b, Vector3 c)
        {
            corners = [a.Point, b, c];
            color = a.Color;
            Slot = a.Slot;
            low = Vector3.Min(a.Point, Vector3.Min(b, c));
            high = Vector3.Max(a.Point, Vector3.Max(b, c));
            var across = Vector3.Cross(b - a.Point, c - a.Point);
            Area = across.Length() / 2;
            Normal = Vector3.Normalize(across);
            Offset = Vector3.Dot(a.Point, Normal);
        }

        public byte Slot { get; }

        public float Area { get; }

        public Vector3 Normal { get; }

        /// <summary>The distance of its plane from the origin.</summary>
        public float Offset { get; }

        /// <summary>Quickly excludes most pairs.</summary>
        public bool MayOverlap(Triangle other)
        {
            var contrast = Vector3.Abs(color - other.color);
            var gap = Vector3.Max(low - other.high, other.low - high);
            return MathF.Max(contrast.X, MathF.Max(contrast.Y, contrast.Z)) > MinContrast
                && MathF.Max(gap.X, MathF.Max(gap.Y, gap.Z)) < MaxGap;
        }

        /// <summary>The part that both triangles cover, or null if it is too small.</summary>
        public SurfaceOverlap? Overlap(Triangle other)
        {
            var shared = corners.ToList();
            for (var i = 0; i < 3; i++)
            {
                var edge = other.corners[(i + 1) % 3] - other.corners[i];
                shared = Cut(shared, other.corners[i], Vector3.Cross(Normal, edge));
            }

            var across = Vector3.Zero;
            for (var i = 2; i < shared.Count; i++)
                across += Vector3.Cross(shared[i - 1] - shared[0], shared[i] - shared[0]);

            return across.Length() / 2 > MinArea
                ? new SurfaceOverlap(shared.Aggregate(Vector3.Add) / shared.Count, Normal)
                : null;
        }

        /// <summary>Keeps the part of a polygon that lies on one side of a line.</summary>
        /// <param name="inwards">Points from the line to that side.</param>
        static List<Vector3> Cut(List<Vector3> polygon, Vector3 onLine, Vector3 inwards)
        {
            var kept = new List<Vector3>();
            for (var i = 0; i < polygon.Count; i++)
            {
                var next = polygon[(i + 1) % polygon.Count];
                var distance = Vector3.Dot(polygon[i] - onLine, inwards);
                var nextDistance = Vector3.Dot(next - onLine, inwards);
                if (distance >= 0)
                    kept.Add(polygon[i]);

                if (distance * nextDistance < 0)
                    kept.Add(Vector3.Lerp(polygon[i], next, distance / (distance - nextDistance)));
            }

            return kept;
        }
    }
}
