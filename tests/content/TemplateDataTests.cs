namespace Ironveil.Tests;

/// <summary>Reads every template that the game ships and names what is wrong in it, with file and line.</summary>
public class TemplateDataTests : GameScreensFixture
{
    static readonly TLanguageManager.Language[] Languages =
        [TLanguageManager.Language.English, TLanguageManager.Language.Thai, TLanguageManager.Language.Filipino];

    /// <summary>It has a class and a type, but is a part of the lobby's first page.</summary>
    static readonly eUItype[] NotOpened = [eUItype.ExperienceUI];

    readonly List<string> faults = [];

    public TemplateDataTests()
    {
        TemplateReader.Fault += Collect;
        // What an earlier test has read would tell its faults no more.
        Assets.BuiltIn.Forget();
    }

    void Collect(string file, int line, string what) => faults.Add($"{Path.GetRelativePath(Assets.BuiltIn.Folder, file)}({line}): {what}");

    public override void Dispose()
    {
        TemplateReader.Fault -= Collect;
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
            if (Classes.Find(type.ToString()) is not { } screen || screen.Assembly != typeof(UIBase).Assembly || NotOpened.Contains(type))
                continue;

            if (Screens.GetUI(type, true) is { } made)
                CheckTexts(made);
            else
                faults.Add($"{type} can't be made");
        }

        CheckFaults();
    }

    [Fact]
    public void Every_other_template_and_scene_can_be_read()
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

    /// <summary>Every text is there in every language and fits where it stands.</summary>
    void CheckTexts(UIBase screen)
    {
        // Layouts work on what is shown.
        screen.Owner.SetActive(true);
        foreach (var language in Languages)
        {
            TLanguageManager.ChangeLanguage(language);
            Host.Step();
            foreach (var given in screen.Owner.GetAllBelow<TextLanguage>(hiddenToo: true))
            {
                if (given.value <= 0 || given.m_text is not { } text)
                    continue;

                if (text.Value.Contains("ErrorCode"))
                    faults.Add($"{screen.Name}: there is no text {given.value}");
                else if (text is { Wraps: false, Shortens: false, BestFit: false } && text.Get<ContentFitter>() is not { FitWidth: true } && text.PreferredSize.X > text.Rect.Width + 1)
                    faults.Add($"{screen.Name}: text {given.value}, \"{text.Value}\", needs {text.PreferredSize.X:F0} units and has {text.Rect.Width:F0}");
            }
        }

        screen.Owner.SetActive(false);
    }
}
