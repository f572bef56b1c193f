/*
 * Opens messages through the OpenTextUI of UIManager and answers them by calling Onclick_OK and
 * Onclick_Cancel, or with keys from a ScriptedInput. Note turns each answer into "yes" or "no" and
 * adds it to the list answers, so a test can check how often and in which order the box called
 * back. Box looks up the existing box without creating one, so it may only be used once a message
 * has been opened.
 */
namespace Ironveil.Tests;

/// <summary>The message box: its buttons, its answers and its keys.</summary>
public class MessageTests : GameScreensFixture
{
    /// <summary>The groups of buttons in the box, as indexes.</summary>
    const int OneButton = 0, TwoButtons = 1;

    readonly List<string> answers = [];

    TextUI Box => Screens.GetUI<TextUI>(false)!;

    void Note(bool isOK) => answers.Add(isOK ? "yes" : "no");

    [Fact]
    public void A_message_with_a_callback_answers_once_and_closes()
    {
        Screens.OpenTextUI("Title", "Text", TextUIType.Netwrok, Note);
        Assert.Equal("TITLE", Box.title.Value);
        Assert.True(Box.ButtonType[OneButton].Active && !Box.ButtonType[TwoButtons].Active);
        Box.Onclick_OK();
        Assert.False(Screens.IsOpen<TextUI>());
        Assert.Equal(["yes"], answers);
    }

    [Fact]
    public void A_message_with_one_button_drops_its_callback()
    {
        // Only messages of the type Netwrok call back. Both types have one button.
        Screens.OpenTextUI("Title", "Text", TextUIType.None, Note);
        Box.Onclick_OK();
        Assert.Empty(answers);
        Assert.False(Screens.IsOpen<TextUI>());
    }

    [Fact]
    public void A_question_shows_both_captions()
    {
        Screens.OpenTextUI("Title", "Text", "go", "stay", Note);
        Host.Step();
        Assert.True(!Box.ButtonType[OneButton].Active && Box.ButtonType[TwoButtons].Active);
        Assert.Equal(["GO", "STAY"], Box.buttonsTwo.Select(t => t.Value));
        Box.Onclick_Cancel();
        Assert.Equal(["no"], answers);
    }

    [Fact]
    public void A_message_opened_by_the_answer_stays_open()
    {
        Screens.OpenTextUI("First", "", TextUIType.Netwrok,
            _ => Screens.OpenTextUI("Second", "", TextUIType.Netwrok, Note));
        // The callback opens the second message inside this call. If the box closed itself after
        // calling back, it would take the new message with it.
        Box.Onclick_OK();
        Assert.True(Screens.IsOpen<TextUI>());
        Assert.Equal("SECOND", Box.title.Value);
        Box.Onclick_OK();
        Assert.Equal(["yes"], answers);
        Assert.False(Screens.IsOpen<TextUI>());
    }

    [Fact]
    public void A_newer_message_replaces_the_older_one()
    {
        Screens.OpenTextUI("First", "", TextUIType.Netwrok, Note);
        // This message has no callback, so an answer after pressing OK could only come from the
        // message it replaced.
        Screens.OpenTextUI("Second", "");
        // Only OpenTextUI replaces a message.
        Assert.Null(Screens.Open<TextUI>("Third", ""));
        Assert.Equal("SECOND", Box.title.Value);
        Box.Onclick_OK();
        Assert.Empty(answers);
    }

    [Fact]
    public void During_a_match_the_pointer_is_free_until_the_answer()
    {
        Input.PointerLocked = true;
        Screens.OpenTextUI("First", "");
        // The lock must be remembered from before the first message. If the second one stored the
        // state again, it would store a free pointer, and OK would not lock it.
        Screens.OpenTextUI("Second", "");
        Assert.False(Input.PointerLocked);
        Box.Onclick_OK();
        Assert.True(Input.PointerLocked);

        // The pointer is locked again here, but this answer changes the scene to Title, so closing
        // the message must leave the pointer free.
        Screens.OpenTextUI("Lost", "", TextUIType.Netwrok, _ => LoadSceneManager.instance.LoadScene(eSceneType.Title));
        Box.Onclick_OK();
        Assert.False(Input.PointerLocked);
    }

    [Fact]
    public void Keys_answer_a_message_and_nothing_below_it()
    {
        var keys = new ScriptedInput();
        var below = SceneObject.Create("below").Add<Listener>();
        // Steps one frame with the key down and one after its release, so that the next press of
        // the same key counts as a new one.
        void Press(Key key)
        {
            keys.Press(key);
            Host.Step();
            keys.Release(key);
            Host.Step();
        }

        Screens.OpenTextUI("Title", "Text", "go", "stay", Note);
        Press(Key.Escape);
        Screens.OpenTextUI("Title", "Text", "go", "stay", Note);
        // Enter presses the topmost button, which only has its final position after a frame.
        Host.Step();
        Press(Key.Enter);
        Screens.OpenTextUI("Title", "Text", TextUIType.Netwrok, Note);
        Press(Key.Escape);
        // With a single button, Escape presses it.
        Assert.Equal(["no", "yes", "yes"], answers);
        Assert.Equal(0, below.KeyCount);
        // With no message open, the key gets through. This also shows that the count of 0 above
        // didn't come from a listener that never runs.
        Press(Key.Escape);
        Assert.Equal(1, below.KeyCount);
    }

    /// <summary>Counts the keys that reach the game.</summary>
    sealed class Listener : Component
    {
        public int KeyCount;

        protected internal override void EveryFrame() =>
            KeyCount += Input.WasPressed(Key.Escape) || Input.WasPressed(Key.Enter) ? 1 : 0;
    }
}
