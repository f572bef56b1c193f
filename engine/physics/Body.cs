using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Lets an object with colliders fall, roll and be pushed.</summary>
public sealed class Body : Component
{
    /// <summary>Moved by code or by an animation alone.</summary>
    public bool IsKinematic;
    public bool UseGravity = true;
    public float Mass = 1;

    [NotStored] public Vector3 Velocity;
    [NotStored] public Vector3 Spin;

    public void Push(Vector3 impulse)
    {
    }

    public void Sleep()
    {
    }

    public void Wake()
    {
    }
}
