namespace Ironveil.Client;

/// <summary>The weapons that a character brought into the match, and the one in its hand.</summary>
[Later]
public partial class Inventory
{
    /// <summary>A weapon set.</summary>
    public enum TypeValue
    {
        A = 0,
        B = 1,
        C = 2,
        D = 3,
        None = 4,
    }

    /// <summary>Names of the weapons of a set; null for an empty slot.</summary>
    public struct Data
    {
        public string? Weapon1;
        public string? Weapon2;
        public string? Weapon3;
        public string? Throw1;
        public string? Throw2;
        public string? Throw3;
        public ushort Weapon1_enchant_grade;
        public ushort Weapon2_enchant_grade;
        public ushort Weapon3_enchant_grade;
    }

    readonly Character m_owner;

    public Inventory(Character owner) => m_owner = owner;

    public WeaponInfoUI? WeaponUI { get; private set; }

    /// <summary>The six slots of the set in use: main weapon, second weapon, knife, three kinds of grenades.</summary>
    public Weapon?[] Weapons { get; private set; } = new Weapon?[6];

    public ushort[] Enchants { get; private set; } = new ushort[6];

    /// <summary>The slots of each set.</summary>
    public List<Weapon?[]> TypeList { get; } = [];

    public List<ushort[]> EnchantList { get; } = [];

    public TypeValue m_currentType { get; private set; }

    public Weapon? DefaultWeapon { get; private set; }

    /// <summary>The one in the hand.</summary>
    public Weapon? CurrentWeapon { get; private set; }

    /// <summary>In the event mode, by <see cref="GrenadeType"/>.</summary>
    public Grenade?[] EventGrenades { get; private set; } = new Grenade?[4];

    /// <summary>Adds a weapon set.</summary>
    public void SetType(Data data)
    {
    }

    public void Set(string? value, int index, ushort enchant_grade)
    {
    }

    /// <summary>The own player chose another set.</summary>
    public void ChangeType(TypeValue value)
    {
    }

    public void ReceiveType(TypeValue value)
    {
    }

    public void SetUI()
    {
    }

    /// <summary>Every frame in which the own player may act.</summary>
    public void UpdateInput()
    {
    }

    public void CheckNextWeapon(KeyEvent key)
    {
    }

    /// <summary>The server says that the weapon of this key is to be drawn.</summary>
    public void Receive(KeyEvent k)
    {
    }

    public void SetWeapon(int value)
    {
    }

    public void ChangeWeapon(string goal)
    {
    }

    public void Revive()
    {
    }

    public void OtherDeath()
    {
    }

    public void DeathMine()
    {
    }

    public void Hide()
    {
    }
}
