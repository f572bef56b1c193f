using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Two connected bones, such as thigh and shin, rotated so that their end reaches a point.</summary>
readonly record struct TwoBoneIk(Vector3 End, Quaternion Upper, Quaternion Lower)
{
    /// <summary>
    /// The joint between the bones bends towards <paramref name="pole"/>, which is a direction, not a point. Both
    /// bones point along their negative y axis. Their z axis points to the side of the joint, or away from it if
    /// <paramref name="jointSide"/> is -1. A goal that is too far away is approached as closely as possible.
    /// </summary>
    public static TwoBoneIk Solve(Vector3 start, Vector3 goal, float upper, float lower, Vector3 pole, float jointSide)
    {
        var direction = goal - start;
        var length = direction.Length();
        var maxLength = (upper + lower) * 0.9995f;
        if (length > maxLength)
        {
            goal = start + direction * (maxLength / length);
            direction = goal - start;
            length = maxLength;
        }

        // Prevents a division by 0 when the goal is at the start. So close to it, the result is only approximate.
        length = MathF.Max(length, MathF.Abs(upper - lower) + 0.02f);
        direction /= length;
        var side = Vector3.Normalize(pole - direction * Vector3.Dot(pole, direction));
        // The joint lies this far along the direct line, and this far to its side (by the law of cosines).
        var along = (upper * upper - lower * lower + length * length) / (2 * length);
        var bend = MathF.Sqrt(MathF.Max(0, upper * upper - along * along));
        var joint = start + direction * along + side * bend;
        var front = side * jointSide;
        return new TwoBoneIk(goal, BoneRotation(start - joint, front), BoneRotation(joint - goal, front));
    }

    /// <summary>
    /// A rotation whose y axis points along <paramref name="up"/>, and whose z axis points along
    /// <paramref name="front"/> as closely as possible.
    /// </summary>
    public static Quaternion BoneRotation(Vector3 up, Vector3 front)
    {
        var y = Vector3.Normalize(up);
        var z = Vector3.Normalize(front - y * Vector3.Dot(front, y));
        var x = Vector3.Cross(y, z);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z,
            0, 0, 0, 0, 1));
    }
}
