using Ironveil.Client;
using Page = Ironveil.Client.eUItype;

namespace Ironveil.Tests;

/// <summary>
/// The ways into rooms and out of them, clicked at random at a server that answers late, while others accept the player's
/// wish to become friends: once everything is answered, no busy popup is left.
/// </summary>
public class LateAnswerTests : LobbyFixture
{
    const ushort RoomId = 7;

    readonly Queue<(ushort Message, object[] Fields)> answers = [];
    readonly List<string> trail = [];
    readonly LobbyTopUI bar;
    bool isInRoom;

    public LateAnswerTests()
    {
        Screens.OpenUI(Page.Lobby_MainUI, false, false);
        bar = Screens.GetUI<LobbyTopUI>(false)!;
        var loadout = new KX_WARE();
        loadout.create();
        loadout.iware[0] = 5;
        User.kx_ware.Add(loadout);
        // He has looked at his friends before.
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
    public void Late_answers_leave_no_busy_popup(int seed)
    {
        var chance = new Random(seed);
        for (var round = 0; round < 100; round++)
        {
            for (var left = chance.Next(2, 12); left > 0; left--)
            {
                Click(chance);
                if (chance.Next(8) == 0)
                    Answer(20706, 1);

                Serve();
                for (var heard = chance.Next(3); heard > 0; heard--)
                    Hear();

                Play(chance.Next(8));
            }

            for (var quiet = 0; quiet < 10; quiet = answers.Count > 0 ? 0 : quiet + 1)
            {
                Hear();
                Play(1);
                Serve();
            }

            Assert.False(IsWaiting, string.Join(", ", trail.TakeLast(20)));
        }
    }

    void Play(int frames)
    {
        for (; frames > 0; frames--)
            Host.Step(0.05f);
    }

    /// <summary>One of the buttons that the player can reach.</summary>
    void Click(Random chance)
    {
        if (IsWaiting)
            return;

        Action[] buttons = Screens.GetOpen<TextUI>() is { } message ? [message.Onclick_OK]
            : Screens.GetOpen<Popup_QuickStartUI>() is { } search ? [search.OnClick_Cancel]
            : Screens.GetOpen<Popup_CreateRoomUI>() is { } maker ? [maker.OnClick_Close]
            : bar.bottomMenu.Active ? [bar.OnClick_GotoWaitingRoom, bar.OnClick_QuickJoin]
            : Screens.nowUI[^1] == Page.Lobby_WaitingRoomUI && Screens.GetOpen<Lobby_WaitingRoomUI>() is { } list ? [list.OnClick_MakeRoom, list.OnClick_GoPracticeRoom, bar.OnClick_Back]
            : [bar.OnClick_Back];
        var button = buttons[chance.Next(buttons.Length)];
        trail.Add(button.Method.Name);
        button();
    }

    /// <summary>What a server says to what it has been asked.</summary>
    void Serve()
    {
        foreach (var request in Requests())
        {
            switch (request.Split(' ')[0])
            {
                case "202":
                    Answer(203, (ushort)0);
                    break;
                case "30076":
                    Answer(30077, !isInRoom);
                    break;
                case "108" when !isInRoom:
                    isInRoom = true;
                    Answer(31002, RoomId, "Neo", false);
                    Answer(217, (byte)0);
                    break;
                case "212":
                    Answer(213, isInRoom, isInRoom ? (ushort)0 : RoomId);
                    isInRoom = true;
                    break;
                case "304" when isInRoom:
                    Answer(305, (byte)0, (byte)9, (byte)0, true, false, true, (byte)2, false, false);
                    break;
                case "300" or "304":
                    isInRoom = false;
                    Answer(301);
                    break;
                case "20702":
                    Answer(20718, 0);
                    break;
            }
        }
    }

    void Answer(ushort message, params object[] fields) => answers.Enqueue((message, fields));

    void Hear()
    {
        if (!answers.TryDequeue(out var answer))
            return;

        trail.Add(answer.Message.ToString());
        Tell(answer.Message, answer.Fields);
    }
}
