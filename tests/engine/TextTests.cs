using SkiaSharp;

namespace Ironveil.Tests;

/// <summary>How text is broken into lines, with the fonts installed on this system.</summary>
public class TextTests : EngineFixture
{
    static TextLayout Lay(string text, string style = "body", float width = float.PositiveInfinity,
        bool shortens = false) =>
        new(new TextRequest(text, Theme.Text(style), 0, width, shortens, Tags: true));

    /// <summary>The area that the letters of a text cover. Its top is smaller if a mark is higher.</summary>
    static SKRect Shape(string text)
    {
        using var layout = Lay(text);
        using var outline = layout.Outline(0, 0);
        return outline.TightBounds;
    }

    [Theory]
    [InlineData("ท", "ที")]
    [InlineData("ที", "ที่")]
    [InlineData("ท่", "ที่")]
    [InlineData("น้า", "น้ำ")]
    public void Thai_marks_are_stacked_and_take_no_width(string lower, string higher)
    {
        Assert.True(Shape(higher).Top < Shape(lower).Top - 1);
        Assert.Equal(Lay(lower).Size.X, Lay(higher).Size.X, 0.5f);
    }

    /// <summary>The kind of break that is allowed before a character, given by its index.</summary>
    [Theory]
    [InlineData("Wait for the others", 4, "Never")]
    [InlineData("Wait for the others", 5, "Word")]
    [InlineData("Wait for the others", 2, "Letter")]
    [InlineData("Boost (3 days)", 6, "Word")]
    [InlineData("Boost (3 days)", 9, "Unit")]
    [InlineData("ที่", 1, "Never")]
    [InlineData("ไม่เห็น", 1, "Never")]
    [InlineData("ไม่เห็น", 3, "Syllable")]
    [InlineData("น้ำดี", 3, "Syllable")]
    [InlineData("ทุกๆ", 3, "Never")]
    [InlineData("เวลา20", 4, "Syllable")]
    public void Lines_break_between_words_and_syllables(string text, int index, string expected) =>
        Assert.Equal(expected, LineBreaks.KindBefore(text, index).ToString());

    [Theory]
    [InlineData("A message that needs more than a single line of the box that it stands in.", 300)]
    [InlineData("เพื่อนที่อยู่ในห้องจะไม่เห็นคุณอีก และคำเชิญที่ค้างอยู่จะหายไป ต้องการออกจากเกมตอนนี้หรือไม่", 300)]
    [InlineData("Averyveryverylongnamewithoutanyspaceinside", 100)]
    public void A_wrapped_text_fits_and_loses_nothing(string text, float width)
    {
        using var whole = Lay(text);
        using var wrapped = Lay(text, width: width);
        var lines = (int)(wrapped.Size.Y / wrapped.LineHeight);
        Assert.True(lines > 1);
        var widths = Enumerable.Range(0, lines).Select(wrapped.LineWidth).ToArray();
        Assert.All(widths, w => Assert.InRange(w, 1, width + 0.01f));
        // Only the spaces at the ends of lines are missing.
        const int spaceWidth = 8;
        Assert.InRange(whole.Size.X - widths.Sum(), -1, lines * spaceWidth);
    }

    /// <summary>There is room for a part of the second phrase, but the line ends at the space.</summary>
    [Theory]
    [InlineData("จะ")]
    [InlineData("จะไม่เห็น")]
    public void Thai_text_breaks_between_phrases_if_possible(string startOfSecond)
    {
        const string first = "เพื่อนที่อยู่ในห้อง", second = "จะไม่เห็นคุณอีก";
        using var layout = Lay($"{first} {second}", width: Lay($"{first} {startOfSecond}").Size.X + 1);
        Assert.Equal(Lay(first).Size.X, layout.LineWidth(0), 0.1f);
    }

    /// <summary>The whole text doesn't fit, but both parts of it do.</summary>
    [Theory]
    [InlineData("Boost 30", "days")]
    [InlineData("30", "supplies")]
    public void A_number_is_only_parted_from_its_unit_if_there_is_no_other_space(string first, string second)
    {
        using var layout = Lay($"{first} {second}", width: Lay($"{first} {second}").Size.X - 5);
        var expected = first.Contains(' ') ? first.Split(' ')[0] : first;
        Assert.Equal(Lay(expected).Size.X, layout.LineWidth(0), 0.1f);
    }

    [Fact]
    public void A_name_that_is_too_long_ends_in_dots()
    {
        using var name = Lay("oatmilk77");
        var enough = name.Size.X;
        var tooLittle = enough - 10;
        using var whole = Lay("oatmilk77", width: enough, shortens: true);
        using var cut = Lay("oatmilk77", width: tooLittle, shortens: true);
        Assert.Equal(enough, whole.Size.X);
        Assert.Equal(Lay("oatmilk…").Size.X, cut.Size.X, 1f);
        Assert.True(cut.Size.X <= tooLittle);
    }

    [Theory]
    [InlineData("<color=#FF0000>red</color> plain", "red plain", 2)]
    [InlineData("a <COLOR=signal>b</COLOR>", "a b", 2)]
    [InlineData("2 < 3 <b> </color>", "2 < 3 <b> </color>", 1)]
    public void Colour_tags_work_and_all_other_tags_are_plain_text(string text, string shown, int pieces)
    {
        using var layout = Lay(text);
        Assert.Equal(Lay(shown).Size, layout.Size);
        Assert.Equal(pieces, layout.PiecesAt(scale: 1).Count);
    }

    [Fact]
    public void Capitals_and_letter_spacing_only_apply_to_latin_text()
    {
        // The style "action" shows capitals only.
        Assert.Equal(Lay("ROOMS", "action").Size.X, Lay("Rooms", "action").Size.X);

        // The styles "button" and "number" differ only in the space after each letter.
        var style = Theme.Text("button");
        var space = style.Size * style.Spacing;
        Assert.Equal("Room".Length * space, Lay("Room", "button").Size.X - Lay("Room", "number").Size.X, 0.1f);
        Assert.Equal(Lay("ห้อง", "number").Size.X, Lay("ห้อง", "button").Size.X);
    }

    [Fact]
    public void The_caret_never_splits_a_Thai_cluster()
    {
        // Two clusters of a consonant, a vowel and a tone mark.
        const string text = "ที่นี่";
        const int second = 3;
        Assert.Equal(second, TextMeasure.Next(text, 0));
        Assert.Equal(0, TextMeasure.Previous(text, second));
        var middle = TextMeasure.CaretAt(text, "body", second);
        Assert.Equal(second, TextMeasure.IndexAt(text, "body", middle + 1));
    }
}
