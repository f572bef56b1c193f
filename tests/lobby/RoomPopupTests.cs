/*
 * Drives the popups through their click handlers, as a player would, and compares the requests
 * that the client sends with the expected ones. Create opens the popup for a new room in a given
 * channel, and AssertRequested checks the one request that follows, closes the popup and clears
 * the record, so a test can create several rooms in a row. OpenMaps puts a mode and a map straight
 * into the room's state before it opens the map list. The swipe test builds its own pages and
 * toggles and feeds pointer events to them.
 */
using System.Numerics;
using static Ironveil.Client.EGameModeType;
using static Ironveil.Tests.Payload;

namespace Ironveil.Tests;

/// <summary>The popups for creating a room, entering its password and choosing its map.</summary>
public class RoomPopupTests : LobbyFixture
{
    /// <summary>
    /// Opens the popup with a name already filled in, because a blank one is refused and would hide
    /// what a test is about.
    /// </summary>
    Popup_CreateRoomUI Create(CHANNEL_TYPE channel = CHANNEL_TYPE.CT_GENERAL)
    {
        // The channel has to be set before the popup opens, since the default settings depend on
        // it.
        User.my_channel_type = (int)channel;
        UIManager.instance.Open<Popup_CreateRoomUI>();
        var popup = UIManager.instance.GetUI<Popup_CreateRoomUI>(false)!;
        popup.room_name.Text = "Night";
        return popup;
    }

    /// <summary>Checks that the client has requested a room with these settings, and closes the popup.</summary>
    void AssertRequested(EGameModeType mode, byte players, bool autoFire = true, string password = "",
        bool hasSpectators = false, bool canJoinLate = true, bool swapsTeams = false)
    {
        // These three go into the request as well, but no test here varies them.
        const bool thirdPerson = true;
        const byte titleColour = 0;
        const string spectatorPassword = "";
        // Derived from the password, so a caller can't expect a private room without one or a
        // public room with one.
        var isPrivate = password != "";
        var fields = Hex((byte)mode, "Night", players, autoFire, thirdPerson, isPrivate, password, titleColour,
            hasSpectators, spectatorPassword, canJoinLate, swapsTeams);
        // The whole list is compared, so a second request, or one from an earlier refused click,
        // fails here too.
        Assert.Equal(["KX_CREATEROOM_REQ " + fields], Requests());
        // No answer has been sent yet: the client takes over the room's size when it asks.
        Assert.Equal(players, Room.max_user_count);
        Assert.True(IsWaiting);
        // Closing the popup also ends the wait for the server, which would otherwise last into the
        // next room of the same test.
        UIManager.instance.GetUI<Popup_CreateRoomUI>(false)!.OnClose();
        Assert.False(IsWaiting);
        ForgetRequests();
    }

    [Fact]
    public void Each_channel_has_default_room_settings()
    {
        var popup = Create();
        popup.OnClick_CreateRoom();
        AssertRequested(MODETYPE_TEAMSLAYER, players: 10);
        Create(CHANNEL_TYPE.CT_CLAN_CHANNEL).OnClick_CreateRoom();
        AssertRequested(MODETYPE_CLAN, players: 16, canJoinLate: false);

        popup = Create(CHANNEL_TYPE.CT_RANK_CHANNEL);
        // In this channel the click only brings up a notice. The request below still has auto fire
        // on, which is the default of AssertRequested.
        popup.OnClick_AutoFireOnOff(false);
        const int alwaysAutoFire = 1618;
        AssertMessage(Texts.Notice, alwaysAutoFire);
        popup.OnClick_CreateRoom();
        AssertRequested(MODETYPE_TEAMSLAYER, players: 10);
    }

    [Fact]
    public void A_room_is_created_as_chosen_and_the_next_one_with_defaults()
    {
        // The popup takes the position of a button, not a count: 0 is two players, 1 is four and 4
        // is twelve.
        const int fourPlayers = 1;
        var popup = Create();
        popup.OnClick_GameMaxCount(fourPlayers);
        popup.OnClick_Team_Swap(true);
        popup.OnClick_AutoFireOnOff(false);
        popup.OnClick_Intrude(false);
        popup.OnClick_PublicORPrivate(true);
        popup.OnClick_CreateRoom();
        // A private room without a password is refused, and the popup stays usable: the same one
        // creates the room once the password is filled in.
        const int notCreated = 1961, noPassword = 1975, noName = 1962;
        AssertMessage(notCreated, noPassword);
        popup.room_Password.Text = "key";
        popup.OnClick_CreateRoom();
        AssertRequested(MODETYPE_TEAMSLAYER, players: 4, autoFire: false, "key", canJoinLate: false, swapsTeams: true);

        // The room is public after all, so the password isn't sent.
        popup = Create();
        popup.OnClick_PublicORPrivate(true);
        popup.room_Password.Text = "key";
        popup.OnClick_PublicORPrivate(false);
        // Two spaces count as no name.
        popup.room_name.Text = "  ";
        popup.OnClick_CreateRoom();
        AssertMessage(notCreated, noName);
        popup.room_name.Text = "Night";
        popup.OnClick_CreateRoom();
        // Ten players, auto fire, late joining and no team swap: nothing is left of the choices
        // for the first room.
        AssertRequested(MODETYPE_TEAMSLAYER, players: 10);
    }

    [Fact]
    public void Spectators_get_the_last_slots_and_their_room_is_full_size()
    {
        var popup = Create();
        // With spectators, the number of players and late joining can't be changed. The room always has 16 slots: for
        // twelve players and four spectators.
        const int twoPlayers = 0, twelvePlayers = 4;
        // This has to come first, as it is what makes the two clicks after it ineffective.
        popup.OnClick_OBserver(true);
        popup.OnClick_GameMaxCount(twoPlayers);
        popup.OnClick_Intrude(true);
        Assert.True(popup.norGameMaxCountBtn[twelvePlayers].IsSelected);
        popup.OnClick_CreateRoom();
        // The button for twelve is selected, but the request has 12 + 4 = 16, because the
        // spectators' slots are part of the room.
        AssertRequested(MODETYPE_TEAMSLAYER, players: 16, hasSpectators: true, canJoinLate: false);

        Create().OnClick_CreateRoom();
        AssertRequested(MODETYPE_TEAMSLAYER, players: 10);
    }

    [Fact]
    public void Some_modes_have_their_own_settings()
    {
        var popup = Create();
        // This mode replaces the usual choice of sizes with a single button for 16. The next mode
        // has to take that button away again.
        popup.OnClick_GameType((int)MODETYPE_SURVIVOR);
        Assert.Equal((16, true, false),
            (popup.max_count, popup.norGameMaxCountBtn16.Owner.IsShown, popup.norGameMaxCountBtn[0].Owner.IsShown));
        popup.OnClick_GameType((int)MODETYPE_SNIPER);
        popup.OnClick_AutoFireOnOff(true);
        // Both have to be false: the click on auto fire had no effect, and the button for 16 is
        // gone.
        Assert.False(popup.autoFire || popup.norGameMaxCountBtn16.Owner.IsShown);
    }

    [Fact]
    public void A_private_room_asks_for_its_password()
    {
        const ushort roomCount = 1, room = 3;
        SendFromLobby(KX_ROOMLIST_ACK, roomCount, new ListedRoom(room) { Members = 1, HasPassword = true }.Fields);
        var list = UIManager.instance.GetUI<Lobby_WaitingRoomUI>(false)!;
        list.Select(list.roomList[0]);
        list.OnClick_GoRoom();
        var popup = UIManager.instance.GetUI<Popup_RoomPasswordUI>(false)!;
        // The password is still empty, so the client refuses by itself and asks the server
        // nothing.
        popup.OnClick_OK();
        const int unavailable = 1953, noPassword = 1975;
        AssertMessage(unavailable, noPassword);
        Assert.Empty(Requests());
        popup.password.Text = "key";
        popup.OnClick_OK();
        const int unused = 0;
        // The room's number, 3, comes from the selection in the list, not from the popup.
        Assert.Equal(["KX_ENTERROOM_REQ " + Hex(unused, "key", room)], Requests());
        // The popup closes and forgets the password as soon as it has asked, before any answer.
        Assert.Equal(("", false), (popup.password.Text, popup.Owner.IsShown));
    }

    /// <summary>Opens the map list of a room with this mode and map.</summary>
    Popup_SelectMapUI OpenMaps(EGameModeType mode, MAP_INDEX map)
    {
        var room = UIManager.instance.GetUI<Lobby_EnterRoomUI>(true)!;
        // Setting the mode and the map directly is enough, since the map list reads them when it
        // opens. No room has to be entered.
        room.modeNum = mode;
        Room.map = (byte)map;
        room.OnClick_MapChange();
        return UIManager.instance.GetUI<Popup_SelectMapUI>(false)!;
    }

    /// <summary>
    /// The excluded maps by their position in the list: 4 is the practice map, 5 the cargo ship, 6 the warehouse, 9 the
    /// toy map and 10 the sniper valley.
    /// </summary>
    [Theory]
    [InlineData(MODETYPE_SINGLE)]
    [InlineData(MODETYPE_TEAMSLAYER)]
    [InlineData(MODETYPE_TEAM, 4, 5, 6, 9, 10)]
    [InlineData(MODETYPE_CLAN, 5, 6, 9, 10)]
    public void Some_modes_exclude_maps(EGameModeType mode, params int[] excluded)
    {
        // Maps that one mode excludes are available again in the next.
        OpenMaps(MODETYPE_TEAM, MAP_INDEX.MAP_DESERTCAMP).OnClose();
        var popup = OpenMaps(mode, MAP_INDEX.MAP_DESERTCAMP);
        // A row without positions passes an empty array, so no button in the list may be disabled
        // for that mode.
        Assert.Equal(excluded,
            Enumerable.Range(0, popup.mapOption.Length).Where(i => !popup.mapOption[i].mapButton.Interactable));
    }

    [Fact]
    public void Every_map_is_on_the_list_with_its_name_and_picture()
    {
        // The maps come from the enum, so one that is added there but not to the list makes this
        // test fail.
        foreach (var map in Enum.GetValues<MAP_INDEX>())
        {
            // No selected map gives null and the message below, while two selected ones throw.
            var option = OpenMaps(MODETYPE_SINGLE, map).mapOption.SingleOrDefault(o => o.mapButton.IsSelected);
            Assert.True(option is not null, $"{map} is not on the list");
            Assert.NotEqual("NO NAME", option.nameText.Value);
            Assert.True(option.picture.Sprite is not null, $"{map} has no picture");
            // Closed in each round, so that the next map is looked up by a list that opens anew.
            UIManager.instance.GetUI<Popup_SelectMapUI>(false)!.OnClose();
        }
    }

    [Fact]
    public void The_map_list_opens_at_the_current_map_and_scrolls_by_pages()
    {
        // A map is 360 wide, and four of the sixteen maps are visible.
        const float map = 360, page = 4 * map;
        var popup = OpenMaps(MODETYPE_TEAMSLAYER, MAP_INDEX.MAP_REPAIRCENTER);
        // Confirming without a choice requests the current map.
        popup.OnClick_MapSelectOK();
        Assert.Equal([Request(MAP_INDEX.MAP_REPAIRCENTER)], Requests());

        popup = OpenMaps(MODETYPE_TEAMSLAYER, MAP_INDEX.MAP_DESERTCAMP);
        Assert.Equal(0, popup.slot.AnchoredPosition.X);
        // One click more than there are pages to turn: the goal stops at -3 * 1440 = -4320.
        for (var i = 0; i < 4; i++)
            popup.OnClick_MapSlotMove(isleft: true);

        // The maps move left, to later ones. The fourth page is the last.
        Host.Run(0.2);
        // Shortly after the clicks the maps are still on their way, so the movement is gradual.
        Assert.InRange(popup.slot.AnchoredPosition.X, -1000, -200);
        Host.Run(1.5);
        Assert.Equal(-3 * page, popup.slot.AnchoredPosition.X);
        const int sniperValley = 10;
        popup.OnClick_MapSelect(sniperValley);
        // Turns back from the fourth page to the third and confirms at once, before the movement
        // has ended. The chosen map stays chosen although the page changes.
        popup.OnClick_MapSlotMove(isleft: false);
        popup.OnClick_MapSelectOK();
        Assert.Equal([Request(MAP_INDEX.MAP_SNIPER_VALLEY)], Requests());
        // When the popup closes, the maps are at their goal at once.
        Assert.Equal(-2 * page, popup.slot.AnchoredPosition.X);

        // The practice map is the fifth, and two maps to its left are visible as well.
        Assert.Equal(-2 * map, OpenMaps(MODETYPE_TEAMSLAYER, MAP_INDEX.MAP_REPAIRCENTER).slot.AnchoredPosition.X);

        static string Request(MAP_INDEX map) => $"KX_CHANGEGAMEMAP_REQ {(byte)map:X2}";
    }

    /// <summary>The middle one of three pages is open.</summary>
    [Theory]
    [InlineData(299, 1)]
    [InlineData(300, 2)]
    [InlineData(-300, 0)]
    public void A_long_swipe_turns_the_page(float distance, int page)
    {
        // Makes a parent with three children that each have the component, as the swiper finds
        // pages and toggles by their position below a parent.
        static Transform CreateThree<T>() where T : Component, new()
        {
            var parent = SceneObject.Create("Parent", UIManager.instance.MainCanvas.Transform).Transform;
            for (var i = 0; i < 3; i++)
                SceneObject.Create("Child", parent).Add<T>();

            return parent;
        }

        var swiper = SceneObject.Create("Pages").Add<MapOnDrag>();
        swiper.MapContent = CreateThree<Panel>();
        swiper.ToggleContent = CreateThree<Toggle>();
        // The toggle has to be on before the swiper is told, because it takes the open page from
        // the toggles. This makes page 1 the start.
        swiper.ToggleContent.Child(1).Owner.Get<Toggle>()!.IsOn = true;
        swiper.OnClickToggle();

        var pointer = new PointerEvent { Position = new Vector2(900, 0), PressPosition = new Vector2(900, 0) };
        swiper.OnBeginDrag(pointer);
        // A positive distance is a swipe to the left: 900 - 300 = 600 turns to page 2, while 299
        // is just too short. With -300 the pointer ends at 1200, and page 0 opens.
        pointer.Position -= new Vector2(distance, 0);
        swiper.OnDrag(pointer);
        swiper.OnEndDrag(pointer);
        Assert.Equal(page, swiper.PlaceNumber);
        // Single also fails if a second page is still active or none is.
        Assert.Equal(page, Enumerable.Range(0, 3).Single(i => swiper.MapContent.Child(i).Owner.Active));
        Assert.True(swiper.ToggleContent.Child(page).Owner.Get<Toggle>()!.IsOn);
    }
}
