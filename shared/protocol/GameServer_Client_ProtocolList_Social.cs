namespace Ironveil.Client;

/// <summary>Messages between client and lobby server about the profiles of players.</summary>
public enum GameServer_Client_ProtocolList_Social : ushort
{
    KX_USER_PROFILE_REQ = 32000,
    KX_USER_PROFILE_WAREINFO_NOTICE = 32002,
    KX_USER_PROFILE_CHARACTERINFO_NOTICE = 32003,
    KX_USER_PROFILE_INFO_NOTICE = 32004,
    KX_USER_PROFILE_ITEMINFO_NOTICE = 32005,
    KX_USER_CLAN_IDCARD_ETCINFO_NOTICE = 32006,
    KX_USER_PROFILE_CHECK_REQ = 32100,
    KX_USER_PROFILE_CHECK_ACK = 32101,
    KX_USER_FACEBOOK_FRIEND_CHACK_ACK = 32103,
}
