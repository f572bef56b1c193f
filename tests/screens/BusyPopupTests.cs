namespace Ironveil.Tests;

/// <summary>The popup that blocks the screens while the client waits for an answer.</summary>
public class BusyPopupTests : GameScreensFixture
{
    [Fact]
    public void The_busy_popup_times_out_after_ten_seconds_with_a_message()
    {
        Screens.Open<Popup_LoadingUI>();
        Host.Run(9.9);
        Assert.True(Screens.IsOpen<Popup_LoadingUI>());
        Assert.False(Screens.IsOpen<TextUI>());
        Host.Run(0.2);
        Assert.False(Screens.IsOpen<Popup_LoadingUI>());
        Assert.True(Screens.IsOpen<TextUI>());
    }

    [Fact]
    public void Each_opening_of_the_busy_popup_has_its_own_timeout()
    {
        Screens.Open<Popup_LoadingUI>();
        Host.Run(6);
        Screens.CloseUI(eUItype.Popup_LoadingUI);
        // If the first timeout were still running, it would close this popup after four seconds.
        Screens.Open<Popup_LoadingUI>();
        Host.Run(6);
        Assert.True(Screens.IsOpen<Popup_LoadingUI>());
    }

    [Fact]
    public void Signing_in_has_no_timeout()
    {
        Screens.OpenLoadingUI(LoadingType.Login, "Wait");
        Screens.CloseUI(eUItype.Popup_LoadingUI);
        // Opened without a type, the popup keeps the last one.
        var popup = Screens.Open<Popup_LoadingUI>()!;
        Host.Run(60, delta: 0.1f);
        Assert.True(Screens.IsOpen<Popup_LoadingUI>());
        // The turning picture is lower than usual.
        Assert.Equal(-300, popup.LoadingImage.Transform.LocalPosition.Y);
    }

    [Fact]
    public void The_busy_popup_never_covers_a_message()
    {
        Screens.OpenTextUI("a", "b");
        Screens.Open<Popup_LoadingUI>();
        Assert.False(Screens.IsOpen<Popup_LoadingUI>());
        Host.Run(20);
        // The message is still there. Titles are shown in capitals.
        Assert.Equal("A", Screens.GetUI<TextUI>(false)!.title.Value);
    }
}
