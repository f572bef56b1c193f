using System.Drawing;
using System.Numerics;

using static Ironveil.Client.EGameModeType;

namespace Ironveil.Tests;

/// <summary>The room list, and how the server's notices change it.</summary>
public class RoomListTests : LobbyFixture
{
    /// <summary>The status of a room in messages.</summary>
    const byte Waiting = 0, Loading = 1, Playing = 2, Unknown = 9;

    /// <summary>A room for 8 players.</summary>
    static object[] Entry(ushort id, EGameModeType mode = MODETYPE_TEAMSLAYER, byte members = 4, byte status = Waiting,
        bool canJoinLate = true, bool isPrivate = false, string name = "Room") =>
        new ListedRoom(id)
        {
            Mode = (byte)mode,
            Name = name,
            Host = "Host" + id,
            Members = members,
            HasPassword = isPrivate,
            Status = status,
            CanJoinLate = canJoinLate,
            HostEmblem = 332,
            HostTitle = 390,
        }.Fields;

    Lobby_WaitingRoomUI Open(params object[][] rooms)
    {
        Wait();
        SendFromLobby(KX_ROOMLIST_ACK, (ushort)rooms.Length, rooms);
        Host.Step();
        Assert.False(IsWaiting);
        return UIManager.instance.GetUI<Lobby_WaitingRoomUI>(false)!;
    }

    /// <summary>The rows that the player sees, from top to bottom.</summary>
    List<WaitingRoomOBJ> Rows(Lobby_WaitingRoomUI list)
    {
        Host.Step();
        return list.roomListParentTrans.Owner.GetAllBelow<WaitingRoomOBJ>();
    }

    int[] Order(Lobby_WaitingRoomUI list) => Rows(list).Select(r => (int)r.info.room_id).ToArray();

    [Theory]
    [InlineData(TLanguageManager.Language.English)]
    [InlineData(TLanguageManager.Language.Thai)]
    [InlineData(TLanguageManager.Language.Filipino)]
    public void The_column_names_fit_beside_the_focus_frames_of_the_column_buttons(TLanguageManager.Language language)
    {
        const float frameMargin = 6;
        TLanguageManager.ChangeLanguage(language);
        var list = Open(Entry(1));
        Host.Step();
        // The two buttons that sort the list stand in the row of column names, above the rooms.
        var rows = list.roomListParentTrans.Owner.GetAbove<ScrollView>()!;
        var columns = rows.Owner.Parent!.GetAllBelow<Button>()
            .Where(b => b.Owner.GetAllBelow<Icon>().Any(i => i.Symbol == "sort"))
            .ToList();
        Assert.Equal(2, columns.Count);
        foreach (var column in columns)
        {
            var frame = AreaOf(column.Rect);
            frame.Inflate(frameMargin, frameMargin);
            var others = column.Owner.Parent!.GetAllBelow<Text>().Where(t => !t.Owner.IsWithin(column.Owner)).ToList();
            Assert.All([rows.Rect, .. others.Select(t => t.Rect)], r => Assert.False(frame.IntersectsWith(AreaOf(r))));
            Assert.All(others, t => Assert.True(t.PreferredSize.X <= t.Rect.Size.X, $"{t.Value} is cut off"));
            var button = AreaOf(column.Rect);
            Assert.All(column.Owner.GetAllBelow<Icon>(), icon => Assert.True(button.Contains(AreaOf(icon.Rect))));
        }
    }

    static RectangleF AreaOf(UiRect rect)
    {
        var corner = rect.ToScreen(new Vector2(rect.MinX, rect.MinY));
        return new RectangleF(corner.X, corner.Y, rect.Size.X, rect.Size.Y);
    }

    [Fact]
    public void Rooms_appear_change_and_disappear()
    {
        TLanguageManager.ChangeLanguage(TLanguageManager.Language.English);
        User.my_channel = 11;
        const ushort room1 = 1, room3 = 3, room4 = 4, unknownRoom = 77;
        // The second room has the name of practice rooms, which are not listed.
        var list = Open(Entry(room1), Entry(2, name: "Tutorial_Rractice_GameRoom"),
            Entry(room3, canJoinLate: false, isPrivate: true));
        Assert.True(UIManager.instance.IsOpen<Lobby_WaitingRoomUI>());
        SendFromLobby(KX_CREATEROOM_NOTICE, Entry(room4, members: 8));
        SendFromLobby(KX_DELETEROOM_NOTICE, room1);
        SendFromLobby(KX_DELETEROOM_NOTICE, unknownRoom);
        // A room that is sent again replaces its row and moves to the end.
        SendFromLobby(KX_CREATEROOM_NOTICE, Entry(room3, members: 1));
        Assert.Equal([room4, room3], Order(list));
        Assert.False(Rows(list)[0].TitleText.ReadsTags);

        const byte members = 7, unusedByte = 0;
        const bool canJoinLate = false, swapsTeams = true, hasAutoFire = false;
        SendFromLobby(KX_CHANGEROOMTYPE_NOTICE, room3, (byte)MODETYPE_TEAM, unusedByte);
        SendFromLobby(KX_CHANGEROOMCOUNT_NOTICE, members, room3);
        SendFromLobby(KX_CHANGEINTRUDE_NOTICE, room3, canJoinLate);
        SendFromLobby(KX_CHANGETEAMSWAP_NOTICE, room3, swapsTeams);
        SendFromLobby(KX_CHANGEROOMORDER_NOTICE, room3, "Neo", "", unusedByte, 0, 0);
        // Despite their names, this notice and the text "Observer" are about auto fire.
        SendFromLobby(KX_PLATFORM_CHANGETHIRDVIEW_NOTICE, room3, hasAutoFire);
        var row = Rows(list)[1];
        AssertParts.Equal(("11 - 3", "Team", "Room", "Neo", "7 / 8", "Waiting", "Not allowed", "OFF"),
            (row.LocationText.Value, row.ModeText.Value, row.TitleText.Value, row.LeaderText.Value,
                row.PersonnelText.Value, row.StateText.Value, row.IntrudeText.Value, row.Observer.Value));
        Assert.Equal(("Neo", 7, true),
            (list.Room_Dictionary[room3].captain, list.Room_Dictionary[room3].currentuser_count,
                row.info.room_teamswap));

        // A room whose status changes moves to the end.
        SendFromLobby(KX_CHANGEROOMSTATUS_NOTICE, room4, Playing);
        Assert.Equal([room3, room4], Order(list));
        Wait();
        const ushort roomCount = 1;
        SendFromLobby(KX_ROOMLIST_ACK, roomCount, Entry(9));
        Assert.False(IsWaiting);
        Assert.Equal([9], Order(list));
        Assert.Equal([9], list.Room_Dictionary.Keys.Select(k => (int)k));
    }

    [Theory]
    [InlineData(MODETYPE_TEAMSLAYER, 4, Waiting, false, false)]
    [InlineData(MODETYPE_TEAMSLAYER, 8, Waiting, true, true)]
    [InlineData(MODETYPE_TEAMSLAYER, 4, Loading, true, true)]
    [InlineData(MODETYPE_TEAMSLAYER, 4, Playing, true, false)]
    [InlineData(MODETYPE_TEAMSLAYER, 4, Playing, false, true)]
    [InlineData(MODETYPE_TRAINING, 4, Playing, true, true)]
    [InlineData(MODETYPE_TEAMSLAYER, 4, Unknown, false, false)]
    public void A_room_that_can_not_be_joined_is_shown_as_closed(EGameModeType mode, byte members, byte status,
        bool canJoinLate, bool isClosed)
    {
        const ushort room = 1;
        var row = Rows(Open(Entry(room, mode, members, status, canJoinLate)))[0];
        Assert.Equal((isClosed, !isClosed), (row.roomOutObj.Active, row.Get<Button>()!.Interactable));

        // A full room opens again when players leave it.
        var wasFull = members == 8;
        const byte remainingMembers = 5;
        SendFromLobby(KX_CHANGEROOMCOUNT_NOTICE, remainingMembers, room);
        Assert.Equal(isClosed && !wasFull, row.roomOutObj.Active);
    }

    [Fact]
    public void Filters_move_matching_rooms_to_the_top()
    {
        var list = Open(Entry(1), Entry(2, MODETYPE_TEAM), Entry(3, status: Playing), Entry(4, canJoinLate: false),
            Entry(5, MODETYPE_TEAM, status: Playing), Entry(6, status: Playing, canJoinLate: false), Entry(7));
        Assert.Equal([1, 2, 3, 4, 5, 6, 7], Order(list));

        // Matching rooms move to the top one by one, always from room 1 to room 7, so the last of them ends up first.
        list.OnClick_Filter_Status((int)FILTER_STATE.WAITING);
        Assert.Equal([7, 4, 2, 1, 3, 5, 6], Order(list));
        // Rooms 7, 4 and 1 match both filters, 6 and 3 only the mode, and 2 only the status.
        list.OnClick_Filter_GameMode((int)FILTER_GAMEMODE.TEAMDEATHMATCH);
        Assert.Equal([7, 4, 1, 6, 3, 2, 5], Order(list));
        // Only rooms with the right mode move: 7 and 1 match everything, 4 the status, 3 late joining, and 6 neither.
        list.OnClick_Filter_Intrusion((int)FILTER_INTRUSION.POSSIBLE);
        Assert.Equal([7, 1, 4, 3, 6, 2, 5], Order(list));
        SendFromLobby(KX_CREATEROOM_NOTICE, Entry(8));
        Assert.Equal([8, 7, 1, 4, 3, 6, 2, 5], Order(list));
        list.FilterReset();
        Assert.Equal([8, 7, 1, 4, 3, 6, 2, 5], Order(list));
        const int playingFirst = 2;
        list.OnClick_SortStatus(playingFirst);
        Assert.Equal([6, 5, 3], Order(list)[..3]);
    }

    [Fact]
    public void A_double_click_joins_a_room()
    {
        const ushort room = 2, privateRoom = 3;
        var list = Open(Entry(1), Entry(room), Entry(privateRoom, isPrivate: true));
        var row = Rows(list)[1];
        // The clicks may be up to 1.5 seconds apart, so the second one comes too late. It still ends the pair, and the
        // third one begins a new one.
        row.OnClick_Select();
        Host.Run(1.6);
        row.OnClick_Select();
        Assert.Empty(Requests());
        row.OnClick_Select();
        Host.Run(1.3);
        list.password = "old";
        row.OnClick_Select();
        Assert.Equal([JoinRequest(room, password: "")], Requests());
        Assert.Equal((room, true), (list.room_id, IsWaiting));

        // The selection follows its room to the end of the list, and is cleared when the room closes.
        SendFromLobby(KX_CHANGEROOMSTATUS_NOTICE, room, Playing);
        Rows(list);
        Assert.Equal((room, Playing), (list.selectRoomObj!.info.room_id, list.SelectRoomInfo.room_status));
        SendFromLobby(KX_DELETEROOM_NOTICE, room);
        list.OnClick_GoRoom();
        const int chooseAnotherRoom = 1958;
        AssertMessage(Texts.Notice, chooseAnotherRoom);

        ForgetRequests();
        Rows(list)[1].OnClick_Select();
        list.RoomPrivateCheckOK("key");
        Assert.Equal([JoinRequest(privateRoom, "key")], Requests());
    }

    static string JoinRequest(ushort room, string password)
    {
        const int unused = 0;
        return $"KX_ENTERROOM_REQ {Payload.Hex(unused, password, room)}";
    }

    [Fact]
    public void An_invitation_opens_its_room_once_the_list_has_arrived()
    {
        const ushort invitedRoom = 5, one = 1, two = 2;
        var list = Open(Entry(1), Entry(2));
        var lobby = UIManager.instance.GetUI<Lobby_MainUI>(true)!;
        Rows(list)[0].OnClick_Select();
        lobby.inviteGoRoom = true;
        lobby.inviteRoomID = invitedRoom;
        list.InviteGoRoomInfo(invitedRoom, "key");
        SendFromLobby(KX_ROOMLIST_ACK, two, Entry(1, status: Loading), Entry(invitedRoom, isPrivate: true));
        Assert.Equal([JoinRequest(invitedRoom, "key")], Requests());
        Assert.Equal(8, lobby.inviteMaxUser);

        // A click before the room opens could enter it a second time.
        const int unused = 0;
        const byte accepted = 0;
        Assert.True(IsWaiting);
        SendFromLobby(KX_ENTERROOM_ACK, unused, accepted, unused);
        Assert.True(IsWaiting);
        Requests();

        SendFromLobby(KX_ROOMLIST_ACK, one, Entry(1));
        const int roomIsGone = 2027;
        AssertMessage(Texts.Notice, roomIsGone);
        Assert.False(lobby.inviteGoRoom);
    }

    [Fact]
    public void Practice_needs_no_room_of_other_players()
    {
        Open().OnClick_GoPracticeRoom();
        const byte players = 1, titleColour = 0;
        const bool autoFire = true, thirdPerson = false, isPrivate = false, hasSpectators = false;
        const bool canJoinLate = false, swapsTeams = false;
        const string password = "", spectatorPassword = "";
        var fields = Payload.Hex((byte)MODETYPE_TRAINING, "Tutorial_Rractice_GameRoom", players, autoFire, thirdPerson,
            isPrivate, password, titleColour, hasSpectators, spectatorPassword, canJoinLate, swapsTeams);
        Assert.Equal([$"KX_CREATEROOM_REQ {fields}"], Requests());
        Assert.True(IsWaiting);
    }
}
