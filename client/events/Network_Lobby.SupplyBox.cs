/*
 * Pairs the ids of the supply box replies and notices with Drop. Two of them are spelt SUUPLYBOX,
 * so a search for SUPPLYBOX misses them.
 */
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;

namespace Ironveil.Client;

// The server's messages about the supply box.
public sealed partial class Network_Lobby
{
    MessageHandlers SupplyBoxHandlers() => new()
    {
        { KX_SUPPLYBOX_FULLITEM_ACK, Drop },
        { KX_SUPPLYBOX_ITEM_ACK, Drop },
        { KX_SUPPLYBOX_REFRESH_ACK, Drop },
        { KX_SUPPLYBOX_USE_ACK, Drop },
        { KX_SUUPLYBOX_UPDATEITEMCOUNT_NOTICE, Drop },
        { KX_SUPPLY_COIN_KEY_COUNT_NOTICE, Drop },
        { KX_SUUPLYBOX_REWARD_ITEM_NOTICE, Drop },
    };
}
