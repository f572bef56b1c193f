using System.Collections;
using System.Numerics;

namespace Ironveil.Client;

// The own player's shots.
public partial class Gun
{
    /// <summary>Ends an aimed shot, which has no animation.</summary>
    Routine? m_aimedShot;

    public override void Input()
    {
        base.Input();
        if (InputManager.GetKeyDown(KeyEvent.Reload) && Owner is { isObserver: false } && !DoAssist)
            ReloadTry();
    }

    protected virtual bool MayFire => m_fireCooldownRight <= 0 && !InputBlock.Fire;

    public override void FireSendTry()
    {
        if (MayFire)
            base.FireSendTry();
    }

    public override void FireUp() => StopAimPull();

    public override void DoFireSendTry()
    {
        if (!IsOwn || Eye is not { } eye)
            return;

        SetFireSpeed(1);
        if (CurrentMagazine <= 0)
        {
            ReloadTry();
            return;
        }

        KickBack();
        FireSend(StatusSystem.GunRange, Aim(eye));
        Muzzle();
        EndShot(eye);
        if (isAssist)
        {
            StopRoutine(m_aimedShot);
            m_aimedShot = StartRoutine(Later());
            return;
        }

        Animation?.Set(PlayerAnimator.AnimationType.Fire, WeaponType);
        Animation?.Event(PlayerAnimator.AnimationType.Fire, m_fireEndTime, FireEvent);

        IEnumerator Later()
        {
            yield return Wait.Seconds((Animation?.GetAnimTShootime() ?? 0) * m_fireEndTime);
            FireEvent();
        }
    }

    /// <summary>The rays of a shot, scattered by the recoil of the ones before; pellets also by the gun's own accuracy.</summary>
    protected Ray[] Aim(PlayerCamera eye)
    {
        var recoil = eye._Recoil;
        var off = new Vector2(recoil.GetImpact().X, recoil.GetImpact().Y).Length();
        var ray = Scatter(eye.GetRay(), eye.Transform, off);
        if (_Data._Group != Group.ShotGun)
        {
            OneRay[0] = ray;
            return OneRay;
        }

        var widest = (2 - _Data.Accuracy / 50f) * 0.1f;
        for (var i = 0; i < Pellets.Length; i++)
            Pellets[i] = Scatter(ray, eye.Transform, Random.Shared.Between(0, widest));

        return Pellets;
    }

    /// <summary>The one ray of a rifle.</summary>
    protected static Ray[] AimAlone(PlayerCamera eye)
    {
        OneRay[0] = Shift(eye.GetRay(), eye.Transform, eye._Recoil.GetImpact().X, eye._Recoil.GetImpact().Y);
        return OneRay;
    }

    /// <summary>Turns a ray aside, in any direction.</summary>
    static Ray Scatter(Ray ray, Transform eye, float off)
    {
        var (sin, cos) = MathF.SinCos(Random.Shared.Between(0, MathF.Tau));
        return Shift(ray, eye, off * cos, off * sin);
    }

    static Ray Shift(Ray ray, Transform eye, float right, float up)
    {
        var way = Vector3.Normalize(ray.Direction + eye.Right * right);
        return ray with { Direction = Vector3.Normalize(way + eye.Up * up) };
    }

    /// <summary>What every shot of the own player takes, and which gates it closes until its animation opens them.</summary>
    protected void EndShot(PlayerCamera eye)
    {
        if (!Util.IsSurvivorMode() || !Owner!.BuffManager.isBuffTime(SurvivorItem.SurvivorItemType.EndlessAmmo))
            CurrentMagazine--;

        ShowBulletUI();
        eye._Recoil.Fire();
        InputBlock.Reload = InputBlock.Change = true;
        SetFireSpeed(1);
    }

    /// <summary>A shot is over: the gates open.</summary>
    public void FireEvent()
    {
        SetFireSpeed(1);
        InputBlock.Reload = InputBlock.Change = false;
        if (!DoAssist && CurrentMagazine <= 0)
            ReloadTry();
    }
}
