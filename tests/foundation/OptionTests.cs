/*
 * Sets options through the shared Game_Optione instance, then compares what it reads back with the
 * option file, whose first line holds the column names and whose second holds the values. The
 * Stored helpers read that file directly, so a test has to read or set an option before it calls
 * them. The tests of damaged and older files rewrite the file between two accesses and rely on the
 * next access to notice. The last test applies options to quality settings and scene objects.
 */
namespace Ironveil.Tests;

/// <summary>The player's options, and their file. Each access to an option reads the file again.</summary>
public class OptionTests : EngineFixture
{
    /// <summary>
    /// Counts the columns of the heading and of the values alike, so it has to change when the
    /// shipped table gains or loses an option.
    /// </summary>
    const int OptionCount = 34;

    /// <summary>Values of the language option.</summary>
    const int Thai = 2, Filipino = 3;

    /// <summary>The default options.</summary>
    const int DefaultLanguage = 1, DefaultTextureQuality = 2;

    const float DefaultVolume = 0.4f;

    string OptionFile => Data + "/Option/GameOption.csv";

    static Game_Optione Options => Game_Optione.instance;

    /// <summary>The names and the values in the option file.</summary>
    string[][] Stored() => File.ReadAllText(OptionFile).Split('\n').Select(l => l.Split(',')).ToArray();

    /// <summary>The value of an option in the file.</summary>
    string Stored(string column) => Stored()[1][Array.IndexOf(Stored()[0], column)];

    [Fact]
    public void The_option_file_is_created_from_the_shipped_defaults()
    {
        // This has to come first, because reading an option creates the file that Stored opens
        // below.
        Assert.Equal(DefaultLanguage, Options.LanguageValue);
        // A line break after the values would give a third, empty element, so the file must end
        // without one.
        Assert.Equal(2, Stored().Length);
        Assert.Equal(OptionCount, Stored()[0].Length);
        Assert.Equal(OptionCount, Stored()[1].Length);
        Assert.DoesNotContain(Stored()[1], string.IsNullOrWhiteSpace);
    }

    [Fact]
    public void Volumes_are_limited_to_1_and_options_survive_a_restart()
    {
        // The volumes are cut to the range from 0 to 1, so 1.7 is stored as 1 and -0.2 as 0. The
        // aim sensitivity has no such limit and keeps its 1.7.
        Options.gameSoundValue = 1.7f;
        Options.lobbySoundValue = -0.2f;
        Options.RadioSundValue = 0.5f;
        Options.AimSensitivityValue = 1.7f;
        Options.OptimizationValue = 1;
        Assert.Equal("1", Stored("gameSound"));
        Assert.Equal("0", Stored("lobbySound"));
        Assert.Equal("0.5", Stored("RadioSound"));
        Assert.Equal("1.7", Stored("AimSensitivity"));

        // Stands for the restart. The same data folder is set again, so that the options find the
        // file written above.
        Engine.Host.Reset();
        App.DataFolder = Data;
        Assert.Equal(1, Options.gameSoundValue);
        Assert.Equal(0, Options.lobbySoundValue);
        Assert.Equal(0.5f, Options.RadioSundValue);
        Assert.Equal(1.7f, Options.AimSensitivityValue);
        Assert.Equal(1, Options.GetIsOptimizeMode());
    }

    /// <summary>The word "header" stands for the first line of the real file.</summary>
    [Theory]
    [InlineData("")]
    [InlineData("header")]
    [InlineData("header\n")]
    [InlineData("header\n0,3,1")]
    [InlineData("nonsense")]
    public void A_damaged_option_file_is_repaired(string content)
    {
        // Creates the file with a language other than the default. If the old value survived the
        // damage, the first check below would see 2 instead of 1.
        Options.LanguageValue = Thai;
        // Stored is evaluated before the file is overwritten, so the heading still comes from the
        // intact file.
        File.WriteAllText(OptionFile, content.Replace("header", string.Join(',', Stored()[0])));

        Assert.Equal(DefaultLanguage, Options.LanguageValue);
        // Two changes in a row show that the second one does not undo the first in the repaired
        // file.
        Options.LanguageValue = Filipino;
        Options.gameSoundValue = 0.25f;
        Assert.Equal(Filipino, Options.LanguageValue);
        Assert.Equal(0.25f, Options.gameSoundValue);
        Assert.Equal(OptionCount, Stored()[1].Length);
        Assert.DoesNotContain(Stored()[1], string.IsNullOrWhiteSpace);
    }

    [Fact]
    public void Without_a_writable_folder_the_default_options_apply_and_can_be_changed()
    {
        // A file takes the name of the folder, so the folder can not be created and nothing can be
        // stored.
        File.WriteAllText(Data + "/Option", "in the way");
        Assert.Equal(DefaultLanguage, Options.LanguageValue);
        Assert.Equal(DefaultVolume, Options.gameSoundValue);
        Assert.Equal(DefaultTextureQuality, Options.TextureQullityValue);
        Options.LanguageValue = Filipino;
        Options.Together(() => Options.gameSoundValue = 0.25f);
        Assert.Equal((Filipino, 0.25f), (Options.LanguageValue, Options.gameSoundValue));
        // The options are read and changed several times, but each problem is expected in the log
        // only once.
        ExpectError("options:", times: 1);
        ExpectError("writing GameOption", times: 1);
    }

    [Fact]
    public void An_empty_value_resets_all_options()
    {
        // Differs from the default of 0.4, so the last check can tell a reset from a value that
        // was kept.
        Options.gameSoundValue = 0.3f;
        Options.LanguageValue = Thai;
        var rows = Stored();
        // Only the language is blanked, and with a space rather than nothing. The volume is still
        // expected to fall back with it.
        rows[1][Array.IndexOf(rows[0], "Language")] = " ";
        File.WriteAllText(OptionFile, string.Join(',', rows[0]) + "\n" + string.Join(',', rows[1]));

        Assert.Equal(DefaultLanguage, Options.LanguageValue);
        Assert.Equal(DefaultVolume, Options.gameSoundValue);
    }

    [Fact]
    public void Options_added_by_an_update_get_their_default()
    {
        Options.gameSoundValue = 0.3f;
        var rows = Stored();
        var removed = Array.IndexOf(rows[0], "EnchantEffect");
        // Leaves out the cell in both lines, so the remaining values stay below their own names.
        var olderRows = rows.Select(row => string.Join(',', row.Where((_, column) => column != removed)));
        File.WriteAllText(OptionFile, string.Join('\n', olderRows));

        // This access also puts the missing column back into the file, which the count at the end
        // relies on. Unlike a blank value, a missing column leaves the other options alone.
        Assert.Equal(1, Options.EnchantEffectValue);
        Assert.Equal(0.3f, Options.gameSoundValue);
        Assert.Equal(OptionCount, Stored()[0].Length);
    }

    [Fact]
    public void Cells_with_special_characters_are_quoted()
    {
        var written = new MemoryStream();
        // The writer is disposed before the bytes are read, so nothing is left in its buffer.
        using (var writer = new CsvFileWriter(written))
            writer.WriteRow(["a", "b\"c", "d,e"], false);

        // A quote is doubled and its cell quoted, a comma only makes its cell quoted, and the
        // plain cell stays bare.
        Assert.Equal("a,\"b\"\"c\",\"d,e\"\n", System.Text.Encoding.UTF8.GetString(written.ToArray()));
    }

    [Fact]
    public void Options_change_quality_lighting_and_sound()
    {
        Options.DoShadow();
        Assert.Equal(ShadowKind.Hard, Quality.Shadows);

        // The option methods are given none of these objects and have to find them in the scene.
        var sun = SceneObject.Create("Directional Light").Add<Light>();
        var bloom = SceneObject.Create("part", SceneObject.Create("Camera").Transform).Add<Bloom>();
        var music = SceneObject.Create("BGMLobby(Clone)").Add<SoundSource>();
        const int off = 0;
        Options.ShdowEffectValue = off;
        Options.BloomEffectValue = off;
        Options.lobbySoundValue = 0.2f;
        Options.DoTexture_Filter_Quilty();
        Options.DoLobbysound();
        Assert.Equal(ShadowKind.None, Quality.Shadows);
        Assert.Equal(ShadowKind.None, sun.Shadows);
        Assert.False(bloom.Enabled);
        Assert.Equal(0.2f, music.Volume);
        // The lobby always has textures in full size, which is 0. Antialiasing is on by default, with 2 samples.
        Assert.Equal((0, 2), (Quality.TextureLimit, Quality.AntiAliasing));

        // The best texture quality is 3, so with 1 the size is halved twice. 4 and 2 are unknown and change nothing.
        Options.DoTextureQullity(1);
        Options.DoTextureQullity(4);
        Options.DoTexturefillter(0);
        Options.DoTexturefillter(2);
        Assert.Equal((2, 0), (Quality.TextureLimit, Quality.AntiAliasing));

        // This call only looks at the option for weak machines, so bloom is on although its own option is off.
        Options.OptimizationValue = off;
        Options.DoOptimaze();
        Assert.True(bloom.Enabled);
    }
}
