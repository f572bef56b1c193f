using Ironveil.Client;

namespace Ironveil.Tests;

public class ChannelMessageTests : LobbyFixture
{
    static object[] Player(ushort id, string name, ushort? room) =>
        [id, name, "5", true, room is { } number ? new object[] { number } : [], 332, 390, -1, (byte)1, 1, 7u, 3];

    [Fact]
    public void The_players_of_the_channel_are_known()
    {
        Wait();
        Tell(205, (ushort)0, (ushort)2, Player(4, "Neo", 0), Player(5, "Trinity", 9));
        Assert.Equal((4, "5", false), (User.id, User.color_codename, IsWaiting));
        var trinity = User.kx_channeluser[5];
        Assert.Equal(("Trinity", 9, 332, 390, 0, 1, 7u, 3),
            (trinity.nickname, trinity.room_id, trinity.emblem_id, trinity.title_id, trinity.emblem_effect, trinity.rainbow_count, trinity.rainbow_color[0], trinity.rainbow_pos[0]));

        Tell(400, false, "Cypher", "6", (ushort)5, 1, 2, 3, (byte)4, 0);
        Tell(408, (ushort)5, (ushort)12);
        Tell(408, (ushort)99, (ushort)12);
        Tell(401, (ushort)4);
        Assert.Equal([("Cypher", 12)], User.kx_channeluser.Values.Select(u => (u.nickname, (int)u.room_id)));

        // For an invitation from a room, nobody's room is told.
        Show<Lobby_EnterRoomUI>();
        Room.invite_button_click = true;
        Tell(205, (ushort)0, (ushort)2, Player(4, "Neo", null), Player(5, "Trinity", null));
        Assert.Equal([("Neo", 0), ("Trinity", 0)], User.kx_channeluser.Values.Select(u => (u.nickname, (int)u.room_id)));
    }

    [Theory]
    [InlineData(eUItype.ServerSelectUI, true)]
    [InlineData(eUItype.Lobby_WaitingRoomUI, false)]
    public void Only_a_change_of_the_server_goes_on_waiting(eUItype top, bool isWaiting)
    {
        UIManager.instance.OpenUI(eUItype.ServerSelectUI, false, false);
        UIManager.instance.OpenUI(top, false, false);
        Wait();
        Tell(205, (ushort)0, (ushort)0);
        Assert.Equal(isWaiting, IsWaiting);
    }

    [Fact]
    public void A_refused_player_asks_each_other_channel_once()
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

        // Back first, then the beginners' channels, then all others with room.
        foreach (var (error, body, next) in new[] { (1, 2113, 2), (5, 1969, 12), (3, 0, 1), (2, 2113, 5) })
        {
            Tell(111, error, 0, false);
            AssertMessage(1968, body);
            Assert.Equal([$"110 {next:X2}"], Requests());
        }

        Tell(111, 3, 0, false);
        Assert.Empty(Requests());
        AssertMessage(1953, 2031);

        User.weaponType = 1;
        Tell(111, 0, 4, true);
        Assert.Equal(4, User.my_channel_type);
        Assert.Contains("1702 01", Requests());
    }

    [Theory]
    [InlineData(57, false)]
    [InlineData(101, true)]
    [InlineData(103, false)]
    [InlineData(20701, true)]
    [InlineData(105, false)]
    public void A_change_of_the_server_that_fails_leads_back_to_the_title(ushort message, bool result)
    {
        User.selecting_server = true;
        Wait();
        Tell(message, result, 0);
        Assert.Equal((false, false), (User.selecting_server, IsWaiting));
        Assert.Empty(Requests());
        UIManager.instance.GetUI<TextUI>(false)!.Onclick_OK();
        Assert.Equal((eSceneType.Title, true), (LoadSceneManager.instance.currentScene, User.already_platform_login));
        Assert.False(GameNet.TCP!.IsConnected());
    }

    [Fact]
    public void The_players_data_leads_on_once_it_is_complete_and_only_once()
    {
        Show<ServerSelectUI>();
        User.selecting_server = true;
        ushort[] parts = [616, 6000, 610, 611, 617, 7303, 24000, 24003, 612, 3002, 1231, 2450];
        foreach (var message in parts)
            Tell(message);

        Assert.Empty(Requests());
        Tell(609);
        Tell(616);
        Assert.Equal(["20700"], Requests());
    }

    [Fact]
    public void A_message_that_fails_ends_alone()
    {
        Tell(101, (byte)0, (ushort)0, 3u, new byte[] { 1, 2, 3 });
        ExpectError("message 101");
        Tell(702, (byte)9);
        Assert.Equal(9, Room.play_time);
    }

    [Fact]
    public void Random_messages_neither_stall_nor_break_the_lobby()
    {
        // These lead to other servers and out of the scene or the game.
        int[] excepted = [57, 77, 607, 701];
        var random = new Random(5);
        for (var message = 40; message < 32200; message++)
        {
            if (excepted.Contains(message))
                continue;

            for (var i = 0; i < 40; i++)
            {
                var payload = new byte[random.Next(i < 20 ? 12 : 400)];
                random.NextBytes(payload);
                // Every other message begins with the largest counts that there are.
                if (i % 2 == 0)
                    payload.AsSpan(0, Math.Min(payload.Length, 8)).Fill(i % 4 == 0 ? (byte)0x7F : (byte)0xFF);

                Tell((ushort)message, payload);
            }
        }

        Assert.Empty(Errors);
    }
}
