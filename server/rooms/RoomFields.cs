using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// Writes rooms and their members in the format of each message. Where a value doesn't show which field it is, a
/// comment has its name in the client's records.
/// </summary>
static class RoomFields
{
    /// <summary>A row of the room list.</summary>
    public static void WriteRoom(this Packet packet, Room room)
    {
        var settings = room.Settings;
        var host = room.Host?.Player.Account;
        packet.Write(room.Id);
        packet.Write((byte)settings.Mode);
        packet.Write(false); // super
        packet.Write(settings.TitleColor);
        packet.Write(settings.Name);
        packet.Write(host?.Nick ?? "");
        packet.Write(host?.NameColour ?? "");
        packet.Write((byte)room.ListedCount);
        packet.Write(settings.Size);
        packet.Write(settings.IsPrivate);
        packet.Write((byte)room.Status);
        packet.Write(settings.AllowsLateJoining);
        packet.Write(settings.SwapsTeams);
        packet.Write(settings.AutoFire);
        packet.WriteInts(host?.Emblem ?? 0, host?.Title ?? 0);
        packet.WriteNoLetterColours();
        packet.Write((byte)room.Seats.Count(s => s.IsSpectator));
        packet.Write((byte)(settings.HasSpectators ? Room.SpectatorSlots : 0));
        packet.Write(false); // obs_has_pass
    }

    /// <summary>Everything that the room screen shows.</summary>
    public static void WriteDetails(this Packet packet, Room room)
    {
        packet.Write((byte)room.Seats.Count);
        foreach (var seat in room.Seats)
            packet.WriteMember(seat);

        var settings = room.Settings;
        packet.Write((byte)settings.Mode);
        packet.Write(settings.Condition);
        packet.Write(settings.AutoFire);
        packet.Write(false); // enemy
        packet.Write(settings.AllowsLateJoining);
        packet.Write(settings.Map);
        packet.Write(settings.SwapsTeams);
        packet.Write(settings.HasSpectators);
    }

    static void WriteMember(this Packet packet, Seat seat)
    {
        var account = seat.Player.Account;
        packet.Write(seat.Slot);
        packet.Write(seat.Player.Id);
        packet.Write(account.Nick);
        packet.WriteStats(account);
        packet.Write(seat.IsHost);
        packet.Write((byte)seat.Status);
        packet.Write(false); // client_loading
        packet.WriteInts(0, account.Emblem, account.Title, 0); // kick_count, emblem_id, title_id, emblem_effect
        packet.Write(account.Country);
        packet.WriteNoLetterColours();
        packet.Write(false); // team_viproom
    }

    /// <summary>
    /// A member who has just joined. The country (nCode) follows in other messages, because during a match the client
    /// reads it from another place in this one.
    /// </summary>
    public static void WriteNewMember(this Packet packet, Seat seat)
    {
        var account = seat.Player.Account;
        packet.Write(seat.Player.Id);
        packet.Write(account.Nick);
        packet.Write(seat.Slot);
        packet.WriteStats(account);
        packet.WriteInts(0, account.Emblem, account.Title, 0); // kick_count, emblem_id, title_id, emblem_effect
        packet.Write(0); // nCode
        packet.WriteNoLetterColours();
    }

    /// <summary>The fields about name, clan and statistics, which several messages share.</summary>
    static void WriteStats(this Packet packet, Account account)
    {
        packet.Write(account.NameColour);
        packet.Write(account.ClanName);
        packet.Write(""); // color_clan_name
        packet.Write((byte)0); // clan_mark_pos
        packet.Write(""); // clan_mark
        packet.Write((byte)account.Rank);
        packet.Write(false); // redcap
        packet.Write((ushort)(account.Character?.Army ?? 0));
        packet.WriteInts(0, account.Characters.Sum(c => c.Wins + c.Losses)); // team_kill, total_game
        packet.Write((byte)0); // out_rate
    }

    /// <summary>The character and the weapons that a member brings into the match.</summary>
    public static void WriteFighter(this Packet packet, Seat seat, Catalogue catalogue)
    {
        var account = seat.Player.Account;
        packet.Write((byte)0); // unused
        packet.Write(seat.Player.Id); // id_in_room
        packet.Write(seat.Player.Id);
        packet.Write(catalogue.CharacterNumber(account.Character?.Army ?? 0));
        packet.Write((byte)(seat.Fighter?.Loadout ?? seat.Player.StartingLoadout));
        packet.Write(seat.Slot);
        packet.Write(account.ClanName);
        packet.Write((byte)0); // clan_mark_pos
        packet.Write(""); // clan_mark
        packet.Write((byte)account.Rank);
        packet.Write((byte)0); // league_rank
        packet.Write((byte)0); // league_placement_grade
        packet.WriteInts(account.Emblem, account.Title, 0); // emblem_id, title_id, emblem_effect
        packet.Write(account.Country);
        packet.WriteFixedText(account.Nick, 16);

        packet.Write((ushort)account.Loadouts.Count);
        foreach (var loadout in account.Loadouts)
            packet.WriteWeapons(loadout, account, catalogue,
                isKnifeOnly: seat.Room.Settings.Mode == EGameModeType.MODETYPE_SURVIVOR);

        for (var i = 0; i < OwnedCharacter.OutfitSlotCount; i++)
            packet.Write(catalogue.ClothesNumber(account.FindItem(account.Character?.Worn[i] ?? 0)));
    }

    static void WriteWeapons(this Packet packet, Loadout loadout, Account account,
        Catalogue catalogue, bool isKnifeOnly)
    {
        Item? ItemIn(int slot) =>
            isKnifeOnly && slot != LoadoutRules.Melee ? null : account.FindItem(loadout.Slots[slot]);

        void WriteGrade(Item? item)
        {
            packet.Write((ushort)(item?.Grade ?? 0));
            packet.Write((ushort)0); // enchant_2nd_level
            packet.Write((ushort)0); // enchant_2nd_category
        }

        foreach (var slot in (ReadOnlySpan<int>)[LoadoutRules.Primary, LoadoutRules.Secondary])
        {
            packet.Write(catalogue.WeaponNumber(ItemIn(slot)));
            WriteGrade(ItemIn(slot));
            packet.Write((ushort)0); // recoil_fix_value
            packet.Write(0); // bullet_mark_type
        }

        foreach (var slot in LoadoutRules.ThrownSlots)
            packet.Write(catalogue.WeaponNumber(ItemIn(slot)));

        var knife = ItemIn(LoadoutRules.Melee);
        packet.Write(isKnifeOnly && knife is null ? catalogue.Knife.Number : catalogue.WeaponNumber(knife));
        WriteGrade(knife);
    }

    /// <summary>The rules of the match and the address of its server.</summary>
    public static void WriteMatch(this Packet packet, Room room, MatchServer server)
    {
        var settings = room.Settings;
        packet.Write(settings.Map);
        packet.Write((byte)settings.Mode);
        packet.Write((byte)0); // mode
        packet.Write(settings.Condition);
        packet.Write(settings.AutoFire);
        packet.Write(false); // enemy
        packet.WriteInts(0, 0); // encrypt_key, shootsync_key
        packet.Write(false); // unused
        packet.WriteInts(0, 0); // unused
        packet.Write(false); // event_map
        packet.Write(false); // event_type
        packet.Write(settings.SwapsTeams);
        packet.Write(server.Address.ToString());
        packet.Write(server.Port);
    }
}
