using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>The rankings of all players, including bots, and the player's own place.</summary>
public sealed class RankingArea
{
    const int MaxRows = 100;

    /// <summary>Players with fewer kills come after all others, whatever their ratio of kills to deaths.</summary>
    const int MinKills = 100;

    readonly LocalServer server;

    public RankingArea(LobbyServer lobby)
    {
        server = lobby.Server;
        lobby.On(KX_PLATFORM_MY_RANKING_LIST_REQ, (player, packet) =>
            Answer(player, packet, KX_PLATFORM_MY_RANKING_LIST_ACK, (account, _) => account == player.Account));
        lobby.On(KX_PLATFORM_RANKING_LIST_REQ,
            (player, packet) => Answer(player, packet, KX_PLATFORM_RANKING_LIST_ACK, (_, rank) => rank <= MaxRows));
    }

    /// <summary>Request: int32 kind. Answer: uint16 count, int32 kind, the rows.</summary>
    void Answer(Player player, Packet packet, Message answer, Func<Account, int, bool> isShown)
    {
        packet.Read(out int kindNumber);
        var kind = (RankingKind)kindNumber;
        player.Send(answer, p => server.Store.OnlyRead(() =>
        {
            var ranked = Enum.IsDefined(kind) ? SortAccounts(kind) : [];
            var ranks = Enumerable.Range(1, ranked.Length).Where(rank => isShown(ranked[rank - 1], rank)).ToList();
            p.Write((ushort)ranks.Count);
            p.Write(kindNumber);
            foreach (var rank in ranks)
                WriteRow(p, kind, rank, ranked[rank - 1]);
        }));
    }

    /// <summary>All players with a name, the best first. Of equal ones, the older account comes first.</summary>
    Account[] SortAccounts(RankingKind kind)
    {
        var accounts = server.Accounts.All.Where(a => a.HasName && !a.IsBarred).ToArray();
        // The score is in the upper half of each key, and the account number decides between equal scores.
        var sortKeys = Array.ConvertAll(accounts, a => (-Score(kind, a.Career) << 32) + a.Number);
        Array.Sort(sortKeys, accounts);
        return accounts;
    }

    /// <summary>The value that decides the place in a ranking. It fits into 31 bits.</summary>
    static long Score(RankingKind kind, Career career) => kind switch
    {
        RankingKind.Points => career.Points,
        RankingKind.Wins => career.Wins,
        RankingKind.Kills => KillScore(career),
        _ => career.SurvivalPoints,
    };

    static long KillScore(Career career)
    {
        // Ratios are compared to four decimals.
        const float maxRatio = 1e9f;
        const long aboveAnyRatio = 1 << 30;
        var ratio = (long)Math.Min(career.KillsPerDeath * 10000, maxRatio);
        return career.Kills < MinKills ? ratio : ratio + aboveAnyRatio;
    }

    static void WriteRow(Packet packet, RankingKind kind, int rank, Account account)
    {
        var career = account.Career;
        packet.WriteInts(rank, account.Rank);
        packet.Write(account.Nick);
        switch (kind)
        {
            case RankingKind.Points:
                packet.Write(career.Points);
                packet.Write(career.KillsPerDeath);
                packet.Write(account.ClanName);
                break;
            case RankingKind.Wins:
                packet.WriteInts(career.Wins, career.Losses);
                packet.Write(100f * career.Wins / Math.Max(career.Wins + career.Losses, 1));
                packet.Write(account.ClanName);
                break;
            case RankingKind.Kills:
                packet.Write(career.KillsPerDeath);
                packet.Write(career.HeadKills);
                packet.Write(0f); // unused
                packet.Write(account.ClanName);
                packet.Write(career.Assists);
                break;
            case RankingKind.Survival:
                packet.Write(career.SurvivalPoints);
                packet.Write(account.ClanName);
                break;
        }

        packet.Write(account.Country);
    }
}
