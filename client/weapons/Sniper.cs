namespace Ironveil.Client;

/// <summary>
/// A rifle with a scope. With one of the two sniper modes in the options, holding the fire key opens the scope, and
/// releasing it fires.
/// </summary>
public class Sniper : Gun
{
    /// <summary>The sniper mode in which holding the fire key opens the scope.</summary>
    const int HoldMode = 1;

    /// <summary>Whether it is a bolt-action rifle.</summary>
    bool m_IsBoltaction;

    /// <summary>Whether the scope is open.</summary>
    public bool IsZoom { get; private set; }

    InGameUI? Display => Owner?.m_InGameUI.OrNull();

    /// <summary>
    /// Whether the player uses <see cref="HoldMode"/>. The display and the saved options have the same value.
    /// </summary>
    bool UsesHoldMode =>
        Display?.optionUI.OrNull()?.SniperMode == HoldMode || Game_Optione.instance.SniperModeValue == HoldMode;

    /// <summary>Whether the animator belongs to a bolt-action rifle.</summary>
    public static bool CheckBoltaction(string animatorName) =>
        animatorName is "AWP" or "M200" or "SV98" or "TAC50" or "OTs-48K";

    public override void OnInit()
    {
        base.OnInit();
        if (Get<Animator>()?.Controller is { } controller)
            m_IsBoltaction = CheckBoltaction(controller.Name);
    }

    public override void OnRemove()
    {
        base.OnRemove();
        Zoom(false);
    }

    /// <summary>Only called in <see cref="HoldMode"/>, while the fire key is held.</summary>
    public override void FireDown()
    {
        if (!IsZoom && WeaponType is PlayerAnimator.ThirdType.Sniper or PlayerAnimator.ThirdType.Boltaction
            or PlayerAnimator.ThirdType.Ots48k)
            Zoom(true);
    }

    /// <summary>
    /// Not called at the moment, because all these rifles are in <see cref="Weapon.Group.Sniper"/>. For that group,
    /// <see cref="Weapon.Input"/> fires when the key is released, and the shot closes the scope.
    /// </summary>
    public override void FireUp()
    {
        // The OTs-48K keeps its scope open.
        if (WeaponType is PlayerAnimator.ThirdType.Boltaction or PlayerAnimator.ThirdType.Sniper)
            Zoom(false);

        base.FireUp();
    }

    public override void DoFireSendTry()
    {
        if (!IsOwn || Owner!._PlayerCamera.OrNull() is not { } camera)
            return;

        if (CurrentMagazine <= 0)
        {
            ReloadTry();
            return;
        }

        FireSend(StatusSystem.GunRange, AimSingleRay(camera));
        Muzzle();
        EndShot(camera);
        if (UsesHoldMode)
            Zoom(false);

        camera.SniperRecoilStart();
        Animation?.Set(PlayerAnimator.AnimationType.Fire, WeaponType);
        // The player can reload and change weapons again after the shot, or after working the bolt if there is one.
        var lastAnimation = m_IsBoltaction ? PlayerAnimator.AnimationType.Reload2 : PlayerAnimator.AnimationType.Fire;
        Animation?.Event(lastAnimation, m_fireEndTime, static () => InputBlock.Reload = InputBlock.Change = false);
    }

    public override void Muzzle()
    {
        if (!IsZoom && Display?.optionUI.OrNull()?.SniperMode != HoldMode)
        {
            base.Muzzle();
            return;
        }

        // The rifle is invisible while the scope is open. In HoldMode, holding the fire key has opened it.
        PlayShot();
    }

    public override void ReloadReceive()
    {
        base.ReloadReceive();
        Zoom(false);
    }

    /// <summary>Opens or closes the scope.</summary>
    public void Zoom(bool value)
    {
        if (!IsOwn || Owner!._PlayerCamera.OrNull() is not { } camera)
            return;

        if (value && InputBlock.Fire)
            return;

        IsZoom = camera.isZoom = camera.Zoom.Enabled = value;
        Display?.aimUI.OrNull()?.SniperZoom(value);
        if (value)
        {
            // Always true at the moment, because all guns of this class are in Group.Sniper.
            var isSniper = _Data._Group == Group.Sniper;
            Display?.SetAssaultScope(isSniper, isSniper ? "" : OriginName);
            MaterialInvisible();
            camera.SetZoomFOV(_Data.Zoom);
            camera.ScreenSpeed *= camera.ScreenSpeedZoom / _Data.Zoom;
            return;
        }

        if (Owner.Status.IsAlive)
            ShowToOwner();

        Display?.SetAssaultScope(isSniper: false, weaponName: "");
        Display?.optionUI.OrNull()?.SetCameraSensitivity(Game_Optione.instance.CameraSensitivifyValue);
    }
}
