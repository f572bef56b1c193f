namespace Ironveil.Tests;

/// <summary>Reads every template of the game and reports each mistake with file and line.</summary>
public class TemplateDataTests : GameScreensFixture
{
    static readonly TLanguageManager.Language[] Languages =
        [TLanguageManager.Language.English, TLanguageManager.Language.Thai, TLanguageManager.Language.Filipino];

    /// <summary>These have a class and a type, but are part of the lobby's main page.</summary>
    static readonly eUItype[] NotOpened = [eUItype.ExperienceUI];

    readonly List<string> faults = [];

    public TemplateDataTests()
    {
        TemplateReader.ErrorFound += Collect;
        // Mistakes are only reported on first use, so forget what earlier tests have loaded.
        Assets.BuiltIn.ClearCache();
    }

    void Collect(string file, int line, string what) =>
        faults.Add($"{Path.GetRelativePath(Assets.BuiltIn.Folder, file)}({line}): {what}");

    public override void Dispose()
    {
        TemplateReader.ErrorFound -= Collect;
        base.Dispose();
    }

    void CheckFaults()
    {
        Assert.True(faults.Count == 0, string.Join('\n', faults));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Every_screen_finds_its_controls_methods_styles_pictures_and_texts()
    {
        foreach (var type in Enum.GetValues<eUItype>())
        {
            // Some members are only markers or have no screen. "Camera" is a marker, but also a class of the engine.
            var isScreen = Classes.Find(type.ToString())?.Assembly == typeof(UIBase).Assembly;
            if (!isScreen || NotOpened.Contains(type))
                continue;

            if (Screens.GetUI(type, true) is { } made)
                CheckTexts(made);
            else
                faults.Add($"{type} can't be made");
        }

        CheckFaults();
    }

    [Fact]
    public void Every_other_template_and_scene_can_be_loaded()
    {
        foreach (var path in Assets.BuiltIn.Files.Where(f => f.Extension == ".xml").Select(f => f.Path))
        {
            if (path.StartsWith("Scenes/", StringComparison.Ordinal))
                Assert.NotEmpty(Assets.LoadScene(Path.GetFileName(path), Assets.BuiltIn));
            else if (path != "theme" && !path.StartsWith("SceneKinds/", StringComparison.Ordinal))
                Assert.NotNull(Assets.Load<SceneObject>(path));
        }

        CheckFaults();
    }

    /// <summary>Checks that every text exists in every language and fits into its place.</summary>
    void CheckTexts(UIBase screen)
    {
        // Only visible controls have a layout.
        screen.Owner.SetActive(true);
        foreach (var language in Languages)
        {
            TLanguageManager.ChangeLanguage(language);
            Host.Step();
            foreach (var given in screen.Owner.GetAllBelow<TextLanguage>(includeHidden: true))
            {
                if (given.value <= 0 || given.m_text is not { } text)
                    continue;

                if (text.Value.Contains("ErrorCode"))
                    faults.Add($"{screen.Name}: unknown text {given.value}");
                else if (text is { Wraps: false, Shortens: false, BestFit: false }
                    && text.Get<ContentFitter>() is not { FitWidth: true }
                    && text.PreferredSize.X > text.Rect.Width + 1)
                {
                    faults.Add($"{screen.Name}: text {given.value}, \"{text.Value}\", needs "
                        + $"{text.PreferredSize.X:F0} units and has {text.Rect.Width:F0}");
                }
            }
        }

        screen.Owner.SetActive(false);
    }
}
