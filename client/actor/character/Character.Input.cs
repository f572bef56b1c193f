namespace Ironveil.Client;

// What a character does in each frame. The own one reads all keys, in a fixed order.
public partial class Character
{
    /// <summary>Cuts the animation of a shot short.</summary>
    const float AtOnce = 100;

    public override void OnUpdate()
    {
        if (!InGameSend.ReadyToSend)
            return;

        if (isObserver)
            (_PlayerSit, AnimatorManager) = (null, null);

        _PlayerSit?.Update();
        FollowWithNickName();
        SurvivorBuffToDo();
        RideAlong();
        if (!IsMine)
            return;

        AnimatorManager?._Update();
        MissionManager.Instance.Update();
        if (_PlayerCamera.OrNull() is { Free: true } || Util.IsSurvivorMode() && BuffManager.isBuffTime(SurvivorItem.SurvivorItemType.Stuning))
            return;

        CoolGrenades();
        if (!InputBlock.All && Status.IsAlive)
            Act();
    }

    void CoolGrenades()
    {
        if (Inven is null || !Util.IsEventMode())
            return;

        foreach (var grenade in Inven.EventGrenades)
        {
            if (grenade.OrNull() is { EventCooltime: > 0 })
                grenade!.EventCooltime -= Clock.Delta;
        }
    }

    void Act()
    {
        // His hands are on the wheel: the keys of the controls that the display has put away do nothing either.
        if (isRideCar)
        {
            CheckSurvivalKeys();
            return;
        }

        if (!isObserver)
        {
            Inven?.CurrentWeapon.OrNull()?.Input();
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

    /// <summary>Opens a scope or lifts the gun to the eye, and back. False when that can't be, which ends the frame's input.</summary>
    bool Aim()
    {
        switch (Inven?.CurrentWeapon.OrNull())
        {
            case Sniper rifle:
                rifle.Zoom(!rifle.IsZoom);
                return true;

            case Gun gun:
                if (!gun.Transform.Owner.Shown || InputBlock.DoReloading || !gun.isAssist && !IsFreeToAim())
                    return false;

                gun.DoAimAssist();
                return true;

            default:
                return true;
        }
    }

    /// <summary>Hurries through what the hands do. A reload is not interrupted.</summary>
    bool IsFreeToAim()
    {
        switch (AnimatorManager?.GetCurrent())
        {
            case PlayerAnimator.AnimationType.Reload:
                return false;

            case PlayerAnimator.AnimationType.Fire:
                AnimatorManager.m_first.OrNull()?.SetFloat("FireSpeed", AtOnce);
                break;

            case PlayerAnimator.AnimationType.Move:
                AnimatorManager.m_first.OrNull()?.SetInt(PlayerAnimator.ParameterType.Move, (int)PlayerAnimator.AnimationType.Idle);
                break;

            case PlayerAnimator.AnimationType.Idle2:
                AnimatorManager.JaumpAnimation(0.9f, PlayerAnimator.AnimationType.Idle2);
                break;
        }

        return true;
    }
}
