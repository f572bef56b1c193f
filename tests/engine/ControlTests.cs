using System.Numerics;

namespace Ironveil.Tests;

/// <summary>Records the calls that controls make to the class of their screen.</summary>
public sealed class ProbeControls : Component
{
    public readonly List<string> Calls = [];

    void Told(bool value) => Calls.Add(value ? "on" : "off");

    void Told(int value) => Calls.Add("entry " + value);

    void Told(float value) => Calls.Add(value.ToString("F2"));

    void Told(string value) => Calls.Add(value);

    void Told(Vector2 position) => Calls.Add(position.Y.ToString("F2"));

    void Touch(string what) => Calls.Add(what);

    void Chosen(SceneObject entry) => Calls.Add(entry.Name);
}

/// <summary>
/// Buttons, sliders, lists and other controls. Templates measure positions from the top left corner of the screen, and
/// the pointer's position is measured from the bottom left corner of its 1920 × 1080 points.
/// </summary>
public class ControlTests : ScreenFixture
{
    /// <summary>A place without controls, in the middle of the screen.</summary>
    static readonly Vector2 Elsewhere = new(900, 500);

    /// <summary>Opens a screen with these elements.</summary>
    ProbeControls OpenScreen(string inside)
    {
        var screen = Open<ProbeControls>($"""<Screen class="ProbeControls">{inside}</Screen>""");
        Assert.Empty(Faults);
        return screen;
    }

    [Fact]
    public void A_disabled_button_does_nothing_and_blocks_clicks_on_what_is_below()
    {
        var screen = OpenScreen("""
            <Button size="400 400" call="Touch(below)"/>
            <Button size="200 200" call="Touch(above)" enabled="false" name="above"/>
            """);
        var insideBoth = new Vector2(100, 980);
        var onlyBelow = new Vector2(300, 780);
        Click(insideBoth);
        Assert.Empty(screen.Calls);
        Part<Button>("above").Interactable = true;
        Click(insideBoth);
        Click(onlyBelow);
        Assert.Equal(["above", "below"], screen.Calls);
    }

    [Fact]
    public void A_button_shows_hover_and_press_and_cancels_a_press_that_left_it()
    {
        var screen = OpenScreen("""
            <Button size="200 200" name="it" call="Touch(click)" down="Touch(down)" up="Touch(up)"
                enter="Touch(enter)" exit="Touch(exit)"/>
            """);
        var button = Part<Button>("it");
        PointAt(Middle(button));
        Press();
        Assert.True(button.IsHovered && button.IsPressed);
        PointAt(Elsewhere);
        Release();
        Assert.False(button.IsHovered || button.IsPressed);
        Assert.Equal(["enter", "down", "exit", "up"], screen.Calls);
    }

    [Fact]
    public void A_screen_that_opens_under_the_pointer_is_hovered()
    {
        OpenScreen("""<Button size="200 200" name="first"/>""");
        var first = Part<Button>("first");
        PointAt(Middle(first));
        OpenScreen("""<Button size="200 200" name="second"/>""");
        Host.Step();
        Assert.False(first.IsHovered);
        Assert.True(Part<Button>("second").IsHovered);

        Part<Button>("second").Owner.SetActive(false);
        Host.Step();
        Assert.True(first.IsHovered);
    }

    [Fact]
    public void A_handler_that_throws_is_logged_and_the_others_still_run()
    {
        OpenScreen("""<Button size="200 200" name="it"/>""");
        var button = Part<Button>("it");
        var called = 0;
        button.Clicked.Listeners += () => throw new InvalidOperationException("on purpose");
        button.Clicked.Listeners += () => called++;
        Click(button);
        Click(button);
        Assert.Equal(2, called);
        ExpectError("on purpose", times: 2);
    }

    [Fact]
    public void Two_fingers_can_click_at_the_same_time()
    {
        var screen = OpenScreen("""
            <Button size="200 200" call="Touch(left)" name="left"/>
            <Button at="300 0" size="200 200" call="Touch(right)" name="right"/>
            """);
        var positions = new[] { Middle(Part<Button>("left")), Middle(Part<Button>("right")) };
        foreach (var phase in new[] { TouchPhase.Began, TouchPhase.Stationary, TouchPhase.Ended })
        {
            for (var finger = 0; finger < 2; finger++)
                Player.AddTouch(new Touch(finger, positions[finger], Vector2.Zero, phase));

            Host.Step();
        }

        Assert.Equal(["left", "right"], screen.Calls);
        Host.Step();
        Assert.False(Part<Button>("left").IsHovered);
    }

    [Fact]
    public void Only_one_toggle_of_a_group_is_on()
    {
        var screen = OpenScreen("""
            <ToggleGroup size="800 56" name="modes">
              <Toggle style="tab" size="200 56" on="true" name="a"/>
              <Toggle style="tab" at="200 0" size="200 56" name="b" change="Told"/>
              <Toggle style="tab" at="400 0" size="200 56" name="c"/>
            </ToggleGroup>
            """);
        var a = Part<Toggle>("a");
        var b = Part<Toggle>("b");
        var c = Part<Toggle>("c");
        Click(b);
        Assert.Equal((false, true, false), (a.IsOn, b.IsOn, c.IsOn));

        // A second click doesn't turn it off.
        Click(b);
        Assert.True(b.IsOn);
        c.SetWithoutNotify(true);
        Assert.Equal((false, false, true), (a.IsOn, b.IsOn, c.IsOn));
        Assert.Equal(["on"], screen.Calls);

        Part<ToggleGroup>("modes").AllowNone = true;
        Click(c);
        Assert.False(c.IsOn);
        Assert.Equal(3, Part<ToggleGroup>("modes").Toggles.Count);
    }

    [Fact]
    public void A_slider_follows_the_pointer_the_arrow_keys_and_code()
    {
        var screen = OpenScreen("""<Slider size="200 40" min="0" max="100" change="Told" name="it"/>""");
        var slider = Part<Slider>("it");
        // The slider is 200 points wide, and its values go up to 100. While it is dragged, only x matters.
        PointAt(new Vector2(50, 1060));
        Press();
        Assert.Equal(25, slider.Value);
        PointAt(new Vector2(100, 900));
        PointAt(new Vector2(500, 900));
        Release();

        // An arrow key moves it by 5.
        slider.SetWithoutNotify(10);
        slider.Value = 20;
        Tap(Key.Tab);
        Tap(Key.Right);
        Assert.Equal(["25.00", "50.00", "100.00", "20.00", "25.00"], screen.Calls);

        // The outer half of the handle at the end of its track.
        slider.Value = 100;
        PointAt(new Vector2(206, 1060));
        Press();
        PointAt(new Vector2(100, 1060));
        Assert.Equal(50, slider.Value);
    }

    [Fact]
    public void A_finger_that_moves_up_from_a_slider_scrolls_the_list()
    {
        var screen = OpenScreen("""
            <ScrollView size="400 300" name="list">
              <List stretch="true">
                <Slider size="200 40" max="100" change="Told" name="it"/><Object size="400 600"/>
              </List>
            </ScrollView>
            """);
        var slider = Part<Slider>("it");
        var list = Part<ScrollView>("list");
        var start = slider.Rect.ToScreen(new Vector2(slider.Rect.MinX + slider.Rect.Width / 4, slider.Rect.MinY + 20));
        Swipe(start, start);
        Assert.Equal(25, slider.Value);
        Swipe(start, start + new Vector2(slider.Rect.Width / 2, 50));
        Assert.Equal((75, 1), (slider.Value, list.VerticalPosition));
        Swipe(start, start + new Vector2(10, 50));
        Assert.Equal(75, slider.Value);
        Assert.True(list.VerticalPosition < 1);

        // The mouse has a wheel for scrolling, so a slider follows it at once and in every direction.
        list.VerticalPosition = 1;
        PointAt(start);
        Press();
        Assert.Equal(25, slider.Value);
        PointAt(start + new Vector2(1, 50));
        Release();
        Assert.Equal((25.25f, 1), (slider.Value, list.VerticalPosition));
        Assert.Equal(["25.00", "75.00", "25.00", "25.25"], screen.Calls);
    }

    const string Modes = """
        <DropDown at="100 100" size="400 56" name="modes" change="Told">
          <Option text="Solo"/><Option text="Team"/><Option text="Bomb"/>
        </DropDown>
        """;

    [Fact]
    public void A_drop_down_opens_its_list_and_selects_the_clicked_entry()
    {
        var screen = OpenScreen(Modes + """<Button at="100 160" size="400 300" call="Touch(below)"/>""");
        var modes = Part<DropDown>("modes");
        var label = modes.Transform.Find("Label")!.Owner.Get<Text>()!;
        Assert.Equal("Solo", label.Value);

        Click(modes);
        var content = modes.Transform.Find("Dropdown List/Viewport/Content")!;
        Assert.Equal(["Item 0: Solo", "Item 1: Team", "Item 2: Bomb"], content.Children.Select(c => c.Owner.Name));
        Click(content.Child(2).Owner.Get<Button>()!);
        Assert.False(modes.IsOpen);
        Assert.Equal("Bomb", label.Value);
        Host.Step();
        Assert.Null(modes.Transform.Find("Dropdown List"));

        // A click elsewhere closes the list.
        Click(modes);
        Click(new Vector2(1500, 500));
        Assert.False(modes.IsOpen);

        // A screen that opens on top covers the list as well, so a click where its entries are selects none.
        Click(modes);
        var popup = Open("""<Screen><Panel fill="true"/></Screen>""");
        Click(new Vector2(300, 1080 - 236));
        Assert.Equal("Bomb", label.Value);
        SceneObject.Destroy(popup);
        Host.Step();

        // A value behind the last entry selects the last one.
        modes.SetWithoutNotify(1);
        modes.Value = 9;
        Assert.Equal(2, modes.Value);
        Assert.Equal(["entry 2", "entry 2"], screen.Calls);
    }

    [Fact]
    public void A_long_drop_down_list_scrolls_and_opens_at_the_selected_entry()
    {
        const int count = 20, selected = 15, last = count - 1;
        var options = string.Concat(Enumerable.Range(0, count).Select(i => $"""<Option text="{i}"/>"""));
        OpenScreen($"""<DropDown at="0 900" size="400 56" value="{selected}" name="it">{options}</DropDown>""");
        var drop = Part<DropDown>("it");
        Click(drop);
        var entries = drop.Transform.Find("Dropdown List/Viewport/Content")!.Children
            .Select(c => c.Owner.Get<Button>()!)
            .ToArray();
        var place = Middle(entries[selected]);
        Assert.Same(entries[selected].Owner, HitTest.ObjectAt(place));
        Assert.True(place.Y > Middle(drop).Y, "there is no room below");
        PointAt(place);
        Player.TurnWheel(-9);
        Host.Run(1);
        Click(entries[last]);
        Assert.Equal(last, drop.Value);
    }

    [Fact]
    public void A_drop_down_can_let_the_game_decide_about_the_selection()
    {
        var screen = OpenScreen(Modes.Replace("change=\"Told\"", "chooses=\"false\" pick=\"Chosen\""));
        var modes = Part<DropDown>("modes");
        Click(modes);
        Click(modes.Transform.Find("Dropdown List/Viewport/Content")!.Child(1).Owner.Get<Button>()!);
        Assert.Equal(["Item 1: Team"], screen.Calls);
        Assert.Equal(0, modes.Value);
    }

    [Fact]
    public void Enter_presses_the_primary_button_of_the_topmost_popup_only()
    {
        var page = OpenScreen("""
            <Button size="200 60" call="Touch(other)"/>
            <Button at="0 100" size="200 60" default="true" call="Touch(page)"/>
            """);
        Tap(Key.Enter);

        // The other button gets the focus, but a popup covers it.
        Tap(Key.Tab);
        var popup = OpenScreen("""
            <Panel fill="true"/>
            <InputField at="800 400" size="200 60" name="field"/>
            <Button style="primaryAnswer" at="800 500" size="200 60" call="Touch(ok)" name="ok"/>
            """);
        Tap(Key.Enter);

        // It also works while typing, but only once while the key is held.
        Click(Part<InputField>("field"));
        Press(Key.Enter);
        for (var i = 0; i < 90; i++)
            Host.Step();

        Release(Key.Enter);

        // A disabled button isn't pressed, and neither is one of the page.
        Part<Button>("ok").Interactable = false;
        Tap(Key.Enter);
        Assert.Equal(["page"], page.Calls);
        Assert.Equal(["ok", "ok"], popup.Calls);
    }

    /// <summary>A mouse whose presses are queued, as those of the real one.</summary>
    sealed class QueuedMouse : IInputDevice
    {
        public readonly ButtonQueue Buttons = new();

        public void Poll() => Input.Pointer = Buttons.Deliver() ?? Vector2.Zero;
    }

    [Fact]
    public void Clicks_within_one_frame_all_arrive_where_they_were_made()
    {
        var screen = OpenScreen("""
            <Button size="200 60" call="Touch(one)" double="Touch(twice)"/>
            <Button at="300 0" size="200 60" call="Touch(two)" double="Touch(twice)"/>
            """);
        var mouse = new QueuedMouse();
        Input.Device = mouse;
        const int firstButton = 100, secondButton = 400;
        foreach (var x in new[] { firstButton, secondButton, secondButton })
        {
            mouse.Buttons.Add(Key.MouseLeft, true, new Vector2(x, 1050));
            mouse.Buttons.Add(Key.MouseLeft, false, new Vector2(x, 1050));
        }

        // A button changes only once per frame: the first press now, and the other five changes in the next frames.
        Host.Step();
        Assert.True(Input.IsHeld(Key.MouseLeft));
        for (var i = 0; i < 5; i++)
            Host.Step();

        Assert.Equal(["one", "two", "two", "twice"], screen.Calls);
    }

    [Fact]
    public void The_keyboard_reaches_every_control_that_is_not_covered()
    {
        var screen = OpenScreen("""
            <Button size="200 60" call="Touch(one)" name="one"/>
            <Button at="0 100" size="200 60" enabled="false"/>
            <Button at="0 200" size="200 60" call="Touch(two)" name="two"/>
            <Button at="300 200" size="200 60" call="Touch(three)" name="three"/>
            """ + Modes.Replace("at=\"100 100\"", "at=\"600 200\""));
        // Nothing has the focus yet. Then each button gets it and is pressed.
        Tap(Key.Space);
        Tap(Key.Tab);
        Tap(Key.Enter);
        // Skips the disabled button.
        Tap(Key.Down);
        Tap(Key.Space);
        Tap(Key.Right);
        Tap(Key.Enter);

        // The drop-down opens, closes, opens again, and the next entry is chosen.
        Tap(Key.Tab);
        Tap(Key.Enter);
        Assert.True(Part<DropDown>("modes").IsOpen);
        Tap(Key.Escape);
        Assert.False(Part<DropDown>("modes").IsOpen);
        Tap(Key.Enter);
        Tap(Key.Down);
        Tap(Key.Enter);

        // After the last control comes the first one again.
        Tap(Key.Tab);
        Tap(Key.Enter);
        Assert.Equal(["one", "two", "three", "entry 1", "one"], screen.Calls);

        // A popup covers everything, so only its own button gets the focus.
        OpenScreen("""<Panel fill="true"/><Button at="800 500" size="200 60" name="popup"/>""");
        for (var i = 0; i < 3; i++)
        {
            Tap(Key.Tab);
            Assert.Same(Part<Button>("popup"), Focus.Current);
        }

        // During a match, the pointer is locked and nothing has the focus.
        Input.PointerLocked = true;
        Host.Step();
        Assert.Null(Focus.Current);
    }

    [Fact]
    public void Enter_works_in_a_panel_that_was_opened_by_a_key()
    {
        var screen = OpenScreen("""
            <Button at="800 500" size="200 60" call="Touch(open)"/>
            <Panel fill="true" active="false" name="question">
              <Button at="100 100" size="200 60" call="Touch(leave)"/>
              <Button at="400 100" size="200 60" default="true" call="Touch(stay)"/>
            </Panel>
            """);
        Tap(Key.Tab);
        Tap(Key.Enter);
        screen.Transform.Find("question")!.Owner.SetActive(true);
        Tap(Key.Enter);
        Assert.Equal(["open", "stay"], screen.Calls);
    }

    [Fact]
    public void Lists_scroll_by_wheel_dragging_scroll_bar_and_code()
    {
        var screen = OpenScreen("""
            <ScrollView size="400 500" name="view" change="Told">
              <List spacing="10" stretch="true">
                <Button size="0 190" call="Touch(first)" name="first"/>
                <Button size="0 190"/>
                <Button size="0 190"/>
                <Button size="0 190"/>
                <Button size="0 190" name="last"/>
              </List>
            </ScrollView>
            """);
        var view = Part<ScrollView>("view");
        // Five rows with gaps between them. The position is 1 at the top, and 0 when the hidden part has scrolled in.
        const float contentHeight = 5 * 190 + 4 * 10, visibleHeight = 500, scrollRange = contentHeight - visibleHeight;
        Assert.Equal(new Vector2(400, contentHeight), view.Content.Size);
        Assert.Equal(400, Part<Button>("last").Rect.Width);
        Assert.Equal(1, view.VerticalPosition);

        const float wheelStep = 120;
        PointAt(new Vector2(200, 900));
        Player.TurnWheel(-1);
        Host.Run(1);
        Assert.Equal(1 - wheelStep / scrollRange, view.VerticalPosition, 3);

        // Dragging a row scrolls the list and doesn't click the row.
        PointAt(new Vector2(200, 1000));
        Press();
        PointAt(new Vector2(200, 1020));
        PointAt(new Vector2(200, 1050));
        const float scrolled = wheelStep + 1050 - 1000;
        Assert.Equal(1 - scrolled / scrollRange, view.VerticalPosition, 3);
        Host.Run(0.2);
        Release();
        Host.Run(1);
        Assert.Equal(1 - scrolled / scrollRange, view.VerticalPosition, 3);

        // It can be dragged past the end and springs back.
        Press();
        for (var y = 1000; y > 300; y -= 50)
            PointAt(new Vector2(200, y));

        Assert.True(view.VerticalPosition > 1.05f);
        Release();
        Host.Run(2);
        Assert.Equal(1, view.VerticalPosition, 3);

        // Code scrolls it to the end. Only the change is told, no click.
        view.VerticalPosition = 0;
        Host.Step();
        Assert.Equal(scrollRange, view.Content.LocalPosition.Y + view.Content.MaxY - view.Viewport.MaxY, 2);
        Assert.DoesNotContain("first", screen.Calls);
        Assert.Equal("0.00", screen.Calls[^1]);

        // A press beside the handle moves the centre of the handle there. The handle fills half of the bar, so a press
        // 150 points above the middle moves it to the top.
        var bar = view.VerticalBar!;
        PointAt(Middle(bar) + new Vector2(0, 150));
        Press();
        Assert.Equal(1, view.VerticalPosition, 2);
        PointAt(Middle(bar));
        Assert.Equal(0.5f, view.VerticalPosition, 2);
        Release();

        // The content shrinks by a row and a gap when a row is hidden.
        Part<Button>("last").Owner.SetActive(false);
        Host.Step();
        Assert.Equal(contentHeight - 200, view.Content.Height);
    }

    [Fact]
    public void Clipped_controls_can_not_be_clicked()
    {
        var screen =
            OpenScreen("""<Object size="100 100" clip="true"><Button size="300 300" call="Touch(it)"/></Object>""");
        var clippedPart = new Vector2(200, 900);
        var visiblePart = new Vector2(50, 1030);
        Click(clippedPart);
        Assert.Empty(screen.Calls);
        Click(visiblePart);
        Assert.Equal(["it"], screen.Calls);
    }

    [Fact]
    public void Grids_arrange_their_cells_and_close_gaps()
    {
        OpenScreen("""
            <Grid size="340 400" cell="100 50" spacing="20 10" name="grid">
              <Panel name="a"/><Panel name="b"/><Panel name="c"/><Panel name="d"/>
            </Grid>
            """);
        // Three cells fit into a row, so the last one begins the second row.
        const float screenHeight = 1080;
        Assert.Equal(new Vector2(50, screenHeight - 85), Middle(Part<Panel>("d")));

        // Now it ends the first row.
        Part<Panel>("a").Owner.SetActive(false);
        Host.Step();
        Assert.Equal(new Vector2(290, screenHeight - 25), Middle(Part<Panel>("d")));
    }

    [Fact]
    public void An_unchanged_screen_does_no_layout_and_allocates_nothing()
    {
        OpenScreen("""
            <ScrollView size="400 500">
              <List spacing="10"><Button size="300 190"/><Button size="300 190"/></List>
            </ScrollView>
            """);
        PointAt(new Vector2(100, 1000));
        Host.Run(0.5);
        var layouts = Layout.Runs;
        var version = UiRect.Version;
        Assert.Equal(0, GarbageOf(ScreenEvents.Run, times: 100));
        Assert.Equal(layouts, Layout.Runs);
        Assert.Equal(version, UiRect.Version);
    }

    [Fact]
    public void A_tool_tip_appears_when_the_pointer_rests()
    {
        OpenScreen("""<Button size="200 60" tip="Runs out soon" name="it"/>""");
        PointAt(Middle(Part<Button>("it")));
        Host.Run(0.3);
        Assert.Null(SceneObject.Find("Tooltip"));
        Host.Run(0.2);
        Assert.Equal("Runs out soon", SceneObject.Find("Tooltip")!.GetBelow<Text>()!.Value);
        PointAt(Elsewhere);
        Assert.Null(SceneObject.Find("Tooltip"));
    }
}
