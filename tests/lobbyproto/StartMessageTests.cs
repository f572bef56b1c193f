/*
 * Follows the way into a match: the answer to the start button, the quick match, joining a running
 * match and the notices that lead to the loading of a scene. The handlers work on Room, on the
 * flag gameStartReqCheck of the room's page and on the busy popup, which Wait opens and IsWaiting
 * reports. Refusals have to release both the flag and the popup, or the player couldn't try again.
 */
namespace Ironveil.Tests;

/// <summary>The server's messages from the start button to the loading of the match.</summary>
public class StartMessageTests : LobbyFixture
{
    const int StartTitle = 1955;

    /// <summary>The reasons why a match doesn't start.</summary>
    const int TooFewForSpectators = 2112, NotAllReady = 1956, ServerError = 3000, UnevenTeams = 3209, WrongMap = 3208;

    /// <summary>Fills these slots of the room. Spectators have the slots from 12.</summary>
    void FillSlots(params byte[] slots)
    {
        // Replaces whoever was there. Key, id and position are all the slot's number, so slot 12
        // gives a spectator with the id 12.
        Room.room_userdata.Clear();
        foreach (var slot in slots)
            Room.room_userdata[slot] = new KX_GAMEROOM_USERINFO { id = slot, pos = slot };
    }

    [Fact]
    public void A_refused_start_is_explained_and_can_be_tried_again()
    {
        // One player and one spectator, in a room that allows spectators. This is the case in
        // which error 0 means TooFewForSpectators.
        Room.observer = true;
        FillSlots(0, 12);
        var room = UIManager.instance.GetUI<Lobby_EnterRoomUI>(true)!;
        // By the number of the error.
        int[] reasons =
        [
            TooFewForSpectators, NotAllReady, ServerError, UnevenTeams, WrongMap, ServerError, ServerError, UnevenTeams,
            ServerError, NotAllReady, NoMessage, NoMessage, ServerError, NoMessage,
        ];
        for (var error = 0; error < reasons.Length; error++)
        {
            // Set again in each round, since the previous refusal has cleared both.
            room.gameStartReqCheck = true;
            Wait();
            SendFromLobby(KX_GAMESTART_ACK, false, (byte)error);
            // The error is the index into the reasons, so error 4 has to show WrongMap. The errors
            // 10, 11 and 13 show nothing, but still have to end the wait.
            AssertMessage(StartTitle, reasons[error]);
            Assert.Equal((false, false), (room.gameStartReqCheck, IsWaiting));
        }

        // Without spectators, the first error has another meaning.
        FillSlots(0, 1);
        // Room.observer is still true, so the other meaning of error 0 depends on the slots that
        // are taken, not on the setting.
        SendFromLobby(KX_GAMESTART_ACK, false, (byte)0);
        AssertMessage(StartTitle, UnevenTeams);

        room.gameStartReqCheck = true;
        Wait();
        // On success the client goes on waiting for the match. The 1 would mean NotAllReady after
        // a refusal, but has to be ignored here.
        SendFromLobby(KX_GAMESTART_ACK, true, (byte)1);
        Assert.Equal((true, true), (room.gameStartReqCheck, IsWaiting));
    }

    [Fact]
    public void A_refused_quick_match_leaves_no_busy_popup()
    {
        Wait();
        SendFromLobby(KX_PLATFORM_QUICKMATCH_CHECK_ACK, false);
        Assert.False(IsWaiting);
        const int quickMatchUnavailable = 1951;
        AssertMessage(Texts.CannotPlay, quickMatchUnavailable);
    }

    [Fact]
    public void Data_that_the_lobby_requests_by_itself_does_not_end_the_wait_for_a_quick_match()
    {
        const ushort unused = 0, noPlayers = 0;
        // The wait belongs to a request about a room. The list of players in the channel answers
        // something else, so it must not close the popup, while the answer to the quick match has
        // to.
        UIManager.instance.WaitFor(RequestKind.Room);
        GameNet.TCP!.SendEmpty(KX_PLATFORM_QUICKMATCH_CHECK_REQ);
        SendFromLobby(KX_USERLISTINCHANNEL_ACK, unused, noPlayers);
        Assert.True(IsWaiting);
        SendFromLobby(KX_PLATFORM_QUICKMATCH_CHECK_ACK, false);
        Assert.False(IsWaiting);
    }

    [Fact]
    public void Joining_a_running_match_clears_the_members_or_is_too_late()
    {
        const byte unknownResult = 3, tooLate = 8, done = 0;
        const int almostOver = 2025;
        FillSlots(0, 1);
        Room.isIntrudeCheck = true;
        // A result that the client doesn't know changes neither the members nor the flag.
        SendFromLobby(KX_INTRUSIONMODE_ACK, unknownResult);
        Assert.Equal((2, true), (Room.room_userdata.Count, Room.isIntrudeCheck));
        Wait();
        // Being too late ends the attempt but keeps both members. Only the success below removes
        // them.
        SendFromLobby(KX_INTRUSIONMODE_ACK, tooLate);
        AssertMessage(Texts.Notice, almostOver);
        Assert.Equal((2, false, false), (Room.room_userdata.Count, Room.isIntrudeCheck, IsWaiting));
        SendFromLobby(KX_INTRUSIONMODE_ACK, done);
        Assert.Empty(Room.room_userdata);
    }

    /// <summary>An unknown map leads to the practice map of the desert.</summary>
    [Theory]
    [InlineData(MAP_INDEX.MAP_MISSILE, eSceneType.Missle)]
    [InlineData(MAP_INDEX.MAP_DESERTCAMP, eSceneType.ffa_Desert)]
    [InlineData(MAP_INDEX.MAP_REPAIRCENTER, eSceneType.ffa_RepairCenter)]
    [InlineData(MAP_INDEX.MAP_CLASSICDESERTCAMP, eSceneType.Desertcamp)]
    [InlineData(MAP_INDEX.MAP_CLASSICSHANGHAI, eSceneType.Shanghai)]
    [InlineData(MAP_INDEX.MAP_SURVIVAL_ISLAND, eSceneType.survivor_island)]
    [InlineData((MAP_INDEX)200, eSceneType.ffa_Desert)]
    public void A_match_loads_the_scene_of_its_map(MAP_INDEX map, eSceneType scene)
    {
        const byte roomType = 1, mode = 2, winCondition = 7;
        const bool autoFire = true, enemy = false, eventMap = true, eventType = false, swapsTeams = true, unused = true;
        const uint encryptionKey = 11, shotKey = 12;
        const int unusedNumber = 13;
        const string address = "127.0.0.5";
        const ushort port = 5001;
        // The fields have to stay in this order. The unused ones lie in the middle, so leaving one
        // out would shift the event flags, the address and the port.
        SendFromLobby(KX_USERREADY_NOTICE, (byte)map, roomType, mode, winCondition, autoFire, enemy, encryptionKey,
            shotKey, unused, unusedNumber, unusedNumber, eventMap, eventType, swapsTeams, address, port);
        AssertParts.Equal(((byte)map, roomType, mode, winCondition, autoFire, enemy),
            (Room.map, Room.room_type, Room.mode, Room.condition, Room.autoFire, Room.enemy));
        AssertParts.Equal((encryptionKey, shotKey, eventMap, eventType, swapsTeams),
            (Room.encrypt_key, Room.shootsync_key, Room.event_map, Room.event_type, Room.teamswap));
        Assert.Equal((address, port), (GameNet.Instance.dedicate_server_ip, GameNet.Instance.dedicate_port));

        // The number of players, then each player's id and position. Only the first message counts.
        SendFromLobby(KX_PLATFORM_START_POSITION_NOTICE, (byte)2, (ushort)5, (byte)3, (ushort)6, (byte)4);
        // Repeats player 5 with the position 9. The expected positions still have 3 for this
        // player and still include player 6.
        SendFromLobby(KX_PLATFORM_START_POSITION_NOTICE, (byte)1, (ushort)5, (byte)9);
        Assert.Equal([(5, 3), (6, 4)], Room.Survivor_User_Position.Select(p => (p.Key, (int)p.Value)));

        // The client only reads the first field.
        const ushort matchId = 300;
        // This message doesn't name a map. The scene follows from Room.map, which the ready notice
        // above has set, so that notice has to come first.
        SendFromLobby(KX_DATALOADINGSTART, matchId, (byte)1, (byte)1, 5);
        // The target scene is set at once, while isChanging shows that the change itself is still
        // under way.
        Assert.Equal((matchId, scene, true),
            (Room.velmora_room_id, LoadSceneManager.instance.currentScene, LoadSceneManager.instance.isChanging));
        Assert.Empty(Errors);
    }
}
