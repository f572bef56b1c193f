using System.Numerics;

namespace Ironveil.Client;

// Other players: they follow the server's reports.
public partial class PlayerMove
{
    /// <summary>Metres from which on a character is put to its place at once.</summary>
    const float Farthest = 7.5f;

    /// <summary>Metres that are no way.</summary>
    const float Nearest = 0.001f;

    /// <summary>Share of a turn that is made in a second, in hundredths: above 100 frames a second it takes some frames.</summary>
    const float TurnPace = 100;

    /// <summary>Where the server last saw another player.</summary>
    [NotStored] public Vector3 TargetPosition = NotInput;
    [NotStored] public Vector3 TargetAngle = NotInput;

    /// <summary>A report of another player's move.</summary>
    public void OtherTick(Vector3 pos, Vector3 rot, Vector3 dir)
    {
        TargetPosition = pos;
        TargetAngle = rot;
        m_InputDir = dir;
    }

    void OtherMove()
    {
        Ease();
        IdleWalkeRun(m_currentDir);
        Footstep(m_currentDir.LengthSquared());
        m_footSoundTime = MOVETIME / GetWeight();
        if (TargetPosition == NotInput || TargetAngle == NotInput)
            return;

        Approach();
        Turn();
    }

    /// <summary>The farther behind, the faster.</summary>
    void Approach()
    {
        var way = TargetPosition - Transform.Position;
        var distance = way.Length();
        var step = m_owner!.Status.Current.MoveSpeed * Clock.Delta * MathF.Max(distance, 1);
        Transform.Position = distance is < Nearest or > Farthest || step >= distance ? TargetPosition : Transform.Position + way * (step / distance);
    }

    void Turn()
    {
        var share = MathF.Min(TurnPace * Clock.Delta, 1);
        var angles = Transform.Euler;
        Transform.Euler = share >= 1 ? TargetAngle : angles + new Vector3(
            Angles.Difference(angles.X, TargetAngle.X),
            Angles.Difference(angles.Y, TargetAngle.Y),
            Angles.Difference(angles.Z, TargetAngle.Z)) * share;
    }
}
