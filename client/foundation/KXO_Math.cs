using System.Numerics;

namespace Ironveil.Client;

/// <summary>Functions for angles, projections and intersections of lines and planes. Angles are in degrees.</summary>
public class KXO_Math : Singleton<KXO_Math>
{
    /// <summary>Shorter vectors count as having no direction.</summary>
    const float MinLength = 0.00001f;

    /// <summary>Directions whose squared distance is below this count as equal. It is just below 1e-10.</summary>
    const float SameDirection = 9.99999944e-11f;

    static Vector3 Unit(Vector3 v)
    {
        var length = v.Length();
        return length > MinLength ? v / length : default;
    }

    static Vector2 Unit(Vector2 v)
    {
        var length = v.Length();
        return length > MinLength ? v / length : default;
    }

    /// <summary>The angle from 0 to 180; NaN if one of the vectors has no length.</summary>
    public float GetAngleByTwoVector(Vector3 A, Vector3 B)
    {
        var a = Unit(A);
        var b = Unit(B);
        // Rounding errors can make the cosine of nearly equal directions greater than 1.
        return (a - b).LengthSquared() < SameDirection
            ? 0
            : Angles.Degrees(MathF.Acos(Math.Clamp(cosByTwoVector(a, b), -1, 1)));
    }

    /// <summary>The anticlockwise angle from B to A, from -360 to 360.</summary>
    public float GetAngleByTwoVector(Vector2 A, Vector2 B) =>
        (Unit(A) - Unit(B)).LengthSquared() < SameDirection
            ? 0
            : getAngle2DVecter(A.X, A.Y) - getAngle2DVecter(B.X, B.Y);

    public float cosByTwoVector(Vector3 A, Vector3 B) => Vector3.Dot(A, B) / (A.Length() * B.Length());

    [Unused]
    public float cosByTwoVector(Vector2 A, Vector2 B) => Vector2.Dot(A, B) / (A.Length() * B.Length());

    /// <summary>The anticlockwise angle from the x axis, from 0 to 360.</summary>
    public float getAngle2DVecter(float a, float b)
    {
        var direction = Unit(new Vector2(a, b));
        var cosine = direction == default ? 1 : Math.Clamp(direction.X / direction.Length(), -1, 1);
        var angle = Angles.Degrees(MathF.Acos(cosine));
        return b < 0 ? 360 - angle : angle;
    }

    [Unused]
    public KXOMplane getPlane(Vector3 inNormal, Vector3 point) => new(Unit(inNormal), point);

    /// <summary>The component of A along B.</summary>
    public Vector3 ProjectionVectorAtoB(Vector3 A, Vector3 B)
    {
        var along = Unit(B);
        return along * Vector3.Dot(A, along);
    }

    /// <summary>Moves a vector that starts at the plane's point into the plane. Returns where it ends.</summary>
    [Unused]
    public Vector3 ProjectionVectorToPlane(Vector3 A, KXOMplane B) => B.Point + (A - ProjectionVectorAtoB(A, B.normal));

    /// <summary>
    /// The intersection of a plane with the infinite line through two points; NaN if they are parallel.
    /// </summary>
    public Vector3 planePositionCrossing(Vector3 noraml, Vector3 planePosition,
        Vector3 startPosition, Vector3 endPosition)
    {
        var direction = endPosition - startPosition;
        var slope = Vector3.Dot(noraml, direction);
        return slope == 0
            ? new Vector3(float.NaN)
            : startPosition + direction * (Vector3.Dot(noraml, planePosition - startPosition) / slope);
    }

    /// <summary>The position at which an object appears on a plane that faces the camera.</summary>
    /// <param name="posRange">Distance from the camera to the plane in metres.</param>
    public Vector3 UseCameraPlaneProjectionObjectPos(Vector3 CameraFrowd, Vector3 CameraPosition,
        Vector3 ObjectPos, float posRange) =>
        planePositionCrossing(CameraFrowd, CameraPosition + Unit(CameraFrowd) * posRange, ObjectPos, CameraPosition);

    /// <summary>The coordinates of a vector relative to three axes.</summary>
    public Vector3 ChangeBasicVecter(Vector3 baseV, Vector3 x, Vector3 y, Vector3 z) =>
        new(Vector3.Dot(baseV, x), Vector3.Dot(baseV, y), Vector3.Dot(baseV, z));

    public Vector3 deletez(Vector3 baseV) => baseV with { Z = 0 };

    /// <summary>A point on the edge counts as outside.</summary>
    public bool crossingPosintOtBox(Vector2 Point, Vector2 boxBottomLeft, Vector2 boxRightHeight)
    {
        var isBetweenSides = boxBottomLeft.X < Point.X && Point.X < boxRightHeight.X;
        return isBetweenSides && boxBottomLeft.Y < Point.Y && Point.Y < boxRightHeight.Y;
    }

    [Unused]
    public Vector3 crossproduct(Vector3 A, Vector3 B) => Vector3.Cross(A, B);
}
