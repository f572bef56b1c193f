using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// Detects from a figure's movement whether it is in the air or climbs a ladder, and sets the animator's parameters
/// "Airborne" and "Climbing". This also works for remote players, whose position comes over the network.
/// </summary>
sealed class GroundDetector(Animator animator, int mask)
{
    /// <summary>Vertical speed in metres per second from which the ground below the feet is checked.</summary>
    const float CheckAboveSpeed = 1.2f;

    /// <summary>Distance between feet and ground that is normal on steps and slopes, in metres.</summary>
    const float Gap = 0.45f;

    /// <summary>A figure that is faster than this, in metres per second, was teleported.</summary>
    const float TeleportSpeed = 40;

    /// <summary>How far above the feet the search for the ground starts, in metres.</summary>
    const float SearchHeight = 0.3f;

    /// <summary>The horizontal speed of a figure that gets ahead, in metres per second.</summary>
    const float MinAdvance = 0.8f;

    /// <summary>The value of the parameter "MoveSpeed" above which the figure is walking.</summary>
    const float MinMoveSpeed = 0.3f;

    Vector3? lastPosition;
    Vector3 speed;
    bool isAirborne;

    public void Update(float delta)
    {
        var feet = animator.Transform.Position;
        if (lastPosition is { } previous && delta > 0)
        {
            var currentSpeed = (feet - previous) / delta;
            // The positions of remote players arrive unevenly, so smooth the speed.
            speed = currentSpeed.Length() > TeleportSpeed
                ? Vector3.Zero
                : Vector3.Lerp(speed, currentSpeed, MathF.Min(1, delta * 20));
        }

        lastPosition = feet;
        if (isAirborne || MathF.Abs(speed.Y) > CheckAboveSpeed)
        {
            var start = feet + new Vector3(0, SearchHeight, 0);
            isAirborne = !Physics.Ray(start, -Vector3.UnitY, out _, SearchHeight + Gap, mask);
        }

        // A figure that walks in the air without getting ahead is on a ladder.
        var getsAhead = new Vector2(speed.X, speed.Z).Length() >= MinAdvance;
        var walks = MathF.Abs(animator.GetFloat("MoveSpeed")) > MinMoveSpeed;
        var climbs = isAirborne && walks && !getsAhead;
        animator.SetBool("Airborne", isAirborne && !climbs);
        animator.SetBool("Climbing", climbs);
    }
}
