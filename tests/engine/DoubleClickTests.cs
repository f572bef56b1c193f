/*
 * Opens one screen of controls that write their names to screen.Calls, clicks them through the
 * simulated player, and compares the list in order. The menu and the scrim hide themselves when
 * used and so uncover the page of the scrolling list, which makes a second click at the same place
 * the critical one. The constructor leaves the menu active and the scrim hidden, so the first
 * click at the shared place normally hits the menu. The last tests lock the pointer when the menu
 * closes and read Input instead, because the next press is then a shot.
 */
using System.Numerics;

namespace Ironveil.Tests;

/// <summary>
/// Many players double-click everything. The second click must not reach what the first one has brought up, and no
/// other quick click may be lost.
/// </summary>
public class DoubleClickTests : ScreenFixture
{
    /// <summary>Long enough for a click to have nothing to do with the last one.</summary>
    const double Pause = 0.6;

    readonly ProbeControls screen;

    /// <summary>Covers the page until it is clicked.</summary>
    readonly Button menu;

    /// <summary>Covers the page until it is pressed.</summary>
    readonly PointerCalls scrim;
    readonly Vector2 place;

    public DoubleClickTests()
    {
        // Later siblings lie on top of earlier ones: the menu covers the scrim, both cover the
        // page, and the rifle covers the pistol. The page is 900 high in a view of 300, so that it
        // can be dragged.
        screen = Open<ProbeControls>("""
            <Screen class="ProbeControls">
              <ScrollView size="400 300" name="list"><Button size="400 900" call="Touch(page)"/></ScrollView>
              <Panel size="200 60" down="Touch(scrim)" name="scrim"/>
              <Button size="200 60" call="Touch(menu)" name="menu"/>
              <Button at="600 0" size="200 60" call="Touch(plus)" double="Touch(twice)" name="plus"/>
              <Button at="900 0" size="200 60" once="true" call="Touch(item)" double="Touch(equip)" name="item"/>
              <Panel at="1500 0" size="200 60" down="Touch(pistol)"/>
              <Panel at="1500 0" size="200 60" down="Touch(rifle)" name="rifle"/>
              <DropDown at="1200 0" size="200 60" name="modes"><Option text="Solo"/><Option text="Team"/></DropDown>
            </Screen>
            """);
        Assert.Empty(Faults);
        menu = Part<Button>("menu");
        // Taken while the menu is shown; the same point later hits the scrim or the page.
        place = Middle(menu);
        menu.Clicked.Listeners += () => menu.Owner.SetActive(false);
        scrim = Part<PointerCalls>("scrim");
        scrim.Down.Listeners += () => scrim.Owner.SetActive(false);
        scrim.Owner.SetActive(false);
    }

    [Theory]
    [InlineData("menu")]
    [InlineData("scrim")]
    public void The_second_click_does_not_reach_what_has_just_appeared(string cover)
    {
        menu.Owner.SetActive(cover == "menu");
        scrim.Owner.SetActive(cover == "scrim");
        for (var i = 0; i < 3; i++)
            Click(place);

        // The first click adds the cover's name and hides it. The other two fall on the page but
        // add nothing, until a pause makes the next click a new one.
        Assert.Equal([cover], screen.Calls);
        Host.Run(Pause);
        Click(place);
        Assert.Equal([cover, "page"], screen.Calls);
    }

    [Fact]
    public void A_third_click_does_not_reach_it_either()
    {
        var plus = Part<Button>("plus");
        // Here the double click is what uncovers the page, so the third click is the one to be
        // dropped. The second click adds both "plus" and "twice".
        plus.DoubleClicked.Listeners += () => plus.Owner.SetActive(false);
        ((UiRect)plus.Transform).AnchoredPosition = menu.Rect.AnchoredPosition;
        menu.Owner.SetActive(false);
        for (var i = 0; i < 3; i++)
            Click(place);

        Assert.Equal(["plus", "plus", "twice"], screen.Calls);
    }

    /// <summary>The first click opens something that takes long, or that is slow to draw.</summary>
    [Theory]
    [InlineData(0.7f, 0.016f)]
    [InlineData(0.016f, 0.7f)]
    [InlineData(0.7f, 0.7f)]
    public void A_second_click_made_during_slow_frames_does_not_reach_it_either(float next, float afterNext)
    {
        Click(place);
        // A single frame of 0.7 seconds is longer than the pause that separates clicks. The second
        // press must still be dropped, so elapsed time alone can't decide it.
        Host.Step(next);
        Player.Press(Key.MouseLeft);
        Host.Step(afterNext);
        Release();
        Assert.Equal(["menu"], screen.Calls);
    }

    [Fact]
    public void Taps_count_like_clicks()
    {
        foreach (var target in new[] { place, Middle(Part<Button>("item")), Middle(Part<Panel>("rifle")) })
        {
            // A swipe that ends where it began is a tap.
            Swipe(target, target);
            Swipe(target, target);
            Swipe(target, target);
        }

        // The menu drops its second and third tap. The item, with once="true", gives "equip" alone
        // for the second tap and starts again with the third. The rifle reacts to each press.
        Assert.Equal(["menu", "item", "equip", "item", "rifle", "rifle", "rifle"], screen.Calls);
    }

    [Fact]
    public void Quick_clicks_on_the_same_control_or_at_different_places_all_count()
    {
        var plus = Middle(Part<Button>("plus"));
        foreach (var target in new[] { plus, plus, plus, place, place + new Vector2(0, -100), plus })
            Click(target);

        // The third click on plus begins a new count, so there is no second "twice". The click 100
        // units away from the menu reaches the page at once, because only the place of the last
        // click is protected.
        Assert.Equal(["plus", "plus", "twice", "plus", "menu", "page", "plus"], screen.Calls);
    }

    /// <summary>On phones, the button for the pistol appears in the place of the one for the rifle.</summary>
    [Fact]
    public void Quick_presses_on_buttons_that_replace_each_other_count()
    {
        var rifle = Part<Panel>("rifle");
        Click(Middle(rifle));
        // The test hides the rifle between the presses, not in a listener of the press as the
        // scrim does. The pistol below must react without a pause.
        rifle.Owner.SetActive(false);
        Click(Middle(rifle));
        Assert.Equal(["rifle", "pistol"], screen.Calls);
    }

    [Fact]
    public void What_has_just_appeared_can_be_dragged_at_once()
    {
        Click(place);
        Press();
        PointAt(place + new Vector2(0, 50));
        PointAt(place + new Vector2(0, 100));
        Release();
        // The position falls below 1 once the list has scrolled, so the press was passed on for
        // dragging although it must not click the page.
        Assert.True(Part<ScrollView>("list").VerticalPosition < 1);
        Assert.Equal(["menu"], screen.Calls);
    }

    [Fact]
    public void A_button_can_take_a_double_click_for_one_click()
    {
        var item = Part<Button>("item");
        Click(item);
        Click(item);
        Assert.Equal(["item", "equip"], screen.Calls);
        // The double click is used up, so this is a first click again, and after the pause so is
        // the next.
        Click(item);
        Host.Run(Pause);
        Click(item);
        Assert.Equal(["item", "equip", "item", "item"], screen.Calls);
    }

    [Fact]
    public void A_double_click_opens_a_drop_down()
    {
        var modes = Part<DropDown>("modes");
        Click(modes);
        Click(modes);
        // The second click must not close the list that the first one opened.
        Assert.True(modes.IsOpen);
        Host.Run(Pause);
        Click(modes);
        Assert.False(modes.IsOpen);
    }

    [Fact]
    public void The_second_click_does_not_fire_after_the_first_one_has_closed_a_menu()
    {
        menu.Clicked.Listeners += () => Input.PointerLocked = true;
        Click(place);
        Press();
        // The press is hidden from the game as a whole, including its release below; otherwise
        // closing a menu with a double click would fire a shot.
        Assert.False(Input.WasPressed(Key.MouseLeft) || Input.IsHeld(Key.MouseLeft));
        Release();
        Assert.False(Input.WasReleased(Key.MouseLeft));
    }

    [Theory]
    [InlineData("aim")]
    [InlineData("wait")]
    [InlineData("hold")]
    public void Other_shots_right_after_a_menu_count(string action)
    {
        menu.Clicked.Listeners += () => Input.PointerLocked = true;
        Click(place);
        if (action == "aim")
            Player.MoveMouse(new Vector2(2, 0));

        // Each action is a different reason to count the press: the mouse has moved, the pause is
        // over, or the button stays down. Without any of them, a press this soon is dropped, as in
        // the test above.
        Host.Run(action == "wait" ? Pause : 0.1);
        Press();
        // A held press may be reported late, but within the pause. The run stops as soon as it is,
        // so the checks below still see it.
        if (action == "hold")
            Assert.True(Host.RunUntil(() => Input.WasPressed(Key.MouseLeft), Pause));

        Assert.True(Input.WasPressed(Key.MouseLeft) && Input.IsHeld(Key.MouseLeft));
        Release();
        Assert.True(Input.WasReleased(Key.MouseLeft));
    }

    [Fact]
    public void The_first_click_after_a_match_counts()
    {
        menu.Clicked.Listeners += () => Input.PointerLocked = true;
        Click(place);
        // The lock lasts far longer than the pause, so the menu's click no longer matters once the
        // pointer is free.
        Host.Run(5);
        Input.PointerLocked = false;
        Press();
        Release();
        Assert.Equal(["menu", "page"], screen.Calls);
    }
}
