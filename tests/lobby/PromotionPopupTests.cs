namespace Ironveil.Tests;

/// <summary>The popups after a promotion and for the colour of the player's name.</summary>
public class PromotionPopupTests : GameScreensFixture
{
    public PromotionPopupTests() => CSVManager.instance.ReadAllCsv();

    [Theory]
    [InlineData(0, 1, "Recruit", "Cadet")]
    [InlineData(3, 6, "Corporal", "Sergeant II")]
    [InlineData(9, 10, "Sergeant V", "Staff Sergeant I")]
    [InlineData(69, 74, "Lieutenant General V", "General V")]
    public void Both_ranks_are_shown(int before, int after, string oldName, string newName)
    {
        TLanguageManager.ChangeLanguage(TLanguageManager.Language.English);
        var popup = Screens.Open<Popup_RankUPUI>()!;
        popup.Init(before, after);
        Assert.Equal((oldName, newName), (popup.beforeText.Value, popup.rankText.Value));
    }

    /// <summary>The first rewards belong to the ranks 0, 1, 2 and 4.</summary>
    [Theory]
    [InlineData(0, 1, "New battle pass rewards are waiting for you.")]
    [InlineData(2, 3, "You have been promoted. Well done!")]
    [InlineData(2, 5, "New battle pass rewards are waiting for you.")]
    public void New_rewards_of_the_battle_pass_are_mentioned(int before, int after, string text)
    {
        TLanguageManager.ChangeLanguage(TLanguageManager.Language.English);
        var popup = Screens.Open<Popup_RankUPUI>()!;
        popup.Init(before, after);
        Assert.Equal(text, popup.hint.Value);
    }

    /// <summary>
    /// Codes that aren't in the table Colors select the first box. Opening the popup replaces an empty code with "0".
    /// </summary>
    [Theory]
    [InlineData("", 0)]
    [InlineData("7", 7)]
    [InlineData("12", 0)]
    [InlineData("pink", 0)]
    public void The_current_name_colour_is_selected_until_the_server_accepts_a_new_one(string code, int box)
    {
        var user = UserInfo.instance.myStats.lobbyuserData;
        user.color_codename = code;
        var popup = Screens.Open<Popup_ColorCodeName>()!;
        Assert.Equal(box, popup.selectNum);
        popup.TouchColorButton(3);
        popup.TouchOK();
        var requested = Network_Lobby.Restore;
        Assert.Equal("3", requested);
        Assert.Equal(code == "" ? "0" : code, user.color_codename);
    }
}
