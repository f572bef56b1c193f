using System.Drawing;
using System.Numerics;

namespace Ironveil.Tests;

/// <summary>The room list, and how the server's notices change it.</summary>
public class RoomListTests : LobbyFixture
{
    static object[] Entry(ushort id, byte mode = 9, byte count = 4, byte status = 0, bool late = true,
        bool isPrivate = false, string name = "Room") =>
        new ListedRoom(id)
        {
            Mode = mode,
            Name = name,
            Host = "Host" + id,
            Members = count,
            HasPassword = isPrivate,
            Status = status,
            CanJoinLate = late,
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
            Assert.All(column.Owner.GetAllBelow<Icon>(), i => Assert.True(AreaOf(column.Rect).Contains(AreaOf(i.Rect))));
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
        var list = Open(Entry(1), Entry(2, name: "Tutorial_Rractice_GameRoom"), Entry(3, late: false, isPrivate: true));
        Assert.True(UIManager.instance.IsOpen<Lobby_WaitingRoomUI>());
        SendFromLobby(KX_CREATEROOM_NOTICE, Entry(4, count: 8));
        SendFromLobby(KX_DELETEROOM_NOTICE, (ushort)1);
        SendFromLobby(KX_DELETEROOM_NOTICE, (ushort)77);
        SendFromLobby(KX_CREATEROOM_NOTICE, Entry(3, count: 1));
        Assert.Equal([4, 3], Order(list));
        Assert.False(Rows(list)[0].TitleText.ReadsTags);

        SendFromLobby(KX_CHANGEROOMTYPE_NOTICE, (ushort)3, (byte)1, (byte)0);
        SendFromLobby(KX_CHANGEROOMCOUNT_NOTICE, (byte)7, (ushort)3);
        SendFromLobby(KX_CHANGEINTRUDE_NOTICE, (ushort)3, false);
        SendFromLobby(KX_CHANGETEAMSWAP_NOTICE, (ushort)3, true);
        SendFromLobby(KX_CHANGEROOMORDER_NOTICE, (ushort)3, "Neo", "", (byte)0, 0, 0);
        SendFromLobby(KX_PLATFORM_CHANGETHIRDVIEW_NOTICE, (ushort)3, false);
        var row = Rows(list)[1];
        AssertParts.Equal(("11 - 3", "Team", "Room", "Neo", "7 / 8", "Waiting", "Not allowed", "OFF"),
            (row.LocationText.Value, row.ModeText.Value, row.TitleText.Value, row.LeaderText.Value,
                row.PersonnelText.Value, row.StateText.Value, row.IntrudeText.Value, row.Observer.Value));
        Assert.Equal(("Neo", 7, true),
            (list.Room_Dictionary[3].captain, list.Room_Dictionary[3].currentuser_count, row.info.room_teamswap));

        // A room whose status changes moves to the end.
        SendFromLobby(KX_CHANGEROOMSTATUS_NOTICE, (ushort)4, (byte)2);
        Assert.Equal([3, 4], Order(list));
        Wait();
        SendFromLobby(KX_ROOMLIST_ACK, (ushort)1, Entry(9));
        Assert.False(IsWaiting);
        Assert.Equal([9], Order(list));
        Assert.Equal([9], list.Room_Dictionary.Keys.Select(k => (int)k));
    }

    [Theory]
    [InlineData(9, 4, 0, false, false)]
    [InlineData(9, 8, 0, true, true)]
    [InlineData(9, 4, 1, true, true)]
    [InlineData(9, 4, 2, true, false)]
    [InlineData(9, 4, 2, false, true)]
    [InlineData(7, 4, 2, true, true)]
    [InlineData(9, 4, 9, false, false)]
    public void A_room_that_can_not_be_joined_is_shown_as_closed(byte mode, byte count, byte status,
        bool late, bool isClosed)
    {
        var row = Rows(Open(Entry(1, mode, count, status, late)))[0];
        Assert.Equal((isClosed, !isClosed), (row.roomOutObj.Active, row.Get<Button>()!.Interactable));
        SendFromLobby(KX_CHANGEROOMCOUNT_NOTICE, (byte)5, (ushort)1);
        Assert.Equal(isClosed && count != 8, row.roomOutObj.Active);
    }

    [Fact]
    public void Filters_move_matching_rooms_to_the_top()
    {
        var list = Open(Entry(1), Entry(2, mode: 1), Entry(3, status: 2), Entry(4, late: false),
            Entry(5, mode: 1, status: 2), Entry(6, status: 2, late: false), Entry(7));
        Assert.Equal([1, 2, 3, 4, 5, 6, 7], Order(list));
        list.OnClick_Filter_Status(1);
        Assert.Equal([7, 4, 2, 1, 3, 5, 6], Order(list));
        list.OnClick_Filter_GameMode(9);
        Assert.Equal([7, 4, 1, 6, 3, 2, 5], Order(list));
        list.OnClick_Filter_Intrusion(1);
        Assert.Equal([7, 1, 4, 3, 6, 2, 5], Order(list));
        SendFromLobby(KX_CREATEROOM_NOTICE, Entry(8));
        Assert.Equal([8, 7, 1, 4, 3, 6, 2, 5], Order(list));
        list.FilterReset();
        Assert.Equal([8, 7, 1, 4, 3, 6, 2, 5], Order(list));
        list.OnClick_SortStatus(2);
        Assert.Equal([6, 5, 3], Order(list)[..3]);
    }

    [Fact]
    public void A_double_click_joins_a_room()
    {
        var list = Open(Entry(1), Entry(2), Entry(3, isPrivate: true));
        var row = Rows(list)[1];
        row.OnClick_Select();
        Host.Run(1.6);
        row.OnClick_Select();
        Assert.Empty(Requests());
        row.OnClick_Select();
        Host.Run(1.3);
        list.password = "old";
        row.OnClick_Select();
        Assert.Equal(["KX_ENTERROOM_REQ 00000000000200"], Requests());
        Assert.Equal((2, true), (list.room_id, IsWaiting));

        // The selection follows its room to the end of the list, and is cleared when the room closes.
        SendFromLobby(KX_CHANGEROOMSTATUS_NOTICE, (ushort)2, (byte)2);
        Rows(list);
        Assert.Equal((2, 2), (list.selectRoomObj!.info.room_id, list.SelectRoomInfo.room_status));
        SendFromLobby(KX_DELETEROOM_NOTICE, (ushort)2);
        list.OnClick_GoRoom();
        AssertMessage(18, 1958);

        Rows(list)[1].OnClick_Select();
        list.RoomPrivateCheckOK("key");
        Assert.Equal(["KX_ENTERROOM_REQ 000000006B6579000300"], Requests());
    }

    [Fact]
    public void An_invitation_opens_its_room_once_the_list_has_arrived()
    {
        var list = Open(Entry(1), Entry(2));
        var lobby = UIManager.instance.GetUI<Lobby_MainUI>(true)!;
        Rows(list)[0].OnClick_Select();
        lobby.inviteGoRoom = true;
        lobby.inviteRoomID = 5;
        list.InviteGoRoomInfo(5, "key");
        SendFromLobby(KX_ROOMLIST_ACK, (ushort)2, Entry(1, status: 1), Entry(5, isPrivate: true));
        Assert.Equal(["KX_ENTERROOM_REQ 000000006B6579000500"], Requests());
        Assert.Equal(8, lobby.inviteMaxUser);

        SendFromLobby(KX_ROOMLIST_ACK, (ushort)1, Entry(1));
        AssertMessage(18, 2027);
        Assert.False(lobby.inviteGoRoom);
    }

    [Fact]
    public void Practice_needs_no_room_of_other_players()
    {
        Open().OnClick_GoPracticeRoom();
        Assert.Equal(["KX_CREATEROOM_REQ 07" + Convert.ToHexString("Tutorial_Rractice_GameRoom"u8) + "00" + "01010000"
            + "00" + "0000000000"], Requests());
        Assert.True(IsWaiting);
    }
}
