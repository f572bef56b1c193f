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

    /// <summary>The initial position relative to the other body.</summary>
    Vector3 rest;
    (RigidBody? One, RigidBody? Other) tied;

    Body? Anchor => To ?? Owner.Parent?.GetAbove<Body>();

    /// <summary>The body at the top of a chain of joints.</summary>
    internal static Body RootOf(Body body)
    {
        for (var i = 0; i < 32 && body.Get<Joint>() is { IsActive: true, Anchor: { } above }; i++)
            body = above;

        return body;
    }

    protected internal override void WhenCreated()
    {
        if (Anchor is { } anchor)
            rest = Vector3.Transform(Along(), Quaternion.Inverse(anchor.Transform.Rotation));
    }

    /// <summary>From the joint to the centre of the body that hangs on it.</summary>
    Vector3 Along()
    {
        var way = Get<Collider>() is { } collider
            ? Transform.ToWorld(collider.Centre) - Transform.Position
            : Vector3.Zero;
        return way.Length() > 1e-3f ? Vector3.Normalize(way) : Transform.Up;
    }

    internal void Tie(Body body)
    {
        if (body.Motion is not { IsFree: true } here || Anchor is not { Motion: { IsFree: true } there } anchor
            || tied == (here.Rigid, there.Rigid))
            return;

        tied = (here.Rigid, there.Rigid);
        here.IsTied = there.IsTied = true;
        var now = Along();
        var before = Vector3.Transform(rest, anchor.Transform.Rotation);
        // A figure that falls while sitting must not be thrown out of that pose.
        var apart = Angles.Degrees(MathF.Acos(Math.Clamp(Vector3.Dot(now, before), -1, 1)));
        JVector axis = now;
        Bodies.Simulation.CreateConstraint<BallSocket>(there.Rigid, here.Rigid).Initialize(Transform.Position);
        Bodies.Simulation.CreateConstraint<ConeLimit>(there.Rigid, here.Rigid)
            .Initialize(before, axis, AngularLimit.FromDegree(0, Math.Clamp(MathF.Max(Swing, apart), 1, 179)));
        Bodies.Simulation
            .CreateConstraint<TwistAngle>(there.Rigid, here.Rigid)
            .Initialize(axis, axis, AngularLimit.FromDegree(-Twist, Twist));
    }
}
