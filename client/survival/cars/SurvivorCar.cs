using System.Collections;
using System.Numerics;

namespace Ironveil.Client;

/// <summary>
/// A vehicle of the survival mode. Its driver's client simulates it, or the captain's while it has none; on all others it
/// follows what that one reports. Who drives is for the server to say.
/// </summary>
public partial class SurvivorCar : SimpleCarController
{
    /// <summary>Metres a second at which the dial ends.</summary>
    const float DialEnd = 45;

    /// <summary>Metres above it at which a driver gets out who finds no ground beside it.</summary>
    const float Roof = 1.5f;

    [NotStored] public SurvivorCarInfo MyInfo = new();

    /// <summary>Who drives.</summary>
    [NotStored] public Character? MyCharacter;

    /// <summary>Offers the ride.</summary>
    public Collider Trigger_Ride = null!;

    /// <summary>Run people over.</summary>
    public List<Collider> Trigger_Kill = [];

    /// <summary>Of the body.</summary>
    public Collider[] Collider = [];
    public SceneObject MainMesh = null!;

    /// <summary>The wreck.</summary>
    public SceneObject FireMeh = null!;

    /// <summary>Looks at the spot where the driver gets out.</summary>
    public Transform Ride_position_check = null!;

    /// <summary>Nothing stands there.</summary>
    [NotStored] public bool isCanRideOff = true;

    /// <summary>Newton metres at each wheel.</summary>
    public float break_power = 300;
    public SoundSource EngineSound = null!;

    /// <summary>It stands, it rolls, it pulls.</summary>
    public Sound idle = null!, MoveIdle = null!, MoveUp = null!;

    /// <summary>This client simulates it.</summary>
    [NotStored] public bool isUseRigidbody;

    /// <summary>The own player drives it.</summary>
    public bool IsOwn => MyCharacter.OrNull() is { IsMine: true };

    /// <summary>Metres a second; of another driver's, as he has reported them.</summary>
    public float Speed => IsOwn || MyCharacter == null ? GetVelocity().Length() : MathF.Abs(other_speed) / ReportedSpeed;

    /// <summary>Where a driver who does not choose comes to stand.</summary>
    public Vector3 WayOut => FindExit() ?? AboveRoof;

    public Vector3 AboveRoof => Transform.Position + Vector3.UnitY * Roof;

    /// <summary>What the dial shows.</summary>
    float DialSpeed => GetVelocity().Length() * MyInfo.maxSpeed / DialEnd;

    static bool IsCaptain => Ingame.Instance.OrNull() is { isCaptioneRoom: true };

    public static SurvivorCar? Find(int id) => PoolingManager.SurvivorCar.GetList().Find(c => c.MyInfo.pos == id);

    public static void CreateSurvivorCar(SurvivorCarInfo record, Transform spawn)
    {
        if (PoolingManager.SurvivorCar.Create(record.name, search: true) is not { } car)
            return;

        car.MyInfo = record;
        record.GetMyCar(car);
        car.IsCaptineRoomCheck(false);
        (car.Transform.Position, car.Transform.Rotation) = (spawn.Position, spawn.Rotation);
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
        foreach (var effect in (ReadOnlySpan<SceneObject>)[OnSmoke, OnFire, OnDestory])
            effect.SetActive(false);
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        if (IsOwn)
            Survivor_DriveUI.Current?.ShowDashBoard(DialSpeed, gerCarRpm(), MyInfo.maxSpeed);

        if (EngineSound.Enabled)
            Hum();

        if (IsOwn)
            Set_other_Move(Transform);
        else if (MyCharacter != null || !IsCaptain)
            move_other_todo();
    }

    /// <summary>Simulates it, or stops doing so. The captain never stops.</summary>
    public void IsCaptineRoomCheck(bool isON)
    {
        isUseRigidbody = isON || IsCaptain;
        foreach (var axle in axleInfos)
            axle.leftWheel.Enabled = axle.rightWheel.Enabled = isUseRigidbody;

        m_rigidbody.UseGravity = isUseRigidbody;
        SetAwake(isUseRigidbody);
    }

    /// <summary>What sleeps does not notice the map either, and can be put anywhere.</summary>
    void SetAwake(bool isAwake)
    {
        Ingame.Instance.OrNull()?.Physics_IgnoreCollision_Map(Collider, !isAwake);
        if (isAwake)
            m_rigidbody.Wake();
        else
            m_rigidbody.Sleep();
    }

    /// <summary>A ride begins or ends.</summary>
    public void RideCarCheck(bool isRide)
    {
        SetTriggers(isRide);
        EngineSound.Enabled = isRide;
        IsCaptineRoomCheck(IsOwn);
        if (!isRide)
            return;

        BrakeUPCar();
        Play(idle);
        // The captain has not followed it so far, and must not pull it back to an old place.
        if (IsCaptain)
            Set_other_Move(Transform);
    }

    /// <summary>A wreck has none.</summary>
    void SetTriggers(bool isDriven)
    {
        Trigger_Ride.Enabled = MyInfo.isLive && !isDriven;
        foreach (var trigger in Trigger_Kill)
            trigger.Enabled = MyInfo.isLive && isDriven;
    }

    /// <summary>The driver leaves it, alive or not.</summary>
    /// <param name="place">Where he comes to stand.</param>
    public void Ride_off_Car(Vector3 place)
    {
        const float laterOilTime = 2;
        var driver = MyCharacter.OrNull();
        MyCharacter = null;
        RideCarCheck(false);
        driver?.Ride_off_car(place);
        (isPushMotorButton, PushTime, OilTime, UseOil) = (false, 0, laterOilTime, false);
        stopCar();
    }

    /// <summary>Stops it dead; in the next frame it is free again.</summary>
    public void stopCar()
    {
        Car_Move(0, 0);
        SetAwake(false);
        StartRoutine(LetGo());

        IEnumerator LetGo()
        {
            yield return null;
            if (isUseRigidbody)
                SetAwake(true);
        }
    }

    /// <summary>Ground beside the door; null when there is none that somebody could stand on.</summary>
    public Vector3? FindExit() => Character.GroundAhead(Ride_position_check);

    /// <summary>Both from -1 to 1.</summary>
    public void Car_Move(float motor, float steering) =>
        CarMove(MyInfo.isLive && MyInfo.isHaveOil() ? maxMotorTorque * motor : 0, MyInfo.isLive ? maxSteeringAngle * steering : 0);

    public void BrakerCar() => BrakeCar(break_power);

    public void BrakeUPCar() => BrakeCar(0);

    public void OpenRideButton(bool isOpen)
    {
        if (isOpen)
            InGameUI.instance?.Ready_Car_Ride(this);
        else
            InGameUI.instance?.OFf_Car_RideButton();
    }

    public Vector3 GetVelocity() => m_rigidbody.Velocity;

    /// <summary>The speed that the limits of driving are given in: 120 where the dial ends.</summary>
    public float getShowSpeed() => GetVelocity().Length() * (120 / DialEnd);

    public void ChangeEngineSound(bool isDownKey)
    {
        if (EngineSound.Enabled && GetVelocity() != Vector3.Zero)
            Play(isDownKey ? MoveUp : MoveIdle);
    }

    /// <summary>Nobody hears which keys another driver holds: his vehicle pulls while it moves.</summary>
    void Hum()
    {
        const float standing = 0.01f;
        if (Speed <= standing)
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
