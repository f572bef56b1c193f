using System.Numerics;

namespace Ironveil.Client;

// The camera behind the car.
public partial class SimpleCarController
{
    /// <summary>
    /// The distance around the camera in which treetops are not drawn, in metres. It is the radius of a treetop.
    /// </summary>
    const float FoliageGap = 5;

    /// <summary>Narrower obstacles, such as poles and trunks, may stand between the camera and the car, in metres.</summary>
    const float PoleWidth = 0.8f;

    /// <summary>The distance in metres that the camera keeps from a wall.</summary>
    const float WallGap = 0.5f;

    /// <summary>How quickly the camera moves closer when a wall comes between it and the car.</summary>
    const float ApproachSpeed = 20;

    /// <summary>How quickly it moves back afterwards.</summary>
    const float ReturnSpeed = 3;

    /// <summary>The current fraction of the camera's full distance.</summary>
    float cameraReach = 1;

    public void GetCamera(Camera camera)
    {
        C = camera;
        camera.FoliageGap = FoliageGap;
        camera.Transform.Euler = new Vector3(CameraXAngel, Transform.Euler.Y, 0);
        cameraReach = FreeReach(CameraStart, CameraPlace);
    }

    public void ReleaseCamera()
    {
        C.OrNull()?.FoliageGap = 0;
        C = null;
    }

    /// <summary>Where the camera is if nothing is in the way.</summary>
    Vector3 CameraPlace
    {
        get
        {
            var forward = Transform.Forward;
            var offset = new Vector3(-forward.X * CameraBackLength, CameraHeight, -forward.Z * CameraBackLength);
            return Transform.Position + offset;
        }
    }

    /// <summary>
    /// Where the camera is if a wall is right behind the car: above the roof, so that the car never hides the road, but
    /// below a ceiling.
    /// </summary>
    Vector3 CameraStart
    {
        get
        {
            var aboveRoof = Transform.Position + new Vector3(0, CameraHeight / 2, 0);
            return Vector3.Lerp(Transform.Position, aboveRoof, FreeLine(Transform.Position, aboveRoof));
        }
    }

    public virtual void CarmeraWork()
    {
        if (C == null)
            return;

        var camera = C.Transform;
        var start = CameraStart;
        var place = CameraPlace;
        var reach = FreeReach(start, place);
        cameraReach += (reach - cameraReach) * Easing.Fraction(reach < cameraReach ? ApproachSpeed : ReturnSpeed);
        camera.Position = Vector3.Lerp(start, place, cameraReach);
        var rotation = Quaternion.Lerp(camera.Rotation, Transform.Rotation, Easing.Fraction(CameraRootSpeed));
        camera.Euler = new Vector3(CameraXAngel, Angles.FromRotation(rotation).Y, 0);
    }

    /// <summary>
    /// The fraction of the camera's distance up to the first wall that hides the car, or the first ceiling that the
    /// camera would pass through.
    /// </summary>
    float FreeReach(Vector3 start, Vector3 place) =>
        MathF.Min(FreeWay(Transform.Position, place), FreeWay(start, place));

    /// <summary>
    /// The fraction of a way up to the first wall. Of three parallel lines, a wall blocks at least two, and a pole only
    /// one.
    /// </summary>
    float FreeWay(Vector3 start, Vector3 end)
    {
        var side = Transform.Right with { Y = 0 } * PoleWidth;
        var left = FreeLine(start - side, end - side);
        var middle = FreeLine(start, end);
        var right = FreeLine(start + side, end + side);
        return MathF.Max(MathF.Min(left, right), MathF.Min(middle, MathF.Max(left, right)));
    }

    /// <summary>Vehicles and other loose objects don't count.</summary>
    static float FreeLine(Vector3 start, Vector3 end)
    {
        const int maxObjects = 6;
        var way = end - start;
        var length = way.Length();
        var direction = way / length;
        var passed = 0f;
        for (var i = 0; i < maxObjects; i++)
        {
            if (!Physics.Ray(start + direction * passed, direction, out var hit, length - passed, ObjectLayer))
                return 1;

            passed += hit.Distance;
            if (hit.Collider.Body is null)
                return MathF.Max(0, passed - WallGap) / length;

            // A ray that starts inside of an object ignores it.
            const float justInside = 0.01f;
            passed += justInside;
        }

        return 1;
    }
}
