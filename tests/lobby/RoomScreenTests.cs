namespace Ironveil.Tests;

/// <summary>The room screen before a match, as the server's messages change it and as the player uses it.</summary>
public class RoomScreenTests : LobbyFixture
{
    const ushort Neo = 5;

    readonly Lobby_EnterRoomUI room;

    public RoomScreenTests()
    {
        User.id = Neo;
        TLanguageManager.ChangeLanguage(TLanguageManager.Language.English);
        UIManager.instance.Open<Lobby_MainUI>();
        room = UIManager.instance.GetUI<Lobby_EnterRoomUI>(true)!;
        Room.room_id = 4;
        Room.max_user_count = 8;
        var loadout = new KX_WARE();
        loadout.iware[0] = 11;
        User.kx_ware.Add(loadout);
        User.kx_item[11] = new KX_ITEM { iasn = 11, itemcode = "A011" };
    }

    static object[] Member(byte place, ushort id, bool isHost = false, byte ready = 0) =>
    [
        place, id, id == Neo ? "Neo" : "Guest" + id, "", "", "", (byte)0, "", (byte)3, false, (ushort)1, 0u,
        0u, (byte)0, isHost, ready,
        false, 0, 1, 2, 0, 1, (byte)0, 0, false,
    ];

    void Enter(byte mode, params object[][] members) => Enter(mode, 57, false, members);

    void Enter(byte mode, byte map, bool hasSpectators, params object[][] members)
    {
        SendFromLobby(KX_USERLISTINROOM_ACK, (byte)members.Length, members, mode, (byte)100, true, false, true, map,
            false, hasSpectators);
        Host.Step();
        Requests();
    }

    /// <summary>The players in the slots, as shown on the screen.</summary>
    string Seats()
    {
        Host.Step();
        return string.Join(' ', room.slotList.SelectMany((slot, i) => slot.GetAllBelow<PlayerSlotData>()
            .Select(r => $"{i}:{r.userdata.id}")));
    }

    PlayerSlotData Row(ushort id) => room.slotObjs.Single(r => r.Owner.IsShown && r.userdata.id == id);

    static string Marks(PlayerSlotData row) => string.Concat(
        new[] { row.readyObj, row.inGameObj, row.inventoryObj, row.waitingObj,
            row.captainObj }.Select(o => o.Active ? '1' : '0'));

    /// <summary>
    /// The setting in the given place for the room's mode: the win condition, or whether the teams swap sides.
    /// </summary>
    DropDown Setting(int place) => room.gameModeOption[(int)room.modeNum]!.onDropDown[place]!;

    bool Shows(int control) => room.captainOnOffObj[control].IsShown;

    [Fact]
    public void The_back_key_closes_the_popups_after_a_match_one_by_one()
    {
        Enter(1, Member(0, Neo, isHost: true));
        room.ResultSetting_Rank(0, 1);
        room.ResultSetting_SupplyKey(2);
        var input = new ScriptedInput();
        foreach (var next in new[] { nameof(Popup_RankUPUI), nameof(Popup_SupplyKeyAcquisition), null })
        {
            Host.Step();
            Assert.Equal(next, UIManager.instance.TopPopup()?.GetType().Name);
            input.Press(Key.Escape);
            Host.Step();
            input.Release(Key.Escape);
        }
    }

    [Fact]
    public void Members_join_move_and_leave()
    {
        Enter(9, Member(0, Neo, isHost: true), Member(3, 6));
        Assert.Equal("0:5 3:6", Seats());
        SendFromLobby(KX_ENTERROOM_NOTICE, new NewMember(7, "Guest7", Slot: 2).Fields);
        SendFromLobby(KX_USERLOCATION_ACK, (byte)0, (ushort)6, (byte)5);
        Assert.Equal("0:5 2:7 5:6", Seats());
        Assert.Equal(("1", "2"), (room.memberCounts[0].Value, room.memberCounts[1].Value));
        Assert.Equal([false, true, false, true, true, false, true, true],
            room.slotOptions[..8].Select(s => s.button.Owner.IsShown));
        Assert.True(room.slotOptions[8].OffImage.IsShown);

        // A closed slot, a taken one and a free one.
        room.ChangeSlot(9);
        room.ChangeSlot(2);
        Assert.Empty(Requests());
        room.ChangeSlot(3);
        Assert.Equal(["KX_USERLOCATION_REQ 03"], Requests());

        Row(6).OnClick_PlayerObject();
        Assert.Equal((6, true), (room.selectuser_id, Row(6).profileButton.Active));
        SendFromLobby(KX_LEAVEROOM_NOTICE, (ushort)6);
        Assert.Equal(("0:5 2:7", 0), (Seats(), room.selectuser_id));
        SendFromLobby(KX_PLATFORM_UPDATE_COUNTRY_CODE_NOTICE, (ushort)7, 4);
        SendFromLobby(KX_GAMEREADY_NOTICE, (ushort)7, (byte)1);
        Assert.EndsWith("Flag_4", Row(7).countryImage.Sprite!.Name);
    }

    [Theory]
    [InlineData(0, "00000", "00001")]
    [InlineData(1, "10000", "00001")]
    [InlineData(2, "01000", "01001")]
    [InlineData(4, "01000", "01001")]
    [InlineData(5, "00100", "00101")]
    [InlineData(6, "00010", "00011")]
    [InlineData(9, "10000", "00001")]
    public void A_member_s_status_is_shown(byte status, string guest, string host)
    {
        Enter(9, Member(0, Neo, isHost: true, ready: 1), Member(1, 6, ready: 1));
        SendFromLobby(KX_GAMEREADY_NOTICE, (ushort)6, status);
        SendFromLobby(KX_GAMEREADY_NOTICE, Neo, status);
        Assert.Equal((guest, host), (Marks(Row(6)), Marks(Row(Neo))));
    }

    [Fact]
    public void A_long_name_hides_the_title()
    {
        Enter(9, Member(0, Neo, isHost: true), Member(1, 6));
        Assert.True(Row(6).titleImage.Owner.Active);
        SendFromLobby(KX_PLATFORM_CHANGENICKNAME_NOTICE, (ushort)6, "WWWWWWWWWWWWWWWWWWWWWWWW");
        Host.Step();
        var row = Row(6);
        Assert.False(row.titleImage.Owner.Active);
        SendFromLobby(KX_GAMEREADY_NOTICE, (ushort)6, (byte)1);
        row.OnClick_PlayerObject();
        Host.Step();
        Assert.True(row.countryImage.Rect.ToScreen(new(row.countryImage.Rect.MaxX,
            0)).X < row.profileButton.Get<Button>()!.Rect.ToScreen(new(-64, 0)).X);
        SendFromLobby(KX_PLATFORM_CHANGENICKNAME_NOTICE, (ushort)6, "W");
        row.OnClick_PlayerObject();
        Host.Step();
        Assert.True(row.titleImage.Owner.Active);
    }

    [Fact]
    public void A_new_host_gets_the_host_s_controls_and_the_old_one_loses_them()
    {
        Enter(9, Member(0, 6, isHost: true), Member(1, Neo), Member(2, 7));
        AssertParts.Equal((false, true, false, true), (Shows(0), Shows(1), Shows(2), Shows(4)));
        Assert.False(room.uiGameType.Interactable);
        SendFromLobby(KX_CHANGEORDER_NOTICE, Neo, false);
        AssertParts.Equal((true, false, true, true), (Shows(0), Shows(1), Shows(2), Shows(4)));
        Assert.True(room.uiGameType.Interactable);
        Assert.Equal(("00001", "00000"), (Marks(Row(Neo)), Marks(Row(6))));
        var start = room.captainOnOffObj[0].Get<Button>()!;
        Assert.False(start.Interactable);
        Host.Run(1.1);
        Assert.True(start.Interactable);

        SendFromLobby(KX_CHANGEORDER_NOTICE, (ushort)7, false);
        Assert.Equal((false, true, false), (Shows(0), Shows(1), room.uiGameType.Interactable));
        Assert.Equal(("00000", "00001"), (Marks(Row(Neo)), Marks(Row(7))));
    }

    [Fact]
    public void Ready_is_requested_once_and_shown_when_it_is_confirmed()
    {
        Enter(9, Member(0, 6, isHost: true), Member(1, Neo));
        room.OnClick_Ready();
        room.OnClick_Ready();
        Assert.Equal(["KX_GAMEREADY_REQ 00000100"], Requests());
        Assert.True(Shows(1));
        SendFromLobby(KX_GAMEREADY_ACK, (byte)0, (byte)0, (byte)1, (byte)0);
        Assert.Equal((false, true, "10000"), (Shows(1), Shows(3), Marks(Row(Neo))));

        // It doesn't matter that others are in their inventory.
        SendFromLobby(KX_GAMEREADY_NOTICE, (ushort)6, (byte)5);
        room.OnClick_Ready();
        Assert.Equal(["KX_GAMEREADY_REQ 00000000"], Requests());
        room.OnUnanswered();
        room.OnClick_Ready();
        Assert.Equal(["KX_GAMEREADY_REQ 00000100"], Requests());
    }

    /// <summary>
    /// The slots of the host, who is first, and of the others. A negative slot means that the player is not ready.
    /// </summary>
    [Theory]
    [InlineData(9, 0, 0, 1, 2)]
    [InlineData(9, 1948, 0, 1, 2, 4)]
    [InlineData(9, 1948, 0, 2)]
    [InlineData(9, 1949, 1, 3)]
    [InlineData(9, 1949, 1, 0, 3, 5)]
    [InlineData(9, 1956, 0, -1)]
    [InlineData(9, 1957, 0)]
    [InlineData(0, 0, 0, 2, 4)]
    [InlineData(0, 1956, 0, 2, -4)]
    [InlineData(7, 0, 0)]
    [InlineData(31, 0, 0, -2)]
    public void A_match_starts_when_all_are_ready_and_the_teams_are_even(byte mode, int reason, params int[] places)
    {
        Enter(mode, places.Select((p, i) =>
            Member((byte)Math.Abs(p), (ushort)(Neo + i), isHost: i == 0, ready: (byte)(p < 0 ? 0 : 1))).ToArray());
        room.GameServer_GameStart_Req();
        AssertMessage(1955, reason);
        Assert.Equal(reason == 0 ? ["KX_GAMESTART_REQ"] : [], Requests());
        Assert.Equal(reason == 0, IsWaiting);
    }

    [Theory]
    [InlineData(1, true)]
    [InlineData(9, false)]
    public void Spectators_count_for_their_team_only_in_point_modes(byte mode, bool starts)
    {
        Enter(mode, 4, true, Member(0, Neo, isHost: true), Member(1, 6, ready: 1), Member(12, 7, ready: 1),
            Member(14, 8, ready: 1));
        room.GameServer_GameStart_Req();
        Assert.Equal(starts ? ["KX_GAMESTART_REQ"] : [], Requests());
        Assert.True(room.ObserverBack.IsShown);
    }

    [Fact]
    public void A_player_joins_a_running_match_on_the_smaller_team()
    {
        Enter(9, Member(0, 6, isHost: true), Member(2, Neo));
        SendFromLobby(KX_GAMEROOMSTATUS_NOTICE, (byte)1);
        Assert.Equal((true, false, true), (Shows(0), Shows(1), Shows(4)));
        Host.Step();
        Assert.Equal("Join", room.startCaption.m_text!.Value);
        SendFromLobby(KX_GAMEROOMSTATUS_NOTICE, (byte)2);
        Host.Run(1.1);
        Assert.True(room.captainOnOffObj[0].Get<Button>()!.Interactable);
        room.GameServer_GameStart_Req();
        AssertMessage(1955, 1948);
        SendFromLobby(KX_USERLOCATION_ACK, (byte)0, Neo, (byte)1);
        Assert.Empty(Requests());
        room.GameServer_GameStart_Req();
        Assert.Equal(["KX_INTRUSIONMODE_REQ 000000"], Requests());

        // The match ends without the player.
        SendFromLobby(KX_ALLUSERSTATE_NOTICE, (byte)1, (ushort)6, (byte)3);
        SendFromLobby(KX_GAMEEND_ACK);
        Assert.Equal((false, true, "00001"), (Shows(0), Shows(1), Marks(Row(6))));
    }

    [Fact]
    public void A_member_can_join_a_match_that_the_room_list_does_not_show_yet()
    {
        var list = Show<Lobby_WaitingRoomUI>();
        list.Add_Room_Dictionary(new Room_Info
        {
            room_id = 4,
            room_name = "Evening match",
            captain = "Guest6",
            maxuser_count = 8,
        });
        list.Select(list.roomList[0]);
        Enter(0, Member(0, 6, isHost: true), Member(1, Neo));
        SendFromLobby(KX_CHANGEINTRUDE_ACK, false);
        SendFromLobby(KX_GAMEROOMSTATUS_NOTICE, (byte)1);
        SendFromLobby(KX_GAMEROOMSTATUS_NOTICE, (byte)2);
        Host.Run(1.1);
        Assert.True(room.captainOnOffObj[0].Get<Button>()!.Interactable);
        Requests();
        room.GameServer_GameStart_Req();
        Assert.Equal(["KX_INTRUSIONMODE_REQ 000000"], Requests());
        SendFromLobby(KX_INTRUSIONMODE_ACK, (byte)1);
        AssertMessage(18, 1959);
    }

    [Fact]
    public void Sniper_rooms_require_a_sniper_rifle_in_every_loadout()
    {
        CSVManager.instance.ReadAllCsv();
        var other = new KX_WARE();
        other.iware[0] = 12;
        User.kx_ware.Insert(0, other);
        var rifle = CSVManager.instance.GetStringItem(CSVManager.CSVList.Weapon, "GROUP", "117", "ITEMCODE")!;
        User.kx_item[12] = new KX_ITEM { iasn = 12, itemcode = rifle };
        Enter(14, Member(0, 6, isHost: true), Member(1, Neo));
        room.OnClick_Ready();
        AssertMessage(1765, 3322);
        User.kx_ware.RemoveAt(1);
        room.OnClick_Ready();
        Assert.Equal(["KX_GAMEREADY_REQ 00000100"], Requests());

        // A missing loadout counts as the first one.
        User.weaponType = 3;
        User.kx_ware[0].iware[0] = 0;
        SendFromLobby(KX_GAMEREADY_ACK, (byte)0, (byte)0, (byte)1, (byte)0);
        room.OnClick_Ready();
        AssertMessage(1765, 1766);
    }

    [Fact]
    public void The_host_s_changes_apply_once_the_server_accepts_them()
    {
        Enter(9, Member(0, Neo, isHost: true));
        void Pick(DropDown list, int entry)
        {
            list.Open();
            var entries = list.Owner.GetAllBelow<Button>();
            entries[entry].Clicked.Raise();
        }

        Pick(room.uiGameType, 1);
        Pick(Setting(0), 1);
        Pick(Setting(1), 0);
        Assert.Equal(["KX_CHANGEGAMETYPE_REQ 01", "KX_CHANGEVICTORYCONDITION_REQ 96", "KX_CHANGETEAMSWAP_REQ 01"],
            Requests());
        Assert.Equal((2, 0, 1), (room.uiGameType.Value, Setting(0).Value, Setting(1).Value));

        // Team modes can't be played on the practice map.
        SendFromLobby(KX_CHANGEGAMETYPE_ACK, (byte)1);
        SendFromLobby(KX_CHANGEVICTORYCONDITION_ACK, (byte)7);
        SendFromLobby(KX_CHANGETEAMSWAP_ACK, true);
        Assert.Equal(["KX_CHANGEGAMEMAP_REQ 04"], Requests());
        Host.Step();
        Assert.Equal((1, 2, 0), (room.uiGameType.Value, Setting(0).Value, Setting(1).Value));
        Assert.Equal("7 wins", Setting(0).Options[2].Text);

        SendFromLobby(KX_CHANGEGAMETYPE_ACK, (byte)30);
        Assert.Equal(["KX_CHANGEGAMEMAP_REQ 3D"], Requests());
        Assert.False(room.captainButton[4].Interactable);
        Pick(room.uiGameType, 3);
        Assert.Equal(["KX_CHANGETHIRDVIEW_REQ 00", "KX_CHANGEGAMETYPE_REQ 0E"], Requests());
        SendFromLobby(KX_CHANGETHIRDVIEW_ACK, false);
        SendFromLobby(KX_CHANGEGAMETYPE_ACK, (byte)14);
        Assert.Equal((false, true), (room.captainButton[0].Owner.Active, room.captainButton[1].IsSelected));

        SendFromLobby(KX_CHANGEMAP_NOTICE, (byte)9);
        Assert.Equal("VENEZIA", room.mapNameText.Value);
        TLanguageManager.ChangeLanguage(TLanguageManager.Language.Thai);
        Assert.Equal((TLanguageManager.GetText(3320), "VENEZIA"),
            (room.uiGameType.Options[3].Text, room.mapNameText.Value));
    }

    [Fact]
    public void In_a_rookie_channel_auto_fire_stays_on()
    {
        User.my_channel_type = (int)CHANNEL_TYPE.CT_RANK_CHANNEL;
        Enter(9, Member(0, Neo, isHost: true));
        SendFromLobby(KX_CHANGETHIRDVIEW_ACK, false);
        Assert.True(Room.autoFire);
        Assert.Equal((true, false), (room.captainButton[0].IsSelected, room.captainButton[1].Owner.Active));
    }

    [Fact]
    public void Clan_match_teams_can_be_shuffled_only_once_in_a_while()
    {
        User.my_channel_type = (int)CHANNEL_TYPE.CT_CLAN_CHANNEL;
        Enter(2, Member(0, Neo, isHost: true), Member(1, 6));
        var start = room.captainOnOffObj[0].Get<Button>()!;
        room.OnClick_ClanTeamChange();
        room.OnClick_ClanTeamChange();
        Assert.Equal(["KX_PLATFORM_CLAN_TEAMALL_CHANGE_REQ"], Requests());
        SendFromLobby(KX_PLATFORM_CLAN_TEAMALL_CHANGE_NOTICE, 2u, Neo, (byte)3, (ushort)6, (byte)2);
        Assert.Equal(("2:6 3:5", false), (Seats(), IsWaiting));
        Host.Run(2.8);
        Assert.False(room.teamChangeButton.Interactable || start.Interactable);
        Host.Run(0.4);
        Assert.True(room.teamChangeButton.Interactable && start.Interactable);

        // The same happens without an answer.
        room.OnClick_ClanTeamChange();
        Host.Run(10.5);
        AssertMessage(18, 2047);
        Assert.True(room.teamChangeButton.Interactable && start.Interactable);
    }

    [Fact]
    public void The_host_has_to_confirm_before_kicking_a_member()
    {
        Enter(9, Member(0, Neo, isHost: true), Member(1, 6));
        room.OnClick_Kick_User();
        AssertMessage(1953, 1954);
        Row(Neo).OnClick_PlayerObject();
        room.OnClick_Kick_User();
        AssertMessage(1953, 1997);
        Row(6).OnClick_PlayerObject();
        room.OnClick_Kick_User();
        var question = UIManager.instance.GetUI<Popup_SelectForcedExitUI>(false)!;
        Assert.Equal("\"Guest6\"", question.userIDText.Value);
        question.OnClick_KickOK();
        Assert.Equal(["KX_FORCEDLEAVEROOM_REQ 0600"], Requests());
        Assert.Equal((0, false), (room.selectuser_id, question.Owner.IsShown));
    }

    [Fact]
    public void A_kicked_player_is_told()
    {
        Enter(9, Member(0, 6, isHost: true), Member(1, Neo));
        SendFromLobby(KX_FORCEDLEAVEROOM_ACK);
        Assert.False(room.Owner.IsShown);
        Host.Step();
        Host.Step();
        Assert.True(UIManager.instance.IsOpen<Popup_ForcedExitMessageUI>());
        Assert.Equal("KX_ROOMLIST_REQ", Requests()[0]);
        Assert.Equal([eUItype.Lobby_MainUI], UIManager.instance.nowUI);
    }

    [Fact]
    public void Being_kicked_from_a_room_entered_by_invitation_leaves_no_page_below_the_list()
    {
        Enter(9, Member(0, 6, isHost: true), Member(1, Neo));
        UIManager.instance.GetUI<LobbyTopUI>(false)!.OnClick_Rank();
        SendFromLobby(KX_FORCEDLEAVEROOM_ACK);
        SendFromLobby(KX_ROOMLIST_ACK, (ushort)0);
        Assert.False(UIManager.instance.IsOpen<RankingUI>());
        Assert.Equal([eUItype.Lobby_MainUI, eUItype.Lobby_WaitingRoomUI], UIManager.instance.nowUI);
    }

    [Fact]
    public void Practice_is_for_one_player_and_keeps_its_win_condition()
    {
        Show<Lobby_WaitingRoomUI>().OnClick_GoPracticeRoom();
        void Enter(byte condition) =>
            SendFromLobby(KX_USERLISTINROOM_ACK, (byte)1, Member(0, Neo, isHost: true), (byte)7, condition, true,
                false, false,
                (byte)57, false, false);

        Enter(5);
        Assert.Contains("KX_CHANGEVICTORYCONDITION_REQ 0A", Requests());
        SendFromLobby(KX_CHANGEVICTORYCONDITION_ACK, (byte)10);
        Host.Step();
        var goal = room.PracticeGameModeObj.onDropDown[0]!;
        Assert.Equal("10 dummies", goal.Options[goal.Value].Text);
        Assert.Equal((false, true, 1),
            (room.normalModeObj.Active, room.captainButton[4].Interactable, room.slotList.Count(s => s.Active)));
        SendFromLobby(KX_LEAVEROOM_ACK);

        // After a match, the room is as the player left it.
        Enter(201);
        Assert.DoesNotContain("KX_CHANGEVICTORYCONDITION_REQ 0A", Requests());
        Assert.Equal("201 dummies", goal.Options[goal.Value].Text);
        SendFromLobby(KX_LEAVEROOM_ACK);
        this.Enter(9, Member(0, Neo, isHost: true));
        Assert.Equal((true, 16), (room.normalModeObj.Active, room.slotList.Count(s => s.Active)));
    }

    [Fact]
    public void A_refused_practice_room_does_not_affect_the_next_room()
    {
        Show<Lobby_WaitingRoomUI>().OnClick_GoPracticeRoom();
        SendFromLobby(KX_CREATEROOM_ACK, (byte)1, (ushort)0);
        SendFromLobby(KX_USERLISTINROOM_ACK, (byte)1, Member(0, Neo, isHost: true), (byte)9, (byte)100, true,
            false, false,
            (byte)57, false, false);
        Assert.DoesNotContain(Requests(), r => r.StartsWith("KX_CHANGEVICTORYCONDITION_REQ", StringComparison.Ordinal));
    }

    [Fact]
    public void In_a_clan_channel_the_lists_show_what_the_server_sends()
    {
        User.my_channel_type = (int)CHANNEL_TYPE.CT_CLAN_CHANNEL;
        Enter(2, Member(0, Neo, isHost: true), Member(1, 6, ready: 1));
        Assert.Equal((false, true), (room.uiGameType.Owner.IsShown, room.uiClanGameType.Owner.IsShown));
        Assert.Equal((false, true), (Row(6).readyObj.Active, Row(6).readyObj_Clan.Active));
        room.uiClanModeCondition.Value = 3;
        Assert.Equal(["KX_CHANGEVICTORYCONDITION_REQ 08"], Requests());
        SendFromLobby(KX_CHANGEVICTORYCONDITION_ACK, (byte)7);
        Assert.Equal("7 wins", room.uiClanModeCondition.Options[room.uiClanModeCondition.Value].Text);
        TLanguageManager.ChangeLanguage(TLanguageManager.Language.Filipino);
        Assert.Equal("7 panalo", room.uiClanModeCondition.Options[2].Text);
        Assert.Empty(Requests());
    }

    [Fact]
    public void A_player_counts_for_the_requested_team_until_the_server_refuses()
    {
        Enter(9, Member(0, 6, isHost: true), Member(2, Neo));
        SendFromLobby(KX_GAMEROOMSTATUS_NOTICE, (byte)1);
        void Join(byte place)
        {
            room.ChangeSlot(place);
            Requests();
            room.GameServer_GameStart_Req();
        }

        Join(4);
        AssertMessage(1955, 1948);
        Join(3);
        Assert.Equal(["KX_INTRUSIONMODE_REQ 000000"], Requests());
        Assert.Equal("0:6 2:5", Seats());
        SendFromLobby(KX_USERLOCATION_ACK, (byte)1);
        AssertMessage(18, 2316);
        room.GameServer_GameStart_Req();
        AssertMessage(1955, 1948);
    }
}
