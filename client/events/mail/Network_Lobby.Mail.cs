/*
 * Turns the server's mailbox messages into calls on the screens: the mail list and the result of
 * accepting a mail go to LobbyMailUI, the number of mails to LobbyTopUI.
 */
using static Ironveil.Client.GameServer_Client_PlatformLogin;

namespace Ironveil.Client;

// Server messages about the mailbox.
public sealed partial class Network_Lobby
{
    MessageHandlers MailHandlers() => new()
    {
        { KX_PLATFORM_MAIL_INFO_ACK, GameServer_Platform_Mail_Info_Ack },
        { KX_PLATFORM_MAIL_RECIVE_ACK, GameServer_Platform_Mail_Recive_Ack },
        { KX_PLATFORM_MAIL_CHECK_ACK, GameServer_Platform_Mail_Check_Ack },
    };

    void GameServer_Platform_Mail_Info_Ack(Packet packet)
    {
        // The fields are read in the order written here, so it must stay the packet's order.
        var mails = packet.NextRows(p => new KX_MAILBOX
        {
            seq = p.NextInt(),
            other_nick = p.NextText(),
            title = p.NextText(),
            item_id = p.NextInt(),
            reg_date = p.NextText(),
            end_date = p.NextText(),
            item_count = p.NextInt(),
            message = p.NextText(),
        });
        Screen<LobbyMailUI>()?.Mail_Info_Ack(mails);
        // Filled first, then opened: a mailbox that isn't visible opens only if it is still the
        // screen that LobbyMailUI.Reload announced.
        if (VisibleScreen<LobbyMailUI>() is null)
            UIManager.instance.OpenExpected(eUItype.LobbyMailUI);
    }

    void GameServer_Platform_Mail_Recive_Ack(Packet packet)
    {
        packet.Read(out int result);
        Screen<LobbyMailUI>()?.Mail_Recive_Ack(result);
    }

    void GameServer_Platform_Mail_Check_Ack(Packet packet)
    {
        packet.Read(out int count);
        Screen<LobbyTopUI>()?.UpdateMailCheck(count);
    }
}
