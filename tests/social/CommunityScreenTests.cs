/*
 * Runs the community screens against a simulated server: a test opens a screen, sends it packets
 * with SendFromLobby, then checks what the screen shows and which requests the client sent. The
 * constructor prepares the same lobby for each test, with the player in channel 3 and without a
 * clan, and single tests then change this shared User state. Requests() returns what was sent
 * since its last call, so it is also called just to discard earlier traffic before the part that
 * matters. Packet fields are positional, so the order and the C# type of each value in the helper
 * arrays are part of what is tested.
 */
namespace Ironveil.Tests;

/// <summary>
/// Friends, profiles, rankings, invitations, inquiries and the selection lists. The test acts as the server.
/// </summary>
public class CommunityScreenTests : LobbyFixture
{
    /// <summary>The numbers of texts about servers and channels.</summary>
    const int CantEnter = 2319, ChooseServer = 2320, OnlyForClans = 1600, ChannelTitle = 1968, ChannelRefused = 2113;

    static UIManager Screens => UIManager.instance;

    /// <summary>
    /// xUnit creates a new instance for each test case, so this setup runs again before each fact
    /// and each InlineData row.
    /// </summary>
    public CommunityScreenTests()
    {
        // The tables and the language come before the lobby opens, because the tests compare
        // English texts.
        CSVManager.instance.ReadAllCsv();
        TLanguageManager.ChangeLanguage(TLanguageManager.Language.English);
        // Later tests rely on this number: it is the channel to return to after a refusal, and the
        // one whose user list is requested again.
        User.my_channel = 3;
        User.clan_in_grade = GradeInClan.GRADE_NOCLAN;
        Screens.Open<Lobby_MainUI>();
        // Answers with an empty user list, the second number being the count of rows. The requests
        // made so far are then discarded.
        SendFromLobby(KX_USERLISTINCHANNEL_ACK, (ushort)0, (ushort)0);
        Requests();
    }

    /// <summary>
    /// Discards the requests that opening the screen causes, so that a test sees just those of its
    /// own actions.
    /// </summary>
    T Open<T>() where T : UIBase
    {
        var screen = Screens.Open<T>()!;
        Requests();
        return screen;
    }

    /// <summary>
    /// One entry of the friend list packet. The online state has to be a short and the place a
    /// friend is in consists of three bytes; another type would shift the fields after it. The
    /// emblem effect is -3 on purpose: the test expects it to be stored as 0.
    /// </summary>
    static object[] Friend(string nick, bool isOnline)
    {
        const byte server = 0, channel = 1, room = 0;
        const int rank = 5, emblem = 0, invalidEffect = -3, title = 0, titleEffect = 0, country = 2;
        const string unused = "";
        return [nick, (short)(isOnline ? 1 : 0), server, channel, room, rank, emblem, invalidEffect, title, titleEffect,
            unused, country, "Zion"];
    }

    /// <summary>
    /// The notices arrive while different tabs are shown, and the stored friends have to follow in
    /// both cases.
    /// </summary>
    [Fact]
    public void Friends_are_updated_on_every_tab()
    {
        var page = Open<LobbyFriendsUI>();
        const int friendCount = 2;
        SendFromLobby(KX_MESSENGER_EX_FRIENDLIST_NOTICE, friendCount, Friend("Ann", isOnline: false),
            Friend("Bob", isOnline: true));
        // Ann is sent first and gets the first row. The test keeps this row object and reads it
        // again after the login notice, so the screen has to update the existing row instead of
        // building a new one.
        var ann = Rows.Of<FriendsInfoOBJ>(page.KXUContent).First();
        Assert.True(ann.LogOff.Active);
        Assert.False(ann.whisperButton.Interactable);
        Assert.Equal(0, User.kx_friend["Ann"].emblem_effect);

        const byte unused = 0;
        const short online = 1;
        SendFromLobby(KX_MESSENGER_EX_LOGIN_NOTICE, unused, "Ann", unused);
        Assert.Equal((false, online), (ann.LogOff.Active, ann.fState));

        const int requestTab = 3;
        const ushort requestCount = 1;
        const int rank = 1;
        var emblemAndTitle = new int[4];
        // From here the tab with friend requests is shown, so the rename and the removal concern a
        // friend who isn't on the visible tab.
        page.tab3.IsOn = true;
        page.ToggleTab(requestTab);
        SendFromLobby(KX_MESSENGER_GET_REQUEST_USER_FRIEND_LIST_ACK, requestCount, "Eve", rank, emblemAndTitle, "");
        // The removal uses the new name. It works if the rename has also changed the key in
        // User.kx_friend from Bob to Rob; otherwise Bob would remain beside Ann.
        SendFromLobby(KX_MESSENGER_EX_CODENAMECHANGE_NOTICE, unused, "Bob", "Rob");
        SendFromLobby(KX_MESSENGER_EX_REMOVE_FRIEND_NOTICE, "Rob");
        Assert.Equal(["Ann"], User.kx_friend.Keys);
        // The two notices about Bob must leave the list of requests as it is, with Eve as its one
        // row.
        var eve = Assert.Single(page.friRequest.Owner.GetAllBelow<FriendsInfoOBJ>());

        Requests();
        const bool accepts = false;
        // Refusing sends the same message as accepting would, with the decision first and the name
        // second.
        eve.RequestFriends(accepts);
        Assert.Equal([$"KX_MESSENGER_EX_ACCEPT_FRIEND_ACK {Payload.Hex(accepts, "Eve")}"], Requests());
    }

    /// <summary>
    /// Sends the part of a profile with the general statistics. Just the four numbers that the
    /// tests vary are parameters. The rates aren't in the packet: the client has to calculate them,
    /// for example 2 good hits of 3 become 66.00% and 1 survived round of 3 becomes 33.00%.
    /// </summary>
    void SendStats(string nick, int wins, int losses, int kills, int deaths)
    {
        const int rank = 7, emblem = -1, title = 0, hits = 3, goodHits = 2, headshots = 11, assists = 12;
        const int roundsSurvived = 1, rounds = 3, missions = 13, country = 2, unused = 0;
        SendFromLobby(KX_USER_PROFILE_INFO_NOTICE, nick, rank, emblem, title, wins, losses, kills, deaths,
            unused, unused, hits, unused, unused, goodHits, headshots, unused,
            assists, roundsSurvived, rounds, missions, country);
    }

    /// <summary>The player carries a rifle and wears a helmet.</summary>
    void SendOtherPartsOfProfile(string clan)
    {
        // Clan matches have their own numbers, different from those in SendStats, so that a mix-up
        // of the two lists would show. 2 wins of 3 matches give 66.00%, and 1 good hit of 3 gives
        // 33.00%.
        const int wins = 2, losses = 1, kills = 7, deaths = 2, assists = 4, hits = 3, goodHits = 1, headshots = 5,
            matches = 3;
        SendFromLobby(KX_PLATFORM_CLAN_USER_RECORD_NOTICE, wins, losses, kills, deaths, assists, hits, goodHits,
            headshots, matches);

        // The rifle and the helmet are serial numbers. The loadout and the character refer to
        // items by serial, and the item list sent afterwards connects each serial to a code, from
        // which the displayed name follows.
        const int rifle = 9, helmet = 8, loadout = 1;
        const short loadoutCount = 1;
        const ushort woman = 2, itemCount = 2;
        const byte unused = 0;
        // The zeros fill the remaining slots: 17 numbers for the loadout here, and 20 longs for
        // the character below.
        SendFromLobby(KX_USER_PROFILE_WAREINFO_NOTICE, loadoutCount, loadout, rifle, new int[16]);
        SendFromLobby(KX_USER_PROFILE_CHARACTERINFO_NOTICE, woman, (long)helmet, new long[19]);
        SendFromLobby(KX_USER_PROFILE_ITEMINFO_NOTICE, itemCount, unused, Item(rifle, "A011"), Item(helmet, "B001"));
        // An empty clan name stands for a player without a clan, which decides whether the clan
        // toggle and the clan invitation are shown.
        SendFromLobby(KX_USER_CLAN_IDCARD_ETCINFO_NOTICE, "1", clan, "", "");

        // In full condition, for one day. Enchantments and other fields are 0.
        static object[] Item(int serial, string code) =>
            [serial, code + "\0\0\0", 10000, (ushort)1, 0, 0, (byte)0];
    }

    /// <summary>
    /// Percentages lose their fraction: 1 win of 3 is 33.33 and shown as 33.00%, 1 of 8 is 12.5 and
    /// shown as 12.00%. Kills per death keep two decimals, so 1 / 3 is 0.33. Without matches the
    /// win rate is 0.00%, and without deaths the kills themselves are shown, so 9 / 0 gives 9.00.
    /// </summary>
    [Theory]
    [InlineData(0, 5, 9, 0, "0.00%", "9.00")]
    [InlineData(1, 2, 1, 3, "33.00%", "0.33")]
    [InlineData(1, 7, 4500, 2, "12.00%", "2,250.00")]
    public void A_profile_opens_when_all_its_parts_have_arrived(int wins, int losses, int kills, int deaths,
        string winRate, string killRate)
    {
        // Everything but the statistics is sent first. The popup has to stay closed until the last
        // part is there, whichever part that is; the test below ends with the other parts instead.
        SendOtherPartsOfProfile("Zion");
        Assert.False(Screens.IsOpen<Popup_UserProfileUI>());
        SendStats("Ann", wins, losses, kills, deaths);

        // The constants are in the methods that send the parts: missions, good hits, survival, headshots, team kills
        // and assists. The second list is about clan matches, where kills per death are rounded down: 7 / 2 is 3.
        var popup = Screens.GetOpen<Popup_UserProfileUI>()!;
        Assert.Equal([$"{wins}", winRate, killRate, "13", "66.00%", "33.00%", "11", "0", $"{losses}", "12"],
            popup.userIntergration.Select(t => t.Value));
        Assert.Equal(["3", "2", "1", "66.00%", "3.00", "33.00%", "5", "4"],
            popup.userClanInformation.Select(t => t.Value));
        Assert.Equal(("KESTREL 7", "FIELD HELMET"), (popup.weaponSlotText[0].mainWeaponText.Value,
            Rows.Of<EquipItemObj>(popup.equipItemContent).Single().itemName.Value));
    }

    /// <summary>
    /// A profile arrives in several packets, so parts left over from an earlier player could
    /// complete the next profile.
    /// </summary>
    [Fact]
    public void Two_profiles_are_never_mixed_and_only_officers_can_invite()
    {
        // The parts of the first profile arrive before the player asks for the second one.
        SendOtherPartsOfProfile("Zion");
        // Asking for Bob has to drop the parts already collected. If they were kept, Bob's
        // statistics would complete the set and the popup would open with another player's clan
        // and equipment.
        LobbyFriendsUI.ProfileInfo_Req("Bob");
        SendStats("Bob", wins: 1, losses: 1, kills: 1, deaths: 1);
        Assert.False(Screens.IsOpen<Popup_UserProfileUI>());

        // The grade is set before the last part arrives, because the buttons are expected to be
        // right when the popup opens.
        User.clan_in_grade = GradeInClan.GRADE_STEP;
        SendOtherPartsOfProfile("");
        var popup = Screens.GetOpen<Popup_UserProfileUI>()!;
        // Bob has no clan, so the clan toggle is hidden and an officer may invite him. The last
        // value checks that the wait for the server has ended.
        AssertParts.Equal((false, true, true, false), (popup.clanToggleObj.Active, popup.clan_invite_button.Active,
            popup.friend_invite_button.Active, IsWaiting));

        // The popup is closed and then filled again without a new request. The variable still
        // refers to the same popup object, so buttons left visible by Bob's profile would be
        // noticed.
        popup.OnClick_Exit();
        User.clan_in_grade = GradeInClan.GRADE_REGULAR;
        // The player's own profile. The button for clan invitations is hidden because of the new grade.
        SendStats("Neo", wins: 1, losses: 1, kills: 1, deaths: 1);
        SendOtherPartsOfProfile("");
        Assert.Equal((false, false, true),
            (popup.clan_invite_button.Active, popup.friend_invite_button.Active, popup.ChangeCountryButton.Active));
    }

    [Fact]
    public void A_search_finds_a_player_whose_name_was_copied_with_a_space()
    {
        var page = Open<LobbyFriendsUI>();
        page.searchInputField.Text = " Ann ";
        page.SearchAndRequest();
        const int exists = 1;
        SendFromLobby(KX_USER_PROFILE_CHECK_ACK, exists);
        // The search takes two steps: the client first asks whether the name exists, and asks for
        // the profile after a positive answer. Both requests must contain the name without the
        // spaces around it.
        Assert.Equal([$"KX_USER_PROFILE_CHECK_REQ {Payload.Hex("Ann")}", $"KX_USER_PROFILE_REQ {Payload.Hex("Ann")}"],
            Requests());
    }

    [Fact]
    public void A_room_member_s_profile_has_the_wins_after_the_name_colours()
    {
        // Unlike the separate notices, this packet brings finished rates: 1.5 is shown as 1.50,
        // and the bytes 40 and 30 as 40.00% and 30.00%.
        object[] rankAndRates = [(byte)7, (byte)70, 1.5f, (byte)40, (byte)30];
        // The character, then escapes, assists, assists per round, headshots, team kills and missions.
        object[] totals = [(ushort)1, 0u, 0, 0.25f, 8u, 2u, 9u];
        object[] clanAndEmblems = ["Zion", "", 0, 0, 0];
        // These fields stand between the emblems and the wins. A reader that skipped too few or
        // too many of them would show wrong numbers instead of 70 wins and 30 losses.
        object[] nameColours = [(byte)0, 1, 5u, 0];
        object[] winsAndLosses = [70, 30];
        object[] description = ["hello", (byte)0, "", "", (ushort)0];
        // One loadout with one weapon, and no costume.
        object[] equipment = [(ushort)1, (byte)0, (byte)1, "A011", (byte)0, (byte)0, (byte)0, (byte)0];
        // This one packet is enough to open the popup; it doesn't wait for other parts.
        SendFromLobby(KX_CHARACTERINFOC_ACK, rankAndRates, totals, clanAndEmblems, nameColours, winsAndLosses,
            description, equipment);
        var popup = Screens.GetOpen<Popup_UserProfileUI>()!;
        // The last entry is assists per round here, 0.25, whereas the profile built from notices
        // shows the number of assists in that place.
        Assert.Equal(["70", "70.00%", "1.50", "9", "40.00%", "30.00%", "8", "2", "30", "0.25"],
            popup.userIntergration.Select(t => t.Value));
        Assert.Equal(("hello", "KESTREL 7"),
            (popup.userProfileMemo.Value, popup.weaponSlotText[0].mainWeaponText.Value));
    }

    [Fact]
    public void A_ranking_only_accepts_answers_for_its_tab()
    {
        var page = Open<RankingUI>();
        // The index of a tab and the number of its ranking are different things: tab 2 requests
        // ranking 3.
        const int killTab = 2, pointRanking = 1, killRanking = 3;
        const ushort none = 0, one = 1, two = 2;
        page.OnClick_Tab(killTab);
        // Place, rank and name; points and kills per death; clan and country.
        object[] eve = [1, 5, "Eve", 1234, 1f, "", 0];
        // Both answers belong to the points ranking, as if they had been requested before the tab
        // changed. They must neither trigger the next request nor end the wait, and Eve must not
        // appear in the rows below.
        SendFromLobby(KX_PLATFORM_MY_RANKING_LIST_ACK, none, pointRanking);
        SendFromLobby(KX_PLATFORM_RANKING_LIST_ACK, one, pointRanking, eve);
        Assert.Equal([$"KX_PLATFORM_MY_RANKING_LIST_REQ {Payload.Hex(killRanking)}"], Requests());
        Assert.True(IsWaiting);

        // The player's own place is requested first, and its answer triggers the request for the
        // list. A count of 0 means the player has no place; the row for Neo is shown all the same.
        SendFromLobby(KX_PLATFORM_MY_RANKING_LIST_ACK, none, killRanking);
        Assert.Equal([$"KX_PLATFORM_RANKING_LIST_REQ {Payload.Hex(killRanking)}"], Requests());
        // Place, rank and name; kills per death, headshots and an unused field; clan, assists and country.
        object[] ann = [3, 5, "Ann", 1.5f, 1234, 9f, "Zion", 7, 2];
        object[] bob = [4, 5, "Bob", 1f, 0, 9f, "", 0, 1];
        SendFromLobby(KX_PLATFORM_RANKING_LIST_ACK, two, killRanking, ann, bob);

        // The player's own row comes first. The first three places have their own background and no number.
        const int ownBackground = 4, thirdBackground = 3, usualBackground = 0;
        var rows = page.Owner.GetAllBelow<RankingItemObj>();
        // A background is identified by the index of the first active image. Ann is in place 3 and
        // gets index 3 without a number, while Bob in place 4 gets the usual one with a number.
        Assert.Equal([("Neo", ownBackground, true), ("Ann", thirdBackground, false), ("Bob", usualBackground, true)],
            rows.Select(r => (r.uiCodeName.Value, Array.FindIndex(r.bg, b => b.Active), r.uiRank.Owner.Active)));
        Assert.Equal(["1.50", "1,234", "7"], [rows[1].uiKDc.Value, rows[1].uiHeadShot.Value, rows[1].uiAssist.Value]);
        // An empty clan name is shown as a dash, and the accepted list ends the wait.
        Assert.Equal(("-", false), (rows[2].uiClanName.Value, IsWaiting));
    }

    [Fact]
    public void A_late_channel_list_is_not_mistaken_for_the_invitation_list()
    {
        // Only the channel list contains the rooms of the players.
        const ushort ann = 5, bob = 6, annsRoom = 1, noRoom = 0;
        const ushort unused = 0, two = 2;
        // Builds a row for either list. Without a value for room the field is missing from the
        // packet, which is how the rows of the invitation list are made.
        object[] Row(ushort id, string nick, params object[] room)
        {
            const string nameColour = "";
            const bool isWoman = false;
            var emblemAndTitle = new int[3];
            object[] letterColours = [(byte)0, 0];
            return [id, nick, nameColour, isWoman, room, emblemAndTitle, letterColours];
        }

        var room = Show<Lobby_EnterRoomUI>();
        // Both requests are answered with the same message, so the client has to tell the answers
        // apart. The first answer has rooms and must fill the channel list without opening the
        // popup; the second one opens it.
        Lobby_MainUI.Instance!.GameServer_UserListChannel_Req();
        room.OnClick_Invite_Req();
        SendFromLobby(KX_USERLISTINCHANNEL_ACK, unused, two, Row(ann, "Ann", annsRoom), Row(bob, "Bob", noRoom));
        Assert.Equal(["Ann", "Bob"], User.kx_channeluser.Values.Select(u => u.nickname));
        Assert.False(Screens.IsOpen<Popup_InviteUI>());

        // Friends come first.
        User.kx_friend["Bob"] = new KX_Friend();
        SendFromLobby(KX_USERLISTINCHANNEL_ACK, unused, two, Row(ann, "Ann"), Row(bob, "Bob"));
        var popup = Screens.GetOpen<Popup_InviteUI>()!;
        // Bob was sent second, but comes first as a friend. The selection further down therefore
        // picks Bob, whose id is 6.
        Assert.Equal(["Bob", "Ann"], popup.inviteObjs.Select(row => row.nickText.Value));
        // Nobody is selected yet, so a message has to appear instead of a request.
        popup.OnClick_Invite();
        const int notSent = 1963, selectPlayer = 1964;
        AssertMessage(notSent, selectPlayer);
        popup.inviteObjs.First().OnClick_SelectUser();
        popup.inputField.Text = "come";
        Requests();
        popup.OnClick_Invite();
        popup.OnClick_Exit();
        // Closing the popup requests the full channel list again.
        const byte channel = 3;
        Assert.Equal([$"KX_INVITATION_REQ {Payload.Hex(bob, "come")}",
            $"KX_USERLISTINCHANNEL_REQ {Payload.Hex(channel, true)}"], Requests());
    }

    /// <summary>
    /// Some modes have a win condition in points. The names of some are Korean in every language, and a mode without a
    /// name is shown as question marks.
    /// </summary>
    [Theory]
    [InlineData(0, 201, "Solo", "201 points")]
    [InlineData(12, 7, "Clan match", "7")]
    [InlineData(6, 5, "대회모드", "5")]
    [InlineData(28, 5, "??????", "5")]
    [InlineData(31, 0, "SURVIVAL", "0")]
    public void An_invitation_shows_the_mode_and_disappears_after_ten_seconds(byte mode, byte goal,
        string modeText, string goalText)
    {
        const ushort room = 4;
        const byte map = 27;
        const int toyTower = 3004;
        // The name of the sender is "{0}", so the test would notice if a name were used as a
        // format string. A goal of 201 has to be read as an unsigned byte; as a signed one it
        // would be -55.
        Screens.GetUI<Lobby_WaitingRoomUI>(true)!.InviteRoom_ACK(room, "{0}", mode, goal, map, intrude: true, "",
            "come");
        var popup = Screens.GetOpen<Popup_InviteMessageUI>()!;
        Assert.Equal((modeText, goalText, TLanguageManager.GetText(toyTower)),
            (popup.gameTypeText.Value, popup.conditionText.Value, popup.mapTypeText.Value));
        // Together the two steps are 10.1 seconds, so the popup is checked shortly before and
        // shortly after its limit of ten seconds.
        Host.Run(9.9);
        Assert.True(popup.Owner.IsShown);
        Host.Run(0.2);
        Assert.False(popup.Owner.IsShown);
    }

    [Fact]
    public void A_click_at_the_moment_when_an_invitation_appears_does_not_answer_it()
    {
        const ushort room = 4;
        const byte map = 27;
        Screens.GetUI<Lobby_WaitingRoomUI>(true)!.InviteRoom_ACK(room, "Bob", (byte)EGameModeType.MODETYPE_TEAM, 5, map,
            intrude: true, "", "come");
        var popup = Screens.GetOpen<Popup_InviteMessageUI>()!;
        Requests();
        // Accepting, closing and the back key all have to be ignored right after the popup
        // appears, so that a click meant for something else doesn't answer the invitation.
        popup.OnClick_GoRoom();
        popup.OnClick_Exit();
        popup.OnBackKey();
        Assert.True(popup.Owner.IsShown);
        Assert.Empty(Requests());
        Host.Run(0.5);
        // After half a second the same click counts. Joining starts with a request for the list of
        // rooms.
        popup.OnClick_GoRoom();
        Assert.Equal(["KX_ROOMLIST_REQ"], Requests().Select(request => request.Trim()));
    }

    [Fact]
    public void Each_field_of_an_inquiry_is_checked_and_only_accepts_plain_characters()
    {
        var popup = Open<Popup_Inquire>();
        const int contactTitle = 2701, noMessage = 2713, noDate = 2710, noAmount = 2711, noOrderNumber = 2717;
        const int message = 0, refundMessage = 1, date = 2, amount = 3, orderNumber = 4;
        // Fills one field and tries to send. Earlier fields keep their text, and the checks stop
        // at the first problem, so a reason about the next field proves that the field just filled
        // was accepted.
        void AssertRefused(int field, string text, int reason)
        {
            popup.RefreshText[field].Text = text;
            popup.OnClick_Send();
            AssertMessage(contactTitle, reason);
        }

        // A message of nothing but spaces counts as empty.
        AssertRefused(message, "   ", noMessage);
        popup.Bt_Refund.IsOn = true;
        // The form has to drop the tilde, the braces and the Thai letters. What is sent in the end
        // is "a:b/c".
        popup.RefreshText[refundMessage].Text = "a:b/c~{ไทย}";
        // The date with a hyphen and without a day is refused. The eight digits on the next line
        // pass, so the complaint moves on to the missing amount.
        AssertRefused(date, "2026-01", noDate);
        AssertRefused(date, "20260101", noAmount);
        AssertRefused(amount, "9", noOrderNumber);

        // Now the form is complete.
        popup.RefreshText[orderNumber].Text = "X1";
        popup.OnClick_Send();
        AssertNoMessage();
        const int refund = 2, unused = 0;
        var fields = Payload.Hex(refund, "a:b/c", "Editor", unused, "20260101", "9", "X1");
        Assert.Equal([$"KX_PLATFORM_INQUIRY_REQ {fields}"], Requests());
        // The name of the model must not reveal the name of the computer.
        Assert.DoesNotContain(Environment.MachineName, JavaPlugin.instance.GetModelName());
    }

    /// <summary>
    /// One entry of the channel list. It contains no number: the client numbers the channels from 1
    /// in the order in which they arrive.
    /// </summary>
    static object[] Channel(ushort players, CHANNEL_TYPE type = CHANNEL_TYPE.CT_GENERAL)
    {
        const string name = "";
        const ushort maxPlayers = 300;
        return [name, players, maxPlayers, (int)type];
    }

    [Fact]
    public void A_refused_channel_leads_back_to_the_previous_one()
    {
        const byte channelCount = 5, clanChannel = 5, previousChannel = 3;
        SendFromLobby(KX_CHANNELLIST_ACK, channelCount, Channel(players: 99), Channel(players: 301),
            Channel(players: 100), Channel(players: 200, CHANNEL_TYPE.CT_RANK_CHANNEL),
            Channel(players: 0, CHANNEL_TYPE.CT_CLAN_CHANNEL));

        // The channel for beginners comes first.
        var picker = Screens.GetOpen<ChannelSelectUI>()!;
        // Channel 4 is the one of type CT_RANK_CHANNEL, and the others keep their order.
        Assert.Equal([4, 1, 2, 3, 5], Rows.Of<ChannelOBJ>(picker.content).Select(row => row.channel_num));
        // The list cObj is in the order of the numbers. From 100 players a channel is busy, from 200 crowded.
        const int quiet = 1929, busy = 1896, crowded = 1897;
        // The players are 99, 301, 100, 200 and 0, so the cases include both sides of the limit at
        // 100 and the limit at 200 itself.
        Assert.Equal(new[] { quiet, crowded, busy, crowded, quiet }.Select(id => TLanguageManager.GetText(id)),
            picker.cObj.Select(row => row.channel_state.Value));
        // Index 1 is channel 2, with 301 players where 300 are allowed. It can be seen in the list
        // but not clicked.
        var fullChannel = picker.cObj[1];
        Assert.False(fullChannel.button.Interactable);

        picker.cObj[clanChannel - 1].OnClick_ChannelOBJ();
        // The client refuses by itself, as the player has no clan. No request is sent, which the
        // list of requests below confirms.
        picker.OnClick_Enter();
        AssertMessage(CantEnter, OnlyForClans);
        User.clan_in_grade = GradeInClan.GRADE_REGULAR;
        picker.OnClick_Enter();
        // A channel is changed in two steps: the player leaves the old one, and the new one is
        // entered after the server has confirmed that.
        SendFromLobby(KX_LEAVECHANNEL_ACK);
        const int done = 0, full = 1;
        // At this moment the player has left channel 3 and was refused by channel 5. The client
        // has to go back to channel 3 by itself, or the player would be in no channel.
        SendFromLobby(KX_ENTERCHANNEL_ACK, full, (int)CHANNEL_TYPE.CT_GENERAL, false);
        AssertMessage(ChannelTitle, ChannelRefused);
        Assert.Equal(
            [
                "KX_LEAVECHANNEL_REQ",
                $"KX_ENTERCHANNEL_REQ {Payload.Hex(clanChannel)}",
                $"KX_ENTERCHANNEL_REQ {Payload.Hex(previousChannel)}",
            ],
            Requests());

        SendFromLobby(KX_ENTERCHANNEL_ACK, done, (int)CHANNEL_TYPE.CT_CLAN_CHANNEL, true);
        Host.Run(0.5);
        // The main screen has to be the one screen left, so the channel list has closed. Quick
        // match is disabled because the answer above names a clan channel.
        Assert.Equal([eUItype.Lobby_MainUI], Screens.nowUI);
        Assert.False(Screens.GetUI<LobbyTopUI>(false)!.quickMatchButton.Interactable || IsWaiting);
    }

    [Fact]
    public void A_server_is_identified_by_its_number_and_has_to_be_selected()
    {
        object[] Server(eGameServerType type, ushort number)
        {
            const ushort players = 10, maxPlayers = 3900;
            const string unused = "";
            return [(byte)type, number, players, maxPlayers, unused];
        }

        const uint account = 0;
        // The clan server has the number 0, so 0 is an ordinary server number here. The current
        // server is in the second row, so a mix-up of number and position would be noticed.
        const ushort serverCount = 3, currentServer = 4, otherServer = 7, clanServer = 0;
        User.my_server = currentServer;
        SendFromLobby(KX_PLATFORM_SERVERLIST_ACK, account, serverCount, Server(eGameServerType.Normal, otherServer),
            Server(eGameServerType.Normal, currentServer), Server(eGameServerType.Clan, clanServer));
        var picker = Screens.GetOpen<ServerSelectUI>()!;
        Assert.Equal([false, true, false], picker.sObj.Select(row => row.button.IsSelected));
        // The current server is highlighted, but this doesn't count as a choice: the player has to
        // click a row first.
        picker.OnClick_Enter();
        AssertMessage(CantEnter, ChooseServer);
        var rowOfClanServer = picker.sObj[2];
        rowOfClanServer.OnClick_ServerOBJ();
        picker.OnClick_Enter();
        AssertMessage(CantEnter, OnlyForClans);

        var rowOfOtherServer = picker.sObj[0];
        rowOfOtherServer.OnClick_ServerOBJ();
        picker.OnClick_Enter();
        SendFromLobby(KX_LEAVECHANNEL_ACK);
        // The request contains the number 7, not the row's index 0. As with channels, the current
        // channel is left first. The two refused attempts have sent nothing.
        Assert.Equal(["KX_LEAVECHANNEL_REQ", $"KX_PLATFORM_SERVERIP_REQ {Payload.Hex(otherServer)}"], Requests());
    }
}
