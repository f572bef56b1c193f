using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Degrees, Euler angles and rotations; see <see cref="Transform"/> for the conventions.</summary>
public static class Angles
{
    public static float Radians(float degrees) => degrees * (MathF.PI / 180);

    public static float Degrees(float radians) => radians * (180 / MathF.PI);

    /// <summary>Wraps an angle into the range from 0 to below 360.</summary>
    public static float Wrap(float degrees)
    {
        if (degrees is >= 0 and < 360)
            return degrees;

        var wrapped = degrees % 360;
        if (wrapped < 0)
            wrapped += 360;

        return wrapped >= 360 ? 0 : wrapped;
    }

    /// <summary>The shortest turn from one angle to the other, from -180 to 180.</summary>
    public static float Difference(float from, float to)
    {
        var turn = Wrap(to - from);
        return turn > 180 ? turn - 360 : turn;
    }

    public static Quaternion ToRotation(Vector3 euler) =>
        Quaternion.CreateFromYawPitchRoll(Radians(euler.Y), Radians(euler.X), Radians(euler.Z));

    public static Vector3 FromRotation(Quaternion q)
    {
        var sinPitch = 2 * (q.W * q.X - q.Y * q.Z);
        // Straight up or down, yaw and roll turn about the same axis, so roll is taken as 0.
        if (MathF.Abs(sinPitch) > 0.99999f)
        {
            var yaw = MathF.Atan2(-2 * (q.X * q.Z - q.W * q.Y), 1 - 2 * (q.Y * q.Y + q.Z * q.Z));
            return new Vector3(sinPitch > 0 ? 90 : 270, Wrap(Degrees(yaw)), 0);
        }

        return new Vector3(
            Wrap(Degrees(MathF.Asin(sinPitch))),
            Wrap(Degrees(MathF.Atan2(2 * (q.X * q.Z + q.W * q.Y), 1 - 2 * (q.X * q.X + q.Y * q.Y)))),
            Wrap(Degrees(MathF.Atan2(2 * (q.X * q.Y + q.W * q.Z), 1 - 2 * (q.X * q.X + q.Z * q.Z)))));
    }

    /// <summary>The rotation whose forward axis points along <paramref name="forward"/>.</summary>
    public static Quaternion RotationTowards(Vector3 forward, Vector3 up)
    {
        if (forward.LengthSquared() < 1e-12f)
            return Quaternion.Identity;

        var z = Vector3.Normalize(forward);
        var x = Vector3.Cross(up, z);
        // If both directions are parallel, any other up direction will do.
        if (x.LengthSquared() < 1e-10f)
            x = Vector3.Cross(MathF.Abs(z.Y) > 0.9f ? -Vector3.UnitZ * MathF.Sign(z.Y) : Vector3.UnitY, z);

        x = Vector3.Normalize(x);
        var y = Vector3.Cross(z, x);
        return Quaternion.Normalize(Quaternion.CreateFromRotationMatrix(new Matrix4x4(
            x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1)));
    }
}
