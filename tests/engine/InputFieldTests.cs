using System.Numerics;

namespace Ironveil.Tests;

/// <summary>Typing into a text field. Every test starts with an empty field that doesn't have the focus.</summary>
public class InputFieldTests : ScreenFixture
{
    readonly InputField field;

    public InputFieldTests() => field = OpenField("");

    InputField OpenField(string attributes)
    {
        var made = Open<InputField>($"""
            <Screen class="ProbeControls">
              <InputField at="100 100" size="400 64" hint="Name" {attributes}/>
            </Screen>
            """);
        Assert.Empty(Faults);
        return made;
    }

    /// <summary>Taps the other keys while the first one is held.</summary>
    void Hold(Key key, params Key[] others)
    {
        Player.Press(key);
        Host.Step();
        foreach (var other in others)
            Tap(other);

        Release(key);
    }

    [Fact]
    public void Keys_type_select_and_delete()
    {
        Type("nobody listens");
        Click(field);
        Type("one two three");
        Assert.True(Focus.IsTyping);

        // The caret jumps to the start of the last word.
        Tap(Key.Backspace);
        Hold(Key.LeftControl, Key.Left);
        Type("<b>");
        Assert.Equal("one two <b>thre", field.Text);
        Assert.Equal("one two <b>thre", field.TextPart!.Value);

        Tap(Key.Home);
        Tap(Key.Delete);
        Hold(Key.LeftShift, Key.Right, Key.Right);
        Assert.Equal("ne", field.SelectedText);
        Type("T");
        Assert.Equal("T two <b>thre", field.Text);

        // Both keys are pressed and released within one slow frame.
        Player.Press(Key.LeftControl);
        Player.Press(Key.A);
        Player.Release(Key.A);
        Player.Release(Key.LeftControl);
        Host.Step();
        Tap(Key.Backspace);
        Assert.Equal("", field.Text);
    }

    [Fact]
    public void The_clipboard_works_but_passwords_can_not_be_copied()
    {
        Click(field);
        Type("secret");
        Hold(Key.LeftControl, Key.A, Key.C);
        Assert.Equal("secret", App.Clipboard);
        Tap(Key.End);
        App.Clipboard = "a\r\nb";
        // A line break is pasted as a space.
        Hold(Key.LeftControl, Key.V, Key.A, Key.X);
        Assert.Equal("", field.Text);
        Assert.Equal("secreta b", App.Clipboard);

        field.IsPassword = true;
        Type("hidden");
        Assert.Equal("••••••", field.TextPart!.Value);
        Hold(Key.LeftControl, Key.A, Key.X, Key.C);
        Assert.Equal("hidden", field.Text);
        Assert.Equal("secreta b", App.Clipboard);
    }

    [Fact]
    public void Shortcuts_go_by_the_letters_of_a_French_keyboard()
    {
        (Player.Layout[Key.Q], Player.Layout[Key.A]) = ('A', 'Q');
        Click(field);
        Type("bonjour");
        Hold(Key.LeftControl, Key.A);
        Assert.Equal("", field.SelectedText);
        Hold(Key.LeftControl, Key.Q, Key.C);
        Assert.Equal("bonjour", App.Clipboard);
    }

    [Fact]
    public void A_caret_moves_by_whole_Thai_clusters_and_deletes_marks_one_by_one()
    {
        Click(field);
        // Three characters, the second of which has a vowel and a tone mark.
        Type("กที่ม");
        // Two steps to the left lead to the place before the second one.
        Tap(Key.Left);
        Tap(Key.Left);
        Type("x");
        Assert.Equal("กxที่ม", field.Text);

        // Backspace deletes only the tone mark, and the Delete key whole characters.
        Tap(Key.Right);
        Tap(Key.Backspace);
        Assert.Equal("กxทีม", field.Text);
        Tap(Key.Home);
        Tap(Key.Right);
        Tap(Key.Delete);
        Tap(Key.Delete);
        Assert.Equal("กม", field.Text);
    }

    [Fact]
    public void Only_allowed_characters_up_to_the_limit_are_accepted()
    {
        var digits = OpenField("""limit="4" digits="true" name="it" change="Told" """);
        Click(digits);
        Type("12a3");
        Type("456");
        Assert.Equal("1234", digits.Text);
        Hold(Key.LeftShift, Key.Home);
        Type("98765");
        Assert.Equal("9876", digits.Text);

        // The emoji counts as two characters, and isn't cut in half.
        field.Limit = 3;
        field.Text = "ab😀";
        Assert.Equal("ab", field.Text);
        digits.Interactable = false;
        Host.Step();
        Assert.False(digits.HasFocus);
        Click(digits);
        Assert.False(digits.HasFocus);
        Assert.Equal(["123", "1234", "9876"], digits.Owner.GetAbove<ProbeControls>()!.Calls);
    }

    [Fact]
    public void Typing_replaces_a_suggestion()
    {
        // This also gives the field the focus.
        field.Suggest("Old");
        Type("New");
        Assert.Equal("New", field.Text);
    }

    [Fact]
    public void The_pointer_sets_the_caret_and_selects()
    {
        Click(field);
        Type("mmmm");
        var start = field.TextPart!.Rect.ToScreen(new Vector2(field.TextPart.Rect.MinX, 0));
        var letter = TextMeasure.Size("m", field.TextPart.Style).X;
        // From just behind the first letter to just behind the third one.
        PointAt(start + new Vector2(letter * 1.1f, 0));
        Press();
        PointAt(start + new Vector2(letter * 3.1f, 0));
        Release();
        Assert.Equal("mm", field.SelectedText);
        Type("x");
        Assert.Equal("mxm", field.Text);
        var caret = start.X + TextMeasure.Size("mx", field.TextPart.Style).X;
        Assert.Equal(caret, field.Rect.ToScreen(new Vector2(field.Rect.MinX + field.CaretX, 0)).X, 1f);
    }

    [Fact]
    public void A_long_text_scrolls_to_keep_the_caret_visible()
    {
        Click(field);
        Type(new string('m', 60));
        // The field is 400 points wide, with a border of 20 points on both sides.
        Assert.InRange(field.CaretX, 370, 381);
        Tap(Key.Home);
        Assert.Equal(20, field.CaretX, 1f);
        field.Deactivate();
        Assert.Equal(0, field.TextPart!.Rect.AnchoredPosition.X);
    }

    [Fact]
    public void A_click_puts_the_caret_where_a_long_text_was_clicked()
    {
        Click(field);
        Type(new string('m', 60));
        field.Deactivate();
        Click(Middle(field) with { X = 100 });
        Type("x");
        Assert.StartsWith("xm", field.Text);
    }

    [Fact]
    public void A_tap_at_the_border_of_a_long_text_selects_nothing()
    {
        field.Text = new string('i', 200);
        var place = Middle(field) with { X = 490 };
        Swipe(place, place);
        Assert.True(field.HasFocus);
        Assert.Equal("", field.SelectedText);
    }

    [Fact]
    public void A_held_key_repeats()
    {
        Click(field);
        Type("0123456789");
        // It deletes one letter at once, and more of them after a pause.
        Player.Press(Key.Backspace);
        Host.Run(0.3);
        Assert.Equal(9, field.Text.Length);
        Host.Run(0.4);
        Assert.InRange(field.Text.Length, 1, 5);
        Release(Key.Backspace);
    }

    [Fact]
    public void Enter_submits_the_text_and_is_not_passed_on_to_the_game()
    {
        var sent = new List<string>();
        field.Submitted.Listeners += sent.Add;
        Click(field);
        Type("hello");
        Press(Key.Enter);
        Assert.Equal(["hello"], sent);
        Assert.True(Focus.IsTyping && !Input.WasPressed(Key.Enter));
        Release(Key.Enter);
        Assert.False(Focus.IsTyping);

        // A chat field keeps the focus after a message.
        field.Submitted.Listeners += _ => field.Activate();
        field.Activate();
        Press(Key.Enter);
        Assert.True(field.HasFocus);

        PointAt(Middle(field));
        Press();
        Assert.True(Input.WasPressed(Key.MouseLeft), "clicks are still passed on to the game");
    }

    [Fact]
    public void Enter_does_not_answer_a_popup_that_appears_while_the_player_is_typing()
    {
        var sent = new List<string>();
        field.Submitted.Listeners += sent.Add;
        Click(field);
        Type("good");
        var popup = Open("""
            <Screen class="ProbeControls">
              <Panel style="scrim" fill="true"/>
              <Button at="800 800" size="200 60" default="true" call="Touch(closed)"/>
            </Screen>
            """).Get<ProbeControls>()!;
        Player.Type(" ");
        Tap(Key.Space);
        Type("game");
        Tap(Key.Enter);
        Assert.Equal("good game", field.Text);
        Assert.Empty(popup.Calls.Concat(sent));
        Tap(Key.Enter);
        Assert.Equal(["closed"], popup.Calls);
    }

    [Fact]
    public void The_hint_is_shown_while_the_field_is_empty()
    {
        Assert.Equal(1, field.HintPart!.Rect.Opacity);
        field.Text = "x";
        Assert.Equal(0, field.HintPart.Rect.Opacity);
    }
}
