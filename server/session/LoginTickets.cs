using System.Security.Cryptography;

namespace Ironveil.Server;

/// <summary>
/// Tracks who may enter a game server: players that the session server has just sent there. Also issues the tickets
/// with which players return to the session server to change the game server.
/// </summary>
public sealed class LoginTickets(Loop loop)
{
    /// <summary>How long an admission or a ticket is valid, in seconds.</summary>
    const double ValidTime = 120;

    readonly Dictionary<int, (LobbyServer Server, double End)> admitted = [];
    readonly Dictionary<int, (uint Ticket, LobbyServer Next, double End)> tickets = [];

    public void Admit(Account account, LobbyServer server) =>
        admitted[account.Number] = (server, loop.Time + ValidTime);

    /// <summary>Returns true once for each admission.</summary>
    public bool Enter(int accountNumber, LobbyServer server) =>
        admitted.Remove(accountNumber, out var entry) && entry.Server == server && entry.End > loop.Time;

    /// <summary>Creates a ticket for a player who is changing the game server.</summary>
    public uint MakeTicket(Account account, LobbyServer next)
    {
        var ticket = (uint)RandomNumberGenerator.GetInt32(1, int.MaxValue);
        tickets[account.Number] = (ticket, next, loop.Time + ValidTime);
        return ticket;
    }

    public bool TakeTicket(int accountNumber, uint ticket, out LobbyServer? next)
    {
        next = null;
        if (!tickets.TryGetValue(accountNumber, out var entry) || entry.Ticket != ticket || entry.End <= loop.Time)
            return false;

        tickets.Remove(accountNumber);
        next = entry.Next;
        return true;
    }
}
