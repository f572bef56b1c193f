using Ironveil.Server;
using static Ironveil.Client.GradeInClan;

namespace Ironveil.Tests;

/// <summary>Chat, friends and clans between players on both game servers.</summary>
public class CommunityServerTests : ServerFixture
{
    const string Zion = "Zion";
    const byte ClanChannel = 13;

    Clan? Clan => Server.Community.Clans.Find(Zion);

    static async Task<int> Result(Task<Packet> answer)
    {
        var packet = await answer;
        if (packet.DataSize == 1)
            return (sbyte)packet.BufferRead!.Data[0];

        packet.Read(out int result);
        return result;
    }

    static Task<int> Join(Guest guest, ushort source = 0) =>
        Result(guest.Ask(KX_CLAN_JOIN_REQ, KX_CLAN_JOIN_ACK, Zion, source));

    static Task<int> Grade(Guest master, Guest member, GradeInClan grade) =>
        Result(master.Ask(KX_CLAN_CHANGE_MEMBER_GRADE_REQ, KX_CLAN_CHANGE_MEMBER_GRADE_ACK, (ushort)1, (ushort)1,
            (ushort)grade, member.Nick));

    static async Task<(int Kind, string Text)> Notice(Guest guest)
    {
        var notice = await guest.Receive(KX_CLAN_POPUP_NOTICE);
        notice.Read(out ushort kind);
        notice.Read(out string text);
        return (kind, text);
    }

    /// <summary>The first player becomes the master; the others apply and are accepted.</summary>
    async Task Found(Guest master, params Guest[] members)
    {
        await OnLoop(() => master.Account.Sp = 20001);
        Assert.Equal(1, await Result(master.Ask(KX_CLAN_CREATE_REQ, KX_CLAN_CREATE_ACK, Zion, (ushort)0, (ushort)0)));
        foreach (var member in members)
        {
            Assert.Equal(0, await Join(member));
            await master.Send(KX_CLAN_JOIN_ACCEPT_REQ, member.Nick, (ushort)0);
            Assert.Equal((138, Zion), await Notice(member));
        }
    }

    static async Task<(string, GradeInClan)[]> Members(Guest guest)
    {
        var page = await guest.Ask(KX_CLAN_USERLIST_REQ, KX_CLAN_USERLIST_ACK, (ushort)1);
        page.Read(out ushort _);
        page.Read(out ushort count);
        return [.. page.ReadRows(count, Client.ClanFields.ReadMember)
            .Select(m => (m.nickName, (GradeInClan)m.gradeInClan))];
    }

    static async Task Befriend(Guest asking, Guest asked)
    {
        Assert.Equal(1,
            await Result(asking.Ask(KX_MESSENGER_EX_PROPOSE_FRIEND_REQ,
                KX_MESSENGER_REQUEST_USER_FRIEND_ACK, asked.Nick)));
        await asked.Receive(KX_MESSENGER_EX_ACCEPT_FRIEND_REQ);
        await asked.Ask(KX_MESSENGER_EX_ACCEPT_FRIEND_ACK, KX_MESSENGER_EX_ADDFRIEND_NOTICE, true, asking.Nick);
        await asking.Receive(KX_MESSENGER_EX_ADDFRIEND_NOTICE);
    }

    [Fact]
    public async Task A_chat_line_reaches_its_recipients_under_the_sender_s_name()
    {
        var neo = await Enter("neo");
        var near = await Enter("ann");
        var mate = await Enter("bob", 1);
        await Found(neo, mate);
        await JoinRoom(near, await CreateRoom(neo));

        await neo.Send(KX_CHATINCHANNELALL_REQ, (byte)0, new string('x', 5000));
        await neo.Send(KX_CHATINROOMALL_REQ, (byte)1, "room");
        await neo.Send(KX_CHATINROOMALL_REQ, (byte)7, "my team");
        await neo.Send(KX_MESSENGER_EX_ALLCHAT_REQ, (byte)0, "clan");
        await neo.Send(KX_MESSENGER_EX_WHISPER_REQ, (byte)0, mate.Nick, "psst");
        Assert.Empty((await neo.ReceiveAll()).Intersect([KX_CHATINCHANNELALL_ACK, KX_CHATINROOMALL_ACK,
            KX_MESSENGER_EX_WHISPER_ACK, KX_MESSENGER_EX_ALLCHAT_ACK]));
        await near.Send(KX_MESSENGER_EX_ALLCHAT_REQ, (byte)1, "of no clan");
        await near.ReceiveAll();
        Assert.Equal((1, neo.Nick, "clan"), (await mate.Receive(KX_MESSENGER_EX_ALLCHAT_ACK)).ReadChatLine());
        Assert.Equal((0, neo.Nick, "psst"), (await mate.Receive(KX_MESSENGER_EX_WHISPER_ACK)).ReadChatLine());
        Assert.Empty((await mate.ReceiveAll()).Intersect([KX_CHATINCHANNELALL_ACK, KX_CHATINROOMALL_ACK,
            KX_MESSENGER_EX_ALLCHAT_ACK]));

        await neo.Send(KX_CHATINROOMALL_REQ, (byte)7, "my team");
        await neo.Send(KX_CHATINROOMALL_REQ, (byte)1, new string('x', 5000));
        Assert.Equal((1, neo.Nick, new string('x', 200)), (await near.Receive(KX_CHATINROOMALL_ACK)).ReadChatLine());
    }

    [Fact]
    public async Task Friends_need_a_request_and_are_told_about_each_other()
    {
        var neo = await Enter("neo");
        var ann = await Enter("ann", 1);
        await neo.Send(KX_MESSENGER_EX_ACCEPT_FRIEND_ACK, true, ann.Nick);
        Assert.Equal(-1,
            await Result(neo.Ask(KX_MESSENGER_EX_PROPOSE_FRIEND_REQ, KX_MESSENGER_REQUEST_USER_FRIEND_ACK, "nobody")));
        Assert.Equal(-2,
            await Result(neo.Ask(KX_MESSENGER_EX_PROPOSE_FRIEND_REQ, KX_MESSENGER_REQUEST_USER_FRIEND_ACK, neo.Nick)));
        Assert.Equal(0, await Result(neo.Ask(KX_MESSENGER_EX_MESSENGER_OPEN, KX_MESSENGER_EX_FRIENDLIST_NOTICE)));

        await Befriend(neo, ann);
        Assert.Equal(-3,
            await Result(ann.Ask(KX_MESSENGER_EX_PROPOSE_FRIEND_REQ, KX_MESSENGER_REQUEST_USER_FRIEND_ACK, neo.Nick)));
        var before = ann.Nick;
        await OnLoop(() => Server.Accounts.Rename(ann.Account, "Anna"));
        Assert.Equal((0, before, "Anna"), (await neo.Receive(KX_MESSENGER_EX_CODENAMECHANGE_NOTICE)).ReadChatLine());
        ann.Dispose();
        Assert.Equal("Anna", (await neo.Receive(KX_MESSENGER_EX_LOGOUT_NOTICE)).ReadChatLine().Nickname);
        ann = await Enter("ann");
        await neo.Receive(KX_MESSENGER_EX_LOGIN_NOTICE);

        await neo.Ask(KX_MESSENGER_EX_REMOVEFRIEND_REQ, KX_MESSENGER_EX_REMOVE_FRIEND_NOTICE, "Anna");
        await ann.Receive(KX_MESSENGER_EX_REMOVE_FRIEND_NOTICE);
        Assert.Equal(0, await Result(ann.Ask(KX_MESSENGER_EX_MESSENGER_OPEN, KX_MESSENGER_EX_FRIENDLIST_NOTICE)));

        // A request can be deleted like a friend.
        Assert.Equal(1,
            await Result(neo.Ask(KX_MESSENGER_EX_PROPOSE_FRIEND_REQ, KX_MESSENGER_REQUEST_USER_FRIEND_ACK, ann.Nick)));
        await ann.Receive(KX_MESSENGER_EX_ACCEPT_FRIEND_REQ);
        await ann.Send(KX_MESSENGER_EX_REMOVEFRIEND_REQ, neo.Nick);
        (await ann.Ask(KX_MESSENGER_GET_REQUEST_USER_FRIEND_LIST_REQ,
            KX_MESSENGER_GET_REQUEST_USER_FRIEND_LIST_ACK)).Read(out ushort waiting);
        Assert.Equal(0, waiting);
    }

    [Fact]
    public async Task A_clan_s_history_survives_a_restart()
    {
        var neo = await Enter("neo");
        var ann = await Enter("ann", 1);
        var bob = await Enter("bob");
        await Found(neo, ann, bob);
        Assert.Equal(1, neo.Account.Sp);
        Assert.Equal(1, await Result(neo.Ask(KX_CLAN_WANTEDAD_UPDATE_REQ, KX_CLAN_WANTEDAD_UPDATE_ACK, "We want you")));
        Assert.Equal(1, await Grade(neo, ann, GRADE_ADMIN));
        Assert.Equal(1, await Result(neo.Ask(KX_CLAN_QUIT_REQ, KX_CLAN_QUIT_ACK)));
        Assert.Equal((0, 0), (await Grade(neo, ann, GRADE_STEP), await Grade(neo, ann, GRADE_ADMIN)));
        Assert.Equal((142, "2"), await Notice(neo));

        Restart();
        neo = await Enter("neo");
        ann = await Enter("ann");
        bob = await Enter("bob", 1);
        Assert.Equal([(neo.Nick, GRADE_STEP), (ann.Nick, GRADE_ADMIN), (bob.Nick, GRADE_REGULAR)], await Members(bob));
        Assert.Equal("We want you",
            Client.ClanFields.ReadIntroduction(await bob.Ask(KX_CLAN_INTRODUCE_REQ,
                KX_CLAN_INTRODUCE_ACK, Zion)).clan_introduce);
        Assert.Equal(0, await Grade(ann, bob, GRADE_MAX));
        Assert.Equal(141, (await Notice(bob)).Kind);
        Assert.Equal(0, await Result(neo.Ask(KX_CLAN_QUIT_REQ, KX_CLAN_QUIT_ACK)));
        Assert.Equal(139, (await Notice(neo)).Kind);

        Assert.Equal(1, await Result(ann.Ask(KX_PLATFORM_CLAN_INVITE_REQ, KX_PLATFORM_CLAN_INVITE_ACK, bob.Nick)));
        await bob.Receive(KX_CLAN_INVITE_ACK);
        Assert.Equal(0, await Join(bob, source: 1));
        await Notice(bob);
        Assert.Equal(0, await Result(ann.Ask(KX_CLAN_CLOSE_REQ, KX_CLAN_CLOSE_ACK)));
        Assert.Equal((140, Zion), await Notice(bob));
        Restart();
        Assert.Equal((null, ""), (Clan, Server.Accounts.FindOrCreate("bob").ClanName));
    }

    [Fact]
    public async Task Members_can_not_do_what_their_rank_forbids()
    {
        var neo = await Enter("neo");
        var officer = await Enter("ann");
        var member = await Enter("bob");
        var stranger = await Enter("eve", 1);
        var waiting = await Enter("joe");
        await Found(neo, officer, member);
        await Grade(neo, officer, GRADE_STEP);
        Assert.Equal((0, -3), (await Join(waiting), await Join(waiting)));
        Assert.Equal(-5, await Join(stranger, source: 1));
        var before = Clan!.Saved;

        foreach (var guest in new[] { officer, member, stranger })
        {
            await guest.Send(KX_CLAN_JOIN_ACCEPT_REQ, waiting.Nick, (ushort)0);
            await guest.Send(KX_CLAN_JOIN_ACCEPT_REQ, waiting.Nick, (ushort)1);
            Assert.Equal(0,
                await Result(guest.Ask(KX_CLAN_APPLY_MEMBER_LIST_REQ, KX_CLAN_APPLY_MEMBER_LIST_ACK, (ushort)1)));
            Assert.Equal(1, await Result(guest.Ask(KX_CLAN_TOPIC_EDIT_REQ, KX_CLAN_TOPIC_EDIT_ACK, "mine")));
            Assert.Equal(0, await Result(guest.Ask(KX_CLAN_WANTEDAD_UPDATE_REQ, KX_CLAN_WANTEDAD_UPDATE_ACK, "mine")));
            Assert.Equal(1,
                await Result(guest.Ask(KX_CLAN_UPDATE_BASE_INFO_REQ, KX_CLAN_UPDATE_BASE_INFO_ACK,
                    (ushort)1, (ushort)1)));
            Assert.Equal((1, 1), (await Grade(guest, member, GRADE_MAX), await Grade(guest, officer, GRADE_ADMIN)));
            Assert.Equal(1, await Result(guest.Ask(KX_CLAN_CLOSE_REQ, KX_CLAN_CLOSE_ACK)));
            if (guest != officer)
                Assert.Equal(-1,
                    await Result(guest.Ask(KX_PLATFORM_CLAN_INVITE_REQ, KX_PLATFORM_CLAN_INVITE_ACK, waiting.Nick)));
        }

        // The master can't do anything that makes no sense either.
        await neo.Send(KX_CLAN_JOIN_ACCEPT_REQ, stranger.Nick, (ushort)0);
        Assert.Equal((1, 1, 1), (await Grade(neo, neo, GRADE_MAX), await Grade(neo, stranger, GRADE_STEP),
            await Grade(neo, member, GRADE_AWAITER)));
        Assert.Equal(1,
            await Result(neo.Ask(KX_CLAN_UPDATE_BASE_INFO_REQ, KX_CLAN_UPDATE_BASE_INFO_ACK, (ushort)5, (ushort)0)));
        Assert.Equal(before, Clan.Saved);
        Assert.Empty(await Members(stranger));
    }

    [Theory]
    [InlineData("ZION", 20000, -4)]
    [InlineData("Zion ", 20000, -5)]
    [InlineData("<b>", 20000, -5)]
    [InlineData("Z", 20000, -3)]
    [InlineData("Other", 19999, -2)]
    public async Task A_clan_can_not_be_created_with_an_invalid_name(string name, int sp, int why)
    {
        await Found(await Enter("neo"));
        var ann = await Enter("ann");
        await OnLoop(() => ann.Account.Sp = sp);
        Assert.Equal(why, await Result(ann.Ask(KX_CLAN_OVERLAPNAME_REQ, KX_CLAN_OVERLAPNAME_ACK, name)));
        Assert.Equal(0, await Result(ann.Ask(KX_CLAN_CREATE_REQ, KX_CLAN_CREATE_ACK, name, (ushort)0, (ushort)0)));
        Assert.Equal(sp, ann.Account.Sp);
    }

    [Fact]
    public async Task A_deleted_account_appears_in_no_list()
    {
        var neo = await Enter("neo");
        var ann = await Enter("ann");
        var bob = await Enter("bob", 1);
        var joe = await Enter("joe");
        await Found(neo, ann, bob);
        await Grade(neo, bob, GRADE_STEP);
        await Notice(bob);
        await Join(joe);
        await Befriend(neo, ann);
        await neo.Ask(KX_MESSENGER_EX_PROPOSE_FRIEND_REQ, KX_MESSENGER_REQUEST_USER_FRIEND_ACK, bob.Nick);
        Assert.Equal(1,
            await Result(neo.Ask(KX_PLATFORM_INQUIRY_REQ, KX_PLATFORM_INQUIRY_ACK, 1, "help", "Editor", 0)));

        await neo.Ask(KX_PLATFORM_WITHDRAW_REQ, KX_PLATFORM_WITHDRAW_ACK);
        await joe.Ask(KX_PLATFORM_WITHDRAW_REQ, KX_PLATFORM_WITHDRAW_ACK);
        await ann.Receive(KX_MESSENGER_EX_REMOVE_FRIEND_NOTICE);
        Assert.Equal((142, "3"), await Notice(bob));
        Assert.Equal([(ann.Nick, GRADE_REGULAR), (bob.Nick, GRADE_ADMIN)], await Members(ann));
        foreach (var list in new[] { await ann.Ask(KX_MESSENGER_EX_MESSENGER_OPEN, KX_MESSENGER_EX_FRIENDLIST_NOTICE),
            await bob.Ask(KX_MESSENGER_GET_REQUEST_USER_FRIEND_LIST_REQ, KX_MESSENGER_GET_REQUEST_USER_FRIEND_LIST_ACK),
            await bob.Ask(KX_CLAN_APPLY_MEMBER_LIST_REQ, KX_CLAN_APPLY_MEMBER_LIST_ACK, (ushort)1),
            await bob.Ask(KX_USER_PROFILE_CHECK_REQ, KX_USER_PROFILE_CHECK_ACK, neo.Nick) })
            Assert.DoesNotContain(list.BufferRead!.Data.ToArray(), b => b != 0);

        (await ann.Ask(KX_PLATFORM_RANKING_LIST_REQ, KX_PLATFORM_RANKING_LIST_ACK, 1)).Read(out ushort ranked);
        Assert.Equal((2, 0, 0), (ranked, Clan!.Applicants.Count, Server.Community.Inquiries.Of(neo.Account).Count));
    }

    [Fact]
    public async Task A_clan_match_counts_once_for_each_clan_and_each_participant()
    {
        var neo = await Enter("neo");
        var eve = await Enter("eve");
        var ann = await Enter("ann");
        async Task<bool> Move(Guest guest)
        {
            await guest.Ask(KX_ENTERCHANNEL_REQ, KX_ENTERCHANNEL_ACK, ClanChannel);
            return Server.FindPlayer(guest.Account)!.Channel!.Number == ClanChannel;
        }

        Assert.False(await Move(neo));
        await Found(neo, ann);
        await OnLoop(() => Server.Community.Clans.Create(eve.Account, "Agents", Server.Loop.Now));
        Assert.True(await Move(neo) && await Move(eve) && await Move(ann));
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

            match.Hit(seat.Fighter!, eve.Id, 100, "KESTREL 7", isHead: true);
            match.SendDeaths();
            match.Finish();
        });
        foreach (var guest in new[] { neo, neo, ann, eve })
        {
            await guest.Send(KX_SAVEGAMEPOINTINDB_REQ, true, 0, 100, 0, 0L, 0, 0, 0, (ushort)0, (byte)0, 0,
                (ushort)10, (ushort)0, (ushort)4);
            await guest.ReceiveAll();
        }

        Restart();
        neo = await Enter("neo");
        var ranking = await neo.Ask(KX_CLAN_RANK_REQ, KX_CLAN_RANK_ACK, false, (ushort)0, (ushort)0, (ushort)1, "");
        ranking.Read(out ushort count);
        Assert.Equal(
            [(Zion, 1u, 31u, 1u, 0u), (Zion, 1u, 31u, 1u, 0u), ("Agents", 2u, 10u, 0u, 1u)],
            ranking.ReadRows(count, Client.ClanFields.ReadRanked)
                .Select(c => (c.clanName, c.clanRank, c.clanPoint, c.clanWin, c.clanLose)));
        var best = await neo.Ask(KX_CLAN_FIGHT_RECORD_REQ, KX_CLAN_TOP_RECORD_USER_NOTICE);
        best.Read(out string rifleman);
        Assert.Equal(neo.Nick, rifleman);
        Assert.Equal(Payload.Of(1, 0, 1, 0, 0, 10, 4, 1, 1),
            (await neo.Ask(KX_USER_PROFILE_REQ, KX_PLATFORM_CLAN_USER_RECORD_NOTICE,
                neo.Nick)).BufferRead!.Data.ToArray());
    }
}
