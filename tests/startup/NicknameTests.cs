namespace Ironveil.Tests;

/// <summary>The popup in which players choose their name.</summary>
public class NicknameTests : GameScreensFixture
{
    readonly Popup_Create_Nickname popup;

    public NicknameTests()
    {
        popup = Screens.GetUI<Popup_Create_Nickname>(true)!;
        popup.OnOpen([]);
    }

    [Theory]
    [InlineData("xAdmin", "ADMIN", StringComparison.OrdinalIgnoreCase, true)]
    [InlineData("xAdmin", "ADMIN", StringComparison.Ordinal, false)]
    [InlineData(null, "", StringComparison.Ordinal, false)]
    [InlineData("", null, StringComparison.Ordinal, false)]
    public void A_missing_text_contains_nothing_and_is_in_nothing(string? name, string? word,
        StringComparison comparison, bool isFound) =>
        Assert.Equal(isFound, Popup_Create_Nickname.Contains(name, word, comparison));

    /// <summary>The fault is the number of a text, or the part of the name that isn't allowed.</summary>
    [Theory]
    [InlineData("ab", null)]
    [InlineData("Abcdefghij12", null)]
    // They contain insults, such as "hia" in Thai, which aren't banned because they are parts of common names.
    [InlineData("Sophia", null)]
    [InlineData("Siriporn", null)]
    [InlineData("Pimpisa", null)]
    [InlineData("Chinky", null)]
    [InlineData("Nazirah", null)]
    [InlineData("PhucKhang", null)]
    [InlineData("a", "2017")]
    [InlineData("Abcdefghij123", "2017")]
    [InlineData("two words", "2015")]
    [InlineData("한글", "2024")]
    [InlineData("ไทย", "ไ")]
    [InlineData("under_score", "_")]
    [InlineData("xAdMiNx", "ADMIN")]
    [InlineData("GagoKa", "gago")]
    [InlineData("", "2017")]
    public void Each_rule_explains_what_is_wrong(string name, string? fault)
    {
        popup.inputfield.Text = name;
        popup.OnClick_NicknameCheck();
        // The server answers that nobody has this name. Only then does the popup check the other rules.
        popup.NicknameCheckAck(false);

        Assert.Equal(fault is null, popup.create_ready);
        Assert.Equal((fault is null, fault is not null), (popup.Check_success.Active, popup.Check_failed.Active));
        if (fault is not null)
            Assert.EndsWith(int.TryParse(fault, out var text) ? TLanguageManager.GetText(text) : $"[{fault}]",
                popup.failed_text.Value);
    }

    [Fact]
    public void Only_the_name_that_was_checked_can_be_saved()
    {
        popup.inputfield.Text = "First";
        popup.OnClick_Create();
        Assert.True(popup.Check_not.Active);

        // The answer is about the name that was sent, even if the text has changed since.
        popup.OnClick_NicknameCheck();
        popup.inputfield.Text = "a b";
        popup.NicknameCheckAck(false);
        Assert.True(popup.Check_success.Active);
        popup.OnClick_Create();
        Assert.True(popup.Check_not.Active);
        Assert.False(popup.create_ready);

        popup.inputfield.Text = "Taken";
        popup.OnClick_NicknameCheck();
        popup.NicknameCheckAck(true);
        const int nameTaken = 2007;
        Assert.Equal(TLanguageManager.GetText(nameTaken), popup.failed_text.Value);
    }

    [Fact]
    public void The_popup_can_be_closed_when_renaming_but_not_without_a_name()
    {
        // Without a name, the player can only quit the game, with the exit button.
        Assert.Equal((true, false, false),
            (popup.ExitButton.Active, popup.CancleButton.Active, popup.Yellowinfo.Active));
        // The caller would be the item's row in the inventory.
        const bool isRenaming = true;
        var caller = popup.Owner;
        popup.OnOpen([isRenaming, caller]);
        Assert.Equal((false, true, true),
            (popup.ExitButton.Active, popup.CancleButton.Active, popup.Yellowinfo.Active));
    }
}
