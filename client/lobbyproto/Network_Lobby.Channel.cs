namespace Ironveil.Client;

// The channels, and the players and rooms of the current one.
public sealed partial class Network_Lobby
{
    /// <summary>After a change of the server, the player enters a channel with at least this many free slots.</summary>
    const int ChannelReserve = 5;

    /// <summary>After a refusal, the player enters a channel with at least this many free slots.</summary>
    const int SpareReserve = 20;

    const int ChannelText = 1968;
    const int ChannelsFullText = 2031;

    /// <summary>Channels that have refused the player since they last entered one.</summary>
    readonly HashSet<int> refusedChannels = [];

    void GameServer_ChannelList_Ack(Packet packet)
    {
        packet.Read(out byte count);
        var channels = new List<KX_CHANNEL>();
        for (; count > 0 && packet.IsRemainData(); count--)
            channels.Add(packet.ReadChannel());

        if (isLeavingClanChannel)
        {
            LeaveClanChannel(channels);
            return;
        }

        if (!lobbyuserData.selecting_server)
        {
            OpenPicker(eUItype.ChannelSelectUI);
            Screen<ChannelSelectUI>()?.Init(channels);
            return;
        }

        var index = channels.FindIndex(c => c.current_user_count <= c.max_user_count - ChannelReserve);
        if (index < 0)
            Fail(ChannelsFullText);
        else
            Screen<ServerSelectUI>()?.Enter_Channel_Req((byte)(index + 1));
    }

    /// <summary>
    /// Opens the page of the channels or servers. A late list must not close the room that the player has entered since,
    /// or keep a page from opening that was requested since.
    /// </summary>
    static void OpenPicker(eUItype page)
    {
        var screens = UIManager.instance;
        var isOnTop = screens.IsOpen(page) && screens.nowUI.LastOrDefault() == page;
        if (!isOnTop && !screens.IsOpen<Lobby_EnterRoomUI>())
            screens.OpenUI(page, bOverlap: false, bGetUI: false);
    }

    void GameServer_EnterChannel_Ack(Packet packet)
    {
        packet.Read(out int error);
        packet.Read(out int type);
        packet.Read(out bool isAccepted);
        if (!isAccepted)
        {
            ShowRefusal(error);
            EnterOtherChannel();
            return;
        }

        refusedChannels.Clear();
        lobbyuserData.my_channel_type = type;
        Screen<LobbyTopUI>()?.ForgetInvitation();
        if (VisibleScreen<ServerSelectUI>() is { } picker)
        {
            lobbyuserData.selecting_server = false;
            picker.CloseUI();
        }

        Screen<ChannelSelectUI>()?.Enter_Channel_Ack(result: true);
        // The server expects the loadout in use whenever the player enters a channel.
        Send(GameServer_Client_ProtocolList_Expansion.KX_CHANGEWARETYPE_REQ,
            p => p.Write((byte)lobbyuserData.weaponType));
        FinishLeavingClanChannel();
    }

    static void ShowRefusal(int error)
    {
        const int notForRank = 2113, noneChosen = 1969;
        if (error is 1 or 2)
            ShowMessage(ChannelText, notForRank);
        else if (error == 5)
            ShowMessage(ChannelText, noneChosen);
    }

    /// <summary>Tries the previous channel first and then any channel with space, each one only once.</summary>
    void EnterOtherChannel()
    {
        if (Screen<ChannelSelectUI>() is not { } picker)
            return;

        // The channel that was just requested: it is stored before the server answers.
        refusedChannels.Add(lobbyuserData.my_channel);
        if (!picker.returnChannel)
        {
            picker.returnChannel = true;
            picker.Enter_Channel_Req(picker.preChannel);
            return;
        }

        var channels = Enumerable.Range(1, picker.cObj.Count);
        if (lobbyuserData.rank == 0)
            channels = ChannelRules.ForBeginners.Where(c => c <= picker.cObj.Count).Concat(channels);

        var channel = channels.FirstOrDefault(c =>
            !refusedChannels.Contains(c) && picker.cObj[c - 1].PersonnelCheck() >= SpareReserve);
        if (channel == 0)
            Fail(ChannelsFullText);
        else
            picker.Enter_Channel_Req(channel);
    }

    void GameServer_CheckOverlap_Nickname_Ack(Packet packet)
    {
        packet.Read(out bool isTaken);
        UIManager.instance.StopWaiting();
        Screen<Popup_Create_Nickname>()?.NicknameCheckAck(isTaken);
    }

    void GameServer_LeaveChannel_Ack(Packet packet)
    {
        const int selectedChannel = -1;
        var picker = isLeavingClanChannel ? Screen<ChannelSelectUI>() : VisibleScreen<ChannelSelectUI>();
        if (picker is not null)
            picker.Enter_Channel_Req(selectedChannel);
        else
            VisibleScreen<ServerSelectUI>()?.GameServer_Platform_ServerIP_Req();
    }

    void GameServer_UserListChannel_Ack(Packet packet)
    {
        var isInviting = gameroomData.invite_button_click && UIManager.instance.IsOpen<Lobby_EnterRoomUI>();
        // The message doesn't say whether it contains the players' rooms, but the client has stored that for each
        // of its requests. Without such an entry, only the list for an invitation has no rooms.
        var hasRooms = !isInviting;
        if (lobbyuserData.requestedChannelLists.TryDequeue(out var withRooms))
            hasRooms = withRooms;

        packet.Read(out ushort _); // unused
        packet.Read(out ushort count);
        lobbyuserData.kx_channeluser.Clear();
        for (; count > 0 && packet.IsRemainData(); count--)
        {
            var user = packet.ReadUserInChannel(hasRooms);
            if (user.nickname == lobbyuserData.nick)
            {
                lobbyuserData.id = user.id;
                lobbyuserData.color_codename = user.color_codename;
                VisibleScreen<Lobby_MainUI>()?.NickNameColorChange();
            }

            lobbyuserData.kx_channeluser[user.id] = user;
        }

        if (isInviting && !hasRooms)
            Screen<Lobby_EnterRoomUI>()?.InvitePopup_ACK();

        // On the server page, the player may be changing the server, and continues to wait for that. The page must be
        // both the newest in the history and visible.
        var isChangingServer = UIManager.instance.nowUI.LastOrDefault() == eUItype.ServerSelectUI
            && UIManager.instance.IsOpen(eUItype.ServerSelectUI);
        if (!isChangingServer)
            UIManager.instance.StopWaitingForData();
    }

    void GameServer_EnterChannel_Notice(Packet packet)
    {
        var user = new KX_CHANNELUSER();
        packet.Read(out user.woman);
        packet.Read(out user.nickname);
        packet.Read(out user.color_codename);
        packet.Read(out user.id);
        packet.Read(out user.emblem_id);
        packet.Read(out user.title_id);
        packet.Read(out user.emblem_effect);
        packet.Read(out user.rainbow_type);
        user.rainbow_count = packet.ReadRainbow(user.rainbow_color, user.rainbow_pos);
        lobbyuserData.kx_channeluser[user.id] = user;
    }

    void GameServer_LeaveChannel_Notice(Packet packet)
    {
        packet.Read(out ushort id);
        lobbyuserData.kx_channeluser.Remove(id);
    }

    void GameServer_ChangeUserLocation_Notice(Packet packet)
    {
        packet.Read(out ushort id);
        packet.Read(out ushort room);
        if (!lobbyuserData.kx_channeluser.TryGetValue(id, out var user))
            return;

        user.room_id = room;
        lobbyuserData.kx_channeluser[id] = user;
    }

    /// <summary>The answer contains nothing that the client needs.</summary>
    void GameServer_EnterForceSetting_Ack(Packet packet)
    {
    }
}
