using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Functions for closed polygons in a plane.</summary>
static class Outline
{
    /// <summary>Positive if the corners run anticlockwise.</summary>
    public static float Area(ReadOnlySpan<Vector2> outline)
    {
        var area = 0f;
        for (var i = 0; i < outline.Length; i++)
        {
            var next = outline[(i + 1) % outline.Length];
            area += outline[i].X * next.Y - next.X * outline[i].Y;
        }

        return area / 2;
    }

    /// <summary>The point itself if it lies inside, otherwise the nearest point on the edge.</summary>
    public static Vector2 Nearest(Vector2[] outline, Vector2 point)
    {
        var isInside = false;
        var best = float.MaxValue;
        var nearest = point;
        for (int i = 0, j = outline.Length - 1; i < outline.Length; j = i++)
        {
            var (a, b) = (outline[i], outline[j]);
            if (a.Y > point.Y != b.Y > point.Y && point.X < (b.X - a.X) * (point.Y - a.Y) / (b.Y - a.Y) + a.X)
                isInside = !isInside;

            var edge = b - a;
            var share = Math.Clamp(Vector2.Dot(point - a, edge) / MathF.Max(edge.LengthSquared(), 1e-9f), 0, 1);
            var onEdge = a + edge * share;
            var distance = (point - onEdge).LengthSquared();
            if (distance < best)
            {
                best = distance;
                nearest = onEdge;
            }
        }

        return isInside ? point : nearest;
    }

    /// <summary>Splits a polygon without holes into triangles by ear clipping.</summary>
    public static List<(int A, int B, int C)> Triangles(Vector2[] outline)
    {
        var triangles = new List<(int, int, int)>(outline.Length);
        var left = Enumerable.Range(0, outline.Length).ToList();
        var turn = MathF.Sign(Area(outline));

        float Side(int a, int b, int c)
        {
            var ab = outline[b] - outline[a];
            var ac = outline[c] - outline[a];
            return (ab.X * ac.Y - ab.Y * ac.X) * turn;
        }

        while (left.Count > 3)
        {
            var wasCut = false;
            for (var i = 0; i < left.Count; i++)
            {
                var a = left[(i + left.Count - 1) % left.Count];
                var b = left[i];
                var c = left[(i + 1) % left.Count];
                if (Side(a, b, c) <= 1e-9f)
                    continue;

                if (left.Exists(q => q != a && q != b && q != c && Side(a, b, q) >= 0
                    && Side(b, c, q) >= 0 && Side(c, a, q) >= 0))
                    continue;

                triangles.Add((a, b, c));
                left.RemoveAt(i);
                wasCut = true;
                break;
            }

            // Only corners on a straight line are left, so drop one of them.
            if (!wasCut)
                left.RemoveAt(0);
        }

        if (left.Count == 3)
            triangles.Add((left[0], left[1], left[2]));

        return triangles;
    }
}
