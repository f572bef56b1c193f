namespace Ironveil.Client;

// The rooms of the channel. The list is updated even while it is closed.
public sealed partial class Network_Lobby
{
    const int NoSuchRoomText = 2027;

    void GameServer_RoomList_Ack(Packet packet)
    {
        packet.Read(out ushort count);
        var list = Screen<Lobby_WaitingRoomUI>();
        list?.Room_Dictionary.Clear();
        list?.RoomListObjOff();
        // The tutorial creates its own room instead of showing the list.
        var isTutorial = Tutorial.IsTutorial();
        for (; count > 0 && packet.IsRemainData(); count--)
        {
            var room = packet.ReadRoom();
            if (!isTutorial)
                list?.Add_Room_Dictionary(room);
        }

        var lobby = Screen<Lobby_MainUI>();
        if (isTutorial)
            lobby?.OnClick_GotoTutorialRractice();
        else if (lobby is { inviteGoRoom: true } && list is not null)
            FollowInvitation(lobby, list);
        else
            OpenRoomList();
    }

    void OpenRoomList()
    {
        var screens = UIManager.instance;
        screens.StopWaiting();
        // A late answer must not cover the room that the player has entered since.
        if (screens.IsOpen<Lobby_EnterRoomUI>())
            return;

        // After a match, the player is still in the room. The list opens whatever the player has opened since, because
        // it leads back there: Lobby_WaitingRoomUI.WhenStarted requests the members, and their arrival opens the room.
        if (gameroomData.room_id != 0)
            screens.Open<Lobby_WaitingRoomUI>();
        else
            screens.OpenExpected(eUItype.Lobby_WaitingRoomUI);
    }

    /// <summary>The list was requested because the player has accepted an invitation.</summary>
    static void FollowInvitation(Lobby_MainUI lobby, Lobby_WaitingRoomUI list)
    {
        list.inviteRoomInfoCheck = true;
        if (list.roomList.Find(r => r.Owner.Active && r.info.room_id == lobby.inviteRoomID) is { } row)
        {
            lobby.inviteMaxUser = row.info.maxuser_count;
            list.Select(row);
            list.GoRoom(invite: true, lobby.inviteRoomID);
        }
        else
        {
            lobby.inviteGoRoom = false;
            ShowMessage(Texts.Notice, NoSuchRoomText);
        }

        // If the room was requested, the player waits until it opens.
        if (!lobby.inviteGoRoom)
            UIManager.instance.StopWaiting();
    }

    void GameServer_CreateRoom_Notice(Packet packet) =>
        Screen<Lobby_WaitingRoomUI>()?.Add_Room_Dictionary(packet.ReadRoom());

    void GameServer_DeleteRoom_Notice(Packet packet)
    {
        packet.Read(out ushort room);
        Screen<Lobby_WaitingRoomUI>()?.Delete_Room_Dictionary(room);
        if (lobbyuserData.invitation?.Room == room)
            lobbyuserData.invitation = null;
    }

    void GameServer_ChangeGameType_Notice(Packet packet)
    {
        packet.Read(out ushort room);
        packet.Read(out byte mode);
        Screen<Lobby_WaitingRoomUI>()?.ChangeRoomType_Notice(room, mode);
    }

    void GameServer_ChangeRoomCount_Notice(Packet packet)
    {
        packet.Read(out byte count);
        packet.Read(out ushort room);
        Screen<Lobby_WaitingRoomUI>()?.Change_RoomUserCount_Dictaionary(count, room);
    }

    void GameServer_ChangeRoomStatus_Notice(Packet packet)
    {
        packet.Read(out ushort room);
        packet.Read(out byte status);
        Screen<Lobby_WaitingRoomUI>()?.ChangeRoomStatus_Notice(room, status);
    }

    void GameServer_ChangeIntrude_Notice(Packet packet)
    {
        packet.Read(out ushort room);
        packet.Read(out bool isOpen);
        Screen<Lobby_WaitingRoomUI>()?.ChangeIntrude_Notice(room, isOpen);
    }

    void GameServer_ChangeTeamSwap_Notice(Packet packet)
    {
        packet.Read(out ushort room);
        packet.Read(out bool swaps);
        Screen<Lobby_WaitingRoomUI>()?.ChangeTeamSwap_Notice(room, swaps);
    }

    /// <summary>A room has another host.</summary>
    void GameServer_ChangeRoomOrder_Notice(Packet packet)
    {
        packet.Read(out ushort room);
        packet.Read(out string host);
        Screen<Lobby_WaitingRoomUI>()?.Change_RoomLeader_Dictaionary(host, room);
    }

    /// <summary>Auto fire. The name of the message is historical.</summary>
    void GameServer_ChangeThirdView_Notice(Packet packet)
    {
        packet.Read(out ushort room);
        packet.Read(out bool isAllowed);
        Screen<Lobby_WaitingRoomUI>()?.Change_RoomAutoFire_Dictaionary(isAllowed, room);
    }
}
