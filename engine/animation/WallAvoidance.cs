using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// Keeps a weapon out of walls. The figure aims over a low wall, and otherwise lowers the weapon as far as needed.
/// Positions and rotations are relative to the figure.
/// </summary>
sealed class WallAvoidance(Transform figure, Transform chest, int mask)
{
    /// <summary>How far a muzzle may enter a wall before the weapon is lowered, in metres.</summary>
    const float Tolerance = 0.08f;

    /// <summary>How far a lowered weapon reaches forward, in metres.</summary>
    const float LoweredReach = 0.35f;

    /// <summary>How far a hand without a weapon then reaches forward from the chest, in metres.</summary>
    const float LoweredHandReach = 0.16f;

    /// <summary>
    /// The height above the chest to which a weapon can be raised, in metres. Any higher, the hands would protect the
    /// head from shots.
    /// </summary>
    const float RaisedHeight = 0.33f;

    /// <summary>The fraction of the remaining way that a weapon moves per second, at first.</summary>
    const float Speed = 14;

    /// <summary>
    /// How a weapon moves for each metre that it is raised: to the right, to free the face, and back, because the arms
    /// don't reach as far up there.
    /// </summary>
    static readonly Vector3 Lift = new(0.4f, 1, -0.25f);

    /// <summary>The position of a lowered weapon relative to the chest.</summary>
    static readonly Vector3 LoweredOffset = new(0.1f, -0.02f, 0.16f);

    /// <summary>A lowered weapon is held across the body and points down to the left.</summary>
    static readonly Quaternion LoweredTurn = Angles.ToRotation(new Vector3(52, -70, 0));

    /// <summary>The rotation of the upper body in the world.</summary>
    Quaternion aim;

    /// <summary>The position of the chest in the world.</summary>
    Vector3 aimStart;

    /// <summary>How far the weapon is lowered, from 0 to 1.</summary>
    float lowering;

    /// <summary>How far it is raised, in metres.</summary>
    float lift;

    /// <summary>Sets where the upper body points. Call this before the bones get their next pose.</summary>
    public void SetAim(Quaternion upperBody)
    {
        aim = upperBody;
        aimStart = chest.Position;
    }

    /// <param name="length">The distance from the grip to the muzzle in metres.</param>
    /// <param name="canRaise">Whether it is a gun that the figure can hold higher now.</param>
    public void Move(ref Vector3 gunPosition, ref Quaternion gunTurn, float length, bool canRaise,
        Vector3 chestPosition, Quaternion chestTurn)
    {
        var offset = gunPosition - chestPosition;
        var loweringGoal = LoweringAt(offset, gunTurn, length);
        var missingHeight = MathF.Max(0, RaisedHeight - offset.Y);
        var aimsOverWall = loweringGoal > 0 && canRaise
            && LoweringAt(offset + Lift * missingHeight, gunTurn, length) == 0;
        var liftGoal = aimsOverWall ? missingHeight : 0;
        if (aimsOverWall)
            loweringGoal = 0;

        var step = 1 - MathF.Exp(-Speed * Clock.Delta);
        lift += (liftGoal - lift) * step;
        lowering += (loweringGoal - lowering) * step;
        gunPosition += Lift * lift;
        if (lowering < 0.001f)
            return;

        var loweredPosition = chestPosition + Vector3.Transform(LoweredOffset, chestTurn);
        gunPosition = Vector3.Lerp(gunPosition, loweredPosition, lowering);
        // It points down even if the player looks up, which bends the whole upper body.
        var pitch = Angles.FromRotation(aim).X;
        var level = Angles.ToRotation(new Vector3(-pitch, 0, 0));
        gunTurn = Quaternion.Slerp(gunTurn, level * LoweredTurn, lowering);
    }

    /// <summary>How far a weapon must be lowered, from 0 to 1. It is 0 if it enters no wall.</summary>
    /// <param name="position">Its position relative to the chest.</param>
    float LoweringAt(Vector3 position, Quaternion turn, float length)
    {
        var toMuzzle = position + Vector3.Transform(new Vector3(0, 0, length), turn);
        var muzzle = aimStart + Vector3.Transform(toMuzzle, aim);
        // From the middle of the body, at the height of the weapon. A chest that leans forward could be in the wall.
        var height = aimStart.Y + Vector3.Transform(new Vector3(0, position.Y, 0), aim).Y;
        var start = figure.Position with { Y = height };
        var reach = Vector3.Distance(start, muzzle) - Tolerance;
        var isBlocked = Physics.Ray(start, muzzle - start, out var wall, reach, mask);
        return isBlocked ? LoweringFor(wall.Distance, reach) : 0;
    }

    /// <summary>How far a weapon must be lowered to reach only as far as the wall.</summary>
    static float LoweringFor(float distance, float reach)
    {
        var overlap = (reach - distance) / MathF.Max(0.01f, reach - LoweredReach);
        // The reach shrinks with the cosine of the angle.
        return MathF.Acos(1 - Math.Clamp(overlap, 0, 1)) / (MathF.PI / 2);
    }

    /// <summary>Moves a left hand that doesn't hold the weapon. It may have a gun of its own.</summary>
    /// <param name="offset">Its position relative to the chest.</param>
    public Vector3 MoveLeftHand(Vector3 offset)
    {
        var excess = MathF.Max(0, offset.Z - LoweredHandReach);
        return offset + Lift * lift - new Vector3(0, 0, excess * lowering);
    }
}
