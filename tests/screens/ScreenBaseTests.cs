namespace Ironveil.Tests;

/// <summary>The helpers that all screens share: pictures, amounts of money and colours.</summary>
public class ScreenBaseTests : GameScreensFixture
{
    [Fact]
    public void Pictures_are_found_by_type_number_and_size()
    {
        // Create a file for every name that may be loaded.
        foreach (var path in new[]
        {
            "Lobby/Image/RankImage/66x66/s_rank_5", "Lobby/Image/RankImage/44x44/rank_5",
            "Lobby/Image/EmblemImage/emblem_0",
            "Lobby/Image/EmblemImage/80x80_emblem_7", "Lobby/Image/TitleImage/444x60_title_3", "Lobby/Image/Clan/Clan2",
        })
        {
            var file = Path.Combine(Data, "pack", "UI", path + ".svg");
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllText(file, """<svg xmlns="http://www.w3.org/2000/svg" width="1" height="1"/>""");
        }

        var screen = Screens.GetUI<TextUI>(true)!;
        PDAManager.Instance.AddAssetBundle(new AssetBundle("ui", new AssetSource(Path.Combine(Data, "pack"))));
        string? Found(int number, string kind, int size) => Path.GetFileName(screen.GetImage(number, kind, size)?.Name);

        Assert.Equal("s_rank_5", Found(5, "RankImage", 66));
        Assert.Equal("rank_5", Found(5, "RankImage", 44));
        // Emblems above 10000 have no picture of their own and show number 0.
        Assert.Equal("emblem_0", Found(12345, "EmblemImage", 0));
        Assert.Equal("80x80_emblem_7", Found(7, "EmblemImage", 80));
        // Titles have only one size, which any number except 0 selects.
        Assert.Equal("444x60_title_3", Found(3, "TitleImage", 1));
        Assert.Equal("Clan2", Found(2, "Clan", 0));
        Assert.Null(Found(6, "RankImage", 66));
        // There are flags for countries 1 to 6. All others show flag 0.
        Assert.Equal(screen.GetFlag(0), screen.GetFlag(9));
        Assert.NotNull(screen.GetFlag(3));
    }

    /// <summary>Negative amounts have no separators.</summary>
    [Theory]
    [InlineData(999, "999")]
    [InlineData(1234567, "1,234,567")]
    [InlineData(-5000, "-5000")]
    public void Amounts_of_money_have_thousands_separators(int money, string text) =>
        Assert.Equal(text, UIBase.GetMoneyToString(money));

    /// <summary>No code gives white, and an invalid one black.</summary>
    [Theory]
    [InlineData("255/0/0", 1, 0, 0)]
    [InlineData("", 1, 1, 1)]
    [InlineData(null, 1, 1, 1)]
    [InlineData("10/20", 0, 0, 0)]
    [InlineData("a/b/c", 0, 0, 0)]
    public void Colour_codes_are_read(string? code, float red, float green, float blue) =>
        Assert.Equal(new Color(red, green, blue), UIBase.returnColor(code));

    [Theory]
    [InlineData("FFFFFF", 255 / 256f)]
    [InlineData("808080", 0.5f)]
    [InlineData("FFF", 0)]
    [InlineData("+1+1+1", 0)]
    public void Hexadecimal_colours_are_divided_by_256(string code, float share) =>
        Assert.Equal(new Color(share, share, share), UIBase.GetColorToHexadecima(code));
}
