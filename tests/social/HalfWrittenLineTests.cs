/*
 * Runs the client's own chat with a scripted keyboard and checks which lines it sends. Each test
 * types part of a line, changes the tab, the room or the open window, and then goes on typing.
 * Input takes effect in Host.Step, so Type and PressEnter step after each change. SendFromLobby
 * plays the server's part, and SentLines shows what would have reached other players.
 */
using static Ironveil.Client.ChattingSystem;

namespace Ironveil.Tests;

/// <summary>The readers of the chat change while the player is writing a line to them.</summary>
public class HalfWrittenLineTests : LobbyFixture
{
    readonly ScriptedInput player;
    readonly ChattingSystem chat;

    public HalfWrittenLineTests()
    {
        player = new ScriptedInput();
        // The player has to be in a clan before the lobby opens, since most tests start in the
        // clan's tab.
        User.my_usn = 1;
        User.clan_in_grade = GradeInClan.GRADE_REGULAR;
        UIManager.instance.Open<Lobby_MainUI>();
        chat = UIManager.instance.GetUI<LobbyTopUI>(false)!.chattingObj;
        chat.OnClick_ChattingWindow(true);
        Host.Step();
    }

    void Type(string text)
    {
        player.Type(text);
        Host.Step();
    }

    /// <summary>
    /// The key is pressed in one step and released in another, so that a later call counts as a new
    /// press.
    /// </summary>
    void PressEnter()
    {
        player.Press(Key.Enter);
        Host.Step();
        player.Release(Key.Enter);
        Host.Step();
    }

    /// <summary>
    /// Leaves out the client's other requests, such as those for entering a room, so the tests can
    /// compare the chat alone.
    /// </summary>
    string[] SentLines() => [.. Requests().Where(r => r.Contains("CHAT") || r.Contains("WHISPER"))];

    void EnterRoom()
    {
        UIManager.instance.Open<Lobby_EnterRoomUI>();
        chat.ChattingButtonSetting(gameRoomCheck: true, chattingCheck: true);
    }

    [Theory]
    [InlineData(ClanTab)]
    [InlineData(RoomTab)]
    public void Nobody_else_reads_the_start_or_the_rest_of_a_line(int tab)
    {
        if (tab == RoomTab)
            EnterRoom();
        else
            chat.OnClick_ChangeTab(tab);

        Type("my password ");
        // Takes the readers away in the way that fits the tab: the server orders the player out of
        // the room, or the clan chat is switched off.
        if (tab == RoomTab)
            SendFromLobby(KX_LEAVEROOM_ACK);
        else
            chat.ClanChattingOnOff(false);

        Type("is 1234");
        // The chat falls back to the tab for everybody. The first half must not move there, and
        // the second half is typed by a player who hasn't noticed the change, so it is ignored as
        // well.
        Assert.Equal((AllTab, ""), (ChattingManager.instance.curTabType, chat.input.Text));
        // This Enter sends nothing but ends the abandoned line. The chat accepts text again after
        // it.
        PressEnter();
        Assert.Empty(SentLines());

        // The next line is for the new readers.
        Type("hello");
        PressEnter();
        Assert.Equal([$"KX_CHATINCHANNELALL_REQ {Payload.Hex((byte)0, "hello")}"], SentLines());
    }

    [Fact]
    public void The_player_can_write_again_after_closing_the_message_with_escape()
    {
        LoadSceneManager.instance.currentScene = eSceneType.Lobby;
        chat.OnClick_ChangeTab(ClanTab);
        Type("my password ");
        SendFromLobby(KX_CLAN_POPUP_NOTICE, (ushort)REWARD_REASON.RR_KICK_NOTICE, "Zion", (byte)0);
        // The message about the removal is open now, so this text goes nowhere. Escape closes the
        // message without an Enter, and the chat must not go on waiting for one.
        Type("is 1234");
        player.Press(Key.Escape);
        Host.Step();
        player.Release(Key.Escape);
        AssertNoMessage();
        Type("hello");
        Assert.Equal("hello", chat.input.Text);
    }

    [Fact]
    public void A_line_for_the_clan_reaches_it_even_if_a_room_opens()
    {
        chat.OnClick_ChangeTab(ClanTab);
        Type("see ");
        // Unlike above, the clan can still read the line, so it is neither dropped nor redirected
        // to the room: both halves arrive as "see you".
        EnterRoom();
        Type("you");
        PressEnter();
        Assert.Equal([$"KX_MESSENGER_EX_ALLCHAT_REQ {Payload.Hex((byte)1, "see you")}"], SentLines());
    }

    [Fact]
    public void Another_click_on_the_whisper_tab_does_not_change_the_partner()
    {
        // Whispers from two players give the tab two possible partners. Bob is chosen explicitly,
        // and the second click must not fall back to Ann.
        foreach (var partner in new[] { "Ann", "Bob" })
            SendFromLobby(KX_MESSENGER_EX_WHISPER_ACK, (byte)0, partner, "hi");

        chat.OnClick_ChangeTab(WhisperTab);
        chat.SelectWhisperUser("Bob");
        Type("dear Bob");
        chat.OnClick_ChangeTab(WhisperTab);
        PressEnter();
        Assert.Equal([$"KX_MESSENGER_EX_WHISPER_REQ {Payload.Hex((byte)0, "Bob", "dear Bob")}"], SentLines());
    }

    [Fact]
    public void A_password_does_not_continue_in_the_chat_if_the_tab_changes()
    {
        chat.OnClick_ChangeTab(ClanTab);
        var question = UIManager.instance.Open<Popup_RoomPasswordUI>()!;
        question.password.Activate();
        Type("12");
        // The clan's tab disappears while the password field has the focus. If the chat took the
        // focus then, "34" would end up in it.
        chat.ClanChattingOnOff(false);
        Type("34");
        Assert.Equal(("1234", ""), (question.password.Text, chat.input.Text));
    }
}
