using System.Numerics;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Ironveil.Engine;

/// <summary>
/// A convex shape in the world: everything within a radius of a core. The core is a point (ball), a line along one
/// axis (capsule) or a box.
/// </summary>
struct Solid : ISupportMappable
{
    public Vector3 Centre;
    public Vector3 AxisX, AxisY, AxisZ;

    /// <summary>Half the size of the core along each axis.</summary>
    public Vector3 HalfSize;
    public float Radius;

    public Solid(Vector3 centre, Quaternion rotation, Vector3 half, float radius)
    {
        Centre = centre;
        AxisX = Vector3.Transform(Vector3.UnitX, rotation);
        AxisY = Vector3.Transform(Vector3.UnitY, rotation);
        AxisZ = Vector3.Cross(AxisX, AxisY);
        HalfSize = half;
        Radius = radius;
    }

    /// <summary>Half the size of its bounding box.</summary>
    public readonly Vector3 BoundsHalfSize => Vector3.Abs(AxisX) * HalfSize.X + Vector3.Abs(AxisY) * HalfSize.Y
        + Vector3.Abs(AxisZ) * HalfSize.Z + new Vector3(Radius);

    /// <summary>The end points of the core of a ball or a capsule.</summary>
    public readonly (Vector3 From, Vector3 To) Line
    {
        get
        {
            var half = AxisX * HalfSize.X + AxisY * HalfSize.Y + AxisZ * HalfSize.Z;
            return (Centre - half, Centre + half);
        }
    }

    /// <summary>The rotation for a shape whose long axis is y.</summary>
    public readonly Quaternion Rotation
    {
        get
        {
            var (x, y, z) = (AxisX, AxisY, AxisZ);
            // The long axis of a capsule can be any of the three. Here it becomes the second one.
            var isCapsule = Radius > 0;
            if (isCapsule && HalfSize.X > 0)
                (x, y) = (-AxisY, AxisX);
            else if (isCapsule && HalfSize.Z > 0)
                (y, z) = (AxisZ, -AxisY);

            return Quaternion.CreateFromRotationMatrix(new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y,
                z.Z, 0, 0, 0, 0, 1));
        }
    }

    readonly Vector3 ToLocal(Vector3 direction) =>
        new(Vector3.Dot(direction, AxisX), Vector3.Dot(direction, AxisY), Vector3.Dot(direction, AxisZ));

    readonly Vector3 ToWorld(Vector3 local) => AxisX * local.X + AxisY * local.Y + AxisZ * local.Z;

    /// <summary>Distance of a point from the surface: negative inside a round shape, 0 inside a box.</summary>
    public readonly float DistanceTo(Vector3 point, out Vector3 normal)
    {
        var local = ToLocal(point - Centre);
        var offset = local - Vector3.Clamp(local, -HalfSize, HalfSize);
        var length = offset.Length();
        normal = length > 1e-9f ? ToWorld(offset / length) : Vector3.UnitY;
        return length - Radius;
    }

    /// <summary>Finds where a ray enters. A ray that starts inside hits nothing.</summary>
    public readonly bool Ray(Vector3 origin, Vector3 direction, ref float distance, ref Vector3 normal)
    {
        var from = ToLocal(origin - Centre);
        var along = ToLocal(direction);
        Vector3 hitNormal;
        float entry;
        if (Radius == 0)
        {
            if (!RayBox(from, along, out entry, out hitNormal))
                return false;
        }
        else if (!RayRound(from, along, out entry, out hitNormal))
        {
            return false;
        }

        if (entry < 0 || entry >= distance)
            return false;

        distance = entry;
        normal = ToWorld(hitNormal);
        return true;
    }

    readonly bool RayBox(Vector3 from, Vector3 along, out float entry, out Vector3 normal)
    {
        var enter = float.MinValue;
        var leave = float.MaxValue;
        var axis = 0;
        normal = default;
        entry = 0;
        for (var i = 0; i < 3; i++)
        {
            if (MathF.Abs(along[i]) < 1e-9f)
            {
                if (MathF.Abs(from[i]) > HalfSize[i])
                    return false;

                continue;
            }

            var side = along[i] > 0 ? HalfSize[i] : -HalfSize[i];
            var near = (-side - from[i]) / along[i];
            if (near > enter)
            {
                enter = near;
                axis = i;
            }

            leave = MathF.Min(leave, (side - from[i]) / along[i]);
        }

        if (enter > leave || enter < 0)
            return false;

        entry = enter;
        normal[axis] = -MathF.Sign(along[axis]);
        return true;
    }

    /// <summary>Finds where a ray enters a ball or a capsule.</summary>
    readonly bool RayRound(Vector3 from, Vector3 along, out float entry, out Vector3 normal)
    {
        normal = default;
        entry = 0;
        var outside = from - Vector3.Clamp(from, -HalfSize, HalfSize);
        if (outside.LengthSquared() <= Radius * Radius)
            return false;

        // The axis along which a capsule extends. A ball has no length on any of them.
        var axis = 1;
        if (HalfSize.X > 0)
            axis = 0;
        else if (HalfSize.Z > 0)
            axis = 2;

        if (HalfSize[axis] > 0)
        {
            // Seen along the capsule, its side is a circle.
            var flatFrom = from;
            var flatAlong = along;
            flatFrom[axis] = 0;
            flatAlong[axis] = 0;
            var hitsCircle = RayBall(flatFrom, flatAlong, out entry);
            if (hitsCircle && MathF.Abs(from[axis] + along[axis] * entry) <= HalfSize[axis])
            {
                normal = (flatFrom + flatAlong * entry) / Radius;
                return true;
            }
        }

        // Otherwise the ray can only enter through one of the ends. Try the one that it reaches first.
        var end = Vector3.Zero;
        end[axis] = along[axis] > 0 ? -HalfSize[axis] : HalfSize[axis];
        if (!RayBall(from - end, along, out entry))
        {
            end = -end;
            if (!RayBall(from - end, along, out entry))
                return false;
        }

        normal = (from + along * entry - end) / Radius;
        return true;
    }

    /// <summary>
    /// Finds where a ray enters a ball around the origin: the smaller solution of a quadratic equation.
    /// </summary>
    readonly bool RayBall(Vector3 from, Vector3 along, out float entry)
    {
        var a = along.LengthSquared();
        var b = Vector3.Dot(from, along);
        var root = b * b - a * (from.LengthSquared() - Radius * Radius);
        entry = root < 0 || a < 1e-12f ? -1 : (-b - MathF.Sqrt(root)) / a;
        return entry >= 0;
    }

    /// <summary>
    /// Finds where a ball that moves along a line touches it. A ball that touches it at the start hits nothing.
    /// </summary>
    public readonly bool Ball(Vector3 origin, float radius, Vector3 direction, ref float distance, ref Vector3 normal)
    {
        if (DistanceTo(origin, out _) <= radius)
            return false;

        // In each round, move as far as the plane between the two allows.
        var travelled = 0f;
        for (var i = 0; i < 32 && travelled < distance; i++)
        {
            var gap = DistanceTo(origin + direction * travelled, out var surfaceNormal) - radius;
            if (gap < 1e-4f)
            {
                distance = travelled;
                normal = surfaceNormal;
                return true;
            }

            var approach = -Vector3.Dot(surfaceNormal, direction);
            if (approach <= 1e-6f)
                return false;

            travelled += gap / approach;
        }

        return false;
    }

    public readonly bool Overlaps(in Solid other)
    {
        if (HalfSize == Vector3.Zero)
            return other.DistanceTo(Centre, out _) < Radius;

        if (other.HalfSize == Vector3.Zero)
            return DistanceTo(other.Centre, out _) < other.Radius;

        // The physics library expects the first solid at the origin. The rotation and position of the second one are
        // already part of its SupportMap, so the call passes none.
        var shiftedOther = other;
        shiftedOther.Centre -= Centre;
        var shiftedThis = this;
        shiftedThis.Centre = Vector3.Zero;
        return NarrowPhase.Overlap(shiftedThis, shiftedOther, JQuaternion.Identity, JVector.Zero);
    }

    /// <summary>The point of the solid that is furthest in a direction. Called by the physics library.</summary>
    public readonly void SupportMap(in JVector direction, out JVector result)
    {
        var vector = new Vector3(direction.X, direction.Y, direction.Z);
        var local = ToLocal(vector);
        var corner = new Vector3(MathF.CopySign(HalfSize.X, local.X), MathF.CopySign(HalfSize.Y, local.Y),
            MathF.CopySign(HalfSize.Z, local.Z));
        var point = Centre + ToWorld(corner);
        var length = vector.Length();
        if (Radius > 0 && length > 1e-9f)
            point += vector * (Radius / length);

        result = new JVector(point.X, point.Y, point.Z);
    }

    public readonly void GetCenter(out JVector point) => point = new JVector(Centre.X, Centre.Y, Centre.Z);
}
