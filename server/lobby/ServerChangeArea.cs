using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// The way from one game server to another: the player picks one, gets its address and a ticket, and shows the ticket
/// to the session server.
/// </summary>
public sealed class ServerChangeArea
{
    readonly LobbyServer lobby;

    public ServerChangeArea(LobbyServer lobby)
    {
        this.lobby = lobby;
        lobby.On(30022, List);
        lobby.On(30024, GiveAddress);
        lobby.On(700, GiveTicket);
    }

    void List(Player player, Packet packet) => player.Send(30023, p =>
    {
        p.Write((uint)player.Account.Number);
        lobby.Server.DescribeLobbies(p);
    });

    /// <summary>uint16 number of the wanted server.</summary>
    void GiveAddress(Player player, Packet packet)
    {
        packet.Read(out ushort number);
        if (lobby.Server.FindLobby(number) is not { } next)
            return;

        player.NextServer = next;
        player.Send(95, p =>
        {
            p.Write(0);
            p.Write(next.PublicAddress.ToString());
        });
    }

    void GiveTicket(Player player, Packet packet)
    {
        var ticket = lobby.Server.Admissions.MakeTicket(player.Account, player.NextServer ?? lobby);
        player.Send(701, p => p.Write(ticket));
    }
}
