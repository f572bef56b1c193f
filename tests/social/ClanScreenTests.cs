namespace Ironveil.Tests;

/// <summary>The clan window. The test acts as the server.</summary>
public class ClanScreenTests : LobbyFixture
{
    /// <summary>The numbers of the titles of messages.</summary>
    const int ClanTitle = 1500, InvitationTitle = 1323;

    /// <summary>The numbers of the texts of messages.</summary>
    const int TooLittleSp = 1574, NoName = 1576, NameTooLong = 1577, NameTooShort = 1578, OnlyLettersAndNumbers = 1579,
        NotAllowedInName = 1583, Unavailable = 2026, Joined = 1315, MasterIsFixed = 1312, OnlyOfficers = 1311,
        AppointMasterFirst = 1587;

    /// <summary>The tabs of the clan's page.</summary>
    const int RankingTab = 3, GradingTab = 4, ApplicantsTab = 5;

    /// <summary>The buttons with the new role of a member.</summary>
    const int MasterButton = 0, RemoveButton = 3;

    readonly LobbyClanUI page;

    public ClanScreenTests()
    {
        LoadSceneManager.instance.currentScene = eSceneType.Lobby;
        TLanguageManager.ChangeLanguage(TLanguageManager.Language.English);
        page = UIManager.instance.GetUI<LobbyClanUI>(true)!;
    }

    void Open(GradeInClan grade)
    {
        User.clan_in_grade = grade;
        User.salary = 20000;
        page.OnOpen([]);
        Requests();
    }

    /// <param name="channel">0 if the member is offline.</param>
    static object[] Member(string nick, GradeInClan role, ushort channel = 1)
    {
        const ushort server = 0, room = 0, rank = 3;
        const int unused = 0, country = 2;
        return [nick, server, channel, room, rank, (short)role, unused, unused, country];
    }

    static object[] Applicant(string nick)
    {
        const ushort rank = 1;
        const int date = 20261224, country = 0;
        return [nick, rank, date, country];
    }

    void SendClanInfo(uint members, string notice = "")
    {
        const string name = "Zion", master = "Neo", founded = "2026-12-24", mark = "3";
        const uint matches = 0, wins = 0, losses = 0, points = 0, place = 0;
        const int placesRisen = 0;
        const ushort lowestRank = 1, joinKind = 0;
        SendFromLobby(KX_CLAN_INFO_NOTICE, name, master, members, founded, matches, wins, losses, points, place,
            placesRisen, lowestRank, joinKind, notice, mark);
    }

    static ClanRecruitOBJ[] Shown(Transform list) => [.. Rows.Of<ClanRecruitOBJ>(list)];

    [Theory]
    [InlineData("", ClanRules.FoundingPrice - 1, TooLittleSp, "")]
    [InlineData("", ClanRules.FoundingPrice, NoName, "")]
    [InlineData("Thirteen sign", ClanRules.FoundingPrice, NameTooLong, "")]
    [InlineData("Z", ClanRules.FoundingPrice, NameTooShort, "")]
    [InlineData("Zi_on", ClanRules.FoundingPrice, NotAllowedInName, "_")]
    [InlineData("가나", ClanRules.FoundingPrice, OnlyLettersAndNumbers, "")]
    [InlineData("The Admins", ClanRules.FoundingPrice, NotAllowedInName, "ADMIN")]
    public void A_name_is_checked_before_it_is_sent(string name, int sp, int reason, string forbidden)
    {
        Open(GradeInClan.GRADE_AWAITER);
        page.createClanName.Text = name;
        User.salary = sp;
        page.OnClick_CreateClan();
        Assert.Empty(Requests());
        var forbiddenPart = forbidden == "" ? "" : $" \n\n <color=#ff0000>[{forbidden}]</color>";
        Assert.Equal(UIUtil.GetLanguageText(reason, Numbers.Grouped(sp)) + forbiddenPart,
            UIManager.instance.GetOpen<TextUI>()!.text.Value);
    }

    [Fact]
    public void The_clan_is_created_with_the_name_that_was_checked()
    {
        const int foundingTab = 1;
        const ushort lowestRank = 2, joinKind = 0;
        Open(GradeInClan.GRADE_NOCLAN);
        page.OnClick_JoinTap(foundingTab);
        page.OnClick_LimitGradeTap(lowestRank);
        page.createClanName.Text = "Zion 1 ";
        page.OnClick_CreateClan();
        // The player types another name while the server checks the first one.
        page.createClanName.Text = "Admin";
        const byte nameIsFree = 0;
        SendFromLobby(KX_CLAN_OVERLAPNAME_ACK, nameIsFree);
        SendFromLobby(KX_CLAN_CREATE_ACK, true);
        Assert.Equal([$"KX_CLAN_OVERLAPNAME_REQ {Payload.Hex("Zion 1")}",
            $"KX_CLAN_CREATE_REQ {Payload.Hex("Zion 1", lowestRank, joinKind)}", "KX_CLAN_INFO_REQ"], Requests());
        Assert.True(page.masterPage.IsShown);
    }

    [Fact]
    public void An_unknown_refusal_does_not_count_as_success()
    {
        const uint members = 3;
        const string mark = "", founded = "today";
        const float averageVisitors = 0;
        var stats = new uint[16];
        SendFromLobby(KX_CLAN_INVITE_ACK, "Ann", "Zion", members, mark, averageVisitors, founded, stats);
        // Negative results are refusals. The invitation stays open after one, so the player can still accept it.
        const int unknownResult = -9, done = 0;
        SendFromLobby(KX_CLAN_JOIN_ACK, unknownResult);
        AssertMessage(ClanTitle, Unavailable);
        var invitation = UIManager.instance.GetOpen<Popup_Clan_Invite>()!;
        // A click at the moment when the invitation appears doesn't count.
        invitation.OnClick_OK();
        Host.Run(0.5);
        invitation.OnClick_OK();
        SendFromLobby(KX_CLAN_JOIN_ACK, done);
        AssertMessage(InvitationTitle, Joined);
        const ushort isInvited = 1;
        Assert.Equal([$"KX_CLAN_JOIN_REQ {Payload.Hex("Zion", isInvited)}", "KX_CLAN_INFO_REQ"], Requests());
    }

    [Fact]
    public void Each_list_has_its_own_pages_and_ignores_answers_to_earlier_requests()
    {
        Open(GradeInClan.GRADE_ADMIN);
        const ushort none = 0, one = 1, two = 2, memberCount = 3, onlineCount = 2, offline = 0;
        // The second click asks for the first page again, so the answer to the first click no longer counts. Each list
        // requests further pages until a short one arrives: no applicant, or fewer than two members.
        page.OnClick_ClanTap(ApplicantsTab);
        page.OnClick_ClanTap(ApplicantsTab);
        page.OnClick_ClanTap(GradingTab);
        SendFromLobby(KX_CLAN_APPLY_MEMBER_LIST_ACK, one, Applicant("Eve"));
        SendFromLobby(KX_CLAN_APPLY_MEMBER_LIST_ACK, one, Applicant("Eve"));
        SendFromLobby(KX_CLAN_USERLIST_ACK, memberCount, two, Member("Ann", GradeInClan.GRADE_REGULAR),
            Member("Neo", GradeInClan.GRADE_ADMIN), onlineCount);
        SendFromLobby(KX_CLAN_APPLY_MEMBER_LIST_ACK, none);
        SendFromLobby(KX_CLAN_USERLIST_ACK, memberCount, one, Member("Bob", GradeInClan.GRADE_REGULAR, offline),
            onlineCount);

        // The requests contain the page as uint16.
        Assert.Equal(["KX_CLAN_APPLY_MEMBER_LIST_REQ 0100", "KX_CLAN_APPLY_MEMBER_LIST_REQ 0100",
            "KX_CLAN_USERLIST_REQ 0100", "KX_CLAN_APPLY_MEMBER_LIST_REQ 0200",
            "KX_CLAN_USERLIST_REQ 0200"], Requests());
        Assert.Equal("2026.12.24", Assert.Single(Shown(page.applyContent)).apply_member_date.Value);

        const uint kills = 3, deaths = 0, assists = 1;
        SendFromLobby(KX_CLAN_USERLIST_KDA_NOTICE, one, "Bob", kills, deaths, assists);
        var members = Shown(page.memberContent);
        Assert.Equal([("Neo", ""), ("Ann", ""), ("Bob", "4.00")],
            members.Select(row => (row.fullName, row.clan_member_KDA.Value)));
        Assert.Equal([(true, false, "Channel 1"), (true, false, "Channel 1"), (false, true, "Offline")],
            members.Select(row =>
                (row.onlineMark.Active, row.offlineMark.Active, row.clan_member_server.Value)));

        var master = members[0];
        var bob = members[2];
        // Nobody is selected yet.
        page.OnClick_ClanMember_GradeUpdate();
        master.OnClick_Object();
        page.OnClick_ClanMember_GradeUpdate();
        AssertMessage(ClanTitle, MasterIsFixed);
        bob.OnClick_Object();
        page.OnClick_GradingTap(MasterButton);
        page.OnClick_ClanMember_GradeUpdate();
        AssertMessage(ClanTitle, OnlyOfficers);
        page.OnClick_GradingTap(RemoveButton);
        page.OnClick_ClanMember_GradeUpdate();
        const ushort pageOfBob = 2, removed = (ushort)GradeInClan.GRADE_MAX;
        Assert.Equal([$"KX_CLAN_CHANGE_MEMBER_GRADE_REQ {Payload.Hex(pageOfBob, one, removed, "Bob")}"], Requests());
    }

    [Fact]
    public void Only_an_accepted_applicant_changes_the_number_of_members()
    {
        var page = Show<LobbyClanUI>();
        foreach (var isAccepted in new[] { false, true })
        {
            Requests();
            page.AnswerApplicant("Otto", isAccepted);
            var messages = Requests().Select(request => request.Split(' ').First());
            Assert.Equal(isAccepted, messages.Contains("KX_CLAN_USERLIST_REQ"));
        }
    }

    [Fact]
    public void A_ranking_is_shown_after_its_tenth_page_at_the_latest()
    {
        object[] Clan(string name, int place)
        {
            const uint members = 1, points = 0, wins = 2, losses = 1;
            const int placesRisen = 0;
            return [name, "Ann", members, place, placesRisen, points, wins, losses];
        }

        // Each page starts with the player's own clan. The list is sorted by place, whatever order the pages have.
        const ushort clanCount = 2;
        const int noPlace = 0;
        Open(GradeInClan.GRADE_REGULAR);
        page.OnClick_ClanTap(RankingTab);
        for (var place = 10; place >= 1; place--)
            SendFromLobby(KX_CLAN_RANK_ACK, clanCount, Clan("Own", noPlace), Clan($"Clan {place}", place));

        Assert.Equal((10, false), (Requests().Count, IsWaiting));
        Assert.Equal(("-", "Own"), (page.rankingInfo.rankingRanking.Value, page.rankingInfo.rankingClanName.Value));
        Assert.Equal(Enumerable.Range(1, 10).Select(i => $"Clan {i}"),
            Shown(page.rankingContent).Select(row => row.ranking_clan_name.Value));
    }

    [Theory]
    [InlineData(REWARD_REASON.RR_JOIN_NOTICE, "Zion", GradeInClan.GRADE_REGULAR)]
    [InlineData(REWARD_REASON.RR_QUIT_NOTICE, "", GradeInClan.GRADE_NOCLAN)]
    [InlineData(REWARD_REASON.RR_CLOSE_NOTICE, "Zion", GradeInClan.GRADE_NOCLAN)]
    [InlineData(REWARD_REASON.RR_KICK_NOTICE, "Zion", GradeInClan.GRADE_NOCLAN)]
    [InlineData(REWARD_REASON.RR_CHANGEGRADE_NOTICE, "3", GradeInClan.GRADE_ADMIN)]
    [InlineData(REWARD_REASON.RR_CHANGEGRADE_NOTICE, "4", GradeInClan.GRADE_STEP)]
    public void A_notice_updates_the_clan_role_in_any_scene_and_is_shown_in_the_lobby(REWARD_REASON reason,
        string text, GradeInClan roleAfter)
    {
        foreach (var scene in new[] { eSceneType.ffa_Desert, eSceneType.Lobby })
        {
            LoadSceneManager.instance.currentScene = scene;
            User.clan_in_grade = GradeInClan.GRADE_STEP;
            const byte unused = 0;
            SendFromLobby(KX_CLAN_POPUP_NOTICE, (ushort)reason, text, unused);
            Assert.Equal(roleAfter, User.clan_in_grade);
            Assert.Equal(scene == eSceneType.Lobby, UIManager.instance.IsOpen<TextUI>());
        }
    }

    [Fact]
    public void Room_members_can_only_chat_with_their_own_clan()
    {
        User.clan_in_grade = GradeInClan.GRADE_NOCLAN;
        Show<Lobby_EnterRoomUI>();
        var chat = Show<LobbyTopUI>().chattingObj;
        chat.ClanChattingOnOff(false);
        // Another member of the room joins a clan, and then the player, whose name is Neo.
        SendFromLobby(KX_PLATFORM_CLAN_JOIN_NOTICE, "Ann", "Zion");
        Assert.False(chat.tabs[ChattingSystem.ClanTab].Interactable);
        SendFromLobby(KX_PLATFORM_CLAN_JOIN_NOTICE, "Neo", "Zion");
        Assert.True(chat.tabs[ChattingSystem.ClanTab].Interactable);
    }

    [Fact]
    public void A_member_s_card_opens_when_its_sixth_part_has_arrived()
    {
        // Rank, description and character; emblem and title; wins and losses; four unused fields.
        object[] player = [(byte)7, "hello", (ushort)1, 0, 0, 70, 30, new int[4]];
        // The rates of wins, of good hits (to the head or chest) and of survived rounds; kills per death, assists per
        // round.
        object[] rates = [(byte)70, (byte)40, (byte)30, 1.5f, 0.25f];
        // Escapes, headshots, team kills and missions; the season.
        object[] totals = [0u, 8u, 2u, 9u, new int[9]];
        // Seven unused fields, with two bytes written as one short; wins, losses and headshots; the rates of wins and
        // good hits; kills per death, assists per round; the season.
        object[] clanMatches = [new uint[3], (short)0, 0f, 0f, 6u, 4u, 5u, (byte)60, (byte)50, 2f, 0.5f, new byte[44]];

        page.SelectedUserName = "Ann";
        SendFromLobby(KX_CLAN_USER_IDCARD_GAME_NOTICE, player, rates, totals);
        SendFromLobby(KX_CLAN_USER_IDCARD_ARMS_NOTICE, (ushort)0);
        SendFromLobby(KX_CLAN_USER_IDCARD_WEAPON_NOTICE, (ushort)0, (byte)0);
        SendFromLobby(KX_CLAN_USER_IDCARD_ETCINFO_NOTICE, "1", "Zion", "", "");
        SendFromLobby(KX_CLAN_USER_IDCARD_MATCHTEAM_NOTICE, 0, 0, "");
        Assert.False(UIManager.instance.IsOpen<Popup_UserProfileUI>());
        SendFromLobby(KX_CLAN_USER_IDCARD_CLANGAMEINFO_NOTICE, clanMatches);

        var popup = UIManager.instance.GetOpen<Popup_UserProfileUI>()!;
        Assert.Equal(("Ann", "Zion"), (popup.userNickText.Value, popup.userClanText.Value));
        // A card shows team kills (2.00) and the number of clan matches (6 + 4 = 10.00) with decimals.
        Assert.Equal(["70", "70.00%", "1.50", "9", "40%", "30.00%", "8", "2.00", "30", "0.25"],
            popup.userIntergration.Select(t => t.Value));
        Assert.Equal(["10.00", "6", "4", "60.00%", "2.00", "50.00%", "5", "0.50"],
            popup.userClanInformation.Select(t => t.Value));
    }

    [Theory]
    [InlineData(4, AppointMasterFirst, new string[0])]
    [InlineData(1, NoMessage, new[] { "KX_CLAN_CLOSE_REQ" })]
    public void The_current_number_of_members_decides_how_a_master_can_leave(uint members,
        int message, string[] requests)
    {
        Open(GradeInClan.GRADE_ADMIN);
        SendClanInfo(members: 1);
        // The client asks for the current number first, because a master who leaves alone deletes the clan.
        page.OnClick_QuitClan();
        UIManager.instance.GetOpen<TextUI>()!.Onclick_OK();
        Host.Step();
        Assert.Equal(["KX_CLAN_INFO_REQ"], Requests());
        Assert.True(IsWaiting);

        SendClanInfo(members);
        Assert.False(IsWaiting);
        AssertMessage(ClanTitle, message);
        Assert.Equal(requests, Requests());
        // Later clan data doesn't delete the clan.
        SendClanInfo(members: 1);
        Assert.Empty(Requests());
    }

    [Fact]
    public void New_clan_data_does_not_overwrite_what_the_master_is_typing()
    {
        Open(GradeInClan.GRADE_ADMIN);
        SendClanInfo(members: 2, notice: "old");
        Assert.Equal("old", page.clanNotice.Text);
        page.clanNotice.Text = "new";
        page.clanAnnouncement.Text = "Join us";
        page.OnClick_Clan_Topic_Update_Req();
        const byte done = 0;
        SendFromLobby(KX_CLAN_TOPIC_EDIT_ACK, done);
        SendClanInfo(members: 2, notice: "new");
        Assert.Equal(("new", "Join us"), (page.clanNotice.Text, page.clanAnnouncement.Text));

        // The typed notice has been saved, so the next one replaces it. The lowest rank, which the arrow raises from 1
        // to 2, has not, so it stays.
        const int settingsTab = 1;
        page.OnClick_ManageTap(settingsTab);
        page.OnClick_LimitGradeArrow(1);
        SendClanInfo(members: 3, notice: "of another day");
        Assert.Equal(("of another day", (ushort)2, "3"),
            (page.clanNotice.Text, page.curLimitGrade, page.clanInfo.clanMemberCnt.Value));
    }

    /// <summary>The only answers are the new lists. In a full clan, the applicant is still on the first one.</summary>
    [Theory]
    [InlineData(true, "Ann", "This clan is full.")]
    [InlineData(false, "Eve", "Eve is now a member.")]
    [InlineData(false, "Ann", "This player is already in a clan.")]
    public void An_accepted_applicant_is_only_a_member_if_the_clan_has_them(bool isFull, string member, string message)
    {
        const ushort none = 0, one = 1;
        Open(GradeInClan.GRADE_ADMIN);
        page.OnClick_ClanTap(ApplicantsTab);
        SendFromLobby(KX_CLAN_APPLY_MEMBER_LIST_ACK, one, Applicant("Eve"));
        SendFromLobby(KX_CLAN_APPLY_MEMBER_LIST_ACK, none);
        page.AnswerApplicant("Eve", accept: true);
        if (isFull)
            SendFromLobby(KX_CLAN_APPLY_MEMBER_LIST_ACK, one, Applicant("Eve"));

        SendFromLobby(KX_CLAN_USERLIST_ACK, one, one, Member(member, GradeInClan.GRADE_REGULAR), one);
        SendFromLobby(KX_CLAN_APPLY_MEMBER_LIST_ACK, none);
        Assert.Equal(message, UIManager.instance.GetOpen<TextUI>()?.text.Value);
    }

    /// <summary>The lists are slow, and the master continues with the next applicant and then with another page.</summary>
    [Fact]
    public void The_master_reads_what_has_become_of_every_accepted_applicant()
    {
        const ushort none = 0, one = 1;
        const double longerThanUsual = 6;
        Open(GradeInClan.GRADE_ADMIN);
        foreach (var applicant in new[] { "Eve", "Eve", "Bob" })
            page.AnswerApplicant(applicant, accept: true);

        page.Owner.SetActive(false);
        Host.Run(longerThanUsual);
        for (var i = 0; i < 3; i++)
        {
            SendFromLobby(KX_CLAN_APPLY_MEMBER_LIST_ACK, none);
            AssertNoMessage();
        }

        for (var i = 0; i < 3; i++)
            SendFromLobby(KX_CLAN_USERLIST_ACK, one, one, Member("Eve", GradeInClan.GRADE_REGULAR), one);

        Assert.Equal("Eve is now a member.\nBob: This player is already in a clan.",
            UIManager.instance.GetOpen<TextUI>()?.text.Value);
    }

    [Fact]
    public void The_master_sees_and_removes_the_notice_and_the_advert()
    {
        const string notice = "Matches on Fridays", advert = "Join us", founded = "2026-12-24", mark = "3";
        User.clan_name = "Zion";
        Open(GradeInClan.GRADE_ADMIN);
        SendClanInfo(members: 2, notice);
        // Until the advert has arrived, the empty field doesn't replace it.
        page.OnClick_Clan_Recruit_Update();
        Assert.Empty(Requests());
        // A slow answer doesn't open the popup of another clan either.
        Host.Run(6);
        const float onlineMembers = 0.5f;
        const uint members = 2;
        const ushort lowestRank = 1, joinKind = 0;
        var records = new uint[10];
        SendFromLobby(KX_CLAN_INTRODUCE_ACK, founded, advert, mark, onlineMembers, records, members, lowestRank,
            joinKind);
        Assert.False(UIManager.instance.IsOpen<Popup_SelectClanInfoUI>());
        Assert.Equal((notice, advert), (page.clanNotice.Text, page.clanAnnouncement.Text));

        page.clanNotice.Text = page.clanAnnouncement.Text = "";
        page.OnClick_Clan_Topic_Update_Req();
        page.OnClick_Clan_Recruit_Update();
        Assert.Equal(
            [$"KX_CLAN_TOPIC_EDIT_REQ {Payload.Hex("")}", $"KX_CLAN_WANTEDAD_UPDATE_REQ {Payload.Hex("")}"],
            Requests());
        const int done = 1, saved = 1567;
        SendFromLobby(KX_CLAN_WANTEDAD_UPDATE_ACK, done);
        AssertMessage(ClanTitle, saved);
    }

    [Fact]
    public void A_search_also_finds_clans_that_were_founded_since_the_page_opened()
    {
        Open(GradeInClan.GRADE_NOCLAN);
        SendFromLobby(KX_CLAN_WANTEDADLIST_ACK, (ushort)1, Recruiting("Zion"));
        // Copied names often end with a space.
        page.searchClanName.Text = "dawn ";
        page.OnClick_JoinClanSearch();
        Assert.True(page.noClans.IsShown);
        // What is typed after the search doesn't change it.
        page.searchClanName.Text = "zi";
        SendFromLobby(KX_CLAN_WANTEDADLIST_ACK, (ushort)2, Recruiting("Zion"), Recruiting("New Dawn"));
        SendFromLobby(KX_CLAN_WANTEDADLIST_ACK, (ushort)0);
        Assert.Equal(["New Dawn"], Shown(page.joinContent).Select(row => row.fullName));
        // A second click doesn't hide the clans that the first one has found.
        page.OnClick_JoinClanSearch();
        page.OnClick_JoinClanSearch();
        Assert.Equal(["Zion"], Shown(page.joinContent).Select(row => row.fullName));

        static object[] Recruiting(string name)
        {
            const string master = "Neo";
            const uint members = 2;
            const ushort lowestRank = 0, joinKind = 1;
            return [name, master, members, lowestRank, joinKind];
        }
    }
}
