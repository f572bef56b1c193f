namespace Ironveil.Client;

// Leaving the clan channel after the player has lost their clan. Servers don't do this, and only some of them keep such
// a player out of clan matches.
public sealed partial class Network_Lobby
{
    bool isLeavingClanChannel;

    /// <summary>Whether all other channels were full. The player can still change the channel later.</summary>
    bool mustStayInClanChannel;

    /// <summary>
    /// Waits until the player is back from a match and has read why they are no longer in the clan, because another
    /// message would replace that one.
    /// </summary>
    void WatchClanChannel()
    {
        if (!lobbyuserData.hasLostClan || isLeavingClanChannel)
            return;

        if (LobbyClanUI.Check_HasClan() || !Util.IsClanChannelType())
        {
            lobbyuserData.hasLostClan = mustStayInClanChannel = false;
            return;
        }

        if (mustStayInClanChannel)
            return;

        var screens = UIManager.instance;
        var isBusy = screens.IsWaiting || screens.IsOpen<TextUI>() || screens.TopPopup() is not null;
        // On these pages, the player may be about to leave the channel anyway.
        var isChoosing = screens.IsOpen(eUItype.ChannelSelectUI) || screens.IsOpen(eUItype.ServerSelectUI);
        if (isBusy || isChoosing || VisibleScreen<Lobby_MainUI>() is null)
            return;

        if (gameroomData.room_id == 0)
        {
            isLeavingClanChannel = true;
            screens.Wait();
            GameServer_ChannelList_Req();
        }
        else if (VisibleScreen<Lobby_EnterRoomUI>() is { IsPractice: false } room)
        {
            room.GameServer_LeaveRoom_Req();
        }
    }

    /// <summary>Leaves the clan channel for one of these.</summary>
    void LeaveClanChannel(List<KX_CHANNEL> channels)
    {
        var number = StartChannel.Find(channels, lobbyuserData.rank);
        if (number == 0 || Screen<ChannelSelectUI>() is not { } picker)
        {
            isLeavingClanChannel = false;
            mustStayInClanChannel = true;
            UIManager.instance.StopWaiting();
            return;
        }

        // If the channel refuses the player, the picker finds another one.
        picker.Init(channels);
        picker.selectedChannel = number;
        picker.Leave_Channel_Req();
    }

    /// <summary>Called when the player has entered a channel.</summary>
    void FinishLeavingClanChannel()
    {
        const int movedText = 1601;
        if (!isLeavingClanChannel)
            return;

        isLeavingClanChannel = false;
        lobbyuserData.hasLostClan = false;
        var bar = VisibleScreen<LobbyTopUI>();
        bar?.LockQuickMatch(Util.IsClanChannelType());
        // The list still shows the rooms of the clan channel.
        if (VisibleScreen<Lobby_WaitingRoomUI>() is not null)
            bar?.OnClick_GotoWaitingRoom();

        ShowMessage(ClanTexts.Title, movedText);
    }
}
