/*
 * Pairs the answers about rankings and inquiries with Drop, in a table that is built anew on each
 * call.
 */
using static Ironveil.Client.GameServer_Client_PlatformLogin;

namespace Ironveil.Client;

// The server's messages about rankings and inquiries.
public sealed partial class Network_Lobby
{
    MessageHandlers RankingsHandlers() => new()
    {
        { KX_PLATFORM_RANKING_LIST_ACK, Drop },
        { KX_PLATFORM_MY_RANKING_LIST_ACK, Drop },
        { KX_PLATFORM_INQUIRY_ACK, Drop },
    };
}
