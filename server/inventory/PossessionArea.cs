using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>What a player wears and carries. Nothing of it is answered; what he does not own is left as it was.</summary>
public sealed class PossessionArea
{
    /// <summary>Item that gives two more loadouts.</summary>
    const uint MoreLoadouts = 1017;

    public PossessionArea(LobbyServer lobby)
    {
        lobby.On(KX_SAVECHARACTERDATAINDB_REQ, SaveClothes);
        lobby.On(KX_SAVEWAREDATAINDB_REQ, SaveLoadouts);
        lobby.On(KX_SAVEBASICCHARACTERINDB_REQ, ChooseCharacter);
    }

    /// <summary>int32 count, and each character: int32 serial, int64 item for each place.</summary>
    static void SaveClothes(Player player, Packet packet)
    {
        var account = player.Account;
        packet.Read(out int count);
        for (; count > 0 && packet.CanHold(count, 4 + OwnedCharacter.WornPlaces * 8); count--)
        {
            packet.Read(out int serial);
            var worn = new int[OwnedCharacter.WornPlaces];
            for (var i = 0; i < worn.Length; i++)
            {
                packet.Read(out long item);
                worn[i] = account.FindItem((int)item)?.Serial ?? 0;
            }

            if (account.Characters.Find(c => c.Serial == serial) is { } character)
                character.Worn = worn;
        }
    }

    /// <summary>
    /// int32 count, and each loadout: int32 serial, int32 item for each slot. They are told apart by their order: the
    /// client makes new ones without a serial.
    /// </summary>
    static void SaveLoadouts(Player player, Packet packet)
    {
        var account = player.Account;
        var most = account.Consumables.Exists(c => c.Code == MoreLoadouts) ? 4 : 2;
        packet.Read(out int count);
        for (var i = 0; i < Math.Min(count, most) && packet.CanHold(1, 4 + Loadout.SlotCount * 4); i++)
        {
            packet.Read(out int _);
            if (i == account.Loadouts.Count)
                account.Loadouts.Add(new Loadout { Serial = account.NextSerial() });

            var slots = account.Loadouts[i].Slots;
            for (var slot = 0; slot < slots.Length; slot++)
            {
                packet.Read(out int item);
                // Nobody can play without a main weapon, so the last one stays.
                if (slot != Loadout.Main || account.FindItem(item) is not null)
                    slots[slot] = account.FindItem(item)?.Serial ?? 0;
            }
        }
    }

    /// <summary>int32 character.</summary>
    static void ChooseCharacter(Player player, Packet packet)
    {
        packet.Read(out int serial);
        if (!player.Account.Characters.Exists(c => c.Serial == serial))
            return;

        player.Account.CurrentCharacter = serial;
    }
}
