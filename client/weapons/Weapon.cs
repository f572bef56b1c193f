namespace Ironveil.Client;

/// <summary>A weapon in a hand or before the own player's eye.</summary>
[Later]
public partial class Weapon : PersonModel
{
    /// <summary>The weapon's row of the table Weapon.</summary>
    public class Data
    {
        public int Damage;
        public int Weight;

        /// <summary>Rounds in the magazine.</summary>
        public int Magazine;

        /// <summary>Rounds in reserve.</summary>
        public int MaxBullet;

        /// <summary>Rounds a minute.</summary>
        public int FireDelay;

        /// <summary>Row of the table Recoil.</summary>
        public int Recoil;

        /// <summary>Times the scope enlarges, as a power of 2.</summary>
        public float Zoom;
        public int Accuracy;
        public string Information = "";
        public string SoundAttack = "";
        public string SoundReload = "";
        public string SoundAppear = "";
        public Group _Group;
    }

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
        Grenade1 = 121,
        Grenade2 = 122,
    }

    /// <summary>Whether the options show enchant effects; -1 before somebody looked.</summary>
    public static int isEncantEffectOn = -1;

    /// <summary>How it is held.</summary>
    public PlayerAnimator.ThirdType WeaponType;

    /// <summary>Seconds; below 0 the sound starts inside the clip.</summary>
    public float SoundDelayReload;
    public float SoundDelayAppear;
    public bool isWaterGun;

    /// <summary>The part that shows the enchant effect.</summary>
    [Optional] public SceneObject? WeaponBody;

    [NotStored] public Data _Data = new();
    [NotStored] public Recoil.Data RecoilData = new();
    [NotStored] public SceneObject? EnchantEffect;
    [NotStored] public byte enchantGrade;

    /// <summary>Seconds between two shots.</summary>
    [NotStored] public float FireCooldown;

    /// <summary>A reload is running.</summary>
    [NotStored] public bool m_reloadBlock;
    [NotStored] public Effect? m_appear;

    /// <summary>For the own player only.</summary>
    [NotStored] public WeaponInfoUI? m_weaponinfoui;

    /// <summary>Serial of the item that the lobby shows.</summary>
    [NotStored] public int My_ASN;

    static Weapon() => Host.Forgetting += () => isEncantEffectOn = -1;

    /// <summary>For the own player: the copy in the hand, of which only the shadow shows.</summary>
    public Weapon? Third { get; set; }

    /// <summary>Who holds it. The scene object is that of <see cref="Component.Transform"/>.</summary>
    public new Character? Owner { get; set; }

    /// <summary>Its name in the table.</summary>
    public string OriginName { get; set; } = "";

    /// <summary>Rounds in reserve.</summary>
    public int ExtraBullet { get; set; }

    public int CurrentMagazine { get; set; }

    /// <summary>Seconds until the next shot.</summary>
    public float m_fireCooldownRight { get; set; }

    /// <summary>Prepares a template.</summary>
    public virtual void Reset()
    {
    }

    protected override void WhenTemplateRead() => Reset();

    /// <summary>Puts the enchant effect of a grade on the model.</summary>
    public virtual void OnEffectSet_1(byte grade)
    {
    }

    public virtual void Init(Character player, ushort enchant_grade)
    {
    }

    /// <summary>The fire key, every frame in which the own player may act.</summary>
    public virtual void Input()
    {
    }

    public virtual void FireSendTry()
    {
    }

    /// <summary>An animation of the holder began.</summary>
    public virtual void ReceiveEvent(PlayerAnimator.AnimationType a, PlayerAnimator.ThirdType w)
    {
    }

    public virtual void FireDown()
    {
    }

    public virtual void FireUp()
    {
    }

    public virtual void FireReceive()
    {
    }

    public virtual void ReloadReceive()
    {
    }

    public virtual void DoFireSendTry()
    {
    }

    public void Equip()
    {
    }

    public virtual void Unequip(Action a)
    {
    }

    public Data GetData(string weapon, ushort enchant_grade) => new();

    /// <summary>Fills magazine and reserve.</summary>
    public void InitBullet()
    {
    }

    public void Enchat_Change(byte Enchant)
    {
    }

    public void UseSurvivor_AddBullet()
    {
    }

    /// <summary>Moves rounds from the reserve into the magazine.</summary>
    public void ReloadBullet()
    {
    }

    public void ShowBulletUI()
    {
    }

    /// <summary>The server says that the holder reloads.</summary>
    public void ReloadReceiveTry()
    {
        if (!m_reloadBlock)
            ReloadReceive();
    }

    public static Recoil.Data GetRecoil(int value) => new();
}
