using System.Numerics;

namespace Ironveil.Client;

// Other players: they follow the server's reports.
public partial class PlayerMove
{
    /// <summary>Metres from which on a character is put to its place at once.</summary>
    const float Farthest = 7.5f;

    /// <summary>Metres that are no way.</summary>
    const float Nearest = 0.001f;

    /// <summary>Metres from which on a character that has fallen behind catches up faster.</summary>
    const float FarBehind = 3;

    /// <summary>Seconds by which a report may be late before the character stands still.</summary>
    const float Reserve = 0.03f;

    /// <summary>Share of a turn that is made in a second, in hundredths: above 100 frames a second it takes some frames.</summary>
    const float TurnPace = 100;

    /// <summary>Where the server last saw another player.</summary>
    [NotStored] public Vector3 TargetPosition = NotInput;
    [NotStored] public Vector3 TargetAngle = NotInput;

    /// <summary>Game time of the last report, and seconds until the next one as far as the last ones tell.</summary>
    double reported;
    float reportPause = Input_Send_Time;

    /// <summary>Degrees that the shown body is still behind, and how far it bends.</summary>
    float turnLag;
    float shownAim;

    /// <summary>
    /// The part of the remaining way to cover in this frame. All of it is covered shortly after the next report is due, so
    /// that the character moves at an even pace.
    /// </summary>
    float Share
    {
        get
        {
            var left = reportPause + Reserve - (float)(Clock.Now - reported);
            return Clock.Delta / (MathF.Max(0, left) + Clock.Delta);
        }
    }

    /// <summary>A report of another player's move.</summary>
    public void OtherTick(Vector3 pos, Vector3 rot, Vector3 dir)
    {
        reportPause = (float)(Clock.Now - reported) is > Input_Send_Time and < 2 * Input_Send_Time and var pause ? pause : Input_Send_Time;
        reported = Clock.Now;
        TargetPosition = pos;
        TargetAngle = rot;
        m_InputDir = dir;
    }

    void OtherMove()
    {
        shownAim += (AimAngle - shownAim) * Share;
        turnLag *= 1 - Share;
        Ease();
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
        var way = TargetPosition - Transform.Position;
        var distance = way.Length();
        var fastShare = MathF.Min(m_owner!.Status.Current.MoveSpeed * Clock.Delta, 1);
        Transform.Position = distance switch
        {
            < Nearest or > Farthest => TargetPosition,
            > FarBehind => Transform.Position + way * fastShare,
            _ => Transform.Position + way * Share,
        };
    }

    void Turn()
    {
        var share = MathF.Min(TurnPace * Clock.Delta, 1);
        var angles = Transform.Euler;
        turnLag -= Angles.Difference(angles.Y, TargetAngle.Y) * share;
        Transform.Euler = share >= 1 ? TargetAngle : angles + new Vector3(
            Angles.Difference(angles.X, TargetAngle.X),
            Angles.Difference(angles.Y, TargetAngle.Y),
            Angles.Difference(angles.Z, TargetAngle.Z)) * share;
    }
}
