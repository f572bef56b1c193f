using System.Numerics;

namespace Ironveil.Client;

// Remote players, who follow the reports from the server.
public partial class PlayerMove
{
    /// <summary>From this distance in metres a character is moved at once.</summary>
    const float TeleportDistance = 7.5f;

    /// <summary>Shorter distances in metres are ignored.</summary>
    const float MinDistance = 0.001f;

    /// <summary>
    /// From this distance in metres a character doesn't try to arrive by the next report. Instead it covers a fixed
    /// fraction of the distance per second, so it is faster the further it is behind.
    /// </summary>
    const float CatchUpDistance = 3;

    /// <summary>How late a report may be, in seconds, before the character stops.</summary>
    const float ReportDelay = 0.03f;

    /// <summary>
    /// The speed of turning: this factor times the duration of a frame is the fraction of the remaining turn that the
    /// frame covers.
    /// </summary>
    const float TurnSpeed = 100;

    /// <summary>The last position reported by the server.</summary>
    [NotStored] public Vector3 TargetPosition = NotInput;
    [NotStored] public Vector3 TargetAngle = NotInput;

    /// <summary>The game time of the last report.</summary>
    double lastReport;

    /// <summary>The expected time between two reports in seconds.</summary>
    float reportPause = Input_Send_Time;

    /// <summary>
    /// The yaw of the displayed body relative to the character, in degrees. The character turns almost at once, and
    /// the body follows smoothly.
    /// </summary>
    float turnLag;

    /// <summary>The displayed pitch of the aim in degrees.</summary>
    float displayedAim;

    /// <summary>
    /// The fraction of the remaining distance to cover in this frame. The character arrives shortly after the next
    /// report is due, so that it moves at a constant speed.
    /// </summary>
    float FollowFraction
    {
        get
        {
            var remainingTime = reportPause + ReportDelay - (float)(Clock.Now - lastReport);
            return Clock.Delta / (MathF.Max(0, remainingTime) + Clock.Delta);
        }
    }

    /// <summary>Called when a report about another player's movement has arrived.</summary>
    public void OtherTick(Vector3 pos, Vector3 rot, Vector3 dir)
    {
        var pause = (float)(Clock.Now - lastReport);
        var isUsualPause = pause is > Input_Send_Time and < 2 * Input_Send_Time;
        reportPause = isUsualPause ? pause : Input_Send_Time;
        lastReport = Clock.Now;
        TargetPosition = pos;
        TargetAngle = rot;
        m_InputDir = dir;
    }

    /// <summary>
    /// Called with a position that may be a moment old. It only counts for a player who stands still: the reports of
    /// one who moves are newer.
    /// </summary>
    public void CorrectPosition(Vector3 position)
    {
        const double maxReportAge = 1;
        if (m_owner is not { isRideCar: false } || Clock.Now - lastReport < maxReportAge)
            return;

        m_owner.SetPosition(position);
        if (TargetPosition != NotInput)
            TargetPosition = position;
    }

    void OtherMove()
    {
        displayedAim += (AimAngle - displayedAim) * FollowFraction;
        turnLag *= 1 - FollowFraction;
        FollowInput(Clock.Delta);
        IdleWalkeRun(m_currentDir);
        Footstep(m_currentDir.LengthSquared());
        m_footSoundTime = MOVETIME / GetWeight();
        if (TargetPosition == NotInput || TargetAngle == NotInput)
            return;

        Approach();
        Turn();
    }

    void Approach()
    {
        var toTarget = TargetPosition - Transform.Position;
        var distance = toTarget.Length();
        var catchUpFraction = MathF.Min(m_owner!.Status.Current.MoveSpeed * Clock.Delta, 1);
        Transform.Position = distance switch
        {
            < MinDistance or > TeleportDistance => TargetPosition,
            > CatchUpDistance => Transform.Position + toTarget * catchUpFraction,
            _ => Transform.Position + toTarget * FollowFraction,
        };
    }

    void Turn()
    {
        var fraction = MathF.Min(TurnSpeed * Clock.Delta, 1);
        var angles = Transform.Euler;
        var remainingTurn = new Vector3(
            Angles.Difference(angles.X, TargetAngle.X),
            Angles.Difference(angles.Y, TargetAngle.Y),
            Angles.Difference(angles.Z, TargetAngle.Z));
        // The character turns below. The body is turned back by the same angle, so at first it keeps its direction.
        turnLag -= remainingTurn.Y * fraction;
        Transform.Euler = fraction >= 1 ? TargetAngle : angles + remainingTurn * fraction;
    }
}
