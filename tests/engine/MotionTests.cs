/*
 * Opens a small screen with a given kind of motion and compares its transform with the state at
 * rest: full opacity, the expected position and unscaled children. Make opens the screen, Host.Run
 * or Host.Step lets time pass, and CheckAtRest judges the result.
 */
using System.Numerics;

namespace Ironveil.Tests;

/// <summary>The animations of screens that open.</summary>
public class MotionTests : ScreenFixture
{
    /// <summary>The seconds after which every animation has ended.</summary>
    const double Duration = 0.3;

    Motion Make(string kind) => Open<Motion>($"""
        <Screen motion="{kind}">
          <Panel fill="true"/>
          <Panel name="box" at="560 360" size="800 300"/>
        </Screen>
        """);

    static void CheckAtRest(Motion motion, Vector3 place)
    {
        var rect = (UiRect)motion.Transform;
        Assert.Equal(1, rect.Opacity);
        Assert.Equal(place, rect.LocalPosition);
        Assert.All(rect.Children, c => Assert.Equal(Vector3.One, c.LocalScale));
    }

    [Theory]
    [InlineData("Page")]
    [InlineData("Popup")]
    [InlineData("Toast")]
    [InlineData("Menu")]
    public void An_animated_screen_ends_at_its_place(string kind)
    {
        // Read before any step, so the opacity must already lie strictly between hidden and fully
        // visible.
        var motion = Make(kind);
        Assert.InRange(((UiRect)motion.Transform).Opacity, 0.01f, 0.99f);
        Host.Run(Duration);
        CheckAtRest(motion, Vector3.Zero);
    }

    /// <summary>For example the loading screen: all others are already gone when it opens.</summary>
    [Fact]
    public void A_screen_that_only_fades_out_is_visible_at_once() => CheckAtRest(Make("FadeOut"), Vector3.Zero);

    [Fact]
    public void An_element_moved_or_hidden_during_its_animation_ends_at_its_new_place()
    {
        var motion = Make("Toast");
        var place = new Vector3(0, -500, 0);
        motion.Transform.LocalPosition = place;
        Host.Step();
        // The animation is still running here, so it offsets the screen from the place just set.
        // Hiding must then end it at that place, without a further step.
        Assert.NotEqual(place, motion.Transform.LocalPosition);
        motion.Owner.SetActive(false);
        CheckAtRest(motion, place);
        motion.Owner.SetActive(true);
        Host.Run(Duration);
        CheckAtRest(motion, place);
    }
}
