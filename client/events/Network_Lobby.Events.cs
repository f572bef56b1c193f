/*
 * Pairs the ids of replies and notices about attendance, missions, discounts, coins and coupons
 * with Drop, the one handler used here. The ids are constants of two protocol classes, imported
 * with static usings.
 */
using static Ironveil.Client.GameServer_Client_PlatformLogin;
using static Ironveil.Client.GameServer_Client_ProtocolList_LobbyRenewel;

namespace Ironveil.Client;

// The server's messages about attendance, missions, discounts and the exchange.
public sealed partial class Network_Lobby
{
    /// <summary>
    /// An id can be written without its class only while one of the two imported classes declares
    /// it; a name found in both would be ambiguous and wouldn't compile.
    /// </summary>
    MessageHandlers EventsHandlers() => new()
    {
        { KX_ATTENDANCE_INFO_ACK, Drop },
        { KX_ATTENDANCE_CHECK_ACK, Drop },
        { KX_ATTENDANCE_REWARD_ITEM_NOTICE, Drop },
        { KX_DAILYMISSION_REWARD_ITEM_NOTICE, Drop },
        { KX_DAILYMISSION_REWARD_ACK, Drop },
        { KX_PLATFORM_DISCOUNT_ITEM_LIST_ACK, Drop },
        { KX_PLATFORM_EVENT_ATTENDENCE_INFO_ACK, Drop },
        { KX_PLATFORM_EVENT_ATTENDENCE_REWARD_ACK, Drop },
        { KX_PLATFORM_EVENT_COIN_INFO_ACK, Drop },
        { KX_PLATFORM_EVENT_COIN_REWARD_ACK, Drop },
        { KX_PLATFORM_EVENT_BUY_ITEM_ACK, Drop },
        { KX_PLATFORM_EVENT_BUYITEM_CHECK_ACK, Drop },
        { KX_PLATFORM_CHECK_INGAMEMISSION_REWARD_INFO_NOTICE, Drop },
        { KX_PLATFORM_CHECK_INGAMEMISSION_RECORD_INFO_NOTICE, Drop },
        { KX_PLATFORM_INGAMEMISSION_REWARD_ACK, Drop },
        { KX_PLATFORM_INGAMEMISSION_REWARDITEM_INFO_NOTICE, Drop },
        { KX_PLATFORM_COUPON_USE_ACK, Drop },
    };
}
