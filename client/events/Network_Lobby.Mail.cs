/*
 * Pairs the three mailbox replies, for info, receiving and checking, with Drop in a new table.
 */
using static Ironveil.Client.GameServer_Client_PlatformLogin;

namespace Ironveil.Client;

// The server's messages about the mailbox.
public sealed partial class Network_Lobby
{
    MessageHandlers MailHandlers() => new()
    {
        { KX_PLATFORM_MAIL_INFO_ACK, Drop },
        { KX_PLATFORM_MAIL_RECIVE_ACK, Drop },
        { KX_PLATFORM_MAIL_CHECK_ACK, Drop },
    };
}
