/*
 * Keeps gameroomData.room_userdata, the records of the room's members by id, in step with the
 * server's messages and passes the changes on to Lobby_EnterRoomUI. Each read of a packet
 * continues where the previous one stopped, so the order and the types of the reads are the
 * message format. A handler that changes a record looks it up, alters it and stores it back under
 * its id; new handlers should keep that last step. Some messages, such as a single ready state or
 * a change of slot, are only handed to the page. A profile goes to the page as well, with its
 * nested lists read by ReadGroup.
 */
namespace Ironveil.Client;

// The members of the room. Their records are updated even while the page is hidden.
public sealed partial class Network_Lobby
{
    /// <summary>
    /// The record is stored before the page is asked to add a row, and replaces any record that
    /// already has this id.
    /// </summary>
    void GameServer_EnterRoom_Notice(Packet packet)
    {
        var member = packet.ReadNewMember();
        gameroomData.room_userdata[member.id] = member;
        VisibleScreen<Lobby_EnterRoomUI>()?.AddUserData(member);
    }

    /// <summary>
    /// Ignores an id that has no record. Otherwise the row goes first, while the record still
    /// exists, and the record is removed after it.
    /// </summary>
    void GameServer_LeaveRoom_Notice(Packet packet)
    {
        packet.Read(out ushort id);
        if (!gameroomData.room_userdata.ContainsKey(id))
            return;

        VisibleScreen<Lobby_EnterRoomUI>()?.UserDataObj_Off(id);
        gameroomData.room_userdata.Remove(id);
    }

    /// <summary>The room has another host.</summary>
    void GameServer_ChangeOrder_Notice(Packet packet)
    {
        packet.Read(out ushort host);
        packet.Read(out bool isVipRoom);
        var members = gameroomData.room_userdata;
        // Loops over a copy of the ids, because the body writes to the dictionary.
        foreach (var id in members.Keys.ToArray())
        {
            var member = members[id];
            // Set for everyone, so the previous host loses the mark in the same pass. With members
            // 3, 5 and 8 and host 5, only 5 ends up as captain. The VIP flag is written for the
            // new host alone; the others keep theirs.
            member.captain = id == host;
            if (member.captain)
                member.team_viproom = isVipRoom;

            members[id] = member;
        }

        // Comes after the loop, so the page is told only when the records agree on the host.
        Screen<Lobby_EnterRoomUI>()?.ChangeCaptain_Notice();
    }

    /// <summary>The weapons and outfit of a member for the match.</summary>
    void GameServer_UserDBInfo_Notice(Packet packet)
    {
        packet.Read(out byte _);
        packet.Read(out ushort idInRoom);
        packet.Read(out ushort id);
        // This can be the first message about a member, so an unknown id starts a new record
        // instead of being dropped. A known one keeps the fields that aren't read here.
        var member = FindMember(id) ?? new KX_GAMEROOM_USERINFO();
        member.id = id;
        member.id_in_room = idInRoom;
        packet.ReadEquipment(ref member);
        // The name is only set for a quick match, where GameServer_GameRoom_Id_Notice stores it.
        // If it is empty, the captain mark stays as it was.
        if (gameroomData.quickmatch_captin_nick.Length > 0)
            member.captain = member.nickname == gameroomData.quickmatch_captin_nick;

        gameroomData.room_userdata[id] = member;
    }

    /// <summary>
    /// Returns null for an unknown id. The caller decides what that means:
    /// GameServer_UserDBInfo_Notice and GameServer_WebItemList_Notice then create a record, while
    /// the others skip the member.
    /// </summary>
    KX_GAMEROOM_USERINFO? FindMember(ushort id) =>
        gameroomData.room_userdata.TryGetValue(id, out var member) ? member : null;

    void GameServer_ClientLoading_Notcie(Packet packet)
    {
        packet.Read(out ushort id);
        packet.Read(out bool isLoading);
        if (FindMember(id) is not { } member)
            return;

        // Stored for both values, but the rows below are only touched when loading begins. The end
        // of loading doesn't make a row ready again here.
        member.client_loading = isLoading;
        gameroomData.room_userdata[id] = member;
        if (!isLoading || VisibleScreen<Lobby_EnterRoomUI>() is not { } room)
            return;

        // While a member loads, their row isn't marked as ready. That of the host always is.
        foreach (var row in room.slotObjs.Where(r => r.userdata.id == id))
        {
            row.userdata.ready = (byte)(row.userdata.captain ? StatusType.Ready : StatusType.None);
            row.SetReadyState();
        }
    }

    /// <summary>
    /// Updates the ready states of several members at once. An id without a record is skipped, and
    /// the rest of the list is still handled.
    /// </summary>
    void GameServer_AllUserState_notice(Packet packet)
    {
        packet.Read(out byte count);
        foreach (var (id, state) in packet.ReadMembers(count))
        {
            if (FindMember(id) is not { } member)
                continue;

            member.ready = state;
            gameroomData.room_userdata[id] = member;
            VisibleScreen<Lobby_EnterRoomUI>()?.UserData_Change(member);
        }
    }

    void GameServer_GameReady_Ack(Packet packet)
    {
        // The first two bytes aren't used, but have to be read to reach the status.
        packet.Read(out byte _);
        packet.Read(out byte _);
        packet.Read(out byte status);
        Screen<Lobby_EnterRoomUI>()?.GameReady_Ark(status);
    }

    void GameServer_GameReady_Notice(Packet packet)
    {
        packet.Read(out ushort id);
        packet.Read(out byte status);
        Screen<Lobby_EnterRoomUI>()?.GameReady_Notice(id, status);
    }

    /// <summary>A member has another slot, or the request for one was refused.</summary>
    void GameServer_UserLocation_Ack(Packet packet)
    {
        const int refused = 2316;
        packet.Read(out byte result);
        if (result != 0)
        {
            // On refusal no id or slot is read. The page gets the player's stored record again, so
            // the row is drawn from the last known data.
            if (FindMember((ushort)lobbyuserData.id) is { } player)
                Screen<Lobby_EnterRoomUI>()?.UserData_Change(player);

            ShowMessage(Texts.Notice, refused);
            return;
        }

        packet.Read(out ushort id);
        packet.Read(out byte slot);
        // The page takes the slot first, while the packet has the id first.
        Screen<Lobby_EnterRoomUI>()?.ChangeSlot_Notice(slot, id);
    }

    /// <summary>The teams of a clan match were shuffled.</summary>
    void GameServer_Platform_Clan_TeamAll_Change_Notice(Packet packet)
    {
        // The count has four bytes here, unlike the single byte in GameServer_AllUserState_notice.
        packet.Read(out uint count);
        // Collects the whole shuffle, so the page gets it in one call and not member by member. If
        // an id occurs twice, the last slot counts.
        var slots = new Dictionary<uint, byte>();
        foreach (var (id, slot) in packet.ReadMembers(count))
            slots[id] = slot;

        VisibleScreen<Lobby_EnterRoomUI>()?.ClanTeamChagne_Notice(slots);
    }

    /// <summary>A member's profile.</summary>
    void GameServer_CharacterInfoC(Packet packet)
    {
        // The type of each field below decides how much its read takes from the packet. Changing a
        // type in ProfileStats, or leaving out a discarded value, would shift everything after it.
        var stats = new ProfileStats();
        packet.Read(out stats.byteClass);
        packet.Read(out stats.byteWinRate);
        packet.Read(out stats.KillPerDeath);
        packet.Read(out stats.byteCorrectShotRate);
        packet.Read(out stats.byteAliveRate);
        packet.Read(out ushort wCountry);
        packet.Read(out uint _);
        packet.Read(out stats.nTotalAssist);
        packet.Read(out float fAssistPerRound);
        stats.fAssistPerRound = fAssistPerRound;
        packet.Read(out stats.dwTotalHeadShot_Kill);
        packet.Read(out stats.dwTotalFriend_Kill);
        packet.Read(out stats.wTotalSuccess_Mission);
        packet.Read(out string clanName);
        packet.Read(out string _);
        packet.Read(out stats.nMain_Emblem);
        packet.Read(out stats.nMain_Title);
        packet.Read(out int _);
        packet.Read(out byte _);
        packet.ReadRainbow([], []); // the colours of the name are not displayed
        packet.Read(out stats.nTotalWin);
        packet.Read(out stats.nTotalLose);
        packet.Read(out stats.strUserProfile);
        // The clan's mark and id and the kind of character are not displayed.
        packet.Read(out byte _);
        packet.Read(out string _);
        packet.Read(out string _);
        packet.Read(out ushort _);
        packet.Read(out ushort wWeaponCount);
        packet.Read(out byte _);

        // Keyed by the position of the group, from 0. If wWeaponCount is 2, the keys are 0 and 1,
        // and each group begins with its own count. If the data ends early, the later keys are
        // missing.
        var loadouts = new Dictionary<int, List<KX_PROFILE_WARE>>();
        for (var i = 0; i < wWeaponCount && packet.IsRemainData(); i++)
            loadouts[i] = ReadGroup(packet, ReadProfileWeapon);

        // The items follow the weapon groups in the packet, so they are read last, as an argument
        // of this call. If there is no page, they aren't read at all, which is fine because
        // nothing comes after them.
        Screen<Lobby_EnterRoomUI>()?.ProfileOn_ACK(stats, clanName, wCountry, loadouts,
            ReadGroup(packet, ReadProfileItem));
    }

    /// <summary>Reads a byte with the number of entries, and then the entries.</summary>
    static List<T> ReadGroup<T>(Packet packet, Func<Packet, T> read)
    {
        // The count is an upper limit. With a count of 3 and data for only two entries, the list
        // has two; a count of 0 gives an empty list. The callback has to read exactly one entry,
        // or the next one starts at the wrong place.
        packet.Read(out byte count);
        var group = new List<T>();
        for (; count > 0 && packet.IsRemainData(); count--)
            group.Add(read(packet));

        return group;
    }

    /// <summary>
    /// One entry for ReadGroup, with its four fields in packet order.
    /// </summary>
    static KX_PROFILE_WARE ReadProfileWeapon(Packet packet)
    {
        var weapon = new KX_PROFILE_WARE();
        packet.Read(out weapon.itemcode);
        packet.Read(out weapon.enchantgrade);
        packet.Read(out weapon.enchantgrade2);
        packet.Read(out weapon.enchanttype);
        return weapon;
    }

    /// <summary>
    /// One entry for ReadGroup: the code and then its value.
    /// </summary>
    static KX_PROFILE_ITEM ReadProfileItem(Packet packet)
    {
        var item = new KX_PROFILE_ITEM();
        packet.Read(out item.itemcode);
        packet.Read(out item.itemvalue);
        return item;
    }
}
