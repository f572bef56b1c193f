using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Lets an object with colliders on it or below it fall, roll and be pushed.</summary>
public sealed class Body : Component
{
    /// <summary>Moved by code or by an animation alone.</summary>
    public bool IsKinematic;
    public bool UseGravity = true;

    /// <summary>Kilograms. Characters do not notice what weighs less than 100 g, and push aside what weighs less than 100 kg.</summary>
    public float Mass = 1;

    /// <summary>Share of the speed lost in a second.</summary>
    public float Drag;
    public float SpinDrag = 0.05f;

    /// <summary>0 stays where it falls, 1 jumps back as fast as it came.</summary>
    public float Bounce;
    public float Friction = 0.4f;

    /// <summary>Never passes through thin things, however fast it is. Costs more.</summary>
    public bool IsFast;

    /// <summary>Characters do not stop it; it still stops them.</summary>
    public bool PassesCharacters;

    /// <summary>In the space of its object; without one it is the middle of its colliders.</summary>
    [NotStored] public Vector3? CentreOfMass;

    /// <summary>Metres a second.</summary>
    [NotStored] public Vector3 Velocity;

    /// <summary>Degrees a second about the axes of the world.</summary>
    [NotStored] public Vector3 Spin;

    internal Vector3 Force, Torque;
    internal BodyMotion? Motion;
    internal int SolidColliders;

    /// <summary>The enabled wheels below it.</summary>
    internal readonly List<WheelCollider> Wheels = [];

    /// <summary>The body that it hangs on by joints, or itself.</summary>
    internal Body? Root;

    /// <summary>Changes the speed at once, by impulse / mass. A body that is let go later takes it along.</summary>
    public void Push(Vector3 impulse) => Velocity += impulse / MathF.Max(1e-3f, Mass);

    /// <summary>A force in newtons during the next physics step.</summary>
    public void AddForce(Vector3 force) => Force += force;

    /// <summary>A torque in newton metres during the next physics step.</summary>
    public void AddTorque(Vector3 torque) => Torque += torque;

    /// <summary>Stops it until something touches or pushes it.</summary>
    public void Sleep()
    {
        (Velocity, Spin, Force, Torque) = (default, default, default, default);
        Motion?.SetAwake(false);
    }

    public void Wake() => Motion?.SetAwake(true);

    protected internal override void WhenEnabled()
    {
        Carry(Owner, this);
        Bodies.Add(this);
    }

    protected internal override void WhenDisabled()
    {
        Bodies.Remove(this);
        Carry(Owner, Owner.Parent?.GetAbove<Body>());
        (Velocity, Spin, Force, Torque) = (default, default, default, default);
    }

    /// <summary>Gives the colliders here and below to a body, as far as they have no nearer one.</summary>
    void Carry(SceneObject target, Body? by)
    {
        foreach (var component in target.Components)
        {
            if (component is Collider collider)
                collider.Body = by;
        }

        foreach (var child in target.Transform.Children)
        {
            if (child.Owner.Get<Body>() is null)
                Carry(child.Owner, by);
        }
    }
}
