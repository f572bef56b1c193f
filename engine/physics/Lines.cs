using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Finds the nearest points of line segments.</summary>
static class Lines
{
    public static Vector3 Nearest(Vector3 from, Vector3 to, Vector3 point)
    {
        var direction = to - from;
        var length = direction.LengthSquared();
        if (length < 1e-12f)
            return from;

        return from + direction * Math.Clamp(Vector3.Dot(point - from, direction) / length, 0, 1);
    }

    public static void Nearest(Vector3 from1, Vector3 to1, Vector3 from2, Vector3 to2, out Vector3 on1, out Vector3 on2)
    {
        var direction1 = to1 - from1;
        var direction2 = to2 - from2;
        var offset = from1 - from2;
        var length1 = direction1.LengthSquared();
        var length2 = direction2.LengthSquared();
        var offsetOn2 = Vector3.Dot(direction2, offset);
        float fraction1, fraction2;
        if (length1 < 1e-12f)
        {
            fraction1 = 0;
            fraction2 = length2 < 1e-12f ? 0 : Math.Clamp(offsetOn2 / length2, 0, 1);
        }
        else
        {
            var offsetOn1 = Vector3.Dot(direction1, offset);
            if (length2 < 1e-12f)
            {
                fraction2 = 0;
                fraction1 = Math.Clamp(-offsetOn1 / length1, 0, 1);
            }
            else
            {
                var both = Vector3.Dot(direction1, direction2);
                var area = length1 * length2 - both * both;
                fraction1 = area > 1e-9f * length1 * length2
                    ? Math.Clamp((both * offsetOn2 - offsetOn1 * length2) / area, 0, 1)
                    : 0;
                fraction2 = (both * fraction1 + offsetOn2) / length2;
                if (fraction2 is < 0 or > 1)
                {
                    fraction2 = Math.Clamp(fraction2, 0, 1);
                    fraction1 = Math.Clamp((both * fraction2 - offsetOn1) / length1, 0, 1);
                }
            }
        }

        on1 = from1 + direction1 * fraction1;
        on2 = from2 + direction2 * fraction2;
    }
}
