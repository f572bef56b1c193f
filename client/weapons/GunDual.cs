using System.Numerics;

namespace Ironveil.Client;

/// <summary>A pair of guns that fire in turn.</summary>
public class GunDual : Gun
{
    /// <summary>One gun of the pair.</summary>
    [TemplateData]
    public class Info
    {
        public Transform obj = null!;
        public Transform Muzzle = null!;
        public Transform Cartridge = null!;
    }

    /// <summary>The number of muzzle flashes that are created in advance for each gun.</summary>
    const int ReadyFlashes = 6;

    /// <summary>The fraction of the shot's animation after which the weapon can be reloaded and changed.</summary>
    const float ShotEnd = 0.2f;

    /// <summary>Seconds between two shots of a pair without a rate of fire. There is none at the moment.</summary>
    const float SlowestShot = 1;

    public Info Right = new();
    public Info Left = new();

    [Optional] public SceneObject? WeaponBody2;
    [NotStored] public SceneObject? EnchantEffect2;

    /// <summary>Whether the left gun fires the next shot.</summary>
    [NotStored] public bool m_isLeft;

    /// <summary>The frame of the last shot.</summary>
    int shotFrame = -1;

    /// <summary>Seconds until the next shot, no matter which gun fires it.</summary>
    public float m_fireCooldownLeft { get; set; }

    protected override bool HasAimView => false;

    public override void OnInit()
    {
        base.OnInit();
        if (IsOwn && IsBeingDrawn)
        {
            PrepareFlashes(Right.Muzzle, ReadyFlashes);
            PrepareFlashes(Left.Muzzle, ReadyFlashes);
        }

        // The copy in the local player's hand has no owner.
        if (!IsFirstPerson && (Owner ?? Character.MyPlayer.OrNull())?.LeftHand.OrNull() is { } hand)
            SetEnable(hand);
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        if (m_fireCooldownLeft > 0)
            m_fireCooldownLeft = MathF.Max(m_fireCooldownLeft - Clock.Delta, -MaxDelay);
    }

    /// <summary>A pair of guns can't be aimed, so there is nothing to move.</summary>
    protected override void MoveModel()
    {
    }

    public override void OnRemove()
    {
        base.OnRemove();
        if (!IsFirstPerson)
            Left.obj.SetParent(Transform);
    }

    protected override void HideFlashes()
    {
        HideAll(Right.Muzzle);
        HideAll(Left.Muzzle);
    }

    public override void OnEffectSet_1(byte grade)
    {
        base.OnEffectSet_1(grade);
        SetEnchant(WeaponBody2, ref EnchantEffect2, grade);
    }

    public override void ShowEnchant()
    {
        base.ShowEnchant();
        if (EnchantEffect2 is not null)
            ShowWeaponeEnchantEffect(EnchantEffect2);
    }

    public override void HideEnchant(Character player)
    {
        base.HideEnchant(player);
        HideEnchant(player, EnchantEffect2);
    }

    /// <summary>Puts the left gun into a left hand. Its model is that of the right gun, mirrored and turned.</summary>
    public void SetEnable(Transform parent)
    {
        Left.obj.SetParent(parent, keepWorld: false);
        Left.obj.LocalPosition = new Vector3(-0.4f, 0, -0.1f);
        Left.obj.LocalEuler = new Vector3(0, 0, 180);
        Left.obj.LocalScale = new Vector3(-0.5f);
    }

    public override void Input()
    {
        if (InputManager.GetKey(KeyEvent.Fire))
            FireLeft();

        if (InputManager.GetKeyUp(KeyEvent.Fire))
            FireUp();

        if (InputManager.GetKeyDown(KeyEvent.Reload) && Owner is { isObserver: false })
            ReloadTry();
    }

    /// <summary>Fires the gun whose turn it is.</summary>
    public void FireLeft()
    {
        // The fire key and auto fire may both request a shot in the same frame.
        if (InputBlock.Fire || Clock.Frame == shotFrame || m_fireCooldownLeft > 0)
            return;

        shotFrame = Clock.Frame;
        // What is left of the last cooldown counts, so that the rate of fire is the same at every frame rate.
        m_fireCooldownLeft += FireCooldown;
        FireSendTry();
    }

    /// <summary>Both guns share the cooldown in <see cref="FireLeft"/>.</summary>
    protected override bool MayFire => true;

    public override void DoFireSendTry()
    {
        if (!IsOwn || Owner!._PlayerCamera.OrNull() is not { } camera)
            return;

        if (CurrentMagazine <= 0)
        {
            ReloadTry();
            return;
        }

        FireSend(StatusSystem.GunRange, Aim(camera));
        EndShot(camera);
        if (_Data.RoundsPerMinute == 0)
            m_fireCooldownLeft = SlowestShot;

        var isLeft = m_isLeft;
        var shot = FireHand();
        Animation?.Event(shot, ShotEnd, () =>
        {
            InputBlock.Reload = InputBlock.Change = false;
            // Has no effect, because a pair only waits for m_fireCooldownLeft.
            if (!isLeft)
                m_fireCooldownRight = 0;
        });
    }

    public override void FireReceive()
    {
        if (!IsOwn)
            FireHand();
    }

    /// <summary>Shows the shot of the gun whose turn it is.</summary>
    PlayerAnimator.AnimationType FireHand()
    {
        var hand = m_isLeft ? Left : Right;
        var shot = m_isLeft ? PlayerAnimator.AnimationType.Fire2 : PlayerAnimator.AnimationType.Fire;
        Muzzle(hand.Muzzle, hand.Cartridge, m_isLeft);
        Animation?.Set(shot, WeaponType);
        m_isLeft = !m_isLeft;
        return shot;
    }
}
