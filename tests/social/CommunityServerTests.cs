/*
 * Plays whole stories against the server: guests send packets with Send or Ask, read what comes
 * back with Receive, and look at or change the server's state inside OnLoop. The small helpers
 * turn one request each into a result, and CreateClan and Befriend build on them to set up the
 * start of a story. Notices wait for a guest until a test reads them, so the helpers read those
 * they cause, and a test has to do the same before it expects a later one of the same kind. After
 * Restart, the players enter again and the tests compare what was kept.
 */
using Ironveil.Server;
using static Ironveil.Client.GradeInClan;

namespace Ironveil.Tests;

/// <summary>Chat, friends and clans between players on both game servers.</summary>
public class CommunityServerTests : ServerFixture
{
    const string Zion = "Zion";
    /// <summary>
    /// The number sent to enter the channel and compared with Channel.Number afterwards. The server
    /// answers a player without a clan too, but leaves them outside this channel.
    /// </summary>
    const byte ClanChannel = 13;

    /// <summary>The results in most answers about clans, and in those for which 1 is a success.</summary>
    const int Done = 0, Refused = 1, Success = 1, Failure = 0;

    /// <summary>The first page of a list.</summary>
    const ushort FirstPage = 1;

    /// <summary>The master's decisions about an applicant.</summary>
    const ushort Accept = 0, Decline = 1;

    /// <summary>The lowest rank of new members, and whether they can join without approval.</summary>
    const ushort AnyRank = 0, NeedsApproval = 0;

    /// <summary>
    /// Looks the clan up again at each use, so it follows Server after a restart and becomes null
    /// once the clan is closed. Keeping the object in a variable would hide both.
    /// </summary>
    Clan? Clan => Server.Community.Clans.Find(Zion);

    /// <summary>The result at the start of an answer. It has one byte if the answer contains nothing else.</summary>
    static async Task<int> Result(Task<Packet> answer)
    {
        var packet = await answer;
        // The cast to sbyte keeps negative results: a single byte of 253 becomes -3 instead of
        // 253.
        if (packet.DataSize == 1)
            return (sbyte)packet.BufferRead!.Data[0];

        // Takes the first four bytes and ignores what follows, so this also works for longer
        // answers that start with an int. If fewer bytes are there, the result is 0.
        packet.Read(out int result);
        return result;
    }

    /// <summary>
    /// Asks to join Zion. Without the flag the player becomes an applicant, since CreateClan founds
    /// a clan that needs approval. With the flag they become a member at once, but only if an
    /// invitation exists; otherwise the result is -5.
    /// </summary>
    static Task<int> Join(Guest guest, bool isInvited = false) =>
        Result(guest.Ask(KX_CLAN_JOIN_REQ, KX_CLAN_JOIN_ACK, Zion, (ushort)(isInvited ? 1 : 0)));

    /// <summary>
    /// Sends a list with a single member. The same request also removes a member, with GRADE_MAX,
    /// and hands the clan over, with GRADE_ADMIN. The result is Done or Refused, where 1 means
    /// refused, unlike in the answers that use Success.
    /// </summary>
    static Task<int> ChangeRole(Guest master, Guest member, GradeInClan role)
    {
        const ushort memberCount = 1;
        return Result(master.Ask(KX_CLAN_CHANGE_MEMBER_GRADE_REQ, KX_CLAN_CHANGE_MEMBER_GRADE_ACK, FirstPage,
            memberCount, (ushort)role, member.Nick));
    }

    /// <summary>
    /// The answer is 1 for a request that was delivered and a negative number for each reason
    /// against it, from -1 to -4 in these tests. The same kind of answer reports a full list when a
    /// request is accepted.
    /// </summary>
    static Task<int> SendFriendRequest(Guest sender, string receiver) =>
        Result(sender.Ask(KX_MESSENGER_EX_PROPOSE_FRIEND_REQ, KX_MESSENGER_REQUEST_USER_FRIEND_ACK, receiver));

    /// <summary>
    /// The friend list starts with its length as an int, so Result can read it although it is no
    /// result code.
    /// </summary>
    static Task<int> CountFriends(Guest guest) =>
        Result(guest.Ask(KX_MESSENGER_EX_MESSENGER_OPEN, KX_MESSENGER_EX_FRIENDLIST_NOTICE));

    /// <summary>The next notice about the player's clan. Its text is the clan's name, or the digit of a role.</summary>
    static async Task<(REWARD_REASON Reason, string Text)> ClanNotice(Guest guest)
    {
        // Takes the notices in the order of their arrival. A test that skips one gets it here
        // later, in place of the one it expects.
        var notice = await guest.Receive(KX_CLAN_POPUP_NOTICE);
        notice.Read(out ushort reason);
        notice.Read(out string text);
        return ((REWARD_REASON)reason, text);
    }

    /// <summary>The first player becomes the master; the others apply and are accepted.</summary>
    async Task CreateClan(Guest master, params Guest[] members)
    {
        // One more than the price, so that exactly 1 SP is left after founding. The test of the
        // clan's history checks this rest.
        await OnLoop(() => master.Account.Sp = ClanRules.FoundingPrice + 1);
        Assert.Equal(Success,
            await Result(master.Ask(KX_CLAN_CREATE_REQ, KX_CLAN_CREATE_ACK, Zion, AnyRank, NeedsApproval)));
        foreach (var member in members)
        {
            Assert.Equal(Done, await Join(member));
            // No answer to the acceptance is awaited. The member's own notice shows that they have
            // joined, and reading it here also keeps it from being taken for a later one.
            await master.Send(KX_CLAN_JOIN_ACCEPT_REQ, member.Nick, Accept);
            Assert.Equal((REWARD_REASON.RR_JOIN_NOTICE, Zion), await ClanNotice(member));
        }
    }

    /// <summary>
    /// The rows stay in the server's order, which the tests compare. It doesn't depend on rank: in
    /// one test Ann, a regular member, comes before Bob, the master. A player without a clan gets
    /// an empty list.
    /// </summary>
    static async Task<(string, GradeInClan)[]> Members(Guest guest)
    {
        var page = await guest.Ask(KX_CLAN_USERLIST_REQ, KX_CLAN_USERLIST_ACK, FirstPage);
        // Two numbers precede the rows. The second one is the number of rows; the first has to be
        // read to get past it.
        page.Read(out ushort _);
        page.Read(out ushort count);
        return [.. page.ReadRows(count, Client.ClanFields.ReadMember)
            .Select(m => (m.nickName, (GradeInClan)m.gradeInClan))];
    }

    /// <summary>
    /// Makes two players friends. The asked player has to receive the request before accepting it,
    /// because an acceptance without a request does nothing. Both notices about the new friendship
    /// are read here, so none is left over for the test.
    /// </summary>
    static async Task Befriend(Guest asking, Guest asked)
    {
        Assert.Equal(Success, await SendFriendRequest(asking, asked.Nick));
        await asked.Receive(KX_MESSENGER_EX_ACCEPT_FRIEND_REQ);
        await asked.Ask(KX_MESSENGER_EX_ACCEPT_FRIEND_ACK, KX_MESSENGER_EX_ADDFRIEND_NOTICE, true, asking.Nick);
        await asking.Receive(KX_MESSENGER_EX_ADDFRIEND_NOTICE);
    }

    [Fact]
    public async Task A_chat_line_reaches_its_recipients_under_the_sender_s_name()
    {
        // The server decides the kind of a clan line itself: Neo sends his with 0, and Bob
        // receives it with 1.
        const byte unused = 0, clanChat = 1, room = (byte)CHATTINGTYPE.Room, redTeam = (byte)CHATTINGTYPE.Spoken_Red;
        var neo = await Enter("neo");
        var roomMate = await Enter("ann");
        var clanMate = await Enter("bob", gameServer: 1);
        await CreateClan(neo, clanMate);
        await JoinRoom(roomMate, await CreateRoom(neo));

        // Nothing returns to the sender.
        await neo.Send(KX_CHATINCHANNELALL_REQ, unused, "channel");
        await neo.Send(KX_CHATINROOMALL_REQ, room, "room");
        await neo.Send(KX_CHATINROOMALL_REQ, redTeam, "my team");
        await neo.Send(KX_MESSENGER_EX_ALLCHAT_REQ, unused, "clan");
        await neo.Send(KX_MESSENGER_EX_WHISPER_REQ, unused, clanMate.Nick, "psst");
        // Other packets may have arrived in the meantime, so this only rules out the four kinds of
        // chat answers instead of expecting nothing.
        Assert.Empty((await neo.ReceiveAll()).Intersect([KX_CHATINCHANNELALL_ACK, KX_CHATINROOMALL_ACK,
            KX_MESSENGER_EX_WHISPER_ACK, KX_MESSENGER_EX_ALLCHAT_ACK]));
        // Ann has no clan, so nobody may receive this. If it reached Bob, it would be left over in
        // the last check of his packets.
        await roomMate.Send(KX_MESSENGER_EX_ALLCHAT_REQ, clanChat, "of no clan");
        // Discards what Ann has received so far, including Neo's first line to the room. Otherwise
        // the check at the end would read that line instead of the long one.
        await roomMate.ReceiveAll();
        Assert.Equal((clanChat, neo.Nick, "clan"),
            (await clanMate.Receive(KX_MESSENGER_EX_ALLCHAT_ACK)).ReadChatLine());
        Assert.Equal((unused, neo.Nick, "psst"),
            (await clanMate.Receive(KX_MESSENGER_EX_WHISPER_ACK)).ReadChatLine());
        // Bob is on the other game server. Clan lines and whispers get there, while lines for a
        // channel or a room don't. The clan line was read above, so another one would be an error.
        Assert.Empty((await clanMate.ReceiveAll()).Intersect([KX_CHATINCHANNELALL_ACK, KX_CHATINROOMALL_ACK,
            KX_MESSENGER_EX_ALLCHAT_ACK]));

        // Ann is in the blue team, so she only receives the second line. Long lines are cut.
        await neo.Send(KX_CHATINROOMALL_REQ, redTeam, "my team");
        // Of the 5000 characters, 200 arrive. If Ann had received the line for the red team, it
        // would come first and the comparison would fail.
        await neo.Send(KX_CHATINROOMALL_REQ, room, new string('x', 5000));
        Assert.Equal((room, neo.Nick, new string('x', 200)),
            (await roomMate.Receive(KX_CHATINROOMALL_ACK)).ReadChatLine());
    }

    [Fact]
    public async Task Friends_need_a_request_and_are_told_about_each_other()
    {
        // The reasons against a friend request, as the server sends them.
        const int noSuchPlayer = -1, notOneself = -2, alreadyFriends = -3;
        var neo = await Enter("neo");
        var ann = await Enter("ann", gameServer: 1);
        // Ann has sent no request that could be accepted.
        await neo.Send(KX_MESSENGER_EX_ACCEPT_FRIEND_ACK, true, ann.Nick);
        // The earlier acceptance got no answer, so its lack of effect only shows in the count of 0
        // below.
        Assert.Equal(noSuchPlayer, await SendFriendRequest(neo, "nobody"));
        Assert.Equal(notOneself, await SendFriendRequest(neo, neo.Nick));
        Assert.Equal(0, await CountFriends(neo));

        await Befriend(neo, ann);
        // Neo asked first, but the friendship has no direction: Ann can't ask him again either.
        Assert.Equal(alreadyFriends, await SendFriendRequest(ann, neo.Nick));
        // The notice contains the old and the new name, so the old one has to be kept before the
        // account is renamed.
        var before = ann.Nick;
        await OnLoop(() => Server.Accounts.Rename(ann.Account, "Anna"));
        // This notice has the same layout as a chat line.
        Assert.Equal((0, before, "Anna"), (await neo.Receive(KX_MESSENGER_EX_CODENAMECHANGE_NOTICE)).ReadChatLine());
        ann.Dispose();
        Assert.Equal("Anna", (await neo.Receive(KX_MESSENGER_EX_LOGOUT_NOTICE)).ReadChatLine().Nickname);
        // Renaming changes the nickname, not the name used to log in. So "ann" still leads to the
        // same account, which her friend now knows as "Anna".
        ann = await Enter("ann");
        await neo.Receive(KX_MESSENGER_EX_LOGIN_NOTICE);

        // One player's removal ends the friendship on both sides: Ann is told, and her own list is
        // empty as well.
        await neo.Ask(KX_MESSENGER_EX_REMOVEFRIEND_REQ, KX_MESSENGER_EX_REMOVE_FRIEND_NOTICE, "Anna");
        await ann.Receive(KX_MESSENGER_EX_REMOVE_FRIEND_NOTICE);
        Assert.Equal(0, await CountFriends(ann));

        // A request can be deleted like a friend.
        Assert.Equal(Success, await SendFriendRequest(neo, ann.Nick));
        await ann.Receive(KX_MESSENGER_EX_ACCEPT_FRIEND_REQ);
        // Neo isn't a friend at this point, he has only asked. The list of waiting requests, which
        // starts with its length, has to be empty afterwards.
        await ann.Send(KX_MESSENGER_EX_REMOVEFRIEND_REQ, neo.Nick);
        (await ann.Ask(KX_MESSENGER_GET_REQUEST_USER_FRIEND_LIST_REQ,
            KX_MESSENGER_GET_REQUEST_USER_FRIEND_LIST_ACK)).Read(out ushort waiting);
        Assert.Equal(0, waiting);
    }

    [Fact]
    public async Task A_friend_request_stays_until_both_players_have_space_for_a_friend()
    {
        const int listFull = -4;
        var neo = await Enter("neo");
        var ann = await Enter("ann");
        Assert.Equal(Success, await SendFriendRequest(ann, neo.Nick));
        // The same acceptance gets different packets depending on who lacks space, so the caller
        // names the one to wait for.
        Task<Packet> AcceptRequest(Enum answer) => neo.Ask(KX_MESSENGER_EX_ACCEPT_FRIEND_ACK, answer, true, ann.Nick);
        static void AssertIsPending(Packet requests)
        {
            requests.Read(out ushort count);
            Assert.Equal(1, count);
        }

        // Friends are stored as numbers, so a full list needs no real accounts. It has exactly
        // MaxCount entries, the smallest number that leaves no space.
        int[] fullList = [.. Enumerable.Range(1000, Friendships.MaxCount)];
        await OnLoop(() => neo.Account.Friends = [.. fullList]);
        // Neo's own list is full, so he gets the reason, -4, and then his requests, with Ann's
        // still among them.
        Assert.Equal(listFull, await Result(AcceptRequest(KX_MESSENGER_REQUEST_USER_FRIEND_ACK)));
        AssertIsPending(await neo.Receive(KX_MESSENGER_GET_REQUEST_USER_FRIEND_LIST_ACK));

        // Now the lists are the other way round: Neo has space and Ann has none. The test waits
        // for the list of requests instead of a reason, and the request has to be in it.
        await OnLoop(() =>
        {
            neo.Account.Friends = [];
            ann.Account.Friends = [.. fullList];
        });
        AssertIsPending(await AcceptRequest(KX_MESSENGER_GET_REQUEST_USER_FRIEND_LIST_ACK));

        await OnLoop(() => ann.Account.Friends = []);
        // With space on both sides the friendship begins. The request has to be gone then, or it
        // could be accepted again.
        await AcceptRequest(KX_MESSENGER_EX_ADDFRIEND_NOTICE);
        Assert.Equal(1, await CountFriends(neo));
        await OnLoop(() => Assert.Empty(neo.Account.FriendRequests));
    }

    [Fact]
    public async Task A_clan_s_history_survives_a_restart()
    {
        var neo = await Enter("neo");
        var ann = await Enter("ann", gameServer: 1);
        var bob = await Enter("bob");
        await CreateClan(neo, ann, bob);
        const int restOfSp = 1;
        Assert.Equal(restOfSp, neo.Account.Sp);
        // The advertisement is changed before the restart so that the introduction read afterwards
        // shows whether it was saved.
        Assert.Equal(Success,
            await Result(neo.Ask(KX_CLAN_WANTEDAD_UPDATE_REQ, KX_CLAN_WANTEDAD_UPDATE_ACK, "We want you")));

        // Ann has to be an officer before she becomes the master, and Neo can't leave as the master.
        Assert.Equal(Refused, await ChangeRole(neo, ann, GRADE_ADMIN));
        Assert.Equal(Refused, await Result(neo.Ask(KX_CLAN_QUIT_REQ, KX_CLAN_QUIT_ACK)));
        // The handover takes two steps: Ann becomes an officer, then the master. The second one
        // also changes Neo's rank to GRADE_STEP, which is what his notice says, so the clan never
        // has two masters here.
        Assert.Equal(Done, await ChangeRole(neo, ann, GRADE_STEP));
        Assert.Equal(Done, await ChangeRole(neo, ann, GRADE_ADMIN));
        Assert.Equal((REWARD_REASON.RR_CHANGEGRADE_NOTICE, $"{(int)GRADE_STEP}"), await ClanNotice(neo));

        // From here on the server only knows what it has saved. The old guests are replaced, and
        // Bob and Ann swap game servers, so the clan isn't tied to one of them.
        Restart();
        neo = await Enter("neo");
        ann = await Enter("ann");
        bob = await Enter("bob", gameServer: 1);
        Assert.Equal([(neo.Nick, GRADE_STEP), (ann.Nick, GRADE_ADMIN), (bob.Nick, GRADE_REGULAR)], await Members(bob));
        Assert.Equal("We want you",
            Client.ClanFields.ReadIntroduction(await bob.Ask(KX_CLAN_INTRODUCE_REQ,
                KX_CLAN_INTRODUCE_ACK, Zion)).clan_introduce);

        // Bob is removed and Neo leaves.
        Assert.Equal(Done, await ChangeRole(ann, bob, GRADE_MAX));
        Assert.Equal(REWARD_REASON.RR_KICK_NOTICE, (await ClanNotice(bob)).Reason);
        // Neo was refused as the master above. He is an officer now, so the same request succeeds.
        Assert.Equal(Done, await Result(neo.Ask(KX_CLAN_QUIT_REQ, KX_CLAN_QUIT_ACK)));
        Assert.Equal(REWARD_REASON.RR_QUIT_NOTICE, (await ClanNotice(neo)).Reason);

        // Bob returns by invitation, and the clan is closed.
        Assert.Equal(Success,
            await Result(ann.Ask(KX_PLATFORM_CLAN_INVITE_REQ, KX_PLATFORM_CLAN_INVITE_ACK, bob.Nick)));
        // The invitation has to exist before Bob can join with the flag set. He then needs no
        // acceptance by the master, although the clan asks for approval.
        await bob.Receive(KX_CLAN_INVITE_ACK);
        Assert.Equal(Done, await Join(bob, isInvited: true));
        // Reads the notice about joining, so that the next one is about the closing of the clan.
        await ClanNotice(bob);
        Assert.Equal(Done, await Result(ann.Ask(KX_CLAN_CLOSE_REQ, KX_CLAN_CLOSE_ACK)));
        Assert.Equal((REWARD_REASON.RR_CLOSE_NOTICE, Zion), await ClanNotice(bob));
        Restart();
        // Both sides have to be gone after another restart: the clan itself and the name of it in
        // a former member's account.
        Assert.Equal((null, ""), (Clan, Server.Accounts.FindOrCreate("bob").ClanName));
    }

    [Fact]
    public async Task Members_can_not_do_what_their_rank_forbids()
    {
        var neo = await Enter("neo");
        var officer = await Enter("ann");
        var member = await Enter("bob");
        var stranger = await Enter("eve", gameServer: 1);
        var applicant = await Enter("joe");
        await CreateClan(neo, officer, member);
        await ChangeRole(neo, officer, GRADE_STEP);
        const int alreadyApplied = -3, notInvited = -5;
        Assert.Equal(Done, await Join(applicant));
        // The first application is still waiting, so a second one is refused instead of being
        // listed twice.
        Assert.Equal(alreadyApplied, await Join(applicant));
        Assert.Equal(notInvited, await Join(stranger, isInvited: true));
        // Taken after the last permitted change, the application. Some of the requests below get
        // no answer that is checked, so the comparison at the end has to show that they changed
        // nothing.
        var before = Clan!.Saved;

        foreach (var guest in new[] { officer, member, stranger })
        {
            // Both values differ from those the clan was founded with, 0 and 0. Otherwise a change
            // that was wrongly allowed would go unnoticed.
            const ushort lowestRank = 1, isOpen = 1;
            await guest.Send(KX_CLAN_JOIN_ACCEPT_REQ, applicant.Nick, Accept);
            await guest.Send(KX_CLAN_JOIN_ACCEPT_REQ, applicant.Nick, Decline);
            // An empty list only consists of its length, 0. That is too short for a result, which is then read as 0.
            var listedApplicants =
                await Result(guest.Ask(KX_CLAN_APPLY_MEMBER_LIST_REQ, KX_CLAN_APPLY_MEMBER_LIST_ACK, FirstPage));
            Assert.Equal(0, listedApplicants);
            Assert.Equal(Refused, await Result(guest.Ask(KX_CLAN_TOPIC_EDIT_REQ, KX_CLAN_TOPIC_EDIT_ACK, "mine")));
            Assert.Equal(Failure,
                await Result(guest.Ask(KX_CLAN_WANTEDAD_UPDATE_REQ, KX_CLAN_WANTEDAD_UPDATE_ACK, "mine")));
            Assert.Equal(Refused,
                await Result(guest.Ask(KX_CLAN_UPDATE_BASE_INFO_REQ, KX_CLAN_UPDATE_BASE_INFO_ACK,
                    lowestRank, isOpen)));
            // In the member's own turn this is an attempt to remove himself by a change of rank,
            // and the next line is the officer's attempt to make himself the master.
            Assert.Equal(Refused, await ChangeRole(guest, member, GRADE_MAX));
            Assert.Equal(Refused, await ChangeRole(guest, officer, GRADE_ADMIN));
            Assert.Equal(Refused, await Result(guest.Ask(KX_CLAN_CLOSE_REQ, KX_CLAN_CLOSE_ACK)));
            // Officers may invite players, so the check that follows is for the ordinary member
            // and the stranger.
            if (guest == officer)
                continue;

            const int mayNotInvite = -1;
            Assert.Equal(mayNotInvite,
                await Result(guest.Ask(KX_PLATFORM_CLAN_INVITE_REQ, KX_PLATFORM_CLAN_INVITE_ACK, applicant.Nick)));
        }

        // The master can't do anything that makes no sense either.
        const ushort unknownRank = 5;
        // The stranger's attempt to join was refused, so there is no application to accept. The
        // empty list of members at the end shows that she stayed outside.
        await neo.Send(KX_CLAN_JOIN_ACCEPT_REQ, stranger.Nick, Accept);
        // The master can't remove himself, give a rank to somebody outside the clan, or turn a
        // member into GRADE_AWAITER.
        Assert.Equal(Refused, await ChangeRole(neo, neo, GRADE_MAX));
        Assert.Equal(Refused, await ChangeRole(neo, stranger, GRADE_STEP));
        Assert.Equal(Refused, await ChangeRole(neo, member, GRADE_AWAITER));
        Assert.Equal(Refused,
            await Result(neo.Ask(KX_CLAN_UPDATE_BASE_INFO_REQ, KX_CLAN_UPDATE_BASE_INFO_ACK,
                unknownRank, NeedsApproval)));
        Assert.Equal(before, Clan.Saved);
        Assert.Empty(await Members(stranger));
    }

    /// <summary>
    /// Each row breaks one rule. Names are compared without regard to case, so "ZION" is taken by
    /// "Zion". A space at the end counts as a forbidden character, not as the same name. The price
    /// itself is enough for the first four rows; one SP less is not.
    /// </summary>
    [Theory]
    [InlineData("ZION", ClanRules.FoundingPrice, ERR_CLAN_CREATE_CODE.ERR_CLAN_CREATE_OVERLAP)]
    [InlineData("Zion ", ClanRules.FoundingPrice, ERR_CLAN_CREATE_CODE.ERR_CLAN_CREATE_SPECIALCHAR)]
    [InlineData("<b>", ClanRules.FoundingPrice, ERR_CLAN_CREATE_CODE.ERR_CLAN_CREATE_SPECIALCHAR)]
    [InlineData("Z", ClanRules.FoundingPrice, ERR_CLAN_CREATE_CODE.ERR_CLAN_CREATE_NAMESIZE)]
    [InlineData("Other", ClanRules.FoundingPrice - 1, ERR_CLAN_CREATE_CODE.ERR_CLAN_CREATE_SP)]
    public async Task A_clan_needs_a_valid_name_and_enough_sp(string name, int sp, ERR_CLAN_CREATE_CODE reason)
    {
        await CreateClan(await Enter("neo"));
        var ann = await Enter("ann");
        await OnLoop(() => ann.Account.Sp = sp);
        // The check of the name gives the exact reason, even if SP are missing. The attempt to
        // found the clan just fails, and mustn't take any SP.
        Assert.Equal((int)reason, await Result(ann.Ask(KX_CLAN_OVERLAPNAME_REQ, KX_CLAN_OVERLAPNAME_ACK, name)));
        Assert.Equal(Failure,
            await Result(ann.Ask(KX_CLAN_CREATE_REQ, KX_CLAN_CREATE_ACK, name, AnyRank, NeedsApproval)));
        Assert.Equal(sp, ann.Account.Sp);
    }

    [Fact]
    public async Task A_deleted_account_appears_in_no_list()
    {
        var neo = await Enter("neo");
        var ann = await Enter("ann");
        var bob = await Enter("bob", gameServer: 1);
        var joe = await Enter("joe");
        await CreateClan(neo, ann, bob);
        await ChangeRole(neo, bob, GRADE_STEP);
        // Reads the notice about becoming an officer. Otherwise the check below would find it
        // instead of the one about becoming the master.
        await ClanNotice(bob);
        // Joe stays an applicant and Neo's request to Bob stays unanswered, so that the deletions
        // have something to clear in those lists too.
        await Join(joe);
        await Befriend(neo, ann);
        await SendFriendRequest(neo, bob.Nick);
        const int bugReport = 1, unused = 0;
        Assert.Equal(Success,
            await Result(neo.Ask(KX_PLATFORM_INQUIRY_REQ, KX_PLATFORM_INQUIRY_ACK, bugReport, "help", "Editor",
                unused)));

        // Neo and Joe delete their accounts. The officer Bob becomes the master.
        await neo.Ask(KX_PLATFORM_WITHDRAW_REQ, KX_PLATFORM_WITHDRAW_ACK);
        await joe.Ask(KX_PLATFORM_WITHDRAW_REQ, KX_PLATFORM_WITHDRAW_ACK);
        await ann.Receive(KX_MESSENGER_EX_REMOVE_FRIEND_NOTICE);
        Assert.Equal((REWARD_REASON.RR_CHANGEGRADE_NOTICE, $"{(int)GRADE_ADMIN}"), await ClanNotice(bob));
        Assert.Equal([(ann.Nick, GRADE_REGULAR), (bob.Nick, GRADE_ADMIN)], await Members(ann));
        Packet[] emptyAnswers =
        [
            await ann.Ask(KX_MESSENGER_EX_MESSENGER_OPEN, KX_MESSENGER_EX_FRIENDLIST_NOTICE),
            await bob.Ask(KX_MESSENGER_GET_REQUEST_USER_FRIEND_LIST_REQ, KX_MESSENGER_GET_REQUEST_USER_FRIEND_LIST_ACK),
            await bob.Ask(KX_CLAN_APPLY_MEMBER_LIST_REQ, KX_CLAN_APPLY_MEMBER_LIST_ACK, FirstPage),
            await bob.Ask(KX_USER_PROFILE_CHECK_REQ, KX_USER_PROFILE_CHECK_ACK, neo.Nick),
        ];
        // An empty list is just a length of 0, and the answer about an unknown nickname is 0 as
        // well. So a byte other than 0 means that something of the deleted accounts is left.
        foreach (var answer in emptyAnswers)
            Assert.All(answer.BufferRead!.Data.ToArray(), b => Assert.Equal(0, b));

        // Ann and Bob are left.
        (await ann.Ask(KX_PLATFORM_RANKING_LIST_REQ, KX_PLATFORM_RANKING_LIST_ACK, (int)RankingKind.Points))
            .Read(out ushort rankedPlayers);
        Assert.Equal(2, rankedPlayers);
        Assert.Empty(Clan!.Applicants);
        Assert.Empty(Server.Community.Inquiries.Of(neo.Account));
    }

    [Fact]
    public async Task Players_of_different_clans_are_opponents_even_if_a_bot_joins_between_them()
    {
        var neo = await Enter("neo");
        var eve = await Enter("eve");
        // Founds the clans directly, without the price and the packets, because this test is about
        // teams.
        await OnLoop(() =>
        {
            Server.Community.Clans.Create(neo.Account, Zion, Server.Loop.Now);
            Server.Community.Clans.Create(eve.Account, "Agents", Server.Loop.Now);
        });
        foreach (var guest in new[] { neo, eve })
            await guest.Ask(KX_ENTERCHANNEL_REQ, KX_ENTERCHANNEL_ACK, ClanChannel);

        var room = await CreateRoom(neo, (byte)EGameModeType.MODETYPE_CLAN);
        // Neo is in the red team as the first player. The bot takes the second place, so Eve's
        // team can't simply follow from the order of arrival: she has to be opposite her rival
        // clan.
        await OnLoop(() =>
        {
            var player = Server.FindPlayer(neo.Account)!;
            player.Seat!.Room.Enter(Server.Lobbies[0].BotsOf(player.Channel!).AddBot().Player);
        });
        await JoinRoom(eve, room);
        Assert.Equal(eTEAMFLAG.BLUETEAM, Server.FindPlayer(eve.Account)!.Seat!.Team);
    }

    [Fact]
    public async Task Players_who_lose_their_clan_finish_their_match_but_can_not_play_another_one()
    {
        const byte clanMatch = (byte)EGameModeType.MODETYPE_CLAN, unused = 0, notAllowed = 11;
        var neo = await Enter("neo");
        var ann = await Enter("ann");
        var eve = await Enter("eve");
        await CreateClan(neo, ann);
        await OnLoop(() => Server.Community.Clans.Create(eve.Account, "Agents", Server.Loop.Now));
        foreach (var guest in new[] { neo, ann, eve })
            await guest.Ask(KX_ENTERCHANNEL_REQ, KX_ENTERCHANNEL_ACK, ClanChannel);

        // Ann is the host and Neo stays outside, so that he can remove her while she is in the
        // match.
        var room = await CreateRoom(ann, clanMatch);
        await JoinRoom(eve, room);
        await OnLoop(() =>
        {
            // Starting isn't enough: the fighters also have to join before the match counts as
            // being played by both.
            SeatOf(ann)!.Room.Start(Server.Lobbies[0].Matches);
            foreach (var fighter in SeatOf(ann)!.Room.Match!.Fighters)
                fighter.Join();
        });
        await ChangeRole(neo, ann, GRADE_MAX);
        Assert.Equal(2, SeatOf(eve)!.Room.Match!.Fighters.Count);

        // Ann comes back from the match.
        await ann.Send(KX_GAMEREADY_REQ, unused, unused, unused, unused);
        // Ann asks for the players in the room, as after any match, but is told to leave it. Only
        // then does Eve become the host.
        await ann.Ask(KX_USERLISTINROOM_REQ, KX_LEAVEROOM_ACK);
        Assert.True(SeatOf(eve)!.IsHost);
        Assert.Equal(notAllowed, await JoinRoom(ann, room));
        // CreateRoom checks the server's answer itself, so a refusal appears as a failed
        // assertion.
        await Assert.ThrowsAnyAsync<Xunit.Sdk.XunitException>(() => CreateRoom(ann, clanMatch));

        // Neo waits in a room and closes the clan.
        await CreateRoom(neo, clanMatch);
        // Waits for the order to leave the room instead of the answer about closing, because that
        // is the effect to be tested.
        await neo.Ask(KX_CLAN_CLOSE_REQ, KX_LEAVEROOM_ACK);
        Assert.Null(SeatOf(neo));

        // Asks the server at each call, so it shows a change of seat. It is null for a player who
        // is in no room.
        Seat? SeatOf(Guest guest) => Server.FindPlayer(guest.Account)!.Seat;
    }

    [Fact]
    public async Task A_clan_match_counts_once_for_each_clan_and_each_participant()
    {
        var neo = await Enter("neo");
        var eve = await Enter("eve");
        var ann = await Enter("ann");
        // The answer comes whether or not the player gets in, so the channel they are in
        // afterwards decides.
        async Task<bool> EnterClanChannel(Guest guest)
        {
            await guest.Ask(KX_ENTERCHANNEL_REQ, KX_ENTERCHANNEL_ACK, ClanChannel);
            return Server.FindPlayer(guest.Account)!.Channel!.Number == ClanChannel;
        }

        Assert.False(await EnterClanChannel(neo));
        await CreateClan(neo, ann);
        await OnLoop(() => Server.Community.Clans.Create(eve.Account, "Agents", Server.Loop.Now));
        foreach (var guest in new[] { neo, eve, ann })
            Assert.True(await EnterClanChannel(guest));

        var room = await CreateRoom(neo, (byte)EGameModeType.MODETYPE_CLAN);
        await JoinRoom(ann, room);
        await JoinRoom(eve, room);
        await OnLoop(() =>
        {
            var seat = Server.FindPlayer(neo.Account)!.Seat!;
            seat.Room.Start(Server.Lobbies[0].Matches);
            var match = seat.Room.Match!;
            foreach (var fighter in match.Fighters)
                fighter.Join();

            // Neo kills Eve with a headshot.
            match.Hit(seat.Fighter!, eve.Id, 100, "KESTREL 7", isHead: true);
            match.SendDeaths();
            match.Finish();
        });

        // All clients report their results, and Neo's does so twice.
        const int unused = 0, points = 0, sp = 0, pointConstant = 0;
        const long roundsAndKills = 0;
        const ushort unusedShort = 0, hits = 10, goodHits = 4;
        const byte assists = 0;
        // Neo's second report and Ann's for the same clan must add nothing. Zion gets 30 for the
        // win and 1 for the kill, which is 31; counted per report it would be more.
        foreach (var guest in new[] { neo, neo, ann, eve })
        {
            // The reported points and kills are 0, yet the records below show a win and a kill:
            // those come from the match on the server. The hits, 10 and 4, are taken from this
            // report.
            await guest.Send(KX_SAVEGAMEPOINTINDB_REQ, true, unused, unused, points, roundsAndKills, unused, unused, sp,
                unusedShort, assists, pointConstant, hits, unusedShort, goodHits);
            await guest.ReceiveAll();
        }

        Restart();
        neo = await Enter("neo");
        var ranking = await neo.Ask(KX_CLAN_RANK_REQ, KX_CLAN_RANK_ACK, false, unusedShort, unusedShort, FirstPage, "");
        ranking.Read(out ushort count);

        // The player's own clan, then all clans. A win gives 30 points, anything else 10, and each kill one more.
        Assert.Equal(
            [(Zion, 1u, 31u, 1u, 0u), (Zion, 1u, 31u, 1u, 0u), ("Agents", 2u, 10u, 0u, 1u)],
            ranking.ReadRows(count, Client.ClanFields.ReadRanked)
                .Select(c => (c.clanName, c.clanRank, c.clanPoint, c.clanWin, c.clanLose)));
        var best = await neo.Ask(KX_CLAN_FIGHT_RECORD_REQ, KX_CLAN_TOP_RECORD_USER_NOTICE);
        best.Read(out string rifleman);
        Assert.Equal(neo.Nick, rifleman);

        const int wins = 1, losses = 0, kills = 1, deaths = 0, headshots = 1, matches = 1;
        var record = await neo.Ask(KX_USER_PROFILE_REQ, KX_PLATFORM_CLAN_USER_RECORD_NOTICE, neo.Nick);
        // Compares the whole payload, so the order and size of its fields count too. Each one is
        // an int, hence the casts of the smaller constants.
        Assert.Equal(
            Payload.Of(wins, losses, kills, deaths, (int)assists, (int)hits, (int)goodHits, headshots, matches),
            record.BufferRead!.Data.ToArray());
    }
}
