namespace Ironveil.Client;

// What a character does in each frame. The local player's character processes all keys in a fixed order.
public partial class Character
{
    /// <summary>Skips the rest of a shot's animation.</summary>
    const float SkipFireSpeed = 100;

    public override void OnUpdate()
    {
        if (!InGameSend.ReadyToSend)
            return;

        // A spectator has no body that could crouch or be animated.
        if (isObserver)
        {
            _PlayerSit = null;
            AnimatorManager = null;
        }

        _PlayerSit?.Update();
        FollowWithNickName();
        SurvivorBuffToDo();
        RideAlong();
        if (!IsMine)
            return;

        AnimatorManager?._Update();
        LookAsWhenFired();
        MissionManager.Instance.Update();
        var isStunned = Util.IsSurvivorMode() && BuffManager.isBuffTime(SurvivorItem.SurvivorItemType.Stuning);
        if (isStunned || _PlayerCamera.OrNull() is { Free: true })
            return;

        UpdateCooldowns();
        if (!InputBlock.All && Status.IsAlive)
            ProcessInput();
    }

    /// <summary>
    /// Turns the view before anything depends on it, but only to where the mouse was when the fire button changed. The
    /// rest follows once the weapon has fired.
    /// </summary>
    void LookAsWhenFired()
    {
        if (!isObserver && Status.IsAlive)
            _PlayerCamera.OrNull()?.FollowInput(InputManager.MouseMoveSince(KeyEvent.Fire));
    }

    void UpdateCooldowns()
    {
        if (Inven is null || !Util.IsEventMode())
            return;

        foreach (var grenade in Inven.EventGrenades)
        {
            if (grenade.OrNull() is { EventCooltime: > 0 })
                grenade!.EventCooltime -= Clock.Delta;
        }
    }

    void ProcessInput()
    {
        // While driving, the keys of controls that are hidden on the display must not do anything.
        if (isRideCar)
        {
            CheckSurvivalKeys();
            return;
        }

        if (!isObserver)
        {
            Inven?.CurrentWeapon.OrNull()?.Input();
            _PlayerCamera.OrNull()?.FollowInput();
            Inven?.UpdateInput();
        }

        m_pickUp.Update();
        Move.OrNull()?.InputUpdate();
        _observerMove.OrNull()?.InputUpdate();
        _AutoFire.Update();
        if (isObserver)
            return;

        SitWalkKeys();
        if (InputManager.GetKeyDown(KeyEvent.Jump))
            Move.OrNull()?.Jump();

        if (InputManager.GetKeyDown(KeyEvent.Scope) && !Aim())
            return;

        if (InputManager.GetKeyDown(KeyEvent.Reverse))
            _PlayerCamera.OrNull()?.Reverse();

        if (Util.IsSurvivorMode())
            CheckSurvivalKeys();
    }

    /// <summary>
    /// Opens or closes a scope, or starts or stops aiming. Returns false if that isn't possible, which ends the input
    /// processing of this frame.
    /// </summary>
    bool Aim()
    {
        switch (Inven?.CurrentWeapon.OrNull())
        {
            case Sniper rifle:
                rifle.Zoom(!rifle.IsZoom);
                return true;

            case Gun gun:
                if (!gun.Transform.Owner.IsShown || InputBlock.DoReloading)
                    return false;

                if (!gun.isAssist && !MakeHandsFree())
                    return false;

                gun.DoAimAssist();
                return true;

            default:
                return true;
        }
    }

    /// <summary>
    /// Ends the hand animation that is playing, so that the player can aim. Returns false during a reload.
    /// </summary>
    bool MakeHandsFree()
    {
        switch (AnimatorManager?.GetCurrent())
        {
            case PlayerAnimator.AnimationType.Reload:
                return false;

            case PlayerAnimator.AnimationType.Fire:
                AnimatorManager.m_first.OrNull()?.SetFloat("FireSpeed", SkipFireSpeed);
                break;

            case PlayerAnimator.AnimationType.Move:
                AnimatorManager.m_first.OrNull()?.SetInt(PlayerAnimator.ParameterType.Move,
                    (int)PlayerAnimator.AnimationType.Idle);
                break;

            case PlayerAnimator.AnimationType.Idle2:
                const float nearlyOver = 0.9f;
                AnimatorManager.JaumpAnimation(nearlyOver, PlayerAnimator.AnimationType.Idle2);
                break;
        }

        return true;
    }
}
