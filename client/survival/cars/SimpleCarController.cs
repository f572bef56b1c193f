using System.Numerics;

namespace Ironveil.Client;

/// <summary>
/// A body with axles. It steers, drives and brakes its wheels, shows them, and moves the camera that follows it.
/// </summary>
public partial class SimpleCarController : PersonModel
{
    /// <summary>Cosine of the tilt up to which the car is pressed down along its own axis.</summary>
    const float Upright = 0.7f;

    const float TestBrake = 700000;

    /// <summary>From front to back.</summary>
    public List<AxleInfo> axleInfos = [];

    /// <summary>The torque at each driven wheel in newton metres.</summary>
    public float maxMotorTorque;
    public float maxSteeringAngle;
    [NotStored] public Body m_rigidbody = null!;

    /// <summary>Follows the car while the local player drives it.</summary>
    [NotStored] public Camera? C;
    public Vector3 centerOfMass = new(0, -1, 0);
    public float Wheel_ForceAppPointDistance = 1;

    /// <summary>In newtons per metre per second.</summary>
    public float DownForce = 1000;

    /// <summary>Distance between the first and the last axle in metres.</summary>
    [NotStored] public float FirstLastDistance;
    public float CameraHeight;
    public float CameraBackLength;
    public float CameraXAngel;

    /// <summary>
    /// How fast the camera turns towards the car's direction, as a fraction of the difference per second.
    /// </summary>
    public float CameraRootSpeed = 100;

    public override void OnAwake()
    {
        base.OnAwake();
        WakeToDo();
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        CarmeraWork();
    }

    public virtual void OnFixedUpdaate()
    {
    }

    protected override void EveryStep() => OnFixedUpdaate();

    /// <summary>Finds the wheels and measures the distances between them.</summary>
    public void WakeToDo()
    {
        m_rigidbody = Get<Body>()!;
        m_rigidbody.CentreOfMass = centerOfMass;
        var meshes = Transform.Children.Select(c => c.Owner).Where(c => c.Name.Contains("WheelCylinder")).ToList();
        foreach (var (i, axle) in axleInfos.Index())
        {
            axle.Left_Mesh = meshes.FindLast(m => m.Name.Contains($"L{i}"));
            axle.Right_Mesh = meshes.FindLast(m => m.Name.Contains($"R{i}"));
            axle.leftWheel.ForcePointDistance = axle.rightWheel.ForcePointDistance = Wheel_ForceAppPointDistance;
            axle.WheelDistance = Vector3.Distance(
                axle.leftWheel.Transform.LocalPosition, axle.rightWheel.Transform.LocalPosition);
        }

        FirstLastDistance = Vector3.Distance(
            axleInfos[0].leftWheel.Transform.Position, axleInfos[^1].leftWheel.Transform.Position);
    }

    /// <param name="motor">In newton metres.</param>
    /// <param name="steering">Degrees to the right, for a wheel in the middle of the axle.</param>
    public void CarMove(float motor, float steering)
    {
        foreach (var axle in axleInfos)
        {
            if (axle.steering)
                (axle.leftWheel.SteerAngle, axle.rightWheel.SteerAngle) = SteerAngles(axle, steering);

            if (axle.motor)
                axle.leftWheel.MotorTorque = axle.rightWheel.MotorTorque = motor;

            ApplyLocalPositionToVisuals(axle.leftWheel);
            ApplyLocalPositionToVisuals(axle.rightWheel);
        }
    }

    /// <summary>The inner wheel turns further, so that both wheels drive around the same centre.</summary>
    (float Left, float Right) SteerAngles(AxleInfo axle, float steering)
    {
        if (steering == 0)
            return (0, 0);

        // Both lengths are multiples of the distance between the first and the last axle.
        var radius = MathF.Tan(Angles.Radians(90 - MathF.Abs(steering)));
        var halfWidth = axle.WheelDistance / (2 * FirstLastDistance);
        var outer = 90 - Angles.Degrees(MathF.Atan(radius + halfWidth));
        var inner = 90 - Angles.Degrees(MathF.Atan(radius - halfWidth));
        return steering > 0 ? (outer, inner) : (-inner, -outer);
    }

    public void BrakeCar(float brakeValue)
    {
        foreach (var axle in axleInfos)
            axle.leftWheel.BrakeTorque = axle.rightWheel.BrakeTorque = brakeValue;
    }

    /// <summary>
    /// Presses the car down. If it is tilted, the force acts vertically, because along the car's own axis it would
    /// accelerate the car.
    /// </summary>
    public void AddDowbForceBySpeed()
    {
        var up = Transform.Up.Y > Upright ? Transform.Up : Vector3.UnitY;
        if (m_rigidbody != null)
            m_rigidbody.AddForce(-up * DownForce * m_rigidbody.Velocity.Length());
    }

    public float gerCarRpm()
    {
        var sum = 0f;
        foreach (var axle in axleInfos)
            sum += axle.leftWheel.Rpm + axle.rightWheel.Rpm;

        return sum / (2 * axleInfos.Count);
    }

    /// <summary>Moves the visible wheels. The car calls this in every physics step.</summary>
    public virtual void WheelPosAndAni()
    {
        foreach (var axle in axleInfos)
        {
            ShowWheel(axle.leftWheel, axle.Left_Mesh, isRight: false);
            ShowWheel(axle.rightWheel, axle.Right_Mesh, isRight: true);
        }
    }

    /// <summary>
    /// Moves a visible wheel to its simulated position. The right one is also turned round, which nobody sees, because
    /// a wheel looks the same from both sides. While the car isn't simulated, the wheel stays at its place on the car.
    /// </summary>
    protected static void ShowWheel(WheelCollider wheel, SceneObject? mesh, bool isRight)
    {
        if (mesh == null)
            return;

        if (!wheel.Enabled)
        {
            mesh.Transform.Position = wheel.Transform.Position;
            mesh.Transform.Rotation = wheel.Transform.Rotation;
            return;
        }

        (mesh.Transform.Position, mesh.Transform.Rotation) = wheel.Pose;
        if (isRight)
            mesh.Transform.RotateLocal(Vector3.UnitZ, 180);
    }

    /// <summary>
    /// Moves the first child of a wheel to its simulated position. No template has such a child: the visible wheels
    /// are those of <see cref="WheelPosAndAni"/>.
    /// </summary>
    public static void ApplyLocalPositionToVisuals(WheelCollider collider)
    {
        if (collider.Transform.Children is [var visual, ..])
            (visual.Position, visual.Rotation) = collider.Pose;
    }

    /// <summary>Drives with the keys only, without a match.</summary>
    [Unused]
    public void TestMove()
    {
        static int Axis(KeyEvent negative, KeyEvent positive) =>
            (InputManager.GetKey(positive) ? 1 : 0) - (InputManager.GetKey(negative) ? 1 : 0);

        if (Input.IsHeld(Key.Space))
            BrakeCar(TestBrake);
        else if (Input.WasReleased(Key.Space))
            BrakeCar(0);

        var motor = maxMotorTorque * Axis(KeyEvent.Back, KeyEvent.Forward);
        var steering = maxSteeringAngle * Axis(KeyEvent.Left, KeyEvent.Right);
        CarMove(motor, steering);
    }

    /// <summary>
    /// Interpolates upwards. If <paramref name="start"/> is larger, returns <paramref name="next"/> at once.
    /// </summary>
    [Unused]
    public static float LerfFloat(float start, float next, float speed) =>
        start >= next ? next : MathF.Min(start + (next - start) * speed, next);

    [Unused]
    public static float AngleChekc(float a) => Angles.Wrap(a);
}
