/*
 * Builds single controls from small templates, operates them and checks what they show and report.
 * The slider, the row of buttons and the drop-down are driven through their own methods. The click
 * sound and the bouncing label are set off by a simulated click and then followed over several
 * frames. In the templates, the attribute field ties a part to the member of that name in the
 * screen's class, so the two must match.
 */
using System.Text.Json.Nodes;

namespace Ironveil.Tests;

/// <summary>The controls of the option screens, and the label that bounces when a button is used.</summary>
public class OptionWidgetTests : ScreenFixture
{
    /// <summary>
    /// The flag is spelled out in lower case because inserting the bool itself would write "True"
    /// or "False".
    /// </summary>
    OptionSliderBar MakeSlider(bool snaps) => Open<OptionSliderBar>($"""
        <Screen class="OptionSliderBar" UseSliderInterval="{(snaps ? "true" : "false")}">
          <Slider size="300 40" field="slider" change="OnValueChang"/>
          <Text field="sliderText"/>
        </Screen>
        """);

    /// <summary>
    /// Sets a value, and then clicks the plus button (1), the minus button (-1) or none (0). A slider that snaps
    /// rounds down to a multiple of 5 %. The buttons change the value by 10 %, but not beyond the ends.
    /// </summary>
    [Theory]
    [InlineData(true, 0.437f, 0, 0.40f, "40")]
    [InlineData(true, 0.452f, 0, 0.45f, "45")]
    [InlineData(true, 0.987f, 0, 0.95f, "95")]
    [InlineData(true, 0.95f, 1, 1f, "100")]
    [InlineData(true, 0.05f, -1, 0f, "0")]
    [InlineData(false, 0.456f, 0, 0.456f, "46")]
    [InlineData(false, 0.95f, 1, 1f, "100")]
    public void A_slider_shows_and_reports_its_value(bool snaps, float value, int click, float expected, string shown)
    {
        var bar = MakeSlider(snaps);
        // No case expects -1, so a slider that never reports fails the test.
        var reported = -1f;
        bar.valueChangDo = v => reported = v;
        // With snapping, 0.987 / 0.05 = 19.74 is rounded down to 19 steps, which gives 0.95.
        // Without it, 0.456 is kept, and only the text is rounded, to 46.
        bar.Setslider(value);
        // From 0.95, plus would lead to 1.05 and stops at 1. From 0.05, minus would lead to -0.05
        // and stops at 0.
        if (click != 0)
            bar.sliderButtonClick(click > 0);

        Host.Step();
        Assert.Equal(expected, bar.slider.Value, 4);
        Assert.Equal(expected, reported, 4);
        Assert.Equal(shown, bar.sliderText.Value);
    }

    [Fact]
    public void A_row_of_buttons_reports_its_selection_again_when_it_is_shown_again()
    {
        var row = Open<OptionButtons>("""
            <Screen class="OptionButtons">
              <Panel field="ButtonOn[0]"/><Panel field="ButtonOn[1]"/><Panel field="ButtonOn[2]"/>
            </Screen>
            """);
        var reported = new List<int>();
        row.GetValueTodo = reported.Add;
        row.TouchButton(2);
        Assert.Equal([false, false, true], row.ButtonOn.Select(b => b.Active));
        // Nothing is touched from here on, so the second 2 in the list comes from showing the row
        // again.
        row.Owner.SetActive(false);
        row.Owner.SetActive(true);
        Assert.Equal([2, 2], reported);
    }

    [Fact]
    public void An_entry_of_a_drop_down_can_be_selected_by_its_value()
    {
        TLanguageManager.ChangeLanguage(TLanguageManager.Language.English);
        var drop = Open<DropdownEx>("""
            <Screen>
              <DropDown class="DropdownEx" size="300 56">
                <Option text='{"index":18,"args":[],"extraValue":"a"}'/>
                <Option text='{"index":18,"args":[8],"extraValue":9}'/>
              </DropDown>
            </Screen>
            """);
        // An entry has the number of a text, a prefix in "args", and a value of any kind.
        var text = TLanguageManager.GetText(Texts.Notice);
        // Both entries use text 18, which must be the number of Texts.Notice for this to hold. The
        // 8 in "args" becomes the prefix.
        Assert.Equal([text, "8 " + text], drop.Options.Select(o => o.Text));
        var changes = 0;
        drop.Changed.Listeners += _ => changes++;
        drop.Select_byExtraValue(JsonValue.Create(9), bNotify: false);
        Assert.Equal((1, 0), (drop.Value, changes));
        // JSON nodes don't define equality by value, so their contents are compared with
        // DeepEquals.
        Assert.True(JsonNode.DeepEquals(drop.GetSelectedExtraValue(), JsonValue.Create(9)));
        // No entry has this value.
        drop.Select_byExtraValue(JsonValue.Create(3), bNotify: true);
        // A value that isn't found keeps the selection and notifies nobody, even with bNotify set.
        Assert.Equal((1, 0), (drop.Value, changes));
        drop.Select_byExtraValue(JsonValue.Create("a"), bNotify: true);
        Assert.Equal((0, 1), (drop.Value, changes));
    }

    [Theory]
    [InlineData("""<Button text="Play" size="300 64"/>""", 1)]
    [InlineData("""<Button text="Play" size="300 64" class="ButtonAnimation"/>""", 1)]
    [InlineData("""<Button text="Play" size="300 64" enabled="false"/>""", 0)]
    [InlineData("""<Toggle text="Play" size="300 64"/>""", 1)]
    [InlineData("""<DropDown size="300 64"><Option Text="A"/><Option Text="B"/></DropDown>""", 1)]
    public void Every_control_of_the_lobby_clicks_once_even_if_it_hides_itself(string template, int clicks)
    {
        SceneObject.Create("Scenes").Add<LoadSceneManager>().currentScene = eSceneType.Lobby;
        using var recorder = new SoundRecorder(Host);
        var control = Open<Interactive>($"<Screen>{template}</Screen>");
        // The button disappears in the middle of its own click, and the sound must still be
        // played. The disabled button gets no click, so it makes no sound.
        if (control is Button button)
            button.Clicked.Listeners += () => button.Owner.SetActive(false);

        Click(control);
        Assert.Equal(clicks, recorder.Run(0.2).Count(p => p.Name == "click"));
    }

    [Fact]
    public void The_label_of_a_tapped_button_bounces_once()
    {
        var button =
            Open<ButtonAnimation>("""<Screen><Button text="Play" size="300 64" class="ButtonAnimation"/></Screen>""");
        var largest = 0f;
        Click(button.Get<Button>()!);
        for (var i = 0; i < 30; i++)
        {
            // The scale is read before each step, so the state right after the click counts too.
            // Only the label may grow; the button itself keeps the scale 1.
            largest = Math.Max(largest, button.tr!.LocalScale.X);
            Assert.Equal(1, button.Transform.LocalScale.X);
            Host.Step();
        }

        Assert.InRange(largest, 1.2f, 1.25f);
        Assert.Equal(1, button.tr!.LocalScale.X);
    }

    [Theory]
    [InlineData("""<Button style="optionTab" text="Play" align="Left" size="300 64" class="ButtonAnimation"/>""")]
    [InlineData("""
        <Button size="300 64" class="ButtonAnimation"><List horizontal="true" at="16 8" size="280 32"/></Button>
        """)]
    public void A_left_aligned_label_bounces_without_moving(string template)
    {
        var button = Open<ButtonAnimation>($"<Screen>{template}</Screen>");
        Click(button.Get<Button>()!);
        // The second template places its list at 16 from the left, and the label in the style
        // optionTab must have the same margin.
        const int labelMargin = 16;
        for (var i = 0; i < 30; i++)
        {
            Assert.Equal(LeftEdge(button.Transform) + labelMargin, LeftEdge(button.tr!), 0.01);
            Host.Step();
        }

        // MinX is in the part's own coordinates, so ToWorld brings in its current scale. A part
        // 280 wide that grew to 1.2 around its centre would move its left edge by 280 × 0.2 / 2 =
        // 28, far more than the tolerance.
        static float LeftEdge(Transform part) => part.ToWorld(new System.Numerics.Vector3(((UiRect)part).MinX, 0, 0)).X;
    }
}
