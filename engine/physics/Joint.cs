using System.Numerics;
using Jitter2.Dynamics;
using Jitter2.Dynamics.Constraints;
using Jitter2.LinearMath;

namespace Ironveil.Engine;

/// <summary>
/// Ties the body of this object to another one at this object's origin, as a shoulder or a knee does. It holds while
/// both bodies move freely; tied bodies pass through each other.
/// </summary>
public sealed class Joint : Component
{
    /// <summary>The nearest body above, if not given.</summary>
    [Optional] public Body? To;

    /// <summary>How far the body may swing away from the pose in which the object was made, in degrees.</summary>
    public float Swing = 60;

    /// <summary>How far it may turn about its own length, in degrees.</summary>
    public float Twist = 20;

    /// <summary>Where the body lay when the object was made, as seen from the other one.</summary>
    Vector3 rest;
    (RigidBody? One, RigidBody? Other) tied;

    Body? Anchor => To ?? Owner.Parent?.GetAbove<Body>();

    /// <summary>The body that a whole tree of tied ones hangs on.</summary>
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

    /// <summary>From the joint to the middle of what hangs on it.</summary>
    Vector3 Along()
    {
        var way = Get<Collider>() is { } collider ? Transform.ToWorld(collider.Centre) - Transform.Position : Vector3.Zero;
        return way.Length() > 1e-3f ? Vector3.Normalize(way) : Transform.Up;
    }

    internal void Tie(Body body)
    {
        if (body.Motion is not { IsFree: true } here || Anchor is not { Motion: { IsFree: true } there } anchor || tied == (here.Rigid, there.Rigid))
            return;

        tied = (here.Rigid, there.Rigid);
        here.IsTied = there.IsTied = true;
        var now = Along();
        var before = Vector3.Transform(rest, anchor.Transform.Rotation);
        // Who sits when he falls is not thrown out of that pose.
        var apart = Angles.Degrees(MathF.Acos(Math.Clamp(Vector3.Dot(now, before), -1, 1)));
        JVector axis = now;
        Bodies.Simulation.CreateConstraint<BallSocket>(there.Rigid, here.Rigid).Initialize(Transform.Position);
        Bodies.Simulation.CreateConstraint<ConeLimit>(there.Rigid, here.Rigid)
            .Initialize(before, axis, AngularLimit.FromDegree(0, Math.Clamp(MathF.Max(Swing, apart), 1, 179)));
        Bodies.Simulation.CreateConstraint<TwistAngle>(there.Rigid, here.Rigid).Initialize(axis, axis, AngularLimit.FromDegree(-Twist, Twist));
    }
}
