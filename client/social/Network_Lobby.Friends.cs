/*
 * Pairs the identifiers of messages about friends, whispers and profiles with their handlers. The
 * three static imports supply the identifiers. Only the answer to the messenger's login has a
 * handler of its own; the other entries go to Drop.
 */
using static Ironveil.Client.GameServer_Client_PlatformLogin;
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;
using static Ironveil.Client.GameServer_Client_ProtocolList_Social;

namespace Ironveil.Client;

// The server's messages about friends, whispers and profiles.
public sealed partial class Network_Lobby
{
    /// <summary>
    /// Each call builds a new table. KX_USER_CLAN_IDCARD_ETCINFO_NOTICE belongs here; the clan
    /// table has the similar KX_CLAN_USER_IDCARD_ETCINFO_NOTICE, which is a different identifier,
    /// so take care not to swap them.
    /// </summary>
    MessageHandlers FriendsHandlers() => new()
    {
        { KX_MESSENGER_REQUEST_USER_FRIEND_ACK, Drop },
        { KX_MESSENGER_GET_REQUEST_USER_FRIEND_LIST_ACK, Drop },
        { KX_MESSENGER_EX_LOGIN_ACK, GameServer_Messenger_Login_Ack },
        { KX_MESSENGER_EX_PROPOSE_FRIEND_ACK, Drop },
        { KX_MESSENGER_EX_ACCEPT_FRIEND_REQ, Drop },
        { KX_MESSENGER_EX_WHISPER_ACK, Drop },
        { KX_MESSENGER_EX_ALLCHAT_ACK, Drop },
        { KX_MESSENGER_EX_FRIENDLIST_NOTICE, Drop },
        { KX_MESSENGER_EX_LOGIN_NOTICE, Drop },
        { KX_MESSENGER_EX_LOGOUT_NOTICE, Drop },
        { KX_MESSENGER_EX_ADDFRIEND_NOTICE, Drop },
        { KX_MESSENGER_EX_REMOVE_FRIEND_NOTICE, Drop },
        { KX_MESSENGER_EX_ADDCLANMEMBER_NOTICE, Drop },
        { KX_MESSENGER_EX_CODENAMECHANGE_NOTICE, Drop },
        { KX_PLATFORM_GETNICKNAME_UID_ACK, Drop },
        { KX_USER_PROFILE_WAREINFO_NOTICE, Drop },
        { KX_USER_PROFILE_CHARACTERINFO_NOTICE, Drop },
        { KX_USER_PROFILE_INFO_NOTICE, Drop },
        { KX_USER_PROFILE_ITEMINFO_NOTICE, Drop },
        { KX_USER_CLAN_IDCARD_ETCINFO_NOTICE, Drop },
        { KX_USER_PROFILE_CHECK_ACK, Drop },
        { KX_USER_FACEBOOK_FRIEND_CHACK_ACK, Drop },
    };
}
