using System.Collections;
using System.Numerics;
using AnimationType = Ironveil.Client.PlayerAnimator.AnimationType;

namespace Ironveil.Client;

/// <summary>A grenade in the hand. Pressing the fire key pulls its pin, and releasing the key throws it.</summary>
public partial class Grenade : Weapon
{
    /// <summary>The throwing speed of the monkey grenade in metres per second.</summary>
    const float MonkeySpeed = 25.5f;

    /// <summary>How far above the line of sight grenades are thrown, as a fraction of the distance.</summary>
    public const float Lift = 0.28f;

    /// <summary>
    /// Moments of the throwing animation, as fractions of its length: the grenade leaves the hand, an empty hand
    /// requests a weapon, the next grenade is ready.
    /// </summary>
    static readonly float[] Moments = [0.2f, 0.5f, 1];

    /// <summary>Hidden from the throw until the next grenade is ready.</summary>
    public SceneObject[] GrenadeObjects = [];

    /// <summary>Whether the pin is pulled.</summary>
    bool m_down;

    /// <summary>Whether the key was released.</summary>
    bool m_up;

    /// <summary>
    /// Whether releasing the key throws at once. Only the first throw after drawing the weapon waits until the arm is
    /// far enough back.
    /// </summary>
    bool m_ready = true;

    /// <summary>Waits until the arm is back, and then throws.</summary>
    Routine? m_routine;

    public GrenadeType EventGrenadeType { get; set; }

    /// <summary>Seconds until the next throw in the event mode.</summary>
    public float EventCooltime { get; set; }

    public override void Init(Character player, ushort enchant_grade)
    {
        base.Init(player, enchant_grade);
        if (!Util.IsSurvivorMode())
            _Data.Magazine = _Data.MaxBullet = StatusSystem.GrenadeNum;

        InitBullet();
    }

    public override void OnInit()
    {
        base.OnInit();
        ResetInit();
    }

    /// <summary>Shows it complete, with its pin.</summary>
    public void ResetInit()
    {
        SetGrenade(true);
        m_down = false;
        m_up = true;
        m_ready = false;
    }

    /// <summary>Shows or hides the grenade in the hand. Those of remote players are always visible.</summary>
    public void SetGrenade(bool value)
    {
        if (Owner is { IsMine: false })
            return;

        foreach (var part in GrenadeObjects)
            part.SetActive(value);
    }

    public override void Unequip(Action a)
    {
        // A throw that started now would replace the animation of putting the grenade away. The next weapon, which
        // unblocks the input, would never be drawn.
        m_routine?.Stop();
        base.Unequip(a);
    }

    public override void FireDown()
    {
        if (EventCooltime > 0)
            return;

        if (CurrentMagazine == 0)
        {
            RequestOtherWeapon();
            return;
        }

        if (m_down)
            return;

        m_down = true;
        m_up = false;
        Play(AnimationType.Fire);
        m_routine?.Stop();
    }

    public override void FireUp()
    {
        if (m_up || Animation?.GetAnimator is not { } hands)
            return;

        // A mouse click lasts at least a frame, so the animation has begun. If another key is set for firing, it can be
        // released earlier. The grenade is then thrown when the key is released the next time.
        var isPinPulled = hands.Current(0).Is(PlayerAnimator.AniType.Fire)
            || hands.Next(0).Is(PlayerAnimator.AniType.Fire);
        if (!isPinPulled)
            return;

        m_up = InputBlock.Change = InputBlock.Fire = true;
        m_routine = StartRoutine(Release());
    }

    IEnumerator Release()
    {
        while (!m_ready)
            yield return null;

        Play(AnimationType.Fire2);
        m_ready = false;
    }

    void Play(AnimationType animation)
    {
        InGameSend.Animation(animation, PlayerAnimator.ThirdType.Grenade);
        Animation?.Set(animation, WeaponType);
        ReceiveEvent(animation, WeaponType);
    }

    public override void ReceiveEvent(AnimationType a, PlayerAnimator.ThirdType w)
    {
        if (a == AnimationType.Fire && IsOwn)
            Animation?.Event(a, 0.5f, () => m_ready = true);

        if (a != AnimationType.Fire2 || Owner is not { } thrower)
            return;

        Shout(thrower);
        if (IsOwn && thrower.Status.IsAlive)
            Animation?.Event(a, Moments, [Throw, CheckEmpty, EndThrow]);
    }

    /// <summary>Warns the player's team.</summary>
    static void Shout(Character thrower)
    {
        if (Util.IsEventMode() || thrower._Gender == Character.Gender.None)
            return;

        var team = Character.MyPlayer.OrNull()?.GetTeamFlag();
        if (team != thrower.GetTeamFlag() || (team == eTEAMFLAG.INDIVIDUAL && !thrower.IsMine))
            return;

        Effect.Radio(thrower._Gender == Character.Gender.Woman ? "fireinthehole_woman" : "fireinthehole_man");
    }

    /// <summary>The grenade flies when the server has confirmed the throw, or a little later.</summary>
    void Throw()
    {
        if (Owner is not { Status.IsAlive: true, _PlayerCamera: { } camera, Inven: { } inventory } thrower)
            return;

        SetGrenade(false);
        UseUp(thrower);
        var isMonkey = Util.IsEventMode() && EventGrenadeType == GrenadeType.CrazyMoneky;
        var speed = isMonkey ? MonkeySpeed : StatusSystem.GrenadeThrowPower;
        // A player who runs forward adds their own speed. In all other cases, 1 is added.
        var isRunningForward = thrower.Move.OrNull() is { IsFront: true };
        speed += isRunningForward ? thrower.Status.Current.MoveSpeed : 1;
        var kind = Array.IndexOf(inventory.Weapons, this) switch
        {
            MatchSlot.Grenade => Type.Bomb,
            MatchSlot.Smoke => Type.Smoke,
            MatchSlot.Flash => Type.Flash,
            _ => Type.None,
        };
        var start = StartOfFlight(camera.Transform);
        var velocity = (camera.GetRay().Direction + Vector3.UnitY * Lift) * speed;
        // A second request could throw a second grenade. Without an answer, at least the player's own client shows it,
        // and reports the explosion.
        var name = OriginName;
        thrower.ThrowRequest.Send(
            thrower, attempts: 1, () => InGameSend.ThrowGrenade(start, velocity, name, _Data.Damage, kind),
            giveUp: () => ProjectileGrenade.Create(start, velocity, name, _Data.Damage, thrower));
    }

    /// <summary>Where a grenade starts to fly: in front of the eyes, but never behind a wall.</summary>
    static Vector3 StartOfFlight(Transform eyes)
    {
        const float distance = 0.5f;
        // More than the size of a grenade, because one that starts right at a wall can slip through. The eyes have a
        // little more space than this.
        const float freeSpace = 0.1f;
        var isBlocked = Physics.Ball(
            eyes.Position, freeSpace, eyes.Forward, out var wall, distance, PersonModel.ObjectLayer);
        return eyes.Position + eyes.Forward * (isBlocked ? wall.Distance : distance);
    }

    /// <summary>In the event mode, throwing starts a cooldown instead of using up a grenade.</summary>
    void UseUp(Character thrower)
    {
        var isEndless = Util.IsSurvivorMode()
            && thrower.BuffManager.isBuffTime(SurvivorItem.SurvivorItemType.EndlessGrenades);
        if (!Util.IsTraining() && !Util.IsEventMode() && !isEndless)
            CurrentMagazine--;

        ShowBulletUI();
        if (!Util.IsEventMode())
            return;

        thrower.m_InGameUI.OrNull()?.grenadeModeUI.ThrowGrenade((int)EventGrenadeType);
        EventCooltime = thrower.m_event.GrenadeInfos[(int)EventGrenadeType].CoolTime;
    }

    void CheckEmpty()
    {
        if (CurrentMagazine != 0)
            return;

        InputBlock.Change = false;
        RequestOtherWeapon();
    }

    void EndThrow()
    {
        InputBlock.Fire = InputBlock.Change = false;
        SetGrenade(true);
        m_down = false;
        m_ready = true;
    }

    /// <summary>Called when the hand is empty. In survival, the player may have no gun.</summary>
    void RequestOtherWeapon()
    {
        SetGrenade(false);
        var key = KeyEvent.Weapon1;
        if (Util.IsSurvivorMode() && Owner?.Inven is { } inventory)
        {
            if (inventory.Weapons[MatchSlot.Primary] == null)
                key = inventory.Weapons[MatchSlot.Secondary] != null ? KeyEvent.Weapon2 : KeyEvent.Weapon3;

            inventory.WeaponUI?.SetSurvivorBomb();
        }

        Owner?.Inven?.Request(key);
    }
}
