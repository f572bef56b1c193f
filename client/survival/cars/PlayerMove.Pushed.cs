using System.Collections;
using System.Numerics;

namespace Ironveil.Client;

public partial class PlayerMove
{
    /// <summary>Pushes the character away from a vehicle, but not into an obstacle.</summary>
    public void MovePushCar(Vector3 movePosition)
    {
        const float room = 0.41f, ankle = 0.1f;
        var way = movePosition - Transform.Position;
        var length = way.Length();
        if (m_owner == null || !float.IsFinite(length))
            return;

        if (length > room && Physics.Ray(Transform.Position + Vector3.UnitY * ankle + way * (room / length), way,
            out var hit, length - 0.4f, PersonModel.ObjectLayer))
            way *= (hit.Distance - room) / length;

        Controller.Move(way);
        if (m_owner.IsMine)
        {
            isCanRun = false;
            InGameSend.CharacterMove(Transform.Position, Transform.Euler, m_currentDir, AimAngle);
        }

        StartRoutine(ChackCarMove());
    }

    /// <summary>Lets the player move again after being pushed.</summary>
    IEnumerator ChackCarMove()
    {
        for (var frame = 0; frame < 10; frame++)
        {
            yield return null;
            isCanRun = true;
            IsGround = CheckGround();
        }
    }
}
