using System.Numerics;

namespace Ironveil.Client;

// How the client that simulates a vehicle reports its movement, and how the others follow.
public partial class SurvivorCar
{
    /// <summary>The direction in which a remote driver moves the vehicle.</summary>
    public enum other_move_status
    {
        non = 0,
        go = 1,
        back = 2,
    }

    /// <summary>Seconds between two reports.</summary>
    const float ReportInterval = 0.05f;

    /// <summary>Seconds between two reports of a vehicle that isn't moving.</summary>
    const float KeepAliveInterval = 0.333f;

    /// <summary>
    /// The factor for speeds in reports. With a driver they contain the speed in metres per second times this factor.
    /// Without a driver they contain the distance per physics step times this factor, as a negative number.
    /// </summary>
    const float ReportedSpeed = 10;

    /// <summary>
    /// If a vehicle is this far from its last reported position, in metres, it is moved there at once.
    /// </summary>
    const float TeleportDistance = 10;

    /// <summary>After this many seconds without a report, a vehicle waits at its last reported position.</summary>
    const double MaxSilence = 0.5;

    /// <summary>Whether a driving key is held that uses fuel.</summary>
    [NotStored] public bool isPushMotorButton;

    /// <summary>How long the key has been held since the last unit of fuel was used, in seconds.</summary>
    [NotStored] public float PushTime;

    /// <summary>
    /// How long one unit of fuel lasts, in seconds. <see cref="RemoveDriver"/> sets a higher value after the first
    /// ride.
    /// </summary>
    [NotStored] public float OilTime = 0.25f;

    /// <summary>The position in the last report.</summary>
    [NotStored] public Vector3 other_pos;

    /// <summary>The angles in the last report.</summary>
    [NotStored] public Vector3 other_engle;

    /// <summary>The speed in the last report. See <see cref="ReportedSpeed"/>.</summary>
    [NotStored] public float other_speed;

    /// <summary>The direction of the movement between the last two reports.</summary>
    [NotStored] public other_move_status other_MoveS;

    /// <summary>
    /// The factor of the reported speed with which the vehicle follows. From 0.1 on it would be faster than the real
    /// vehicle and overtake the reports, so each template sets a lower value.
    /// </summary>
    public float move_other_speed_fix = 1;

    /// <summary>How far the wheels turn per metre of following, in degrees. With 1 or less, they don't turn.</summary>
    public float move_other_tire_rotation = 1;

    /// <summary>Whether the next report uses a unit of fuel.</summary>
    bool UseOil;

    /// <summary>Seconds since <see cref="ReportInterval"/> was last over.</summary>
    float SendTime;

    /// <summary>Seconds since <see cref="KeepAliveInterval"/> was last over.</summary>
    float FixedTime;

    /// <summary>The position at the end of the last step.</summary>
    Vector3? LastPosition;

    /// <summary>The position in the second to last report.</summary>
    Vector3? lastOther_transform;

    /// <summary>
    /// The smoothed direction of the reported movement. It is shorter than 1 while it changes, and stays the same while
    /// the vehicle stands.
    /// </summary>
    Vector3 reportedDirection;

    /// <summary>The game time of the last report.</summary>
    double lastReport;

    /// <summary>The reported speed in the previous frame, without its sign.</summary>
    float useSpeed;

    /// <summary>The smoothed speed in the previous frame.</summary>
    float LastUseSpeed;

    /// <summary>The speed in the previous frame with which the vehicle followed its reports.</summary>
    float Lastd;

    /// <summary>The result of <see cref="Approach"/> in the previous frame.</summary>
    float LastSpeedFix;

    /// <summary>
    /// Like <see cref="move_other_tire_rotation"/>, but negative in reverse, and 0 while the vehicle stands.
    /// </summary>
    float addangle;

    /// <summary>The angle of the wheels of a following vehicle, in degrees.</summary>
    float wheelAngle;

    public override void OnFixedUpdaate()
    {
        if (isUseRigidbody && IsOwn)
            AddDowbForceBySpeed();

        if (PushTime >= OilTime)
        {
            UseOil = true;
            PushTime = 0;
        }

        Report();
        if (isPushMotorButton)
            PushTime += Clock.StepDelta;

        LastPosition = Transform.Position;
        WheelPosAndAni();
    }

    /// <summary>
    /// Reports the movement if a report is due. The driver's client does this, and for an empty vehicle the one client
    /// that simulates all of them, see <see cref="IsCaptain"/>.
    /// </summary>
    void Report()
    {
        const float minDistance = 0.01f;
        var isDue = IsOver(ref SendTime, ReportInterval);
        var isKeepAliveDue = IsOver(ref FixedTime, KeepAliveInterval);
        var distance = Vector3.Distance(LastPosition ?? Transform.Position, Transform.Position);
        if (IsOwn && isDue)
        {
            SendCarMove(GetVelocity().Length() * ReportedSpeed, UseOil);
            if (UseOil)
                MyInfo.UseOil();

            UseOil = false;
        }
        else if (IsCaptain && MyCharacter == null)
        {
            var hasMoved = isDue && distance >= minDistance;
            var mustKeepAlive = isKeepAliveDue && MyInfo.isLive;
            if (hasMoved || mustKeepAlive)
                SendCarMove(-distance * ReportedSpeed, useOil: false);
        }

        static bool IsOver(ref float time, float interval)
        {
            time += Clock.StepDelta;
            if (time < interval)
                return false;

            time = 0;
            return true;
        }
    }

    public void SendCarMove(float speed, bool useOil)
    {
        var position = Transform.Position;
        var angles = Transform.Euler;
        InGameSend.Ingmae_Survival_Car_Move_Send(
            MyInfo.pos, position.X, position.Y, position.Z, angles.X, angles.Y, angles.Z, speed, useOil);
    }

    /// <summary>Called for a report from the client that simulates the vehicle.</summary>
    public void otherMove(Vector3 position, Vector3 angles, float speed)
    {
        other_pos = position;
        other_engle = angles;
        other_speed = speed;
        lastReport = Clock.Now;
        var move = position - (lastOther_transform ?? position);
        // A report may be late. Smoothing keeps it from turning the direction round.
        const float weight = 0.4f;
        if (move.LengthSquared() > 0)
            reportedDirection = Vector3.Lerp(reportedDirection, Vector3.Normalize(move), weight);

        other_MoveS = AngleTo(move) switch
        {
            > 90 => other_move_status.back,
            < 90 => other_move_status.go,
            _ => other_move_status.non,
        };
        lastOther_transform = position;
    }

    /// <summary>
    /// The velocity in the last reports. Zero if they have stopped because the driver has lost the connection: the
    /// vehicle already stands then.
    /// </summary>
    Vector3 ReportedVelocity()
    {
        var isMoving = reportedDirection != default && Clock.Now - lastReport < MaxSilence;
        // An impossible speed in a report would break the physics.
        return isMoving ? Vector3.Normalize(reportedDirection) * MathF.Min(Speed, DialEnd) : default;
    }

    /// <summary>Sets the target of a following vehicle without a report.</summary>
    public void Set_other_Move(Transform T)
    {
        other_pos = T.Position;
        other_engle = T.Euler;
    }

    /// <summary>The angle between the vehicle's front and a direction; NaN for a direction without length.</summary>
    public float AngleTo(Vector3 direction) => KXO_Math.instance.GetAngleByTwoVector(Transform.Forward, direction);

    /// <summary>
    /// Moves a following vehicle towards its last reported position. Called in every frame. The formulas here and in
    /// the next methods only make the movement look smooth. They are not physics.
    /// </summary>
    void move_other_todo()
    {
        // Speeds contain the factor ReportedSpeed here, so slowSpeed is 0.5 metres per second.
        const float minSpeed = 0.001f, slowSpeed = 5;
        // There are no previous speeds yet if the vehicle has just started to follow, or stood.
        if (useSpeed <= 0)
            useSpeed = other_speed;

        if (LastUseSpeed <= 0)
            LastUseSpeed = other_speed;

        var direction = other_pos - Transform.Position;
        var angle = AngleTo(direction);
        // Without a driver, the reported speed is negative. In the first frame after a report, the vehicle then moves
        // there at once, and the wheels pause.
        var isEmpty = other_speed < 0;
        if (other_speed < minSpeed)
            addangle = 0;
        else
            addangle = angle >= 90 ? -move_other_tire_rotation : move_other_tire_rotation;

        other_speed = MathF.Abs(other_speed);
        // The average of the reported speed and the previous smoothed speed, reduced while the reported speed changes.
        const float weightOfChange = 0.75f;
        var average = (other_speed + LastUseSpeed) / 2;
        var change = MathF.Abs(useSpeed - other_speed);
        var smoothedSpeed = MathF.Abs(average - weightOfChange * change);
        var followSpeed = other_speed * move_other_speed_fix;
        if (Lastd <= 0)
            Lastd = followSpeed;

        var isSlow = smoothedSpeed <= slowSpeed || other_speed < minSpeed;
        var isSilent = Clock.Now - lastReport > MaxSilence;
        if (isEmpty || isSlow || isSilent || direction.Length() > TeleportDistance)
        {
            Transform.Position = other_pos;
            LastSpeedFix = 1;
            // It stands there until the next report. Otherwise it would roll on again.
            if (isSilent)
                other_speed = 0;
        }
        else
        {
            var isPast = other_MoveS switch
            {
                other_move_status.go => angle > 90,
                other_move_status.back => angle < 90,
                _ => false,
            };
            LastSpeedFix = Approach(direction, followSpeed, smoothedSpeed, isPast);
        }

        Lastd = followSpeed;
        LastUseSpeed = smoothedSpeed;
        useSpeed = other_speed;
        Transform.Euler = other_engle;
        // Without this, a vehicle that was hit by the local player's vehicle would keep moving.
        if (!isUseRigidbody)
            m_rigidbody.Sleep();
    }

    /// <summary>
    /// Moves the vehicle towards the reported position for one frame. It aims further than that, so that it doesn't
    /// stop before the next report. Returns how many times further it aims.
    /// </summary>
    /// <param name="direction">From the vehicle to the reported position.</param>
    /// <param name="isPast">
    /// Whether the vehicle has already passed the reported position. It then rolls on instead of going back.
    /// </param>
    float Approach(Vector3 direction, float followSpeed, float smoothedSpeed, bool isPast)
    {
        const float smoothing = 0.25f;
        var distance = direction.Length();
        var targetLead = MathF.Max(1, LeadAt(distance, BrakingFactor(followSpeed, smoothedSpeed)));
        var lead = LastSpeedFix <= 0 ? targetLead : float.Lerp(LastSpeedFix, targetLead, smoothing);
        // A vehicle that rolls on keeps the reported direction. If it simply moved away from the reported position, it
        // would rise into the air whenever it is a little higher than that.
        var step = isPast ? reportedDirection * (distance * MathF.Min(lead / 2, 1)) : direction * lead;

        // Further away from the reported position, only this limit decides how far the vehicle moves, and not the lead.
        // The further behind the vehicle is, the faster it may go. This only helps over short distances: if it is more
        // metres behind than followSpeed, the factor is 1 again.
        var catchUpFactor = MathF.Max(distance / (followSpeed - distance) + 1, 1);
        var usualStep = smoothedSpeed * move_other_speed_fix * Clock.Delta;
        // If it is almost that many metres behind, the factor is huge. It must not fly past the reported position then.
        var maxStep = MathF.Min(catchUpFactor * usualStep, distance + usualStep);
        if (step.Length() > maxStep)
            step *= maxStep / step.Length();

        Transform.Position += step;
        return lead;
    }

    /// <summary>1 at a constant or rising speed, and more than that while the driver brakes.</summary>
    float BrakingFactor(float followSpeed, float smoothedSpeed)
    {
        if (Lastd <= followSpeed)
            return 1;

        var speedRatio = followSpeed / Lastd;
        return LastUseSpeed / smoothedSpeed / speedRatio * 0.5f + 1;
    }

    /// <summary>
    /// How many times further than the reported position the vehicle should aim. From 0.1 to 1 metre, it always aims
    /// one metre ahead, or further while the driver brakes.
    /// </summary>
    static float LeadAt(float distance, float brakingFactor) => distance switch
    {
        >= 1 => distance * brakingFactor,
        > 0.1f => brakingFactor / distance,
        _ => brakingFactor,
    };

    /// <summary>Wheels that are not simulated turn with the reported speed.</summary>
    public override void WheelPosAndAni()
    {
        base.WheelPosAndAni();
        if (isUseRigidbody || MathF.Abs(addangle) <= 1)
            return;

        wheelAngle = Angles.Wrap(wheelAngle + addangle * useSpeed * move_other_speed_fix * Clock.StepDelta);
        foreach (var axle in axleInfos)
        {
            axle.Left_Mesh?.Transform.LocalEuler = new Vector3(wheelAngle, 0, 0);
            axle.Right_Mesh?.Transform.LocalEuler = new Vector3(wheelAngle, 0, 180);
        }
    }
}
