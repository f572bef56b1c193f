namespace Ironveil.Client;

public partial class LobbyUserData
{
    /// <summary>The character that the player uses in matches.</summary>
    public KX_CHARACTER? MainCharacter
    {
        get
        {
            var index = kx_character.FindIndex(c => c.ig_usn == fg_usn);
            return index >= 0 ? kx_character[index] : null;
        }
    }

    /// <summary>Puts copies of the items into the loadouts and characters that use them.</summary>
    public void SetWareAndEquip()
    {
        for (var i = 0; i < kx_ware.Count; i++)
        {
            var ware = kx_ware[i];
            ware.ware_info = [];
            // The local server never gives an item the serial number of a loadout, so iwsn finds none.
            foreach (var serial in ware.iware.Prepend(ware.iwsn))
            {
                if (kx_item.TryGetValue(serial, out var item))
                    ware.ware_info[serial] = item;
            }

            kx_ware[i] = ware;
        }

        DressCharacters();
    }

    public void DressCharacters()
    {
        foreach (var character in kx_character)
            Dress(character);
    }

    /// <summary>Puts copies of the worn items onto a character.</summary>
    public void Dress(KX_CHARACTER character)
    {
        character.character_equip_item.Clear();
        foreach (var serial in character.equip_status)
        {
            // The upper half contains something that the client doesn't need.
            if (kx_item.TryGetValue(unchecked((int)serial), out var item))
                character.character_equip_item.Add(item);
        }
    }

    /// <summary>Whether the player has a weapon or an outfit item.</summary>
    /// <param name="forGood">Whether one that expires doesn't count.</param>
    public bool Owns(string? code, bool forGood) =>
        kx_item.Values.Any(i => i.itemcode == code && (!forGood || ItemLook.IsPermanent(i.timeleft)));

    /// <summary>Adds a consumable, or one more to a counted stack.</summary>
    /// <param name="timeleft">In days; 15000 and more is a counted stack.</param>
    public void GrantWebItem(uint cid, uint timeleft)
    {
        if (!kx_webitem.TryGetValue(cid, out var item))
            item = new KX_WEBITEM_DATA { item_code = cid, item_count = 1 };
        else if (ItemLook.IsPermanent(timeleft))
            item.item_count++;

        item.item_timeleft = timeleft;
        kx_webitem[cid] = item;
    }

    /// <summary>Removes one from a counted stack. The last one removes the stack.</summary>
    public void SpendWebItem(uint cid)
    {
        if (kx_webitem.TryGetValue(cid, out var item) && item.item_count > 1)
            kx_webitem[cid] = item with { item_count = item.item_count - 1 };
        else
            kx_webitem.Remove(cid);
    }

    /// <summary>Adds an item, or updates the remaining time of an existing one.</summary>
    /// <param name="hasFullDurability">True for new weapons, for example.</param>
    public void GrantItem(int serial, string code, ushort days, byte value, bool hasFullDurability)
    {
        if (!kx_item.TryGetValue(serial, out var item))
            item = new KX_ITEM { iasn = serial, itemcode = code, itemvalue = value, missionf = "" };

        item.timeleft = days;
        if (hasFullDurability)
            item.duration = ItemRules.FullDurability;

        kx_item[serial] = item;
    }
}
