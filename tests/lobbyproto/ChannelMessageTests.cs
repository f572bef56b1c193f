namespace Ironveil.Tests;

public class ChannelMessageTests : LobbyFixture
{
    static object[] Player(ushort id, string name, ushort? room) =>
        [id, name, "5", true, room is { } number ? new object[] { number } : [], 332, 390, -1, (byte)1, 1, 7u, 3];

    [Fact]
    public void The_players_of_the_channel_are_known()
    {
        Wait();
        SendFromLobby(KX_USERLISTINCHANNEL_ACK, (ushort)0, (ushort)2, Player(4, "Neo", 0), Player(5, "Trinity", 9));
        Assert.Equal((4, "5", false), (User.id, User.color_codename, IsWaiting));
        var trinity = User.kx_channeluser[5];
        AssertParts.Equal(("Trinity", 9, 332, 390, 0, 1, 7u, 3),
            (trinity.nickname, trinity.room_id, trinity.emblem_id, trinity.title_id, trinity.emblem_effect,
                trinity.rainbow_count, trinity.rainbow_color[0], trinity.rainbow_pos[0]));

        SendFromLobby(KX_ENTERCHANNEL_NOTICE, false, "Cypher", "6", (ushort)5, 1, 2, 3, (byte)4, 0);
        SendFromLobby(KX_CHANGEUSERLOCATION_NOTICE, (ushort)5, (ushort)12);
        SendFromLobby(KX_CHANGEUSERLOCATION_NOTICE, (ushort)99, (ushort)12);
        SendFromLobby(KX_LEAVECHANNEL_NOTICE, (ushort)4);
        Assert.Equal([("Cypher", 12)], User.kx_channeluser.Values.Select(u => (u.nickname, (int)u.room_id)));

        // An invitation that was sent from a room changes nobody's room.
        Show<Lobby_EnterRoomUI>();
        Room.invite_button_click = true;
        SendFromLobby(KX_USERLISTINCHANNEL_ACK, (ushort)0, (ushort)2, Player(4, "Neo", null),
            Player(5, "Trinity", null));
        Assert.Equal([("Neo", 0), ("Trinity", 0)],
            User.kx_channeluser.Values.Select(u => (u.nickname, (int)u.room_id)));
    }

    [Theory]
    [InlineData(eUItype.ServerSelectUI, true)]
    [InlineData(eUItype.Lobby_WaitingRoomUI, false)]
    public void Only_a_server_change_keeps_the_busy_popup_open(eUItype top, bool isWaiting)
    {
        UIManager.instance.Open<ServerSelectUI>();
        UIManager.instance.OpenUI(top, false, false);
        Wait();
        SendFromLobby(KX_USERLISTINCHANNEL_ACK, (ushort)0, (ushort)0);
        Assert.Equal(isWaiting, IsWaiting);
    }

    [Fact]
    public void A_refused_player_tries_each_other_channel_once()
    {
        User.my_channel = 3;
        var picker = UIManager.instance.GetUI<ChannelSelectUI>(true)!;
        picker.preChannel = 2;
        for (var i = 0; i < 12; i++)
        {
            var row = SceneObject.Create("row").Add<ChannelOBJ>();
            row.max_User_Count = i is 0 or 4 or 11 ? 20 : 19;
            picker.cObj.Add(row);
        }

        // First back to the previous channel, then the beginners' channels, then any other with free places.
        foreach (var (error, body, next) in new[] { (1, 2113, 2), (5, 1969, 12), (3, 0, 1), (2, 2113, 5) })
        {
            SendFromLobby(KX_ENTERCHANNEL_ACK, error, 0, false);
            AssertMessage(1968, body);
            Assert.Equal([$"KX_ENTERCHANNEL_REQ {next:X2}"], Requests());
        }

        SendFromLobby(KX_ENTERCHANNEL_ACK, 3, 0, false);
        Assert.Empty(Requests());
        AssertMessage(1953, 2031);

        User.weaponType = 1;
        SendFromLobby(KX_ENTERCHANNEL_ACK, 0, 4, true);
        Assert.Equal(4, User.my_channel_type);
        Assert.Contains("KX_CHANGEWARETYPE_REQ 01", Requests());
    }

    [Theory]
    [InlineData(KX_RELOGIN_ACK, false)]
    [InlineData(KX_CONNECTION_ACK, true)]
    [InlineData(KX_SENDUSERDATA_ACK, false)]
    [InlineData(KX_MESSENGER_EX_LOGIN_ACK, true)]
    [InlineData(KX_CHANNELLIST_ACK, false)]
    public void A_failed_server_change_returns_to_the_title(Enum message, bool result)
    {
        User.selecting_server = true;
        Wait();
        SendFromLobby(message, result, 0);
        Assert.Equal((false, false), (User.selecting_server, IsWaiting));
        Assert.Empty(Requests());
        UIManager.instance.GetUI<TextUI>(false)!.Onclick_OK();
        Assert.Equal((eSceneType.Title, true), (LoadSceneManager.instance.currentScene, User.already_platform_login));
        Assert.False(GameNet.TCP!.IsConnected());
    }

    [Fact]
    public void The_game_continues_once_when_the_player_s_data_is_complete()
    {
        Show<ServerSelectUI>();
        User.selecting_server = true;
        Enum[] parts =
        [
            KX_CLANINFO_NOTICE, KX_VIPSERVERTICKET, KX_CHARACTERDATAINDB_NOTICE, KX_WAREDATAINDB_NOTICE,
            KX_CHECKPCBANGIP_NOTICE, KX_FACEBOOKINFO_NOTICE, KX_EMBLEM_COMPLETELIST_NOTICE,
            KX_TITLE_COMPLETELIST_NOTICE,
            KX_ITEMDATAINDB_NOTICE, KX_CLIENTITEM_NOTICE, KX_WEBITEMWAREDATA_ACK, KX_RECYCLE_COIN_NOTICE,
        ];
        foreach (var message in parts)
            SendFromLobby(message);

        Assert.Empty(Requests());
        SendFromLobby(KX_USERDATAINDB_NOTICE);
        SendFromLobby(KX_CLANINFO_NOTICE);
        Assert.Equal(["KX_MESSENGER_EX_LOGIN_REQ"], Requests());
    }

    [Fact]
    public void An_exception_in_one_message_does_not_affect_the_next()
    {
        SendFromLobby(KX_CONNECTION_ACK, (byte)0, (ushort)0, 3u, new byte[] { 1, 2, 3 });
        ExpectError("message 101");
        SendFromLobby(KX_PLAYTIME_NOTICE, (byte)9);
        Assert.Equal(9, Room.play_time);
    }

    [Fact]
    public void Random_messages_neither_block_nor_break_the_lobby()
    {
        // These connect to other servers, or leave the scene or the game.
        Enum[] excepted = [KX_RELOGIN_ACK, KX_FORCEDDISCONNECTUSER_ACK, KX_DATALOADINGSTART, KX_EXITGAMESERVER_ACK];
        var random = new Random(5);
        for (var message = 40; message < 32200; message++)
        {
            if (excepted.Contains(MessageNames.Of((ushort)message)))
                continue;

            for (var i = 0; i < 40; i++)
            {
                var payload = new byte[random.Next(i < 20 ? 12 : 400)];
                random.NextBytes(payload);
                // Every other message starts with the highest counts that fit.
                if (i % 2 == 0)
                    payload.AsSpan(0, Math.Min(payload.Length, 8)).Fill(i % 4 == 0 ? (byte)0x7F : (byte)0xFF);

                SendFromLobby(MessageNames.Of((ushort)message), payload);
            }
        }

        Assert.Empty(Errors);
    }
}
