/*
 * Delivers messages about channels and server changes to the lobby's handlers through
 * SendFromLobby, then checks the stored player data, the message boxes and the requests sent in
 * return. The tests prepare User, Room and the screens first, because the reaction to a message
 * depends on them. Requests() returns what was sent since its previous call, so a call also clears
 * the way for the next check. Where the client acts between two messages, Host.Step has to run
 * before the requests are read.
 */
namespace Ironveil.Tests;

/// <summary>The server's messages about channels, and about a change to another game server.</summary>
public class ChannelMessageTests : LobbyFixture
{
    const ushort Neo = 4, Trinity = 5, Stranger = 99;

    const string NeoColour = "5";

    /// <summary>A player in the list of a channel. Some lists contain no rooms.</summary>
    static object[] Player(ushort id, string name, ushort? room)
    {
        const bool isWoman = true;
        const int emblem = 332, title = 390, noEffect = -1;
        const byte rainbowType = 1;
        // One colour, which begins at the fourth letter.
        object[] rainbow = [1, 7u, 3];
        // Room 0 is still a value and gives [0]. Only null gives an empty array, so that the row
        // has no room field at all.
        object[] roomField = room is { } number ? [number] : [];
        return [id, name, NeoColour, isWoman, roomField, emblem, title, noEffect, rainbowType, rainbow];
    }

    /// <summary>
    /// The count comes from the number of rows, so a call without arguments sends a valid list of
    /// zero players.
    /// </summary>
    void SendPlayers(params object[][] players)
    {
        const ushort unused = 0;
        SendFromLobby(KX_USERLISTINCHANNEL_ACK, unused, (ushort)players.Length, players);
    }

    [Fact]
    public void The_players_of_the_channel_are_known()
    {
        // The popup is open before the list arrives, so the false in the next assertion shows that
        // the list closed it.
        Wait();
        // The local player is called Neo, and finds their own id and colour in this list.
        SendPlayers(Player(Neo, "Neo", room: 0), Player(Trinity, "Trinity", room: 9));
        Assert.Equal((Neo, NeoColour, false), (User.id, User.color_codename, IsWaiting));
        var trinity = User.kx_channeluser[Trinity];
        // The client stores 0 for a negative emblem effect, which means none.
        AssertParts.Equal(("Trinity", 9, 332, 390, 0, 1, 7u, 3),
            (trinity.nickname, trinity.room_id, trinity.emblem_id, trinity.title_id, trinity.emblem_effect,
                trinity.rainbow_count, trinity.rainbow_color[0], trinity.rainbow_pos[0]));

        // Another player gets the id of Trinity, goes into a room, and Neo leaves.
        const bool isWoman = false;
        const int emblem = 1, title = 2, effect = 3, noRainbow = 0;
        const byte rainbowType = 4;
        const ushort room = 12;
        // Trinity's id is used again, so Cypher has to replace her entry. The colour count is 0
        // here, so no colour or position follows it, unlike the 1, 7, 3 in Player.
        SendFromLobby(KX_ENTERCHANNEL_NOTICE, isWoman, "Cypher", "6", Trinity, emblem, title, effect, rainbowType,
            noRainbow);
        SendFromLobby(KX_CHANGEUSERLOCATION_NOTICE, Trinity, room);
        // Nobody in the list has this id. The message must neither fail nor add an entry, which
        // the single remaining player below confirms.
        SendFromLobby(KX_CHANGEUSERLOCATION_NOTICE, Stranger, room);
        SendFromLobby(KX_LEAVECHANNEL_NOTICE, Neo);
        Assert.Equal([("Cypher", room)], User.kx_channeluser.Values.Select(u => (u.nickname, u.room_id)));

        // The list for an invitation doesn't contain the players' rooms.
        Show<Lobby_EnterRoomUI>();
        // This has to be set before the list arrives, because the rows below have no room field.
        // Trinity's id last belonged to Cypher in room 12, so her 0 also shows that the old room
        // is not kept.
        Room.invite_button_click = true;
        SendPlayers(Player(Neo, "Neo", room: null), Player(Trinity, "Trinity", room: null));
        Assert.Equal([("Neo", 0), ("Trinity", 0)],
            User.kx_channeluser.Values.Select(u => (u.nickname, (int)u.room_id)));
    }

    [Theory]
    [InlineData(eUItype.ServerSelectUI, true)]
    [InlineData(eUItype.Lobby_WaitingRoomUI, false)]
    public void Only_a_server_change_keeps_the_busy_popup_open(eUItype top, bool isWaiting)
    {
        // This screen is opened in both cases. In the second case another screen is opened after
        // it, so its mere presence must not keep the popup open.
        UIManager.instance.Open<ServerSelectUI>();
        UIManager.instance.OpenUI(top, false, false);
        Wait();
        SendPlayers();
        Assert.Equal(isWaiting, IsWaiting);
    }

    [Fact]
    public void A_refused_player_tries_each_other_channel_once()
    {
        User.my_channel = 3;
        var picker = UIManager.instance.GetUI<ChannelSelectUI>(true)!;
        picker.preChannel = 2;
        for (var number = 1; number <= 12; number++)
        {
            // After a refusal, the client only tries channels with at least 20 free places: here 1, 5 and 12.
            var row = SceneObject.Create("row").Add<ChannelOBJ>();
            // The current number of players is not set, so the maximum alone decides: 20 is just
            // enough and 19 is one too few. Channel 2 also has 19, yet it is tried first as the
            // previous channel.
            row.max_User_Count = number is 1 or 5 or 12 ? 20 : 19;
            picker.cObj.Add(row);
        }

        // First back to the previous channel, 2. Then 12, which is for beginners like this player, and then 1 and 5.
        const int full = 1, refused = 2, unexplained = 3, noneChosen = 5;
        const int channelTitle = 1968, cantEnter = 2113, chooseChannel = 1969;
        (int Error, int Text, int NextChannel)[] refusals =
        [
            (full, cantEnter, 2), (noneChosen, chooseChannel, 12), (unexplained, NoMessage, 1),
            (refused, cantEnter, 5),
        ];
        // Each refusal must lead to its message, if it has one, and to one request for the next
        // channel. The number is written as two hexadecimal digits, so channel 12 is expected as
        // 0C.
        foreach (var (error, text, nextChannel) in refusals)
        {
            AnswerEntering(error, CHANNEL_TYPE.CT_GENERAL);
            AssertMessage(channelTitle, text);
            Assert.Equal([$"KX_ENTERCHANNEL_REQ {nextChannel:X2}"], Requests());
        }

        const int unavailable = 1953, allChannelsFull = 2031;
        // Channels 2, 12, 1 and 5 have now been refused and no other has enough room. The same
        // error that led to another attempt above must now end the search with a message.
        AnswerEntering(unexplained, CHANNEL_TYPE.CT_GENERAL);
        Assert.Empty(Requests());
        AssertMessage(unavailable, allChannelsFull);

        const byte loadoutB = 1;
        // Entering successfully also reports the selected loadout to the server. A value other
        // than 0 shows that the request carries the player's choice.
        User.weaponType = loadoutB;
        AnswerEntering(0, CHANNEL_TYPE.CT_CLAN_CHANNEL);
        Assert.Equal((int)CHANNEL_TYPE.CT_CLAN_CHANNEL, User.my_channel_type);
        Assert.Contains($"KX_CHANGEWARETYPE_REQ {Payload.Hex(loadoutB)}", Requests());

        void AnswerEntering(int error, CHANNEL_TYPE type) =>
            SendFromLobby(KX_ENTERCHANNEL_ACK, error, (int)type, error == 0);
    }

    [Fact]
    public void A_player_who_has_lost_their_clan_leaves_the_clan_channel_after_reading_why()
    {
        const int clanTitle = 1500, moved = 1601;
        const ushort players = 99, capacity = 100, nobody = 0;
        LoadSceneManager.instance.currentScene = eSceneType.Lobby;
        UIManager.instance.Open<Lobby_MainUI>();
        User.rank = 1;
        User.my_channel = 13;
        User.my_channel_type = (int)CHANNEL_TYPE.CT_CLAN_CHANNEL;
        // The notice alone must not start the move. Nothing about channels is sent until the
        // player presses OK in the message box.
        SendFromLobby(KX_CLAN_POPUP_NOTICE, (ushort)REWARD_REASON.RR_CLOSE_NOTICE, "Zion", (byte)0);
        Assert.Empty(Next());
        UIManager.instance.GetOpen<TextUI>()!.Onclick_OK();
        Assert.Equal(["KX_CHANNELLIST_REQ 00"], Next());

        // The expected choice is the third channel, counted from 1. "Rookies" is empty but has
        // another type, and "Full" has one free place, which is not enough.
        const byte channelCount = 3;
        SendFromLobby(KX_CHANNELLIST_ACK, channelCount,
            "Rookies", nobody, capacity, (int)CHANNEL_TYPE.CT_RANK_CHANNEL,
            "Full", players, capacity, (int)CHANNEL_TYPE.CT_GENERAL,
            "Free", nobody, capacity, (int)CHANNEL_TYPE.CT_GENERAL);
        // The order is fixed: the client leaves the clan channel, waits for the confirmation, and
        // asks to enter the new one only then.
        Assert.Equal(["KX_LEAVECHANNEL_REQ"], Next());
        SendFromLobby(KX_LEAVECHANNEL_ACK);
        Assert.Equal(["KX_ENTERCHANNEL_REQ 03"], Next());
        SendFromLobby(KX_ENTERCHANNEL_ACK, 0, (int)CHANNEL_TYPE.CT_GENERAL, true);
        AssertMessage(clanTitle, moved);
        // The first call discards what entering the channel has caused. The second shows that the
        // move does not start again in a later frame.
        Next();
        Assert.Empty(Next());

        // Runs one frame and returns the requests about channels. KX_USERLISTINCHANNEL_REQ also
        // contains "CHANNEL", so it has to be excluded by name.
        string[] Next()
        {
            Host.Step();
            return [.. Requests().Select(request => request.Trim()).Where(request => request.Contains("CHANNEL")
                && !request.Contains("USERLIST"))];
        }
    }

    [Fact]
    public void A_player_who_could_not_leave_the_clan_channel_at_once_can_create_rooms_after_changing_it()
    {
        const ushort players = 99, capacity = 100;
        const byte channelCount = 1;
        UIManager.instance.Open<Lobby_MainUI>();
        User.my_channel_type = (int)CHANNEL_TYPE.CT_CLAN_CHANNEL;
        // The loss of the clan is set directly here, without the notice and its message box.
        User.hasLostClan = true;
        Host.Step();
        // The only channel has 1 free place of 100, so this list offers nowhere to go. The player
        // is still in the clan channel until the next message reports a general one.
        SendFromLobby(KX_CHANNELLIST_ACK, channelCount, "Full", players, capacity, (int)CHANNEL_TYPE.CT_GENERAL);
        Host.Step();
        SendFromLobby(KX_ENTERCHANNEL_ACK, 0, (int)CHANNEL_TYPE.CT_GENERAL, true);
        Host.Step();
        // Discards the requests made so far, because the last assertion accepts exactly one.
        Requests();
        UIManager.instance.Open<Popup_CreateRoomUI>()!.OnClick_CreateRoom();
        Assert.StartsWith("KX_CREATEROOM_REQ", Assert.Single(Requests()));
    }

    /// <summary>The messages of a server change, each with the value that means a failure.</summary>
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
        // A failure must end both the server change and the waiting. The next line checks that it
        // does not lead to the following step of the change either.
        Assert.Equal((false, false), (User.selecting_server, IsWaiting));
        Assert.Empty(Requests());
        // The return to the title happens when the player presses OK. The platform login is kept,
        // while the connection to the game server is closed.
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
        // One part, KX_USERDATAINDB_NOTICE, is still missing after this loop, so the client must
        // not continue yet.
        foreach (var message in parts)
            SendFromLobby(message);

        Assert.Empty(Requests());
        SendFromLobby(KX_USERDATAINDB_NOTICE);
        // A part that arrives again after the data is complete must not send the login request a
        // second time.
        SendFromLobby(KX_CLANINFO_NOTICE);
        Assert.Equal(["KX_MESSENGER_EX_LOGIN_REQ"], Requests());
    }

    [Fact]
    public void An_exception_in_one_message_does_not_affect_the_next()
    {
        const byte minutes = 9;
        // No server sends a request, so it has no handler yet.
        Lobby.handlers.Add(KX_ROOMLIST_REQ, _ => throw new InvalidOperationException());
        SendFromLobby(KX_ROOMLIST_REQ);
        // The error names the message by its number, which the format D writes in decimal.
        ExpectError($"message {KX_ROOMLIST_REQ:D}");
        SendFromLobby(KX_PLAYTIME_NOTICE, minutes);
        Assert.Equal(minutes, Room.play_time);
    }

    [Fact]
    public void Random_messages_neither_block_nor_break_the_lobby()
    {
        // These connect to other servers, or leave the scene or the game.
        Enum[] excepted = [KX_RELOGIN_ACK, KX_FORCEDDISCONNECTUSER_ACK, KX_DATALOADINGSTART, KX_EXITGAMESERVER_ACK];
        // The fixed seed gives the same payloads in each run, so a failure can be repeated.
        var random = new Random(5);
        for (var message = 40; message < 32200; message++)
        {
            if (excepted.Contains(MessageNames.Of((ushort)message)))
                continue;

            for (var i = 0; i < 40; i++)
            {
                // The first 20 payloads have 0 to 11 bytes and the other 20 have 0 to 399, so
                // empty and truncated messages occur as well as long ones.
                var payload = new byte[random.Next(i < 20 ? 12 : 400)];
                // For even i, up to eight of these bytes are then overwritten: with 7F for i = 0
                // and with FF for i = 2. Four FF bytes are -1 when read as a signed int.
                random.NextBytes(payload);
                // Every other message starts with the highest counts that fit.
                if (i % 2 == 0)
                    payload.AsSpan(0, Math.Min(payload.Length, 8)).Fill(i % 4 == 0 ? (byte)0x7F : (byte)0xFF);

                SendFromLobby(MessageNames.Of((ushort)message), payload);
            }
        }

        // An exception in a handler does not stop the loop, so it would only be noticed here.
        Assert.Empty(Errors);
    }
}
