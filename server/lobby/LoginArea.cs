using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>The login at a game server, from the first request to the player's data.</summary>
public sealed class LoginArea
{
    readonly LobbyServer lobby;

    public LoginArea(LobbyServer lobby)
    {
        this.lobby = lobby;
        lobby.On(KX_CONNECTION_REQ, Connect);
        lobby.On(KX_SENDUSERDATA_REQ, (player, _) => player.Send(KX_SENDUSERDATA_ACK, p => p.Write(true)));
        lobby.On(KX_GETDBDATA_REQ, SendData);
        lobby.On(KX_CHECKBALANCE_REQ,
            (player, _) => player.Send(KX_CHECKBALANCE_ACK, p => p.Write(player.Account.Cash)));
        const int success = 0;
        lobby.On(KX_MESSENGER_EX_LOGIN_REQ,
            (player, _) => player.Send(KX_MESSENGER_EX_LOGIN_ACK, p => p.Write(success)));
    }

    /// <summary>Whether a player who hasn't received their data yet may send this message.</summary>
    public static bool IsLoginMessage(Player player, Message message) =>
        player.Account is null
            ? message == KX_CONNECTION_REQ
            : message == KX_SENDUSERDATA_REQ || message == KX_GETDBDATA_REQ;

    /// <summary>
    /// uint16 login server, int32 account number. A player who comes from another game server also sends int32 length
    /// and a public key, which nothing reads.
    /// </summary>
    void Connect(Player player, Packet packet)
    {
        packet.Read(out ushort _);
        packet.Read(out int number);
        if (player.Account is not null || !lobby.Server.LoginTickets.Enter(number, lobby))
        {
            player.Close();
            return;
        }

        player.Account = lobby.Server.Accounts.Find(number)!;
        player.Send(KX_CONNECTION_ACK, p =>
        {
            p.Write((byte)0); // result: success
            p.Write(lobby.Number);
            // No session key follows, because nothing is encrypted with it.
            p.Write(0u);
        });
    }

    /// <summary>text account id, int32 platform.</summary>
    void SendData(Player player, Packet packet)
    {
        packet.Read(out string id);
        if (player.IsLoggedIn || id != player.Account.Id)
        {
            player.Close();
            return;
        }

        // Closes an older connection of this account. The new one only counts from the next line on.
        lobby.Server.Disconnect(player.Account);
        lobby.AddPlayer(player);
        PlayerData.SendAll(player, lobby.Server);
    }
}
