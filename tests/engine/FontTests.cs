/*
 * Checks both ends of the way a font takes into the game: that a role finds a font file in the
 * folder of the built-in assets, and that the publishing list names the fonts the theme asks for
 * first. Assets.BuiltIn is shared, so a test may replace it only because Dispose puts the shipped
 * source back.
 */
using System.Xml.Linq;
using SkiaSharp;

namespace Ironveil.Tests;

/// <summary>Where the theme's fonts come from. A published game brings them along.</summary>
public class FontTests : EngineFixture
{
    /// <summary>
    /// Read before a test can replace it; the second test also finds the theme through it.
    /// </summary>
    readonly AssetSource shipped = Assets.BuiltIn;

    public override void Dispose()
    {
        Assets.BuiltIn = shipped;
        base.Dispose();
    }

    [Fact]
    public void The_games_own_fonts_are_used_first()
    {
        // A real font is saved under an invented name. Getting this family back proves that the
        // file was loaded, not the fallback "Roboto". The font must be installed.
        const string family = "Roboto Condensed";
        var fonts = Directory.CreateDirectory(Path.Combine(Data, "Fonts")).FullName;
        using var source = SKTypeface.FromFamilyName(family).OpenStream(out _);
        var content = new byte[source.Length];
        source.Read(content, content.Length);
        File.WriteAllBytes(Path.Combine(fonts, "Own Font 700 3.ttf"), content);
        Assets.BuiltIn = new AssetSource(Data);

        var font = new FontRole("Own Font:700:3 | Roboto", "Noto Sans Thai UI");
        Assert.Equal(family, font.Latin.Typeface.FamilyName);
        Assert.Equal("Noto Sans Thai UI", font.FaceFor('ก').Typeface.FamilyName);
    }

    [Fact]
    public void A_published_game_contains_the_fonts_that_the_theme_prefers()
    {
        // Takes the first choice of each role and turns it into the form of a file name: "Own
        // Font:700:3 | Roboto" would give "Own Font 700 3".
        var preferred = XDocument.Load(Path.Combine(shipped.Folder, "theme.xml")).Descendants("Font")
            .SelectMany(font => new[] { font.Attribute("latin")!.Value, font.Attribute("thai")!.Value })
            .Select(fonts => fonts.Split('|')[0].Trim().Replace(':', ' '));
        var published = XDocument.Load(Path.Combine(shipped.Folder, "../game/publish.targets"))
            .Descendants("ThemeFont").Attributes("Include").Select(name => name.Value);
        // Order doesn't matter, but duplicates do: a font that is preferred twice must be listed
        // twice.
        Assert.Equal(preferred.Order(), published.Order());
    }
}
