namespace Ironveil.Client;

// The loadout that is shown beside the list, and the weapon in the character's hand.
public partial class InventoryUI
{
    const int CharacterText = 1102;
    const int EmptySlotText = 5300;

    /// <summary>The weapons' buttons above the list that a slot leads to.</summary>
    static readonly int[] TabButtonOfSlot = [0, 4, 5, 6, 6, 6];

    /// <summary>In the order of <see cref="Loadouts.ShownSlots"/>.</summary>
    public LoadoutSlot[] slots = [];

    /// <summary>The letter of the loadout.</summary>
    public Text TypeBox = null!;
    public Text characterButtonText = null!;

    /// <summary>The loadout that is shown, and the last one there is.</summary>
    [NotStored] public int ShowType;
    [NotStored] public int MaxType = 1;

    void FitLoadouts()
    {
        Loadouts.Fit();
        MaxType = Math.Max(0, User.kx_ware.Count - 1);
        if (ShowType < 0 || ShowType > MaxType)
            ShowType = 0;

        User.nowViewWeaponType = ShowType;
    }

    /// <summary>Shows the next loadout, or the one before.</summary>
    public void ChangeType(bool add)
    {
        User.nowViewWeaponType = ShowType = (ShowType + (add ? 1 : MaxType)) % (MaxType + 1);
        ChoseType(ShowType, true);
    }

    /// <summary>Draws a loadout.</summary>
    /// <param name="change">The character takes its primary weapon.</param>
    public void ChoseType(int type, bool change)
    {
        TypeBox.Value = "TYPE - " + Loadouts.Letter(ShowType);
        for (var i = 0; i < slots.Length; i++)
            GetShowEqiteStateItem(SerialIn(type < User.kx_ware.Count ? type : 0, Loadouts.ShownSlots[i]), i);

        if (change)
            SetWeapon();
    }

    static int SerialIn(int loadout, int slot) => loadout >= 0 && loadout < User.kx_ware.Count ? User.kx_ware[loadout].iware[slot] : 0;

    /// <summary>Draws an item into the button of that number.</summary>
    public void GetShowEqiteStateItem(int isn, int num)
    {
        var slot = Loadouts.ShownSlots[num];
        var isThrown = Loadouts.ThrownSlots.Contains(slot);
        var isOwned = User.kx_item.TryGetValue(isn, out var item) && ItemLook.IsWeapon(item.itemcode);
        if (isOwned)
        {
            var look = ItemLook.Weapon(item.itemcode);
            var picture = (isThrown ? GetInvenImage("Weapon", look.Name) : null) ?? look.Picture;
            slots[num].DrawButton(picture, look.Caption, item.itemcode, isThrown ? 0 : item.enchant_grade);
        }
        else
        {
            slots[num].DrawButton(null, isThrown || isn != 0 ? "" : GetLanguageText(EmptySlotText), "", 0);
        }

        if (!inSniperMode)
            return;

        slots[num].Lock.SetActive(isThrown || slot == Loadouts.Secondary);
        slots[num].DontUse.SetActive(isOwned && slot == Loadouts.Primary && IsBarredAmongSnipers(item.itemcode));
    }

    public static bool IsBarredAmongSnipers(string code) => ItemLook.WeaponClass(code) == weaponType.AssaultRifle;

    void HideSniperMarks()
    {
        foreach (var slot in slots)
        {
            slot.Lock.SetActive(false);
            slot.DontUse.SetActive(false);
        }
    }

    /// <summary>Lists what fits into a slot, and shows what is in it.</summary>
    public void TouchLeftWeaponeButton(int a)
    {
        MarkSlot(a);
        if (a < 0 || a >= slots.Length)
            return;

        WeaponTab.TouchButton(TabButtonOfSlot[a]);
        if (a == 0)
            StartScrollerBarSet((int)InventoryTab.Primaries);

        SetWeapon2(Loadouts.ShownSlots[a]);
    }

    void MarkSlot(int chosen)
    {
        for (var i = 0; i < slots.Length; i++)
            slots[i].button.IsSelected = i == chosen;
    }

    /// <summary>The character takes the primary weapon, or has empty hands.</summary>
    public void SetWeapon()
    {
        if (!SetWeapon2(Loadouts.Primary))
            EquipManager.SetLobbyWeapon(null, -1);
    }

    /// <summary>The character takes the weapon of a slot; false when there is none.</summary>
    public bool SetWeapon2(int num)
    {
        if (!User.kx_item.TryGetValue(SerialIn(ShowType, num), out var weapon))
            return false;

        EquipManager.SetLobbyWeapon(weapon.itemcode, weapon.iasn);
        return true;
    }

    /// <summary>A loadout changed.</summary>
    public void CheckAllWeapone()
    {
        foreach (var row in Rows)
            row.CheckEquit();

        ChoseType(ShowType, false);
    }

    /// <summary>A weapon has another level.</summary>
    public void ChangeWeaponEnchant(int asn, byte enchant)
    {
        foreach (var row in Rows)
            row.changeEnchant(asn, enchant);

        ChoseType(ShowType, false);
    }

    /// <summary>Makes one of the player's characters the main one.</summary>
    public void ShowCharecter(int isn)
    {
        if (!User.kx_character.Exists(c => c.ig_usn == isn))
            return;

        User.fg_usn = isn;
        foreach (var row in Rows)
            row.showTurnOn(isn);

        characterButtonText.Value = GetLanguageText(CharacterText, true);
    }
}
