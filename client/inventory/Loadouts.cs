using static Ironveil.Client.GameServer_Client_ProtocolList;

namespace Ironveil.Client;

/// <summary>The player's loadouts: keeps them consistent, and saves them and the characters.</summary>
public static class Loadouts
{
    /// <summary>The slots that the player can fill, in the order of the inventory.</summary>
    public static readonly int[] wareType = [.. LoadoutRules.Slots];

    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    /// <summary>The letter of a loadout: A for the first one.</summary>
    public static string Letter(int loadout) => ((char)('A' + loadout)).ToString();

    public static bool IsForSnipers(string code) => LoadoutRules.IsForSnipers(ItemLook.WeaponNumber(code, "GROUP"));

    public static int? SlotFor(string code) =>
        LoadoutRules.SlotFor(ItemLook.WeaponNumber(code, "SLOT"), ItemLook.WeaponNumber(code, "GROUP"));

    /// <summary>
    /// Adds or removes the extra loadouts, depending on whether the player owns them. They have the same grenades as
    /// the first one.
    /// </summary>
    public static void FixCount()
    {
        var loadouts = User.kx_ware;
        var ownsExtra = User.kx_webitem.ContainsKey(LoadoutRules.ExtraItem);
        while (ownsExtra && loadouts.Count is > 0 and < LoadoutRules.MaxCount)
            Add(serial: 0);

        if (!ownsExtra && loadouts.Count > LoadoutRules.DefaultCount)
            loadouts.RemoveRange(LoadoutRules.DefaultCount, loadouts.Count - LoadoutRules.DefaultCount);

        foreach (var extra in loadouts.Skip(LoadoutRules.DefaultCount))
        {
            foreach (var slot in LoadoutRules.ThrownSlots)
                extra.iware[slot] = loadouts[0].iware[slot];
        }
    }

    /// <param name="serial">0 if the server doesn't know it yet.</param>
    public static void Add(int serial)
    {
        var loadout = new KX_WARE { iwsn = serial };
        loadout.create();
        User.kx_ware.Add(loadout);
    }

    /// <summary>Empties slots whose weapon no longer exists or isn't allowed to stay.</summary>
    public static void Clean(Func<KX_ITEM, bool> mayStay)
    {
        foreach (var loadout in User.kx_ware)
        {
            foreach (var slot in wareType)
            {
                if (!User.kx_item.TryGetValue(loadout.iware[slot], out var weapon) || !mayStay(weapon))
                    loadout.iware[slot] = 0;
            }
        }
    }

    public static void Save() => GameNet.TCP?.Send(KX_SAVEWAREDATAINDB_REQ, p =>
    {
        p.Write(User.kx_ware.Count);
        foreach (var loadout in User.kx_ware)
        {
            p.Write(loadout.iwsn);
            foreach (var serial in loadout.iware)
                p.Write(serial);
        }
    });

    /// <summary>Saves the outfit of each character.</summary>
    public static void SaveCharacters()
    {
        if (User.kx_character.Count == 0)
            return;

        GameNet.TCP?.Send(KX_SAVECHARACTERDATAINDB_REQ, p =>
        {
            p.Write(User.kx_character.Count);
            foreach (var character in User.kx_character)
            {
                p.Write(character.ig_usn);
                foreach (var serial in character.equip_status)
                    p.Write(serial);
            }
        });
    }

    public static void SaveMainCharacter()
    {
        if (User.MainCharacter is not null)
            GameNet.TCP?.Send(KX_SAVEBASICCHARACTERINDB_REQ, p => p.Write(User.fg_usn));
    }
}
