/*
 * Handles the server's messages around the start of a match, which share gameroomData and the room
 * screen's gameStartReqCheck. Refusals end the waiting state and show a reason, while acceptance
 * leaves the waiting state alone because further messages carry the player on.
 * GameServer_UserReady_Notice stores the final settings, and GameServer_DataLoading_Start then
 * picks the scene from the stored map, so the settings have to arrive first.
 */
namespace Ironveil.Client;

// Starting the match of a room.
public sealed partial class Network_Lobby
{
    const int StartText = 1955;

    void GameServer_GameStart_Ack(Packet packet)
    {
        packet.Read(out bool isAccepted);
        packet.Read(out byte error);
        if (isAccepted)
            return;

        // Runs before the reason is chosen, so that even an error without a text ends the wait and
        // frees the start button.
        UIManager.instance.StopWaiting();
        if (Screen<Lobby_EnterRoomUI>() is { } room)
            room.gameStartReqCheck = false;

        const int twoPlayersNeeded = 2112, unevenTeams = 3209, notAllReady = 1956, wrongMap = 3208, serverError = 3000;
        // Error 0 covers two cases that only the room's data tells apart: with one player and one
        // spectator it gives 2112, otherwise 3209. An unlisted error, such as 10, gives null and
        // no message.
        int? reason = error switch
        {
            0 => HasOnePlayerAndOneSpectator() ? twoPlayersNeeded : unevenTeams,
            1 or 9 => notAllReady,
            3 or 7 => unevenTeams,
            4 => wrongMap,
            2 or 5 or 6 or 8 or 12 => serverError,
            _ => null,
        };
        if (reason is { } text)
            ShowMessage(StartText, text);

        Screen<Tutorial_Manager>()?.ReturnInstructor();
    }

    /// <summary>
    /// Slots from FirstSpectatorSlot upwards count as spectators. Two players or two spectators
    /// give 0 or 2 instead of 1, hence false.
    /// </summary>
    bool HasOnePlayerAndOneSpectator() =>
        gameroomData is { observer: true, room_userdata.Count: 2 }
        && gameroomData.room_userdata.Values.Count(m => m.pos >= GameModes.FirstSpectatorSlot) == 1;

    void GameServer_Platform_QuickMatch_Check_Ack(Packet packet)
    {
        const int unavailable = 1951;
        packet.Read(out bool isAllowed);
        if (isAllowed)
        {
            Screen<LobbyTopUI>()?.QuickJoin();
            return;
        }

        UIManager.instance.StopWaiting();
        ShowMessage(Texts.CannotPlay, unavailable);
    }

    /// <summary>
    /// The player joins the room's running match, or was refused. While isIntrudeCheck is set, the start button joins
    /// that match instead of starting one.
    /// </summary>
    void GameServer_IntrusionMode_Ack(Packet packet)
    {
        const int accepted = 0, tooLate = 8;
        const int tooLateText = 2025;
        packet.Read(out byte result);
        switch (result)
        {
            case accepted:
                gameroomData.isIntrudeCheck = false;
                // The server sends everybody in the match next.
                gameroomData.room_userdata.Clear();
                // This blocks the start button until the match loads.
                if (Screen<Lobby_EnterRoomUI>() is { } room)
                    room.gameStartReqCheck = true;

                break;
            case tooLate:
                UIManager.instance.StopWaiting();
                ShowMessage(Texts.Notice, tooLateText);
                // This match can't be joined any more, so the start button goes back to starting
                // one.
                gameroomData.isIntrudeCheck = false;
                break;
            default:
                // The player can try to join again, so isIntrudeCheck stays set.
                UIManager.instance.StopWaiting();
                ShowMessage(Texts.Notice, ClosedText);
                break;
        }
    }

    /// <summary>The final settings of the match, and its server.</summary>
    void GameServer_UserReady_Notice(Packet packet)
    {
        // A reference to the shared object, so each read below writes straight into gameroomData.
        // The type of each field decides how much is read; changing a type or the order would
        // shift all later values.
        var room = gameroomData;
        packet.Read(out room.map);
        packet.Read(out room.room_type);
        packet.Read(out room.mode);
        packet.Read(out room.condition);
        packet.Read(out room.autoFire);
        packet.Read(out room.enemy);
        packet.Read(out room.encrypt_key);
        packet.Read(out room.shootsync_key);
        // These three values aren't used, but they must be read to reach event_map.
        packet.Read(out bool _);
        packet.Read(out int _);
        packet.Read(out int _);
        packet.Read(out room.event_map);
        packet.Read(out room.event_type);
        packet.Read(out room.teamswap);
        packet.Read(out GameNet.Instance.dedicate_server_ip);
        packet.Read(out GameNet.Instance.dedicate_port);
    }

    void GameServer_DataLoading_Start(Packet packet)
    {
        packet.Read(out gameroomData.velmora_room_id);
        var statistics = FirebaseScript.Instance;
        statistics.LogEvent(gameroomData.isquick_match ? "custom_quick_match" : "custom_room_match");

        Screen<LobbyTopUI>()?.chattingObj.RefreshChat(allRefreshCheck: false);
        // The map number selects both values: the scene is loaded, the name only goes into the
        // statistics.
        var (scene, name) = MapScenes.Of(gameroomData.map);
        LoadSceneManager.instance.LoadScene(scene);
        statistics.LogEvent("custom_map", "mapname", name);
    }
}
