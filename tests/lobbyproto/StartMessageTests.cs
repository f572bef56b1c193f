namespace Ironveil.Tests;

public class StartMessageTests : LobbyFixture
{
    void Sit(params byte[] places)
    {
        Room.room_userdata.Clear();
        foreach (var place in places)
            Room.room_userdata[place] = new KX_GAMEROOM_USERINFO { id = place, pos = place };
    }

    [Fact]
    public void A_refused_start_is_explained_and_can_be_tried_again()
    {
        Room.observer = true;
        Sit(0, 12);
        var room = UIManager.instance.GetUI<Lobby_EnterRoomUI>(true)!;
        var bodies = new[] { 2112, 1956, 3000, 3209, 3208, 3000, 3000, 3209, 3000, 1956, 0, 0, 3000, 0 };
        for (var error = 0; error < bodies.Length; error++)
        {
            room.gameStartReqCheck = true;
            Wait();
            SendFromLobby(KX_GAMESTART_ACK, false, (byte)error);
            AssertMessage(1955, bodies[error]);
            Assert.Equal((false, false), (room.gameStartReqCheck, IsWaiting));
        }

        Sit(0, 1);
        SendFromLobby(KX_GAMESTART_ACK, false, (byte)0);
        AssertMessage(1955, 3209);

        room.gameStartReqCheck = true;
        Wait();
        SendFromLobby(KX_GAMESTART_ACK, true, (byte)1);
        Assert.Equal((true, true), (room.gameStartReqCheck, IsWaiting));
    }

    [Fact]
    public void A_refused_quick_match_leaves_no_busy_popup()
    {
        Wait();
        SendFromLobby(KX_PLATFORM_QUICKMATCH_CHECK_ACK, false);
        Assert.False(IsWaiting);
        AssertMessage(1765, 1951);
    }

    [Fact]
    public void Joining_a_running_match_clears_the_members_or_is_too_late()
    {
        Sit(0, 1);
        Room.isIntrudeCheck = true;
        SendFromLobby(KX_INTRUSIONMODE_ACK, (byte)3);
        Assert.Equal((2, true), (Room.room_userdata.Count, Room.isIntrudeCheck));
        Wait();
        SendFromLobby(KX_INTRUSIONMODE_ACK, (byte)8);
        AssertMessage(18, 2025);
        Assert.Equal((2, false, false), (Room.room_userdata.Count, Room.isIntrudeCheck, IsWaiting));
        SendFromLobby(KX_INTRUSIONMODE_ACK, (byte)0);
        Assert.Empty(Room.room_userdata);
    }

    [Theory]
    [InlineData(2, eSceneType.Missle)]
    [InlineData(4, eSceneType.ffa_Desert)]
    [InlineData(57, eSceneType.ffa_RepairCenter)]
    [InlineData(59, eSceneType.Desertcamp)]
    [InlineData(60, eSceneType.Shanghai)]
    [InlineData(65, eSceneType.survivor_island)]
    [InlineData(200, eSceneType.ffa_Desert)]
    public void A_match_loads_the_scene_of_its_map(byte map, eSceneType scene)
    {
        SendFromLobby(KX_USERREADY_NOTICE, map, (byte)1, (byte)2, (byte)7, true, false, 11u, 12u, true, 13, 14,
            true, false,
            true, "127.0.0.5", (ushort)5001);
        AssertParts.Equal((map, 1, 2, 7, true, false),
            (Room.map, Room.room_type, Room.mode, Room.condition, Room.autoFire, Room.enemy));
        AssertParts.Equal((11u, 12u, true, false, true),
            (Room.encrypt_key, Room.shootsync_key, Room.event_map, Room.event_type, Room.teamswap));
        Assert.Equal(("127.0.0.5", 5001), (GameNet.Instance.dedicate_server_ip, GameNet.Instance.dedicate_port));

        SendFromLobby(KX_PLATFORM_START_POSITION_NOTICE, (byte)2, (ushort)5, (byte)3, (ushort)6, (byte)4);
        SendFromLobby(KX_PLATFORM_START_POSITION_NOTICE, (byte)1, (ushort)5, (byte)9);
        Assert.Equal([(5, 3), (6, 4)], Room.Survivor_User_Position.Select(p => (p.Key, (int)p.Value)));

        SendFromLobby(KX_DATALOADINGSTART, (ushort)300, (byte)1, (byte)1, 5);
        Assert.Equal((300, scene, true),
            (Room.velmora_room_id, LoadSceneManager.instance.currentScene, LoadSceneManager.instance.isChanging));
        Assert.Empty(Errors);
    }
}
