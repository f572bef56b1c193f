using System.Globalization;
using System.Numerics;

namespace Ironveil.Client;

/// <summary>The dashboard. While it is visible, it controls the vehicle with the keys.</summary>
public class Survivor_DriveUI : Component
{
    /// <summary>The driver can only get out below this speed.</summary>
    const float ExitSpeed = 5;

    const int NoRoomText = 7666, TooFastText = 7667, NoFuelText = 7668;

    public Image SpeedLeedle = null!;
    public Text SeeedText = null!;
    public Image CarHp = null!;
    public Image CarOil = null!;

    /// <summary>The touch controls for pedals and steering.</summary>
    public SceneObject TouchControls = null!;

    /// <summary>The angle of the needle at each eighth of the speedometer, in degrees.</summary>
    public List<float> needlesAngle = [];

    readonly RepeatedRequest exitRequest = new();

    /// <summary>The input in this frame, from -1 to 1.</summary>
    [NotStored] public float motor, steering;

    /// <summary>The position at which the local player gets out; null before they have asked to.</summary>
    [NotStored] public Vector3? RideOffPosition;

    /// <summary>The displayed speed; 0 while not driving.</summary>
    [NotStored] public float showSpeed;

    float lastRpm;

    /// <summary>The remaining power of a damaged vehicle, as a fraction.</summary>
    float motor_speed = 1;

    /// <summary>
    /// How long a driving key has been held, up to one second. After that the engine has its full power.
    /// </summary>
    float InputTime;

    bool wasEmpty;

    /// <summary>The dashboard of the running match.</summary>
    public static Survivor_DriveUI? Current => MIniSurvivorScoreUI.Current?.DriveUI;

    static SurvivorCar? Car => MIniSurvivorScoreUI.Current?.car_to_board.OrNull() is { IsOwn: true } car ? car : null;

    protected override void WhenCreated() => TouchControls.SetActive(Util.IsMobile);

    protected override void WhenDisabled()
    {
        showSpeed = 0;
        InputTime = 0;
        RideOffPosition = null;
    }

    protected override void EveryFrame()
    {
        if (Car is not { } car)
            return;

        // The match is over, so the car rolls to a stop behind the result screen.
        if (InputBlock.All)
        {
            car.Car_Move(motor: 0, steering: 0);
            car.BrakerCar();
            return;
        }

        if (InputManager.GetKeyDown(KeyEvent.PickUp) && !RideOffCar())
        {
            var isTooFast = car.getShowSpeed() >= ExitSpeed;
            MIniSurvivorScoreUI.Current?.ShowMessage(isTooFast ? TooFastText : NoRoomText);
        }

        DriveTodo(car);
        if (IsDown(KeyEvent.Jump))
            car.BrakerCar();
        else
            car.BrakeUPCar();
    }

    static bool IsDown(KeyEvent key) => InputManager.GetKeyDown(key) || InputManager.GetKey(key);

    /// <summary>Whether the vehicle rolls backwards.</summary>
    public static bool isBack() => Car is { } car && car.AngleTo(car.GetVelocity()) > 90;

    /// <summary>Drives with the keys. If opposite keys are held, back and left take precedence.</summary>
    void DriveTodo(SurvivorCar car)
    {
        // A damaged vehicle accelerates less.
        motor_speed = car.MyInfo.PercentOfHp() switch
        {
            >= 70 => 1,
            >= 30 => 0.5f,
            _ => 0.3f,
        };
        // This is not the speed on the dashboard, whose scale depends on the vehicle.
        var speed = car.getShowSpeed();
        var maxSpeed = car.MyInfo.maxSpeed;
        motor = 0;
        if (IsDown(KeyEvent.Forward))
        {
            var isAtLimit = !isBack() && speed >= maxSpeed;
            // With this key a wreck uses no fuel, and with the back key it does. That has no effect, because a wreck
            // can't move.
            Accelerate(isAtLimit ? 0 : motor_speed, usesOil: car.MyInfo.isLive);
        }

        if (IsDown(KeyEvent.Back))
        {
            // Backwards, a vehicle is only half as fast.
            var isAtLimit = isBack() && speed >= maxSpeed / 2f;
            Accelerate(isAtLimit ? 0 : -motor_speed, usesOil: true);
        }

        if (InputManager.GetKeyUp(KeyEvent.Forward) || InputManager.GetKeyUp(KeyEvent.Back))
        {
            car.ChangeEngineSound(isDownKey: false);
            car.isPushMotorButton = false;
            InputTime = 0;
        }

        steering = 0;
        if (IsDown(KeyEvent.Left))
            steering = -1;
        else if (IsDown(KeyEvent.Right))
            steering = 1;

        car.Car_Move(motor, steering);
        WarnOfEmptyTank(!car.MyInfo.isHaveOil());

        void Accelerate(float power, bool usesOil)
        {
            car.ChangeEngineSound(isDownKey: true);
            car.isPushMotorButton = usesOil;
            InputTime = MathF.Min(InputTime + Clock.Delta, 1);
            motor = power * InputTime;
        }
    }

    /// <summary>Shows a message when the tank gets empty, and again whenever the driver tries to drive.</summary>
    void WarnOfEmptyTank(bool isEmpty)
    {
        var pressesPedal = InputManager.GetKeyDown(KeyEvent.Forward) || InputManager.GetKeyDown(KeyEvent.Back);
        if (isEmpty && (pressesPedal || !wasEmpty))
            MIniSurvivorScoreUI.Current?.ShowMessage(NoFuelText);

        wasEmpty = isEmpty;
    }

    /// <summary>Requests to get out, if the vehicle is slow and there is space beside it.</summary>
    public bool RideOffCar()
    {
        if (Car is not { isCanRideOff: true } car || car.getShowSpeed() >= ExitSpeed)
            return false;

        if (car.FindExit() is not { } position)
            return false;

        RideOffAt(position, car);
        return true;
    }

    /// <summary>Requests to get out, and repeats it until this panel is hidden because the player is out.</summary>
    public void RideOffAt(Vector3 position, SurvivorCar car)
    {
        const int attempts = 4;
        RideOffPosition = position;
        var driver = car.MyCharacter!.Id;
        exitRequest.Send(
            this, attempts, () => InGameSend.Ingame_Survival_Cat_Ride_off_Send(driver, car.MyInfo.pos));
    }

    /// <summary>Shows the speed. The needle trembles by up to one degree while the speed changes.</summary>
    public void ShowDashBoard(float currentSpeed, float rpm, float maxSpeed)
    {
        showSpeed = currentSpeed;
        SeeedText.Value = ((int)currentSpeed).ToString(CultureInfo.InvariantCulture);
        // The needle moves evenly within each eighth of the dial.
        var eighths = maxSpeed > 0 ? currentSpeed / (maxSpeed / 8) : 0;
        var mark = Math.Min((int)eighths, 7);
        var angle = float.Lerp(needlesAngle[mark], needlesAngle[mark + 1], eighths - mark);
        var tremble = rpm > 0 ? Math.Clamp((rpm - lastRpm) / rpm, -1, 1) : 0;
        SpeedLeedle.Transform.LocalEuler = new Vector3(0, 0, angle + tremble);
        lastRpm = rpm;
    }

    public void ChangeHpBar(float current, float max) => CarHp.FillAmount = max > 0 ? current / max : 0;

    public void ChangeOilBar(float current, float max) => CarOil.FillAmount = max > 0 ? current / max : 0;
}
