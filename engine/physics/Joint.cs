using System.Numerics;
using Jitter2.Dynamics;
using Jitter2.Dynamics.Constraints;
using Jitter2.LinearMath;

namespace Ironveil.Engine;

/// <summary>
/// Connects this object's body to another one at this object's origin, like a shoulder or a knee. It works while both
/// bodies move freely. Connected bodies don't collide with each other.
/// </summary>
public sealed class Joint : Component
{
    /// <summary>The other body. If not set, the nearest one above.</summary>
    [Optional] public Body? To;

    /// <summary>How far the body may swing from its initial pose, in degrees.</summary>
    public float Swing = 60;

    /// <summary>How far it may twist about its length, in degrees.</summary>
    public float Twist = 20;

    /// <summary>The direction from the joint to this body at the start, relative to the other body.</summary>
    Vector3 initialDirection;
    (RigidBody? One, RigidBody? Other) connected;

    Body? Anchor => To ?? Owner.Parent?.GetAbove<Body>();

    /// <summary>The body at the top of a chain of joints.</summary>
    internal static Body RootOf(Body body)
    {
        // The limit ends the search if joints form a ring.
        const int maxJoints = 32;
        for (var i = 0; i < maxJoints && body.Get<Joint>() is { IsActive: true, Anchor: { } anchor }; i++)
            body = anchor;

        return body;
    }

    protected internal override void WhenCreated()
    {
        if (Anchor is { } anchor)
            initialDirection = Vector3.Transform(Direction(), Quaternion.Inverse(anchor.Transform.Rotation));
    }

    /// <summary>From the joint to the centre of the body that hangs on it.</summary>
    Vector3 Direction()
    {
        var offset = Get<Collider>() is { } collider
            ? Transform.ToWorld(collider.Centre) - Transform.Position
            : Vector3.Zero;
        return offset.Length() > 1e-3f ? Vector3.Normalize(offset) : Transform.Up;
    }

    internal void Connect(Body body)
    {
        if (body.Motion is not { IsFree: true } motion)
            return;

        if (Anchor is not { Motion: { IsFree: true } anchorMotion } anchor)
            return;

        if (connected == (motion.Rigid, anchorMotion.Rigid))
            return;

        connected = (motion.Rigid, anchorMotion.Rigid);
        motion.HasJoint = true;
        anchorMotion.HasJoint = true;
        motion.Anchor = anchorMotion;
        var direction = Direction();
        var restDirection = Vector3.Transform(initialDirection, anchor.Transform.Rotation);
        // A figure that falls while sitting must not be thrown out of that pose.
        var angle = Angles.Degrees(MathF.Acos(Math.Clamp(Vector3.Dot(direction, restDirection), -1, 1)));
        JVector axis = direction;
        Bodies.Simulation.CreateConstraint<BallSocket>(anchorMotion.Rigid, motion.Rigid).Initialize(Transform.Position);
        Bodies.Simulation.CreateConstraint<ConeLimit>(anchorMotion.Rigid, motion.Rigid)
            .Initialize(restDirection, axis, AngularLimit.FromDegree(0, Math.Clamp(MathF.Max(Swing, angle), 1, 179)));
        Bodies.Simulation
            .CreateConstraint<TwistAngle>(anchorMotion.Rigid, motion.Rigid)
            .Initialize(axis, axis, AngularLimit.FromDegree(-Twist, Twist));
    }
}
