namespace Ironveil.Client;

/// <summary>
/// The weapons that a character brought into the match, and the one in its hand. When the local player changes the
/// weapon, the request goes to the server. The change happens when the server answers, for everybody in the same way.
/// </summary>
public partial class Inventory
{
    /// <summary>The names of the weapons in a loadout, null for an empty slot, and their enchantment grades.</summary>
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
    readonly RepeatedRequest weaponRequest = new();
    readonly RepeatedRequest typeReport = new();
    InGameUI? ingameUI;

    /// <summary>The grade of <see cref="DefaultWeapon"/>.</summary>
    ushort defaultGrade;

    public Inventory(Character owner)
    {
        m_owner = owner;
        WeaponUI = Display?.weaponInfoUI.OrNull();
    }

    public WeaponInfoUI? WeaponUI { get; private set; }

    /// <summary>The weapons of the current loadout, by <see cref="MatchSlot"/>.</summary>
    public Weapon?[] Weapons { get; private set; } = new Weapon?[MatchSlot.Count];

    /// <summary>The enchantment grades of <see cref="Weapons"/>.</summary>
    public ushort[] Enchants { get; private set; } = new ushort[MatchSlot.Count];

    /// <summary>The weapons of each loadout.</summary>
    public List<Weapon?[]> TypeList { get; } = [];

    /// <summary>The enchantment grades of each loadout.</summary>
    public List<ushort[]> EnchantList { get; } = [];

    /// <summary>The current loadout.</summary>
    public TypeValue m_currentType { get; private set; }

    /// <summary>The primary weapon when the loadout was selected.</summary>
    public Weapon? DefaultWeapon { get; private set; }

    /// <summary>The weapon in the hand.</summary>
    public Weapon? CurrentWeapon { get; private set; }

    /// <summary>The grenades of the event mode, by <see cref="GrenadeType"/>.</summary>
    public Grenade?[] EventGrenades { get; private set; } = new Grenade?[4];

    /// <summary>Null for remote players.</summary>
    InGameUI? Display => !m_owner.IsMine ? null : ingameUI = ingameUI.OrNull() ?? InGameUI.instance;

    /// <summary>The parent of weapon models.</summary>
    Transform? Holder => m_owner.IsMine ? m_owner._PlayerCamera.OrNull()?.Transform : m_owner.RightHand;

    /// <summary>Adds a loadout.</summary>
    public void SetType(Data data)
    {
        Weapons = new Weapon?[MatchSlot.Count];
        Enchants = new ushort[MatchSlot.Count];
        if (Util.IsEventMode())
        {
            SetEventGrenades();
        }
        else
        {
            Set(data.Weapon1, MatchSlot.Primary, data.Weapon1_enchant_grade);
            Set(data.Weapon2, MatchSlot.Secondary, data.Weapon2_enchant_grade);
            Set(data.Weapon3, MatchSlot.Melee, data.Weapon3_enchant_grade);
            Set(data.Throw1, MatchSlot.Grenade, enchant_grade: 0);
            Set(data.Throw2, MatchSlot.Smoke, enchant_grade: 0);
            Set(data.Throw3, MatchSlot.Flash, enchant_grade: 0);
        }

        TypeList.Add(Weapons);
        EnchantList.Add(Enchants);
    }

    void SetEventGrenades()
    {
        EventGrenades = new Grenade?[GrenadeRules.EventGrenades.Length];
        for (var i = 0; i < GrenadeRules.EventGrenades.Length; i++)
        {
            Set(GrenadeRules.EventGrenades[i], i, enchant_grade: 0);
            if (Weapons[i] is not Grenade grenade)
                continue;

            EventGrenades[i] = grenade;
            grenade.EventGrenadeType = (GrenadeType)i;
            // All but the first must be bought in the match.
            if (i > 0)
                grenade._Data.Magazine = grenade.CurrentMagazine = 0;
        }
    }

    /// <summary>Puts a weapon into a slot. An unknown weapon leaves the slot unchanged.</summary>
    public void Set(string? value, int index, ushort enchant_grade)
    {
        if (string.IsNullOrEmpty(value) || CreateModel(value) is not { } weapon)
            return;

        Weapons[index] = weapon;
        weapon.Init(m_owner, enchant_grade);
        TeamColors.Apply(weapon.Transform.Owner, m_owner.GetTeamFlag());
        // Hidden until the character draws it.
        weapon.Remove();
        Enchants[index] = enchant_grade;
    }

    /// <summary>Gets a weapon model from the pool, for the hand or the first-person view.</summary>
    Weapon? CreateModel(string name)
    {
        if (m_owner.IsMine && !name.Contains(WeaponNames.FirstPersonMark))
            name += WeaponNames.FirstPersonMark;

        return PoolingManager.Weapon.Create(name, Holder, search: true);
    }

    /// <summary>
    /// Called when the local player has selected another loadout. Unlike a change of the weapon in the hand, this
    /// doesn't wait for the server.
    /// </summary>
    public void ChangeType(TypeValue value)
    {
        if (!HasSet(value))
            return;

        ReceiveType(value);
        if (m_owner.IsMine)
            ReportType();
    }

    /// <summary>
    /// Tells the server the loadout for the next life. It never answers, so this is said a few times.
    /// </summary>
    public void ReportType()
    {
        const int times = 3;
        typeReport.Send(m_owner, times, () => InGameSend.WeaponType((int)m_currentType));
    }

    /// <summary>
    /// Switches to another loadout. The current weapon stays in the hand until the next one is drawn.
    /// </summary>
    public void ReceiveType(TypeValue value)
    {
        if (!HasSet(value))
            return;

        // If the player has picked up a primary weapon, the old loadout gets its own one back. In survival, players
        // only have what they have picked up, so they keep it.
        if (DefaultWeapon != null && !Util.IsSurvivorMode())
        {
            Weapons[MatchSlot.Primary] = DefaultWeapon;
            Enchants[MatchSlot.Primary] = defaultGrade;
        }

        m_currentType = value;
        Weapons = TypeList[(int)value];
        Enchants = EnchantList[(int)value];
        DefaultWeapon = Weapons[MatchSlot.Primary];
        defaultGrade = Enchants[MatchSlot.Primary];
        if (!Util.IsSurvivorMode())
            RestoreGrades();

        SetUI();
    }

    /// <summary>
    /// Loadouts with the same weapon share its model. In another loadout, or picked up, it may have had another grade.
    /// </summary>
    void RestoreGrades()
    {
        for (var slot = 0; slot < MatchSlot.Count; slot++)
        {
            if (Weapons[slot].OrNull() is { } weapon and not Grenade)
                weapon.RestoreGrade((byte)Enchants[slot]);
        }
    }

    public bool HasSet(TypeValue value) => (int)value >= 0 && (int)value < TypeList.Count;

    /// <summary>Shows the local player's weapons on the display.</summary>
    public void SetUI()
    {
        if (!m_owner.IsMine)
            return;

        WeaponUI?.SetWeaponData(Weapons, TypeList);
        WeaponUI?.ChangeWeaponSet((int)m_currentType);
        Display?.weaponChangeUI.OrNull()?.SetWeaponeChange(Weapons);
        if (!Util.IsSurvivorMode() && (int)m_currentType < EnchantList.Count)
            Display?.weaponInfoUI.OrNull()?.ShowEnchants(EnchantList[(int)m_currentType]);
    }
}
