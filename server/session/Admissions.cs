using System.Security.Cryptography;

namespace Ironveil.Server;

/// <summary>
/// Who may come to a game server: those whom the session server has sent there a moment ago. And the tickets with
/// which a player who changes the game server comes back to the session server.
/// </summary>
public sealed class Admissions(Loop loop)
{
    static readonly TimeSpan Valid = TimeSpan.FromMinutes(2);

    readonly Dictionary<int, (LobbyServer Server, DateTimeOffset End)> admitted = [];
    readonly Dictionary<int, (uint Ticket, LobbyServer Next, DateTimeOffset End)> tickets = [];

    public void Admit(Account account, LobbyServer server) => admitted[account.Number] = (server, loop.Now + Valid);

    /// <summary>True once for each admission.</summary>
    public bool Enter(int accountNumber, LobbyServer server) =>
        admitted.Remove(accountNumber, out var entry) && entry.Server == server && entry.End > loop.Now;

    /// <summary>A ticket for a player who goes on to another game server.</summary>
    public uint MakeTicket(Account account, LobbyServer next)
    {
        var ticket = (uint)RandomNumberGenerator.GetInt32(1, int.MaxValue);
        tickets[account.Number] = (ticket, next, loop.Now + Valid);
        return ticket;
    }

    public bool TakeTicket(int accountNumber, uint ticket, out LobbyServer? next)
    {
        next = null;
        if (!tickets.TryGetValue(accountNumber, out var entry) || entry.Ticket != ticket || entry.End <= loop.Now)
            return false;

        tickets.Remove(accountNumber);
        next = entry.Next;
        return true;
    }
}
