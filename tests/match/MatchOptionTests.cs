using System.Numerics;

namespace Ironveil.Tests;

/// <summary>The options during a match, and leaving it.</summary>
public class MatchOptionTests() : ServerMatchFixture(EGameModeType.MODETYPE_SINGLE)
{
    static OptionUI Panel => InGameUI.instance!.optionUI;

    static Game_Optione Stored => Game_Optione.instance;

    static PlayerCamera View => Own._PlayerCamera!;

    void Press(Key key)
    {
        Player.Press(key);
        Host.Step();
        Player.Release(key);
        Host.Step();
    }

    /// <summary>The actions in the list of keys, which belongs to the menu.</summary>
    static IEnumerable<string> ListedActions() => SceneObject.FindOne<KeyList>()!.list.Children
        .Where(row => row.Owner.Active).Select(row => row.Owner.Get<KeyListRow>()!.action.Value);

    static void SetMode(EGameModeType mode) =>
        typeof(Ingame).GetProperty(nameof(Ingame.CurrentGameMode))!.SetValue(Match, mode);

    /// <summary>
    /// The first and the last case are the ends of each setting's range, which OptionUI.Controls.cs defines. The last
    /// value of each case is rounded down to a whole number.
    /// </summary>
    [Theory]
    [InlineData(0f, 1f, 0.1f, 0.5f, 1)]
    [InlineData(0.5f, 22f, 1.15f, 1.75f, 4)]
    [InlineData(0.95f, 40.9f, 2.095f, 2.875f, 6)]
    [InlineData(1f, 43f, 2.2f, 3f, 7)]
    public void Sensitivity_sliders_apply_immediately(float value, float speed, float scopeSpeed,
        float turnSpeed, int help)
    {
        foreach (var bar in new[] { Panel.CameraSensitivity, Panel.SnipertSensitivity, Panel.GyroSensitivity,
            Panel.SniperGyroSensitivity, Panel.AimSensitivity })
            bar.Setslider(value);

        Assert.Equal(speed, View.ScreenSpeed, 2);
        Assert.Equal(scopeSpeed, View.ScreenSpeedZoom, 3);
        Assert.Equal((turnSpeed, turnSpeed),
            (MathF.Round(View.GyroSpeed, 3), MathF.Round(View.GyroScreenSpeedZoom, 3)));
        Assert.Equal(help, View.AimAssistCompensation);
        Assert.Equal((value, value), (Stored.CameraSensitivifyValue, Stored.AimSensitivityValue));
    }

    [Fact]
    public void Selections_are_marked_saved_and_applied()
    {
        // The second choice of each option.
        Panel.OnClick_SittingMode(1);
        Panel.OnClick_WalkingMode(1);
        Panel.OnClick_MeleeMode(1);
        Panel.OnClick_SniperMode(1);
        Panel.OnClick_AimAssitant(1);
        AssertParts.Equal((1, 1, 1, 1, 1),
            (Panel.SittingMode, Panel.WalkingMode, Panel.MeleeMode, Panel.SniperMode, Stored.SittingValue));
        Assert.Equal([false, true], Panel.SittingModeTabs.ButtonOn.Select(m => m.Active));
        Assert.True(Character.isAimAssist);

        // Auto fire only works in rooms that allow it.
        Panel.OnClick_AutoFire(1);
        Assert.Equal((1, true, false),
            (Stored.AutoFireValue, InGameUI.instance!.aimUI.IsAutoFire, Own._AutoFire.m_set));
        Room.autoFire = true;
        Panel.OnClick_AutoFire(1);
        Assert.True(Own._AutoFire.m_set);
    }

    /// <summary>A phone has more of them, so they scroll there.</summary>
    [Fact]
    public void All_options_of_a_desktop_are_visible_at_once()
    {
        // This row is missing in rooms without auto fire.
        Panel.hideAutoFire.SetActive(true);
        Panel.SetModuleOnOff(true);
        Host.Step();
        var list = Panel.module.GetBelow<ScrollView>()!;
        Assert.True(list.Content.Height <= list.Viewport.Height);
    }

    [Fact]
    public void Escape_frees_the_pointer_and_asks_whether_to_leave()
    {
        Start();
        (bool IsMenuOpen, bool AreOptionsOpen, bool IsPointerLocked, bool IsViewFixed) State() =>
            (Panel.exitPopup.Active, Panel.module.Active, Input.PointerLocked, View.BlockRotate);

        Assert.Equal((false, false, true, false), State());
        Press(Key.Escape);
        Assert.Equal((true, false, false, true), State());
        // Keys of the game don't open anything behind the menu.
        foreach (var key in (Key[])[Key.Tab, Key.T, Key.B])
            Press(key);

        Assert.False(InGameUI.instance!.scoreUI.Owner.Active || SceneObject.FindOne<TTSDisplay>() is not null);
        // The key that resumes the match.
        Press(Key.Backspace);
        Assert.Equal((false, false, true, false), State());
        Press(Key.Escape);
        Press(Key.Escape);
        Assert.Equal((false, false, true, false), State());
        Press(Key.Escape);
        Panel.OnClick_Options();
        Assert.Equal((false, true, false, true), State());
        Assert.Equal(eSceneType.ffa_RepairCenter, LoadSceneManager.instance.currentScene);
    }

    /// <summary>Until everybody has loaded the match, a message covers the middle of the screen.</summary>
    [Theory]
    [InlineData(Key.Escape)]
    [InlineData(Key.Tab)]
    public void The_message_that_others_are_loading_makes_way_for_panels(Key key)
    {
        bool IsShown() => Screens.GetUI<NoticeUI>(false)!.text.Owner.IsShown;

        Assert.True(IsShown());
        // Touches must reach the button of the options below it.
        Assert.Null(HitTest.ObjectAt(new Vector2(DesignView.Width, DesignView.Height) / 2)?.GetAbove<NoticeUI>());
        Press(key);
        Assert.False(IsShown());
        Press(key);
        Assert.True(IsShown());
        Press(key);
        SendFromLobby(KX_GAMESTART_NOTICE);
        Press(key);
        Assert.False(IsShown());
    }

    /// <summary>Only a team match has bombs, and only survival has potions. There, nobody can chat.</summary>
    [Theory]
    [InlineData(EGameModeType.MODETYPE_SINGLE, "Chat (when dead)")]
    [InlineData(EGameModeType.MODETYPE_TEAM, "Chat (when dead), Plant / defuse")]
    [InlineData(EGameModeType.MODETYPE_SURVIVOR, "Potion")]
    public void The_menu_lists_the_keys_of_the_mode(EGameModeType mode, string expected)
    {
        TLanguageManager.ChangeLanguage(TLanguageManager.Language.English);
        Start();
        SetMode(mode);
        Press(Key.Escape);
        string[] dependent = ["Chat (when dead)", "Plant / defuse", "Potion"];
        Assert.Equal(expected.Split(", ").Order(), ListedActions().Intersect(dependent).Order());
    }

    [Fact]
    public void The_menu_lists_the_key_for_picking_up_weapons_if_the_player_has_the_item_for_it()
    {
        TLanguageManager.ChangeLanguage(TLanguageManager.Language.English);
        Start();
        Press(Key.Escape);
        Assert.DoesNotContain("Pick up weapon", ListedActions());
        Press(Key.Escape);
        Own.Status.Current.IsWeaponSupport = true;
        Press(Key.Escape);
        Assert.Contains("Pick up weapon", ListedActions());
    }

    [Fact]
    public void The_menu_does_not_open_behind_a_lesson_of_the_tutorial()
    {
        const int firstLesson = 6;
        Start();
        var lessons = Screens.GetUI<Tutorial_Manager>(true)!;
        lessons.Owner.SetActive(true);
        lessons.TutorialArray[firstLesson].SetActive(true);
        Press(Key.Escape);
        Press(Key.L);
        Assert.False(Panel.exitPopup.Active);
        Assert.Equal(eSceneType.ffa_RepairCenter, LoadSceneManager.instance.currentScene);
    }

    [Theory]
    [InlineData(EGameModeType.MODETYPE_SINGLE, true)]
    [InlineData(EGameModeType.MODETYPE_TRAINING, false)]
    public void Leaving_a_match_is_reported_to_the_servers(EGameModeType mode, bool hasMatchServer)
    {
        Start();
        SetMode(mode);
        Press(Key.Escape);
        Requests();
        // The key of the button that leaves.
        Press(Key.L);
        // Practice mode has no match server and doesn't wear weapons.
        Assert.Equal(hasMatchServer, Datagrams().Exists(d => d.StartsWith("NG_GAME_PROTOCOL_EXIT_DURINGPLAY_REQ ")));
        var requests = Requests();
        // A bool and ten numbers, all unused.
        Assert.Equal(Sent(KX_EXITGAME_REQ, false, new int[10]), requests[0]);
        Assert.Equal(hasMatchServer, requests.Exists(r => r.StartsWith("KX_SAVEEQUIPDURATIONINDB_REQ")));
        Assert.Equal((0, eSceneType.Lobby), (Room.room_id, LoadSceneManager.instance.currentScene));
    }
}
