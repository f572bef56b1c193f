/*
 * Turns the bytes of a lobby message into room and member records by reading one field after
 * another, so the order of the calls is the message format. ReadRoom, ReadMember, ReadNewMember
 * and ReadNewMemberOfMatch create a record, while ReadEquipment, ReadItemEffects and ReadBuffs
 * fill in one that the caller passes by reference. The private helpers hold runs of fields that
 * several layouts share, or one row of a list. The only state between calls is the packet's read
 * position, so a field that is added, dropped or moved shifts everything read after it.
 */
namespace Ironveil.Client;

/// <summary>
/// Reads the lobby server's data about rooms and members. Each message contains only a part of a member's record; the
/// rest stays unchanged.
/// </summary>
public static class RoomRecordFields
{
    /// <summary>The length of the nickname in bytes, where it isn't a string.</summary>
    const int NicknameLength = 16;

    /// <summary>The length of a loadout in bytes.</summary>
    const int LoadoutLength = 42;

    /// <summary>
    /// EquipSlots is part of the message format: that many item codes are read, with no count
    /// before them. The other two only size arrays in the record, and a message may announce more.
    /// </summary>
    const int EquipSlots = 20, MaxBuffs = 10, MaxRainbowColours = 5;

    /// <summary>
    /// The type of each field selects what Read takes from the packet, so changing a type in
    /// Room_Info changes the format too.
    /// </summary>
    public static Room_Info ReadRoom(this Packet packet)
    {
        var room = new Room_Info();
        packet.Read(out room.room_id);
        packet.Read(out room.game_type);
        packet.Read(out room.super);
        packet.Read(out room.color_index);
        packet.Read(out room.room_name);
        packet.Read(out room.captain);
        packet.Read(out room.color_captain);
        packet.Read(out room.currentuser_count);
        packet.Read(out room.maxuser_count);
        packet.Read(out room.room_private);
        packet.Read(out room.room_status);
        packet.Read(out room.room_intrude);
        packet.Read(out room.room_teamswap);
        packet.Read(out room.autoFire);
        packet.Read(out room.captain_emblem_id);
        packet.Read(out room.captain_title_id);
        packet.Read(out room.captain_rainbow_type);
        // Nothing here creates the two arrays, so they are the ones that a new Room_Info brings
        // along. The returned number of colours isn't kept for the captain, unlike for members.
        packet.ReadRainbow(room.captain_rainbow_color, room.captain_rainbow_pos);
        packet.Read(out room.obs_num);
        packet.Read(out room.obs_max);
        packet.Read(out room.obs_has_pass);
        return room;
    }

    /// <summary>A member in the list of a room.</summary>
    public static KX_GAMEROOM_USERINFO ReadMember(this Packet packet)
    {
        // The position comes first here, but after the nickname for a newcomer, so this can't
        // start with ReadNewcomer.
        var member = new KX_GAMEROOM_USERINFO();
        packet.Read(out member.pos);
        packet.Read(out member.id);
        packet.Read(out member.nickname);
        packet.ReadStats(ref member);
        packet.Read(out member.captain);
        packet.Read(out member.ready);
        packet.Read(out member.client_loading);
        // Three flags separate this block from the stats in this list, whereas it follows them
        // directly for a newcomer. That is why the two blocks are separate methods.
        packet.ReadDecorations(ref member);
        // In this list, the server may send a negative number for an emblem without an effect.
        member.emblem_effect = Math.Max(member.emblem_effect, 0);
        packet.Read(out member.nCode);
        packet.Read(out member.rainbow_type);
        member.rainbow_count = packet.ReadRainbow(member.rainbow_color, member.rainbow_pos);
        packet.Read(out member.team_viproom);
        return member;
    }

    /// <summary>A member who has just entered.</summary>
    public static KX_GAMEROOM_USERINFO ReadNewMember(this Packet packet)
    {
        var member = packet.ReadNewcomer();
        packet.Read(out member.rainbow_type);
        packet.Read(out member.nCode);
        member.rainbow_count = packet.ReadRainbow(member.rainbow_color, member.rainbow_pos);
        return member;
    }

    /// <summary>
    /// A member who has just entered during a match. Here the country comes before <c>rainbow_type</c>, not after it.
    /// Returns false if the message contains more than the record can hold.
    /// </summary>
    public static bool ReadNewMemberOfMatch(this Packet packet, out KX_GAMEROOM_USERINFO member)
    {
        member = packet.ReadNewcomer();
        packet.Read(out member.nCode);
        packet.Read(out member.rainbow_type);
        // The record is filled in even if not everything fits, so the caller has to check the
        // result before relying on it.
        member.rainbow_count = packet.ReadRainbow(member.rainbow_color, member.rainbow_pos, out var fits);
        return fits;
    }

    /// <summary>
    /// Reads the start that both messages about a newcomer have in common. It ends where their
    /// order begins to differ, at nCode and rainbow_type.
    /// </summary>
    static KX_GAMEROOM_USERINFO ReadNewcomer(this Packet packet)
    {
        var member = new KX_GAMEROOM_USERINFO();
        packet.Read(out member.id);
        packet.Read(out member.nickname);
        packet.Read(out member.pos);
        packet.ReadStats(ref member);
        packet.ReadDecorations(ref member);
        return member;
    }

    /// <summary>
    /// Shared by the member list and both newcomer messages, so a change here affects all three.
    /// ReadEquipment has some of these fields too, but in another order and without the colours,
    /// and so reads them itself.
    /// </summary>
    static void ReadStats(this Packet packet, ref KX_GAMEROOM_USERINFO member)
    {
        packet.Read(out member.color_nickname);
        packet.Read(out member.clan_name);
        packet.Read(out member.color_clan_name);
        packet.Read(out member.clan_mark_pos);
        packet.Read(out member.clan_mark);
        packet.Read(out member.rank);
        packet.Read(out member.redcap);
        packet.Read(out member.force_define_id);
        packet.Read(out member.team_kill);
        packet.Read(out member.total_game);
        packet.Read(out member.out_rate);
    }

    /// <summary>
    /// Leaves emblem_effect as it was sent, even if negative. Only ReadMember raises it to 0
    /// afterwards.
    /// </summary>
    static void ReadDecorations(this Packet packet, ref KX_GAMEROOM_USERINFO member)
    {
        packet.Read(out member.kick_count);
        packet.Read(out member.emblem_id);
        packet.Read(out member.title_id);
        packet.Read(out member.emblem_effect);
    }

    /// <summary>The weapons and the outfit with which a member enters a match.</summary>
    public static void ReadEquipment(this Packet packet, ref KX_GAMEROOM_USERINFO member)
    {
        packet.Read(out member.country);
        packet.Read(out member.character_type);
        packet.Read(out member.pos);
        packet.Read(out member.clan_name);
        packet.Read(out member.clan_mark_pos);
        packet.Read(out member.clan_mark);
        packet.Read(out member.rank);
        packet.Read(out member.league_rank);
        packet.Read(out member.league_placement_grade);
        packet.Read(out member.emblem_id);
        packet.Read(out member.title_id);
        packet.Read(out member.emblem_effect);
        packet.Read(out member.nCode);
        member.nickname = packet.ReadText(NicknameLength);

        packet.Read(out member.equip_weapon_count);
        // ReadRows gets the row length separately from the method that reads a row, so
        // LoadoutLength must change along with the fields in ReadWeaponSet. With a count of 3, the
        // loadouts take 3 * 42 = 126 bytes, and the outfit follows.
        member.kx_equip_weapon_info = packet.ReadRows(member.equip_weapon_count, ReadWeaponSet, LoadoutLength);

        // A new array keeps copies of the record from sharing the codes. The loop goes over a span
        // because its variable must refer to the array's elements for Read to fill them directly.
        member.character_equip_itemcode = new int[EquipSlots];
        foreach (ref var code in member.character_equip_itemcode.AsSpan())
            packet.Read(out code);
    }

    /// <summary>
    /// Reads one row for ReadRows. The four groups differ in length: the throwables have only an
    /// id, and the melee weapon has no recoil or bullet mark value.
    /// </summary>
    static KX_EQUIP_WEAPON_INFO ReadWeaponSet(this Packet packet)
    {
        var set = new KX_EQUIP_WEAPON_INFO();
        packet.Read(out set.primary_unique_id);
        packet.Read(out set.primary_enchant_grade);
        packet.Read(out set.primary_enchant_2nd_level);
        packet.Read(out set.primary_enchant_2nd_category);
        packet.Read(out set.primary_recoil_fix_value);
        packet.Read(out set.primary_bullet_mark_type);
        packet.Read(out set.secondary_unique_id);
        packet.Read(out set.secondary_enchant_grade);
        packet.Read(out set.secondary_enchant_2nd_level);
        packet.Read(out set.secondary_enchant_2nd_category);
        packet.Read(out set.secondary_recoil_fix_value);
        packet.Read(out set.secondary_bullet_mark_type);
        packet.Read(out set.throw1_unique_id);
        packet.Read(out set.throw2_unique_id);
        packet.Read(out set.throw3_unique_id);
        packet.Read(out set.melee_unique_id);
        packet.Read(out set.melee_enchant_grade);
        packet.Read(out set.melee_enchant_2nd_level);
        packet.Read(out set.melee_enchant_2nd_category);
        return set;
    }

    /// <summary>
    /// The effects of a member's items. Returns false if the message contains more than the record can hold.
    /// </summary>
    public static bool ReadItemEffects(this Packet packet, ref KX_GAMEROOM_USERINFO member)
    {
        // The nickname colour and the rainbow fields also occur in the member messages, so
        // whichever message is read last determines them.
        packet.Read(out member.color_nickname);
        packet.Read(out member.double_up);
        packet.Read(out member.pcbang);
        packet.Read(out member.crosshair);
        packet.Read(out member.pickup_weapon);
        packet.Read(out member.change_speed);
        packet.Read(out member.headshotpoint_5);
        packet.Read(out member.prevent_teamkill);
        packet.Read(out member.silverbullet);
        packet.Read(out member.zombie_cry);
        packet.Read(out member.mad_eye);
        packet.Read(out member.envoy_eyes);
        packet.Read(out member.undead_speedup);
        packet.Read(out member.strong_eyes);
        packet.Read(out member.angel_wing);
        packet.Read(out member.quick_rescue);
        packet.Read(out member.undead_driller);
        packet.Read(out member.prevent_deathpenalty);
        packet.Read(out member.point_x2);
        packet.Read(out member.add_type);
        packet.Read(out member.spray_id);
        packet.Read(out member.disguise_character);
        packet.Read(out member.rainbow_type);

        // Copies of the record share its arrays, so create new ones.
        member.rainbow_color = new uint[MaxRainbowColours];
        member.rainbow_pos = new int[MaxRainbowColours];
        member.rainbow_count = packet.ReadRainbow(member.rainbow_color, member.rainbow_pos, out var fits);
        return fits;
    }

    /// <summary>Returns false if the message contains more than the record can hold.</summary>
    public static bool ReadBuffs(this Packet packet, ref KX_GAMEROOM_USERINFO member)
    {
        packet.Read(out uint count);
        // Reads as many as were announced, even beyond MaxBuffs, so that the surplus isn't left in
        // the packet for the next read.
        var buffs = packet.ReadInts(count);
        // Goes by the length of the list, not by the announced count, so that CopyTo can't run
        // past its end. With 12 buffs, the first 10 are kept; with 3, slots 3 to 9 stay 0.
        var usedCount = Math.Min(buffs.Count, MaxBuffs);
        member.buffitem_define_id = new int[MaxBuffs];
        buffs.CopyTo(0, member.buffitem_define_id, 0, usedCount);
        member.buff_count = (uint)usedCount;
        // Compares the announced count, because usedCount can't exceed the limit: 12 buffs give
        // false, although buff_count is 10.
        return count <= MaxBuffs;
    }
}
