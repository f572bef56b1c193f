/*
 * Pairs the identifiers of the server's clan messages with the methods that handle them. The two
 * static imports supply the identifiers, so the table can name them without their classes. Nearly
 * all entries go to Drop; only the notice about a change of the whole clan team has a handler of
 * its own.
 */
using static Ironveil.Client.GameServer_Client_PlatformLogin;
using static Ironveil.Client.GameServer_Client_ProtocolList_InGameClan;

namespace Ironveil.Client;

// The server's messages about clans.
public sealed partial class Network_Lobby
{
    /// <summary>
    /// Builds a new table on each call. To make a message do something, replace Drop in its entry
    /// instead of adding a second entry for the same identifier. The identifiers must be spelled as
    /// declared, even the small l in ClOSE.
    /// </summary>
    MessageHandlers ClansHandlers() => new()
    {
        { KX_CLAN_WANTEDADLIST_ACK, Drop },
        { KX_CLAN_INTRODUCE_ACK, Drop },
        { KX_CLAN_OVERLAPNAME_ACK, Drop },
        { KX_CLAN_CREATE_ACK, Drop },
        { KX_CLAN_INFO_NOTICE, Drop },
        { KX_CLAN_JOIN_ACK, Drop },
        { KX_CLAN_RANK_ACK, Drop },
        { KX_CLAN_USER_IDCARD_GAME_NOTICE, Drop },
        { KX_CLAN_USER_IDCARD_ARMS_NOTICE, Drop },
        { KX_CLAN_USER_IDCARD_WEAPON_NOTICE, Drop },
        { KX_CLAN_USER_IDCARD_ETCINFO_NOTICE, Drop },
        { KX_CLAN_USER_IDCARD_MATCHTEAM_NOTICE, Drop },
        { KX_CLAN_USER_IDCARD_CLANGAMEINFO_NOTICE, Drop },
        { KX_CLAN_USERLIST_ACK, Drop },
        { KX_CLAN_USERLIST_KDA_NOTICE, Drop },
        { KX_CLAN_QUIT_ACK, Drop },
        { KX_CLAN_CLOSE_ACK, Drop },
        { KX_CLAN_TOPIC_EDIT_ACK, Drop },
        { KX_CLAN_FIGHTRECORD_ACK, Drop },
        { KX_CLAN_TOP_RECORD_USER_NOTICE, Drop },
        { KX_CLAN_PLAYMAP_INFO_NOTICE, Drop },
        { KX_CLAN_WANTEDAD_UPDATE_ACK, Drop },
        { KX_CLAN_UPDATE_BASE_INFO_ACK, Drop },
        { KX_CLAN_CHANGE_MEMBER_GRADE_ACK, Drop },
        { KX_CLAN_APPLY_MEMBERLIST_COUNT, Drop },
        { KX_CLAN_APPLY_MEMBER_LIST_ACK, Drop },
        { KX_CLAN_POPUP_NOTICE, Drop },
        { KX_CLAN_INVITE_ACK, Drop },
        { KX_CLAN_CHECK_ACK, Drop },
        { KX_PLATFORM_CLAN_ClOSE_NOTICE, Drop },
        { KX_PLATFORM_CLAN_JOIN_NOTICE, Drop },
        { KX_PLATFORM_CLAN_TEAMALL_CHANGE_NOTICE, GameServer_Platform_Clan_TeamAll_Change_Notice },
        { KX_PLATFORM_CLAN_INVITE_ACK, Drop },
        { KX_PLATFORM_CLAN_USER_RECORD_NOTICE, Drop },
    };
}
