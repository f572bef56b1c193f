/*
 * Plays the server for the room screen: a test enters a room with made-up members, sends messages
 * or calls click handlers, and then compares the requests, the popups and what the screen shows.
 * Enter goes through SendRoom, runs one step and throws away the requests made on the way, because
 * reading Requests also empties it; later checks therefore see only what the test itself caused.
 * The constructor first sets the player's id, language and weapon in the static User and Room,
 * which the screen works with. Even slots are red and odd ones blue, and with spectators the slots
 * from 12 on belong to neither team.
 */
using static Ironveil.Client.EGameModeType;

namespace Ironveil.Tests;

/// <summary>The room screen before a match, as the server's messages change it and as the player uses it.</summary>
public class RoomScreenTests : LobbyFixture
{
    /// <summary>The ids of the player and of the others.</summary>
    const ushort Neo = 5, Guest6 = 6, Guest7 = 7, Guest8 = 8;

    /// <summary>The numbers of the titles of messages.</summary>
    const int StartTitle = 1955, Unavailable = 1953;

    /// <summary>The reasons why a match can't start.</summary>
    const int BlueNeedsPlayer = 1948, RedNeedsPlayer = 1949, NotAllReady = 1956, TooFewPlayers = 1957;

    /// <summary>What only some members see, as indexes: the buttons to start and to get ready, and others.</summary>
    const int Start = 0, Ready = 1, Kick = 2, NotReady = 3, ForAll = 4;

    /// <summary>The buttons for the room's settings, as indexes.</summary>
    const int AutoFireOn = 0, AutoFireOff = 1, MapChoice = 4;

    /// <summary>The status of the room's match, as sent by the server.</summary>
    const byte MatchIsLoading = 1, MatchIsRunning = 2;

    /// <summary>
    /// The result with which the server accepts a request. The tests use 1 for a refusal.
    /// </summary>
    const byte Done = 0;

    /// <summary>
    /// The same screen object serves for a whole test, even when the player leaves and enters
    /// another room.
    /// </summary>
    readonly Lobby_EnterRoomUI room;

    /// <summary>
    /// Runs before each test, as xUnit creates a new instance for each. The id has to be set before
    /// a room is entered, since it tells the screen which member is the player.
    /// </summary>
    public RoomScreenTests()
    {
        User.id = Neo;
        // Several tests compare whole texts, such as "Join" or "7 wins".
        TLanguageManager.ChangeLanguage(TLanguageManager.Language.English);
        // The main page is the bottom of the stack of pages that the tests about kicked players
        // compare.
        UIManager.instance.Open<Lobby_MainUI>();
        room = UIManager.instance.GetUI<Lobby_EnterRoomUI>(true)!;
        // The test with the room list relies on this number: its listed room has the same one.
        Room.room_id = 4;
        // Slots 0 to 7 are open, and those from 8 on are closed.
        Room.max_user_count = 8;
        const int rifle = 11;
        // The loadout names its weapon by the key under which the item is stored, here 11. Without
        // a main weapon the player couldn't get ready, and tests about other rules would fail for
        // that reason.
        var loadout = new KX_WARE();
        loadout.iware[LoadoutRules.Primary] = rifle;
        User.kx_ware.Add(loadout);
        User.kx_item[rifle] = new KX_ITEM { iasn = rifle, itemcode = "A011" };
    }

    /// <summary>A member in the message about a room.</summary>
    static object[] Member(byte slot, ushort id, bool isHost = false, bool isReady = false)
    {
        // The values are boxed with the types declared here, so a changed type would hand a
        // different value to the message even if the number stayed the same.
        const string nameColour = "", clan = "Night Shift", clanColour = "", clanMark = "";
        const byte clanMarkPlace = 0, rank = 3, leaveRate = 0;
        const bool hasRedCap = false, isLoading = false, unused = false;
        const ushort character = 1;
        const uint teamKills = 0, matches = 0;
        const int kicks = 0, emblem = 1, title = 2, emblemEffect = 0, country = 1;
        object[] letterColours = [(byte)0, 0];
        // Only these two states are possible on entering. Tests that need another one send it
        // afterwards.
        var status = (byte)(isReady ? StatusType.Ready : StatusType.None);
        // The order is that of the fields in the message. The name follows from the id: 5 is "Neo"
        // and 6 is "Guest6".
        return
        [
            slot, id, id == Neo ? "Neo" : "Guest" + id, nameColour, clan, clanColour, clanMarkPlace, clanMark, rank,
            hasRedCap, character, teamKills, matches, leaveRate, isHost, status, isLoading, kicks, emblem, title,
            emblemEffect, country, letterColours, unused,
        ];
    }

    /// <summary>Enters a room and clears the requests that this has sent.</summary>
    void Enter(EGameModeType mode, params object[][] members) =>
        Enter(mode, MAP_INDEX.MAP_REPAIRCENTER, false, members);

    /// <summary>
    /// The win condition of 100 and late joining are fixed here. A test that cares about them calls
    /// SendRoom.
    /// </summary>
    void Enter(EGameModeType mode, MAP_INDEX map, bool hasSpectators, params object[][] members)
    {
        SendRoom(mode, winCondition: 100, map, hasSpectators, canJoinLate: true, members);
        // The step comes before the clearing, so that requests made during the step are thrown
        // away too.
        Host.Step();
        Requests();
    }

    /// <summary>
    /// Only sends the room, without a step and without clearing the requests, for tests that check
    /// what the client asks for on entering. In practice, winCondition is the number of dummies.
    /// </summary>
    void SendRoom(EGameModeType mode, byte winCondition, MAP_INDEX map, bool hasSpectators, bool canJoinLate,
        params object[][] members)
    {
        const bool autoFire = true, unused = false, swapsTeams = false;
        // The number of members is taken from the array, so it can't disagree with the list that
        // follows it.
        SendFromLobby(KX_USERLISTINROOM_ACK, (byte)members.Length, members, (byte)mode, winCondition, autoFire, unused,
            canJoinLate, (byte)map, swapsTeams, hasSpectators);
    }

    /// <summary>The players on the screen, each as slot:id.</summary>
    string Seats()
    {
        // Lets the screen carry out the latest messages before it is read.
        Host.Step();
        // Goes by the slot under which a row really hangs, not by the slot in the member's data,
        // so a row that wasn't moved is noticed.
        return string.Join(' ', room.slotList.SelectMany((slot, i) => slot.GetAllBelow<PlayerSlotData>()
            .Select(r => $"{i}:{r.userdata.id}")));
    }

    /// <summary>
    /// Passes over hidden rows. Single fails if the member has no visible row or more than one.
    /// </summary>
    PlayerSlotData Row(ushort id) => room.slotObjs.Single(r => r.Owner.IsShown && r.userdata.id == id);

    /// <summary>
    /// Which marks beside a name are visible: ready, in the match, in the inventory, on another page, host.
    /// </summary>
    static string Marks(PlayerSlotData row) => string.Concat(
        new[] { row.readyObj, row.inGameObj, row.inventoryObj, row.waitingObj,
            row.captainObj }.Select(o => o.Active ? '1' : '0'));

    /// <summary>
    /// The setting in the given place for the room's mode: the win condition, or whether the teams swap sides.
    /// </summary>
    DropDown Setting(int place) => room.gameModeOption[(int)room.modeNum]!.onDropDown[place]!;

    /// <summary>
    /// Takes one of the indexes from Start to ForAll, not those of the buttons for the settings.
    /// </summary>
    bool Shows(int control) => room.captainOnOffObj[control].IsShown;

    [Fact]
    public void The_back_key_closes_the_popups_after_a_match_one_by_one()
    {
        Enter(MODETYPE_TEAM, Member(0, Neo, isHost: true));
        // The player was promoted to rank 1 and has won 2 keys.
        room.ResultSetting_Rank(0, 1);
        room.ResultSetting_SupplyKey(2);
        var input = new ScriptedInput();
        // The promotion comes first and the keys after it. In the last round there is no popup
        // left, and the back key is pressed once more without one.
        foreach (var next in new[] { nameof(Popup_RankUPUI), nameof(Popup_SupplyKeyAcquisition), null })
        {
            // The next popup only has to be there after a step, not as soon as the one before it
            // closes.
            Host.Step();
            Assert.Equal(next, UIManager.instance.TopPopup()?.GetType().Name);
            input.Press(Key.Escape);
            Host.Step();
            // Without the release, the press in the next round wouldn't be a new one.
            input.Release(Key.Escape);
        }
    }

    [Fact]
    public void Members_join_move_and_leave()
    {
        Enter(MODETYPE_TEAMSLAYER, Member(0, Neo, isHost: true), Member(3, Guest6));
        Assert.Equal("0:5 3:6", Seats());
        SendFromLobby(KX_ENTERROOM_NOTICE, new NewMember(Guest7, "Guest7", Slot: 2).Fields);
        const byte newSlot = 5;
        // The answer names the member who moves, so it can also be about another player: here
        // Guest6 goes from slot 3 to 5.
        SendFromLobby(KX_USERLOCATION_ACK, Done, Guest6, newSlot);
        Assert.Equal("0:5 2:7 5:6", Seats());
        // Blue, with the odd slots, is counted first.
        Assert.Equal(("1", "2"), (room.memberCounts[0].Value, room.memberCounts[1].Value));
        // The buttons of the taken slots 0, 2 and 5 are hidden, and those of the five free ones
        // are visible.
        Assert.Equal([false, true, false, true, true, false, true, true],
            room.slotOptions[..8].Select(s => s.button.Owner.IsShown));
        Assert.True(room.slotOptions[8].OffImage.IsShown);

        // Slot 9 is beyond the room's eight and slot 2 belongs to Guest7, so the client doesn't
        // even ask for them.
        const int closed = 9, taken = 2, free = 3;
        room.ChangeSlot(closed);
        room.ChangeSlot(taken);
        Assert.Empty(Requests());
        room.ChangeSlot(free);
        Assert.Equal(["KX_USERLOCATION_REQ 03"], Requests());

        Row(Guest6).OnClick_PlayerObject();
        Assert.Equal((6, true), (room.selectuser_id, Row(Guest6).profileButton.Active));
        // The selected member leaves, so the selection has to go back to 0. Otherwise it would
        // refer to somebody who is no longer there.
        SendFromLobby(KX_LEAVEROOM_NOTICE, Guest6);
        Assert.Equal(("0:5 2:7", 0), (Seats(), room.selectuser_id));
        const int country = 4;
        SendFromLobby(KX_PLATFORM_UPDATE_COUNTRY_CODE_NOTICE, Guest7, country);
        // A later change of status has to leave the new flag in place.
        SendFromLobby(KX_GAMEREADY_NOTICE, Guest7, (byte)StatusType.Ready);
        Assert.EndsWith("Flag_4", Row(Guest7).countryImage.Sprite!.Name);
    }

    /// <summary>
    /// The marks are in the order of Marks. Loading, for example, gives a guest "01000", the mark
    /// for being in the match, and the host "01001", with the host's mark as well. The host has no
    /// mark for being ready.
    /// </summary>
    [Theory]
    [InlineData(StatusType.None, "00000", "00001")]
    [InlineData(StatusType.Ready, "10000", "00001")]
    [InlineData(StatusType.Loading, "01000", "01001")]
    [InlineData(StatusType.LoadingEnd, "01000", "01001")]
    [InlineData(StatusType.Inventory, "00100", "00101")]
    [InlineData(StatusType.Other, "00010", "00011")]
    [InlineData((StatusType)9, "10000", "00001")]
    public void A_member_s_status_is_shown_and_an_unknown_one_changes_nothing(StatusType status, string guest,
        string host)
    {
        // Both enter as ready, so that the unknown status 9 can be told from None: it leaves the
        // guest at "10000", while None gives "00000".
        Enter(MODETYPE_TEAMSLAYER, Member(0, Neo, isHost: true, isReady: true),
            Member(1, Guest6, isReady: true));
        SendFromLobby(KX_GAMEREADY_NOTICE, Guest6, (byte)status);
        SendFromLobby(KX_GAMEREADY_NOTICE, Neo, (byte)status);
        Assert.Equal((guest, host), (Marks(Row(Guest6)), Marks(Row(Neo))));
    }

    [Fact]
    public void A_long_name_hides_the_title()
    {
        Enter(MODETYPE_TEAMSLAYER, Member(0, Neo, isHost: true), Member(1, Guest6));
        Assert.True(Row(Guest6).titleImage.Owner.Active);
        // 24 wide letters, so that the name needs the title's place.
        SendFromLobby(KX_PLATFORM_CHANGENICKNAME_NOTICE, Guest6, "WWWWWWWWWWWWWWWWWWWWWWWW");
        // The title is hidden or shown during a step, as it depends on the width of the name.
        Host.Step();
        var row = Row(Guest6);
        Assert.False(row.titleImage.Owner.Active);
        // The mark for being ready and the button of a selected member take up room at the end of
        // the row, so both have to be visible for the measurement below.
        SendFromLobby(KX_GAMEREADY_NOTICE, Guest6, (byte)StatusType.Ready);
        row.OnClick_PlayerObject();
        Host.Step();
        // The flag after the name and the clan below it leave room for the mark and the button at the end of the row.
        var button = row.profileButton.Get<Button>()!.Rect;
        // Each rectangle has its own coordinates, so the edges can only be compared on the screen.
        var startOfButton = button.ToScreen(new(button.MinX, 0)).X;
        Assert.All([row.countryImage.Rect, row.clanText.Rect],
            rect => Assert.True(rect.ToScreen(new(rect.MaxX, 0)).X < startOfButton));
        // A short name brings the title back, so hiding it isn't final.
        SendFromLobby(KX_PLATFORM_CHANGENICKNAME_NOTICE, Guest6, "W");
        row.OnClick_PlayerObject();
        Host.Step();
        Assert.True(row.titleImage.Owner.Active);
    }

    [Fact]
    public void A_new_host_gets_the_host_s_controls_and_the_old_one_loses_them()
    {
        // The player starts as a guest, who can get ready but can neither start the match, kick
        // members nor change the mode.
        Enter(MODETYPE_TEAMSLAYER, Member(0, Guest6, isHost: true), Member(1, Neo), Member(2, Guest7));
        AssertParts.Equal((false, true, false, true), (Shows(Start), Shows(Ready), Shows(Kick), Shows(ForAll)));
        Assert.False(room.uiGameType.Interactable);
        const bool unused = false;
        SendFromLobby(KX_CHANGEORDER_NOTICE, Neo, unused);
        // The buttons to start and to get ready swap, and the part for all members stays.
        AssertParts.Equal((true, false, true, true), (Shows(Start), Shows(Ready), Shows(Kick), Shows(ForAll)));
        Assert.True(room.uiGameType.Interactable);
        // The host's mark has to leave the old host as well as appear at the new one.
        Assert.Equal(("00001", "00000"), (Marks(Row(Neo)), Marks(Row(Guest6))));
        // Against accidental clicks, the button only works after a second.
        var start = room.captainOnOffObj[Start].Get<Button>()!;
        Assert.False(start.Interactable);
        Host.Run(1.1);
        Assert.True(start.Interactable);

        // Now the player is the old host. The controls have to go although the message names only
        // the new one.
        SendFromLobby(KX_CHANGEORDER_NOTICE, Guest7, unused);
        Assert.Equal((false, true, false), (Shows(Start), Shows(Ready), room.uiGameType.Interactable));
        Assert.Equal(("00000", "00001"), (Marks(Row(Neo)), Marks(Row(Guest7))));
    }

    [Fact]
    public void Ready_is_requested_once_and_shown_when_it_is_confirmed()
    {
        Enter(MODETYPE_TEAMSLAYER, Member(0, Guest6, isHost: true), Member(1, Neo));
        // The two differ in the third byte, which is also where the server's confirmation has the
        // status.
        const string ready = "KX_GAMEREADY_REQ 00000100", notReady = "KX_GAMEREADY_REQ 00000000";
        room.OnClick_Ready();
        // The second click is ignored, as the first request is still waiting for its answer.
        room.OnClick_Ready();
        Assert.Equal([ready], Requests());
        // Asking alone changes nothing on the screen: the button and the mark only change with the
        // confirmation.
        Assert.True(Shows(Ready));
        ConfirmReady();
        Assert.Equal((false, true, "10000"), (Shows(Ready), Shows(NotReady), Marks(Row(Neo))));

        // It doesn't matter that others are in their inventory.
        SendFromLobby(KX_GAMEREADY_NOTICE, Guest6, (byte)StatusType.Inventory);
        room.OnClick_Ready();
        Assert.Equal([notReady], Requests());
        // Ends the wait without a confirmation. The next click then asks for the opposite of the
        // last request, which was to be not ready, so it asks for ready.
        room.OnUnanswered();
        room.OnClick_Ready();
        Assert.Equal([ready], Requests());
    }

    /// <summary>
    /// Answers the player's request to get ready, which also lets the next click through. Only the
    /// third byte matters to the tests.
    /// </summary>
    void ConfirmReady()
    {
        const byte unused = 0;
        SendFromLobby(KX_GAMEREADY_ACK, unused, unused, (byte)StatusType.Ready, unused);
    }

    /// <summary>
    /// The slots of the host, who is first, and of the others. A negative slot means that the player is not ready.
    /// </summary>
    [Theory]
    [InlineData(MODETYPE_TEAMSLAYER, NoMessage, 0, 1, 2)]
    [InlineData(MODETYPE_TEAMSLAYER, BlueNeedsPlayer, 0, 1, 2, 4)]
    [InlineData(MODETYPE_TEAMSLAYER, BlueNeedsPlayer, 0, 2)]
    [InlineData(MODETYPE_TEAMSLAYER, RedNeedsPlayer, 1, 3)]
    [InlineData(MODETYPE_TEAMSLAYER, RedNeedsPlayer, 1, 0, 3, 5)]
    [InlineData(MODETYPE_TEAMSLAYER, NotAllReady, 0, -1)]
    [InlineData(MODETYPE_TEAMSLAYER, TooFewPlayers, 0)]
    [InlineData(MODETYPE_SINGLE, NoMessage, 0, 2, 4)]
    [InlineData(MODETYPE_SINGLE, NotAllReady, 0, 2, -4)]
    [InlineData(MODETYPE_TRAINING, NoMessage, 0)]
    [InlineData(MODETYPE_SURVIVOR, NoMessage, 0, -2)]
    public void A_match_starts_when_all_are_ready_and_the_teams_are_even(EGameModeType mode, int reason,
        params int[] slots)
    {
        // The sign only carries the readiness: -1 is slot 1, not ready. Slot 0 has no negative
        // form, so a player there is ready. The ids count up from the player's own, which makes
        // the player the host.
        var members = slots.Select((slot, i) =>
            Member((byte)Math.Abs(slot), (ushort)(Neo + i), isHost: i == 0, isReady: slot >= 0));
        // A difference of one is still even: slots 0, 1 and 2 are two red players and one blue,
        // and the match starts. With slot 4 as well it is three to one, and blue needs a player.
        // MODETYPE_SINGLE has no such rule, so 0, 2 and 4 may start.
        Enter(mode, members.ToArray());
        room.GameServer_GameStart_Req();
        var starts = reason == NoMessage;
        AssertMessage(StartTitle, reason);
        Assert.Equal(starts ? ["KX_GAMESTART_REQ"] : [], Requests());
        // The client waits for the server only if it has really asked.
        Assert.Equal(starts, IsWaiting);
    }

    /// <summary>The slots of the host, who is first, and of the others. Spectators have those from 12 on.</summary>
    [Theory]
    [InlineData(NoMessage, 0, 1, 12, 14)]
    [InlineData(NoMessage, 0, 1, 2, 12, 13, 14, 15)]
    [InlineData(NoMessage, 13, 0, 1, 15)]
    [InlineData(BlueNeedsPlayer, 0, 13)]
    [InlineData(BlueNeedsPlayer, 0, 2, 4, 1, 13, 15)]
    [InlineData(RedNeedsPlayer, 12, 1, 14)]
    [InlineData(RedNeedsPlayer, 12, 13)]
    public void Spectators_do_not_count_for_a_team(int reason, params int[] slots)
    {
        // The same slots have to give the same result in each of these modes, one after the other
        // on the same screen.
        foreach (var mode in (EGameModeType[])[MODETYPE_TEAM, MODETYPE_TEAMSLAYER, MODETYPE_EVENT])
        {
            var members = slots.Select((slot, i) =>
                Member((byte)slot, (ushort)(Neo + i), isHost: i == 0, isReady: true));
            // Slots 0, 1, 2 and 12 to 15 are two red players, one blue and four spectators, so the
            // match starts. For 12, 1 and 14 only the blue player counts, and red needs one. With
            // 12 and 13 nobody plays, and red is named first.
            Enter(mode, MAP_INDEX.MAP_DESERTCAMP, hasSpectators: true, members.ToArray());
            Assert.True(room.ObserverBack.IsShown);
            room.GameServer_GameStart_Req();
            AssertMessage(StartTitle, reason);
            Assert.Equal(reason == NoMessage ? ["KX_GAMESTART_REQ"] : [], Requests());
            const bool isStarted = false;
            const byte noMessage = 10;
            // The server turns the start down. That ends the client's wait, so the next mode
            // begins without one.
            SendFromLobby(KX_GAMESTART_ACK, isStarted, noMessage);
        }
    }

    [Fact]
    public void A_player_joins_a_running_match_on_the_smaller_team()
    {
        // Slots 0 and 2 are both red, so the player would make the teams two to none.
        Enter(MODETYPE_TEAMSLAYER, Member(0, Guest6, isHost: true), Member(2, Neo));
        SendFromLobby(KX_GAMEROOMSTATUS_NOTICE, MatchIsLoading);
        // During a match a guest gets the start button in place of the one to get ready. It serves
        // for joining.
        Assert.Equal((true, false, true), (Shows(Start), Shows(Ready), Shows(ForAll)));
        Host.Step();
        Assert.Equal("Join", room.startCaption.m_text!.Value);
        SendFromLobby(KX_GAMEROOMSTATUS_NOTICE, MatchIsRunning);
        // The button is locked for a second after it appears.
        Host.Run(1.1);
        Assert.True(room.captainOnOffObj[Start].Get<Button>()!.Interactable);
        room.GameServer_GameStart_Req();
        AssertMessage(StartTitle, BlueNeedsPlayer);
        const byte blueSlot = 1, memberCount = 1;
        // Slot 1 is blue, which makes it one to one. Moving there doesn't join the match by
        // itself; that takes another click.
        SendFromLobby(KX_USERLOCATION_ACK, Done, Neo, blueSlot);
        Assert.Empty(Requests());
        room.GameServer_GameStart_Req();
        Assert.Equal(["KX_INTRUSIONMODE_REQ 000000"], Requests());

        // The match ends without the player.
        SendFromLobby(KX_ALLUSERSTATE_NOTICE, memberCount, Guest6, (byte)StatusType.Ingame);
        SendFromLobby(KX_GAMEEND_ACK);
        // The end of the match brings back the button to get ready and removes the mark for being
        // in the match from Guest6, although the server sent no new status for that member.
        Assert.Equal((false, true, "00001"), (Shows(Start), Shows(Ready), Marks(Row(Guest6))));
    }

    [Fact]
    public void A_spectator_can_watch_a_running_match_with_uneven_teams()
    {
        // Slots 0 and 2 make it two red players to none, which would keep a player from joining.
        // The player in slot 12 is a spectator and adds to neither team.
        Enter(MODETYPE_TEAMSLAYER, MAP_INDEX.MAP_DESERTCAMP, hasSpectators: true,
            Member(0, Guest6, isHost: true), Member(2, Guest7), Member(12, Neo));
        SendFromLobby(KX_GAMEROOMSTATUS_NOTICE, MatchIsRunning);
        room.GameServer_GameStart_Req();
        Assert.Equal(["KX_INTRUSIONMODE_REQ 000000"], Requests());
    }

    [Fact]
    public void A_member_can_join_a_match_that_the_room_list_does_not_show_yet()
    {
        var list = Show<Lobby_WaitingRoomUI>();
        // The entry has the number of the entered room but says nothing of a match. The room's own
        // messages have to be enough for joining.
        list.Add_Room_Dictionary(new Room_Info
        {
            room_id = 4,
            room_name = "Evening match",
            captain = "Guest6",
            maxuser_count = 8,
        });
        list.Select(list.roomList[0]);
        Enter(MODETYPE_SINGLE, Member(0, Guest6, isHost: true), Member(1, Neo));
        // Late joining is off. The client asks anyway, and the server refuses.
        SendFromLobby(KX_CHANGEINTRUDE_ACK, false);
        SendFromLobby(KX_GAMEROOMSTATUS_NOTICE, MatchIsLoading);
        SendFromLobby(KX_GAMEROOMSTATUS_NOTICE, MatchIsRunning);
        Host.Run(1.1);
        Assert.True(room.captainOnOffObj[Start].Get<Button>()!.Interactable);
        // Clears what has been sent since entering, so that the list below holds only the request
        // to join.
        Requests();
        room.GameServer_GameStart_Req();
        Assert.Equal(["KX_INTRUSIONMODE_REQ 000000"], Requests());
        const byte refused = 1;
        const int cantBeJoined = 1959;
        SendFromLobby(KX_INTRUSIONMODE_ACK, refused);
        AssertMessage(Texts.Notice, cantBeJoined);
    }

    [Fact]
    public void Sniper_rooms_require_a_sniper_rifle_in_every_loadout()
    {
        // The table of weapons has to be loaded before an item code can be looked up in it.
        CSVManager.instance.ReadAllCsv();
        const int sniperRifle = 12;
        var loadout = new KX_WARE();
        loadout.iware[LoadoutRules.Primary] = sniperRifle;
        // Goes in front of the loadout from the constructor, which moves to position 1 with its
        // ordinary rifle.
        User.kx_ware.Insert(0, loadout);
        // Takes the code from the table by the weapon group, so the test doesn't depend on a
        // certain rifle.
        var code = CSVManager.instance.GetStringItem(CSVManager.CSVList.Weapon, "GROUP",
            $"{WeaponGroups.SniperRifle}", "ITEMCODE")!;
        User.kx_item[sniperRifle] = new KX_ITEM { iasn = sniperRifle, itemcode = code };
        Enter(MODETYPE_SNIPER, Member(0, Guest6, isHost: true), Member(1, Neo));
        room.OnClick_Ready();
        const int onlySniperRifles = 3322;
        // The sniper rifle in the first loadout isn't enough: the ordinary one in the second keeps
        // the player from getting ready.
        AssertMessage(Texts.CannotPlay, onlySniperRifles);
        User.kx_ware.RemoveAt(1);
        room.OnClick_Ready();
        Assert.Equal(["KX_GAMEREADY_REQ 00000100"], Requests());

        // A missing loadout counts as the first one.
        User.weaponType = 3;
        User.kx_ware[0].iware[LoadoutRules.Primary] = 0;
        // Ends the wait for the request above. Until then, another click would be ignored. The
        // chosen loadout 3 doesn't exist, so the first one is checked, and that has just lost its
        // main weapon.
        ConfirmReady();
        room.OnClick_Ready();
        AssertMessage(Texts.CannotPlay, Texts.NoMainWeapon);
    }

    /// <summary>The template of the screen has lists of the modes and their goals, which GameModes defines.</summary>
    [Fact]
    public void Every_mode_can_be_selected_with_its_goals()
    {
        Enter(GameModes.ForRooms[0], Member(0, Neo, isHost: true));
        // The order is compared too, because the position in the list decides which mode is
        // requested.
        Assert.Equal(GameModes.ForRooms.Select(mode => TLanguageManager.GetText(mode.Info().Name)),
            room.uiGameType.Options.Select(option => option.Text));
        foreach (var mode in GameModes.ForRooms)
        {
            // The server's answer switches the mode, so the loop needs no clicks and no requests.
            SendFromLobby(KX_CHANGEGAMETYPE_ACK, (byte)mode);
            Host.Step();
            const int winCondition = 0;
            Assert.True(Setting(winCondition).Owner.IsShown, $"{mode}");
            // Only the number before the first space is compared: "7 wins" becomes "7". The word
            // after it depends on the mode and the language.
            Assert.Equal(mode.Info().WinConditions.Select(goal => $"{goal}"),
                Setting(winCondition).Options.Select(option => option.Text.Split(' ')[0]));
        }
    }

    [Fact]
    public void The_host_s_changes_apply_once_the_server_accepts_them()
    {
        Enter(MODETYPE_TEAMSLAYER, Member(0, Neo, isHost: true));
        // Clicks the entry's own button in the opened list, as a player would, instead of setting
        // the value.
        void Pick(DropDown list, int entry)
        {
            list.Open();
            var entries = list.Owner.GetAllBelow<Button>();
            entries[entry].Clicked.Raise();
        }

        // The positions in the list of modes, and those of the two other settings.
        const int teamMode = 1, teamPoints = 2, sniperMode = 3;
        const int winCondition = 0, teamSwap = 1, on = 0, off = 1;
        const int points150 = 1;
        Pick(room.uiGameType, teamMode);
        Pick(Setting(winCondition), points150);
        Pick(Setting(teamSwap), on);
        // 150 is 96 in hexadecimal.
        Assert.Equal([$"KX_CHANGEGAMETYPE_REQ {(byte)MODETYPE_TEAM:X2}", $"KX_CHANGEVICTORYCONDITION_REQ {150:X2}",
            "KX_CHANGETEAMSWAP_REQ 01"], Requests());
        // All three lists still show the old values, as the server has accepted nothing yet.
        Assert.Equal((teamPoints, 0, off),
            (room.uiGameType.Value, Setting(winCondition).Value, Setting(teamSwap).Value));

        // Team modes can't be played on the practice map.
        const byte wins = 7;
        SendFromLobby(KX_CHANGEGAMETYPE_ACK, (byte)MODETYPE_TEAM);
        // The answer counts, not the request: 150 was asked for, but the server says 7, and the
        // list shows that.
        SendFromLobby(KX_CHANGEVICTORYCONDITION_ACK, wins);
        SendFromLobby(KX_CHANGETEAMSWAP_ACK, true);
        // The room was entered with the practice map, so the client asks for another one by itself
        // once the new mode is accepted.
        Assert.Equal([MapRequest(MAP_INDEX.MAP_DESERTCAMP)], Requests());
        Host.Step();
        Assert.Equal((teamMode, 2, on),
            (room.uiGameType.Value, Setting(winCondition).Value, Setting(teamSwap).Value));
        Assert.Equal("7 wins", Setting(winCondition).Options[2].Text);

        // The event mode always has the same map.
        SendFromLobby(KX_CHANGEGAMETYPE_ACK, (byte)MODETYPE_EVENT);
        Assert.Equal([MapRequest(MAP_INDEX.MAP_SNIPER_VALLEY)], Requests());
        // As the map is fixed in this mode, the host can't open the choice.
        Assert.False(room.captainButton[MapChoice].Interactable);

        // There is no auto fire in the sniper mode. The message's name is older than its meaning.
        const bool hasAutoFire = false;
        Pick(room.uiGameType, sniperMode);
        // Auto fire is turned off first, and the mode is requested after it.
        Assert.Equal(["KX_CHANGETHIRDVIEW_REQ 00", $"KX_CHANGEGAMETYPE_REQ {(byte)MODETYPE_SNIPER:X2}"], Requests());
        SendFromLobby(KX_CHANGETHIRDVIEW_ACK, hasAutoFire);
        SendFromLobby(KX_CHANGEGAMETYPE_ACK, (byte)MODETYPE_SNIPER);
        Assert.False(room.captainButton[AutoFireOn].Owner.Active);
        Assert.True(room.captainButton[AutoFireOff].IsSelected);

        SendFromLobby(KX_CHANGEMAP_NOTICE, (byte)MAP_INDEX.MAP_VENEZIA);
        Assert.Equal("VENEZIA", room.mapNameText.Value);
        // A new language has to reach the lists that are already filled. The map's name is the
        // same in both languages here.
        TLanguageManager.ChangeLanguage(TLanguageManager.Language.Thai);
        const int sniperText = 3320;
        Assert.Equal((TLanguageManager.GetText(sniperText), "VENEZIA"),
            (room.uiGameType.Options[sniperMode].Text, room.mapNameText.Value));

        static string MapRequest(MAP_INDEX map) => $"KX_CHANGEGAMEMAP_REQ {(byte)map:X2}";
    }

    [Fact]
    public void In_a_rookie_channel_auto_fire_stays_on()
    {
        // The channel has to be set before the room is entered, as the screen's rules depend on
        // it.
        User.my_channel_type = (int)CHANNEL_TYPE.CT_RANK_CHANNEL;
        Enter(MODETYPE_TEAMSLAYER, Member(0, Neo, isHost: true));
        const bool hasAutoFire = false;
        // The server says that auto fire is off, but in this channel the client keeps it on, in
        // its state and on its buttons.
        SendFromLobby(KX_CHANGETHIRDVIEW_ACK, hasAutoFire);
        Assert.True(Room.autoFire);
        Assert.True(room.captainButton[AutoFireOn].IsSelected);
        Assert.False(room.captainButton[AutoFireOff].Owner.Active);
    }

    [Fact]
    public void Clan_match_teams_can_be_shuffled_only_once_in_a_while()
    {
        User.my_channel_type = (int)CHANNEL_TYPE.CT_CLAN_CHANNEL;
        Enter(MODETYPE_CLAN, Member(0, Neo, isHost: true), Member(1, Guest6));
        var start = room.captainOnOffObj[Start].Get<Button>()!;
        room.OnClick_ClanTeamChange();
        // The second click is ignored, so only one request goes out.
        room.OnClick_ClanTeamChange();
        Assert.Equal(["KX_PLATFORM_CLAN_TEAMALL_CHANGE_REQ"], Requests());
        const uint memberCount = 2;
        // Pairs of id and slot: the player goes to slot 3 and Guest6 to slot 2. The message also
        // ends the wait.
        SendFromLobby(KX_PLATFORM_CLAN_TEAMALL_CHANGE_NOTICE, memberCount, Neo, (byte)3, Guest6, (byte)2);
        Assert.Equal(("2:6 3:5", false), (Seats(), IsWaiting));
        // Neither teams nor the match can be changed for three seconds.
        Host.Run(2.8);
        // Both buttons have to be locked at 2.8 seconds, and both have to be free again at 3.2.
        Assert.False(room.teamChangeButton.Interactable || start.Interactable);
        Host.Run(0.4);
        Assert.True(room.teamChangeButton.Interactable && start.Interactable);

        // The same happens without an answer.
        room.OnClick_ClanTeamChange();
        // Long enough for the wait to run out. The notice about it also has to unlock both
        // buttons, or the host could no longer start the match.
        Host.Run(10.5);
        AssertMessage(Texts.Notice, Texts.NoAnswerYet);
        Assert.True(room.teamChangeButton.Interactable && start.Interactable);
    }

    [Fact]
    public void The_host_has_to_confirm_before_kicking_a_member()
    {
        Enter(MODETYPE_TEAMSLAYER, Member(0, Neo, isHost: true), Member(1, Guest6));
        // Nobody is selected yet. This and choosing oneself are refused before the question
        // appears.
        room.OnClick_Kick_User();
        const int selectPlayer = 1954, notYourself = 1997;
        AssertMessage(Unavailable, selectPlayer);
        Row(Neo).OnClick_PlayerObject();
        room.OnClick_Kick_User();
        AssertMessage(Unavailable, notYourself);
        Row(Guest6).OnClick_PlayerObject();
        room.OnClick_Kick_User();
        var question = UIManager.instance.GetUI<Popup_SelectForcedExitUI>(false)!;
        // The question names the member in quotation marks, so the host sees who is meant.
        Assert.Equal("\"Guest6\"", question.userIDText.Value);
        question.OnClick_KickOK();
        // The id 6 as two bytes, the low one first.
        Assert.Equal(["KX_FORCEDLEAVEROOM_REQ 0600"], Requests());
        // The selection and the question are gone before the server answers, so a second click
        // can't ask for the same member again.
        Assert.Equal((0, false), (room.selectuser_id, question.Owner.IsShown));
    }

    [Fact]
    public void A_kicked_player_is_told()
    {
        Enter(MODETYPE_TEAMSLAYER, Member(0, Guest6, isHost: true), Member(1, Neo));
        SendFromLobby(KX_FORCEDLEAVEROOM_ACK);
        Assert.False(room.Owner.IsShown);
        // The room closes at once, but the message to the player only has to be there after two
        // steps.
        Host.Step();
        Host.Step();
        Assert.True(UIManager.instance.IsOpen<Popup_ForcedExitMessageUI>());
        // The list of rooms is requested first, since the player returns to it.
        Assert.Equal("KX_ROOMLIST_REQ", Requests()[0]);
        Assert.Equal([eUItype.Lobby_MainUI], UIManager.instance.nowUI);
    }

    [Fact]
    public void Being_kicked_from_a_room_entered_by_invitation_leaves_no_page_below_the_list()
    {
        // As after an invitation, the list of rooms isn't open below the room.
        Enter(MODETYPE_TEAMSLAYER, Member(0, Guest6, isHost: true), Member(1, Neo));
        // Opens the ranking on top of the room, so the room isn't the top page when the player is
        // kicked.
        UIManager.instance.GetUI<LobbyTopUI>(false)!.OnClick_Rank();
        SendFromLobby(KX_FORCEDLEAVEROOM_ACK);
        // An empty list is enough to bring up the page with the rooms. Neither the ranking nor the
        // room may remain below it.
        SendFromLobby(KX_ROOMLIST_ACK, (ushort)0);
        Assert.False(UIManager.instance.IsOpen<RankingUI>());
        Assert.Equal([eUItype.Lobby_MainUI, eUItype.Lobby_WaitingRoomUI], UIManager.instance.nowUI);
    }

    [Fact]
    public void Practice_is_for_one_player_and_keeps_its_win_condition()
    {
        // Asks for a new practice room. This click is what makes the client change the number of
        // dummies in the room that it enters next.
        Show<Lobby_WaitingRoomUI>().OnClick_GoPracticeRoom();
        // Uses SendRoom instead of Enter, because the requests made on entering are what is
        // checked.
        void EnterPractice(byte dummies) =>
            SendRoom(MODETYPE_TRAINING, dummies, MAP_INDEX.MAP_REPAIRCENTER, hasSpectators: false, canJoinLate: false,
                Member(0, Neo, isHost: true));

        // The client changes the default of a new room to ten dummies.
        const byte tenDummies = 10;
        const string tenDummiesRequest = "KX_CHANGEVICTORYCONDITION_REQ 0A";
        EnterPractice(dummies: 5);
        // The server's 5 is the default of a new room, and the client asks for 10, which is 0A.
        Assert.Contains(tenDummiesRequest, Requests());
        SendFromLobby(KX_CHANGEVICTORYCONDITION_ACK, tenDummies);
        Host.Step();
        var goal = room.PracticeGameModeObj.onDropDown[0]!;
        Assert.Equal("10 dummies", goal.Options[goal.Value].Text);
        Assert.False(room.normalModeObj.Active);
        Assert.True(room.captainButton[MapChoice].Interactable);
        // Practice leaves one slot, for the player alone.
        Assert.Equal(1, room.slotList.Count(s => s.Active));
        SendFromLobby(KX_LEAVEROOM_ACK);

        // After a match, the room is as the player left it.
        EnterPractice(dummies: 201);
        // This time the player hasn't asked for a new practice room, so the 201 dummies stay as
        // they are.
        Assert.DoesNotContain(tenDummiesRequest, Requests());
        Assert.Equal("201 dummies", goal.Options[goal.Value].Text);
        SendFromLobby(KX_LEAVEROOM_ACK);
        Enter(MODETYPE_TEAMSLAYER, Member(0, Neo, isHost: true));
        // The next ordinary room has to undo the practice layout: the normal settings return, and
        // so do all 16 slots.
        Assert.Equal((true, 16), (room.normalModeObj.Active, room.slotList.Count(s => s.Active)));
    }

    [Fact]
    public void A_refused_practice_room_does_not_affect_the_next_room()
    {
        Show<Lobby_WaitingRoomUI>().OnClick_GoPracticeRoom();
        const byte refused = 1;
        const ushort noRoom = 0;
        // The refusal has to make the client forget that it expected a practice room. Otherwise
        // the next room would get the ten dummies as its win condition.
        SendFromLobby(KX_CREATEROOM_ACK, refused, noRoom);
        SendRoom(MODETYPE_TEAMSLAYER, winCondition: 100, MAP_INDEX.MAP_REPAIRCENTER, hasSpectators: false,
            canJoinLate: false, Member(0, Neo, isHost: true));
        // Only the start is compared, so a request with any other win condition fails as well.
        Assert.DoesNotContain(Requests(), r => r.StartsWith("KX_CHANGEVICTORYCONDITION_REQ", StringComparison.Ordinal));
    }

    [Fact]
    public void In_a_clan_channel_the_lists_show_what_the_server_sends()
    {
        User.my_channel_type = (int)CHANNEL_TYPE.CT_CLAN_CHANNEL;
        Enter(MODETYPE_CLAN, Member(0, Neo, isHost: true), Member(1, Guest6, isReady: true));
        Assert.Equal((false, true), (room.uiGameType.Owner.IsShown, room.uiClanGameType.Owner.IsShown));
        // Clan rooms have their own mark for being ready, and the usual one has to stay hidden.
        Assert.Equal((false, true), (Row(Guest6).readyObj.Active, Row(Guest6).readyObj_Clan.Active));
        const int eightWins = 3, sevenWins = 2;
        // Setting the value counts as the host's choice and sends a request. The position is 3,
        // and the request has the goal itself, 8.
        room.uiClanModeCondition.Value = eightWins;
        Assert.Equal(["KX_CHANGEVICTORYCONDITION_REQ 08"], Requests());
        SendFromLobby(KX_CHANGEVICTORYCONDITION_ACK, (byte)7);
        // The server answers with 7 although 8 was requested, and the list follows the server.
        Assert.Equal("7 wins", room.uiClanModeCondition.Options[room.uiClanModeCondition.Value].Text);
        TLanguageManager.ChangeLanguage(TLanguageManager.Language.Filipino);
        Assert.Equal("7 panalo", room.uiClanModeCondition.Options[sevenWins].Text);
        // Neither the server's answer nor the new texts may count as a choice by the host, which
        // would send the win condition again.
        Assert.Empty(Requests());
    }

    [Fact]
    public void A_player_counts_for_the_requested_team_until_the_server_refuses()
    {
        Enter(MODETYPE_TEAMSLAYER, Member(0, Guest6, isHost: true), Member(2, Neo));
        // With a match on its way, the start button joins it, and the teams are checked for that.
        SendFromLobby(KX_GAMEROOMSTATUS_NOTICE, MatchIsLoading);
        // Asks for another slot and tries to join before the server has answered. The request for
        // the slot is cleared, so that only joining is checked.
        void Join(byte slot)
        {
            room.ChangeSlot(slot);
            Requests();
            room.GameServer_GameStart_Req();
        }

        // Even slots are red, so 4 is no help: with Guest6 in slot 0, red would still have both
        // players. Slot 3 makes it one to one.
        const byte redSlot = 4, blueSlot = 3;
        Join(redSlot);
        AssertMessage(StartTitle, BlueNeedsPlayer);
        Join(blueSlot);
        Assert.Equal(["KX_INTRUSIONMODE_REQ 000000"], Requests());
        // On the screen the player is still in slot 2. Only the check of the teams goes by the
        // requested slot.
        Assert.Equal("0:6 2:5", Seats());
        const byte refused = 1;
        const int slotTaken = 2316;
        SendFromLobby(KX_USERLOCATION_ACK, refused);
        AssertMessage(Texts.Notice, slotTaken);
        // After the refusal the player counts for slot 2 again, which is red, so joining fails as
        // it did at first.
        room.GameServer_GameStart_Req();
        AssertMessage(StartTitle, BlueNeedsPlayer);
    }
}
