namespace Ironveil.Tests;

/// <summary>The clan window. The test acts as the server.</summary>
public class ClanScreenTests : LobbyFixture
{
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

    static object[] Member(string nick, short grade) =>
        [nick, (ushort)0, (ushort)1, (ushort)0, (ushort)3, grade, 0, 0, 2];

    void TellClan(uint members, string notice = "") =>
        SendFromLobby(KX_CLAN_INFO_NOTICE, "Zion", "Neo", members, "2026-12-24", 0u, 0u, 0u, 0u, 0u, 0, (ushort)1,
            (ushort)0, notice, "3");

    static ClanRecruitOBJ[] Shown(Transform list) => [.. Rows.Of<ClanRecruitOBJ>(list)];

    [Theory]
    [InlineData("", 19999, 1574, "")]
    [InlineData("", 20000, 1576, "")]
    [InlineData("Thirteen sign", 20000, 1577, "")]
    [InlineData("Z", 20000, 1578, "")]
    [InlineData("Zi_on", 20000, 1583, "_")]
    [InlineData("가나", 20000, 1579, "")]
    [InlineData("The Admins", 20000, 1583, "ADMIN")]
    public void A_name_is_checked_before_it_is_sent(string name, int sp, int why, string marked)
    {
        Open(GradeInClan.GRADE_AWAITER);
        page.createClanName.Text = name;
        User.salary = sp;
        page.OnClick_CreateClan();
        Assert.Empty(Requests());
        Assert.Equal(TLanguageManager.GetText(why) + (marked == "" ? "" : $" \n\n <color=#ff0000>[{marked}]</color>"),
            UIManager.instance.GetOpen<TextUI>()!.text.Value);
    }

    [Fact]
    public void The_clan_is_created_with_the_name_that_was_checked()
    {
        Open(GradeInClan.GRADE_NOCLAN);
        page.OnClick_JoinTap(1);
        page.OnClick_LimitGradeTap(2);
        page.createClanName.Text = "Zion 1";
        page.OnClick_CreateClan();
        page.createClanName.Text = "Admin";
        SendFromLobby(KX_CLAN_OVERLAPNAME_ACK, (byte)0);
        SendFromLobby(KX_CLAN_CREATE_ACK, true);
        Assert.Equal([$"KX_CLAN_OVERLAPNAME_REQ {Payload.Hex("Zion 1")}",
            $"KX_CLAN_CREATE_REQ {Payload.Hex("Zion 1", (ushort)2, (ushort)0)}", "KX_CLAN_INFO_REQ"], Requests());
        Assert.True(page.masterPage.IsShown);
    }

    [Fact]
    public void An_unknown_refusal_does_not_count_as_success()
    {
        SendFromLobby(KX_CLAN_INVITE_ACK, "Ann", "Zion", 3u, "", 0f, "today", new uint[16]);
        SendFromLobby(KX_CLAN_JOIN_ACK, -9);
        AssertMessage(1500, 2026);
        UIManager.instance.GetOpen<Popup_Clan_Invite>()!.OnClick_OK();
        SendFromLobby(KX_CLAN_JOIN_ACK, 0);
        AssertMessage(1323, 1315);
        Assert.Equal([$"KX_CLAN_JOIN_REQ {Payload.Hex("Zion", (ushort)1)}", "KX_CLAN_INFO_REQ"], Requests());
    }

    [Fact]
    public void Each_list_has_its_own_pages_and_ignores_answers_to_earlier_requests()
    {
        Open(GradeInClan.GRADE_ADMIN);
        page.OnClick_ClanTap(5);
        page.OnClick_ClanTap(5);
        page.OnClick_ClanTap(4);
        SendFromLobby(KX_CLAN_APPLY_MEMBER_LIST_ACK, (ushort)1, "Eve", (ushort)1, 20261224, 0);
        SendFromLobby(KX_CLAN_APPLY_MEMBER_LIST_ACK, (ushort)1, "Eve", (ushort)1, 20261224, 0);
        SendFromLobby(KX_CLAN_USERLIST_ACK, (ushort)3, (ushort)2, Member("Ann", 1), Member("Neo", 3), (ushort)3);
        SendFromLobby(KX_CLAN_APPLY_MEMBER_LIST_ACK, (ushort)0);
        SendFromLobby(KX_CLAN_USERLIST_ACK, (ushort)3, (ushort)1, Member("Bob", 1), (ushort)3);
        Assert.Equal(["KX_CLAN_APPLY_MEMBER_LIST_REQ 0100", "KX_CLAN_APPLY_MEMBER_LIST_REQ 0100",
            "KX_CLAN_USERLIST_REQ 0100", "KX_CLAN_APPLY_MEMBER_LIST_REQ 0200",
            "KX_CLAN_USERLIST_REQ 0200"], Requests());
        Assert.Equal("2026.12.24", Assert.Single(Shown(page.applyContent)).apply_member_date.Value);

        SendFromLobby(KX_CLAN_USERLIST_KDA_NOTICE, (ushort)1, "Bob", 3u, 0u, 1u);
        var members = Shown(page.memberContent);
        Assert.Equal([("Neo", ""), ("Ann", ""), ("Bob", "4.00")],
            members.Select(row => (row.fullName, row.clan_member_KDA.Value)));

        // Without a selection, with the master, with an ordinary member; finally the member is removed.
        page.OnClick_ClanMember_GradeUpdate();
        members[0].OnClick_Object();
        page.OnClick_ClanMember_GradeUpdate();
        AssertMessage(1500, 1312);
        members[2].OnClick_Object();
        page.OnClick_GradingTap(0);
        page.OnClick_ClanMember_GradeUpdate();
        AssertMessage(1500, 1311);
        page.OnClick_GradingTap(3);
        page.OnClick_ClanMember_GradeUpdate();
        Assert.Equal([$"KX_CLAN_CHANGE_MEMBER_GRADE_REQ {Payload.Hex((ushort)2, (ushort)1, (ushort)4, "Bob")}"],
            Requests());
    }

    [Fact]
    public void Only_an_accepted_applicant_changes_the_number_of_members()
    {
        var page = Show<LobbyClanUI>();
        foreach (var isAccepted in new[] { false, true })
        {
            Requests();
            page.AnswerApplicant("Otto", isAccepted);
            var messages = Requests().Select(request => request.Split(' ')[0]);
            Assert.Equal(isAccepted, messages.Contains("KX_CLAN_INFO_REQ"));
        }
    }

    [Fact]
    public void A_ranking_is_shown_after_its_tenth_page_at_the_latest()
    {
        object[] Clan(string name, int place) => [name, "Ann", 1u, place, 0, 0u, 2u, 1u];

        Open(GradeInClan.GRADE_REGULAR);
        page.OnClick_ClanTap(3);
        for (var i = 10; i >= 1; i--)
            SendFromLobby(KX_CLAN_RANK_ACK, (ushort)2, Clan("Own", 0), Clan($"Clan {i}", i));

        Assert.Equal((10, false), (Requests().Count, IsWaiting));
        Assert.Equal(("-", "Own"), (page.rankingInfo.rankingRanking.Value, page.rankingInfo.rankingClanName.Value));
        Assert.Equal(Enumerable.Range(1, 10).Select(i => $"Clan {i}"),
            Shown(page.rankingContent).Select(row => row.ranking_clan_name.Value));
    }

    [Theory]
    [InlineData(138, "Zion", GradeInClan.GRADE_REGULAR)]
    [InlineData(139, "", GradeInClan.GRADE_NOCLAN)]
    [InlineData(140, "Zion", GradeInClan.GRADE_NOCLAN)]
    [InlineData(141, "Zion", GradeInClan.GRADE_NOCLAN)]
    [InlineData(142, "3", GradeInClan.GRADE_ADMIN)]
    [InlineData(142, "4", GradeInClan.GRADE_STEP)]
    public void A_notice_updates_the_clan_role_in_any_scene_and_is_shown_in_the_lobby(ushort kind,
        string text, GradeInClan after)
    {
        foreach (var scene in new[] { eSceneType.ffa_Desert, eSceneType.Lobby })
        {
            LoadSceneManager.instance.currentScene = scene;
            User.clan_in_grade = GradeInClan.GRADE_STEP;
            SendFromLobby(KX_CLAN_POPUP_NOTICE, kind, text, (byte)0);
            Assert.Equal((after, scene == eSceneType.Lobby), (User.clan_in_grade, UIManager.instance.IsOpen<TextUI>()));
        }
    }

    [Fact]
    public void Room_members_can_only_chat_with_their_own_clan()
    {
        User.clan_in_grade = GradeInClan.GRADE_NOCLAN;
        Show<Lobby_EnterRoomUI>();
        var chat = Show<LobbyTopUI>().chattingObj;
        chat.ClanChattingOnOff(false);
        SendFromLobby(KX_PLATFORM_CLAN_JOIN_NOTICE, "Ann", "Zion");
        Assert.False(chat.tabs[ChattingSystem.ClanTab].Interactable);
        SendFromLobby(KX_PLATFORM_CLAN_JOIN_NOTICE, "Neo", "Zion");
        Assert.True(chat.tabs[ChattingSystem.ClanTab].Interactable);
    }

    [Fact]
    public void A_member_s_card_opens_when_its_sixth_part_has_arrived()
    {
        page.SelectedUserName = "Ann";
        SendFromLobby(KX_CLAN_USER_IDCARD_GAME_NOTICE, (byte)7, "hello", (ushort)1, 0, 0, 70, 30, new int[4],
            (byte)70, (byte)40,
            (byte)30, 1.5f, 0.25f, 0u, 8u, 2u, 9u, new int[9]);
        SendFromLobby(KX_CLAN_USER_IDCARD_ARMS_NOTICE, (ushort)0);
        SendFromLobby(KX_CLAN_USER_IDCARD_WEAPON_NOTICE, (ushort)0, (byte)0);
        SendFromLobby(KX_CLAN_USER_IDCARD_ETCINFO_NOTICE, "1", "Zion", "", "");
        SendFromLobby(KX_CLAN_USER_IDCARD_MATCHTEAM_NOTICE, 0, 0, "");
        Assert.False(UIManager.instance.IsOpen<Popup_UserProfileUI>());
        SendFromLobby(KX_CLAN_USER_IDCARD_CLANGAMEINFO_NOTICE, new uint[3], (short)0, 0f, 0f, 6u, 4u, 5u,
            (byte)60, (byte)50,
            2f, 0.5f, new byte[44]);

        var popup = UIManager.instance.GetOpen<Popup_UserProfileUI>()!;
        Assert.Equal(("Ann", "Zion"), (popup.userNickText.Value, popup.userClanText.Value));
        Assert.Equal(["70", "70.00%", "1.50", "9", "40%", "30.00%", "8", "2.00", "30", "0.25"],
            popup.userIntergration.Select(t => t.Value));
        Assert.Equal(["10.00", "6", "4", "60.00%", "2.00", "50.00%", "5", "0.50"],
            popup.userClanInformation.Select(t => t.Value));
    }

    [Theory]
    [InlineData(4, 1587, new string[0])]
    [InlineData(1, 0, new[] { "KX_CLAN_CLOSE_REQ" })]
    public void The_current_number_of_members_decides_how_a_master_can_leave(uint members,
        int message, string[] requests)
    {
        Open(GradeInClan.GRADE_ADMIN);
        TellClan(members: 1);
        page.OnClick_QuitClan();
        UIManager.instance.GetOpen<TextUI>()!.Onclick_OK();
        Host.Step();
        Assert.Equal(["KX_CLAN_INFO_REQ"], Requests());
        Assert.True(IsWaiting);

        TellClan(members);
        Assert.False(IsWaiting);
        AssertMessage(1500, message);
        Assert.Equal(requests, Requests());
        TellClan(members: 1);
        Assert.Empty(Requests());
    }

    [Fact]
    public void New_clan_data_does_not_overwrite_what_the_master_is_typing()
    {
        Open(GradeInClan.GRADE_ADMIN);
        TellClan(members: 2, notice: "old");
        Assert.Equal("old", page.clanNotice.Text);
        page.clanNotice.Text = "new";
        page.clanAnnouncement.Text = "Join us";
        page.OnClick_Clan_Topic_Update_Req();
        SendFromLobby(KX_CLAN_TOPIC_EDIT_ACK, (byte)0);
        TellClan(members: 2, notice: "new");
        Assert.Equal(("new", "Join us"), (page.clanNotice.Text, page.clanAnnouncement.Text));

        page.OnClick_ManageTap(1);
        page.OnClick_LimitGradeArrow(1);
        TellClan(members: 3, notice: "of another day");
        Assert.Equal(("of another day", (ushort)2, "3"),
            (page.clanNotice.Text, page.curLimitGrade, page.clanInfo.clanMemberCnt.Value));
    }
}
