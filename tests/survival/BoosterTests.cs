namespace Ironveil.Tests;

public class BoosterTests : LobbyFixture
{
    /// <summary>The codes of the boosters that the player owns. The panel has two more.</summary>
    const int HasteBoost = 3001, BagBoost = 3003, BackpackBoost = 3004;

    /// <summary>The places of boosters in the panel.</summary>
    const int Item = 0, Haste = 1, Bag = 3, Backpack = 4;

    readonly Lobby_Survivor_Booster panel;

    public BoosterTests()
    {
        CSVManager.instance.ReadAllCsv();
        panel = Show<Lobby_MainUI>()._Lobby_Survivor_Booster!;
        User.GrantWebItem(HasteBoost, 3);
        User.GrantWebItem(BagBoost, 8);
        User.GrantWebItem(BackpackBoost, 7);
    }

    static Popup_Info? Offer => UIManager.instance.GetOpen<Popup_Info>();

    [Fact]
    public void Expiring_boosters_are_offered_one_after_the_other_once_a_day()
    {
        const string notOwned = "text1", expiresSoon = "red", lasts = "top";
        panel.Init();
        Assert.Equal(new[] { notOwned, expiresSoon, notOwned, lasts, expiresSoon }.Select(Theme.Color),
            panel.Survivor_Buffs.Select(i => i.Color));
        foreach (var booster in (int[])[Haste, Backpack])
        {
            Host.Run(1.1);
            Assert.Equal(booster, Offer!.booster_num);
            Offer.OnClose();
        }

        panel.Init();
        Host.Run(2);
        Assert.Null(Offer);

        Preferences.Set(Lobby_Survivor_Booster.DateCheckKey, "20240131");
        panel.Init();
        Host.Run(1.1);
        Assert.NotNull(Offer);
    }

    [Theory]
    [InlineData("", "20240201", Lobby_Survivor_Booster.DateChek.non)]
    [InlineData("20240201", "20240201", Lobby_Survivor_Booster.DateChek.same)]
    [InlineData("20240202", "20240301", Lobby_Survivor_Booster.DateChek.left)]
    [InlineData("20231231", "20240101", Lobby_Survivor_Booster.DateChek.left)]
    [InlineData("20240215", "20240120", Lobby_Survivor_Booster.DateChek.non)]
    public void A_new_day_starts_after_the_last_reminder(string last, string today,
        Lobby_Survivor_Booster.DateChek expected) =>
        Assert.Equal(expected, Lobby_Survivor_Booster.Date_Check(last, today));

    [Fact]
    public void A_booster_with_time_left_is_only_mentioned_and_a_refusal_is_explained()
    {
        panel.TouchBoosterIcon(Bag);
        Assert.Null(Offer);
        Assert.Contains("8 Days", UIManager.instance.GetUI<LobbyTopUI>(false)!.Survivor_Buff_Text.Value);

        panel.TouchBoosterIcon(Item);
        Assert.NotNull(Offer);
        const int tooLittleSp = -2, notEnoughSp = 1170;
        panel.result_buy_survivorboost(tooLittleSp);
        Assert.Null(Offer);
        Assert.EndsWith(TLanguageManager.GetText(notEnoughSp), UIManager.instance.GetOpen<TextUI>()!.text.Value);
    }
}
