using System.Numerics;

namespace Ironveil.Engine;

/// <summary>A triangle in the world. Only its front side collides; the solid lies behind it.</summary>
readonly struct Facet
{
    /// <summary>The number of triangles that make a box.</summary>
    public const int PerBox = 12;

    public readonly Vector3 A, B, C, Normal;

    /// <summary>The corners of the bounding box.</summary>
    public readonly Vector3 Low, High;

    public Facet(Vector3 a, Vector3 b, Vector3 c)
    {
        A = a;
        B = b;
        C = c;
        var normal = Vector3.Cross(b - a, c - a);
        var length = normal.Length();
        Normal = length > 1e-12f ? normal / length : Vector3.Zero;
        Low = Vector3.Min(a, Vector3.Min(b, c));
        High = Vector3.Max(a, Vector3.Max(b, c));
    }

    /// <summary>Writes the triangles of a box into <paramref name="sides"/>.</summary>
    public static void FromBox(in Solid box, Span<Facet> sides)
    {
        var index = 0;
        for (var axis = 0; axis < 3; axis++)
        {
            var (outward, firstSide, secondSide) = axis switch
            {
                0 => (box.AxisX * box.HalfSize.X, box.AxisY * box.HalfSize.Y, box.AxisZ * box.HalfSize.Z),
                1 => (box.AxisY * box.HalfSize.Y, box.AxisZ * box.HalfSize.Z, box.AxisX * box.HalfSize.X),
                _ => (box.AxisZ * box.HalfSize.Z, box.AxisX * box.HalfSize.X, box.AxisY * box.HalfSize.Y),
            };
            for (var side = 1; side >= -1; side -= 2)
            {
                var centre = box.Centre + outward * side;
                var across = firstSide * side;
                var up = secondSide;
                sides[index++] = new Facet(centre - across - up, centre + across - up, centre + across + up);
                sides[index++] = new Facet(centre - across - up, centre + across + up, centre - across + up);
            }
        }
    }

    /// <summary>Whether the nearest point of the triangle's plane lies on the triangle.</summary>
    readonly bool IsOver(Vector3 point) =>
        Vector3.Dot(Vector3.Cross(B - A, point - A), Normal) >= 0
        && Vector3.Dot(Vector3.Cross(C - B, point - B), Normal) >= 0
        && Vector3.Dot(Vector3.Cross(A - C, point - C), Normal) >= 0;

    /// <summary>Whether a line passes through it from the front.</summary>
    public bool IsCrossed(Vector3 from, Vector3 to)
    {
        var start = Vector3.Dot(from - A, Normal);
        var end = Vector3.Dot(to - A, Normal);
        return start >= 0 && end < 0 && IsOver(from + (to - from) * (start / (start - end)));
    }

    /// <summary>The point of the triangle that is nearest to a point.</summary>
    public Vector3 Nearest(Vector3 point)
    {
        if (IsOver(point))
            return point - Normal * Vector3.Dot(point - A, Normal);

        var best = Lines.Nearest(A, B, point);
        var second = Lines.Nearest(B, C, point);
        if ((second - point).LengthSquared() < (best - point).LengthSquared())
            best = second;

        var third = Lines.Nearest(C, A, point);
        return (third - point).LengthSquared() < (best - point).LengthSquared() ? third : best;
    }

    /// <summary>
    /// Finds where a moving ball touches it from the front. A triangle that the ball touches at its start is ignored.
    /// </summary>
    public bool Ball(Vector3 origin, float radius, Vector3 direction, ref float distance, ref Vector3 normal)
    {
        if (Vector3.Dot(Normal, direction) >= 0 || Vector3.Dot(origin - A, Normal) < 0)
            return false;

        var travelled = 0f;
        // In each step, the ball moves up to the plane that faces it at the nearest point of the triangle. The whole
        // triangle lies behind this plane, so nothing is missed.
        for (var i = 0; i < 32 && travelled < distance; i++)
        {
            var centre = origin + direction * travelled;
            var offset = centre - Nearest(centre);
            var length = offset.Length();
            var gap = length - radius;
            if (gap < 1e-4f)
            {
                if (i == 0)
                    return false;

                distance = travelled;
                normal = length > 1e-6f ? offset / length : Normal;
                return true;
            }

            var approach = -Vector3.Dot(offset, direction) / length;
            if (approach <= 1e-6f)
                return false;

            travelled += gap / approach;
        }

        return false;
    }

    /// <summary>
    /// The distance of a line from the triangle, and the direction that separates them. If the line passes through
    /// it, the distance is negative: the depth of its deeper end.
    /// </summary>
    public float DistanceTo(Vector3 from, Vector3 to, out Vector3 normal)
    {
        var heightFrom = Vector3.Dot(from - A, Normal);
        var heightTo = Vector3.Dot(to - A, Normal);
        normal = Normal;
        if (heightFrom * heightTo < 0 && IsOver(from + (to - from) * (heightFrom / (heightFrom - heightTo))))
            return MathF.Min(heightFrom, heightTo);

        var best = float.MaxValue;
        if (heightFrom >= 0 && IsOver(from))
            best = heightFrom;

        if (heightTo >= 0 && heightTo < best && IsOver(to))
            best = heightTo;

        // If no end lies above the triangle, this is infinite, and any edge is nearer.
        var square = best * best;
        var offset = Vector3.Zero;
        TryEdge(A, B, from, to, ref square, ref offset);
        TryEdge(B, C, from, to, ref square, ref offset);
        TryEdge(C, A, from, to, ref square, ref offset);
        if (offset == Vector3.Zero)
            return best;

        best = MathF.Sqrt(square);
        normal = offset / best;
        return best;
    }

    /// <summary>Replaces the result if a line is nearer to this edge. The distances are squared.</summary>
    static void TryEdge(Vector3 a, Vector3 b, Vector3 from, Vector3 to, ref float best, ref Vector3 offset)
    {
        Lines.Nearest(a, b, from, to, out var onEdge, out var onLine);
        var difference = onLine - onEdge;
        var square = difference.LengthSquared();
        // If an edge is as near as the face, use the face.
        if (square >= best - 1e-9f || square < 1e-12f)
            return;

        best = square;
        offset = difference;
    }
}
