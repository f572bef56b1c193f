namespace Ironveil.Client;

/// <summary>Messages between client and lobby server about attendance, daily missions and dismantling.</summary>
public enum GameServer_Client_ProtocolList_LobbyRenewel : ushort
{
    KX_ATTENDANCE_INFO_REQ = 2400,
    KX_ATTENDANCE_INFO_ACK = 2401,
    KX_ATTENDANCE_CHECK_REQ = 2402,
    KX_ATTENDANCE_CHECK_ACK = 2403,
    KX_ATTENDANCE_REWARD_ITEM_NOTICE = 2404,
    KX_DAILYMISSION_REWARD_ITEM_NOTICE = 2432,
    KX_DAILYMISSION_REWARD_REQ = 2433,
    KX_DAILYMISSION_REWARD_ACK = 2434,
    KX_RECYCLE_COIN_NOTICE = 2450,
    KX_RECYCLE_WEAPON_ACK = 2456,
}
