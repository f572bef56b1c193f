using System.Numerics;

namespace Ironveil.Client;

/// <summary>Angles, projections and crossings of lines and planes. Angles are degrees.</summary>
public class KXO_Math : Singleton<KXO_Math>
{
    /// <summary>Shorter vectors have no direction.</summary>
    const float Shortest = 0.00001f;

    /// <summary>Squared distance below which two directions are one.</summary>
    const float SameDirection = 9.99999944e-11f;

    static Vector3 Unit(Vector3 v) => v.Length() is var length and > Shortest ? v / length : default;

    static Vector2 Unit(Vector2 v) => v.Length() is var length and > Shortest ? v / length : default;

    /// <summary>0 to 180; NaN when one of them has no length.</summary>
    public float GetAngleByTwoVector(Vector3 A, Vector3 B)
    {
        var (a, b) = (Unit(A), Unit(B));
        // Rounding may lift the cosine of nearly equal directions above 1.
        return (a - b).LengthSquared() < SameDirection ? 0 : Angles.Degrees(MathF.Acos(Math.Clamp(cosByTwoVector(a, b), -1, 1)));
    }

    /// <summary>How far A lies anticlockwise of B: -360 to 360.</summary>
    public float GetAngleByTwoVector(Vector2 A, Vector2 B) =>
        (Unit(A) - Unit(B)).LengthSquared() < SameDirection ? 0 : getAngle2DVecter(A.X, A.Y) - getAngle2DVecter(B.X, B.Y);

    public float cosByTwoVector(Vector3 A, Vector3 B) => Vector3.Dot(A, B) / (A.Length() * B.Length());

    public float cosByTwoVector(Vector2 A, Vector2 B) => Vector2.Dot(A, B) / (A.Length() * B.Length());

    /// <summary>Anticlockwise from the x axis, 0 to 360.</summary>
    public float getAngle2DVecter(float a, float b)
    {
        var way = Unit(new Vector2(a, b));
        var angle = way == default ? 0 : Angles.Degrees(MathF.Acos(Math.Clamp(way.X / way.Length(), -1, 1)));
        return b < 0 ? 360 - angle : angle;
    }

    public KXOMplane getPlane(Vector3 inNormal, Vector3 point) => new(Unit(inNormal), point);

    /// <summary>The part of A that runs along B.</summary>
    public Vector3 ProjectionVectorAtoB(Vector3 A, Vector3 B)
    {
        var along = Unit(B);
        return along * Vector3.Dot(A, along);
    }

    /// <summary>A without the part that leaves the plane, laid out from the plane's point.</summary>
    public Vector3 ProjectionVectorToPlane(Vector3 A, KXOMplane B) => B.Point + (A - ProjectionVectorAtoB(A, B.normal));

    /// <summary>Where the line through two points meets a plane, also beyond them; NaN when it runs beside it.</summary>
    public Vector3 planePositionCrossing(Vector3 noraml, Vector3 planePosition, Vector3 startPosition, Vector3 endPosition)
    {
        var way = endPosition - startPosition;
        var pace = Vector3.Dot(noraml, way);
        return pace == 0 ? new Vector3(float.NaN) : startPosition + way * (Vector3.Dot(noraml, planePosition - startPosition) / pace);
    }

    /// <summary>Where an object is seen on a plane that faces the camera.</summary>
    /// <param name="posRange">Metres from the camera to the plane.</param>
    public Vector3 UseCameraPlaneProjectionObjectPos(Vector3 CameraFrowd, Vector3 CameraPosition, Vector3 ObjectPos, float posRange) =>
        planePositionCrossing(CameraFrowd, CameraPosition + Unit(CameraFrowd) * posRange, ObjectPos, CameraPosition);

    /// <summary>The coordinates of a vector along three axes.</summary>
    public Vector3 ChangeBasicVecter(Vector3 baseV, Vector3 x, Vector3 y, Vector3 z) =>
        new(Vector3.Dot(baseV, x), Vector3.Dot(baseV, y), Vector3.Dot(baseV, z));

    public Vector3 deletez(Vector3 baseV) => baseV with { Z = 0 };

    /// <summary>A point on the edge lies outside.</summary>
    public bool crossingPosintOtBox(Vector2 Point, Vector2 boxBottomLeft, Vector2 boxRightHeight) =>
        boxBottomLeft.X < Point.X && Point.X < boxRightHeight.X && boxBottomLeft.Y < Point.Y && Point.Y < boxRightHeight.Y;

    public Vector3 crossproduct(Vector3 A, Vector3 B) => Vector3.Cross(A, B);
}
