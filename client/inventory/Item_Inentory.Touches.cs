using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;

namespace Ironveil.Client;

// Clicks on the row and its buttons.
public sealed partial class Item_Inentory
{
    /// <summary>The PARAM1 of consumables of which a click uses only one.</summary>
    const string OneAtATime = "7";

    /// <summary>Part of the FILENAME of a consumable that gives keys.</summary>
    const string KeysFile = "Supply Box Key";

    static UIManager Screens => UIManager.instance;

    bool IsUsable => ItemLook.ConsumableCell(Cid, "USEABLE") == "1";

    public void TouchItem()
    {
        switch (T)
        {
            case ItemType.Chatacter:
                I.ShowCharecter(iasn);
                Screens.GetUI<Lobby_MainUI>(true)?.ViewCharacter(true);
                CharacterChanged();
                break;
            case ItemType.Weapon when lobbyuserdata.kx_item.TryGetValue(iasn, out var weapon):
                ToggleWeapon(weapon);
                I.CheckAllWeapone(InventoryUI.TabRows);
                break;
            case ItemType.Equipitems when lobbyuserdata.kx_item.TryGetValue(iasn, out var piece)
                && lobbyuserdata.MainCharacter is { } main:
                Costumes.Toggle(main, piece);
                I.CheckAllCustom(InventoryUI.TabRows);
                EquipManager.SetLobbyOrigin(false);
                CharacterChanged();
                break;
        }
    }

    /// <summary>Called after a double click, whose first click has removed an item that was equipped.</summary>
    void Equip()
    {
        if (T is ItemType.Weapon or ItemType.Equipitems && !isEquip)
            TouchItem();
    }

    void CharacterChanged()
    {
        Screens.GetUI<Lobby_MainUI>(true)?.PlaceCharacter();
        I.SetEquitInfo();
    }

    void ToggleWeapon(KX_ITEM weapon)
    {
        var loadouts = lobbyuserdata.kx_ware;
        if (weapon.duration <= 0)
        {
            InventoryTexts.ShowMessage(InventoryTexts.Broken, InventoryTexts.RepairFirst);
            return;
        }

        if (Loadouts.SlotFor(itemCode) is not { } slot || I.ShowType >= loadouts.Count)
            return;

        var isThrown = LoadoutRules.ThrownSlots.Contains(slot);
        var isEquipped = loadouts[isThrown ? 0 : I.ShowType].iware[slot] == iasn;
        if (!isEquipped && !isThrown && !CanEquip(slot))
            return;

        PutInSlot(slot, isEquipped ? 0 : iasn, isThrown);
        if (isEquipped)
            EquipManager.SetLobbyWeapon(null, -1);
        else
            SetWeaponeItem(slot, itemCode, isThrown);
    }

    /// <summary>Grenades are the same in every loadout.</summary>
    void PutInSlot(int slot, int serial, bool isThrow)
    {
        var loadouts = isThrow ? lobbyuserdata.kx_ware : [lobbyuserdata.kx_ware[I.ShowType]];
        foreach (var loadout in loadouts)
            loadout.iware[slot] = serial;
    }

    /// <summary>
    /// Puts the weapon into the character's hand. If it can't be displayed, it is removed from the slot again.
    /// </summary>
    void SetWeaponeItem(int slot, string code, bool isThrow)
    {
        if (!EquipManager.SetLobbyWeapon(code, iasn))
            PutInSlot(slot, 0, isThrow);
    }

    /// <summary>
    /// Returns whether the weapon is allowed in a slot of the displayed loadout, and tells the player why not.
    /// </summary>
    bool CanEquip(int slot)
    {
        var other = lobbyuserdata.kx_ware.FindLastIndex(loadout => loadout.iware[slot] == iasn);
        if (other >= 0)
        {
            var text = UIUtil.GetLanguageText(InventoryTexts.InOtherLoadout, Loadouts.Letter(other));
            Screens.OpenTextUI(UIBase.GetLanguageText(Texts.Notice), text);
            return false;
        }

        var mustBeForSnipers = InventoryUI.inSniperMode && slot == LoadoutRules.Primary;
        if (mustBeForSnipers && !Loadouts.IsForSnipers(itemCode))
        {
            InventoryTexts.ShowMessage(Texts.Notice, InventoryTexts.SnipersOnly);
            return false;
        }

        return true;
    }

    public void TouchView()
    {
        InventoryUI.CoverEffects(true);
        I.OpenView(T == ItemType.WebItem ? (int)Cid : iasn, Owner, eqitNum, T);
    }

    public void TouchRepair() => I.OpenReapir(iasn, Owner);

    public void TouchSell() => I.OpenSell(iasn, Owner);

    public void TouchDestory() => I.OpenDestory(iasn, Owner);

    public void TouchUes()
    {
        var kit = Array.IndexOf(Popup_Enchant_Choice.UpgradeKitwebItemCid, Cid);
        if (!IsUsable)
            InventoryTexts.ShowMessage(InventoryTexts.Use, InventoryTexts.NotUsable);
        else if (kit >= 0)
            Screens.Open<Popup_Enchant>(Popup_Enchant_Choice.ClassOfKit(kit));
        else if (Screens.MayRequest(RequestKind.ItemUse))
            UseOrAsk();
    }

    /// <summary>Uses the consumable, or first asks for the new name, its colour or the number of pieces.</summary>
    void UseOrAsk()
    {
        var count = lobbyuserdata.kx_webitem.GetValueOrDefault(Cid).item_count;
        var file = ItemLook.ConsumableCell(Cid, "FILENAME") ?? "";
        var givesKeys = file.Contains(KeysFile, StringComparison.OrdinalIgnoreCase);
        if (Cid is ItemRules.NameChange or ItemRules.NameColour)
        {
            // This only remembers the row. Its count is updated when the server has answered the popup's request.
            I.RestoreWebItemUseItem(Owner);
            if (Cid == ItemRules.NameChange)
                Screens.Open<Popup_Create_Nickname>(true, Owner);
            else
                Screens.Open<Popup_ColorCodeName>();
        }
        else if (givesKeys && lobbyuserdata.supplybox_key >= ItemRules.MaxKeys)
        {
            InventoryTexts.ShowMessage(Texts.Notice, InventoryTexts.TooManyKeys);
        }
        else if (count > 1 && ItemLook.ConsumableCell(Cid, "PARAM1") != OneAtATime)
        {
            InventoryUI.Open<Popup_ItemUse>()?.GetInfo((int)Cid, Owner, count);
        }
        else if (count > 0)
        {
            Use(Cid, Owner);
        }
    }

    /// <summary>Asks the server to use one piece of a consumable.</summary>
    public static void Use(uint cid, SceneObject? row)
    {
        if (!Screens.WaitFor(RequestKind.ItemUse))
            return;

        Screens.GetUI<InventoryUI>(false)?.RestoreWebItemUseItem(row);
        GameNet.TCP?.Send(KX_SETITEMATTRIBUTE_REQ, p =>
        {
            p.Write((ushort)cid);
            // The text is only used to change the name or its colour. All other consumables send this.
            p.Write("1");
        });
    }

    /// <summary>Removes one piece of a counted stack. Timed items stay.</summary>
    public static void webItemUseSuccess(uint cid)
    {
        var isCounted = ItemLook.IsPermanent(lobbyuserdata.kx_webitem.GetValueOrDefault(cid).item_timeleft);
        if (!isCounted)
            return;

        lobbyuserdata.SpendWebItem(cid);
        foreach (var row in Screens.GetUI<InventoryUI>(false)?.Rows.ToArray() ?? [])
            row.CountChanged(cid);
    }

    /// <summary>Called when the consumable was used elsewhere.</summary>
    public void CountChanged(uint cid)
    {
        if (T == ItemType.WebItem && Cid == cid)
            ShowCount();
    }
}
