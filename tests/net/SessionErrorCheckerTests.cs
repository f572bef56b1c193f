namespace Ironveil.Tests;

/// <summary>The message box for lost connections and other errors that lead back to the title.</summary>
public class SessionErrorCheckerTests : NetFixture
{
    static TextUI Box => UIManager.instance.GetUI<TextUI>(true)!;

    [Fact]
    public void One_message_box_shows_the_latest_failure_until_the_title_is_reached()
    {
        SessionErrorChecker.PostNetworkError("- ErrorCode 02 -");
        // Errors can be reported by any thread. This one replaces the first, which is not displayed yet.
        var other = new Thread(() => SessionErrorChecker.InputErrorMsg("newer", "reason"));
        other.Start();
        other.Join();
        Host.Step();
        Assert.Equal(("NEWER", "reason"), (Box.title.Value, Box.text.Value));

        // While the box is open, further errors are ignored.
        SessionErrorChecker.InputErrorMsg("ignored", "ignored");
        Host.Step();
        Assert.Equal("NEWER", Box.title.Value);

        // The scene is already changing, so GoToTitle only sets already_platform_login and doesn't load the title.
        // Until the change is over, isRecvError stays true and further errors are ignored.
        LoadSceneManager.instance.isChanging = true;
        Box.Onclick_OK();
        Host.Step();
        Assert.True(SessionErrorChecker.isRecvError);
        Assert.True(User.already_platform_login, "not on the way to the title");

        LoadSceneManager.instance.isChanging = false;
        Host.Step();
        SessionErrorChecker.PostNetworkError("- ErrorCode 03 -");
        Host.Step();
        Assert.Equal(TLanguageManager.GetText(Texts.ConnectionLost) + "\n- ErrorCode 03 -", Box.text.Value);
    }

    [Fact]
    public void A_scene_change_to_another_scene_does_not_hide_a_lost_connection()
    {
        // This creates the connection, which is not open and therefore counts as lost.
        Title.Prepare();
        SessionErrorChecker.PostNetworkError();
        Host.Step();
        // The lobby is already loading when the player answers, so the title isn't loaded.
        LoadSceneManager.instance.isChanging = true;
        LoadSceneManager.instance.currentScene = eSceneType.Lobby;
        Box.Onclick_OK();
        Host.Step();
        Assert.False(Box.Owner.IsShown);

        // In the first frame after the change, the checker reports the lost connection again. In the second one, the
        // box opens.
        LoadSceneManager.instance.isChanging = false;
        Host.Step();
        Host.Step();
        Assert.Equal((TLanguageManager.GetText(Texts.ConnectionLost), true), (Box.text.Value, Box.Owner.IsShown));
    }

    [Fact]
    public void A_message_covered_by_another_one_returns()
    {
        SessionErrorChecker.InputErrorMsg("lost", "lost");
        Host.Step();
        UIManager.instance.OpenTextUI("other", "other");
        Box.Onclick_OK();
        Host.Step();
        Assert.Equal(("LOST", true), (Box.title.Value, Box.Owner.IsShown));
    }

    [Fact]
    public void A_second_checker_removes_itself()
    {
        var first = SessionErrorChecker.inst;
        var second = SceneObject.Create("second").Add<SessionErrorChecker>();
        Host.Step();
        Assert.True(second == null);
        Assert.Same(first, SessionErrorChecker.inst);
    }
}
