using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// Carries, drives, steers and brakes the body above it. It is a ray with a spring and a tyre, and nothing runs into it.
/// Its object stands where the hub is when the body rests on level ground; the wheels share the body's weight evenly.
/// </summary>
public sealed class WheelCollider : Component
{
    /// <summary>Cosine of the steepest surface, as seen from the body, that still carries a wheel.</summary>
    const float Steepest = 0.5f;

    /// <summary>Metres above the top of its travel at which the ray starts, so that it finds ground that the wheel is pressed into.</summary>
    const float Headroom = 0.4f;

    /// <summary>Metres a second below which a wheel without drive stays where it is, also on a slope.</summary>
    const float Crawl = 0.6f;

    /// <summary>Metres.</summary>
    public float Radius = 0.4f;

    /// <summary>Metres that the hub can rise above its object. On the way the spring gets three times as hard.</summary>
    public float Travel = 0.22f;

    /// <summary>Newtons for each metre, and for each metre a second.</summary>
    public float Spring = 35000, Damper = 3500;

    /// <summary>The greatest force of the tyre, as share of its load.</summary>
    public float Grip = 1.2f;

    /// <summary>Degrees between where it points and where it goes at which the tyre has its whole grip.</summary>
    public float SlipAngle = 8;

    /// <summary>Newton metres that slow it while it is not driven.</summary>
    public float IdleTorque = 150;

    /// <summary>What the brake makes of <see cref="BrakeTorque"/>.</summary>
    public float BrakeServo = 1;

    /// <summary>Degrees a second with which it follows <see cref="SteerAngle"/>.</summary>
    public float SteerRate = 160;

    /// <summary>Metres a second at which it turns only half as far as it is told: a key knows no gentle steering.</summary>
    public float SteerHalvedAt = 10;

    /// <summary>Metres below its object at which the tyre pushes the body, but never below the ground. Less makes the body lean less.</summary>
    public float ForcePointDistance = 1;

    /// <summary>Newton metres; a positive drive goes forward.</summary>
    [NotStored] public float MotorTorque, BrakeTorque;

    /// <summary>Degrees; positive turns right.</summary>
    [NotStored] public float SteerAngle;

    Body? body;
    float rise, steered, yaw, roll;

    /// <summary>Turns a minute; negative when it rolls backwards.</summary>
    public float Rpm { get; private set; }

    public bool IsGrounded { get; private set; }

    /// <summary>Where the hub is and how the wheel is turned, on the body as that is shown now.</summary>
    public (Vector3 Position, Quaternion Rotation) Pose =>
        (Transform.Position + Transform.Up * rise, Transform.Rotation * Angles.ToRotation(new Vector3(roll, yaw, 0)));

    protected internal override void WhenEnabled()
    {
        body = Owner.GetAbove<Body>();
        body?.Wheels.Add(this);
        body?.Wake();
    }

    protected internal override void WhenDisabled()
    {
        body?.Wheels.Remove(this);
        (rise, steered, yaw, Rpm, IsGrounded) = (0, 0, 0, 0, false);
    }

    /// <summary>Turns the wheel for one step; a body that sleeps can steer too.</summary>
    internal void Turn()
    {
        var most = SteerRate * Clock.StepDelta;
        steered += Math.Clamp(SteerAngle - steered, -most, most);
        yaw = steered / (1 + body!.Velocity.LengthSquared() / (SteerHalvedAt * SteerHalvedAt));
        if (body.Velocity == Vector3.Zero)
            Rpm = 0;

        roll = Angles.Wrap(roll + Rpm * 6 * Clock.StepDelta);
    }

    /// <summary>Adds what spring and tyre do to the body in this step.</summary>
    internal void Carry(ref Chassis chassis)
    {
        var (hub, up) = (chassis.ToWorld(body!.Transform.ToLocal(Transform.Position)), chassis.Up);
        var mass = body.Mass / body.Wheels.Count;
        var weight = mass * Physics.Gravity;
        var droop = weight / Spring;
        var above = Travel + Headroom;
        IsGrounded = Colliders.Ray(hub + up * above, -up, 0, above + Radius + droop, Physics.Everything, out var ground, onlyFixed: true)
            && Vector3.Dot(ground.Normal, up) > Steepest;
        if (!IsGrounded)
        {
            rise = -droop;
            Rpm = BrakeTorque > 0 ? 0 : Rpm * 0.99f;
            return;
        }

        var pressed = above + Radius - ground.Distance;
        rise = MathF.Min(pressed, Travel);
        var share = MathF.Max(0, rise) / Travel;
        // The damper feels the body's own speed, not the ground's shape: a step in the road does not kick.
        var sinking = -Vector3.Dot(chassis.VelocityAt(ground.Point), ground.Normal);
        var load = MathF.Max(0, weight + Spring * rise * (1 + 2 * share * share) + Damper * sinking * (1 + share));
        chassis.AddForce(ground.Normal * load, ground.Point);

        var axle = Vector3.Transform(new Vector3(MathF.Cos(Angles.Radians(yaw)), 0, -MathF.Sin(Angles.Radians(yaw))), chassis.Turn);
        var ahead = Vector3.Normalize(Vector3.Cross(axle, ground.Normal));
        var aside = Vector3.Cross(ground.Normal, ahead);
        var point = hub - up * MathF.Min(ForcePointDistance, Radius - pressed);
        Vector2 OnGround(Vector3 way) => new(Vector3.Dot(way, aside), Vector3.Dot(way, ahead));
        var velocity = OnGround(chassis.VelocityAt(point));
        var force = TyreForce(velocity, OnGround(chassis.Fall), mass, Grip * load);
        chassis.AddForce(aside * force.X + ahead * force.Y, point);
        Rpm = velocity.Y / (MathF.Tau * Radius) * 60;
    }

    /// <summary>Newtons. In all three vectors x is to the side and y ahead.</summary>
    Vector2 TyreForce(Vector2 velocity, Vector2 fall, float mass, float grip)
    {
        var drive = MotorTorque / Radius;
        // What would hold it against slope and drive, and halve its speed. With more the wheels together overshoot and tremble.
        var hold = -(velocity / 2 + fall) * (mass / Clock.StepDelta) - new Vector2(0, drive);
        var slip = Angles.Degrees(MathF.Atan2(MathF.Abs(velocity.X), MathF.Abs(velocity.Y)));
        var most = MotorTorque == 0 && MathF.Abs(velocity.Y) < Crawl
            ? new Vector2(grip)
            : new Vector2(grip * MathF.Min(1, slip / SlipAngle), (BrakeTorque * BrakeServo + (MotorTorque == 0 ? IdleTorque : 0)) / Radius);
        var force = Vector2.Clamp(hold, -most, most) + new Vector2(0, drive);
        force.Y = Math.Clamp(force.Y, -grip, grip);
        return force.Length() > grip ? force * (grip / force.Length()) : force;
    }
}
