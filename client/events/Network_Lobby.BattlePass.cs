/*
 * Pairs the ids of the battle pass replies, the SP ones included, with Drop, in a table that is
 * built anew on each call.
 */
using static Ironveil.Client.GameServer_Client_PlatformLogin;

namespace Ironveil.Client;

// The server's messages about the battle pass.
public sealed partial class Network_Lobby
{
    MessageHandlers BattlePassHandlers() => new()
    {
        { KX_PLATFORM_BATTLEPASS_INFO_ACK, Drop },
        { KX_PLATFORM_BATTLEPASS_REWARD_ACK, Drop },
        { KX_PLATFORM_BATTLEPASS_BUY_ACK, Drop },
        { KX_PLATFORM_SP_BATTLEPASS_BUY_ACK, Drop },
        { KX_PLATFORM_SP_BATTLEPASS_INFO_ACK, Drop },
        { KX_PLATFORM_SP_BATTLEPASS_REWARD_ACK, Drop },
    };
}
