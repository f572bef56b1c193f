using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// Supports, drives, steers and brakes the body above it. It consists of a ray, a spring and a tyre, and nothing
/// collides with it. Its object marks the position of the hub when the body rests on level ground. The wheels share
/// the body's weight evenly.
/// </summary>
public sealed class WheelCollider : Component
{
    /// <summary>Cosine of the steepest surface, relative to the body, that supports a wheel.</summary>
    const float MinNormalY = 0.5f;

    /// <summary>
    /// How far above the top of its travel the ray starts, in metres, so that it finds ground that the wheel is
    /// pressed into.
    /// </summary>
    const float Headroom = 0.4f;

    /// <summary>Below this speed, in metres per second, a wheel without drive doesn't roll, even on a slope.</summary>
    const float RestSpeed = 0.6f;

    /// <summary>In metres.</summary>
    public float Radius = 0.4f;

    /// <summary>
    /// How far the hub can rise above its object, in metres. Along the way the spring gets three times as stiff.
    /// </summary>
    public float Travel = 0.22f;

    /// <summary>The stiffness of the spring in newtons per metre.</summary>
    public float Spring = 35000;

    /// <summary>The force that slows the spring's movement, in newtons per metre per second.</summary>
    public float Damper = 3500;

    /// <summary>The maximum force of the tyre as a multiple of its load.</summary>
    public float Grip = 1.2f;

    /// <summary>The angle between heading and movement, in degrees, at which the tyre has its full grip.</summary>
    public float SlipAngle = 8;

    /// <summary>The torque that slows the wheel while it isn't driven, in newton metres.</summary>
    public float IdleTorque = 150;

    /// <summary>Multiplies <see cref="BrakeTorque"/>.</summary>
    public float BrakeServo = 1;

    /// <summary>How fast it follows <see cref="SteerAngle"/>, in degrees per second.</summary>
    public float SteerRate = 160;

    /// <summary>
    /// The speed, in metres per second, at which it turns by only half the angle. Steering keys are either pressed or
    /// not, so this makes fast driving controllable.
    /// </summary>
    public float HalfSteerSpeed = 10;

    /// <summary>
    /// How far below its object the tyre pushes the body, in metres, but never below the ground. Smaller values make
    /// the body lean less.
    /// </summary>
    public float ForcePointDistance = 1;

    /// <summary>In newton metres. A positive value drives forwards.</summary>
    [NotStored] public float MotorTorque;

    /// <summary>In newton metres.</summary>
    [NotStored] public float BrakeTorque;

    /// <summary>In degrees; positive turns right.</summary>
    [NotStored] public float SteerAngle;

    Body? body;

    /// <summary>How far the hub is above its object, in metres.</summary>
    float rise;

    /// <summary>The angle at which it would be steered if the body stood still, in degrees.</summary>
    float currentSteer;

    /// <summary>The angle at which it is steered, in degrees.</summary>
    float yaw;

    /// <summary>How far it has turned on its axle, in degrees.</summary>
    float roll;

    /// <summary>Revolutions per minute; negative when it rolls backwards.</summary>
    public float Rpm { get; private set; }

    public bool IsGrounded { get; private set; }

    /// <summary>Position and rotation of the hub on the body as displayed now.</summary>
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
        rise = 0;
        currentSteer = 0;
        yaw = 0;
        Rpm = 0;
        IsGrounded = false;
    }

    /// <summary>Turns the wheel for one step. A sleeping body can steer too.</summary>
    internal void Steer()
    {
        var limit = SteerRate * Clock.StepDelta;
        currentSteer += Math.Clamp(SteerAngle - currentSteer, -limit, limit);
        yaw = currentSteer / (1 + body!.Velocity.LengthSquared() / (HalfSteerSpeed * HalfSteerSpeed));
        if (body.Velocity == Vector3.Zero)
            Rpm = 0;

        var degreesPerSecond = Rpm * 6;
        roll = Angles.Wrap(roll + degreesPerSecond * Clock.StepDelta);
    }

    /// <summary>Finds the ground, and adds the forces of spring and tyre to the body for this step.</summary>
    internal void ApplyForces(ref Chassis chassis)
    {
        // The position of the hub while the spring carries exactly its share of the weight.
        var hub = chassis.ToWorld(body!.Transform.ToLocal(Transform.Position));
        var up = chassis.Up;
        var supportedMass = body.Mass / body.Wheels.Count;
        var weight = supportedMass * Physics.Gravity;
        // In the air, the spring pushes the wheel down by this distance.
        var droop = weight / Spring;
        var rayStart = Travel + Headroom;
        var isHit = Colliders.Ray(hub + up * rayStart, -up, radius: 0, rayStart + Radius + droop, Physics.Everything,
            out var ground, onlyFixed: true);
        IsGrounded = isHit && Vector3.Dot(ground.Normal, up) > MinNormalY;
        if (!IsGrounded)
        {
            rise = -droop;
            Rpm = BrakeTorque > 0 ? 0 : Rpm * 0.99f;
            return;
        }

        // How far the hub must rise for the wheel to stand on the ground. The spring may not reach that far.
        var hubRise = rayStart + Radius - ground.Distance;
        rise = MathF.Min(hubRise, Travel);
        var load = SpringLoad(chassis, ground, weight);
        chassis.AddForce(ground.Normal * load, ground.Point);

        var forcePoint = hub - up * MathF.Min(ForcePointDistance, Radius - hubRise);
        AddTyreForce(ref chassis, ground.Normal, forcePoint, supportedMass, load);
    }

    /// <summary>The force with which the spring and its damper push the body up, in newtons.</summary>
    float SpringLoad(in Chassis chassis, in RayHit ground, float weight)
    {
        var compression = MathF.Max(0, rise) / Travel;
        // The damper reacts to the body's speed and not to the shape of the ground, so a step in the road doesn't
        // kick.
        var sinkingSpeed = -Vector3.Dot(chassis.VelocityAt(ground.Point), ground.Normal);
        var springForce = Spring * rise * (1 + 2 * compression * compression);
        return MathF.Max(0, weight + springForce + Damper * sinkingSpeed * (1 + compression));
    }

    /// <summary>Drives, brakes and steers the body. All of these forces act along the ground.</summary>
    void AddTyreForce(ref Chassis chassis, Vector3 groundNormal, Vector3 point, float supportedMass, float load)
    {
        var angle = Angles.Radians(yaw);
        var axle = Vector3.Transform(new Vector3(MathF.Cos(angle), 0, -MathF.Sin(angle)), chassis.Rotation);
        var forward = Vector3.Normalize(Vector3.Cross(axle, groundNormal));
        var sideways = Vector3.Cross(groundNormal, forward);
        Vector2 OnGround(Vector3 vector) => new(Vector3.Dot(vector, sideways), Vector3.Dot(vector, forward));
        var velocity = OnGround(chassis.VelocityAt(point));
        var force = TyreForce(velocity, OnGround(chassis.GravityVelocity), supportedMass, Grip * load);
        chassis.AddForce(sideways * force.X + forward * force.Y, point);
        Rpm = velocity.Y / (MathF.Tau * Radius) * 60;
    }

    /// <summary>The force of the tyre in newtons. In all vectors, x is sideways and y ahead.</summary>
    /// <param name="gravityVelocity">The velocity that gravity adds in this step.</param>
    /// <param name="grip">The maximum force.</param>
    Vector2 TyreForce(Vector2 velocity, Vector2 gravityVelocity, float mass, float grip)
    {
        var drive = MotorTorque / Radius;
        // The force that resists slope and drive and halves the speed. With more, the wheels together would overshoot
        // and tremble.
        var stoppingForce = -(velocity / 2 + gravityVelocity) * (mass / Clock.StepDelta) - new Vector2(0, drive);
        var slip = Angles.Degrees(MathF.Atan2(MathF.Abs(velocity.X), MathF.Abs(velocity.Y)));
        var brakeTorque = BrakeTorque * BrakeServo + (MotorTorque == 0 ? IdleTorque : 0);
        // A wheel at rest holds in every direction. A rolling one holds sideways, the more the further it slips, and
        // only its brake acts against the direction of travel.
        var isAtRest = MotorTorque == 0 && MathF.Abs(velocity.Y) < RestSpeed;
        var limit = isAtRest
            ? new Vector2(grip)
            : new Vector2(grip * MathF.Min(1, slip / SlipAngle), brakeTorque / Radius);
        var force = Vector2.Clamp(stoppingForce, -limit, limit) + new Vector2(0, drive);
        force.Y = Math.Clamp(force.Y, -grip, grip);
        return force.Length() > grip ? force * (grip / force.Length()) : force;
    }
}
