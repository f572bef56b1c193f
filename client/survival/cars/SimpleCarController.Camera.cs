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

    /// <summary>How quickly it moves down when the car drives below a ceiling.</summary>
    const float DipSpeed = 5;

    /// <summary>The current fraction of the camera's full distance.</summary>
    float cameraReach = 1;

    /// <summary>The current height above the car at which the camera follows, in metres.</summary>
    float currentHeight;

    public void GetCamera(Camera camera)
    {
        C = camera;
        camera.FoliageGap = FoliageGap;
        camera.Transform.Euler = new Vector3(CameraXAngel, Transform.Euler.Y, 0);
        (currentHeight, cameraReach) = FindPlace();
    }

    public void ReleaseCamera()
    {
        C.OrNull()?.FoliageGap = 0;
        C = null;
    }

    /// <summary>Where the camera is if nothing is in the way.</summary>
    /// <param name="height">Above the car, in metres.</param>
    Vector3 PlaceBehind(float height)
    {
        var forward = Transform.Forward;
        return Transform.Position + new Vector3(-forward.X * CameraBackLength, height, -forward.Z * CameraBackLength);
    }

    /// <summary>
    /// Where the camera is if a wall is right behind the car: above the roof, so that the car never hides the road.
    /// </summary>
    Vector3 PlaceAbove(float height) => Transform.Position + new Vector3(0, MathF.Min(height, CameraHeight / 2), 0);

    public virtual void CarmeraWork()
    {
        if (C == null)
            return;

        var camera = C.Transform;
        var (height, reach) = FindPlace();
        currentHeight += (height - currentHeight) * Easing.Fraction(height < currentHeight ? DipSpeed : ReturnSpeed);
        cameraReach += (reach - cameraReach) * Easing.Fraction(reach < cameraReach ? ApproachSpeed : ReturnSpeed);
        camera.Position = Vector3.Lerp(PlaceAbove(currentHeight), PlaceBehind(currentHeight), cameraReach);
        var rotation = Quaternion.Lerp(camera.Rotation, Transform.Rotation, Easing.Fraction(CameraRootSpeed));
        camera.Euler = new Vector3(CameraXAngel, Angles.FromRotation(rotation).Y, 0);
    }

    /// <summary>
    /// The best height of the camera, and the fraction of its distance up to the first wall. Below a ceiling the camera
    /// is lower, and stays there until it has left the ceiling behind, too.
    /// </summary>
    (float Height, float Reach) FindPlace()
    {
        var highest = Transform.Position + new Vector3(0, CameraHeight, 0);
        var high = CameraHeight * FreeWay(Transform.Position, highest);
        var low = MathF.Min(high, CameraHeight / 2);
        var reach = FreeReach(high);
        var lowReach = FreeReach(low);
        const float minGain = 0.1f;
        return lowReach > reach + minGain ? (low, lowReach) : (high, reach);
    }

    /// <summary>
    /// The fraction of the camera's distance up to the first wall that hides the car, or that the camera would pass
    /// through.
    /// </summary>
    float FreeReach(float height)
    {
        var place = PlaceBehind(height);
        return MathF.Min(FreeWay(Transform.Position, place), FreeWay(PlaceAbove(height), place));
    }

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
