namespace Ironveil.Tests;

public class BusyPopupTests : GameScreensFixture
{
    [Fact]
    public void It_gives_up_after_ten_seconds_and_says_so()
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
    public void An_answer_in_time_ends_the_wait()
    {
        Screens.Open<Popup_LoadingUI>();
        Host.Run(6);
        Screens.CloseUI(eUItype.Popup_LoadingUI);
        Screens.Open<Popup_LoadingUI>();
        Host.Run(6);
        Assert.True(Screens.IsOpen<Popup_LoadingUI>());
    }

    [Fact]
    public void Signing_in_may_take_any_time_and_so_may_what_follows()
    {
        Screens.OpenLoadingUI(LoadingType.Login, "Wait");
        Screens.CloseUI(eUItype.Popup_LoadingUI);
        var popup = Screens.Open<Popup_LoadingUI>()!;
        Host.Run(60, 0.1f);
        Assert.True(Screens.IsOpen<Popup_LoadingUI>());
        Assert.Equal(-300, popup.LoadingImage.Transform.LocalPosition.Y);
    }

    [Fact]
    public void It_never_covers_a_message()
    {
        Screens.OpenTextUI("a", "b");
        Screens.Open<Popup_LoadingUI>();
        Assert.False(Screens.IsOpen<Popup_LoadingUI>());
        Host.Run(20);
        Assert.Equal("A", Screens.GetUI<TextUI>(false)!.title.Value);
    }
}
