/*
 * Turns the server's clan messages into calls on the clan window, the room screen and the player's
 * shared clan data. ClansHandlers binds each message id to a handler, which reads the values in
 * the order they were sent and hands them on, mainly to LobbyClanUI. List sizes, member rows and
 * the clan's own details are also written to ClanData, where the window finds them later. Where
 * the packet is read inside a call on ClanWindow, a missing window means that nothing is read at
 * all. Notices about players in the current room go to Lobby_EnterRoomUI, and only while it is
 * visible.
 */
using static Ironveil.Client.GameServer_Client_PlatformLogin;
using static Ironveil.Client.GameServer_Client_ProtocolList_InGameClan;

namespace Ironveil.Client;

// Server messages about clans.
public sealed partial class Network_Lobby
{
    /// <summary>
    /// The same object that LobbyClanUI uses as Clan, so whatever the handlers write here is seen
    /// by the window without being passed to it.
    /// </summary>
    static ClanData OwnClan => UserInfo.instance.myStats.clanData;

    /// <summary>
    /// Looked up again at each use. If it is null, "?." also skips evaluating the arguments,
    /// including any read from the packet in them.
    /// </summary>
    static LobbyClanUI? ClanWindow => Screen<LobbyClanUI>();

    /// <summary>
    /// Builds a new table on each call. The entry for the popup notice points to a static method of
    /// LobbyClanUI, so that message doesn't depend on an open window.
    /// </summary>
    MessageHandlers ClansHandlers() => new()
    {
        { KX_CLAN_WANTEDADLIST_ACK, GameServer_Clan_Wanted_AdList_Ack },
        { KX_CLAN_INTRODUCE_ACK, GameServer_Clan_Introduce_Ack },
        { KX_CLAN_OVERLAPNAME_ACK, GameServer_Clan_OverlapName_Ack },
        { KX_CLAN_CREATE_ACK, GameServer_Clan_Create_Ack },
        { KX_CLAN_INFO_NOTICE, GameServer_Clan_Info_Notice },
        { KX_CLAN_JOIN_ACK, GameServer_Clan_Join_Ack },
        { KX_CLAN_RANK_ACK, GameServer_Clan_Rank_Ack },
        { KX_CLAN_USERLIST_ACK, GameServer_Clan_UserLIst_Ack },
        { KX_CLAN_USERLIST_KDA_NOTICE, GameServer_Clan_UserList_KDA_Notice },
        { KX_CLAN_QUIT_ACK, GameServer_Clan_Quit_Ack },
        { KX_CLAN_CLOSE_ACK, GameServer_Clan_Close_Ack },
        { KX_CLAN_TOPIC_EDIT_ACK, GameServer_Clan_Topic_Edit_Ack },
        { KX_CLAN_FIGHTRECORD_ACK, GameServer_Clan_FightRecord_Ack },
        { KX_CLAN_TOP_RECORD_USER_NOTICE, GameServer_Clan_Top_Record_User_Notice },
        { KX_CLAN_WANTEDAD_UPDATE_ACK, GameServer_Clan_Wantedad_Update_Ack },
        { KX_CLAN_UPDATE_BASE_INFO_ACK, GameServer_Clan_Update_Base_Info_Ack },
        { KX_CLAN_CHANGE_MEMBER_GRADE_ACK, GameServer_Clan_Change_Member_Grade_Ack },
        { KX_CLAN_APPLY_MEMBER_LIST_ACK, GameServer_Clan_Apply_Member_List_Ack },
        { KX_CLAN_POPUP_NOTICE, LobbyClanUI.GameServer_Clan_Popup_Notice },
        { KX_CLAN_INVITE_ACK, GameServer_Clan_Invite_Ack },
        { KX_CLAN_CHECK_ACK, GameServer_Clan_Check_Ack },
        { KX_PLATFORM_CLAN_ClOSE_NOTICE, GameServer_Platform_Clan_Close_Notice },
        { KX_PLATFORM_CLAN_JOIN_NOTICE, GameServer_Platform_Clan_Join_Notice },
        { KX_PLATFORM_CLAN_TEAMALL_CHANGE_NOTICE, GameServer_Platform_Clan_TeamAll_Change_Notice },
        { KX_PLATFORM_CLAN_INVITE_ACK, GameServer_Platform_kx_platform_clan_invate_ack },

        // The number of applicants and the results by map are not displayed.
        { KX_CLAN_APPLY_MEMBERLIST_COUNT, GameServer_Clan_Apply_MemberList_Count },
        { KX_CLAN_PLAYMAP_INFO_NOTICE, GameServer_Clan_PlayMap_Info_Notice },

        // A member's card.
        { KX_CLAN_USER_IDCARD_GAME_NOTICE, GameServer_Clan_User_IDCARD_Game_Notice },
        { KX_CLAN_USER_IDCARD_ARMS_NOTICE, GameServer_Clan_User_IDCARD_Game_Arms_Notice },
        { KX_CLAN_USER_IDCARD_ETCINFO_NOTICE, GameServer_Clan_User_IDCARD_EtcInfo_Notice },
        { KX_CLAN_USER_IDCARD_CLANGAMEINFO_NOTICE, GameServer_Clan_User_IDCARD_ClanGameInfo_Notice },
        { KX_CLAN_USER_IDCARD_MATCHTEAM_NOTICE, GameServer_Clan_User_IDCARD_MatchTeam_Notice },
        { KX_CLAN_USER_IDCARD_WEAPON_NOTICE, GameServer_Clan_User_IDCARD_Weapon_Notice },
    };

    /// <summary>
    /// For answers whose code is one signed byte: 0xFF arrives as -1, not 255. The width must match
    /// the message, since leaving and closing a clan, for example, use different ones.
    /// </summary>
    static sbyte ReadByteResult(Packet packet)
    {
        packet.Read(out sbyte result);
        return result;
    }

    static int ReadIntResult(Packet packet)
    {
        packet.Read(out int result);
        return result;
    }

    /// <summary>
    /// Reads the number of rows and then the rows. The number is kept in the shared clan data, so
    /// each page of any list replaces the one before.
    /// </summary>
    static List<T> ReadClanPage<T>(Packet packet, Func<Packet, T> read)
    {
        packet.Read(out OwnClan.clan_obj_list_count);
        return packet.ReadRows(OwnClan.clan_obj_list_count, read);
    }

    /// <summary>
    /// The cast doesn't check the code, so a number without a name in the enum reaches the window
    /// unchanged.
    /// </summary>
    void GameServer_Clan_OverlapName_Ack(Packet packet) =>
        ClanWindow?.CreateClan_Check_Result((ERR_CLAN_CREATE_CODE)ReadByteResult(packet));

    /// <summary>
    /// Reduces the code to a bool: 1 and -1 both give true, and only 0 gives false.
    /// </summary>
    void GameServer_Clan_Create_Ack(Packet packet) => ClanWindow?.CreateClan_Result(ReadByteResult(packet) != 0);

    void GameServer_Clan_Join_Ack(Packet packet) => ClanWindow?.Clan_JoinAck((ERR_CLAN_JOIN_CODE)ReadIntResult(packet));

    /// <summary>
    /// The window takes 0 as success and anything else as failure, and ends its wait in both cases.
    /// </summary>
    void GameServer_Clan_Quit_Ack(Packet packet) => ClanWindow?.Clan_QuitAck(ReadIntResult(packet));

    void GameServer_Clan_Close_Ack(Packet packet) => ClanWindow?.DeleteClan_Result(ReadByteResult(packet));

    void GameServer_Clan_Topic_Edit_Ack(Packet packet) => ClanWindow?.Clan_Topic_Update_Ack(ReadByteResult(packet));

    void GameServer_Clan_Wantedad_Update_Ack(Packet packet) =>
        ClanWindow?.Clan_Recruit_Update_Ack(ReadIntResult(packet));

    void GameServer_Clan_Update_Base_Info_Ack(Packet packet) =>
        ClanWindow?.Change_Limitgrade_JoinKind_Result(ReadByteResult(packet));

    void GameServer_Clan_Change_Member_Grade_Ack(Packet packet) =>
        ClanWindow?.Clan_Change_Member_Grade_Ack(ReadByteResult(packet));

    static void GameServer_Clan_Apply_MemberList_Count(Packet packet) => packet.Read(out uint _);

    /// <summary>
    /// The lists of clans, ranking and applicants share one page format and differ only in the
    /// function that reads a row.
    /// </summary>
    void GameServer_Clan_Wanted_AdList_Ack(Packet packet) =>
        ClanWindow?.recuitItemList.Take(ReadClanPage(packet, ClanFields.ReadRecruiting));

    void GameServer_Clan_Rank_Ack(Packet packet) =>
        ClanWindow?.rankingItemList.Take(ReadClanPage(packet, ClanFields.ReadRanked));

    void GameServer_Clan_Apply_Member_List_Ack(Packet packet) =>
        ClanWindow?.applyItemList.Take(ReadClanPage(packet, ClanFields.ReadApplicant));

    void GameServer_Clan_UserLIst_Ack(Packet packet)
    {
        if (ClanWindow is not { } window)
            return;

        packet.Read(out OwnClan.clan_memberlist_total_count);
        // The rows carry no request index of their own, so each member is stamped with the index
        // of the list's current request. That has to happen before the list takes the page.
        var page = ReadClanPage(packet, p => ClanFields.ReadMember(p) with { index = window.memberItemList.ReqIndex });
        // The number of members online follows the rows, so it can only be read after the whole
        // page.
        packet.Read(out OwnClan.clan_memberlist_login_count);
        foreach (var member in page)
            OwnClan.clan_member[member.nickName] = member;

        window.memberItemList.Take(page);
    }

    /// <summary>A message with one row or none is the last one.</summary>
    void GameServer_Clan_UserList_KDA_Notice(Packet packet)
    {
        // The rows are collected over several messages. With counts of 20, 20 and 1, the first two
        // only add records, and the third adds its row and then has the window apply them all.
        packet.Read(out ushort count);
        // The first record for a nickname is kept; TryAdd ignores later ones.
        foreach (var record in packet.ReadRows(count, ClanFields.ReadKills))
            ClanWindow?.kdaItemList.TryAdd(record.nickName, record);

        if (count <= 1)
            ClanWindow?.SetMemberKDA();
    }

    void GameServer_Clan_Introduce_Ack(Packet packet) =>
        ClanWindow?.ShowIntroduction(ClanFields.ReadIntroduction(packet));

    /// <summary>
    /// Updates the player's clan data even without a window. A visible clan window is then
    /// refreshed, which also continues the leaving of a master who waits for the member count.
    /// Otherwise a visible room shows the new clan name beside the player.
    /// </summary>
    void GameServer_Clan_Info_Notice(Packet packet)
    {
        ClanFields.ReadInto(packet, OwnClan);
        // The messages identify a clan by its name.
        lobbyuserData.clan_id = OwnClan.clan_name;
        // When it opens, LobbyClanUI compares the player's clan name with the one in the clan data
        // and resets that data if they differ, so the name has to be copied along with it.
        lobbyuserData.clan_name = OwnClan.clan_name;
        if (VisibleScreen<LobbyClanUI>() is { } window)
            window.ClanInit();
        else
            VisibleScreen<Lobby_EnterRoomUI>()?.UserData_ClanChange(lobbyuserData.nick, OwnClan.clan_name);
    }

    void GameServer_Clan_FightRecord_Ack(Packet packet) =>
        ClanWindow?.Clan_FightRecord_Ack(ClanFields.ReadFightRecord(packet));

    /// <summary>
    /// Contains four records for all time and then four of the season, which are not displayed; or nothing.
    /// </summary>
    void GameServer_Clan_Top_Record_User_Notice(Packet packet)
    {
        // A message without content means that there are no records, so it must be told apart
        // before four rows are read.
        if (!packet.IsRemainData())
        {
            ClanWindow?.Clan_Empty_Record();
            return;
        }

        const int records = 4;
        ClanWindow?.Clan_Top_Record_User_Notice(packet.ReadRows(records, p =>
        {
            p.Read(out string nickname);
            p.Read(out uint count);
            return (nickname, count);
        }));
    }

    /// <summary>
    /// Map, wins, losses and percentage of matches for all time. For the season, only the number is read.
    /// </summary>
    static void GameServer_Clan_PlayMap_Info_Notice(Packet packet)
    {
        // Nothing is kept. The type of each discarded value still decides what is read, so it must
        // match the message. With a count of 0 the loop is skipped and only the season's number
        // follows.
        packet.Read(out ushort count);
        for (var i = 0; i < count; i++)
        {
            packet.Read(out ushort _);
            packet.Read(out uint _);
            packet.Read(out uint _);
            packet.Read(out float _);
        }

        packet.Read(out ushort _);
    }

    void GameServer_Clan_Invite_Ack(Packet packet)
    {
        packet.Read(out string inviter);
        packet.Read(out string clan);
        ClanWindow?.Clan_Invite_Ack_OpenPopup(inviter, clan, ClanFields.ReadInviting(packet));
    }

    void GameServer_Clan_Check_Ack(Packet packet)
    {
        // Both values are read first, but only the answer that there is no clan leads to an
        // invitation, which uses the id.
        packet.Read(out bool hasClan);
        packet.Read(out ushort id);
        if (!hasClan)
            ClanWindow?.Clan_Invite(id);
    }

    /// <summary>A member of the room is no longer in a clan.</summary>
    void GameServer_Platform_Clan_Close_Notice(Packet packet)
    {
        packet.Read(out string nickname);
        VisibleScreen<Lobby_EnterRoomUI>()?.UserClan_Close(nickname);
    }

    /// <summary>A member of the room has joined a clan.</summary>
    void GameServer_Platform_Clan_Join_Notice(Packet packet)
    {
        packet.Read(out string nickname);
        packet.Read(out string clanName);
        // Without a visible room the message has no effect, even if it is about the player's own
        // clan.
        if (VisibleScreen<Lobby_EnterRoomUI>() is not { } room)
            return;

        room.UserClan_Join(nickname, clanName);
        // The clan of another player doesn't open the clan chat.
        if (nickname == lobbyuserData.nick)
            VisibleScreen<LobbyTopUI>()?.chattingObj.ClanChattingOnOff(true);
    }

    void GameServer_Platform_kx_platform_clan_invate_ack(Packet packet)
    {
        const int sent = 2325, notSent = 1963, hasClan = 3410, isOffline = 3411;
        // Maps the result to the id of a text: -2, for example, gives 3410. Any other code,
        // including 0, gives null and shows no message.
        int? answer = ReadIntResult(packet) switch
        {
            1 => sent,
            -1 => notSent,
            -2 => hasClan,
            -3 => isOffline,
            _ => null,
        };
        if (answer is { } text)
            ShowMessage(Texts.Notice, text);
    }

    void GameServer_Clan_User_IDCARD_Game_Notice(Packet packet)
    {
        var (stats, character) = ClanFields.ReadCardStats(packet);
        ClanWindow?.Clan_User_IDCARD_Game_Notice(stats, character);
    }

    void GameServer_Clan_User_IDCARD_Game_Arms_Notice(Packet packet)
    {
        // The number of codes comes first, then one string for each.
        packet.Read(out ushort count);
        ClanWindow?.Clan_User_IDCARD_Game_Arms_Notice(packet.ReadRows(count, p =>
        {
            p.Read(out string code);
            return code;
        }));
    }

    void GameServer_Clan_User_IDCARD_EtcInfo_Notice(Packet packet) =>
        ClanWindow?.Clan_User_IDCARD_EtcInfo_Notice(ReadClanName(packet));

    void GameServer_Clan_User_IDCARD_ClanGameInfo_Notice(Packet packet)
    {
        // The results of all matches come before those of the season, so the first record is the
        // one to show. Without a window this read is skipped, and the read below takes the first
        // record instead, which is dropped as well.
        ClanWindow?.Clan_User_IDCARD_ClanGameInfo_Notice(ClanFields.ReadCardRecord(packet));
        // The results of the season are not displayed.
        ClanFields.ReadCardRecord(packet);
    }

    /// <summary>
    /// Only the arrival of this message and the next matters; their content isn't read.
    /// </summary>
    void GameServer_Clan_User_IDCARD_MatchTeam_Notice(Packet packet) => ClanWindow?.Clan_User_IDCARD_MatchTeam_Notice();

    void GameServer_Clan_User_IDCARD_Weapon_Notice(Packet packet) => ClanWindow?.Clan_User_IDCARD_Weapon_Notice();
}
