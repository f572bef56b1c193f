namespace Ironveil.Client;

/// <summary>The rules for putting outfit items on a character and taking them off.</summary>
public static class Costumes
{
    /// <summary>Trousers with built-in shoes.</summary>
    static readonly string[] exceptionList =
        ["RANGER PANTS", "KX RANGER PANTS", "PIG KING PANTS", "2019 PIG KING PANTS", "SAFARI PANTS",
            "SAFARI EXPLORER POUCH"];

    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    public static string? NameOf(string code) =>
        ItemLook.Cell(CSVManager.CSVList.CharacterShopList, code, "NAME") is { Length: > 0 } sold
        ? sold
        : ItemLook.Cell(CSVManager.CSVList.Equipitems, code, "NAME");

    public static bool Wears(KX_CHARACTER character, int serial) => PlaceOf(character, serial) >= 0;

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
        while (PlaceOf(character, serial) is var place and >= 0)
            character.equip_status[place] = 0;

        User.Dress(character);
    }

    static int PlaceOf(KX_CHARACTER character, int serial) =>
        serial == 0 ? -1 : Array.FindIndex(character.equip_status, worn => unchecked((int)worn) == serial);

    static void PutOn(KX_CHARACTER character, int serial, equipType kind)
    {
        var places = character.equip_status;
        var sameKind = -1;
        for (var i = 0; i < places.Length && sameKind < 0; i++)
        {
            if (!User.kx_item.TryGetValue(unchecked((int)places[i]), out var worn))
                places[i] = 0;
            else if (ItemLook.CostumeKind(worn.itemcode) == kind)
                sameKind = i;
        }

        if ((sameKind >= 0 ? sameKind : Array.IndexOf(places, 0)) is var place and >= 0)
            places[place] = serial;

        User.Dress(character);
    }

    /// <summary>
    /// Such trousers and separate shoes can't be worn together, so removes the one that wasn't clicked.
    /// </summary>
    static void exceptionThing(KX_CHARACTER character, equipType touched)
    {
        var worn = character.character_equip_item;
        var trousers = worn.FindIndex(piece => exceptionList.Contains(NameOf(piece.itemcode)));
        var going = trousers < 0 ? -1 : touched switch
        {
            equipType.Foot => trousers,
            equipType.Leg => worn.FindIndex(piece => ItemLook.CostumeKind(piece.itemcode) == equipType.Foot),
            _ => -1,
        };
        if (going >= 0)
            TakeOff(character, worn[going].iasn);
    }
}
