/*
 * Holds the widgets of the weapon slots and of the weapon set popup, with the current indices and
 * mode beside them. The arrays start empty, so an index is valid only once they have been filled.
 */
namespace Ironveil.Client;

/// <summary>The own player's weapons, with rounds and weapon set.</summary>
[Later]
public class WeaponInfoUI : Component
{
    /// <summary>Pictures and names of the weapons of a set.</summary>
    [TemplateData]
    public class SLOTDATA
    {
        public Image[] images = [];
        public Text[] names = [];
    }

    /// <summary>An entry for each slot.</summary>
    public SceneObject[] Weapons = [];
    public SceneObject[] SelectImg = [];

    /// <summary>Covers of empty slots.</summary>
    public SceneObject[] BlindImg = [];
    public Image[] WeaponImg = [];
    public Text[] BulletCount = [];
    public Text[] WeaponName = [];
    public Text uiWeaponSet = null!;
    public Image[] grenadeImgs = [];
    public SceneObject weaponSetObj = null!;
    public SceneObject weaponSlotPop = null!;
    public SceneObject grenadeBG = null!;
    public SceneObject baseObj = null!;
    public Text[] ShowEnchant = [];

    /// <summary>A row for each weapon set.</summary>
    public Transform[] slotObjs = [];
    public SLOTDATA[] sloData = [];

    /// <summary>
    /// Starts at 0, which is also a valid index, so 0 alone doesn't tell whether a weapon has been
    /// chosen.
    /// </summary>
    [NotStored] public int curWeaponIdx;
    [NotStored] public int WeaponSlotIdx;
    /// <summary>
    /// Starts at the invalid mode, so a new component doesn't claim a real one.
    /// </summary>
    [NotStored] public EGameModeType current_mode = EGameModeType.INVALID_MODE_TYPE;

    public void SetModeInit(EGameModeType mode)
    {
    }

    /// <summary>
    /// Entries can be null, both in weapons and in each array of the list, so check each one before
    /// use.
    /// </summary>
    public void SetWeaponData(Weapon?[] weapons, List<Weapon?[]> list)
    {
    }

    public void OnClick_WeaponTap(int index, Weapon? weapon, Weapon?[] InWeapons)
    {
    }

    public void SetBulletCount(Weapon weapon, int index)
    {
    }

    public void SetSurvivorBomb()
    {
    }

    public void AppearChangeBtn(bool active)
    {
    }

    public void ChangeWeaponSet(int idx)
    {
    }

    public void ShowEnchants(ushort[] Enchants)
    {
    }

    /// <summary>
    /// InGameUI.SetWeaponeEnchantText forwards here with a byte grade, which widens to ushort
    /// without loss.
    /// </summary>
    public void SetEnchant(int Weapon, ushort Enchant)
    {
    }

    public void OnClick_WeaponSlotPop()
    {
    }

    public void OnClick_ChangeWeaponSet(int index)
    {
    }

    public void InitSlotPopup()
    {
    }
}
