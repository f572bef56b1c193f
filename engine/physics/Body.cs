using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Lets an object with colliders on it or below it fall, roll and be pushed.</summary>
public sealed class Body : Component
{
    /// <summary>Moved by code or by an animation alone.</summary>
    public bool IsKinematic;
    public bool UseGravity = true;
    public float Mass = 1;

    /// <summary>Share of the speed lost in a second.</summary>
    public float Drag;
    public float SpinDrag = 0.05f;

    /// <summary>0 stays where it falls, 1 jumps back as fast as it came.</summary>
    public float Bounce;
    public float Friction = 0.4f;

    /// <summary>Never passes through thin things, however fast it is. Costs more.</summary>
    public bool IsFast;

    /// <summary>Metres a second.</summary>
    [NotStored] public Vector3 Velocity;

    /// <summary>Degrees a second about the axes of the world.</summary>
    [NotStored] public Vector3 Spin;

    /// <summary>Changes the speed at once, by impulse / mass.</summary>
    public void Push(Vector3 impulse)
    {
    }

    /// <summary>A push at a point of the world, which also turns the body.</summary>
    public void PushAt(Vector3 impulse, Vector3 point)
    {
    }

    /// <summary>A force in newtons during the next physics step.</summary>
    public void AddForce(Vector3 force)
    {
    }

    /// <summary>A torque in newton metres during the next physics step.</summary>
    public void AddTorque(Vector3 torque)
    {
    }

    public void Sleep()
    {
    }

    public void Wake()
    {
    }
}
