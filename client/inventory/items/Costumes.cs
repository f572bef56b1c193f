namespace Ironveil.Client;

/// <summary>The rules for putting outfit items on a character and taking them off.</summary>
public static class Costumes
{
    /// <summary>Trousers with built-in shoes.</summary>
    static readonly string[] exceptionList =
    [
        "RANGER PANTS", "KX RANGER PANTS", "PIG KING PANTS", "2019 PIG KING PANTS", "SAFARI PANTS",
        "SAFARI EXPLORER POUCH",
    ];

    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    public static string? NameOf(string code)
    {
        var shopName = ItemLook.Cell(CSVManager.CSVList.CharacterShopList, code, "NAME");
        return shopName.IsEmpty() ? ItemLook.Cell(CSVManager.CSVList.Equipitems, code, "NAME") : shopName;
    }

    public static bool Wears(KX_CHARACTER character, int serial) => SlotOf(character, serial) >= 0;

    /// <summary>Takes off an item that is worn, or puts it on instead of the one in the same slot.</summary>
    public static void Toggle(KX_CHARACTER character, KX_ITEM piece)
    {
        var kind = ItemLook.CostumeKind(piece.itemcode);
        if (Wears(character, piece.iasn))
            TakeOff(character, piece.iasn);
        else
            PutOn(character, piece.iasn, kind);

        exceptionThing(character, kind);
    }

    public static void TakeOff(KX_CHARACTER character, int serial)
    {
        for (var slot = SlotOf(character, serial); slot >= 0; slot = SlotOf(character, serial))
            character.equip_status[slot] = 0;

        User.Dress(character);
    }

    /// <summary>
    /// The index of the slot with that item, or -1. The server sends slots as 64 bits, of which the lower half is the
    /// serial number.
    /// </summary>
    static int SlotOf(KX_CHARACTER character, int serial) =>
        serial == 0 ? -1 : Array.FindIndex(character.equip_status, worn => unchecked((int)worn) == serial);

    static void PutOn(KX_CHARACTER character, int serial, equipType kind)
    {
        var slots = character.equip_status;
        var sameKind = -1;
        for (var i = 0; i < slots.Length && sameKind < 0; i++)
        {
            // An item that the player no longer has leaves its slot free.
            if (!User.kx_item.TryGetValue(unchecked((int)slots[i]), out var worn))
                slots[i] = 0;
            else if (ItemLook.CostumeKind(worn.itemcode) == kind)
                sameKind = i;
        }

        var slot = sameKind >= 0 ? sameKind : Array.IndexOf(slots, 0);
        if (slot >= 0)
            slots[slot] = serial;

        User.Dress(character);
    }

    /// <summary>
    /// Trousers with built-in shoes can't be worn with other shoes. Takes off the one of the two that wasn't clicked.
    /// </summary>
    static void exceptionThing(KX_CHARACTER character, equipType touched)
    {
        var worn = character.character_equip_item;
        var trousers = worn.FindIndex(piece => exceptionList.Contains(NameOf(piece.itemcode)));
        if (trousers < 0)
            return;

        var removed = touched switch
        {
            equipType.Foot => trousers,
            equipType.Leg => worn.FindIndex(piece => ItemLook.CostumeKind(piece.itemcode) == equipType.Foot),
            _ => -1,
        };
        if (removed >= 0)
            TakeOff(character, worn[removed].iasn);
    }
}
