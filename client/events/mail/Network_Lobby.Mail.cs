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
        var mails = NextRows(packet, p => new KX_MAILBOX
        {
            seq = NextInt(p),
            other_nick = NextText(p),
            title = NextText(p),
            item_id = NextInt(p),
            reg_date = NextText(p),
            end_date = NextText(p),
            item_count = NextInt(p),
            message = NextText(p),
        });
        Screen<LobbyMailUI>()?.Mail_Info_Ack(mails);
        if (OpenScreen<LobbyMailUI>() is not null)
            return;

        Screen<Lobby_MainUI>()?.CharacterObjSetting(PageState.None, true);
        OpenScreen<LobbyTopUI>()?.CloseUI(eUItype.LobbyMailUI);
        UIManager.instance.OpenUI(eUItype.LobbyMailUI, false, false);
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
