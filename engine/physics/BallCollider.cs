/*
 * Gives a collider the shape of a ball: a solid with zero half-size, extended only by its radius.
 */
using System.Numerics;

namespace Ironveil.Engine;

public sealed class BallCollider : Collider
{
    [Stored] float radius = 0.5f;

    public float Radius
    {
        get => radius;
        set => Change(ref radius, value);
    }

    internal override Solid ToSolid()
    {
        // The ball stays round under uneven or mirrored scale, as the largest axis counts: (1, -3,
        // 2) turns radius 0.5 into 1.5.
        var scale = Vector3.Abs(Transform.Scale);
        return new Solid(Transform.ToWorld(Centre), Quaternion.Identity, Vector3.Zero,
            radius * MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z)));
    }
}
