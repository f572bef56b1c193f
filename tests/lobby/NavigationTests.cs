/*
 * Plays a lobby player through scripted clicks, keys and server messages, and checks which pages
 * are open and what the client requests. The constructor opens the main page and takes the top
 * bar, from which most tests click. Screens.nowUI holds the open pages from bottom to top, so its
 * last element is the topmost one. SendFromLobby stands in for the server's answers, Host.Step and
 * Host.Run let time pass, and Requests() returns what was sent since its last call. Because
 * Requests() empties that record, a test calls it once just to discard earlier traffic before it
 * compares.
 */
using System.Numerics;
using Page = Ironveil.Client.eUItype;

namespace Ironveil.Tests;

/// <summary>Moving between the lobby's pages and back.</summary>
public class NavigationTests : LobbyFixture
{
    /// <summary>
    /// The random walk draws from this list, and AssertFirstPage checks that none of its pages is
    /// still open. The page of rooms is left out here because the walk picks it with odds of its
    /// own, and both users add it separately.
    /// </summary>
    static readonly Page[] Pages =
    [
        Page.RankingUI, Page.LobbyShopUI, Page.Lobby_EventPageUI, Page.EmbleUI, Page.InventoryUI, Page.Lobby_OptionUI,
        Page.LobbyClanUI, Page.LobbyFriendsUI, Page.LobbyMailUI, Page.Lobby_BattlePass,
    ];

    readonly LobbyTopUI bar;

    static UIManager Screens => UIManager.instance;

    public NavigationTests()
    {
        Screens.Open<Lobby_MainUI>();
        bar = Screens.GetUI<LobbyTopUI>(false)!;
        // Drops what opening the lobby has requested, so that each test compares only the requests
        // that it causes itself.
        Requests();
    }

    /// <summary>
    /// Opens the page directly, without a menu button, so no answer from the server is needed even
    /// for pages whose button waits for one.
    /// </summary>
    void Open(Page page)
    {
        Screens.OpenUI(page, false, false);
        Host.Step();
        Host.Step();
    }

    /// <summary>
    /// Fails if the click leaves a busy popup behind. It therefore can't be used to leave a room,
    /// because that waits for the server; such a test calls OnClick_Back itself.
    /// </summary>
    void Back()
    {
        bar.OnClick_Back();
        Host.Run(0.3);
        Assert.False(IsWaiting);
    }

    /// <summary>
    /// The key is down for one frame and up for the next, so that a second call counts as a new
    /// press and not as a key that is still held.
    /// </summary>
    void Press(Key key)
    {
        var input = new ScriptedInput();
        input.Press(key);
        Host.Step();
        input.Release(key);
        Host.Step();
    }

    /// <summary>
    /// Checks both the list of pages and the state of each page, because a page could have left
    /// nowUI and still be open. The bar must also have changed back: no exit button, but the
    /// property box and the bottom menu.
    /// </summary>
    void AssertFirstPage()
    {
        Assert.Equal([Page.Lobby_MainUI], Screens.nowUI);
        Assert.DoesNotContain(Pages.Append(Page.Lobby_WaitingRoomUI), Screens.IsOpen);
        Assert.False(bar.exitBtn.Active);
        Assert.True(bar.propertyBox.Active && bar.bottomMenu.Active && Screens.GetUI<Lobby_MainUI>(false)!.page.Active);
    }

    [Fact]
    public void Back_leads_out_of_every_page_in_any_order()
    {
        // The fixed seed repeats the same 40 walks in every run, so a failure can be reproduced.
        var random = new Random(5);
        for (var run = 0; run < 40; run++)
        {
            // Each walk has one to six pages. One pick in five is the page of rooms, and the same
            // page can come up more than once.
            var visited = Enumerable.Range(0, random.Next(1, 7))
                .Select(_ => random.Next(5) == 0 ? Page.Lobby_WaitingRoomUI : Pages[random.Next(Pages.Length)])
                .ToArray();
            foreach (var page in visited)
                Open(page);

            // Some pages replace the one before, so fewer steps than visits can be enough, but
            // never more may be needed. After the inventory and then the emblems, for example, a
            // single step leads back to the main page. The limit also ends the loop if a page
            // can't be left.
            for (var step = 0; Screens.nowUI is not [Page.Lobby_MainUI]; step++)
            {
                Assert.True(step < visited.Length, "no way out of " + string.Join(", ", visited));
                Back();
            }

            AssertFirstPage();
        }
    }

    /// <summary>The scene alone is much brighter than both pages, and would flash.</summary>
    [Fact]
    public void The_scene_stays_dark_until_another_page_covers_it()
    {
        var main = Screens.GetUI<Lobby_MainUI>(false)!;
        Open(Page.RankingUI);
        // The main page is already hidden at this point while the new one may not cover the scene
        // yet, so the shade has to bridge the gap. It goes off once the other page has had 0.3
        // seconds, and is back as soon as the main page returns.
        Assert.Equal((false, true), (main.page.Active, main.shade.Active));
        Host.Run(0.3);
        Assert.False(main.shade.Active);
        Back();
        Assert.True(main.shade.Active);
    }

    [Fact]
    public void A_menu_page_replaces_the_last_one_but_the_shop_returns_to_it()
    {
        Open(Page.InventoryUI);
        Open(Page.EmbleUI);
        Assert.Equal([Page.Lobby_MainUI, Page.EmbleUI], Screens.nowUI);
        Assert.False(Screens.IsOpen(Page.InventoryUI));

        // The same inventory page is now followed by the shop, which is put on top of it and
        // doesn't replace it. That is why two steps back are needed from here.
        Open(Page.InventoryUI);
        Open(Page.LobbyShopUI);
        Assert.Equal([Page.Lobby_MainUI, Page.InventoryUI, Page.LobbyShopUI], Screens.nowUI);
        Back();
        Assert.Equal([Page.Lobby_MainUI, Page.InventoryUI], Screens.nowUI);
        // Drops the traffic of the pages so far, so that the next comparison sees only what
        // closing the inventory sends.
        Requests();
        Back();
        // The inventory saves the loadouts, of which this player has none.
        Assert.Equal(["KX_SAVEWAREDATAINDB_REQ 00000000", "KX_CHANGEWARETYPE_REQ 00", "KX_PLATFORM_MAIL_CHECK_REQ"],
            Requests());
        AssertFirstPage();
    }

    /// <summary>The menu is also there above a page that was opened from another one.</summary>
    [Theory]
    [InlineData(Page.InventoryUI)]
    [InlineData(Page.Lobby_EventPageUI)]
    public void The_menu_returns_to_a_page_that_is_open_below_the_shop(Page page)
    {
        CSVManager.instance.ReadAllCsv();
        Open(page);
        // Only the inventory has this menu. For the event page, GetOpen finds no inventory and
        // nothing happens.
        Screens.GetOpen<InventoryUI>()?.OpenMenu(0);
        bar.OnClick_Shop();
        SendFromLobby(KX_CAPSULESHOPTOTALITEMINFO_NOTICE, (byte)0, (byte)0);
        Assert.Equal([Page.Lobby_MainUI, page, Page.LobbyShopUI], Screens.nowUI);
        // The item is added while the shop covers the inventory. Its row can only be found at the
        // end if the inventory rebuilds its list when the player returns to it.
        User.kx_item[5] = new KX_ITEM { iasn = 5, itemcode = "A011", duration = 10000, timeleft = 7 };
        if (page == Page.InventoryUI)
            bar.OnClick_Inventory(0);
        else
            bar.OnClick_Event(false);

        Host.Run(1);
        Assert.Equal([Page.Lobby_MainUI, page], Screens.nowUI);
        Assert.False(Screens.IsOpen(Page.LobbyShopUI) || IsWaiting);
        // The exit button carries the title of the page on top, so it must change from the shop's
        // title to that of the page below.
        Assert.Equal(UIBase.GetLanguageText(LobbyPage.Of(page).Title), bar.exitButtonText.Value);
        if (page == Page.InventoryUI)
            Assert.Contains(Screens.GetUI<InventoryUI>(false)!.Rows, row => row.iasn == 5);
    }

    /// <summary>Invitations are shown on two pages. On all others, the last one waits.</summary>
    [Fact]
    public void An_invitation_that_arrives_on_another_page_is_shown_after_it()
    {
        Open(Page.LobbyClanUI);
        Invite(room: 5, "Ann");
        Invite(room: 6, "Bob");
        // Far longer than a banner lasts, which shows that its time doesn't run while the
        // invitation waits.
        Host.Run(20);
        Assert.False(bar.invitePopupUI.Active);
        Back();
        Assert.True(bar.invitePopupUI.Active);
        Assert.Equal("Bob", bar.inviteHostName.Value);
        // Back() has already let up to 0.3 seconds of the banner's time pass. It is thus still
        // visible after about 4.3 seconds, and gone after about 5.8.
        Host.Run(4);
        Assert.True(bar.invitePopupUI.Active);
        Host.Run(1.5);
        Assert.False(bar.invitePopupUI.Active);

        // It is shown only once.
        Open(Page.LobbyClanUI);
        Back();
        Assert.False(bar.invitePopupUI.Active);

        // On the page of rooms, a waiting invitation opens as a popup with its details instead of
        // the banner. That page itself opens only when the list of rooms arrives.
        Open(Page.RankingUI);
        Invite(room: 7, "Cat");
        bar.OnClick_GotoWaitingRoom();
        SendRoomList();
        Host.Step();
        // Without a popup, the left side is null and the comparison fails with a readable message
        // instead of an exception.
        Assert.Equal((ushort?)7, Screens.GetOpen<Popup_InviteMessageUI>()?.roomID);
    }

    [Theory]
    [InlineData("a minute has passed")]
    [InlineData("the room is gone")]
    [InlineData("the player has changed the channel")]
    public void An_invitation_is_not_shown_any_more_when(string reason)
    {
        const ushort invited = 5, other = 6;
        Open(Page.LobbyClanUI);
        Invite(invited, "Ann");
        SendFromLobby(KX_DELETEROOM_NOTICE, other);
        // The invitation of the test before was still shown after 20 seconds of waiting, so age
        // only counts from a minute on.
        if (reason == "a minute has passed")
            Host.Run(61);
        else if (reason == "the room is gone")
            SendFromLobby(KX_DELETEROOM_NOTICE, invited);
        else
            EnterChannel();

        Back();
        Assert.False(bar.invitePopupUI.Active);
    }

    /// <summary>
    /// An invitation is visible either as the banner or as the popup with its details. A change of
    /// channel has to end both, so the test goes through each of them.
    /// </summary>
    [Fact]
    public void A_visible_invitation_ends_with_the_channel()
    {
        Invite(room: 5, "Ann");
        Assert.True(bar.invitePopupUI.Active);
        EnterChannel();
        Assert.False(bar.invitePopupUI.Active);

        Invite(room: 6, "Bob");
        bar.OnClick_InviteMessageView();
        Assert.True(Screens.IsOpen<Popup_InviteMessageUI>());
        EnterChannel();
        Assert.False(Screens.IsOpen<Popup_InviteMessageUI>());
    }

    [Fact]
    public void The_details_of_an_invitation_can_be_read_before_the_next_one_appears()
    {
        Invite(room: 5, "Ann");
        // The banner has almost run out.
        Host.Run(4.5);
        bar.OnClick_InviteMessageView();
        Invite(room: 6, "Bob");
        // The details have ten seconds of their own: they are open after 9.5 and closed after
        // 10.5. If they took over the rest of the banner's time, they would close after half a
        // second. Bob's banner has to wait until then.
        Host.Run(9.5);
        Assert.Equal((ushort?)5, Screens.GetOpen<Popup_InviteMessageUI>()?.roomID);
        Assert.False(bar.invitePopupUI.Active);
        Host.Run(1);
        Assert.False(Screens.IsOpen<Popup_InviteMessageUI>());
        Assert.Equal((true, "Bob"), (bar.invitePopupUI.Active, bar.inviteHostName.Value));
    }

    [Fact]
    public void The_next_invitation_does_not_appear_while_the_player_follows_the_first_one()
    {
        bar.OnClick_GotoWaitingRoom();
        // This answer opens the page of rooms, where Ann's invitation then appears as a popup at
        // once, and Bob's has to wait behind it.
        SendRoomList();
        Invite(room: 5, "Ann");
        Invite(room: 6, "Bob");
        Host.Run(1);
        Screens.GetOpen<Popup_InviteMessageUI>()!.OnClick_GoRoom();
        Host.Run(1);
        // Ann's popup has closed with the click, but the server hasn't answered yet. Bob's
        // invitation would now cover the way into room 5.
        Assert.False(Screens.IsOpen<Popup_InviteMessageUI>());
        // The room is gone, so the player stays here.
        SendRoomList();
        Host.Run(1);
        Assert.Equal((ushort?)6, Screens.GetOpen<Popup_InviteMessageUI>()?.roomID);
    }

    /// <summary>The player has created a room or joined one just before the invitation arrived.</summary>
    [Fact]
    public void An_invitation_does_not_cover_the_player_s_own_room()
    {
        Invite(room: 5, "Ann");
        bar.OnClick_InviteMessageView();
        Screens.Open<Lobby_EnterRoomUI>();
        // No frame has passed since the room was opened, so the popup must be closed by the
        // opening itself and not by a later update.
        Assert.False(Screens.IsOpen<Popup_InviteMessageUI>());
    }

    void EnterChannel()
    {
        // The fields are passed as objects, so the declared type of each constant is kept. A
        // change from int to byte here would put a different type into the message.
        const int noError = 0;
        SendFromLobby(KX_ENTERCHANNEL_ACK, noError, (int)CHANNEL_TYPE.CT_GENERAL, true);
    }

    [Fact]
    public void A_late_list_of_channels_or_servers_does_not_close_the_room()
    {
        const uint unused = 0;
        const byte noChannels = 0;
        const ushort noServers = 0;
        Screens.Open<ServerSelectUI>();
        Screens.Open<ChannelSelectUI>();
        // The room is opened last and has to stay the last entry of nowUI, although both lists
        // belong to pages that were opened before it.
        Screens.Open<Lobby_EnterRoomUI>();
        SendFromLobby(KX_CHANNELLIST_ACK, noChannels);
        SendFromLobby(KX_PLATFORM_SERVERLIST_ACK, unused, noServers);
        Assert.Equal(Page.Lobby_EnterRoomUI, Screens.nowUI[^1]);
    }

    [Fact]
    public void A_late_list_of_channels_does_not_keep_another_page_from_opening()
    {
        const byte noChannels = 0;
        Open(Page.ChannelSelectUI);
        // The order matters: the list is requested first, then the battle pass is clicked, and the
        // list arrives while the battle pass still waits for its own data. If the list ended that
        // wait, the battle pass wouldn't open below.
        ChannelSelectUI.RequestList();
        bar.OnClick_BattlePass();
        SendFromLobby(KX_CHANNELLIST_ACK, noChannels);
        SendFromLobby(KX_PLATFORM_BATTLEPASS_INFO_ACK, (byte)0);
        Host.Run(0.3);
        Assert.Equal(Page.Lobby_BattlePass, Screens.nowUI[^1]);
        Assert.False(IsWaiting);
    }

    void Invite(ushort room, string host)
    {
        const byte unused = 0;
        const bool canJoinLate = true;
        SendFromLobby(KX_INVITATION_ACK, room, host, "", "Join us", "", (byte)EGameModeType.MODETYPE_TEAM, unused,
            (byte)MAP_INDEX.MAP_DESERTCAMP, unused, canJoinLate, false);
    }

    /// <summary>
    /// inSniperMode is static, so a value that was set for the room would outlast the page and
    /// still hold when the inventory is opened outside of any room.
    /// </summary>
    [Fact]
    public void The_inventory_only_refuses_rifles_while_the_player_is_in_a_sniper_room()
    {
        var loadout = new KX_WARE();
        loadout.create();
        User.kx_ware.Add(loadout);
        Room.room_id = 5;
        Room.room_type = (byte)EGameModeType.MODETYPE_SNIPER;
        Open(Page.Lobby_EnterRoomUI);
        var room = Screens.GetOpen<Lobby_EnterRoomUI>()!;
        // This only starts the change of pages. The message that follows comes before any frame
        // has run, so the room is already gone when the inventory would open.
        room.OnClick_InventoryGo();
        // The player leaves the room before the inventory opens.
        SendFromLobby(KX_LEAVEROOM_ACK);
        Host.Run(1);
        Open(Page.InventoryUI);
        Assert.False(InventoryUI.inSniperMode);
    }

    /// <summary>
    /// Both clicks come before a frame runs, so the first page is still pending at the second
    /// click. It must not open later, neither above nor below the clan page.
    /// </summary>
    [Fact]
    public void Of_two_quick_clicks_in_the_menu_the_second_one_counts()
    {
        bar.OnClick_Inventory(0);
        bar.OnClick_Clan();
        Host.Run(1);
        Assert.Equal([Page.Lobby_MainUI, Page.LobbyClanUI], Screens.nowUI);
    }

    [Fact]
    public void A_page_that_waits_for_an_answer_replaces_the_last_one_when_it_arrives()
    {
        Open(Page.Lobby_OptionUI);
        bar.OnClick_Shop();
        // The third byte of the request is the number of the shop's tab, here that of the
        // capsules.
        Assert.Equal([$"KX_ENTERFORCESETTING_REQ 0000{(byte)TapNumber.Capsule:X2}00"], Requests());
        // A second without an answer must leave the options open, so that the player isn't left
        // without a page.
        Host.Run(1);
        Assert.True(Screens.IsOpen(Page.Lobby_OptionUI));

        SendFromLobby(KX_CAPSULESHOPTOTALITEMINFO_NOTICE, (byte)0, (byte)0);
        // No frame runs in between: the shop opens, and the options close, while the answer is
        // being handled.
        Assert.Equal([Page.Lobby_MainUI, Page.LobbyShopUI], Screens.nowUI);
        Assert.False(Screens.IsOpen(Page.Lobby_OptionUI));
    }

    /// <summary>On the way back, a host is ready at once and other members are not.</summary>
    [Theory]
    [InlineData(true, StatusType.Ready)]
    [InlineData(false, StatusType.None)]
    public void The_room_is_told_which_page_the_player_is_on(bool isHost, StatusType statusInRoom)
    {
        Open(Page.Lobby_EnterRoomUI);
        Screens.GetUI<Lobby_EnterRoomUI>(false)!.host = isHost;
        Requests();
        bar.OnClick_Setting();
        Host.Step();
        Host.Step();
        Back();
        Assert.Equal([StatusRequest(StatusType.Other), StatusRequest(statusInRoom)], Requests());
        Assert.Equal([Page.Lobby_MainUI, Page.Lobby_EnterRoomUI], Screens.nowUI);

        // The shop leads back to the inventory.
        bar.OnClick_Inventory(0);
        Host.Run(0.3);
        bar.OnClick_Shop();
        SendFromLobby(KX_CAPSULESHOPTOTALITEMINFO_NOTICE, (byte)0, (byte)0);
        // The empty shop opens a message. It has to go first, so that the next step back closes
        // the shop.
        Screens.CloseIfOpen(Page.TextUI);
        Back();
        Back();
        // Other requests of these pages are filtered out. The four that remain follow the path:
        // inventory, shop, inventory again, and the room, where the status depends on who is the
        // host.
        Assert.Equal(
            [
                StatusRequest(StatusType.Inventory), StatusRequest(StatusType.Other),
                StatusRequest(StatusType.Inventory), StatusRequest(statusInRoom),
            ],
            Requests().Where(request => request.StartsWith("KX_GAMEREADY_REQ", StringComparison.Ordinal)));

        // The player only leaves the room when the answer arrives.
        bar.OnClick_Back();
        Host.Run(0.3);
        Assert.True(IsWaiting);
        Assert.Equal([Page.Lobby_MainUI, Page.Lobby_EnterRoomUI], Screens.nowUI);

        static string StatusRequest(StatusType status) => $"KX_GAMEREADY_REQ 0000{(byte)status:X2}00";
    }

    /// <summary>A click in between would leave the new channel again.</summary>
    [Theory]
    [InlineData(Page.ChannelSelectUI)]
    [InlineData(Page.ServerSelectUI)]
    public void Once_the_player_has_changed_the_channel_or_server_its_page_takes_no_more_clicks(Page picker)
    {
        const int accepted = 0;
        const ushort unused = 0, noPlayers = 0;
        Screens.OpenUI(picker, false, false);
        Wait();
        SendFromLobby(KX_ENTERCHANNEL_ACK, accepted, (int)CHANNEL_TYPE.CT_GENERAL, true);
        // The list of the new channel's players follows the change of channel. Only after both
        // messages can the lobby return to the main page.
        SendFromLobby(KX_USERLISTINCHANNEL_ACK, unused, noPlayers);
        // The check comes before each step, so it also covers the moment right after the answers.
        // In every frame, either the busy popup blocks the page or the page is closed.
        for (var frame = 0; frame < 30; frame++)
        {
            Assert.True(IsWaiting || !Screens.IsOpen(picker), $"frame {frame}");
            Host.Step();
        }

        AssertFirstPage();
    }

    [Fact]
    public void Late_data_does_not_open_a_page_over_a_newer_one()
    {
        (Page Page, Action Click, Action Answer)[] pages =
        [
            (Page.Lobby_EventPageUI, () => bar.OnClick_Event(false),
                () => SendFromLobby(KX_ATTENDANCE_INFO_ACK, 0, true, 0, 0u)),
            (Page.Lobby_BattlePass, bar.OnClick_BattlePass,
                () => SendFromLobby(KX_PLATFORM_BATTLEPASS_INFO_ACK, (ushort)0)),
            (Page.LobbyShopUI, bar.OnClick_Shop,
                () => SendFromLobby(KX_CAPSULESHOPTOTALITEMINFO_NOTICE, (byte)0, (byte)0)),
            (Page.Lobby_WaitingRoomUI, bar.OnClick_GotoWaitingRoom, SendRoomList),
        ];
        // Otherwise, the first attendance data would only update the menu's mark, and not open the page.
        Screens.GetUI<Lobby_MainUI>(false)!.attendanceStartCheck = false;
        // Each page goes through three cases: its answer comes after the player has given up and
        // gone elsewhere, then in time, and finally once more without a request. Only the answer
        // in time may open it.
        foreach (var (page, click, answer) in pages)
        {
            // The busy popup gives up after ten seconds.
            click();
            Host.Run(11);
            AssertMessage(Texts.Notice, Texts.NoAnswerYet);
            bar.OnClick_Setting();
            answer();
            Host.Run(0.3);
            Assert.Equal([Page.Lobby_MainUI, Page.Lobby_OptionUI], Screens.nowUI);

            Back();
            // A fresh click has to work in spite of the one that was given up before.
            click();
            answer();
            Host.Run(0.3);
            Assert.Equal([Page.Lobby_MainUI, page], Screens.nowUI);
            // This shop has no capsule machines, which opens a message.
            Screens.GetOpen<TextUI>()?.OnClose();

            // A second answer doesn't open the page again.
            Back();
            answer();
            AssertFirstPage();
        }
    }

    [Fact]
    public void After_leaving_a_room_late_rooms_do_not_open_over_a_newer_page()
    {
        Open(Page.Lobby_EnterRoomUI);
        Requests();
        SendFromLobby(KX_LEAVEROOM_ACK);
        // Leaving asks for the rooms without a busy popup. The player can therefore open another
        // page before the list arrives, and that page has to win.
        Assert.Equal("KX_ROOMLIST_REQ", Requests()[0]);
        Assert.False(IsWaiting);
        bar.OnClick_Rank();
        SendRoomList();
        Assert.Equal([Page.Lobby_MainUI, Page.RankingUI], Screens.nowUI);

        // After a match they do, because they lead back to the room.
        Room.room_id = 7;
        bar.OnClick_GotoWaitingRoom();
        bar.OnClick_Setting();
        Requests();
        SendRoomList();
        Host.Step();
        Assert.True(Screens.IsOpen(Page.Lobby_WaitingRoomUI));
        Assert.Equal(["KX_USERLISTINROOM_REQ"], Requests());
    }

    /// <summary>
    /// The editor is the page that hides the bar. If the room replaced it without showing the bar
    /// again, the player would have no exit button.
    /// </summary>
    [Fact]
    public void A_room_that_opens_over_the_layout_editor_has_the_top_bar()
    {
        Open(Page.Lobby_OptionUI);
        Open(Page.ButtonSettingUI);
        Assert.False(bar.Owner.IsShown);
        Open(Page.Lobby_EnterRoomUI);
        Assert.Equal([Page.Lobby_MainUI, Page.Lobby_EnterRoomUI], Screens.nowUI);
        Assert.True(bar.Owner.IsShown && bar.exitBtn.Active);
    }

    [Fact]
    public void New_mail_appears_in_the_open_mailbox()
    {
        const ushort none = 0;
        Open(Page.LobbyMailUI);
        SendFromLobby(KX_PLATFORM_MAIL_INFO_ACK, none);
        // Sets the number to compare with. The change from 0 to 1 then loads the list, and the
        // second 1 is no change.
        SendFromLobby(KX_PLATFORM_MAIL_CHECK_ACK, 0);
        Requests();
        SendFromLobby(KX_PLATFORM_MAIL_CHECK_ACK, 1);
        Assert.Equal(["KX_PLATFORM_MAIL_INFO_REQ 4100"], Requests());
        // Whatever the number means to a server, the same one doesn't load the list again.
        SendFromLobby(KX_PLATFORM_MAIL_CHECK_ACK, 1);
        Assert.Empty(Requests());
    }

    /// <summary>
    /// An empty list is enough to open the page of rooms. To a player who follows an invitation, it
    /// also says that the room no longer exists.
    /// </summary>
    void SendRoomList() => SendFromLobby(KX_ROOMLIST_ACK, (ushort)0);

    [Fact]
    public void The_back_key_closes_the_topmost_screen_and_finally_asks_whether_to_quit()
    {
        Open(Page.Lobby_OptionUI);
        Screens.Open<Popup_Account_withdrawal>();
        // One press closes one screen: the popup goes, and the page below it stays.
        Press(Key.Escape);
        Assert.False(Screens.IsOpen(Page.Popup_Account_withdrawal));
        Assert.True(Screens.IsOpen(Page.Lobby_OptionUI));
        // The editor of the touch buttons hides the bar that handles the back key of all other pages.
        Screens.GetUI<Lobby_OptionUI>(false)!.OnClick_ButtonSetting();
        Press(Key.Escape);
        Host.Run(0.3);
        Assert.False(Screens.IsOpen(Page.ButtonSettingUI));
        Assert.True(Screens.IsOpen(Page.Lobby_OptionUI));
        Press(Key.Escape);
        Host.Run(0.3);
        AssertFirstPage();

        Open(Page.Lobby_EventPageUI);
        var events = Screens.GetUI<Lobby_EventPageUI>(false)!;
        // This popup is a part of the event page and not a screen of its own, but it still has to
        // take the first press before the page does.
        events.OnClick_ItemListPopup(true);
        Press(Key.Escape);
        Assert.False(events.itemListPopup.Active);
        Assert.True(Screens.IsOpen(Page.Lobby_EventPageUI));
        Press(Key.Escape);
        Host.Run(0.3);
        AssertFirstPage();

        // The menu takes the first press. Only the second one finds nothing to close and asks
        // about quitting.
        bar.OnClick_Menu(false);
        Press(Key.Escape);
        Assert.False(bar.onMenu);
        Press(Key.Escape);
        AssertMessage(Texts.QuitTitle, Texts.QuitQuestion);
    }

    /// <summary>The time is shown as minutes and seconds.</summary>
    [Theory]
    [InlineData(59, "0059")]
    [InlineData(60, "0100")]
    [InlineData(600, "1000")]
    [InlineData(754, "1234")]
    public void The_time_spent_waiting_for_a_quick_match_is_shown(int seconds, string shown)
    {
        // Unlike OnClick_QuickJoin, this doesn't look at the loadouts or ask the server for
        // permission, but starts the search at once.
        bar.QuickJoin();
        Assert.Equal(["KX_SEARCHINSERVER_REQ"], Requests());
        Assert.True(Room.isquick_match);
        // The window covers the place of other messages from the server.
        SendFromLobby(KX_ENTIREMSG_NOTICE, "Waiting for friends");
        // The extra half second stops the clock in the middle of a second, so that small errors in
        // the sum of the frame times can't change the digits.
        Host.Run(seconds + 0.5);
        var clock = bar.quickStartUI!;
        Assert.Equal("Waiting for friends", clock.notice.Value);
        // Each digit is a picture whose name ends with it. The last digit comes first.
        Assert.Equal(shown, string.Concat(clock.timerImage.Take(4).Reverse().Select(i => i.Sprite!.Name[^1])));

        // Cancelling doesn't wait for the server: the request is sent, and the flag and the window
        // are already gone.
        Press(Key.Escape);
        Assert.Equal(["KX_LEAVEROOM_REQ"], Requests());
        Assert.False(Room.isquick_match || Screens.IsOpen(Page.Popup_QuickStartUI));
    }

    /// <summary>If the selected loadout doesn't exist, the first one counts.</summary>
    /// <param name="weapons">The primary weapon of each loadout; 0 for none.</param>
    [Theory]
    [InlineData(0, true, 11)]
    [InlineData(5, true, 11)]
    [InlineData(1, true, 11)]
    [InlineData(0, false, 0)]
    [InlineData(1, true, 0, 11)]
    [InlineData(1, false, 11, 0)]
    public void A_quick_match_needs_a_primary_weapon_in_the_selected_loadout(int selected, bool canPlay,
        params int[] weapons)
    {
        foreach (var weapon in weapons)
        {
            var loadout = new KX_WARE();
            loadout.iware[LoadoutRules.Primary] = weapon;
            User.kx_ware.Add(loadout);
        }

        // An index into the loadouts above. With one loadout, 5 falls back to the first one and
        // its weapon 11 allows the match. With the weapons 11 and 0, index 1 exists, so its empty
        // slot counts and the first loadout doesn't help.
        User.weaponType = selected;
        bar.OnClick_QuickJoin();
        // Without a weapon, the client refuses by itself and the server hears nothing.
        Assert.Equal(canPlay ? ["KX_PLATFORM_QUICKMATCH_CHECK_REQ"] : [], Requests());
        AssertMessage(Texts.CannotPlay, canPlay ? NoMessage : Texts.NoMainWeapon);
    }

    [Fact]
    public void After_the_last_page_about_survival_the_quick_match_continues()
    {
        var loadout = new KX_WARE();
        loadout.iware[LoadoutRules.Primary] = 11;
        User.kx_ware.Add(loadout);
        Tutorial.Instance.tutorial_Type = Tutorial_Type.SurvivalTutorial;
        bar.OnClick_QuickJoin();
        var pages = Screens.GetOpen<Tutorial_Manager>()!;
        // Each call turns one page, and the last one hides the window, which ends the loop. No
        // request may be sent before that.
        while (pages.Owner.IsShown)
        {
            Assert.Empty(Requests());
            pages.Survival_Tutorial();
        }

        // Other requests may come along, but the check for the quick match must be there exactly
        // once.
        Assert.Equal(["KX_PLATFORM_QUICKMATCH_CHECK_REQ"],
            Requests().Where(r => r == "KX_PLATFORM_QUICKMATCH_CHECK_REQ"));
    }

    [Fact]
    public void A_click_on_the_title_beside_the_name_opens_the_titles()
    {
        var user = UserInfo.instance.myStats.lobbyuserData;
        var page = Screens.GetUI<Lobby_MainUI>(false)!;
        // Gives the player a title and selects it in the same statement, so that both have the id
        // 1. UserInfoSetting then shows it on the page.
        user.kx_title.Add(new KX_TITLE { define_id = user.current_title_define_id = 1 });
        page.UserInfoSetting();
        Screens.StopWaiting();
        Host.Step();
        page.Title.Owner.GetBelow<Button>()!.Use();
        Host.Run(0.5);
        const int titleTab = 1;
        Assert.Equal(titleTab, Screens.GetOpen<EmbleUI>()!.TitleMenu.choose);
    }

    [Fact]
    public void The_emblem_makes_room_for_a_long_name_with_its_title()
    {
        // Only phones show the button for ads.
        App.Platform = PlatformKind.Phone;
        const int longestTitle = 10;
        var user = UserInfo.instance.myStats.lobbyuserData;
        var page = Screens.GetUI<Lobby_MainUI>(false)!;
        var experience = (UiRect)page.ExpUI.Transform;
        Host.Step();
        // Measured after a frame, so that the layout is done. The end of the test compares with
        // this place.
        var usualPlace = Left(page.Emblem.Rect);
        Assert.True(Right(experience) < usualPlace);

        user.nick = new string('W', 12);
        user.kx_title.Add(new KX_TITLE { define_id = user.current_title_define_id = longestTitle });
        // The name and the title are updated by separate methods, and the emblem's place depends
        // on both.
        page.NickNameChenage();
        page.UserInfoSetting();
        Host.Step();
        Assert.Equal(user.nick, page.PlayerName.Value);
        // From left to right, the order must be title, emblem and ad button, without overlaps. The
        // emblem may only move as far as the button allows.
        Assert.True(Right(page.Title.Rect) < Left(page.Emblem.Rect));
        var adButton = (UiRect)page.Owner.GetBelow<AdMobManager>()!.Transform.Child(0);
        Assert.True(Right(page.Emblem.Rect) < Left(adButton));

        // The long title stays selected. With a short name, the emblem must still return to
        // exactly the place where it started.
        user.nick = "Neo";
        page.NickNameChenage();
        Host.Step();
        Assert.Equal(usualPlace, Left(page.Emblem.Rect));
    }

    /// <summary>
    /// The edges are compared in screen coordinates, because the elements can have different
    /// parents and their local coordinates wouldn't match.
    /// </summary>
    static float Left(UiRect rect) => rect.ToScreen(new Vector2(rect.MinX, 0)).X;

    static float Right(UiRect rect) => rect.ToScreen(new Vector2(rect.MaxX, 0)).X;
}
