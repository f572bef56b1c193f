using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// Information about clans. Everybody can see lists and introductions, and members can see the details of their own
/// clan.
/// </summary>
public sealed class ClanListArea
{
    /// <summary>How many places a clan has risen in the ranking. The server doesn't record this.</summary>
    const int RankRise = 0;

    readonly LocalServer server;

    public ClanListArea(LobbyServer lobby)
    {
        server = lobby.Server;
        lobby.On(KX_CLAN_WANTEDADLIST_REQ, ListRecruiting);
        lobby.On(KX_CLAN_RANK_REQ, ListRanked);
        lobby.On(KX_CLAN_INTRODUCE_REQ, SendIntroduction);
        lobby.On(KX_CLAN_INFO_REQ, SendInfo);
        lobby.On(KX_CLAN_USERLIST_REQ, ListMembers);
        lobby.On(KX_CLAN_APPLY_MEMBER_LIST_REQ, ListApplicants);
        lobby.On(KX_CLAN_FIGHT_RECORD_REQ, SendRecords);
    }

    Clans Clans => server.Community.Clans;

    /// <summary>text name, text master, uint32 members.</summary>
    void WriteHeader(Packet packet, Clan clan)
    {
        packet.Write(clan.Name);
        packet.Write(Clans.AccountOf(clan.Master)?.Nick ?? "");
        packet.Write(clan.Members.Count);
    }

    /// <summary>int32 unused, uint16 page, and more unused fields.</summary>
    void ListRecruiting(Player player, Packet packet)
    {
        packet.Read(out int _);
        packet.Read(out ushort page);
        var clans = server.Store.OnlyRead(() => Clans.All
            .Where(c => !c.IsFull)
            .OrderBy(c => c.Limit)
            .ThenBy(c => c.Number)
            .Page(page));
        player.Send(KX_CLAN_WANTEDADLIST_ACK, p => p.WriteRows(clans, clan =>
        {
            WriteHeader(p, clan);
            p.WriteTerms(clan);
        }));
    }

    /// <summary>
    /// bool unused, two uint16 unused, uint16 page, text unused. Only members of a clan can open the ranking. The
    /// client shows the first row as their own clan, and drops it if it appears again.
    /// </summary>
    void ListRanked(Player player, Packet packet)
    {
        packet.Read(out bool _);
        packet.Read(out int _); // two uint16
        packet.Read(out ushort page);
        var ranking = Clans.Ranking();
        var clans = (Clans.Of(player.Account) is { } ownClan ? ranking.Prepend(ownClan) : ranking).Page(page);
        player.Send(KX_CLAN_RANK_ACK, p => p.WriteRows(clans, clan =>
        {
            WriteHeader(p, clan);
            p.WriteInts(ranking.IndexOf(clan) + 1, RankRise, clan.Points, clan.Wins, clan.Losses);
        }));
    }

    /// <summary>text name.</summary>
    void SendIntroduction(Player player, Packet packet)
    {
        packet.Read(out string name);
        if (Clans.Find(name) is not { } clan)
            return;

        player.Send(KX_CLAN_INTRODUCE_ACK, p =>
        {
            p.WriteDay(clan.Founded);
            p.Write(clan.Call);
            p.WriteMark(clan);
            p.Write((float)Clans.OnlineMembers(clan).Count() / clan.Members.Count); // the fraction who are online
            p.WriteTwice(() => p.WriteInts(clan.Games, clan.Wins, clan.Losses, clan.Points, Clans.RankOf(clan)));
            p.Write(clan.Members.Count);
            p.WriteTerms(clan);
        });
    }

    void SendInfo(Player player, Packet packet)
    {
        if (Clans.Of(player.Account) is not { } clan)
            return;

        player.Send(KX_CLAN_INFO_NOTICE, p =>
        {
            WriteHeader(p, clan);
            p.WriteDay(clan.Founded);
            p.WriteInts(clan.Games, clan.Wins, clan.Losses, clan.Points, Clans.RankOf(clan), RankRise);
            p.WriteTerms(clan);
            // The client takes "0" as no notice.
            p.Write(clan.Notice.Length == 0 ? "0" : clan.Notice);
            p.WriteMark(clan);
        });
    }

    /// <summary>Members whose account could not be read are left out.</summary>
    List<(ClanMember Member, Account Account)> MembersOf(Clan? clan) =>
        [.. (clan?.Members ?? [])
            .Select(m => (Member: m, Account: Clans.AccountOf(m)!))
            .Where(m => m.Account is not null)];

    /// <summary>uint16 page. After the last page, the members' kills are sent.</summary>
    void ListMembers(Player player, Packet packet)
    {
        packet.Read(out ushort page);
        var members = MembersOf(Clans.Of(player.Account));
        var rows = members.Page(page);
        player.Send(KX_CLAN_USERLIST_ACK, p =>
        {
            p.Write((ushort)members.Count);
            p.WriteRows(rows, row =>
            {
                var location = server.LocationOf(row.Account);
                p.Write(row.Account.Nick);
                p.Write((ushort)location.Server);
                p.Write((ushort)location.Channel);
                p.Write(location.Room);
                p.Write((ushort)row.Account.Rank);
                p.Write((short)row.Member.Grade);
                p.WriteInts(row.Account.Emblem, row.Account.Title, row.Account.Country);
            });
            p.Write((ushort)members.Count(m => server.FindPlayer(m.Account) is not null));
        });
        // The client asks for another page only after a page with at least two rows.
        if (rows.Count >= 2)
            return;

        player.Send(KX_CLAN_USERLIST_KDA_NOTICE, p => p.WriteRows(members, row =>
        {
            p.Write(row.Account.Nick);
            p.WriteInts(row.Member.Kills, row.Member.Deaths, row.Member.Assists);
        }));
        // The client displays the kills only after a message with fewer than two rows.
        player.Send(KX_CLAN_USERLIST_KDA_NOTICE, p => p.Write((ushort)0));
    }

    /// <summary>uint16 page. For everybody except the master the list is empty.</summary>
    void ListApplicants(Player player, Packet packet)
    {
        packet.Read(out ushort page);
        var applicants = Clans.LedBy(player.Account)?.Applicants ?? [];
        var rows = applicants
            .Select(a => (a.Since, Account: server.Accounts.Find(a.Account)!))
            .Where(a => a.Account is not null)
            .Page(page);
        player.Send(KX_CLAN_APPLY_MEMBER_LIST_ACK, p => p.WriteRows(rows, row =>
        {
            p.Write(row.Account.Nick);
            p.Write((ushort)row.Account.Rank);
            p.WriteInts(row.Since.Year * 10000 + row.Since.Month * 100 + row.Since.Day, row.Account.Country);
        }));
    }

    void SendRecords(Player player, Packet packet)
    {
        if (Clans.Of(player.Account) is not { } clan)
            return;

        // Rounded, because the client displays every digit.
        float Rate(Func<ClanMember, int> figure, int divisor) =>
            MathF.Round((float)clan.Members.Sum(figure) / Math.Max(divisor, 1), 2);

        player.Send(KX_CLAN_FIGHTRECORD_ACK, p => p.WriteTwice(() =>
        {
            p.WriteInts(Clans.RankOf(clan), RankRise, clan.Games, clan.Wins, clan.Losses);
            p.Write(Rate(m => m.Kills, clan.Members.Sum(m => m.Deaths)));
            p.Write(Rate(m => m.Assists, clan.Games));
        }));
        player.Send(KX_CLAN_TOP_RECORD_USER_NOTICE, p =>
        {
            if (clan.Games > 0)
                p.WriteTwice(() =>
                    WriteBest(p, clan, m => m.RifleKills, m => m.SniperKills, m => m.GrenadeKills, m => m.Assists));
        });
    }

    /// <summary>For each figure: text name of the best member, uint32 their value.</summary>
    void WriteBest(Packet packet, Clan clan, params Func<ClanMember, int>[] figures)
    {
        foreach (var figure in figures)
        {
            var best = clan.Members.MaxBy(figure)!;
            packet.Write(figure(best) > 0 && Clans.AccountOf(best) is { } account ? account.Nick : "-");
            packet.Write(figure(best));
        }
    }
}
