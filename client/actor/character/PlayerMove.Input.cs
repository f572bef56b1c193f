using System.Numerics;

namespace Ironveil.Client;

// The movement input of the local player, and the reports to the server.
public partial class PlayerMove
{
    /// <summary>For this many seconds after landing, reports continue.</summary>
    const float LandingTime = 0.5f;

    /// <summary>The pitch of the view at the last check for movement.</summary>
    float LastCameraAngle;

    /// <summary>The rotation of the body at the last check for movement.</summary>
    Vector3 LastAngle;

    /// <summary>The position in the last report.</summary>
    Vector3 reportedPosition;

    /// <summary>Whether the next frame at rest is the first one since the last movement.</summary>
    bool isFirstZero = true;

    /// <summary>The number of reports sent at rest, beginning with the frame after the body has stopped.</summary>
    int restReports;

    /// <summary>The game time of the last report on the ground.</summary>
    double LastSendTime = -1;

    /// <summary>The game time of the last report in the air.</summary>
    double Last_airSendTiem = -1;

    /// <summary>The game time of the last report just after landing.</summary>
    double Last_downSendTiem = -1;

    /// <summary>The last game time at which the body was in the air.</summary>
    double airLastTime;

    /// <summary>Runs in every frame in which the player can act.</summary>
    public void InputUpdate()
    {
        if (m_owner == null)
            return;

        m_InputDir = ReadDirection();
        IsFront = m_InputDir.Z > 0;
        if (m_InputDir != default)
            m_InputDir = Vector3.Normalize(m_InputDir);

        SendMove();
    }

    public static Vector3 ReadDirection()
    {
        if (Util.IsMobile)
        {
            var stick = Character.MyPlayer.OrNull()?.m_InGameUI.OrNull()?.joystickUI.OrNull()?.Direction ?? default;
            return new Vector3(stick.X, 0, stick.Y);
        }

        // Negated, because the back key takes precedence.
        return new Vector3(Axis(KeyEvent.Left, KeyEvent.Right), 0, -Axis(KeyEvent.Forward, KeyEvent.Back));
    }

    /// <summary>-1 for the first key, 1 for the second one, which takes precedence.</summary>
    static int Axis(KeyEvent negative, KeyEvent positive)
    {
        if (InputManager.GetKey(positive))
            return 1;

        return InputManager.GetKey(negative) ? -1 : 0;
    }

    /// <summary>Called when the last reports may have been lost.</summary>
    public void ReportRestAgain() => restReports = 0;

    /// <summary>
    /// Reports movement to the server at a limited rate. A body at rest reports its position, repeats that in case the
    /// datagram was lost, and is then silent. While in the air or just after landing, reports are sent continuously.
    /// </summary>
    void SendMove()
    {
        const int reportsAtRest = 3;
        if (m_isAir)
        {
            SendWhenDue(ref Last_airSendTiem);
            isFirstZero = true;
            restReports = 0;
            airLastTime = Clock.Now;
            return;
        }

        if (Clock.Now - airLastTime < LandingTime)
        {
            SendWhenDue(ref Last_downSendTiem);
            return;
        }

        var pitch = AimOfCamera;
        var angles = Transform.Euler;
        // After the input ends, the body still slides for a moment.
        var isStanding = m_InputDir == default && m_currentDir == default;
        // Vehicles push players who stand in their way. The beginning of a jump isn't a push.
        const float minPush = 0.1f;
        var push = Transform.Position - reportedPosition;
        var isPushed = new Vector2(push.X, push.Z).Length() > minPush;
        var isStill = isStanding && !isPushed && LastCameraAngle == pitch && LastAngle == angles;
        // The first frame at rest still counts as movement.
        if (isStill && !isFirstZero)
        {
            // An outage may swallow the first two. The last one is so late that a longer outage also swallows a latency
            // probe, and is noticed by that.
            var isDue = restReports switch
            {
                0 => true,
                1 => IsDue(LastSendTime),
                _ => Clock.Now - LastSendTime > Ingame.LatencyInterval,
            };
            if (restReports == reportsAtRest || !isDue)
                return;

            Send();
            LastSendTime = Clock.Now;
            restReports++;
            return;
        }

        isFirstZero = !isStill;
        if (!isStill)
            restReports = 0;

        LastCameraAngle = pitch;
        LastAngle = angles;
        // Dead players have no input, so this is always true in the game.
        if (m_owner!.Status.IsAlive)
            SendWhenDue(ref LastSendTime);
    }

    float AimOfCamera => m_owner!._PlayerCamera.OrNull()?.GetAimAngle ?? 0;

    static bool IsDue(double last) => Clock.Now - last > Input_Send_Time;

    void SendWhenDue(ref double last)
    {
        if (!IsDue(last))
            return;

        Send();
        last = Clock.Now;
    }

    void Send()
    {
        reportedPosition = Transform.Position;
        InGameSend.CharacterMove(reportedPosition, Transform.Euler, m_InputDir, AimOfCamera);
    }
}
