using static Ironveil.Client.GameServer_Client_PlatformLogin;
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;
using static Ironveil.Client.GameServer_Client_ProtocolList_LobbyRenewel;

namespace Ironveil.Client;

// The server's messages about sale, repair, use, enchanting and dismantling.
public sealed partial class Network_Lobby
{
    MessageHandlers InventoryHandlers() => new()
    {
        { KX_SELLITEM_ACK, Drop },
        { KX_REPAIRITEM_ACK, Drop },
        { KX_CHECKBALANCE_ACK, Drop },
        { KX_SETITEMATTRIBUTE_ACK, Drop },
        { KX_ENCHANT_ACK, Drop },
        { KX_RECYCLE_COIN_NOTICE, GameServer_Recycle_Coin_notice },
        { KX_RECYCLE_WEAPON_ACK, Drop },
        { KX_PLATFORM_DECOMPOSITION_ACK, Drop },
    };
}
