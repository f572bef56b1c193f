using System.Collections;
using System.Numerics;

namespace Ironveil.Client;

/// <summary>Base class of all weapons that fire bullets.</summary>
public partial class Gun : Weapon
{
    /// <summary>The fraction of the shot's animation after which the weapon can be reloaded and changed.</summary>
    protected const float m_fireEndTime = 0.5f;

    /// <summary>The number of muzzle flashes prepared for a gun.</summary>
    const int PreparedFlashes = 5;

    /// <summary>The distance in metres from which shots can't be heard.</summary>
    const float ShotDistance = 60;

    /// <summary>The distance in metres from which reloads can't be heard.</summary>
    const float ReloadDistance = 20;

    /// <summary>After this many seconds a flash ends, even if its sound is longer.</summary>
    const float FlashTime = 3;

    static readonly Ray[] OneRay = new Ray[1];
    static readonly Ray[] Pellets = new Ray[MaxRays];

    /// <summary>The muzzle, found when the template is read.</summary>
    public Transform FirePos = null!;

    /// <summary>The position where cartridges are ejected, found when the template is read.</summary>
    public Transform CartridgePos = null!;

    /// <summary>The sound of the reload in progress.</summary>
    Effect? m_relaod;

    readonly RepeatedRequest reloadRequest = new();

    /// <summary>The effect that is shown as the muzzle flash.</summary>
    public string MuzzleName { get; set; } = "";

    /// <summary>The muzzle flash of the local player's gun.</summary>
    string FirstPersonFlash
    {
        get
        {
            if (isWaterGun)
                return "MuzzleFlash_1st_water";

            return _Data._Group is Group.SMG or Group.Rifle ? "MuzzleFlash_1st" : "MuzzleFlash_1st_01";
        }
    }

    /// <summary>The muzzle flash of a remote player's gun.</summary>
    string ThirdPersonFlash => isWaterGun ? "MuzzleFlash_3rd_water" : "MuzzleFlash_3rd";

    public override void Reset()
    {
        base.Reset();
        FirePos = Below("flame") ?? FirePos;
        CartridgePos = Below("cartridge") ?? CartridgePos;

        Transform? Below(string point) =>
            Transform.Owner.GetAllBelow<Transform>(includeHidden: true).Find(t => t.Owner.Name == point);
    }

    public override void OnAwake()
    {
        base.OnAwake();
        original_Pos = Transform.LocalPosition;
        original_Rotation = Transform.LocalRotation;
    }

    public override void OnInit()
    {
        base.OnInit();
        if (!IsOwn)
        {
            ResetPose();
            return;
        }

        if (!IsBeingDrawn)
            return;

        InputBlock.DoReloading = false;
        ContinueNarrowView();
        MuzzleName = FirstPersonFlash;
        PrepareFlashes(FirePos, PreparedFlashes);
        // Shots that pass an enemy this closely still hit.
        if (Owner!._PlayerCamera.OrNull() is { } camera)
            camera.radious = PlayerCamera.radiousBagic * _Data.Accuracy / 100;
    }

    public override void Init(Character player, ushort enchant_grade)
    {
        base.Init(player, enchant_grade);
        RecoilData = GetRecoil(_Data.Recoil);
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        if (IsOwn)
            MoveModel();
    }

    public override void OnRemove()
    {
        base.OnRemove();
        if (IsOwn)
            EndAim();

        HideFlashes();
    }

    protected virtual void HideFlashes() => HideAll(FirePos);

    protected static void HideAll(Transform muzzle)
    {
        for (var i = 0; i < muzzle.ChildCount; i++)
            muzzle.Child(i).Owner.SetActive(false);
    }

    /// <summary>
    /// Creates the flashes for the first shots, so that they don't have to be created during a fight.
    /// </summary>
    protected void PrepareFlashes(Transform muzzle, int count)
    {
        if (muzzle == null || muzzle.ChildCount > 0)
            return;

        for (var i = 0; i < count; i++)
            Flash(muzzle, search: false, isSeen: true);

        HideAll(muzzle);
    }

    /// <summary>Shows a muzzle flash and plays the sound of the shot.</summary>
    /// <param name="search">Whether to reuse a flash that has ended.</param>
    /// <param name="isSeen">Whether the player can see the flash. If not, only the sound is played.</param>
    void Flash(Transform muzzle, bool search, bool isSeen)
    {
        var flash = Effect.Create(MuzzleName, _Data.SoundAttack, muzzle, search: search, openEffect: isSeen);
        if (flash is null)
            return;

        flash.m_playTimeForLoop = FlashTime;
        flash.SetDistance(ShotDistance);
        Util.ChangeLayer(flash.Owner, IsOwn ? LayerName.FirstPerson : LayerName.Default);
        flash.Transform.LocalPosition = default;
        flash.Transform.LocalRotation = Quaternion.Identity;
        flash.Transform.RotateLocal(Vector3.UnitZ, Random.Shared.Between(0, 180));
    }

    /// <summary>Plays only the sound of a shot.</summary>
    protected void PlayShot()
    {
        if (Effect.Create("Sound3D", _Data.SoundAttack, FirePos) is not { } shot)
            return;

        shot.m_playTimeForLoop = FlashTime;
        shot.SetDistance(ShotDistance);
    }

    /// <summary>Shows the muzzle flash and the cartridge of a shot, and plays its sound.</summary>
    public virtual void Muzzle()
    {
        if (FirePos != null)
            Muzzle(FirePos, CartridgePos, isLeft: false);
    }

    protected void Muzzle(Transform pos, Transform? cartridge, bool isLeft)
    {
        const float nearDistance = 15;
        const float maxAngle = 65;
        const float maxFlashAngle = 70;

        var angle = 0f;
        if (Character.MyPlayer.OrNull()?._PlayerCamera.OrNull()?.Transform is { } camera)
        {
            var toMuzzle = pos.Position - camera.Position;
            angle = KXO_Math.instance.GetAngleByTwoVector(camera.Forward, toMuzzle);
            // Shots of other players can be heard up to ShotDistance only if they are in front of the camera. All
            // others are silent beyond nearDistance.
            if (!IsOwn && toMuzzle.Length() > nearDistance && angle > maxAngle)
                return;
        }

        MuzzleName = IsOwn ? FirstPersonFlash : ThirdPersonFlash;
        Flash(pos, search: true, isSeen: angle <= maxFlashAngle);
        if (IsOwn && cartridge != null && ThrowsShells)
            ThrowShell(cartridge, isLeft);
    }

    /// <summary>Revolver-like shotguns, the rubber band gun and the flintlock pistol eject no cartridges.</summary>
    bool ThrowsShells =>
        !(WeaponType == PlayerAnimator.ThirdType.Revolver && _Data._Group == Group.ShotGun)
        && !OriginName.Contains("RUBBER BAND GUN") && !OriginName.Contains("Flintlock");

    void ThrowShell(Transform cartridge, bool isLeft)
    {
        if (!Cartridge.IsBig(this))
        {
            Cartridge.Create(cartridge, this, isLeft);
            return;
        }

        // The cartridge keeps the player's own movement.
        var owner = Owner!.Transform;
        var direction = Owner.Move.OrNull()?.m_currentDir ?? default;
        var playerVelocity =
            (owner.Forward * direction.Z + owner.Right * direction.X) * Owner.Status.Current.MoveSpeed;
        var sideways = owner.Right * (isLeft ? -1 : 1);
        var forward = owner.Forward * Random.Shared.Between(0, 3);
        var velocity = playerVelocity + owner.Up + sideways + forward;
        Cartridge.Create(velocity, cartridge.Position, owner.Forward, this);
    }

    public override void FireReceive()
    {
        if (IsOwn)
            return;

        Animation?.Set(PlayerAnimator.AnimationType.Fire, WeaponType);
        Muzzle();
    }

    public override void Unequip(Action a)
    {
        base.Unequip(a);
        StopRoutine(m_aimedShot);
        reloadRequest.End();
        StopReloadSound();
    }

    /// <summary>Called when something interrupts the reload.</summary>
    public void StopReloadSound()
    {
        m_relaod.OrNull()?.Remove();
        m_relaod = null;
    }

    /// <summary>Requests a reload from the server. Its answer starts the reload.</summary>
    protected void ReloadTry()
    {
        SetFireSpeed(1);
        if (reloadRequest.IsWaiting || InputBlock.Reload || CurrentMagazine == _Data.Magazine || ExtraBullet == 0)
            return;

        StopAimAssist();
        LowerGun();
        InputBlock.DoReloading = true;
        // If there is no answer, the player can aim again after a second.
        reloadRequest.Send(
            this, attempts: 2, () => InGameSend.InputKey(KeyEvent.Reload, down: true, exceptMine: false),
            giveUp: () => InputBlock.DoReloading = false);
    }

    public override void ReloadReceive()
    {
        reloadRequest.End();
        if (IsOwn)
        {
            InputBlock.Fire = InputBlock.Reload = true;
            // If the player fired while waiting for the answer, that shot is cut short, and with it the moment that
            // would allow input again.
            StopRoutine(m_aimedShot);
            InputBlock.Change = false;
        }

        if (SoundDelayReload > 0)
            StartRoutine(Later());
        else
            PlayReload(-SoundDelayReload);

        m_reloadBlock = true;
        SetFireSpeed(1);
        Animation?.Set(PlayerAnimator.AnimationType.Reload, WeaponType);
        Animation?.Event(PlayerAnimator.AnimationType.Reload, AnimationEnd, () =>
        {
            if (IsOwn)
                InputBlock.Fire = InputBlock.Reload = InputBlock.DoReloading = false;

            ReloadBullet();
        });

        IEnumerator Later()
        {
            yield return Wait.Seconds(SoundDelayReload);
            PlayReload(0);
        }
    }

    void PlayReload(float offset)
    {
        const float volume = 0.5f;
        m_relaod = Effect.Create("Sound3D", _Data.SoundReload, Transform, offset);
        m_relaod?.SetVolume(volume);
        m_relaod?.SetDistance(ReloadDistance);
    }
}
