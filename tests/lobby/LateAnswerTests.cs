using Page = Ironveil.Client.eUItype;

namespace Ironveil.Tests;

/// <summary>
/// Clicks randomly on the buttons that lead into and out of rooms while the server answers late and others accept
/// friend requests. Once everything is answered, no busy popup may be left, and client and server must agree on the
/// room.
/// </summary>
public class LateAnswerTests : LobbyFixture
{
    /// <summary>Two rooms of other players, and the one that is created for the player.</summary>
    const ushort First = 7, Second = 8, Created = 9;

    readonly Queue<(Enum Message, object[] Fields)> answers = [];
    readonly List<string> events = [];
    readonly LobbyTopUI bar;

    /// <summary>The room that the player is in according to the server, or 0.</summary>
    ushort room;

    /// <summary>Whether that room belongs to a quick match.</summary>
    bool isQuick;

    public LateAnswerTests()
    {
        Screens.Open<Lobby_MainUI>();
        bar = Screens.GetUI<LobbyTopUI>(false)!;
        var loadout = new KX_WARE();
        loadout.create();
        loadout.iware[LoadoutRules.Primary] = 5;
        User.kx_ware.Add(loadout);
        // The player has opened the friend list before.
        var friends = Screens.GetUI<LobbyFriendsUI>(true)!;
        friends.OnOpen([]);
        friends.OnClose();
        Screens.StopWaiting();
        Requests();
    }

    static UIManager Screens => UIManager.instance;

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void Late_answers_leave_client_and_server_in_the_same_room(int seed)
    {
        var chance = new Random(seed);
        for (var round = 0; round < 100; round++)
        {
            for (var clicks = chance.Next(2, 12); clicks > 0; clicks--)
            {
                Click(chance);
                const int accepted = 1;
                if (chance.Next(8) == 0)
                    Answer(KX_MESSENGER_EX_PROPOSE_FRIEND_ACK, accepted);

                AnswerRequests();
                for (var answerCount = chance.Next(3); answerCount > 0; answerCount--)
                    DeliverAnswer();

                Play(chance.Next(8));
            }

            // All answers arrive, until there have been none for ten frames.
            for (var quietFrames = 0; quietFrames < 10; quietFrames = answers.Count > 0 ? 0 : quietFrames + 1)
            {
                DeliverAnswer();
                Play(1);
                AnswerRequests();
            }

            var pages = Screens.nowUI;
            var state = $"waiting: {IsWaiting}; room {room}, quick: {isQuick}; "
                + $"according to the client room {Room.room_id}, quick: {Room.isquick_match}; "
                + $"pages {string.Join(' ', pages)}; after {string.Join(", ", events.TakeLast(25))}";
            Assert.True(!IsWaiting && Room.room_id == room && Room.isquick_match == isQuick, state);
            var isInRoom = room != 0;
            Assert.True(Screens.IsOpen<Lobby_EnterRoomUI>() == isInRoom, state);
            var isRoomOnTop = pages[^1] == Page.Lobby_EnterRoomUI;
            Assert.True(isRoomOnTop == isInRoom, state);
        }
    }

    void Play(int frames)
    {
        for (; frames > 0; frames--)
            Host.Step(0.05f);
    }

    /// <summary>Clicks one of the buttons that the player can reach.</summary>
    void Click(Random chance)
    {
        if (IsWaiting)
            return;

        var buttons = ReachableButtons();
        var button = buttons[chance.Next(buttons.Length)];
        events.Add(button.Method.Name);
        button();
    }

    Action[] ReachableButtons()
    {
        if (Screens.GetOpen<TextUI>() is { } message)
            return [message.Onclick_OK];

        if (Screens.GetOpen<Popup_QuickStartUI>() is { } search)
            return [search.OnClick_Cancel];

        if (Screens.GetOpen<Popup_CreateRoomUI>() is { } creation)
            return [creation.OnClick_Close];

        if (bar.bottomMenu.Active)
            return [bar.OnClick_GotoWaitingRoom, bar.OnClick_QuickJoin];

        if (Screens.nowUI[^1] == Page.Lobby_WaitingRoomUI && Screens.GetOpen<Lobby_WaitingRoomUI>() is { } list)
        {
            return
            [
                list.OnClick_MakeRoom, list.OnClick_GoPracticeRoom, bar.OnClick_Back, () => Join(list, First),
                () => Join(list, Second),
            ];
        }

        return [bar.OnClick_Back];
    }

    void Join(Lobby_WaitingRoomUI list, ushort id)
    {
        events.Add("room " + id);
        list.Select(list.roomList.Find(row => row.Owner.Active && row.info.room_id == id));
        list.OnClick_GoRoom();
    }

    /// <summary>Answers the requests that the server has received.</summary>
    void AnswerRequests()
    {
        const byte done = 0, refused = 1;
        const ushort roomCount = 2, noRoom = 0;
        const int unused = 0, noFriends = 0;
        foreach (var request in Requests())
        {
            var name = request.Split(' ')[0];
            switch (name)
            {
                case "KX_ROOMLIST_REQ":
                    Answer(KX_ROOMLIST_ACK, roomCount, new ListedRoom(First).Fields, new ListedRoom(Second).Fields);
                    break;
                case "KX_PLATFORM_QUICKMATCH_CHECK_REQ":
                    Answer(KX_PLATFORM_QUICKMATCH_CHECK_ACK, room == 0);
                    break;
                case "KX_SEARCHINSERVER_REQ" when room == 0:
                    room = Created;
                    isQuick = true;
                    Answer(KX_GAMEROOM_ID_NOTICE, Created, "Neo", false);
                    Answer(KX_QUICKJOIN_ACK, done);
                    break;
                case "KX_CREATEROOM_REQ" when room != 0:
                    Answer(KX_CREATEROOM_ACK, refused, noRoom);
                    break;
                case "KX_CREATEROOM_REQ":
                    room = Created;
                    Answer(KX_CREATEROOM_ACK, done, Created);
                    break;
                case "KX_ENTERROOM_REQ":
                    // The low byte of the room's id is the second last one of the request.
                    var wanted = Convert.ToUInt16(request[^4..^2], 16);
                    room = room != 0 ? room : wanted;
                    Answer(KX_ENTERROOM_ACK, unused, room == wanted ? done : refused, unused);
                    break;
                case "KX_USERLISTINROOM_REQ" when room != 0:
                    AnswerWithRoom();
                    break;
                // A client that still asks for its room's members has missed that the room is gone.
                case "KX_LEAVEROOM_REQ" or "KX_USERLISTINROOM_REQ":
                    room = 0;
                    isQuick = false;
                    Answer(KX_LEAVEROOM_ACK);
                    break;
                case "KX_MESSENGER_EX_MESSENGER_OPEN":
                    Answer(KX_MESSENGER_EX_FRIENDLIST_NOTICE, noFriends);
                    break;
            }
        }
    }

    void AnswerWithRoom()
    {
        const byte memberCount = 0, mode = (byte)EGameModeType.MODETYPE_TEAMSLAYER, winCondition = 0;
        const byte map = (byte)MAP_INDEX.MAP_MISSILE;
        const bool autoFire = true, unused = false, canJoinLate = true, swapsTeams = false, hasSpectators = false;
        Answer(KX_USERLISTINROOM_ACK, memberCount, mode, winCondition, autoFire, unused, canJoinLate, map, swapsTeams,
            hasSpectators);
    }

    void Answer(Enum message, params object[] fields) => answers.Enqueue((message, fields));

    /// <summary>Delivers the oldest answer that the client hasn't received.</summary>
    void DeliverAnswer()
    {
        if (!answers.TryDequeue(out var answer))
            return;

        events.Add(answer.Message.ToString());
        SendFromLobby(answer.Message, answer.Fields);
    }
}
