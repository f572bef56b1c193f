using System.Collections;
using System.Numerics;

namespace Ironveil.Client;

// The local player's shots. isAssist means that the player is aiming down the sights, and DoAssist that the gun is
// still moving into or out of that position. Only StopAimAssist is about aim assist, which turns the view towards an
// enemy.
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

    public override void FireUp() => StopAimAssist();

    public override void DoFireSendTry()
    {
        if (!IsOwn || OwnerCamera is not { } camera)
            return;

        // Aiming has sped up the animation of an earlier shot. The next one has the normal speed again.
        SetFireSpeed(1);
        if (CurrentMagazine <= 0)
        {
            ReloadTry();
            return;
        }

        KickBack();
        FireSend(StatusSystem.GunRange, Aim(camera));
        Muzzle();
        EndShot(camera);
        if (isAssist)
        {
            StopRoutine(m_aimedShot);
            m_aimedShot = StartRoutine(EndAimedShot());
            return;
        }

        Animation?.Set(PlayerAnimator.AnimationType.Fire, WeaponType);
        Animation?.Event(PlayerAnimator.AnimationType.Fire, m_fireEndTime, FireEvent);

        IEnumerator EndAimedShot()
        {
            yield return Wait.Seconds((Animation?.GetAnimTShootime() ?? 0) * m_fireEndTime);
            FireEvent();
        }
    }

    /// <summary>
    /// The rays of a shot, scattered by the recoil of earlier shots. Pellets are also scattered by the gun's
    /// accuracy.
    /// </summary>
    protected Ray[] Aim(PlayerCamera camera)
    {
        var recoil = camera._Recoil;
        var angle = new Vector2(recoil.GetImpact().X, recoil.GetImpact().Y).Length();
        var ray = Scatter(camera.GetRay(), camera.Transform, angle);
        if (_Data._Group != Group.ShotGun)
        {
            OneRay[0] = ray;
            return OneRay;
        }

        // From 0.2 radians without any accuracy to 0 at full accuracy.
        var maxAngle = (2 - _Data.Accuracy / 50f) * 0.1f;
        for (var i = 0; i < Pellets.Length; i++)
            Pellets[i] = Scatter(ray, camera.Transform, Random.Shared.Between(0, maxAngle));

        return Pellets;
    }

    /// <summary>The only ray of a sniper rifle's shot, scattered by the recoil of earlier shots.</summary>
    protected static Ray[] AimSingleRay(PlayerCamera camera)
    {
        var right = camera._Recoil.GetImpact().X;
        var up = camera._Recoil.GetImpact().Y;
        OneRay[0] = Shift(camera.GetRay(), camera.Transform, right, up);
        return OneRay;
    }

    /// <summary>Turns a ray by an angle in a random direction.</summary>
    static Ray Scatter(Ray ray, Transform camera, float angle)
    {
        var (sin, cos) = MathF.SinCos(Random.Shared.Between(0, MathF.Tau));
        return Shift(ray, camera, angle * cos, angle * sin);
    }

    /// <summary>Turns a ray to the right and up, relative to the camera.</summary>
    static Ray Shift(Ray ray, Transform camera, float right, float up)
    {
        var direction = Vector3.Normalize(ray.Direction + camera.Right * right);
        return ray with { Direction = Vector3.Normalize(direction + camera.Up * up) };
    }

    /// <summary>
    /// Applies what every shot of the local player does, and blocks input until its animation allows it again.
    /// </summary>
    protected void EndShot(PlayerCamera camera)
    {
        var isEndless = Util.IsSurvivorMode()
            && Owner!.BuffManager.isBuffTime(SurvivorItem.SurvivorItemType.EndlessAmmo);
        if (!isEndless)
            CurrentMagazine--;

        ShowBulletUI();
        camera._Recoil.Fire();
        InputBlock.Reload = InputBlock.Change = true;
        SetFireSpeed(1);
    }

    /// <summary>Called when a shot has ended, to allow input again.</summary>
    public void FireEvent()
    {
        SetFireSpeed(1);
        InputBlock.Reload = InputBlock.Change = false;
        if (!DoAssist && CurrentMagazine <= 0)
            ReloadTry();
    }
}
