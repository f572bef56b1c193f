/*
 * Routes the server's emblem and title notices: the two complete-list notices call Complete with a
 * fixed number, and the others go to Drop.
 */
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;

namespace Ironveil.Client;

// The server's messages about emblems and titles.
public sealed partial class Network_Lobby
{
    /// <summary>
    /// Both lambdas discard the packet, so the list contents aren't read here; only the arrival
    /// counts, passed on as 6 for emblems and 7 for titles.
    /// </summary>
    MessageHandlers EmblemsHandlers() => new()
    {
        { KX_EMBLEM_COMPLETELIST_NOTICE, _ => Complete(6) },
        { KX_EMBLEM_ACQUIRE_NOTICE, Drop },
        { KX_TITLE_COMPLETELIST_NOTICE, _ => Complete(7) },
        { KX_TITLE_ACQUIRE_NOTICE, Drop },
        { KX_CHANGEMAINEMBLEM_NOTICE, Drop },
        { KX_EMBLEM_STATELIST_NOTICE, Drop },
        { KX_TITLE_STATELIST_NOTICE, Drop },
        { KX_EMBLEM_EXPIRATIONOFTERM_NOTICE, Drop },
        { KX_TITLE_EXPIRATIONOFTERM_NOTICE, Drop },
    };
}
