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
            var a = outline[i];
            var b = outline[j];
            // A line from the point to the right crosses the outline an odd number of times if the point is inside.
            var isAtHeightOfEdge = a.Y > point.Y != b.Y > point.Y;
            if (isAtHeightOfEdge && point.X < (b.X - a.X) * (point.Y - a.Y) / (b.Y - a.Y) + a.X)
                isInside = !isInside;

            var edge = b - a;
            var fraction = Math.Clamp(Vector2.Dot(point - a, edge) / MathF.Max(edge.LengthSquared(), 1e-9f), 0, 1);
            var onEdge = a + edge * fraction;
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
        var remaining = Enumerable.Range(0, outline.Length).ToList();
        var orientation = MathF.Sign(Area(outline));

        // Positive if the corner c is on the inner side of the line from a to b.
        float Side(int a, int b, int c)
        {
            var ab = outline[b] - outline[a];
            var ac = outline[c] - outline[a];
            return (ab.X * ac.Y - ab.Y * ac.X) * orientation;
        }

        while (remaining.Count > 3)
        {
            var hasCutEar = false;
            for (var i = 0; i < remaining.Count; i++)
            {
                var a = remaining[(i + remaining.Count - 1) % remaining.Count];
                var b = remaining[i];
                var c = remaining[(i + 1) % remaining.Count];
                var isConvex = Side(a, b, c) > 1e-9f;
                if (!isConvex)
                    continue;

                var containsOther = remaining.Exists(other => other != a && other != b && other != c
                    && Side(a, b, other) >= 0 && Side(b, c, other) >= 0 && Side(c, a, other) >= 0);
                if (containsOther)
                    continue;

                triangles.Add((a, b, c));
                remaining.RemoveAt(i);
                hasCutEar = true;
                break;
            }

            // Only corners on a straight line are left, so drop one of them.
            if (!hasCutEar)
                remaining.RemoveAt(0);
        }

        if (remaining.Count == 3)
            triangles.Add((remaining[0], remaining[1], remaining[2]));

        return triangles;
    }
}
