using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Makes an object with colliders fall, roll and react to pushes.</summary>
public sealed class Body : Component
{
    /// <summary>Whether only code or an animation moves it.</summary>
    public bool IsKinematic;
    public bool UseGravity = true;

    /// <summary>In kilograms. Characters ignore bodies below 100 g and push aside those below 100 kg.</summary>
    public float Mass = 1;

    /// <summary>The fraction of its speed that it loses per second.</summary>
    public float Drag;
    public float SpinDrag = 0.05f;

    /// <summary>Bounciness: 0 stays where it falls, 1 bounces back at full speed.</summary>
    public float Bounce;
    public float Friction = 0.4f;

    /// <summary>Whether it can't pass through thin objects, however fast it moves. Costs more time.</summary>
    public bool IsFast;

    /// <summary>Whether characters don't stop it. It still stops them.</summary>
    public bool PassesCharacters;

    /// <summary>In the space of its object. If null, it is the centre of its colliders.</summary>
    [NotStored] public Vector3? CentreOfMass;

    /// <summary>In metres per second.</summary>
    [NotStored] public Vector3 Velocity;

    /// <summary>In degrees per second about the world axes.</summary>
    [NotStored] public Vector3 Spin;

    /// <summary>The sum of all forces and torques for the next physics step.</summary>
    internal Vector3 Force, Torque;

    /// <summary>The body in the simulation, while it is needed there.</summary>
    internal BodyMotion? Motion;

    /// <summary>The number of its colliders that are not triggers.</summary>
    internal int SolidColliders;

    /// <summary>The enabled wheels below it.</summary>
    internal readonly List<WheelCollider> Wheels = [];

    /// <summary>The body at the top of its chain of joints, or itself.</summary>
    internal Body? Root;

    /// <summary>
    /// Changes the speed at once by impulse / mass. A kinematic body stays where it is, and starts with that
    /// speed once <see cref="IsKinematic"/> is false.
    /// </summary>
    public void Push(Vector3 impulse) => Velocity += impulse / MathF.Max(1e-3f, Mass);

    /// <summary>Applies a force in newtons during the next physics step.</summary>
    public void AddForce(Vector3 force) => Force += force;

    /// <summary>Applies a torque in newton metres during the next physics step.</summary>
    public void AddTorque(Vector3 torque) => Torque += torque;

    /// <summary>Stops it until something touches or pushes it.</summary>
    public void Sleep()
    {
        Velocity = default;
        Spin = default;
        Force = default;
        Torque = default;
        Motion?.SetAwake(false);
    }

    public void Wake() => Motion?.SetAwake(true);

    protected internal override void WhenEnabled()
    {
        AssignColliders(Owner, this);
        Bodies.Add(this);
    }

    protected internal override void WhenDisabled()
    {
        Bodies.Remove(this);
        AssignColliders(Owner, Owner.Parent?.GetAbove<Body>());
        Velocity = default;
        Spin = default;
        Force = default;
        Torque = default;
    }

    /// <summary>Assigns the colliders on and below an object to a body, unless a nearer body has them.</summary>
    void AssignColliders(SceneObject target, Body? body)
    {
        foreach (var component in target.Components)
        {
            if (component is Collider collider)
                collider.Body = body;
        }

        foreach (var child in target.Transform.Children)
        {
            if (child.Owner.Get<Body>() is null)
                AssignColliders(child.Owner, body);
        }
    }
}
