namespace Ironveil.Tests;

/// <summary>Short notices that disappear by themselves, and the question during start-up.</summary>
public class NoticeTests : GameScreensFixture
{
    Popup_NoticeText Open(string text, float seconds)
    {
        var notice = Screens.Open<Popup_NoticeText>()!;
        notice.Init(text, seconds);
        return notice;
    }

    [Fact]
    public void A_notice_disappears_after_its_own_time()
    {
        Open("first", 10);
        Host.Run(2);
        Screens.CloseUI(eUItype.Popup_NoticeText);
        Open("second", 10);
        // The ten seconds of the first notice end now, but not those of the second.
        Host.Run(9.5);
        Assert.True(Screens.IsOpen<Popup_NoticeText>());
        Host.Run(1);
        Assert.False(Screens.IsOpen<Popup_NoticeText>());
    }

    [Fact]
    public void A_notice_hidden_with_its_parent_does_not_stay_for_ever()
    {
        var place = SceneObject.Copy(new SceneObject("place", new UiRect()), Screens.DynamicCanvas.Transform);
        Open("text", 3).Transform.SetParent(place.Transform);
        place.SetActive(false);
        place.SetActive(true);
        Assert.False(Screens.IsOpen<Popup_NoticeText>());
        Open("next", 3);
        Assert.True(Screens.IsOpen<Popup_NoticeText>());
    }

    [Fact]
    public void Cancelling_the_question_during_start_up_ends_the_game()
    {
        var box = Screens.GetUI<Popup_ReadyTextUI>(true)!;
        bool? answer = null;
        box.callback = isOK => answer = isOK;
        const bool hasOneButton = false;
        box.OnOpen(["Title", "Text", hasOneButton]);
        Assert.True(!box.ButtonType[0].Active && box.ButtonType[1].Active);
        box.Onclick_OK();
        Assert.True(answer);
        Assert.False(App.IsQuitting);

        // The first answer has closed the box, which removes its callback. So cancelling leaves the answer true.
        box.OnOpen(["Title", "Text", hasOneButton]);
        box.Onclick_Cancel();
        Assert.True(answer, "the callback of the first opening was called again");
        Assert.True(App.IsQuitting);
    }
}
