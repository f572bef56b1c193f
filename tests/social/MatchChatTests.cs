/*
 * Plays a red team match against messages that the test sends in the server's place, and checks
 * which keys and messages the chat, the quick messages and the result screen react to. The
 * constructor starts the match, so each test begins with a living player; Die and EndMatch move it
 * on, and Tap presses keys. What the client does is read from two sides: the requests it has sent,
 * through ChatRequests, and the texts and screens it shows. Time only passes through Host, so the
 * waits in the tests are exact parts of what they check.
 */
namespace Ironveil.Tests;

/// <summary>Chat among dead players, and the quick messages, for a player of the red team.</summary>
public class MatchChatTests : ServerMatchFixture
{
    /// <summary>The kind of message that only dead players of the red team receive.</summary>
    const byte RedDeadPlayers = (byte)CHATTINGTYPE.Group_Red;

    readonly InGameUI display;

    public MatchChatTests() : base(EGameModeType.MODETYPE_TEAM)
    {
        MonoSingleTon<TTSManager>.Load("Core/TextToSpeech");
        Start();
        Host.Run(0.6);
        // InGameUI belongs to the match, so it can only be fetched after the match has started and
        // run for a moment.
        display = InGameUI.instance!;
    }

    /// <summary>
    /// The key stays down for one step and up for another. Without the step in between, press and
    /// release would fall into the same step, and two taps of Enter could not count as two presses.
    /// </summary>
    void Tap(Key key)
    {
        Player.Press(key);
        Host.Step();
        Player.Release(key);
        Host.Step();
    }

    /// <summary>
    /// Takes the player's health and calls the death display directly, without waiting for a
    /// message from the server. The short run lets the display settle before a test presses Enter.
    /// </summary>
    void Die()
    {
        Own.Status.Damage(100);
        display.Death();
        Host.Run(0.2);
    }

    /// <summary>
    /// Returns only once the result is open, and fails if that takes longer than 2 seconds. Waits
    /// that follow in a test therefore count from the opening of the result.
    /// </summary>
    void EndMatch()
    {
        SendFromLobby(KX_GAMEEND_ACK);
        EndWithoutBonus();
        Assert.True(Host.RunUntil(Screens.IsOpen<ResultUI>, 2));
    }

    List<string> ChatRequests() => Requests().FindAll(request => request.StartsWith("KX_CHATINROOMALL_REQ "));

    [Fact]
    public void Only_dead_players_can_chat_and_only_within_their_team()
    {
        var chat = display.chattingSystem;
        Tap(Key.Enter);
        // The player is still alive, so neither Enter nor a message of the right kind may open the
        // chat. The text must not turn up later either: the list compared below doesn't contain
        // it.
        SendFromLobby(KX_CHATINROOMALL_ACK, RedDeadPlayers, "Ann", "too early");
        Assert.False(chat.Owner.IsShown);

        Die();
        Tap(Key.Enter);
        // Of these five kinds only Group_Red may reach the chat. Each text names its kind, so a
        // wrong line in the list shows at once which kind got through.
        foreach (var kind in new[] { CHATTINGTYPE.Room, CHATTINGTYPE.Individual, CHATTINGTYPE.Group_Red,
            CHATTINGTYPE.Group_Blue, CHATTINGTYPE.Spoken_Red })
            SendFromLobby(KX_CHATINROOMALL_ACK, (byte)kind, "Ann", $"for {kind}");

        // While the player types, T doesn't open the quick messages (Skill1 is their key).
        Player.Type("behind you");
        Player.Press(Key.T);
        Host.Step();
        Assert.False(display.textToSpeechUI.ttsDisplay.Owner.Active || InputManager.GetKey(KeyEvent.Skill1));
        Tap(Key.Enter);
        Assert.Equal([$"KX_CHATINROOMALL_REQ {Payload.Hex(RedDeadPlayers, "behind you")}"], ChatRequests());
        // The test sends no answer to the request, yet the player's own line is expected after
        // Ann's.
        Assert.Equal(["for Group_Red", "behind you"],
            Rows.Of<ChatLine>(chat.chattingSlot[0].contentTr).Select(line => line.message.Value));

        // Nothing was typed since the last message, so this Enter sends nothing but closes the
        // chat and ends the typing.
        Tap(Key.Enter);
        Assert.False(chat.Owner.IsShown || Focus.IsTyping);
    }

    [Fact]
    public void Enter_does_not_close_the_result_while_the_player_is_typing()
    {
        Die();
        Tap(Key.Enter);
        Player.Type("good");
        Host.Step();
        EndMatch();
        // Longer than the time for which a new result ignores Enter (see the next test), so only
        // the open chat can keep the first Enter from closing it.
        Host.Run(1);
        Player.Type(" game");
        Tap(Key.Enter);
        Assert.True(Screens.IsOpen<ResultUI>());
        Tap(Key.Enter);
        Assert.False(Screens.IsOpen<ResultUI>());
    }

    [Fact]
    public void Enter_that_should_have_opened_the_chat_does_not_close_the_result()
    {
        Die();
        EndMatch();
        Host.Run(0.3);
        // Enter comes 0.3 seconds after the result opened and is ignored. The one after a further
        // 0.3 seconds closes it, so the limit lies between the two.
        Tap(Key.Enter);
        Assert.True(Screens.IsOpen<ResultUI>());
        Assert.False(display.chattingSystem.Owner.IsShown);
        Host.Run(0.3);
        Tap(Key.Enter);
        Assert.False(Screens.IsOpen<ResultUI>());
    }

    [Fact]
    public void A_quick_message_goes_to_the_team_and_each_banner_is_shown_for_two_seconds()
    {
        const byte teamMessage = (byte)CHATTINGTYPE.Spoken_Red, enemyMessage = (byte)CHATTINGTYPE.Spoken_Blue;
        var quick = display.textToSpeechUI;
        Tap(Key.T);
        Tap(Key.Digit2);
        const int enemySpotted = 7201;
        var spotted = TLanguageManager.GetText(enemySpotted);
        Assert.Equal([$"KX_CHATINROOMALL_REQ {Payload.Hex(teamMessage, spotted)}"], ChatRequests());
        Assert.Equal(($"[{Own.Nickname}] {spotted}", false), (quick.text.Value, quick.ttsDisplay.Owner.Active));

        // The player's own banner is 1.5 seconds old when Ann's replaces it. After 1.5 more it
        // would be 3 seconds old, but Ann's is still shown, so each message starts the time again.
        // Another 0.6 seconds make 2.1, and the banner is gone. Eve's message came last, but the
        // text is still Ann's, so the enemy's was dropped.
        Host.Run(1.5);
        SendFromLobby(KX_CHATINROOMALL_ACK, teamMessage, "Ann", "ours");
        SendFromLobby(KX_CHATINROOMALL_ACK, enemyMessage, "Eve", "theirs");
        Host.Run(1.5);
        Assert.Equal(("[Ann] ours", true), (quick.text.Value, quick.ttsMsg.Active));
        Host.Run(0.6);
        Assert.False(quick.ttsMsg.Active);
    }

    [Fact]
    public void Only_quick_messages_can_be_spoken_in_any_language()
    {
        foreach (var language in Enum.GetValues<TLanguageManager.Language>().Skip(1))
        {
            TLanguageManager.ChangeLanguage(language);
            Assert.All(display.textToSpeechUI.ttsDisplay.useFPSMsg, id =>
                Assert.NotNull(Assets.Load<Sound>("Sound/"
                    + TTSManager.Instance.SoundOf(TLanguageManager.GetText(id)))));
        }

        // A text that is not one of the quick messages gives null instead of the name of a sound,
        // even if it contains markup or a path.
        Assert.Null(TTSManager.Instance.SoundOf("<speak>../boom</speak>"));
    }
}
