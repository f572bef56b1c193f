using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// Feels whether a figure flies or climbs, from how it moves, and sets the animator's parameters "Airborne" and
/// "Climbing". So everybody sees jumps and ladders, whoever moves the figure.
/// </summary>
sealed class GroundSense(Animator animator, int mask)
{
    /// <summary>Metres a second up or down from which on it looks for ground below the feet.</summary>
    const float Rising = 1.2f;

    /// <summary>Metres between feet and ground that steps and slopes leave.</summary>
    const float Gap = 0.45f;

    /// <summary>Faster than this a figure was moved there, not walking.</summary>
    const float Fastest = 40;

    Vector3? last;
    Vector3 speed;
    bool isAirborne;

    public void Feel(float delta)
    {
        var feet = animator.Transform.Position;
        if (last is { } from && delta > 0)
        {
            var now = (feet - from) / delta;
            // Figures that follow reports of others move unevenly.
            speed = now.Length() > Fastest ? Vector3.Zero : Vector3.Lerp(speed, now, MathF.Min(1, delta * 20));
        }

        last = feet;
        if (isAirborne || MathF.Abs(speed.Y) > Rising)
            isAirborne = !Physics.Ray(feet + new Vector3(0, 0.3f, 0), -Vector3.UnitY, out _, 0.3f + Gap, mask);

        var pace = new Vector2(speed.X, speed.Z).Length();
        var climbs = isAirborne && pace < 0.8f && MathF.Abs(animator.GetFloat("MoveSpeed")) > 0.3f;
        animator.SetBool("Airborne", isAirborne && !climbs);
        animator.SetBool("Climbing", climbs);
    }
}
