/*
 * Answers the clan requests of one lobby. The constructor binds a handler to each message; a
 * handler reads its fields in the order in which the client wrote them, looks up the clan by name
 * or by the sender's role, and sends a result code. The changes themselves go through the shared
 * Clans object or straight into the clan's properties, so nothing about a clan is kept here. Where
 * a change may interest bots, SocialBots is told after the clan has been updated.
 */
using Ironveil.Client;
using static Ironveil.Client.ERR_CLAN_CREATE_CODE;
using static Ironveil.Client.ERR_CLAN_JOIN_CODE;
using static Ironveil.Client.GradeInClan;

namespace Ironveil.Server;

/// <summary>
/// Handles founding, joining, managing and leaving a clan. Officers may invite players; everything else is up to the
/// master.
/// </summary>
public sealed class ClanArea
{
    /// <summary>The results in most answers.</summary>
    const sbyte Done = 0, Refused = 1;

    /// <summary>The answer to a request that names no clan, or to an invitation that doesn't exist.</summary>
    const ERR_CLAN_JOIN_CODE CantJoin = (ERR_CLAN_JOIN_CODE)(-5);

    /// <summary>
    /// Used both for the check and for the payment, so a founder is charged exactly what was
    /// checked.
    /// </summary>
    static readonly Goods Price = Goods.Sp(ClanRules.FoundingPrice);

    readonly LocalServer server;

    public ClanArea(LobbyServer lobby)
    {
        server = lobby.Server;
        lobby.On(KX_CLAN_OVERLAPNAME_REQ, CheckName);
        lobby.On(KX_CLAN_CREATE_REQ, Create);
        lobby.On(KX_CLAN_JOIN_REQ, Join);
        lobby.On(KX_CLAN_QUIT_REQ, Quit);
        lobby.On(KX_PLATFORM_CLAN_INVITE_REQ, Invite);
        lobby.On(KX_CLAN_JOIN_ACCEPT_REQ, Decide);
        lobby.On(KX_CLAN_CHANGE_MEMBER_GRADE_REQ, ChangeGrade);
        lobby.On(KX_CLAN_TOPIC_EDIT_REQ, EditNotice);
        lobby.On(KX_CLAN_WANTEDAD_UPDATE_REQ, EditAdvert);
        lobby.On(KX_CLAN_UPDATE_BASE_INFO_REQ, ChangeTerms);
        lobby.On(KX_CLAN_CLOSE_REQ, Close);
        // The server has already counted the clan match that this reports.
        lobby.On(KX_PLATFORM_SAVE_CLAN_POINT_REQ, (_, _) => { });
    }

    /// <summary>The state of an invitation. The client knows these numbers.</summary>
    enum Invitation
    {
        Sent = 1,
        Refused = -1,
        HasClan = -2,
        IsOffline = -3,
    }

    /// <summary>
    /// Looked up on each use, so the constructor doesn't need server.Community to exist yet.
    /// </summary>
    Clans Clans => server.Community.Clans;

    SocialBots SocialBots => server.Community.SocialBots;

    /// <summary>
    /// Shared by the name check and the actual founding. The tests run in a fixed order and the
    /// first failure is the one reported: a founder who lacks the money and picks a taken name only
    /// hears about the money.
    /// </summary>
    ERR_CLAN_CREATE_CODE CheckCreation(Account founder, string name)
    {
        // One code covers two cases: the founder is already in a clan, or has no nickname yet.
        if (Clans.Of(founder) is not null || !founder.HasName)
            return ERR_CLAN_CREATE_USERRANK;

        if (server.Transactions.Check(founder, [Price], []) != DealFault.None)
            return ERR_CLAN_CREATE_SP;

        if (name.Length is < NameRules.MinLength or > NameRules.MaxLength)
            return ERR_CLAN_CREATE_NAMESIZE;

        // Leading, trailing or double spaces would make a name look like another one.
        if (!name.Split(' ').All(word => word.Length > 0 && word.All(char.IsAsciiLetterOrDigit)))
            return ERR_CLAN_CREATE_SPECIALCHAR;

        return Clans.Find(name) is null ? CLAN_CREATE_SUCCESS : ERR_CLAN_CREATE_OVERLAP;
    }

    /// <summary>text name.</summary>
    void CheckName(Player player, Packet packet)
    {
        // The answer reserves nothing and takes no money, so Create runs the same check again.
        packet.Read(out string name);
        player.Send(KX_CLAN_OVERLAPNAME_ACK, p => p.Write((sbyte)CheckCreation(player.Account, name)));
    }

    /// <summary>text name, uint16 minimum rank, uint16 type.</summary>
    void Create(Player player, Packet packet)
    {
        packet.Read(out string name);
        var isFounded = false;
        // The order matters. The terms follow the name in the packet, and invalid ones end the
        // chain before anything is paid. Payment comes last, so money is only taken once nothing
        // else can refuse the founding.
        if (packet.ReadTerms() is var (limit, isOpen)
            && CheckCreation(player.Account, name) == CLAN_CREATE_SUCCESS
            && server.Transactions.Pay(player.Account, Price).IsDone)
        {
            var clan = Clans.Create(player.Account, name, server.Loop.Now);
            // Set before the bots are told, so that they see the clan with its final terms.
            clan.Limit = limit;
            clan.IsOpen = isOpen;
            SocialBots.OnRecruitmentNotice(clan);
            isFounded = true;
        }

        player.Send(KX_CLAN_CREATE_ACK, p => p.Write(isFounded));
    }

    /// <summary>text name, uint16 1 if this accepts an invitation.</summary>
    void Join(Player player, Packet packet)
    {
        packet.Read(out string name);
        packet.Read(out ushort source);
        var account = player.Account;
        var clan = Clans.Find(name);
        var isInvited = source == 1;
        // An unknown clan gives null here, which also counts as a missing invitation. With any
        // source other than 1 the request is an ordinary application, even if the player has been
        // invited.
        var isInvitationMissing = isInvited && clan?.Invited.Contains(account.Number) != true;
        var result = clan is null || !account.HasName || isInvitationMissing
            ? CantJoin
            : Clans.CheckJoin(clan, account, isInvited);
        player.Send(KX_CLAN_JOIN_ACK, p => p.Write((int)result));
        // A null clan always ends in CantJoin, so past this point clan is set. The answer goes out
        // first, and anything that Apply sends follows it.
        if (result != CLAN_JOIN_SUCCESS)
            return;

        Clans.Apply(clan!, account, isInvited);
        SocialBots.OnApplication(clan!, account);
    }

    /// <summary>The master has to hand the clan over or close it first.</summary>
    void Quit(Player player, Packet packet)
    {
        var clan = Clans.Of(player.Account);
        var member = clan?.Find(player.Account);
        // Also false without a clan, because the pattern doesn't match a null member.
        var mayQuit = member is { Grade: not GRADE_ADMIN };
        player.Send(KX_CLAN_QUIT_ACK, p => p.Write((int)(mayQuit ? Done : Refused)));
        if (mayQuit)
            Clans.Remove(clan!, member!, REWARD_REASON.RR_QUIT_NOTICE);
    }

    /// <summary>text nickname.</summary>
    void Invite(Player player, Packet packet)
    {
        packet.Read(out string nick);
        // GRADE_STEP lets officers through as well; the other handlers leave it out and accept
        // only the master.
        var clan = Clans.LedBy(player.Account, GRADE_STEP);
        var account = server.Accounts.FindNick(nick);
        var guest = server.FindPlayer(account);
        var result = Invitation.Sent;
        // Sent remains only if clan, account and guest are all found, which the code after the
        // answer relies on. Players who invite themselves get HasClan, since they are in the clan
        // already.
        if (clan is null or { IsFull: true } || account is null)
            result = Invitation.Refused;
        else if (Clans.Of(account) is not null)
            result = Invitation.HasClan;
        else if (guest is null)
            result = Invitation.IsOffline;

        player.Send(KX_PLATFORM_CLAN_INVITE_ACK, p => p.Write((int)result));
        if (result != Invitation.Sent)
            return;

        Clans.Invite(clan!, player.Account, guest!);
        if (guest!.IsBot)
            SocialBots.OnInvitation(clan!, guest.Account);
    }

    /// <summary>text applicant, uint16 0 to accept. There is no answer.</summary>
    void Decide(Player player, Packet packet)
    {
        packet.Read(out string nick);
        packet.Read(out ushort rejects);
        // If the sender isn't the master or the nickname is unknown, the request is dropped
        // silently.
        if (Clans.LedBy(player.Account) is { } clan && server.Accounts.FindNick(nick) is { } applicant)
            Clans.Decide(clan, applicant, accepts: rejects == 0);
    }

    /// <summary>
    /// uint16 page, uint16 count, uint16 new grade, text member. The grade GRADE_MAX removes the member. Only an
    /// officer can become master.
    /// </summary>
    void ChangeGrade(Player player, Packet packet)
    {
        // One int32 takes the four bytes of both uint16 fields.
        packet.Read(out int _); // page and count
        packet.Read(out ushort gradeNumber);
        packet.Read(out string nick);
        var clan = Clans.LedBy(player.Account);
        var grade = (GradeInClan)gradeNumber;
        var member = clan?.Find(server.Accounts.FindNick(nick));
        // A null member fails every case. The master's own grade matches none either, so masters
        // can't demote or remove themselves, and the clan keeps its one master.
        var isAllowed = grade switch
        {
            GRADE_ADMIN => member?.Grade == GRADE_STEP,
            GRADE_REGULAR or GRADE_STEP or GRADE_MAX => member?.Grade is GRADE_REGULAR or GRADE_STEP,
            _ => false,
        };
        player.Send(KX_CLAN_CHANGE_MEMBER_GRADE_ACK, p => p.Write(isAllowed ? Done : Refused));
        // Setting the grade that a member already has, such as GRADE_STEP for an officer, is
        // answered with Done but changes nothing.
        if (isAllowed && grade == GRADE_MAX)
            Clans.Remove(clan!, member!, REWARD_REASON.RR_KICK_NOTICE);
        else if (isAllowed && grade != member!.Grade)
            Clans.Promote(clan!, member, grade);
    }

    /// <summary>text notice.</summary>
    void EditNotice(Player player, Packet packet)
    {
        var clan = Clans.LedBy(player.Account);
        // Without a clan the right side isn't evaluated, so the text stays unread. Longer texts
        // are cut, not refused.
        clan?.Notice = packet.ReadLine(ClanRules.MaxNoticeLength);
        player.Send(KX_CLAN_TOPIC_EDIT_ACK, p => p.Write(clan is null ? Refused : Done));
    }

    /// <summary>text advert. In this answer, 1 means success.</summary>
    void EditAdvert(Player player, Packet packet)
    {
        var clan = Clans.LedBy(player.Account);
        player.Send(KX_CLAN_WANTEDAD_UPDATE_ACK, p => p.Write(clan is null ? 0 : 1));
        if (clan is null)
            return;

        clan.Call = packet.ReadLine(ClanRules.MaxNoticeLength);
        // An empty text clears the advert, which is no news for the bots.
        if (clan.Call.Length > 0)
            SocialBots.OnRecruitmentNotice(clan);
    }

    /// <summary>uint16 minimum rank, uint16 type.</summary>
    void ChangeTerms(Player player, Packet packet)
    {
        var result = Refused;
        // Both terms change together or not at all.
        if (Clans.LedBy(player.Account) is { } clan && packet.ReadTerms() is var (limit, isOpen))
        {
            clan.Limit = limit;
            clan.IsOpen = isOpen;
            result = Done;
        }

        player.Send(KX_CLAN_UPDATE_BASE_INFO_ACK, p => p.Write(result));
    }

    void Close(Player player, Packet packet)
    {
        var clan = Clans.LedBy(player.Account);
        // Answered first, so that anything Close sends arrives after the result.
        player.Send(KX_CLAN_CLOSE_ACK, p => p.Write(clan is null ? Refused : Done));
        if (clan is not null)
            Clans.Close(clan);
    }
}
