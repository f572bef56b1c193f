using static Ironveil.Client.GameServer_Client_PlatformLogin;
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;

namespace Ironveil.Client;

// The server's messages about purchases and coupons.
public sealed partial class Network_Lobby
{
    MessageHandlers ShopHandlers() => new()
    {
        { KX_BUYCHARACTER_ACK, Drop },
        { KX_BUYARMS_ACK, Drop },
        { KX_BUYDIRECTUSECASHITEM_ACK, Drop },
        { KX_PLATFORM_BUY_MONEY_NOTICE, Drop },
        { KX_PLATFORM_BUY_PAKAGEITEM_NOTICE, Drop },
        { KX_PLATFORM_BUY_MONTHPACKAGE_ACK, Drop },
        { KX_PLATFORM_CHECK_EXIST_MONTHPACKAGE_ACK, Drop },
        { KX_PLATFORM_PAGEURL_INFO_ACK, Drop },
        { KX_PLATFORM_WEBSHOPID_NOTICE, Drop },
        { KX_PLATFORM_COUPON_USE_ACK, Drop },
    };
}
