using System.Collections;

namespace Ironveil.Client;

/// <summary>
/// A weapon in a hand or in the first-person view. It stays in the weapon pool for the whole match: drawing takes it
/// out and putting it away returns it, with its remaining rounds.
/// </summary>
public partial class Weapon : PersonModel
{
    public enum Group
    {
        None = 0,
        Knife = 111,
        Pistol = 112,
        ShotGun = 113,
        SMG = 114,
        Rifle = 115,
        SW = 116,
        Sniper = 117,
        RPG = 118,
        Grenade = 119,

        /// <summary>Machine guns with several barrels. The game treats them like <see cref="SW"/>.</summary>
        Rotary = 120,
        Grenade1 = 121,
        Grenade2 = 122,
    }

    /// <summary>The distance in metres from which drawing a weapon can't be heard.</summary>
    const float AppearDistance = 10;

    /// <summary>
    /// If a shot is late, the next one comes earlier by the same time, but at most by this many seconds. Shots that are
    /// missed during a longer pause are lost.
    /// </summary>
    protected const float MaxDelay = 0.05f;

    /// <summary>The end of an animation, as a fraction of its length.</summary>
    protected const float AnimationEnd = 1;

    /// <summary>How it is held.</summary>
    public PlayerAnimator.ThirdType WeaponType;

    /// <summary>
    /// Seconds from the start of reloading to its sound. A negative value skips the start of the sound.
    /// </summary>
    public float SoundDelayReload;

    /// <summary>
    /// Seconds from the start of drawing the weapon to its sound. A negative value skips the start of the sound.
    /// </summary>
    public float SoundDelayAppear;
    public bool isWaterGun;

    /// <summary>The part that shows the enchantment effect.</summary>
    [Optional] public SceneObject? WeaponBody;

    [NotStored] public Data _Data = new();
    [NotStored] public Recoil.Data RecoilData = new();

    /// <summary>Seconds between two shots.</summary>
    [NotStored] public float FireCooldown;

    /// <summary>
    /// Whether reloading is blocked: during a reload, while the weapon is put away, and for the local player also
    /// while it is drawn.
    /// </summary>
    [NotStored] public bool m_reloadBlock;

    /// <summary>The sound of drawing the weapon.</summary>
    [NotStored] public Effect? m_appear;

    /// <summary>Only set for the local player.</summary>
    [NotStored, Unused] public WeaponInfoUI? m_weaponinfoui;

    /// <summary>
    /// How early the next shot is, in seconds; negative if it is late. The following cooldown compensates for it.
    /// </summary>
    float earliness;

    /// <summary>The serial number of the item displayed in the lobby.</summary>
    [NotStored] public int My_ASN;

    /// <summary>
    /// For the local player: the copy in the hand, of which only the shadow is visible until the player dies.
    /// </summary>
    public Weapon? Third { get; set; }

    /// <summary>
    /// The character that holds it. It hides the Owner of all components, the scene object, which is Transform.Owner
    /// here.
    /// </summary>
    public new Character? Owner { get; set; }

    /// <summary>Its name in the table.</summary>
    public string OriginName { get; set; } = "";

    /// <summary>Seconds until the next shot.</summary>
    public float m_fireCooldownRight { get; set; }

    protected bool IsOwn => Owner is { IsMine: true };

    /// <summary>Whether this is the first-person model and not the one in the hand.</summary>
    protected bool IsFirstPerson => name.Contains(WeaponNames.FirstPersonMark);

    /// <summary>
    /// Whether the hand is empty, so that this weapon is about to be drawn. Weapons are also created only to fill a
    /// slot. Those must not start an animation: it would cancel what follows the current one, such as allowing input.
    /// </summary>
    protected bool IsBeingDrawn => Owner?.Inven?.CurrentWeapon.OrNull() is null;

    protected PlayerAnimator? Animation => Owner?.AnimatorManager;

    /// <summary>Prepares a template.</summary>
    public virtual void Reset()
    {
        var isFirstPerson = Name.Contains(WeaponNames.FirstPersonMark);
        if (isFirstPerson && Transform.Owner.GetBelow<Animator>(includeHidden: true) is null)
            Add<Animator>();
    }

    protected override void WhenTemplateRead() => Reset();

    public override void OnAwake()
    {
        base.OnAwake();
        OriginName = WeaponNames.BaseName(name).Replace("(Clone)", "");
        FindHands();
    }

    public override void OnInit()
    {
        ShowBulletUI();
        if (IsOwn)
            TakeThird();

        if (IsBeingDrawn)
            Animation?.Set(PlayerAnimator.AnimationType.Idle, WeaponType);
    }

    public override void OnUpdate()
    {
        earliness = 0;
        if (m_fireCooldownRight <= 0)
            return;

        m_fireCooldownRight -= Clock.Delta;
        var isNearestFrame = m_fireCooldownRight < Clock.Delta / 2;
        if (!isNearestFrame)
            return;

        earliness = MathF.Max(m_fireCooldownRight, -MaxDelay);
        m_fireCooldownRight = 0;
    }

    /// <summary>
    /// Starts the cooldown until the next shot. The average rate of fire is the same at every frame rate.
    /// </summary>
    protected void StartCooldown() => m_fireCooldownRight = FireCooldown + earliness;

    public override void OnRemove()
    {
        Third.OrNull()?.Remove();
        Third = null;
    }

    /// <summary>Gives it to a character, with its values and full magazines.</summary>
    public virtual void Init(Character player, ushort enchant_grade)
    {
        const float slowestCooldown = 2;

        // The rate in the table is the average in a fight, including pauses.
        const float cooldownFactor = 0.8f;

        Owner = player;
        _Data = GetData(OriginName, enchant_grade);
        RaiseReward(enchant_grade);
        PoolingManager.SetShader(this);
        if (IsBeingDrawn)
            Animation?.Set(PlayerAnimator.AnimationType.Idle, WeaponType);

        if (this is Sniper && _Data.Zoom == 0)
            _Data.Zoom = 1;

        const float secondsPerMinute = 60;
        FireCooldown = _Data.RoundsPerMinute >= 1
            ? secondsPerMinute / _Data.RoundsPerMinute * cooldownFactor
            : slowestCooldown;
        if (IsOwn)
        {
            ChangeLayer(LayerName.FirstPerson);
            m_weaponinfoui = player.m_InGameUI.OrNull()?.weaponInfoUI;
            // A new weapon had no owner when OnInit ran, so it has no copy yet. When the weapon is drawn, OnInit finds
            // the same copy in the pool, with its effect.
            if (Third == null && TakeThird() is { } third)
            {
                third.OnEffectSet_1((byte)enchant_grade);
                third.HideEnchant(player);
            }
        }
        else
        {
            OnEffectSet_1((byte)enchant_grade);
            ShowEnchant();
        }

        ExtraBullet = _Data.MaxBullet;
        CurrentMagazine = _Data.Magazine;
        ReloadBullet();
    }

    /// <summary>
    /// Puts a copy into the local player's hand. It casts the shadow, and is visible after the player's death.
    /// </summary>
    Weapon? TakeThird()
    {
        Third = PoolingManager.Weapon.Create(OriginName, Owner!.RightHand, search: true);
        Third?.MaterialInvisible();
        return Third;
    }

    /// <summary>Draws the weapon.</summary>
    public void Equip()
    {
        var speed = Animation?.GetSpeed ?? 1;
        // Other players may have drawn it before the animation ends here, so their reloads are not blocked.
        m_reloadBlock = IsOwn;
        if (SoundDelayAppear > 0)
            StartRoutine(Later());
        else
            PlayAppear(-SoundDelayAppear / speed);

        if (IsOwn)
        {
            ShowToOwner();
            InputBlock.Fire = InputBlock.Reload = true;
            InputBlock.Change = false;
        }

        Animation?.Set(PlayerAnimator.AnimationType.Equip, WeaponType);
        Animation?.Event(PlayerAnimator.AnimationType.Equip, AnimationEnd, () =>
        {
            m_reloadBlock = false;
            if (IsOwn)
                InputBlock.Fire = InputBlock.Reload = false;
        });

        IEnumerator Later()
        {
            yield return Wait.Seconds(SoundDelayAppear / speed);
            PlayAppear(0);
        }
    }

    void PlayAppear(float offset)
    {
        if (!TurnOff_UI.SoundOn)
            return;

        m_appear = Effect.Create("Sound3D", _Data.SoundAppear, Transform, offset);
        m_appear?.SetDistance(AppearDistance);
    }

    /// <summary>Puts the weapon away.</summary>
    /// <param name="a">Called afterwards, unless the owner dies first.</param>
    public virtual void Unequip(Action a)
    {
        StopAppear();
        // An answer to an earlier reload request must not keep the weapon in the hand.
        m_reloadBlock = true;
        if (IsOwn)
            InputBlock.Fire = InputBlock.Reload = InputBlock.Change = true;

        Animation?.Set(PlayerAnimator.AnimationType.Unequip, WeaponType);
        if (IsOwn)
            Animation?.Event(PlayerAnimator.AnimationType.Unequip, AnimationEnd, End);
        else
            Owner?.StartRoutine(EndLater());

        // Other actions of a remote player, such as a late shot, may replace the animation before it ends.
        IEnumerator EndLater()
        {
            yield return Wait.Seconds(Animation?.UnequipTime ?? 0);
            End();
        }

        void End()
        {
            // Without hit points, a player may still be alive. The server decides, and may restore them.
            if (Owner is { HasDied: false, Status.IsWatch: false })
                a();
        }
    }

    protected void StopAppear()
    {
        if (m_appear is { IsActive: true })
            m_appear.Remove();

        m_appear = null;
    }

    /// <summary>Called when an animation of the owner has started.</summary>
    public virtual void ReceiveEvent(PlayerAnimator.AnimationType a, PlayerAnimator.ThirdType w)
    {
    }

    /// <summary>Called when the server reports that the owner is reloading.</summary>
    public void ReloadReceiveTry()
    {
        if (!m_reloadBlock)
            ReloadReceive();
    }

    /// <summary>Starts to reload.</summary>
    public virtual void ReloadReceive()
    {
    }
}
