using static Ironveil.Client.TLanguageManager;

namespace Ironveil.Tests;

/// <summary>The texts of the game, which are found by their numbers.</summary>
public class LanguageTests : EngineFixture
{
    /// <summary>What is shown for a number after the last one, and for one that is missing in between.</summary>
    const string NumberTooHigh = "ErrorCode 9", NumberMissing = "ErrorCode 10";

    /// <summary>Installs a content pack whose texts replace the shipped ones.</summary>
    void Ship(string? table)
    {
        var folder = Directory.CreateDirectory(Path.Combine(Data, "pack/CSV")).FullName;
        if (table is not null)
            File.WriteAllText(Path.Combine(folder, "Language.csv"), table);

        PDAManager.Instance.AddAssetBundle(new AssetBundle("csv", new AssetSource(Path.Combine(Data, "pack"))));
    }

    [Fact]
    public void Texts_are_found_by_number_and_fall_back_to_English()
    {
        // The language is Thai until Init applies the player's own. If a number occurs twice, the last row counts.
        Ship("""
            id,English,Thai,Filipino
            3,Three {0},สาม,Tatlo
            broken
            -4,a,b,c
            5,one\ntwo,,lima
            6,,หก,
            3,Three {0},สามใหม่,Tatlo

            """.ReplaceLineEndings("\r\n"));
        Assert.Equal("สามใหม่", GetText(3));
        Assert.Equal("one\ntwo", GetText(5));
        Assert.Equal("", GetText(-1));
        Assert.Equal(NumberTooHigh, GetText(7));
        Assert.Equal(NumberMissing, GetText(4));

        ChangeLanguage(Language.Filipino);
        Assert.Equal("TATLO", GetText(3, true)); // in capitals
        ChangeLanguage(Language.English);
        Assert.Equal("", GetText(6));
    }

    [Theory]
    [InlineData("", 0)]
    [InlineData(null, 1)]
    public void Without_a_text_table_the_game_still_runs(string? table, int errors)
    {
        Ship(table);
        Assert.Equal(NumberTooHigh, GetText(0));
        Assert.Equal(NumberTooHigh, GetText(18));
        ExpectError("the text table is missing", errors);
    }

    [Theory]
    [InlineData(0, Language.English)]
    [InlineData(2, Language.Thai)]
    [InlineData(4, Language.English)]
    public void An_unknown_language_is_ignored(int option, Language expected)
    {
        // The first call applies the default, English. Option 2 is Thai; 0 and 4 are no languages.
        TLanguageManager.Instance.Init();
        Game_Optione.instance.LanguageValue = option;
        TLanguageManager.Instance.Init();
        Assert.Equal(expected, Current);
    }

    [Theory]
    [InlineData("$$12$$$$x", "12 x")]
    [InlineData("{\"index\":12,\"args\":[\"x\"]}", "12 x")]
    [InlineData("{\"index\":13,\"args\":[\"x\",5]}", "5 x")]
    [InlineData("{\"index\":12}", "12 {0}")]
    [InlineData("{\"index\":0}", "{\"index\":0}")]
    [InlineData("{\"index\":", "{\"index\":")]
    [InlineData("$$13$$x", "$$13$$x")]
    [InlineData("$$Bob$$5", "$$Bob$$5")]
    [InlineData("hello", "hello")]
    [InlineData("{}", "{}")]
    public void Server_texts_are_decoded_or_shown_unchanged(string sent, string shown)
    {
        // The formats are JSON and $$number$$argument, where empty arguments are skipped. Text 13 needs two arguments.
        Ship("id,English,Thai,Filipino\n12,,12 {0},\n13,,{1} {0},\n");
        ChangeLanguage(Language.Thai);
        Assert.Equal(shown, UIUtil.GetLanguageText(sent));
    }

    [Theory]
    [InlineData("RIDGE JACKET (7 DAYS)", "RIDGE JACKET (7 araw)")]
    [InlineData("ITEM BOOST (1 DAY)", "ITEM BOOST (1 araw)")]
    [InlineData("REPAIR COUPON", "REPAIR COUPON")]
    public void The_duration_in_the_name_of_a_prize_follows_the_language(string name, string shown)
    {
        ChangeLanguage(Language.Filipino);
        Assert.Equal(shown, ItemLook.WithLocalTerm(name));
    }

    [Fact]
    public void A_text_with_wrong_arguments_is_shown_without_them()
    {
        Ship("id,English,Thai,Filipino\n13,{1} {0},,\n");
        Assert.Equal("2 1", UIUtil.GetLanguageText(13, 1, 2));
        Assert.Equal("{1} {0}", UIUtil.GetLanguageText(13, 1));
    }

    [Fact]
    public void Texts_on_hidden_screens_change_with_the_language_too()
    {
        const int go = 12, noText = 0;
        const float ownSize = 30, sizeOfStyle = 0, largerForThai = 2;
        Ship($"id,English,Thai,Filipino\n{go},Go,ไป,Tara\n");
        ChangeLanguage(Language.English);
        var sized = Make(go, ownSize);
        var styled = Make(go, sizeOfStyle);
        var chat = Make(noText, sizeOfStyle);
        chat.isChatingID = true;
        chat.m_text!.Value = "[Whisper]\tBob";
        Host.Step();
        Assert.Equal(("Go", ownSize), (sized.m_text!.Value, sized.m_text.FontSize));

        styled.Owner.SetActive(false);
        ChangeLanguage(Language.Thai);
        foreach (var text in new[] { sized, styled, chat })
            text.SetText();

        // Thai letters are smaller, so a text with its own font size gets a larger one.
        Assert.Equal(("ไป", ownSize + largerForThai), (sized.m_text.Value, sized.m_text.FontSize));
        Assert.Equal(("ไป", sizeOfStyle), (styled.m_text!.Value, styled.m_text.FontSize));
        Assert.Equal("[กระซิบ]\tBob", chat.m_text.Value);

        ChangeLanguage(Language.English);
        chat.SetText();
        Assert.Equal("[Whisper]\tBob", chat.m_text.Value);
    }

    /// <summary>A text element that shows the text with this number.</summary>
    static TextLanguage Make(int id, float size)
    {
        var holder = new SceneObject("text", new UiRect());
        holder.Add<Text>().FontSize = size;
        var language = holder.Add<TextLanguage>();
        language.value = id;
        holder.Place(null);
        return language;
    }
}
