using System.Collections;
using System.Numerics;

namespace Ironveil.Client;

// Being pushed by vehicles.
public partial class PlayerMove
{
    /// <summary>Pushes the character away from a vehicle, but not into an obstacle.</summary>
    public void MovePushCar(Vector3 movePosition)
    {
        // A little more than the radius of the body, so that it doesn't touch the wall.
        const float bodyRadius = 0.4f, distanceToWall = bodyRadius + 0.01f;
        const float ankleHeight = 0.1f;
        var push = movePosition - Transform.Position;
        var length = push.Length();
        if (m_owner == null || !float.IsFinite(length))
            return;

        // The ray starts in front of the character's own body.
        var start = Transform.Position + Vector3.UnitY * ankleHeight + push * (distanceToWall / length);
        var range = length - bodyRadius;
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
