/*
 * Supplies a box, stored unscaled, as a solid in the world.
 */
using System.Numerics;

namespace Ironveil.Engine;

public sealed class BoxCollider : Collider
{
    [Stored] Vector3 size = Vector3.One;

    public Vector3 Size
    {
        get => size;
        set => Change(ref size, value);
    }

    /// <summary>
    /// Abs keeps half sizes from going negative under mirroring scales.
    /// </summary>
    internal override Solid ToSolid() =>
        new(Transform.ToWorld(Centre), Transform.Rotation, Vector3.Abs(size * Transform.Scale) / 2, radius: 0);
}
