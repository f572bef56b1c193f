using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;

namespace Ironveil.Client;

// The server's messages about the capsule machines.
public sealed partial class Network_Lobby
{
    MessageHandlers CapsulesHandlers() => new()
    {
        { KX_USE_CAPSULECOIN_ACK, Drop },
        { KX_CAPSULE_COINCOUNT_NOTICE, Drop },
        { KX_CAPSULESHOPTOTALITEMINFO_NOTICE, Drop },
        { KX_CAPSULESHOPUPDATE_ITEMINFO_NOTICE, Drop },
        { KX_BUY_COIN_ACK, Drop },
    };
}
