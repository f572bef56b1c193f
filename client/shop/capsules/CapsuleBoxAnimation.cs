using System.Collections;
using System.Numerics;

namespace Ironveil.Client;

/// <summary>Shakes a capsule and then opens it.</summary>
public sealed class CapsuleBoxAnimation : Component
{
    const double StepTime = 0.05;

    /// <summary>The maximum tilt per step, as a fraction of the intensity.</summary>
    const float Tilt = 0.6f;

    /// <summary>Has the state "open", which plays at the speed "Speed".</summary>
    public Animator anim = null!;

    /// <summary>
    /// How much the intensity drops per step. <see cref="Shake"/> sets this and the intensity at the start.
    /// </summary>
    public float shake_decay = 0.05f;
    public float shake_intensity = 0.3f;

    /// <summary>The current intensity.</summary>
    [NotStored] public float temp_shake_intensity;
    [NotStored] public Quaternion originRotation;

    /// <summary>The capsule only tilts.</summary>
    [NotStored, Unused] public Vector3 originPosition;

    /// <summary>Shakes the capsule less and less, and opens it when it is still.</summary>
    /// <param name="abilityAmount">1 opens it at once, 2 after half a second. Nothing passes 3 at the moment.</param>
    public void Shake(int abilityAmount)
    {
        if (abilityAmount > 1)
        {
            originPosition = Transform.Position;
            originRotation = Transform.Rotation;
            if (abilityAmount == 2)
            {
                shake_decay = 0.03f;
                shake_intensity = 0.3f;
            }
            else if (abilityAmount == 3)
            {
                shake_decay = 0.02f;
                shake_intensity = 0.5f;
            }

            temp_shake_intensity = shake_intensity;
        }

        StartRoutine(Move());
    }

    IEnumerator Move()
    {
        float Jolt() => Tilt * Random.Shared.Between(-temp_shake_intensity, temp_shake_intensity);

        while (temp_shake_intensity > 0)
        {
            Transform.Rotation = Quaternion.Normalize(originRotation with
            {
                X = originRotation.X + Jolt(),
                Z = originRotation.Z + Jolt()
            });
            temp_shake_intensity -= shake_decay;
            yield return Wait.Seconds(StepTime);
        }

        // Upright again, and facing the player.
        Transform.Euler = new Vector3(0, 180, 0);
        Play(speed: 1, from: 0);
    }

    /// <summary>Plays the opening backwards, from where it is now.</summary>
    public void Close()
    {
        var state = anim.Current();
        Play(speed: -1, from: state.Is("open") ? Math.Clamp(state.Time, 0, 1) : 0);
    }

    void Play(float speed, float from)
    {
        anim.SetFloat("Speed", speed);
        anim.Play("open", 0, from);
    }
}
