/*
 * Supplies a capsule as a core segment along one axis plus a radius.
 */
using System.Numerics;

namespace Ironveil.Engine;

/// <summary>A capsule along one of the object's axes: 0 is x, 1 is y, 2 is z.</summary>
public sealed class CapsuleCollider : Collider
{
    [Stored] float radius = 0.5f;
    [Stored] float height = 2;
    [Stored] int axis = 1;

    public float Radius
    {
        get => radius;
        set => Change(ref radius, value);
    }

    /// <summary>Including both round ends.</summary>
    public float Height
    {
        get => height;
        set => Change(ref height, value);
    }

    public int Axis
    {
        get => axis;
        // ToSolid uses it as a vector index.
        set => Change(ref axis, Math.Clamp(value, 0, 2));
    }

    internal override Solid ToSolid()
    {
        var scale = Vector3.Abs(Transform.Scale);
        // The solid has one radius, so the larger scale across the axis wins.
        var scaledRadius = radius * MathF.Max(scale[(axis + 1) % 3], scale[(axis + 2) % 3]);
        var half = Vector3.Zero;
        // At scale 1, radius 0.5 and height 2 leave 0.5; heights below the diameter give a ball.
        half[axis] = MathF.Max(0, height * scale[axis] / 2 - scaledRadius);
        return new Solid(Transform.ToWorld(Centre), Transform.Rotation, half, scaledRadius);
    }
}
