namespace Ironveil.Tests;

/// <summary>
/// Friends, profiles, rankings, invitations, inquiries and the selection lists. The test acts as the server.
/// </summary>
public class CommunityScreenTests : LobbyFixture
{
    /// <summary>The numbers of texts about servers and channels.</summary>
    const int CantEnter = 2319, ChooseServer = 2320, OnlyForClans = 1600, ChannelTitle = 1968, ChannelRefused = 2113;

    static UIManager Screens => UIManager.instance;

    public CommunityScreenTests()
    {
        CSVManager.instance.ReadAllCsv();
        TLanguageManager.ChangeLanguage(TLanguageManager.Language.English);
        User.my_channel = 3;
        User.clan_in_grade = GradeInClan.GRADE_NOCLAN;
        Screens.Open<Lobby_MainUI>();
        SendFromLobby(KX_USERLISTINCHANNEL_ACK, (ushort)0, (ushort)0);
        Requests();
    }

    T Open<T>() where T : UIBase
    {
        var screen = Screens.Open<T>()!;
        Requests();
        return screen;
    }

    static object[] Friend(string nick, short state) =>
        [nick, state, (byte)0, (byte)1, (byte)0, 5, 0, -3, 0, 0, "", 2, "Zion"];

    [Fact]
    public void Friends_are_updated_on_every_tab()
    {
        var page = Open<LobbyFriendsUI>();
        SendFromLobby(KX_MESSENGER_EX_FRIENDLIST_NOTICE, 2, Friend("Ann", 0), Friend("Bob", 1));
        var ann = Rows.Of<FriendsInfoOBJ>(page.KXUContent).First();
        Assert.Equal((true, false, 0),
            (ann.LogOff.Active, ann.whisperButton.Interactable, User.kx_friend["Ann"].emblem_effect));

        SendFromLobby(KX_MESSENGER_EX_LOGIN_NOTICE, (byte)0, "Ann", (byte)0);
        Assert.Equal((false, (short)1), (ann.LogOff.Active, ann.fState));

        page.tab3.IsOn = true;
        page.ToggleTab(3);
        SendFromLobby(KX_MESSENGER_GET_REQUEST_USER_FRIEND_LIST_ACK, (ushort)1, "Eve", 1, 0, 0, 0, 0, "");
        SendFromLobby(KX_MESSENGER_EX_CODENAMECHANGE_NOTICE, (byte)0, "Bob", "Rob");
        SendFromLobby(KX_MESSENGER_EX_REMOVE_FRIEND_NOTICE, "Rob");
        Assert.Equal(["Ann"], User.kx_friend.Keys);
        var eve = Assert.Single(page.friRequest.Owner.GetAllBelow<FriendsInfoOBJ>());

        Requests();
        eve.RequestFriends(false);
        Assert.Equal([$"KX_MESSENGER_EX_ACCEPT_FRIEND_ACK {Payload.Hex(false, "Eve")}"], Requests());
    }

    void SendStats(string nick, int wins, int losses, int kills, int deaths)
    {
        const int rank = 7, emblem = -1, title = 0, hits = 3, goodHits = 2, headshots = 11, assists = 12;
        const int roundsSurvived = 1, rounds = 3, missions = 13, country = 2, unused = 0;
        SendFromLobby(KX_USER_PROFILE_INFO_NOTICE, nick, rank, emblem, title, wins, losses, kills, deaths,
            unused, unused, hits, unused, unused, goodHits, headshots, unused,
            assists, roundsSurvived, rounds, missions, country);
    }

    void SendOtherPartsOfProfile(string clan)
    {
        SendFromLobby(KX_PLATFORM_CLAN_USER_RECORD_NOTICE, 2, 1, 7, 2, 4, 3, 1, 5, 3);
        SendFromLobby(KX_USER_PROFILE_WAREINFO_NOTICE, (short)1, 1, 9, new int[16]);
        SendFromLobby(KX_USER_PROFILE_CHARACTERINFO_NOTICE, (ushort)2, 8L, new long[19]);
        SendFromLobby(KX_USER_PROFILE_ITEMINFO_NOTICE, (ushort)2, (byte)0, Item(9, "A011"), Item(8, "B001"));
        SendFromLobby(KX_USER_CLAN_IDCARD_ETCINFO_NOTICE, "1", clan, "", "");

        // In full condition, for one day. Enchantments and other fields are 0.
        static object[] Item(int serial, string code) =>
            [serial, code + "\0\0\0", 10000, (ushort)1, 0, 0, (byte)0];
    }

    [Theory]
    [InlineData(0, 5, 9, 0, "0.00%", "9.00")]
    [InlineData(1, 2, 1, 3, "33.00%", "0.33")]
    [InlineData(1, 7, 4500, 2, "12.00%", "2,250.00")]
    public void A_profile_opens_when_all_its_parts_have_arrived(int wins, int losses, int kills, int deaths,
        string winRate, string killRate)
    {
        SendOtherPartsOfProfile("Zion");
        Assert.False(Screens.IsOpen<Popup_UserProfileUI>());
        SendStats("Ann", wins, losses, kills, deaths);

        var popup = Screens.GetOpen<Popup_UserProfileUI>()!;
        Assert.Equal([$"{wins}", winRate, killRate, "13", "66.00%", "33.00%", "11", "0", $"{losses}", "12"],
            popup.userIntergration.Select(t => t.Value));
        Assert.Equal(["3", "2", "1", "66.00%", "3.00", "33.00%", "5", "4"],
            popup.userClanInformation.Select(t => t.Value));
        Assert.Equal(("KESTREL 7", "FIELD HELMET"), (popup.weaponSlotText[0].mainWeaponText.Value,
            Rows.Of<EquipItemObj>(popup.equipItemContent).Single().itemName.Value));
    }

    [Fact]
    public void Two_profiles_are_never_mixed_and_only_officers_can_invite()
    {
        SendOtherPartsOfProfile("Zion");
        LobbyFriendsUI.ProfileInfo_Req("Bob");
        SendStats("Bob", 1, 1, 1, 1);
        Assert.False(Screens.IsOpen<Popup_UserProfileUI>());

        User.clan_in_grade = GradeInClan.GRADE_STEP;
        SendOtherPartsOfProfile("");
        var popup = Screens.GetOpen<Popup_UserProfileUI>()!;
        AssertParts.Equal((false, true, true, false), (popup.clanToggleObj.Active, popup.clan_invite_button.Active,
            popup.friend_invite_button.Active, IsWaiting));

        popup.OnClick_Exit();
        User.clan_in_grade = GradeInClan.GRADE_REGULAR;
        SendStats("Neo", 1, 1, 1, 1);
        SendOtherPartsOfProfile("");
        Assert.Equal((false, false, true),
            (popup.clan_invite_button.Active, popup.friend_invite_button.Active, popup.ChangeCountryButton.Active));
    }

    [Fact]
    public void A_room_member_s_profile_has_the_wins_after_the_name_colours()
    {
        object[] rankAndRates = [(byte)7, (byte)70, 1.5f, (byte)40, (byte)30];
        // The character, then escapes, assists, assists per round, headshots, team kills and missions.
        object[] totals = [(ushort)1, 0u, 0, 0.25f, 8u, 2u, 9u];
        object[] clanAndEmblems = ["Zion", "", 0, 0, 0];
        object[] nameColours = [(byte)0, 1, 5u, 0];
        object[] winsAndLosses = [70, 30];
        object[] description = ["hello", (byte)0, "", "", (ushort)0];
        // One loadout with one weapon, and no costume.
        object[] equipment = [(ushort)1, (byte)0, (byte)1, "A011", (byte)0, (byte)0, (byte)0, (byte)0];
        SendFromLobby(KX_CHARACTERINFOC_ACK, rankAndRates, totals, clanAndEmblems, nameColours, winsAndLosses,
            description, equipment);
        var popup = Screens.GetOpen<Popup_UserProfileUI>()!;
        Assert.Equal(["70", "70.00%", "1.50", "9", "40.00%", "30.00%", "8", "2", "30", "0.25"],
            popup.userIntergration.Select(t => t.Value));
        Assert.Equal(("hello", "KESTREL 7"),
            (popup.userProfileMemo.Value, popup.weaponSlotText[0].mainWeaponText.Value));
    }

    [Fact]
    public void A_ranking_only_accepts_answers_for_its_tab()
    {
        var page = Open<RankingUI>();
        page.OnClick_Tab(2);
        SendFromLobby(KX_PLATFORM_MY_RANKING_LIST_ACK, (ushort)0, 1);
        SendFromLobby(KX_PLATFORM_RANKING_LIST_ACK, (ushort)1, 1, 1, 5, "Eve", 1234, 1f, "", 0);
        Assert.Equal([$"KX_PLATFORM_MY_RANKING_LIST_REQ {Payload.Hex(3)}"], Requests());
        Assert.True(IsWaiting);

        SendFromLobby(KX_PLATFORM_MY_RANKING_LIST_ACK, (ushort)0, 3);
        Assert.Equal([$"KX_PLATFORM_RANKING_LIST_REQ {Payload.Hex(3)}"], Requests());
        object[] ann = [3, 5, "Ann", 1.5f, 1234, 9f, "Zion", 7, 2];
        object[] bob = [4, 5, "Bob", 1f, 0, 9f, "", 0, 1];
        SendFromLobby(KX_PLATFORM_RANKING_LIST_ACK, (ushort)2, 3, ann, bob);
        var rows = page.Owner.GetAllBelow<RankingItemObj>();
        Assert.Equal([("Neo", 4, true), ("Ann", 3, false), ("Bob", 0, true)],
            rows.Select(r => (r.uiCodeName.Value, Array.FindIndex(r.bg, b => b.Active), r.uiRank.Owner.Active)));
        Assert.Equal(["1.50", "1,234", "7"], [rows[1].uiKDc.Value, rows[1].uiHeadShot.Value, rows[1].uiAssist.Value]);
        Assert.Equal(("-", false), (rows[2].uiClanName.Value, IsWaiting));
    }

    [Fact]
    public void A_late_channel_list_is_not_mistaken_for_the_invitation_list()
    {
        object[] Row(ushort id, string nick, params object[] room) => [id, nick, "", false, room, 0, 0, 0, (byte)0, 0];

        var room = Show<Lobby_EnterRoomUI>();
        Lobby_MainUI.Instance!.GameServer_UserListChannel_Req();
        room.OnClick_Invite_Req();
        SendFromLobby(KX_USERLISTINCHANNEL_ACK, (ushort)0, (ushort)2, Row(5, "Ann", (ushort)1),
            Row(6, "Bob", (ushort)0));
        Assert.Equal(["Ann", "Bob"], User.kx_channeluser.Values.Select(u => u.nickname));
        Assert.False(Screens.IsOpen<Popup_InviteUI>());

        SendFromLobby(KX_USERLISTINCHANNEL_ACK, (ushort)0, (ushort)1, Row(6, "Bob"));
        var popup = Screens.GetOpen<Popup_InviteUI>()!;
        popup.OnClick_Invite();
        const int notSent = 1963, selectPlayer = 1964;
        AssertMessage(notSent, selectPlayer);
        popup.inviteObjs.Single().OnClick_SelectUser();
        popup.inputField.Text = "come";
        Requests();
        popup.OnClick_Invite();
        popup.OnClick_Exit();
        Assert.Equal([$"KX_INVITATION_REQ {Payload.Hex((ushort)6, "come")}",
            $"KX_USERLISTINCHANNEL_REQ {Payload.Hex((byte)3, true)}"], Requests());
    }

    [Theory]
    [InlineData(0, 201, "Solo", "201 points")]
    [InlineData(12, 7, "Clan match", "7")]
    [InlineData(6, 5, "대회모드", "5")]
    [InlineData(28, 5, "??????", "5")]
    [InlineData(31, 0, "SURVIVAL", "0")]
    public void An_invitation_shows_the_mode_and_disappears_after_five_seconds(byte mode, byte goal,
        string modeText, string goalText)
    {
        Screens.GetUI<Lobby_WaitingRoomUI>(true)!.InviteRoom_ACK(4, "{0}", mode, goal, 27, true, "", "come");
        const int toyTower = 3004;
        var popup = Screens.GetOpen<Popup_InviteMessageUI>()!;
        Assert.Equal((modeText, goalText, TLanguageManager.GetText(toyTower)),
            (popup.gameTypeText.Value, popup.conditionText.Value, popup.mapTypeText.Value));
        Host.Run(4.9);
        Assert.True(popup.Owner.IsShown);
        Host.Run(0.2);
        Assert.False(popup.Owner.IsShown);
    }

    [Fact]
    public void Each_field_of_an_inquiry_is_checked_and_only_accepts_plain_characters()
    {
        var popup = Open<Popup_Inquire>();
        const int contactTitle = 2701, noMessage = 2713, noDate = 2710, noAmount = 2711, noOrderNumber = 2717;
        void AssertRefused(int field, string text, int reason)
        {
            popup.RefreshText[field].Text = text;
            popup.OnClick_Send();
            AssertMessage(contactTitle, reason);
        }

        AssertRefused(0, " ", noMessage);
        popup.Bt_Refund.IsOn = true;
        popup.RefreshText[1].Text = "a:b/c~{ไทย}";
        AssertRefused(2, "2026-01", noDate);
        AssertRefused(2, "20260101", noAmount);
        AssertRefused(3, "9", noOrderNumber);
        AssertRefused(4, "X1", 0);
        Assert.Equal([$"KX_PLATFORM_INQUIRY_REQ {Payload.Hex(2, "a:b/c", "Editor", 0, "20260101", "9", "X1")}"],
            Requests());
        Assert.DoesNotContain(Environment.MachineName, JavaPlugin.instance.GetModelName());
    }

    static object[] Channel(ushort users, int type = 0) => ["", users, (ushort)300, type];

    [Fact]
    public void A_refused_channel_leads_back_to_the_previous_one()
    {
        SendFromLobby(KX_CHANNELLIST_ACK, (byte)5, Channel(99), Channel(301), Channel(100),
            Channel(200, 8), Channel(0, 4));
        var picker = Screens.GetOpen<ChannelSelectUI>()!;
        Assert.Equal([4, 1, 2, 3, 5], Rows.Of<ChannelOBJ>(picker.content).Select(row => row.channel_num));
        const int quiet = 1929, busy = 1896, crowded = 1897;
        Assert.Equal(new[] { quiet, crowded, busy, crowded, quiet }.Select(id => TLanguageManager.GetText(id)),
            picker.cObj.Select(row => row.channel_state.Value));
        Assert.False(picker.cObj[1].button.Interactable);

        picker.cObj[4].OnClick_ChannelOBJ();
        picker.OnClick_Enter();
        AssertMessage(CantEnter, OnlyForClans);
        User.clan_in_grade = GradeInClan.GRADE_REGULAR;
        picker.OnClick_Enter();
        SendFromLobby(KX_LEAVECHANNEL_ACK);
        SendFromLobby(KX_ENTERCHANNEL_ACK, 1, 0, false);
        AssertMessage(ChannelTitle, ChannelRefused);
        Assert.Equal(["KX_LEAVECHANNEL_REQ", "KX_ENTERCHANNEL_REQ 05", "KX_ENTERCHANNEL_REQ 03"], Requests());

        SendFromLobby(KX_ENTERCHANNEL_ACK, 0, 4, true);
        Host.Run(0.5);
        Assert.Equal([eUItype.Lobby_MainUI], Screens.nowUI);
        Assert.False(Screens.GetUI<LobbyTopUI>(false)!.quickMatchButton.Interactable || IsWaiting);
    }

    [Fact]
    public void A_server_is_identified_by_its_number_and_has_to_be_selected()
    {
        object[] Server(byte type, ushort number) => [type, number, (ushort)10, (ushort)3900, ""];

        User.my_server = 4;
        SendFromLobby(KX_PLATFORM_SERVERLIST_ACK, 0u, (ushort)3, Server(0, 7), Server(0, 4), Server(2, 0));
        var picker = Screens.GetOpen<ServerSelectUI>()!;
        Assert.Equal([false, true, false], picker.sObj.Select(row => row.button.IsSelected));
        picker.OnClick_Enter();
        AssertMessage(CantEnter, ChooseServer);
        picker.sObj[2].OnClick_ServerOBJ();
        picker.OnClick_Enter();
        AssertMessage(CantEnter, OnlyForClans);

        picker.sObj[0].OnClick_ServerOBJ();
        picker.OnClick_Enter();
        SendFromLobby(KX_LEAVECHANNEL_ACK);
        Assert.Equal(["KX_LEAVECHANNEL_REQ", "KX_PLATFORM_SERVERIP_REQ 0700"], Requests());
    }
}
