using System.Numerics;

namespace Ironveil.Engine;

/// <summary>A ring of a loft: its height, half its width and depth, and the offset of its centre.</summary>
readonly record struct Ring(float Height, float HalfWidth, float HalfDepth, float ShiftX = 0, float ShiftZ = 0);

// Solids with flat facets that run through rings of different sizes.
sealed partial class Solids
{
    /// <summary>
    /// A body with flat facets that is closed at both ends and runs through rings. These are superellipses: power 2 is
    /// an ellipse, higher values are more like a rectangle.
    /// </summary>
    public void Loft(int sides, float power, params ReadOnlySpan<Ring> rings)
    {
        BeginSolid(isRound: true);
        if (InNear)
        {
            addsToFar = false;
            Facets(sides, power, rings, stopsLight: StopsLight);
            addsToFar = true;
        }

        if (!InFar)
            return;

        // From far away, fewer sides and rings are enough.
        const int maxFarSides = 6;
        const float farTolerance = 0.014f;
        addsToNear = false;
        var farRings = ShapingRings(rings.ToArray(), farTolerance);
        Facets(Math.Min(sides, maxFarSides), power, farRings, stopsLight: false);
        addsToNear = true;
    }

    /// <summary>Removes the rings that change the outline by less than the tolerance in metres.</summary>
    public static Ring[] ShapingRings(Ring[] rings, float tolerance)
    {
        var result = new List<Ring> { rings[0] };
        void Simplify(int from, int to)
        {
            var farthest = -1;
            var distance = tolerance;
            for (var i = from + 1; i < to; i++)
            {
                var fraction = (rings[i].Height - rings[from].Height)
                    / MathF.Max(rings[to].Height - rings[from].Height, 1e-5f);
                var deviation = MathF.Max(
                    MathF.Abs(rings[i].HalfWidth - float.Lerp(rings[from].HalfWidth, rings[to].HalfWidth, fraction)),
                    MathF.Abs(rings[i].HalfDepth - float.Lerp(rings[from].HalfDepth, rings[to].HalfDepth, fraction)));
                if (deviation > distance)
                {
                    distance = deviation;
                    farthest = i;
                }
            }

            if (farthest < 0)
            {
                result.Add(rings[to]);
                return;
            }

            Simplify(from, farthest);
            Simplify(farthest, to);
        }

        Simplify(0, rings.Length - 1);
        return result.ToArray();
    }

    /// <summary>Adds the facets between the rings, and a lid at each end.</summary>
    void Facets(int sides, float power, ReadOnlySpan<Ring> rings, bool stopsLight)
    {
        var points = new Vector3[rings.Length, sides];
        for (var i = 0; i < rings.Length; i++)
        {
            for (var k = 0; k < sides; k++)
            {
                var (sin, cos) = MathF.SinCos((k + 0.5f) * MathF.Tau / sides);
                var radius = MathF.Pow(MathF.Pow(MathF.Abs(cos), power) + MathF.Pow(MathF.Abs(sin), power), -1 / power);
                points[i, k] = PlacePoint(new Vector3(
                    rings[i].ShiftX + rings[i].HalfWidth * cos * radius,
                    rings[i].Height,
                    rings[i].ShiftZ + rings[i].HalfDepth * sin * radius));
            }
        }

        for (var i = 0; i + 1 < rings.Length; i++)
        {
            var middle = (PlacePoint(Centre(rings[i])) + PlacePoint(Centre(rings[i + 1]))) / 2;
            for (var k = 0; k < sides; k++)
            {
                var next = (k + 1) % sides;
                Facet(middle, stopsLight, points[i, k], points[i, next], points[i + 1, next], points[i + 1, k]);
            }
        }

        for (var end = 0; end < 2; end++)
        {
            var ring = end == 0 ? 0 : rings.Length - 1;
            // A pointed end needs no cap.
            if (rings[ring].HalfWidth < 2e-3f)
                continue;

            var lid = new Vector3[sides];
            for (var k = 0; k < sides; k++)
                lid[k] = points[ring, k];

            Polygon(lid, PlaceNormal(end == 0 ? -Vector3.UnitY : Vector3.UnitY), stopsLight);
        }
    }

    static Vector3 Centre(Ring ring) => new(ring.ShiftX, ring.Height, ring.ShiftZ);

    /// <summary>Adds a facet with four corners.</summary>
    /// <param name="middle">A point inside the body, from which the facet faces away.</param>
    void Facet(Vector3 middle, bool stopsLight, Vector3 a, Vector3 b, Vector3 c, Vector3 d)
    {
        var normal = Vector3.Cross(c - a, d - b);
        if (normal.LengthSquared() < 1e-16f)
            return;

        normal = Vector3.Normalize(normal);
        if (Vector3.Dot(normal, (a + b + c + d) / 4 - middle) < 0)
            normal = -normal;

        // A light chart needs flat faces, and a twisted facet is not flat.
        if (HasCharts)
        {
            Polygon([a, b, c], normal, stopsLight);
            Polygon([a, c, d], normal, stopsLight);
        }
        else
        {
            Polygon([a, b, c, d], normal, stopsLight);
        }
    }

    /// <summary>A polygon whose points are already in their final position.</summary>
    void Polygon(Vector3[] points, Vector3 normal, bool stopsLight)
    {
        if (HasCharts)
        {
            var placement = Placement;
            var stoppedLight = StopsLight;
            Placement = Matrix4x4.Identity;
            StopsLight = stopsLight;
            FlatFace(normal, points);
            Placement = placement;
            StopsLight = stoppedLight;
            return;
        }

        // Without charts, the light is computed at the corners. This chart only stores the colour.
        var chart = new LightChart { Albedo = tint * tint };
        var first = Corners.Count;
        foreach (var point in points)
            AddCorner(point, normal, chart, default, default);

        for (var i = 2; i < points.Length; i++)
            Triangle(first, first + i - 1, first + i);

        if (stopsLight)
            BlockLight(chart, normal, points);
    }
}
