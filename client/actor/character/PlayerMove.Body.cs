using System.Numerics;

namespace Ironveil.Client;

// The visible and audible side of movement.
public partial class PlayerMove
{
    /// <summary>The distance in metres within which steps can be heard.</summary>
    const float StepRange = 30;

    /// <summary>The volume of the local player's own steps. They must not cover those of an enemy.</summary>
    const float OwnStepVolume = 0.4f;

    static readonly Dictionary<string, string> StepSounds = new()
    {
        [PersonModel.LayerName.Ground] = "ZZKX_S_C_W 1",
        [PersonModel.LayerName.Wood] = "KX_S_N_J",
        [PersonModel.LayerName.Metal] = "KX_S_M_W",
        [PersonModel.LayerName.Stone] = "KX_S_F_J",
    };

    /// <summary>Seconds since the last step.</summary>
    float m_moveTime;

    /// <summary>Seconds between two steps at the current speed.</summary>
    float m_footSoundTime = MOVETIME;

    /// <summary>Whether the character is in the air.</summary>
    bool m_isAir;

    /// <summary>Whether it was in the air in the previous frame.</summary>
    bool LastFrameIsAir;

    /// <summary>The direction of the lower body relative to the character, in degrees.</summary>
    float lowerBodyYaw;

    /// <summary>Turns the lower body towards the movement. Runs before the animations, which place the feet.</summary>
    void TurnLowerBody()
    {
        if (m_owner!.Status.IsDeath || Transform.ChildCount == 0)
            return;

        var sideways = m_currentDir.X * 90;
        var isBackward = m_currentDir.Z < 0;
        var previousYaw = lowerBodyYaw;
        lowerBodyYaw = isBackward ? -sideways : sideways;
        var lag = m_owner.IsMine ? 0 : turnLag;
        Transform.Child(0).LocalEuler = new Vector3(0, lag + lowerBodyYaw, 0);
        // The chest keeps its direction. The animations read from it where the character aims.
        if (lowerBodyYaw != previousYaw)
            m_spine.Rotate(Vector3.UnitY, previousYaw - lowerBodyYaw);
    }

    /// <summary>
    /// Turns the chest back to the aim and bends the back. Runs after the animations, which have reset all bones.
    /// </summary>
    protected override void AfterFrame()
    {
        if (m_owner == null || !Util.IsIngame() || m_owner.Status.IsDeath || Transform.ChildCount == 0)
            return;

        // How much each of the two bones bends for each degree of the aim.
        const float bend = -0.4f;
        var aim = m_owner.IsMine ? AimAngle : displayedAim;
        m_spine.Rotate(Vector3.UnitY, -lowerBodyYaw / 2);
        m_spine2.Rotate(Vector3.UnitY, -lowerBodyYaw / 2);
        m_spine.RotateLocal(Vector3.UnitZ, bend * aim);
        m_spine2.RotateLocal(Vector3.UnitZ, bend * aim);
    }

    /// <summary>Sets the speed of the animations.</summary>
    void IdleWalkeRun(Vector3 value)
    {
        if (m_owner!.AnimatorManager is not { } animator)
            return;

        if (m_owner.IsMine && !isNowAssist && animator.m_first.OrNull() is { } hands)
        {
            var animation = value == default ? PlayerAnimator.AnimationType.Idle : PlayerAnimator.AnimationType.Move;
            hands.SetInt(PlayerAnimator.ParameterType.Move, (int)animation);
            hands.SetFloat(PlayerAnimator.ParameterType.MultiMove, IsWalk ? 0.5f : 1);
        }

        if (animator.m_third.OrNull() is not { } body)
            return;

        body.SetFloat(PlayerAnimator.ParameterType.MoveSpeed, value.Z < 0 ? -value.Length() : value.Length());
        var speed = GetWeight() * m_currentDir.Length() * m_owner.Status.Current.MoveSpeed;
        // At 4 metres per second, the animation plays at its normal speed.
        body.SetFloat(PlayerAnimator.ParameterType.MultiMove, speed / 4);
    }

    /// <summary>
    /// Runs in every frame. While the player aims with most kinds of guns, it keeps the hands from swinging with the
    /// steps, and ends aiming when the gun is reloaded.
    /// </summary>
    void SteadyAim()
    {
        // Despite its name, this is only true while the player is aiming.
        if (!isCanAssist)
            return;

        var animator = m_owner!.AnimatorManager;
        switch (animator?.GetCurrent())
        {
            case PlayerAnimator.AnimationType.Move:
                animator.m_first.OrNull()?.SetInt(PlayerAnimator.ParameterType.Move,
                    (int)PlayerAnimator.AnimationType.Idle);
                break;

            case PlayerAnimator.AnimationType.Reload:
                AimedGun!.LowerGun();
                break;
        }
    }

    /// <summary>Plays the sound of a step when it is due. Walking and crouching are silent.</summary>
    /// <param name="speed">The squared fraction of full speed.</param>
    void Footstep(float speed)
    {
        // CheckGround measures the distance. For the local player, EveryFrame has already called it, and only the
        // distance counts.
        m_isAir = (!m_owner!.IsMine && !CheckGround()) || m_groundDistance > GROUND_CENTER_VALUE;
        if (m_isAir)
        {
            m_moveTime = m_footSoundTime;
            LastFrameIsAir = true;
            return;
        }

        if (LastFrameIsAir || (speed > 0.5f && m_moveTime >= m_footSoundTime))
            Step();

        LastFrameIsAir = false;
        m_moveTime += Clock.Delta;
    }

    void Step()
    {
        // What is left of the frame counts for the next step, so that they follow as fast at every frame rate.
        m_moveTime = Math.Clamp(m_moveTime - m_footSoundTime, 0, Clock.Delta);
        if (!StepSounds.TryGetValue(Layers.NameOf(m_layer) ?? "", out var clip)
            || Effect.Create("Sound3D", clip) is not { } sound)
            return;

        sound.Transform.Position = Transform.Position;
        sound.SetDistance(StepRange);
        if (m_owner!.IsMine)
            sound.SetVolume(OwnStepVolume);
    }
}
