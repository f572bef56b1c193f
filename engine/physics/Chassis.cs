using System.Numerics;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Ironveil.Engine;

/// <summary>
/// A body with wheels during one physics step. It uses the state of the simulation instead of its object, which is
/// displayed between two steps, so it drives the same at every frame rate. All wheels see the same motion, and their
/// forces are added up.
/// </summary>
struct Chassis
{
    /// <summary>Cosine of the tilt from which the body is turned back onto its wheels.</summary>
    const float MaxTiltCosine = 0.7f;

    /// <summary>The speed at which it turns upright, in radians per second.</summary>
    const float RightingSpeed = 2.5f;

    /// <summary>How much that speed may change per second.</summary>
    const float RightingAcceleration = 30;

    readonly Vector3 origin, centre, velocity, spin;
    Vector3 force, torque;

    Chassis(RigidBody rigid, Vector3 origin, bool hasGravity)
    {
        this.origin = origin;
        centre = rigid.Position;
        Rotation = rigid.Orientation;
        velocity = rigid.Velocity;
        spin = rigid.AngularVelocity;
        GravityVelocity = hasGravity ? new Vector3(0, -Physics.Gravity * Clock.StepDelta, 0) : default;
    }

    public Quaternion Rotation { get; }

    /// <summary>The velocity that gravity adds in this step.</summary>
    public Vector3 GravityVelocity { get; }

    public readonly Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    public readonly Vector3 ToWorld(Vector3 local) => origin + Vector3.Transform(local, Rotation);

    public readonly Vector3 VelocityAt(Vector3 point) => velocity + Vector3.Cross(spin, point - centre);

    public void AddForce(Vector3 newtons, Vector3 point)
    {
        force += newtons;
        torque += Vector3.Cross(point - centre, newtons);
    }

    /// <summary>Applies the forces of all wheels to the velocity and the spin of the body.</summary>
    public static void Step(Body body, RigidBody rigid, Vector3 origin)
    {
        var chassis = new Chassis(rigid, origin, body.UseGravity);
        foreach (var wheel in body.Wheels)
            wheel.ApplyForces(ref chassis);

        // The library puts a body to sleep below these speeds. It checks this before it applies gravity, when the
        // springs have already pushed a parked car upwards, so that speed is allowed too.
        rigid.DeactivationThreshold = (0.2f, 0.05f + chassis.GravityVelocity.Length());
        // The properties of the body would wake it, so write to its data.
        ref var data = ref rigid.Data;
        data.Velocity = chassis.velocity + chassis.force * (Clock.StepDelta / body.Mass);
        data.AngularVelocity = chassis.spin + chassis.Righting()
            + (Vector3)JVector.Transform(chassis.torque * Clock.StepDelta, (JMatrix)data.InverseInertiaWorld);
    }

    /// <summary>The change of rotation speed that keeps a body from staying on its side or roof.</summary>
    readonly Vector3 Righting()
    {
        if (Up.Y > MaxTiltCosine)
            return default;

        // On its roof, it rolls over sideways, because the shortest way up could lead in any direction.
        var isOnRoof = Up.Y < -0.9f;
        var axis = isOnRoof
            ? Vector3.Transform(Vector3.UnitZ, Rotation)
            : Vector3.Normalize(Vector3.Cross(Up, Vector3.UnitY));
        if (Vector3.Dot(axis, Vector3.Cross(Up, Vector3.UnitY)) < 0)
            axis = -axis;

        return axis * Math.Clamp(RightingSpeed - Vector3.Dot(spin, axis), 0, RightingAcceleration * Clock.StepDelta);
    }
}
