namespace Ironveil.Tests;

/// <summary>Records which scene was entered, and from which one.</summary>
public class TestRoot : SceneBase
{
    public static readonly List<string> Entered = [];

    public override void Initialize(object[] args)
    {
        base.Initialize(args);
        Entered.Add($"{Scenes.Active.Name} from {args[0]}");
    }
}

/// <summary>Changes of the scene, with small scenes in place of the game's.</summary>
public class SceneSwitchTests : GameScreensFixture
{
    static LoadSceneManager Switcher => LoadSceneManager.instance;

    public SceneSwitchTests()
    {
        TestRoot.Entered.Clear();
        var folder = Directory.CreateDirectory(Path.Combine(Data, "scenes", "Scenes")).FullName;
        foreach (var scene in new[] { eSceneType.Title, eSceneType.Lobby, eSceneType.venezia })
            File.WriteAllText(Path.Combine(folder, scene + ".xml"), """<Scene><Object class="TestRoot"/></Scene>""");

        PDAManager.Instance.AddAssetBundle(new AssetBundle("scenes", new AssetSource(Path.Combine(Data, "scenes"))));
    }

    /// <summary>Waits until this many scenes have been entered.</summary>
    bool HasEntered(int scenes) => Host.RunUntil(() => TestRoot.Entered.Count == scenes, 20);

    [Fact]
    public void The_new_scene_knows_the_previous_one()
    {
        Screens.OpenLoadingUI(LoadingType.Network, "");
        Switcher.LoadScene(eSceneType.Lobby);
        Assert.True(Switcher.isChanging);
        Assert.Equal(eSceneType.Lobby, Switcher.currentScene);
        Assert.True(Screens.IsOpen<LoadingUI>());
        Assert.False(Screens.IsOpen<Popup_LoadingUI>());

        var progress = 0f;
        Assert.True(Host.RunUntil(() =>
        {
            var bar = Screens.GetUI<LoadingUI>(false)!.i_progress.FillAmount;
            Assert.True(bar >= progress, "the bar went back");
            progress = bar;
            return TestRoot.Entered.Count > 0;
        }, 20));
        Assert.Equal(1, progress);
        Assert.False(Switcher.isChanging);
        Assert.True(Screens.IsOpen<LoadingUI>());

        Switcher.LoadScene(eSceneType.Lobby);
        Assert.True(HasEntered(2));
        Assert.Equal(["Lobby from Title", "Lobby from Lobby"], TestRoot.Entered);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_screen_opened_while_the_old_scene_closes_does_not_cover_the_new_one()
    {
        Switcher.LoadScene(eSceneType.venezia);
        Host.Step();
        Screens.Open<Lobby_WaitingRoomUI>();
        Assert.True(HasEntered(1));
        Assert.Equal([nameof(LoadingUI)], Screens.uiList.Select(ui => ui.Name));
        Assert.Empty(Screens.nowUI);
    }

    /// <summary>
    /// The first change is finished, but its scene is not entered if another one is waiting. Requesting the scene of
    /// the current change again cancels what is waiting.
    /// </summary>
    [Theory]
    [InlineData("venezia", "venezia from Title")]
    [InlineData("venezia Lobby Title", "Title from venezia")]
    [InlineData("venezia Lobby venezia", "venezia from Title")]
    public void Of_several_scenes_requested_during_a_change_the_last_one_is_loaded(string requested, string entered)
    {
        foreach (var scene in requested.Split(' '))
        {
            Switcher.LoadScene(Enum.Parse<eSceneType>(scene));
            Host.Run(0.5);
        }

        Assert.True(HasEntered(1));
        Host.Run(10);
        Assert.Equal([entered], TestRoot.Entered);
        Assert.False(Switcher.isChanging);
    }

    [Fact]
    public void A_scene_that_does_not_exist_leads_back_to_the_title()
    {
        // The value that marks the end of the maps is not a map.
        Switcher.LoadScene(eSceneType.Ingame_end);
        Assert.True(Host.RunUntil(() => Screens.IsOpen<TextUI>(), 5));
        Screens.GetUI<TextUI>(false)!.Onclick_OK();
        Assert.True(HasEntered(1));
        Assert.Equal(["Title from Title"], TestRoot.Entered);
        ExpectError("unknown scene Ingame_end");
    }
}
