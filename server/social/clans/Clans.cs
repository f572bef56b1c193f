using Ironveil.Client;
using static Ironveil.Client.ERR_CLAN_JOIN_CODE;
using static Ironveil.Client.GradeInClan;
using static Ironveil.Client.REWARD_REASON;

namespace Ironveil.Server;

/// <summary>
/// All clans, and all changes of their members. Everybody affected is told, on any game server. The areas check
/// whether a player may request a change.
/// </summary>
public sealed partial class Clans
{
    /// <summary>The number of clans that a player can apply to at the same time.</summary>
    const int MaxApplications = 3;

    readonly LocalServer server;
    readonly RowSet<Clan> rowSet;

    public Clans(LocalServer server)
    {
        this.server = server;
        rowSet = server.Store.Open<Clan>("clan");
        server.Accounts.Deleting += RemoveDeletedAccount;
        // The clan may have been removed because its data was damaged.
        server.SigningIn += account => account.ClanName = Of(account)?.Name ?? "";
    }

    public IReadOnlyCollection<Clan> All => rowSet.All;

    public Clan? Find(string name) =>
        rowSet.All.FirstOrDefault(c => c.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    public Clan? Of(Account account) =>
        Find(account.ClanName) is { } clan && clan.Find(account) is not null ? clan : null;

    /// <summary>The player's clan, if they have at least that grade in it.</summary>
    public Clan? LedBy(Account account, GradeInClan grade = GRADE_ADMIN) =>
        Of(account) is { } clan && clan.Find(account)!.Grade >= grade ? clan : null;

    public Account? AccountOf(ClanMember member) => server.Accounts.Find(member.Account);

    /// <summary>The members who are online.</summary>
    public IEnumerable<Player> OnlineMembers(Clan clan) =>
        clan.Members.Select(m => server.FindPlayer(AccountOf(m))).OfType<Player>();

    /// <summary>Creates a clan. The name must not be in use, and the founder must not be in a clan.</summary>
    public Clan Create(Account founder, string name, DateTimeOffset day)
    {
        var marks = server.Catalogue.Emblems;
        var clan = rowSet.Add(new Clan
        {
            Name = name,
            Founded = day,
            Mark = marks.ElementAt(server.Random.Next(marks.Count)),
        });
        Enter(clan, founder, GRADE_ADMIN);
        return clan;
    }

    /// <summary>The reason why a player can't apply, or success.</summary>
    public ERR_CLAN_JOIN_CODE CheckJoin(Clan clan, Account account, bool isInvited)
    {
        if (Of(account) is not null)
            return ERR_CLAN_JOIN_OVERLAPJOIN;

        if (clan.IsFull)
            return ERR_CLAN_JOIN_MEMBERCOUNT;

        if (isInvited)
            return CLAN_JOIN_SUCCESS;

        if (!clan.Admits(account))
            return ERR_CLAN_JOIN_LIMITGRADE;

        if (clan.IsOpen)
            return CLAN_JOIN_SUCCESS;

        var applications =
            server.Store.OnlyRead(() => All.Where(c => c.Applicants.Exists(a => a.Account == account.Number)).ToList());
        if (applications.Contains(clan))
            return ERR_CLAN_JOIN_OVERLAPJOIN;

        var isLimitReached = applications.Count >= MaxApplications || clan.Applicants.Count >= Clan.MaxMembers;
        return isLimitReached ? ERR_CLAN_JOIN_LIMITCOUNT : CLAN_JOIN_SUCCESS;
    }

    /// <summary>
    /// Lets a player join, or puts them on the list of applicants. Call <see cref="CheckJoin"/> first.
    /// </summary>
    public void Apply(Clan clan, Account account, bool isInvited)
    {
        if (isInvited || clan.IsOpen)
            Admit(clan, account);
        else
            clan.Applicants.Add(new ClanApplicant { Account = account.Number, Since = server.Loop.Now });
    }

    /// <summary>
    /// The master's decision about an applicant. If the clan is full, an accepted applicant stays on the list.
    /// </summary>
    public void Decide(Clan clan, Account applicant, bool accepts)
    {
        if (accepts && clan.IsFull)
            return;

        var hasApplied = clan.Applicants.RemoveAll(a => a.Account == applicant.Number) > 0;
        if (!hasApplied)
            return;

        if (accepts)
            Admit(clan, applicant);
        else
            // In spite of its name, this reason says that the clan has rejected the player.
            server.FindPlayer(applicant)?.NotifyInLobby(KX_CLAN_POPUP_NOTICE,
                p => WriteNotice(p, RR_CLANCLOSE_NOTICE, clan.Name));
    }

    public void Admit(Clan clan, Account account)
    {
        Enter(clan, account, GRADE_REGULAR);
        Notify(account, RR_JOIN_NOTICE, clan.Name);
    }

    void Enter(Clan clan, Account account, GradeInClan grade)
    {
        CancelApplications(account);
        clan.Members.Add(new ClanMember { Account = account.Number, Grade = grade });
        account.ClanName = clan.Name;
        SendRole(account);
        server.FindPlayer(account)?.Seat?.Room.Notify(KX_PLATFORM_CLAN_JOIN_NOTICE, p =>
        {
            p.Write(account.Nick);
            p.Write(clan.Name);
        });
    }

    /// <summary>Removes all applications and invitations of a player.</summary>
    void CancelApplications(Account account)
    {
        bool Lists(Clan clan) =>
            clan.Invited.Contains(account.Number) || clan.Applicants.Exists(a => a.Account == account.Number);

        foreach (var clan in server.Store.OnlyRead(() => All.Where(Lists).ToList()))
        {
            clan.Invited.Remove(account.Number);
            clan.Applicants.RemoveAll(a => a.Account == account.Number);
        }
    }

    /// <summary>When there is a new master, the old one becomes an officer.</summary>
    public void Promote(Clan clan, ClanMember member, GradeInClan grade)
    {
        if (grade == GRADE_ADMIN)
            Promote(clan, clan.Master, GRADE_STEP);

        member.Grade = grade;
        if (AccountOf(member) is not { } account)
            return;

        SendRole(account);
        Notify(account, RR_CHANGEGRADE_NOTICE, $"{(int)grade}");
    }

    /// <summary>Removes a member who isn't the master.</summary>
    /// <param name="why">The message for the member; null if they have already been told.</param>
    public void Remove(Clan clan, ClanMember member, REWARD_REASON? why)
    {
        clan.Members.Remove(member);
        if (AccountOf(member) is not { } account)
            return;

        account.ClanName = "";
        SendRole(account);
        var player = server.FindPlayer(account);
        player?.Seat?.Room.Notify(KX_PLATFORM_CLAN_ClOSE_NOTICE, p => p.Write(account.Nick));
        if (why is { } reason)
            Notify(account, reason, clan.Name);

        if (player?.Seat?.Room.RemoveWithoutClan(player) == true)
            player.NotifyInLobby(KX_LEAVEROOM_ACK);
    }

    public void Close(Clan clan)
    {
        foreach (var member in clan.Members.ToArray())
            Remove(clan, member, member.Grade == GRADE_ADMIN ? null : RR_CLOSE_NOTICE);

        rowSet.Remove(clan);
    }

    /// <summary>
    /// Removes a deleted account. If it was the master, the longest-serving officer takes over, or else the
    /// longest-serving member.
    /// </summary>
    void RemoveDeletedAccount(Account account)
    {
        CancelApplications(account);
        if (Of(account) is not { } clan)
            return;

        var leaving = clan.Find(account)!;
        // Members are in the order in which they joined, and MaxBy returns the first of the highest grade.
        if (clan.Members.Where(m => m != leaving).MaxBy(m => m.Grade) is not { } successor)
        {
            Close(clan);
            return;
        }

        if (leaving.Grade == GRADE_ADMIN)
            Promote(clan, successor, GRADE_ADMIN);

        Remove(clan, leaving, why: null);
    }

    /// <summary>Lets a player join without approval, and shows them the clan.</summary>
    public void Invite(Clan clan, Account inviter, Player guest)
    {
        if (!clan.Invited.Contains(guest.Account.Number))
            clan.Invited.Add(guest.Account.Number);

        guest.NotifyInLobbyUnlessFlooded(KX_CLAN_INVITE_ACK, p =>
        {
            p.Write(inviter.Nick);
            p.Write(clan.Name);
            p.Write(clan.Members.Count);
            p.WriteMark(clan);
            p.Write(0f); // avg_uv, which the client ignores
            p.WriteDay(clan.Founded);
            p.WriteTwice(() =>
            {
                p.WriteInts(0, 0, 0, 0); // unused
                p.WriteInts(RankOf(clan), clan.Wins, clan.Losses, clan.Points);
            });
        });
    }

    /// <summary>text id, text name, int16 grade.</summary>
    public void WriteMembership(Packet packet, Account account)
    {
        var clan = Of(account);
        packet.Write(clan?.Name ?? "");
        packet.Write(clan?.Name ?? "");
        packet.Write((short)(clan?.Find(account)!.Grade ?? GRADE_NOCLAN));
    }

    /// <summary>
    /// The title screen counts this message as part of the login, so a second one has to wait for the lobby.
    /// </summary>
    void SendRole(Account account) =>
        server.FindPlayer(account)?.NotifyInLobby(KX_CLANINFO_NOTICE, p => WriteMembership(p, account));

    void Notify(Account account, REWARD_REASON reason, string text) =>
        server.FindPlayer(account)?.Notify(KX_CLAN_POPUP_NOTICE, p => WriteNotice(p, reason, text));

    static void WriteNotice(Packet packet, REWARD_REASON reason, string text)
    {
        packet.Write((ushort)reason);
        packet.Write(text);
        packet.Write((byte)0); // unused
    }
}
