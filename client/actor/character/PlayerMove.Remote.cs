using System.Numerics;

namespace Ironveil.Client;

// Remote players, who follow the reports from the server.
public partial class PlayerMove
{
    /// <summary>From this distance in metres a character is moved at once.</summary>
    const float TeleportDistance = 7.5f;

    /// <summary>Shorter distances in metres are ignored.</summary>
    const float MinDistance = 0.001f;

    /// <summary>From this distance in metres a character catches up faster.</summary>
    const float CatchUpDistance = 3;

    /// <summary>How late a report may be, in seconds, before the character stops.</summary>
    const float ReportDelay = 0.03f;

    /// <summary>The speed of turning: the hundredths of the remaining turn covered per second.</summary>
    const float TurnSpeed = 100;

    /// <summary>The last position reported by the server.</summary>
    [NotStored] public Vector3 TargetPosition = NotInput;
    [NotStored] public Vector3 TargetAngle = NotInput;

    /// <summary>The game time of the last report, and the expected seconds until the next one.</summary>
    double lastReport;
    float reportPause = Input_Send_Time;

    /// <summary>The remaining turn of the displayed body in degrees, and how far it leans.</summary>
    float turnLag;
    float displayedAim;

    /// <summary>
    /// The part of the remaining way to cover in this frame. All of it is covered shortly after the next report is due,
    /// so that the character moves at an even pace.
    /// </summary>
    float Share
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
        reportPause = (float)(Clock.Now - lastReport) is > Input_Send_Time and < 2 * Input_Send_Time and var pause
            ? pause
            : Input_Send_Time;
        lastReport = Clock.Now;
        TargetPosition = pos;
        TargetAngle = rot;
        m_InputDir = dir;
    }

    void OtherMove()
    {
        displayedAim += (AimAngle - displayedAim) * Share;
        turnLag *= 1 - Share;
        FollowInput();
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
        var fastShare = MathF.Min(m_owner!.Status.Current.MoveSpeed * Clock.Delta, 1);
        Transform.Position = distance switch
        {
            < MinDistance or > TeleportDistance => TargetPosition,
            > CatchUpDistance => Transform.Position + toTarget * fastShare,
            _ => Transform.Position + toTarget * Share,
        };
    }

    void Turn()
    {
        var share = MathF.Min(TurnSpeed * Clock.Delta, 1);
        var angles = Transform.Euler;
        turnLag -= Angles.Difference(angles.Y, TargetAngle.Y) * share;
        Transform.Euler = share >= 1 ? TargetAngle : angles + new Vector3(
            Angles.Difference(angles.X, TargetAngle.X),
            Angles.Difference(angles.Y, TargetAngle.Y),
            Angles.Difference(angles.Z, TargetAngle.Z)) * share;
    }
}
