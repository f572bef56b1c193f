using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// Saves what a player wears and carries. There are no answers. If a slot contains an item that the player doesn't
/// own or that doesn't fit, it is left empty.
/// </summary>
public sealed class PossessionArea
{
    readonly LocalServer server;

    public PossessionArea(LobbyServer lobby)
    {
        server = lobby.Server;
        lobby.On(KX_SAVECHARACTERDATAINDB_REQ, SaveClothes);
        lobby.On(KX_SAVEWAREDATAINDB_REQ, SaveLoadouts);
        lobby.On(KX_SAVEBASICCHARACTERINDB_REQ, ChooseCharacter);
        lobby.On(KX_CHANGEWARETYPE_REQ, ChooseLoadout);
    }

    /// <summary>int32 count, and for each character int32 serial, int64 item for each slot.</summary>
    void SaveClothes(Player player, Packet packet)
    {
        const int entryLength = sizeof(int) + OwnedCharacter.OutfitSlotCount * sizeof(long);
        var account = player.Account;
        packet.Read(out int count);
        for (; count > 0 && packet.CanHold(count, entryLength); count--)
        {
            packet.Read(out int serial);
            var worn = new int[OwnedCharacter.OutfitSlotCount];
            for (var i = 0; i < worn.Length; i++)
            {
                packet.Read(out long number);
                var item = (int)number;
                var isOutfitItem = server.Catalogue.ClothesNumber(account.FindItem(item)) != 0;
                worn[i] = isOutfitItem && !worn.Contains(item) ? item : 0;
            }

            if (account.Characters.Find(c => c.Serial == serial) is { } character)
                character.Worn = worn;
        }
    }

    /// <summary>
    /// int32 count, and for each loadout int32 serial, int32 item for each slot. Loadouts are identified by their
    /// order, because the client creates new ones without a serial.
    /// </summary>
    void SaveLoadouts(Player player, Packet packet)
    {
        const int entryLength = sizeof(int) + LoadoutRules.SlotCount * sizeof(int);
        var account = player.Account;
        var ownsExtra = account.FindConsumable((int)LoadoutRules.ExtraItem) is not null;
        var maxCount = ownsExtra ? LoadoutRules.MaxCount : LoadoutRules.DefaultCount;
        packet.Read(out int count);
        for (var i = 0; i < Math.Min(count, maxCount) && packet.CanHold(1, entryLength); i++)
        {
            packet.Read(out int _);
            if (i == account.Loadouts.Count)
                account.Loadouts.Add(new Loadout { Serial = account.NextSerial() });

            var slots = account.Loadouts[i].Slots;
            for (var slot = 0; slot < slots.Length; slot++)
            {
                packet.Read(out int item);
                slots[slot] = server.Catalogue.Find(account.FindItem(item))?.LoadoutSlot == slot ? item : 0;
            }
        }

        // The client also saves after a match, which may have broken the player's last weapon.
        server.WeaponLender.LendIfNeeded(account);
    }

    /// <summary>int32 character.</summary>
    static void ChooseCharacter(Player player, Packet packet)
    {
        packet.Read(out int serial);
        if (player.Account.Characters.Exists(c => c.Serial == serial))
            player.Account.CurrentCharacter = serial;
    }

    /// <summary>uint8 loadout.</summary>
    static void ChooseLoadout(Player player, Packet packet)
    {
        packet.Read(out byte loadout);
        player.SelectedLoadout = loadout;
    }
}
