using System.Collections;
using System.Numerics;

namespace Ironveil.Client;

// Being pushed by vehicles.
public partial class PlayerMove
{
    /// <summary>Pushes the character away from a vehicle, but not into an obstacle.</summary>
    public void MovePushCar(Vector3 movePosition)
    {
        const float distanceToWall = 0.41f, ankleHeight = 0.1f;
        var push = movePosition - Transform.Position;
        var length = push.Length();
        if (m_owner == null || !float.IsFinite(length))
            return;

        // The ray starts 0.41 m in front of the character, outside its body, and ends where the push would end.
        var start = Transform.Position + Vector3.UnitY * ankleHeight + push * (distanceToWall / length);
        var range = length - 0.4f;
        // If the ray hits a wall, another 0.41 m is subtracted from the distance. So the character stops 0.82 m before
        // that wall, or moves back if it is already closer.
        if (length > distanceToWall && Physics.Ray(start, push, out var hit, range, PersonModel.ObjectLayer))
            push *= (hit.Distance - distanceToWall) / length;

        Controller.Move(push);
        if (m_owner.IsMine)
        {
            isCanRun = false;
            InGameSend.CharacterMove(Transform.Position, Transform.Euler, m_currentDir, AimAngle);
        }

        StartRoutine(ChackCarMove());
    }

    /// <summary>
    /// Lets the player move again after being pushed, and checks for a few frames if they have landed.
    /// </summary>
    IEnumerator ChackCarMove()
    {
        const int checkedFrames = 10;
        for (var frame = 0; frame < checkedFrames; frame++)
        {
            yield return null;
            isCanRun = true;
            IsGround = CheckGround();
        }
    }
}
