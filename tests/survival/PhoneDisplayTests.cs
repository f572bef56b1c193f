/*
 * Fits the window to four screen sizes and compares the screen rectangles of the shown item
 * buttons and the pick-up button with those of the shown touch buttons, pair by pair.
 */
using System.Numerics;

namespace Ironveil.Tests;

/// <summary>The controls of survival on phones.</summary>
public class PhoneDisplayTests() : SurvivalFixture(platform: PlatformKind.Phone)
{
    [Theory]
    [InlineData(1920, 1080)]
    [InlineData(1920, 1200)]
    [InlineData(1920, 1440)]
    [InlineData(2520, 1080)]
    public void Items_and_the_button_for_pick_ups_cover_no_touch_button(float width, float height)
    {
        WindowSized.Fit(new Vector2(width, height));
        // Activated directly, so the test needs no walk to a pick-up.
        Display.GetButton.SetActive(true);
        var covering = Display.UseSkillBox.UseButton.Where(b => b.Owner.IsShown).Select(b => (UiRect)b.Transform)
            .Append((UiRect)Display.GetButton.Transform);
        var buttons = Own.m_InGameUI!.SettingButtons.Where(b => b.IsShown).Select(b => (UiRect)b.Transform).ToArray();
        // With an empty list the loops below would pass without comparing anything.
        Assert.True(buttons.Length > 8);
        foreach (var one in covering)
        {
            foreach (var other in buttons)
                Assert.False(Overlap(one, other), $"{one.Owner.Name} covers {other.Owner.Name}");
        }
    }

    static bool Overlap(UiRect one, UiRect other)
    {
        var (low, high) = Corners(one);
        var (otherLow, otherHigh) = Corners(other);
        // Rectangles that only share an edge don't overlap: for 0 to 10 and 10 to 20, 10 < 10 is
        // false.
        return low.X < otherHigh.X && otherLow.X < high.X && low.Y < otherHigh.Y && otherLow.Y < high.Y;
    }

    /// <summary>
    /// Overlap relies on Low not exceeding High on either axis after the conversion.
    /// </summary>
    static (Vector2 Low, Vector2 High) Corners(UiRect rect) =>
        (rect.ToScreen(new Vector2(rect.MinX, rect.MinY)), rect.ToScreen(new Vector2(rect.MaxX, rect.MaxY)));
}
