using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Finds the nearest points of line segments.</summary>
static class Lines
{
    public static Vector3 Nearest(Vector3 from, Vector3 to, Vector3 point)
    {
        var way = to - from;
        var length = way.LengthSquared();
        return length < 1e-12f ? from : from + way * Math.Clamp(Vector3.Dot(point - from, way) / length, 0, 1);
    }

    public static void Nearest(Vector3 from1, Vector3 to1, Vector3 from2, Vector3 to2, out Vector3 on1, out Vector3 on2)
    {
        var way1 = to1 - from1;
        var way2 = to2 - from2;
        var apart = from1 - from2;
        var length1 = way1.LengthSquared();
        var length2 = way2.LengthSquared();
        var behind = Vector3.Dot(way2, apart);
        float share1, share2;
        if (length1 < 1e-12f)
        {
            share1 = 0;
            share2 = length2 < 1e-12f ? 0 : Math.Clamp(behind / length2, 0, 1);
        }
        else
        {
            var ahead = Vector3.Dot(way1, apart);
            if (length2 < 1e-12f)
            {
                share2 = 0;
                share1 = Math.Clamp(-ahead / length1, 0, 1);
            }
            else
            {
                var both = Vector3.Dot(way1, way2);
                var area = length1 * length2 - both * both;
                share1 = area > 1e-9f * length1 * length2
                    ? Math.Clamp((both * behind - ahead * length2) / area, 0, 1)
                    : 0;
                share2 = (both * share1 + behind) / length2;
                if (share2 is < 0 or > 1)
                {
                    share2 = Math.Clamp(share2, 0, 1);
                    share1 = Math.Clamp((both * share2 - ahead) / length1, 0, 1);
                }
            }
        }

        on1 = from1 + way1 * share1;
        on2 = from2 + way2 * share2;
    }
}
