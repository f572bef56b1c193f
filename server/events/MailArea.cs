namespace Ironveil.Server;

/// <summary>The mailbox.</summary>
public sealed class MailArea
{
    public MailArea(LobbyServer lobby)
    {
        lobby.On(KX_PLATFORM_MAIL_CHECK_REQ, (player, _) => player.Send(KX_PLATFORM_MAIL_CHECK_ACK, p => p.Write(0)));
    }
}
