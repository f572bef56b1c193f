namespace Ironveil.Client;

// The choice of a loadout and of the main character, and the weapon in his hand.
public partial class InventoryUI
{
    /// <summary>The weapons' buttons above the list that a slot leads to.</summary>
    static readonly int[] TabButtonOfSlot = [0, 4, 5, 6, 6, 6];

    /// <summary>The loadout that is shown, and the last one there is.</summary>
    [NotStored] public int ShowType;
    [NotStored] public int MaxType = 1;

    void FitLoadouts()
    {
        Loadouts.Fit();
        MaxType = Math.Max(0, lobbyuserdata.kx_ware.Count - 1);
        if (ShowType < 0 || ShowType > MaxType)
            ShowType = 0;

        lobbyuserdata.nowViewWeaponType = ShowType;
    }

    /// <summary>Shows the next loadout, or the one before.</summary>
    public void ChangeType(bool add)
    {
        lobbyuserdata.nowViewWeaponType = ShowType = (ShowType + (add ? 1 : MaxType)) % (MaxType + 1);
        ChoseType(ShowType, true);
    }

    /// <summary>Lists what fits into a slot, and shows what is in it.</summary>
    public void TouchLeftWeaponeButton(int a)
    {
        MarkSlot(a);
        if (a < 0 || a >= LeftImage.Length)
            return;

        WeaponTab.TouchButton(TabButtonOfSlot[a]);
        if (a == 0)
            StartScrollerBarSet((int)InventoryTab.Primaries);

        SetWeapon2(Loadouts.wareType[a]);
    }

    void MarkSlot(int chosen)
    {
        for (var i = 0; i < LeftImage.Length; i++)
            LeftImage[i].IsSelected = i == chosen;
    }

    /// <summary>The character takes the primary weapon, or has empty hands.</summary>
    public void SetWeapon()
    {
        if (!SetWeapon2(LoadoutRules.Primary))
            EquipManager.SetLobbyWeapon(null, -1);
    }

    /// <summary>The character takes the weapon of a slot; false when there is none.</summary>
    public bool SetWeapon2(int num)
    {
        if (!lobbyuserdata.kx_item.TryGetValue(SerialIn(ShowType, num), out var weapon))
            return false;

        EquipManager.SetLobbyWeapon(weapon.itemcode, weapon.iasn);
        return true;
    }

    /// <summary>A loadout changed: the rows of a pool look again.</summary>
    public void CheckAllWeapone(int a)
    {
        foreach (var row in CreateInvenItems[a])
            row.CheckEquit();

        ChoseType(ShowType, false);
    }

    /// <summary>Makes one of the player's characters the main one.</summary>
    public void ShowCharecter(int isn)
    {
        if (!lobbyuserdata.kx_character.Exists(c => c.ig_usn == isn))
            return;

        lobbyuserdata.fg_usn = isn;
        foreach (var row in Rows)
            row.showTurnOn(isn);

        DrawButton(ButtonsNum[CharacterButton], null, GetLanguageText(CharacterText, true), 0, -1);
    }
}
