using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// Changing the game server: the player selects one, receives its address and a ticket, and shows the ticket to the
/// session server.
/// </summary>
public sealed class ServerChangeArea
{
    readonly LobbyServer lobby;

    public ServerChangeArea(LobbyServer lobby)
    {
        this.lobby = lobby;
        lobby.On(KX_PLATFORM_SERVERLIST_REQ, List);
        lobby.On(KX_PLATFORM_SERVERIP_REQ, GiveAddress);
        lobby.On(KX_EXITGAMESERVER_REQ, GiveTicket);
    }

    void List(Player player, Packet packet) => player.Send(KX_PLATFORM_SERVERLIST_ACK, p =>
    {
        p.Write((uint)player.Account.Number);
        lobby.Server.DescribeLobbies(p);
    });

    /// <summary>uint16 number of the requested server.</summary>
    void GiveAddress(Player player, Packet packet)
    {
        packet.Read(out ushort number);
        if (lobby.Server.FindLobby(number) is not { } next)
            return;

        player.NextServer = next;
        player.Send(KX_USERGAMESERVERIP_ACK, p =>
        {
            p.Write(0); // unused
            p.Write(next.Address.ToString());
        });
    }

    void GiveTicket(Player player, Packet packet)
    {
        var ticket = lobby.Server.LoginTickets.MakeTicket(player.Account, player.NextServer ?? lobby);
        player.Send(KX_EXITGAMESERVER_ACK, p => p.Write(ticket));
    }
}
