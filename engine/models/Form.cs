using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// A smooth body through rings, such as a head or a thigh. A point on it is given by an angle in degrees (0 is the
/// front, 90 the right) and the distance in metres along its outline from the lowest ring.
/// </summary>
sealed class Form
{
    readonly Ring[] rings;
    readonly float power;

    /// <summary>The distance of each ring along the outline.</summary>
    readonly float[] distances;

    // The values of the rings, as curves over that distance.
    readonly Curve height, width, depth, shiftX, shiftZ;

    /// <summary>A soft spot on both sides of a form: its centre, and its size around and up.</summary>
    public readonly record struct Spot(float Angle, float Height, float Around, float Up)
    {
        /// <summary>1 in the centre, close to 0 at twice the size.</summary>
        public float StrengthAt(float angle, float height)
        {
            var x = (MathF.Abs(MathF.IEEERemainder(angle, 360)) - Angle) / Around;
            var y = (height - Height) / Up;
            return MathF.Exp(-x * x - y * y);
        }
    }

    /// <param name="power">2 makes the rings ellipses; higher values make them more rectangular.</param>
    public Form(float power, Ring[] rings)
    {
        if (rings.Length < 2 || rings.Zip(rings.Skip(1)).Any(pair => pair.Second.Height <= pair.First.Height))
            throw new FormatException("its rings must go upwards");

        this.power = power;
        this.rings = rings;
        distances = new float[rings.Length];
        for (var i = 1; i < rings.Length; i++)
        {
            var from = rings[i - 1];
            var to = rings[i];
            distances[i] = distances[i - 1] + new Vector2(to.Height - from.Height,
                (to.HalfWidth + to.HalfDepth - from.HalfWidth - from.HalfDepth) / 2).Length();
        }

        Curve CurveOf(Converter<Ring, float> value) => new(distances, Array.ConvertAll(rings, value));
        height = CurveOf(r => r.Height);
        width = CurveOf(r => r.HalfWidth);
        depth = CurveOf(r => r.HalfDepth);
        shiftX = CurveOf(r => r.ShiftX);
        shiftZ = CurveOf(r => r.ShiftZ);
    }

    /// <summary>The number of sides in the normal version.</summary>
    public int Sides { get; init; } = 8;

    /// <summary>Distance between the corners of the close-up version, in metres.</summary>
    public float Step { get; init; } = 0.026f;

    /// <summary>Distance between rows. Folds need more of them.</summary>
    public float RowStep => Folds.Count > 0 ? Step * 0.6f : Step;

    /// <summary>Bulges and dents, with their height in metres.</summary>
    public List<(Spot Spot, float Amount)> Bulges { get; } = [];

    /// <summary>Areas with wrinkles in the cloth, and their depth.</summary>
    public List<(Spot Spot, float Amount)> Folds { get; } = [];

    /// <summary>Areas where another colour shows, and how strongly.</summary>
    public List<(Spot Spot, Vector3 Color, float Strength)> Stains { get; } = [];

    public float Length => distances[^1];

    public bool EndsInTip => rings[^1].HalfWidth == 0;

    /// <summary>The approximate circumference at the thickest ring.</summary>
    public float Girth => rings.Max(r => r.HalfWidth + r.HalfDepth) * MathF.PI;

    /// <summary>The distance along the outline at which it reaches a height.</summary>
    public float DistanceAt(float targetHeight)
    {
        var (low, high) = (0f, Length);
        for (var i = 0; i < 20; i++)
        {
            var middle = (low + high) / 2;
            (low, high) = height[middle] < targetHeight ? (middle, high) : (low, middle);
        }

        return targetHeight <= rings[0].Height ? 0 : high;
    }

    /// <summary>The positions of the rings that are needed to keep the outline.</summary>
    public float[] ShapingDistances(float tolerance) =>
        Array.ConvertAll(Solids.ShapingRings(rings, tolerance), r => distances[Array.IndexOf(rings, r)]);

    public Vector3 PointAt(float angle, float distance)
    {
        var (sin, cos) = MathF.SinCos(Angles.Radians(angle));
        // The radius of a ring of width and depth 1 in this direction.
        var radius = MathF.Pow(MathF.Pow(MathF.Abs(cos), power) + MathF.Pow(MathF.Abs(sin), power), -1 / power);
        var y = height[distance];
        var bulge = 0f;
        foreach (var (spot, amount) in Bulges)
            bulge += spot.StrengthAt(angle, y) * amount;

        return new Vector3(shiftX[distance] + (width[distance] * radius + bulge) * sin, y,
            shiftZ[distance] + (depth[distance] * radius + bulge) * cos);
    }

    public Vector3 NormalAt(float angle, float distance)
    {
        const float turn = 3, step = 0.004f;
        var around = PointAt(angle + turn, distance) - PointAt(angle - turn, distance);
        var along = PointAt(angle, MathF.Min(distance + step, Length)) - PointAt(angle, MathF.Max(distance - step, 0));
        var isTip = width[distance] < 1e-3f;
        if (isTip)
            return new Vector3(0, distance > Length / 2 ? 1 : -1, 0);

        return Vector3.Normalize(Vector3.Cross(around, along));
    }

    /// <summary>The height of the wrinkles at a point in metres. They run around the form in slanted waves.</summary>
    public float FoldAt(float angle, float y)
    {
        var turn = Angles.Radians(angle);
        // The numbers only make the waves uneven, as in real cloth.
        var wave = MathF.Sin(y * 105 + 3.6f * MathF.Sin(turn + y * 11) + 2.2f * MathF.Sin(3 * turn + 1 + y * 9));
        var depth = Folds.Sum(f => f.Spot.StrengthAt(angle, y) * f.Amount);
        return wave * (0.55f + 0.45f * MathF.Sin(3 * turn + y * 41)) * depth;
    }

    /// <summary>The colour at a point, after its stains were mixed in.</summary>
    public Vector3 Stained(Vector3 color, float angle, float y)
    {
        foreach (var (spot, stain, strength) in Stains)
            color = Vector3.Lerp(color, stain, MathF.Min(1, spot.StrengthAt(angle, y) * strength));

        return color;
    }
}
