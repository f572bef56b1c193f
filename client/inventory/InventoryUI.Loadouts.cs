namespace Ironveil.Client;

// Selecting a loadout, the character, and the weapon in its hand.
public partial class InventoryUI
{
    /// <summary>The button above the list for each slot.</summary>
    static readonly int[] TabButtonOfSlot = [0, 4, 5, 6, 6, 6];

    /// <summary>The index of the displayed loadout.</summary>
    [NotStored] public int ShowType;

    /// <summary>The index of the last loadout.</summary>
    [NotStored] public int MaxType = 1;

    void FixLoadouts()
    {
        Loadouts.FixCount();
        MaxType = Math.Max(0, lobbyuserdata.kx_ware.Count - 1);
        if (ShowType < 0 || ShowType > MaxType)
            ShowType = 0;

        lobbyuserdata.nowViewWeaponType = ShowType;
    }

    /// <summary>Shows the next or the previous loadout.</summary>
    public void ChangeType(bool add)
    {
        var steps = add ? 1 : MaxType;
        ShowType = (ShowType + steps) % (MaxType + 1);
        lobbyuserdata.nowViewWeaponType = ShowType;
        ChoseType(ShowType, true);
    }

    /// <summary>Lists the items for a slot, and puts its weapon into the character's hand.</summary>
    /// <param name="a">The index in <see cref="Loadouts.wareType"/>, which is also that of the button.</param>
    public void TouchLeftWeaponeButton(int a)
    {
        MarkSlot(a);
        if (a < 0 || a >= LeftImage.Length)
            return;

        WeaponTab.TouchButton(TabButtonOfSlot[a]);
        // The first tab lists all weapons, but this slot only takes primary ones.
        if (a == 0)
            StartScrollerBarSet((int)InventoryTab.Primaries);

        SetWeapon2(Loadouts.wareType[a]);
    }

    void MarkSlot(int selected)
    {
        for (var i = 0; i < LeftImage.Length; i++)
            LeftImage[i].IsSelected = i == selected;
    }

    /// <summary>Puts the primary weapon into the character's hand, or leaves it empty.</summary>
    public void SetWeapon()
    {
        if (!SetWeapon2(LoadoutRules.Primary))
            EquipManager.SetLobbyWeapon(null, -1);
    }

    /// <summary>Puts the weapon of a slot into the character's hand. Returns false if the slot is empty.</summary>
    public bool SetWeapon2(int num)
    {
        if (!lobbyuserdata.kx_item.TryGetValue(SerialIn(ShowType, num), out var weapon))
            return false;

        EquipManager.SetLobbyWeapon(weapon.itemcode, weapon.iasn);
        return true;
    }

    /// <summary>Called when a loadout has changed: updates the rows.</summary>
    /// <param name="a">The list of rows. There is only one, with the number 0.</param>
    public void CheckAllWeapone(int a)
    {
        foreach (var row in CreateInvenItems[a])
            row.CheckEquit();

        ChoseType(ShowType, change: false);
    }

    /// <summary>Selects one of the player's characters.</summary>
    public void ShowCharecter(int isn)
    {
        if (!lobbyuserdata.kx_character.Exists(c => c.ig_usn == isn))
            return;

        lobbyuserdata.fg_usn = isn;
        foreach (var row in Rows)
            row.showTurnOn(isn);

        DrawButton(ButtonsNum[CharacterButton], null, GetLanguageText(CharacterText, true), enchent: 0, asn: -1);
    }
}
