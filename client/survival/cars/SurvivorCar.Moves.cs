using System.Numerics;

namespace Ironveil.Client;

// How the client that simulates a vehicle reports it, and how the others follow.
public partial class SurvivorCar
{
    public enum other_move_status
    {
        non = 0,
        go = 1,
        back = 2,
    }

    /// <summary>Seconds between two reports, and between two of a vehicle that stands.</summary>
    const float ReportPause = 0.05f, KeepAlivePause = 0.333f;

    /// <summary>A report has ten times the metres of a second; without a driver those of a step, and a minus.</summary>
    const float ReportedSpeed = 10;

    /// <summary>Metres behind its reports from which on it is put to its place at once.</summary>
    const float Farthest = 10;

    /// <summary>A drive key is held.</summary>
    [NotStored] public bool isPushMotorButton;

    /// <summary>Seconds for which it has been, and for which a unit of oil lasts.</summary>
    [NotStored] public float PushTime, OilTime = 0.25f;

    /// <summary>The last report.</summary>
    [NotStored] public Vector3 other_pos, other_engle;
    [NotStored] public float other_speed;
    [NotStored] public other_move_status other_MoveS;

    /// <summary>
    /// Share of the reported speed with which it follows. From 0.1 on it is faster than the vehicle itself, overtakes the
    /// reports and runs away from them.
    /// </summary>
    public float move_other_speed_fix = 1;

    /// <summary>Degrees that its wheels turn for each metre of following; up to 1 they don't.</summary>
    public float move_other_tire_rotation = 1;

    /// <summary>The next report takes a unit of oil.</summary>
    bool UseOil;
    float SendTime, FixedTime;

    /// <summary>At the end of the last step, and in the report before the last.</summary>
    Vector3? LastPosition, lastOther_transform;
    float useSpeed, LastUseSpeed, Lastd, LastSpeedFix;

    /// <summary>How fast the wheels of a vehicle that follows turn, and how far they have.</summary>
    float addangle, wheelAngle;

    public override void OnFixedUpdaate()
    {
        if (isUseRigidbody && IsOwn)
            AddDowbForceBySpeed();

        if (PushTime >= OilTime)
            (UseOil, PushTime) = (true, 0);

        Report();
        if (isPushMotorButton)
            PushTime += Clock.StepDelta;

        LastPosition = Transform.Position;
        WheelPosAndAni();
    }

    void Report()
    {
        const float shortestWay = 0.01f;
        var (isDue, isKeepAliveDue) = (IsOver(ref SendTime, ReportPause), IsOver(ref FixedTime, KeepAlivePause));
        var way = Vector3.Distance(LastPosition ?? Transform.Position, Transform.Position);
        if (IsOwn && isDue)
        {
            SendCarMove(GetVelocity().Length() * ReportedSpeed, UseOil);
            if (UseOil)
                MyInfo.UseOil();

            UseOil = false;
        }
        else if (IsCaptain && MyCharacter == null && (isDue && way >= shortestWay || isKeepAliveDue && MyInfo.isLive))
        {
            SendCarMove(-way * ReportedSpeed, false);
        }

        static bool IsOver(ref float time, float pause)
        {
            time = time + Clock.StepDelta < pause ? time + Clock.StepDelta : 0;
            return time == 0;
        }
    }

    public void SendCarMove(float speed, bool useOil)
    {
        var (place, angles) = (Transform.Position, Transform.Euler);
        InGameSend.Ingmae_Survival_Car_Move_Send(MyInfo.pos, place.X, place.Y, place.Z, angles.X, angles.Y, angles.Z, speed, useOil);
    }

    /// <summary>A report of the client that simulates it.</summary>
    public void otherMove(Vector3 place, Vector3 angles, float speed)
    {
        (other_pos, other_engle, other_speed) = (place, angles, speed);
        other_MoveS = (lastOther_transform is { } before ? AngleTo(place - before) : float.NaN) switch
        {
            > 90 => other_move_status.back,
            < 90 => other_move_status.go,
            _ => other_move_status.non,
        };
        lastOther_transform = place;
    }

    public void Set_other_Move(Transform T) => (other_pos, other_engle) = (T.Position, T.Euler);

    /// <summary>Degrees between its nose and a way; no number for none.</summary>
    public float AngleTo(Vector3 way) => KXO_Math.instance.GetAngleByTwoVector(Transform.Forward, way);

    void move_other_todo()
    {
        const float standing = 0.001f, slow = 5;
        useSpeed = useSpeed <= 0 ? other_speed : useSpeed;
        LastUseSpeed = LastUseSpeed <= 0 ? other_speed : LastUseSpeed;
        var way = other_pos - Transform.Position;
        var angle = AngleTo(way);
        addangle = other_speed < standing ? 0 : angle >= 90 ? -move_other_tire_rotation : move_other_tire_rotation;
        var speed = other_speed = MathF.Abs(other_speed);
        useSpeed = MathF.Abs((speed + LastUseSpeed) / 2 - 0.75f * MathF.Abs(useSpeed - speed));
        var pace = speed * move_other_speed_fix;
        Lastd = Lastd <= 0 ? pace : Lastd;

        var lead = 1f;
        if (useSpeed <= slow || speed < standing || way.Length() > Farthest)
            Transform.Position = other_pos;
        else
            lead = Approach(way, pace, isPast: other_MoveS == other_move_status.go && angle > 90 || other_MoveS == other_move_status.back && angle < 90);

        (Lastd, LastUseSpeed, useSpeed, LastSpeedFix) = (pace, useSpeed, speed, lead);
        Transform.Euler = other_engle;
        // What the own vehicle has bumped into would keep that speed for good.
        if (!isUseRigidbody)
            m_rigidbody.Sleep();
    }

    /// <summary>Makes for a point beyond the report, the faster the farther it is behind. Gives how many times the way that point lies ahead.</summary>
    /// <param name="isPast">It has overtaken the report, and rolls on instead of going back.</param>
    float Approach(Vector3 way, float pace, bool isPast)
    {
        var distance = way.Length();
        var hurry = MathF.Max(distance / (pace - distance) + 1, 1);
        var slowing = Lastd > pace ? LastUseSpeed / useSpeed / (pace / Lastd) * 0.5f + 1 : 1;
        var wanted = MathF.Max(1, distance >= 1 ? distance * slowing : distance > 0.1f ? slowing / distance : slowing);
        var lead = LastSpeedFix <= 0 ? wanted : float.Lerp(LastSpeedFix, wanted, 0.25f);
        var stretch = way * (isPast ? -MathF.Min(lead / 2, 1) : lead);
        var most = hurry * useSpeed * move_other_speed_fix * Clock.Delta;
        Transform.Position += stretch.Length() > most ? stretch * (most / stretch.Length()) : stretch;
        return lead;
    }

    /// <summary>Wheels that are not simulated turn by the reported speed.</summary>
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
