namespace Ironveil.Tests;

/// <summary>What happens when the player comes back to the game from another app.</summary>
public class AppLifeCycleTests : GameScreensFixture
{
    /// <summary>
    /// There is no server here, so the connection counts as lost. At the title that doesn't matter. Without network
    /// objects, the player has not started to sign in and there was no connection to lose.
    /// </summary>
    [Theory]
    [InlineData(eSceneType.Title, true, false)]
    [InlineData(eSceneType.Lobby, true, true)]
    [InlineData(eSceneType.venezia, true, true)]
    [InlineData(eSceneType.Lobby, false, false)]
    public void Returning_to_the_app_after_a_lost_connection_leads_to_the_title(eSceneType scene,
        bool hasNetwork, bool isTold)
    {
        if (hasNetwork)
            GameNet.Instance.Initialize();

        LoadSceneManager.instance.currentScene = scene;
        App.ReportPause(true);
        Assert.False(Screens.IsOpen<TextUI>());
        App.ReportPause(false);
        Assert.Equal(isTold, Screens.IsOpen<TextUI>());
        if (!isTold)
            return;

        Screens.GetUI<TextUI>(false)!.Onclick_OK();
        Assert.Equal(eSceneType.Title, LoadSceneManager.instance.currentScene);
        // Core.GoToTitle sets this on every way back to the title. The client never reads it.
        Assert.True(UserInfo.instance.myStats.lobbyuserData.already_platform_login);
    }
}
