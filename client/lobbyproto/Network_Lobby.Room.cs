using static Ironveil.Client.GameServer_Client_ProtocolList;

namespace Ironveil.Client;

// Entering and leaving the room, and its settings.
public sealed partial class Network_Lobby
{
    /// <summary>The room can't be joined.</summary>
    const int ClosedText = 1959;

    void GameServer_CreateRoom_Ack(Packet packet)
    {
        const int tooManyRooms = 2;
        const int createRoomText = 1920, notCreatedText = 1961, tooManyRoomsText = 3207;
        packet.Read(out byte result);
        packet.Read(out ushort room);
        if (result == 0 && room != 0)
        {
            SetRoom(room, isQuick: false);
            GameServer_UserList_Req();
            return;
        }

        Screen<Lobby_EnterRoomUI>()?.practiceStart = false;
        UIManager.instance.StopWaiting();
        if (result == tooManyRooms)
            ShowMessage(notCreatedText, tooManyRoomsText);
        else
            ShowMessage(createRoomText, notCreatedText);

        Screen<Tutorial_Manager>()?.ReturnInstructor();
    }

    public void GameServer_UserList_Req() => SendEmpty(KX_USERLISTINROOM_REQ);

    /// <summary>
    /// Stores the player's room. This has to wait for the server's answer: until then the player may still be in the
    /// previous room, or request another one.
    /// </summary>
    void SetRoom(ushort room, bool isQuick)
    {
        gameroomData.room_id = room;
        gameroomData.isquick_match = isQuick;
    }

    void GameServer_EnterRoom_Ack(Packet packet)
    {
        packet.Read(out int _);
        packet.Read(out byte result);
        if (Screen<Lobby_WaitingRoomUI>() is not { } list)
            return;

        var selected = list.SelectRoomInfo;
        var lobby = UIManager.instance.GetUI<Lobby_MainUI>(false);
        if (result != 0)
        {
            // After an invitation, the client would otherwise try to enter again with the next list of rooms.
            lobby?.inviteGoRoom = false;

            int? reason = result switch
            {
                1 => 2026, // unavailable
                2 => NoSuchRoomText,
                3 => 2028, // wrong password
                4 => selected.room_intrude ? 1985 : ClosedText, // the match is starting, or nobody can join
                5 => ChannelsFullText,
                6 => 2030, // full
                11 => 2029, // not allowed
                _ => null,
            };
            if (reason is { } text)
                ShowMessage(Texts.Notice, text);
        }
        else
        {
            SetRoom(list.requestedRoom, isQuick: false);
            // The list of members opens the page of the room, which a running practice match doesn't need. The local
            // server never lets anybody join a practice room.
            if (!IsPracticeRunning(selected))
            {
                GameServer_UserList_Req();
                // Before the room opens, the next list of rooms would enter it a second time.
                if (lobby is { inviteGoRoom: true })
                    return;
            }
        }

        UIManager.instance.StopWaiting();
    }

    /// <summary>
    /// Whether the requested room has a running practice match. <see cref="Lobby_WaitingRoomUI.GoRoom"/> has stored
    /// its mode, and never requests such a room. So this is only true if the match has started since then.
    /// </summary>
    bool IsPracticeRunning(Room_Info selected)
    {
        var isPractice = gameroomData.room_type == (byte)EGameModeType.MODETYPE_TRAINING;
        var status = (GameRoom_Status)selected.room_status;
        var isRunning = status is GameRoom_Status.LOADINGROOM_STATUS or GameRoom_Status.GAMINGROOM_STATUS;
        return isPractice && isRunning;
    }

    void GameServer_QuickJoin_Ack(Packet packet)
    {
        packet.Read(out byte result);
        if (result == 0)
            GameServer_UserList_Req();
    }

    /// <summary>The room of a quick match.</summary>
    void GameServer_GameRoom_Id_Notice(Packet packet)
    {
        packet.Read(out ushort room);
        packet.Read(out string host);
        gameroomData.quickmatch_captin_nick = "";
        if (room == 0)
            return;

        SetRoom(room, isQuick: true);
        gameroomData.quickmatch_captin_nick = host;
    }

    void GameServer_UserListRoom_Ack(Packet packet)
    {
        // The next match is already loading. It needs the members' weapons and outfits, which are not in this list.
        if (Util.IsIngame())
            return;

        var room = gameroomData;
        packet.Read(out byte count);
        room.room_userdata.Clear();
        for (; count > 0 && packet.IsRemainData(); count--)
        {
            var member = packet.ReadMember();
            room.room_userdata[member.id] = member;
        }

        packet.Read(out room.room_type);
        packet.Read(out room.condition);
        packet.Read(out room.autoFire);
        packet.Read(out room.enemy);
        packet.Read(out room.intrude);
        packet.Read(out room.map);
        packet.Read(out room.teamswap);
        packet.Read(out room.observer);
        // The tutorial starts its match at once instead of showing the room.
        if (Tutorial.IsTutorial())
        {
            Screen<Lobby_MainUI>()?.OnClick_GotoTutorialRractice();
            return;
        }

        var list = Screen<Lobby_WaitingRoomUI>();
        if (list is not null)
        {
            list.SelectRoomInfo = DescribeRoom(list);
            gameroomData.Take(list.SelectRoomInfo);
        }

        EndInvitation();

        UIManager.instance.Open<Lobby_EnterRoomUI>();
        VisibleScreen<Popup_CreateRoomUI>()?.CloseUI();
        UIManager.instance.CloseIfOpen(eUItype.LoadingUI);
        list?.RoomListObjOff();
        if (Screen<LobbyTopUI>()?.chattingObj is { } chat)
        {
            chat.DisabledChatReset();
            chat.ChattingButtonSetting(gameRoomCheck: true, chattingCheck: true);
        }

        UIManager.instance.StopWaiting();
    }

    /// <summary>
    /// The entry of the player's room in the list. After a quick start, or if the player has just created the room,
    /// the list may not contain it. Then returns a new entry for a waiting room.
    /// </summary>
    Room_Info DescribeRoom(Lobby_WaitingRoomUI list) =>
        list.Room_Dictionary.TryGetValue(gameroomData.room_id, out var known)
            ? known
            : new Room_Info
            {
                room_id = gameroomData.room_id,
                game_type = gameroomData.room_type,
                currentuser_count = (byte)gameroomData.room_userdata.Count,
                maxuser_count = (byte)gameroomData.max_user_count,
                room_intrude = gameroomData.intrude,
            };

    /// <summary>If the player has entered the room by an invitation, it is used up now.</summary>
    void EndInvitation()
    {
        if (UIManager.instance.GetUI<Lobby_MainUI>(false) is not { inviteGoRoom: true } lobby)
            return;

        if (lobby.inviteMaxUser > 0)
            gameroomData.max_user_count = lobby.inviteMaxUser;

        lobby.inviteGoRoom = false;
        lobby.inviteRoomID = 0;
        lobby.inviteMaxUser = 0;
    }

    /// <summary>
    /// The player has left the room by their own request. The server also sends this if the client asks about the
    /// members of its room but isn't in one.
    /// </summary>
    void GameServer_LeaveRoom_Ack(Packet packet)
    {
        gameroomData.Init();
        if (VisibleScreen<Lobby_EnterRoomUI>() is { } room)
        {
            // Players who lose their clan are removed from its room while they may be on another page. The local server
            // sends a different message to players that the host has removed, but other servers may not.
            if (lobbyuserData.isKicked || lobbyuserData.hasLostClan)
                UIManager.instance.CloseAbove(eUItype.Lobby_EnterRoomUI);

            room.SlotOptionReset();
            room.OnClose();
        }

        UIManager.instance.CloseIfOpen(eUItype.LoadingUI);
        UIManager.instance.StopWaiting();
    }

    /// <summary>
    /// The host has removed the player. KX_LEAVEROOM_ACK, which otherwise closes the room, doesn't follow, so this
    /// closes the room itself. A popup then tells the player.
    /// </summary>
    void GameServer_ForcedLeaveRoom_Ack(Packet packet)
    {
        gameroomData.Init();
        lobbyuserData.isKicked = true;
        Screen<Lobby_WaitingRoomUI>()?.KickedRoomOut();
        if (VisibleScreen<Lobby_EnterRoomUI>() is not { } room)
            return;

        // If the list of rooms isn't open below the room, closing the room opens it. It would cover the pages above the
        // room, so they close first.
        if (!UIManager.instance.IsOpen<Lobby_WaitingRoomUI>())
            UIManager.instance.CloseAbove(eUItype.Lobby_EnterRoomUI);

        room.SlotOptionReset();
        room.OnClose();
    }

    void GameServer_GameRoomStatus_Notice(Packet packet)
    {
        packet.Read(out byte status);
        if (status != 0)
            VisibleScreen<Lobby_EnterRoomUI>()?.GameRoomStatus_Notice(status);
    }

    void GameServer_ChangeMap_Notice(Packet packet)
    {
        packet.Read(out byte map);
        Screen<Lobby_EnterRoomUI>()?.MapChange_Notice(map);
    }

    void GameServer_ChangeGameType_Ack(Packet packet)
    {
        packet.Read(out gameroomData.room_type);
        Screen<Lobby_EnterRoomUI>()?.ModeChange_ACK(gameroomData.room_type);
        VisibleScreen<InventoryUI>()?.ModeChanged();
    }

    void GameServer_ChangeVictoryCondition_Ack(Packet packet)
    {
        packet.Read(out gameroomData.condition);
        Screen<Lobby_EnterRoomUI>()?.ModeConditionChange_ACK(gameroomData.condition);
    }

    void GameServer_ChangeTeamSwap_Ack(Packet packet)
    {
        packet.Read(out gameroomData.teamswap);
        Screen<Lobby_EnterRoomUI>()?.ModeOptionChange_ACK(gameroomData.teamswap);
    }

    /// <summary>The auto-fire option of the room has changed. The name of the message is historical.</summary>
    void GameServer_ChangeThirdView_Ack(Packet packet)
    {
        packet.Read(out bool isAllowed);
        Screen<Lobby_EnterRoomUI>()?.Change_Room_ThirdOption(isAllowed);
    }

    void GameServer_ChangeIntrude_Ack(Packet packet)
    {
        packet.Read(out bool isOpen);
        Screen<Lobby_EnterRoomUI>()?.Change_Room_IntrudeOption(isOpen);
    }

    /// <summary>A match of the room has ended in which the player didn't take part.</summary>
    void GameServer_Client_GameEnd_Ack(Packet packet)
    {
        if (VisibleScreen<Lobby_EnterRoomUI>() is not { } room)
            return;

        gameroomData.isIntrudeCheck = false;
        room.gameEndCheck = true;
        room.RoomDataSetting(gameEnd: true);
    }

    void GameServer_ChatinWaitingRoom_Ack(Packet packet)
    {
        var (type, nickname, text) = packet.ReadChatLine();
        if (UIManager.instance.GetUI<LobbyTopUI>(false)?.chattingObj is { Owner.IsShown: true } chat)
            chat.ChattingSet_All(type, nickname, text);
    }

    void GameServer_ChatinRoomAll_Ack(Packet packet)
    {
        var (type, nickname, text) = packet.ReadChatLine();
        if (type == (byte)CHATTINGTYPE.Room)
            VisibleScreen<LobbyTopUI>()?.chattingObj.ChattingSet_GameRoom(type, nickname, text);
    }

    /// <summary>Another player invites this one to their room.</summary>
    void GameServer_Invitation_Ack(Packet packet)
    {
        packet.Read(out ushort room);
        packet.Read(out string nickname);
        packet.Read(out string _);
        packet.Read(out string message);
        packet.Read(out string password);
        packet.Read(out byte mode);
        packet.Read(out byte condition);
        packet.Read(out byte map);
        packet.Read(out byte _);
        packet.Read(out bool isOpen);
        // A quick match is never the tutorial's, even if tutorialCheck is still set.
        var isTutorialMatch = !gameroomData.isquick_match && LoadSceneManager.instance.tutorialCheck;
        if (isTutorialMatch || Game_Optione.instance.rejectInvitationValue != 0 || gameroomData.room_id != 0)
            return;

        lobbyuserData.invitation = new(room, nickname, message, password, mode, condition, map, isOpen);
        VisibleScreen<LobbyTopUI>()?.ShowInvitation();
    }
}
