/*
 * Tests the option screen by pressing its controls and then looking at the option file, the engine
 * settings and the saved login. Each test opens the screen through the UI manager, changes
 * controls, and in most cases closes it, because closing is what writes everything but the
 * language. The file is read from disk again at each check, so an assertion sees what was really
 * saved and not what the screen holds in memory. A light and a sound source stand in the scene
 * from the start, so that effects on shadows and music can be observed.
 */
using System.Globalization;

namespace Ironveil.Tests;

/// <summary>The option screen over a lobby.</summary>
public class OptionScreenTests : LobbyFixture
{
    readonly Light sun;
    readonly SoundSource music;

    /// <summary>
    /// xUnit creates a new instance for each test case, so every case starts with its own light and
    /// music source, before any screen is opened.
    /// </summary>
    public OptionScreenTests()
    {
        sun = SceneObject.Create("Directional Light").Add<Light>();
        music = SceneObject.Create("BGMLobby(Clone)").Add<SoundSource>();
    }

    string OptionFile => Path.Combine(Data, "Option", "GameOption.csv");

    /// <summary>The option file: a row of names and a row of values.</summary>
    string[][] Stored() => File.ReadAllText(OptionFile).Split('\n').Select(line => line.Split(',')).ToArray();

    /// <summary>
    /// Finds the column by its name in the first row and takes the same position in the second. A
    /// name that isn't in the file gives index -1, so the test fails with an exception instead of
    /// comparing a wrong value.
    /// </summary>
    string Stored(string column) => Stored()[1][Array.IndexOf(Stored()[0], column)];

    static Lobby_OptionUI Open()
    {
        UIManager.instance.Open<Lobby_OptionUI>();
        return UIManager.instance.GetUI<Lobby_OptionUI>(false)!;
    }

    /// <summary>
    /// Looks the control up by reflection, so that the theories can name it in their data. Only
    /// public fields are found, and the name must match exactly, odd spellings included. T must be
    /// the type of the control, or the cast throws.
    /// </summary>
    static T Control<T>(Lobby_OptionUI screen, string name) =>
        (T)typeof(Lobby_OptionUI).GetField(name)!.GetValue(screen)!;

    /// <summary>The field of the screen, the column of the option file and a value that isn't the default.</summary>
    [Theory]
    [InlineData("TextureQullity", "TextureQullity", 1)]
    [InlineData("Texturefillter", "Texturefillter", 0)]
    [InlineData("ShdowEffect", "ShdowEffect", 0)]
    [InlineData("BloomEffect", "BloomEffect", 1)]
    [InlineData("Killeffect", "Killeffect", 0)]
    [InlineData("Vegetation", "Vegetation", 1)]
    [InlineData("NoTexture", "NoTexture", 1)]
    [InlineData("EnchantEffect", "EnchantEffect", 0)]
    [InlineData("Optimization", "Optimization", 1)]
    [InlineData("FrameRate", "FrameRate", 0)]
    [InlineData("AutoFire", "AutoFire", 1)]
    [InlineData("SniperMode", "SniperMode", 1)]
    [InlineData("MeleeMode", "MeleeMode", 1)]
    [InlineData("Sitting", "Sitting", 1)]
    [InlineData("SlowWalking", "SlowWalking", 1)]
    [InlineData("SniperScopeMode", "SniperScopeMode", 1)]
    [InlineData("Gyroscope", "Gyroscope", 1)]
    [InlineData("JoyStickMode", "JoystickMode", 1)]
    [InlineData("AimAssist", "AimAssitant", 1)]
    public void A_selection_is_saved_when_the_screen_closes(string control, string column, int value)
    {
        var screen = Open();
        // Without this check, a value that is already selected would let the test pass even if
        // nothing were saved.
        Assert.NotEqual(value, Control<OptionButtons>(screen, control).choose);
        Control<OptionButtons>(screen, control).TouchButton(value);
        screen.OnClose();
        Assert.Equal(value.ToString(CultureInfo.InvariantCulture), Stored(column));
        // Opening the screen again shows that the saved value also finds its way back to the
        // button.
        Assert.Equal(value, Control<OptionButtons>(Open(), control).choose);
    }

    /// <summary>
    /// The field of the screen and the column of the option file, which are often spelled
    /// differently: the slider gameSund is saved as gameSound.
    /// </summary>
    [Theory]
    [InlineData("gameSund", "gameSound")]
    [InlineData("lobbySound", "lobbySound")]
    [InlineData("RadioSund", "RadioSound")]
    [InlineData("CameraSensitivify", "CameraSensitivify")]
    [InlineData("SniperSensitivify", "SniperSensitivify")]
    [InlineData("GyroscopeSensitivify", "GyroscopeScopeSensitivity")]
    [InlineData("SniperGyroscopeSensitivify", "SniperGyroscopeScopeSensitivity")]
    [InlineData("AimSensitivityValue", "AimSensitivity")]
    public void A_slider_is_saved_when_the_screen_closes(string control, string column)
    {
        var screen = Open();
        Control<OptionSliderBar>(screen, control).Setslider(0.25f);
        screen.OnClose();
        Assert.Equal("0.25", Stored(column));
    }

    [Fact]
    public void Options_apply_immediately()
    {
        // The first button of each option is "low" or "off".
        var screen = Open();
        screen.TextureQullity.TouchButton(0);
        screen.Texturefillter.TouchButton(0);
        screen.ShdowEffect.TouchButton(0);
        screen.FrameRate.TouchButton(0);
        screen.gameSund.Setslider(0.3f);
        screen.lobbySound.Setslider(0.2f);
        screen.EnchantEffect.TouchButton(0);
        // The number of a button isn't the setting itself: button 0 gives a texture limit of 3 and
        // a frame rate of 30, but an anti-aliasing of 0.
        AssertParts.Equal((3, 0, ShadowKind.None, 30),
            (Quality.TextureLimit, Quality.AntiAliasing, sun.Shadows, App.TargetFrameRate));
        Assert.Equal((0.3f, 0.2f, 0), (Listener.Volume, music.Volume, Weapon.isEncantEffectOn));
        // Only the language is saved at once, the others when the screen closes.
        Assert.Equal("1", Stored("FrameRate"));
        // The entries of the list start at 0, and the saved languages at 1.
        const int filipino = 2;
        screen.Language.GetValue(filipino);
        Assert.Equal(("3", TLanguageManager.Language.Filipino), (Stored("Language"), TLanguageManager.Current));

        // Outside matches, the selected texture quality only applies while this screen is open.
        screen.OnClose();
        // The limit falls from 3 to 0 on closing, although button 0 is still the selected quality.
        Assert.Equal(0, Quality.TextureLimit);
    }

    [Fact]
    public void Opening_the_screen_changes_nothing()
    {
        // Both values are set before the file is read, so the comparison covers only what opening,
        // switching tabs and closing write.
        Game_Optione.instance.LanguageValue = 2;
        Game_Optione.instance.gameSoundValue = 0.35f;
        var before = File.ReadAllText(OptionFile);
        // The second round starts from what the first one saved, so a value that shifts with each
        // load and save would show up too.
        for (var i = 0; i < 2; i++)
        {
            var screen = Open();
            for (var tab = 0; tab < 4; tab++)
            {
                screen.Click_Tab(tab);
                Host.Step();
                const int accountTab = 3;
                Assert.Equal(tab != accountTab, screen.ReButton.Active);
            }

            screen.OnClose();
            Assert.Equal(before, File.ReadAllText(OptionFile));
        }
    }

    [Fact]
    public void Reset_only_affects_the_open_tab()
    {
        const int graphics = 0, sound = 1, controls = 2;
        var screen = Open();
        // This row is read before any control is touched and serves as the reference for the last
        // assertion.
        var ofNewPlayer = Stored()[1];
        // These changes are spread over the tabs, so that each reset has something to restore and
        // something it must leave alone. The frame rate and the bloom belong to the graphics, the
        // radio to the sound, and both sensitivities to the controls.
        screen.FrameRate.TouchButton(0);
        screen.AimSensitivityValue.Setslider(0.9f);
        screen.RadioSund.Setslider(0.8f);
        screen.SniperSensitivify.Setslider(0.8f);
        screen.BloomEffect.TouchButton(1);
        screen.Click_Tab(graphics);
        screen.ResetButton();
        // The defaults are in Lobby_OptionUI.BindOptions. They turn shadows off, although new players have them on.
        // The frame rate has none, so it stays as selected.
        AssertParts.Equal((2, 1, 0, 0, 1, 0, 0, 1, 0),
            (screen.TextureQullity.choose, screen.Texturefillter.choose, screen.ShdowEffect.choose,
            screen.BloomEffect.choose, screen.Killeffect.choose, screen.Vegetation.choose, screen.NoTexture.choose,
            screen.EnchantEffect.choose, screen.FrameRate.choose));
        // Resetting the graphics has left the radio volume at 0.8. Only the reset on the sound tab
        // below brings it to 0.4.
        Assert.Equal(0.8f, screen.RadioSund.slider.Value, 4);
        screen.Click_Tab(sound);
        screen.ResetButton();
        Assert.Equal(0.4f, screen.RadioSund.slider.Value, 4);
        screen.Click_Tab(controls);
        screen.ResetButton();
        // The button doesn't change the last one, because it has no default there either.
        Assert.Equal((0.5f, 0.1f, 0.9f), (screen.CameraSensitivify.slider.Value, screen.SniperSensitivify.slider.Value,
            screen.AimSensitivityValue.slider.Value));

        // All other options are those of a new player again.
        screen.OnClose();
        // Collects the names of the columns that differ from the reference row, in the order of
        // the file, so the expected names must follow that order as well. Shadows differ because
        // of their default, the other two because they have none.
        var others = Stored()[0].Where((_, column) => Stored()[1][column] != ofNewPlayer[column]);
        Assert.Equal(["ShdowEffect", "AimSensitivity", "FrameRate"], others);
    }

    [Fact]
    public void Options_are_saved_even_if_the_scene_changes()
    {
        // OnClose isn't called here, so the selection has to reach the file through the removal of
        // the screen.
        Open().Killeffect.TouchButton(0);
        UIManager.instance.DestroyAll();
        Host.Step();
        Assert.Equal("0", Stored("Killeffect"));
    }

    [Fact]
    public void Logging_out_returns_to_the_title()
    {
        // Platform, id and automatic login all get values that logging out must clear, so the
        // assertion after it can't pass by accident.
        User.platform_type = PlatformType.Google;
        User.platform_id = "somebody";
        const int google = 2;
        Preferences.Set(LoginUI.AutoLogin, google);
        var screen = Open();
        screen.logOut();
        const int logOutTitle = 1722, logOutQuestion = 1727;
        AssertMessage(logOutTitle, logOutQuestion);
        // Answering no must keep the player signed in. This has to come before the yes, which
        // clears the id.
        screen.LogOutToDo(input: false);
        Assert.Equal("somebody", User.platform_id);
        screen.LogOutToDo(input: true);
        Assert.Equal((PlatformType.PC, "", 0), (User.platform_type, User.platform_id, Preferences.GetInt("AutoLogin")));
        Assert.True(LoadSceneManager.instance.LogOut);
        Assert.Equal(eSceneType.Title, LoadSceneManager.instance.currentScene);
    }
}
