/*
 * Checks when the lobby's panel marks boosters as expiring, offers them again, and sends or
 * refuses a purchase. The constructor shows the lobby and gives the player three boosters with
 * different numbers of days left, and the tests build on that state. Init starts the reminders:
 * after about a second, the first expiring booster is offered in a Popup_Info, and the next one
 * follows when that is closed. The day of the last reminder is stored in the preferences, so
 * another Init on the same day offers nothing.
 */
namespace Ironveil.Tests;

/// <summary>The lobby's panel of boosters for the survival mode, which are rented for some days.</summary>
public class BoosterTests : LobbyFixture
{
    /// <summary>The boosters that the player owns, by their places in the panel. There are two more.</summary>
    const int Haste = 1, Bag = 3, Backpack = 4;

    /// <summary>The item number of the first booster in the panel. The others follow.</summary>
    const int FirstItem = 3000;

    readonly Lobby_Survivor_Booster panel;

    public BoosterTests()
    {
        CSVManager.instance.ReadAllCsv();
        panel = Show<Lobby_MainUI>()._Lobby_Survivor_Booster!;
        // A booster that lasts for a week or less is offered again.
        User.GrantWebItem(FirstItem + Haste, 3);
        // These two lie on both sides of the limit: with 8 days left, the bag isn't offered, and
        // with 7, the backpack is.
        User.GrantWebItem(FirstItem + Bag, 8);
        User.GrantWebItem(FirstItem + Backpack, 7);
    }

    /// <summary>
    /// Looked up again at each use, so it is null whenever no offer is open.
    /// </summary>
    static Popup_Info? Offer => UIManager.instance.GetOpen<Popup_Info>();

    [Fact]
    public void Expiring_boosters_are_offered_one_after_the_other_once_a_day()
    {
        panel.Init();
        const string notOwned = "text1", expires = "red", owned = "top";
        // By place: 0 and 2 aren't owned, 1 and 4 have 3 and 7 days left, and 3 has 8.
        Assert.Equal(new[] { notOwned, expires, notOwned, owned, expires }.Select(Theme.Color),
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

        // The last offers were on another day.
        Preferences.Set(Lobby_Survivor_Booster.DateCheckKey, "20240131");
        panel.Init();
        Host.Run(1.1);
        Assert.NotNull(Offer);
    }

    [Fact]
    public void A_booster_that_the_player_receives_as_a_gift_colours_its_icon()
    {
        const int notOwned = 0;
        var main = Lobby_MainUI.Instance!;
        panel.Init();
        // The gift arrives while the page is hidden. Showing the page has to refresh the icon
        // without another Init, and three days left count as expiring.
        main.ShowPage(false);
        Host.Run(0.3);
        User.GrantWebItem(FirstItem + notOwned, 3);
        main.ShowPage(true);
        Assert.Equal(Theme.Color("red"), panel.Survivor_Buffs[notOwned].Color);
    }

    /// <summary>"left" is an earlier day. "non" is no reminder yet, or a clock that was set back.</summary>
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
        const int notOwned = 0;
        panel.TouchBoosterIcon(Bag);
        Assert.Null(Offer);
        Assert.Contains("8 Days", UIManager.instance.GetUI<LobbyTopUI>(false)!.Survivor_Buff_Text.Value);

        panel.TouchBoosterIcon(notOwned);
        Assert.NotNull(Offer);
        const int notEnoughSpResult = -2, notEnoughSpText = 1170;
        // Passes the server's answer in directly. This result closes the offer and opens a message
        // with the reason.
        panel.result_buy_survivorboost(notEnoughSpResult);
        Assert.Null(Offer);
        Assert.EndsWith(TLanguageManager.GetText(notEnoughSpText), UIManager.instance.GetOpen<TextUI>()!.text.Value);
    }

    [Fact]
    public void A_reminder_does_not_cover_a_message_another_popup_or_the_chat()
    {
        var chat = UIManager.instance.Open<LobbyTopUI>()!.chattingObj;
        // The obstacles follow each other without a gap: the message until second 10, the popup
        // from 9.9 to 10.9, and the chat until 11.9. The reminder's own delay is long over by
        // then, so it appears within a tenth of a second.
        UIManager.instance.Open<Popup_NoticeText>()!.Init("Expired: HERON 50", 10);
        panel.Init();
        Host.Run(9.9);
        Assert.Null(Offer);
        UIManager.instance.Open<Popup_CreateRoomUI>();
        Host.Run(1);
        Assert.Null(Offer);
        UIManager.instance.CloseUI(eUItype.Popup_CreateRoomUI);
        chat.OnClick_ChattingWindow(true);
        Host.Run(1);
        Assert.Null(Offer);
        chat.OnClick_ChattingWindow(false);
        Host.Run(0.1);
        Assert.Equal(Haste, Offer?.booster_num);
    }

    [Fact]
    public void A_click_at_the_moment_when_a_reminder_appears_buys_nothing()
    {
        // Enough of both currencies, so that a lack of money can't be the reason why no request is
        // sent.
        User.cash = User.salary = 100000;
        panel.Init();
        Host.Run(1.1);
        // Discards the earlier requests, so that the next call returns those of the click.
        Requests();
        // The offer has just appeared and ignores the click. Half a second later, the same click
        // sends one request.
        Offer!.OnClick_Buy();
        Assert.Empty(Requests());
        Host.Run(0.5);
        Offer.OnClick_Buy();
        Assert.Single(Requests());
    }

    [Fact]
    public void An_open_reminder_is_not_replaced_when_the_main_page_is_shown_again()
    {
        var page = UIManager.instance.GetUI<Lobby_MainUI>(false)!.page;
        panel.Init();
        Host.Run(1.1);
        // Showing the page again may start the reminders again, but the backpack must not take the
        // place of the open offer for Haste.
        page.SetActive(false);
        page.SetActive(true);
        Host.Run(2);
        Assert.Equal(Haste, Offer?.booster_num);
        Offer!.OnClose();
        Host.Run(0.2);
        Assert.Equal(Backpack, Offer?.booster_num);
    }

    [Fact]
    public void A_reminder_waits_until_the_player_returns_to_the_main_page()
    {
        var main = UIManager.instance.GetUI<Lobby_MainUI>(false)!;
        panel.Init();
        // The player leaves shortly before the reminder is due. It doesn't appear on the other
        // page, and isn't lost either.
        Host.Run(0.9);
        main.ShowPage(false);
        Host.Run(2);
        Assert.Null(Offer);
        main.ShowPage(true);
        Host.Run(1.1);
        Assert.Equal(Haste, Offer?.booster_num);
    }
}
