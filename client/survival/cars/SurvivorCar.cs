using System.Collections;
using System.Numerics;

namespace Ironveil.Client;

/// <summary>
/// A vehicle in survival. It is simulated by its driver's client, or by the captain's client if it has no driver. On
/// all other clients it follows the reports. The server decides who drives.
/// </summary>
public partial class SurvivorCar : SimpleCarController
{
    /// <summary>The speed at the end of the speedometer in metres per second.</summary>
    const float DialEnd = 45;

    /// <summary>If there is no ground beside the vehicle, the driver gets out this far above it, in metres.</summary>
    const float RoofHeight = 1.5f;

    [NotStored] public SurvivorCarInfo MyInfo = new();

    /// <summary>The driver.</summary>
    [NotStored] public Character? MyCharacter;

    /// <summary>The trigger in which players can get in.</summary>
    public Collider Trigger_Ride = null!;

    /// <summary>The triggers that run players over. They are only enabled while somebody drives.</summary>
    public List<Collider> Trigger_Kill = [];

    /// <summary>The colliders of the body.</summary>
    public Collider[] Collider = [];

    /// <summary>The intact vehicle.</summary>
    public SceneObject MainMesh = null!;

    /// <summary>The wreck.</summary>
    public SceneObject FireMeh = null!;

    /// <summary>Points to the position at which the driver gets out.</summary>
    public Transform Ride_position_check = null!;

    /// <summary>Whether the driver has room to get out.</summary>
    [NotStored] public bool isCanRideOff = true;

    /// <summary>The braking torque at each wheel in newton metres.</summary>
    public float break_power = 300;
    public SoundSource EngineSound = null!;

    /// <summary>The engine sound while the vehicle stands.</summary>
    public Sound idle = null!;

    /// <summary>The engine sound while it rolls.</summary>
    public Sound MoveIdle = null!;

    /// <summary>The engine sound while it accelerates.</summary>
    public Sound MoveUp = null!;

    /// <summary>
    /// Whether physics acts on the vehicle: on its driver's client, and always on the captain's, even while the
    /// vehicle follows the reports of another driver.
    /// </summary>
    [NotStored] public bool isUseRigidbody;

    /// <summary>Whether the local player drives the vehicle.</summary>
    public bool IsOwn => MyCharacter.OrNull() is { IsMine: true };

    /// <summary>The speed in metres per second. With a remote driver, it is the reported speed.</summary>
    public float Speed =>
        IsOwn || MyCharacter == null ? GetVelocity().Length() : MathF.Abs(other_speed) / ReportedSpeed;

    /// <summary>
    /// The position at which the driver gets out: beside the vehicle or, if there is no room, above it.
    /// </summary>
    public Vector3 ExitPosition => FindExit() ?? AboveRoof;

    public Vector3 AboveRoof => Transform.Position + Vector3.UnitY * RoofHeight;

    /// <summary>The speed on the scale of this vehicle's speedometer, which ends at its maximum speed.</summary>
    float DialSpeed => GetVelocity().Length() * MyInfo.maxSpeed / DialEnd;

    static bool IsCaptain => Ingame.Instance.OrNull() is { isCaptioneRoom: true };

    /// <summary>The vehicle with this id in messages.</summary>
    public static SurvivorCar? Find(int id) => PoolingManager.SurvivorCar.GetList().Find(c => c.MyInfo.pos == id);

    public static void CreateSurvivorCar(SurvivorCarInfo record, Transform spawn)
    {
        if (PoolingManager.SurvivorCar.Create(record.name, search: true) is not { } car)
            return;

        car.MyInfo = record;
        record.GetMyCar(car);
        car.IsCaptineRoomCheck(isON: false);
        car.Transform.Position = spawn.Position;
        car.Transform.Rotation = spawn.Rotation;
        car.SetTriggers(isDriven: false);
        car.isCanRideOff = true;
        car.MainMesh.SetActive(true);
        car.FireMeh.SetActive(false);
        car.Set_other_Move(spawn);
    }

    public override void OnAwake()
    {
        base.OnAwake();
        EngineSound.Enabled = false;
        OnSmoke.SetActive(false);
        OnFire.SetActive(false);
        OnDestory.SetActive(false);
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        if (IsOwn)
            Survivor_DriveUI.Current?.ShowDashBoard(DialSpeed, gerCarRpm(), MyInfo.maxSpeed);

        if (EngineSound.Enabled)
            UpdateEngineSound();

        // When the player gets out, the vehicle must stay here, and not return to an earlier report.
        if (IsOwn)
            Set_other_Move(Transform);
        else if (MyCharacter != null || !IsCaptain)
            move_other_todo();
    }

    /// <summary>Turns <see cref="isUseRigidbody"/> on or off. It stays on for the captain.</summary>
    public void IsCaptineRoomCheck(bool isON)
    {
        isUseRigidbody = isON || IsCaptain;
        foreach (var axle in axleInfos)
            axle.leftWheel.Enabled = axle.rightWheel.Enabled = isUseRigidbody;

        m_rigidbody.UseGravity = isUseRigidbody;
        SetAwake(isUseRigidbody);
    }

    /// <summary>A sleeping vehicle ignores the map, so it can be moved anywhere.</summary>
    void SetAwake(bool isAwake)
    {
        Ingame.Instance.OrNull()?.Physics_IgnoreCollision_Map(Collider, !isAwake);
        if (isAwake)
            m_rigidbody.Wake();
        else
            m_rigidbody.Sleep();
    }

    /// <summary>Called when somebody gets in or out.</summary>
    public void RideCarCheck(bool isRide)
    {
        SetTriggers(isRide);
        EngineSound.Enabled = isRide;
        IsCaptineRoomCheck(IsOwn);
        if (!isRide)
            return;

        // After the death of its last driver, it may still roll. Only the captain would know its speed.
        m_rigidbody.Velocity = default;
        BrakeUPCar();
        Play(idle);
        // While somebody drives, OnUpdate moves the vehicle to its last reported position. The captain simulated the
        // vehicle until now and kept no such position.
        if (IsCaptain)
            Set_other_Move(Transform);
    }

    /// <summary>A wreck has no active triggers.</summary>
    void SetTriggers(bool isDriven)
    {
        Trigger_Ride.Enabled = MyInfo.isLive && !isDriven;
        foreach (var trigger in Trigger_Kill)
            trigger.Enabled = MyInfo.isLive && isDriven;
    }

    /// <summary>Called when the driver gets out. The vehicle stops at once.</summary>
    /// <param name="position">The position at which the driver gets out.</param>
    public void Ride_off_Car(Vector3 position)
    {
        RemoveDriver(position);
        stopCar();
    }

    /// <summary>Called when the driver has died or left the match. The vehicle rolls on and brakes.</summary>
    public void LoseDriver()
    {
        // While a vehicle follows reports, its body has no velocity. If this client simulates it from now on, it continues
        // with the reported one.
        var velocity = IsOwn ? GetVelocity() : ReportedVelocity();
        RemoveDriver(ExitPosition);
        Car_Move(motor: 0, steering: 0);
        BrakerCar();
        if (isUseRigidbody && MyInfo.isLive)
            m_rigidbody.Velocity = velocity;
    }

    void RemoveDriver(Vector3 position)
    {
        // How long a unit of fuel lasts from the second ride on, in seconds. In the first one, OilTime has its initial
        // value, which is much lower.
        const float nextOilTime = 2;
        var driver = MyCharacter.OrNull();
        MyCharacter = null;
        RideCarCheck(isRide: false);
        driver?.Ride_off_car(position);
        isPushMotorButton = false;
        PushTime = 0;
        OilTime = nextOilTime;
        UseOil = false;
    }

    /// <summary>Stops the vehicle at once. It can move again in the next frame.</summary>
    public void stopCar()
    {
        Car_Move(motor: 0, steering: 0);
        SetAwake(isAwake: false);
        StartRoutine(WakeAgain());

        IEnumerator WakeAgain()
        {
            yield return null;
            if (isUseRigidbody)
                SetAwake(isAwake: true);
        }
    }

    /// <summary>The ground beside the door; null if nobody can stand there.</summary>
    public Vector3? FindExit() => Character.GroundAhead(Ride_position_check);

    /// <summary>Both values are from -1 to 1.</summary>
    public void Car_Move(float motor, float steering)
    {
        var canDrive = MyInfo.isLive && MyInfo.isHaveOil();
        var torque = canDrive ? maxMotorTorque * motor : 0;
        var angle = MyInfo.isLive ? maxSteeringAngle * steering : 0;
        CarMove(torque, angle);
    }

    /// <summary>Brakes.</summary>
    public void BrakerCar() => BrakeCar(break_power);

    /// <summary>Releases the brake.</summary>
    public void BrakeUPCar() => BrakeCar(0);

    /// <summary>Shows or hides the button for getting in.</summary>
    public void OpenRideButton(bool isOpen)
    {
        if (isOpen)
            InGameUI.instance?.Ready_Car_Ride(this);
        else
            InGameUI.instance?.OFf_Car_RideButton();
    }

    public Vector3 GetVelocity() => m_rigidbody.Velocity;

    /// <summary>
    /// The speed on a scale that ends at 120 for every vehicle. The limits for driving, getting out and hitting
    /// players use it. The dashboard shows <see cref="DialSpeed"/> instead.
    /// </summary>
    public float getShowSpeed()
    {
        const float scaleEnd = 120;
        return GetVelocity().Length() * (scaleEnd / DialEnd);
    }

    /// <summary>Called when the driver presses or releases a driving key.</summary>
    public void ChangeEngineSound(bool isDownKey)
    {
        if (EngineSound.Enabled && GetVelocity() != Vector3.Zero)
            Play(isDownKey ? MoveUp : MoveIdle);
    }

    /// <summary>
    /// The keys of remote drivers are unknown, so their vehicles sound as if accelerating whenever they move.
    /// </summary>
    void UpdateEngineSound()
    {
        const float minSpeed = 0.01f;
        if (Speed <= minSpeed)
            Play(idle);
        else if (!IsOwn)
            Play(MoveUp);
    }

    void Play(Sound clip)
    {
        EngineSound.Clip = clip;
        if (!EngineSound.IsPlaying)
            EngineSound.Play();
    }
}
