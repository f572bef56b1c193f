using System.Numerics;
using static Ironveil.Tests.Payload;

namespace Ironveil.Tests;

/// <summary>The popups for creating a room, entering its password and choosing its map.</summary>
public class RoomPopupTests : LobbyFixture
{
    Popup_CreateRoomUI Create(CHANNEL_TYPE channel = CHANNEL_TYPE.CT_GENERAL)
    {
        User.my_channel_type = (int)channel;
        UIManager.instance.Open<Popup_CreateRoomUI>();
        var popup = UIManager.instance.GetUI<Popup_CreateRoomUI>(false)!;
        popup.room_name.Text = "Night";
        return popup;
    }

    /// <summary>
    /// Checks the request: mode, players, auto fire, private, password, spectators, late joining, team swap.
    /// </summary>
    void AssertAsked(byte mode, byte count, bool autoFire, bool isPrivate, string password,
        bool hasSpectators, bool late, bool swap)
    {
        Assert.Equal(["KX_CREATEROOM_REQ " + Hex(mode, "Night", count, autoFire, true, isPrivate, password, (byte)0,
            hasSpectators, "", late, swap)], Requests());
        Assert.Equal(count, Room.max_user_count);
        Assert.True(IsWaiting);
        UIManager.instance.GetUI<Popup_CreateRoomUI>(false)!.OnClose();
        Assert.False(IsWaiting);
    }

    [Fact]
    public void Each_channel_has_default_room_settings()
    {
        var popup = Create();
        popup.OnClick_CreateRoom();
        AssertAsked(9, 10, true, false, "", false, true, false);
        Create(CHANNEL_TYPE.CT_CLAN_CHANNEL).OnClick_CreateRoom();
        AssertAsked(2, 16, true, false, "", false, false, false);

        popup = Create(CHANNEL_TYPE.CT_RANK_CHANNEL);
        popup.OnClick_AutoFireOnOff(false);
        AssertMessage(18, 1618);
        popup.OnClick_CreateRoom();
        AssertAsked(9, 10, true, false, "", false, true, false);
    }

    [Fact]
    public void A_room_is_created_as_chosen_and_the_next_one_with_defaults()
    {
        var popup = Create();
        popup.OnClick_GameMaxCount(1);
        popup.OnClick_Team_Swap(true);
        popup.OnClick_AutoFireOnOff(false);
        popup.OnClick_Intrude(false);
        popup.OnClick_PublicORPrivate(true);
        popup.OnClick_CreateRoom();
        AssertMessage(1961, 1975);
        popup.room_Password.Text = "key";
        popup.OnClick_CreateRoom();
        AssertAsked(9, 4, false, true, "key", false, false, true);

        // The room is public after all, so the password isn't sent.
        popup = Create();
        popup.OnClick_PublicORPrivate(true);
        popup.room_Password.Text = "key";
        popup.OnClick_PublicORPrivate(false);
        popup.room_name.Text = "";
        popup.OnClick_CreateRoom();
        AssertMessage(1961, 1962);
        popup.room_name.Text = "Night";
        popup.OnClick_CreateRoom();
        AssertAsked(9, 10, true, false, "", false, true, false);
    }

    [Fact]
    public void Spectators_get_the_last_slots_and_their_room_is_full_size()
    {
        var popup = Create();
        popup.OnClick_OBserver(true);
        popup.OnClick_GameMaxCount(0);
        popup.OnClick_Intrude(true);
        Assert.True(popup.norGameMaxCountBtn[4].IsSelected);
        popup.OnClick_CreateRoom();
        AssertAsked(9, 16, true, false, "", true, false, false);

        Create().OnClick_CreateRoom();
        AssertAsked(9, 10, true, false, "", false, true, false);
    }

    [Fact]
    public void Some_modes_have_their_own_settings()
    {
        var popup = Create();
        popup.OnClick_GameType(31);
        Assert.Equal((16, true, false),
            (popup.max_count, popup.norGameMaxCountBtn16.Owner.IsShown, popup.norGameMaxCountBtn[0].Owner.IsShown));
        popup.OnClick_GameType(14);
        popup.OnClick_AutoFireOnOff(true);
        Assert.False(popup.autoFire || popup.norGameMaxCountBtn16.Owner.IsShown);
    }

    [Fact]
    public void A_private_room_asks_for_its_password()
    {
        SendFromLobby(KX_ROOMLIST_ACK, (ushort)1, new ListedRoom(3) { Members = 1, HasPassword = true }.Fields);
        var list = UIManager.instance.GetUI<Lobby_WaitingRoomUI>(false)!;
        list.Select(list.roomList[0]);
        list.OnClick_GoRoom();
        var popup = UIManager.instance.GetUI<Popup_RoomPasswordUI>(false)!;
        popup.OnClick_OK();
        AssertMessage(1953, 1975);
        Assert.Empty(Requests());
        popup.password.Text = "key";
        popup.OnClick_OK();
        Assert.Equal(["KX_ENTERROOM_REQ " + Hex(0, "key", (ushort)3)], Requests());
        Assert.Equal(("", false), (popup.password.Text, popup.Owner.IsShown));
    }

    Popup_SelectMapUI ChooseMap(byte mode, byte map)
    {
        var room = UIManager.instance.GetUI<Lobby_EnterRoomUI>(true)!;
        room.modeNum = (EGameModeType)mode;
        Room.map = map;
        room.OnClick_MapChange();
        return UIManager.instance.GetUI<Popup_SelectMapUI>(false)!;
    }

    [Theory]
    [InlineData(0)]
    [InlineData(9)]
    [InlineData(1, 4, 5, 6, 9, 10)]
    [InlineData(2, 5, 6, 9, 10)]
    public void Some_modes_exclude_maps(byte mode, params int[] blocked)
    {
        // Maps that one mode excludes are available again in the next.
        ChooseMap(1, 4).OnClose();
        var popup = ChooseMap(mode, 4);
        Assert.Equal(blocked,
            Enumerable.Range(0, popup.mapOption.Length).Where(i => !popup.mapOption[i].mapButton.Interactable));
    }

    [Fact]
    public void The_map_list_opens_at_the_current_map_and_scrolls_by_pages()
    {
        var popup = ChooseMap(9, 57);
        popup.OnClick_MapSelectOK();
        Assert.Equal(["KX_CHANGEGAMEMAP_REQ 39"], Requests());

        popup = ChooseMap(9, 4);
        Assert.Equal(0, popup.slot.AnchoredPosition.X);
        for (var i = 0; i < 4; i++)
            popup.OnClick_MapSlotMove(true);

        Host.Run(0.2);
        Assert.InRange(popup.slot.AnchoredPosition.X, -1000, -200);
        Host.Run(1.5);
        Assert.Equal(-4320, popup.slot.AnchoredPosition.X);
        popup.OnClick_MapSelect(10);
        popup.OnClick_MapSlotMove(false);
        popup.OnClick_MapSelectOK();
        Assert.Equal(["KX_CHANGEGAMEMAP_REQ 3D"], Requests());
        Assert.Equal(-2880, popup.slot.AnchoredPosition.X);
        Assert.Equal(-720, ChooseMap(9, 57).slot.AnchoredPosition.X);
    }

    [Theory]
    [InlineData(299, 1)]
    [InlineData(300, 2)]
    [InlineData(-300, 0)]
    public void A_long_swipe_turns_the_page(float way, int page)
    {
        static Transform Three<T>() where T : Component, new()
        {
            var parent = SceneObject.Create("Parent", UIManager.instance.MainCanvas.Transform).Transform;
            for (var i = 0; i < 3; i++)
                SceneObject.Create("Child", parent).Add<T>();

            return parent;
        }

        var swiper = SceneObject.Create("Pages").Add<MapOnDrag>();
        swiper.MapContent = Three<Panel>();
        swiper.ToggleContent = Three<Toggle>();
        swiper.ToggleContent.Child(1).Owner.Get<Toggle>()!.IsOn = true;
        swiper.OnClickToggle();

        var pointer = new PointerEvent { Position = new Vector2(900, 0), PressPosition = new Vector2(900, 0) };
        swiper.OnBeginDrag(pointer);
        pointer.Position -= new Vector2(way, 0);
        swiper.OnDrag(pointer);
        swiper.OnEndDrag(pointer);
        Assert.Equal(page, swiper.PlaceNumber);
        Assert.Equal(page, Enumerable.Range(0, 3).Single(i => swiper.MapContent.Child(i).Owner.Active));
        Assert.True(swiper.ToggleContent.Child(page).Owner.Get<Toggle>()!.IsOn);
    }
}
