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

    /// <summary>How far the body may swing away from the pose in which it was let go, in degrees.</summary>
    public float Swing = 40;

    /// <summary>How far it may turn about its own length, in degrees.</summary>
    public float Twist = 20;

    (RigidBody? One, RigidBody? Other) tied;

    Body? Anchor => To ?? Owner.Parent?.GetAbove<Body>();

    /// <summary>The body that a whole tree of tied ones hangs on.</summary>
    internal static Body RootOf(Body body)
    {
        for (var i = 0; i < 32 && body.Get<Joint>() is { IsActive: true, Anchor: { } above }; i++)
            body = above;

        return body;
    }

    internal void Tie(Body body)
    {
        if (body.Motion is not { IsFree: true } here || Anchor?.Motion is not { IsFree: true } there || tied == (here.Rigid, there.Rigid))
            return;

        tied = (here.Rigid, there.Rigid);
        here.IsTied = there.IsTied = true;
        var origin = Transform.Position;
        var along = (Vector3)here.Rigid.Position - origin;
        JVector axis = along.Length() > 1e-3f ? Vector3.Normalize(along) : Transform.Up;
        Bodies.Simulation.CreateConstraint<BallSocket>(there.Rigid, here.Rigid).Initialize(origin);
        Bodies.Simulation.CreateConstraint<ConeLimit>(there.Rigid, here.Rigid).Initialize(axis, AngularLimit.FromDegree(0, Swing));
        Bodies.Simulation.CreateConstraint<TwistAngle>(there.Rigid, here.Rigid).Initialize(axis, axis, AngularLimit.FromDegree(-Twist, Twist));
    }
}
