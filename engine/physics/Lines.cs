/*
 * Projects onto line segments and clamps the result, so a nearest point never lies beyond an end.
 * Facet uses the first overload to find the nearest point on its edges, and the second to measure
 * a line against them. Both treat a segment shorter than about 1e-6 as its start point, which
 * avoids dividing by zero.
 */
using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Finds the nearest points of line segments.</summary>
static class Lines
{
    /// <summary>Finds the point on a line that is nearest to another point.</summary>
    public static Vector3 Nearest(Vector3 from, Vector3 to, Vector3 point)
    {
        var direction = to - from;
        var lengthSquared = direction.LengthSquared();
        if (lengthSquared < 1e-12f)
            return from;

        return from + direction * Math.Clamp(Vector3.Dot(point - from, direction) / lengthSquared, 0, 1);
    }

    /// <summary>Finds the points on two lines that are nearest to each other.</summary>
    public static void Nearest(Vector3 from1, Vector3 to1, Vector3 from2, Vector3 to2, out Vector3 on1, out Vector3 on2)
    {
        var direction1 = to1 - from1;
        var direction2 = to2 - from2;
        var offset = from1 - from2;
        var lengthSquared1 = direction1.LengthSquared();
        var lengthSquared2 = direction2.LengthSquared();
        var offsetOn1 = Vector3.Dot(direction1, offset);
        var offsetOn2 = Vector3.Dot(direction2, offset);
        var isPoint1 = lengthSquared1 < 1e-12f;
        var isPoint2 = lengthSquared2 < 1e-12f;
        // The positions on both lines, from 0 to 1.
        float fraction1, fraction2;
        if (isPoint1)
        {
            fraction1 = 0;
            fraction2 = isPoint2 ? 0 : Math.Clamp(offsetOn2 / lengthSquared2, 0, 1);
        }
        else if (isPoint2)
        {
            fraction1 = Math.Clamp(-offsetOn1 / lengthSquared1, 0, 1);
            fraction2 = 0;
        }
        else
        {
            var dot = Vector3.Dot(direction1, direction2);
            var determinant = lengthSquared1 * lengthSquared2 - dot * dot;
            // Divided by both squared lengths, the determinant is the squared sine of the angle,
            // so this test doesn't depend on size. Parallel lines start at 0 instead of dividing
            // by almost zero.
            var isParallel = determinant <= 1e-9f * lengthSquared1 * lengthSquared2;
            fraction1 = isParallel
                ? 0
                : Math.Clamp((dot * offsetOn2 - offsetOn1 * lengthSquared2) / determinant, 0, 1);
            fraction2 = (dot * fraction1 + offsetOn2) / lengthSquared2;
            var isBeyondEnd = fraction2 is < 0 or > 1;
            if (isBeyondEnd)
            {
                // Clamping moves the second point, so the first must be found again. For x from 0
                // to 4 beside x from 2 to 6, the fractions 0 and -0.5 become 0.5 and 0: x = 2 on
                // both.
                fraction2 = Math.Clamp(fraction2, 0, 1);
                fraction1 = Math.Clamp((dot * fraction2 - offsetOn1) / lengthSquared1, 0, 1);
            }
        }

        on1 = from1 + direction1 * fraction1;
        on2 = from2 + direction2 * fraction2;
    }
}
