/*
 * Plays the game's reward features through the client's screens and compares what they display
 * with what the server's account holds. The tests click through small helpers, and a claim is
 * checked by Gains, which takes Holdings on the server before and after an action and lists the
 * increases. AssertShown then demands a single increase whose name is part of the text on the
 * screen. Answers arrive later than clicks, so ReceiveAnswers has to run before a result is
 * checked. Rewards sent by mail are collected at once, because TakeMail expects exactly one mail
 * in the box.
 */
using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>The real client collects every reward of the local server, day after day.</summary>
public class FortyDaysTests : SignedInFixture
{
    /// <summary>
    /// The screens are looked up on each use and not kept in fields, so no reference to one is held
    /// across Restart.
    /// </summary>
    static LobbyTopUI Bar => Screens.GetUI<LobbyTopUI>(false)!;

    static Lobby_EventPageUI Page => Screens.GetUI<Lobby_EventPageUI>(false)!;

    static LobbyMailUI Mailbox => Screens.GetUI<LobbyMailUI>(false)!;

    [Fact]
    public void Each_displayed_reward_is_received_exactly_once()
    {
        // Dates gets the same clock object as the server, so the two cannot disagree about which
        // day it is.
        Dates.Source = Server.Options.Clock;
        // SkipTime takes a duration, so the start date is turned into its distance from the
        // server's present time.
        SkipTime(new DateTimeOffset(2099, 1, 10, 6, 0, 0, TimeSpan.Zero) - Server.Loop.Now);
        // The test starts on 10 January, so the calendar begins again after 22 days.
        const int daysInJanuary = 22;
        for (var day = 0; day < 40; day++)
        {
            // Day 0 is 10 January with gift 1, and day 21 is 31 January with gift 22. Day 22 is 1
            // February and gives 22 - 22 + 1 = 1. The last day, 39, gives 18.
            var dayInCalendar = day < daysInJanuary ? day + 1 : day - daysInJanuary + 1;
            var isActiveDay = IsActiveDay(day);
            // This comes before Enter, so that a completed mission is already waiting when the
            // alarms are checked.
            OnServer(() => AddMatches(day));
            Enter();
            ReceiveAnswers();
            Assert.Equal((true, true), (Bar.attendanceNoticeObj!.Active, Bar.missionAlarm.Active));
            Bar.OnClick_Event(false);
            ReceiveAnswers();
            Attend(dayInCalendar);
            ClaimMissions(isActiveDay ? 8 : 1);
            Assert.Equal((false, false), (Bar.attendanceNoticeObj.Active, Bar.missionAlarm.Active));
            // True on days 9, 19, 29 and 39. Ten days bring 30 keys from AddMatches, enough for
            // the 22 that eleven boxes cost.
            if (day % 10 == 9)
                OpenBoxes();

            Page.OnClose();
            // True on days 0, 13, 26 and 39. The last is also the final day of the loop, when the
            // rank is highest, so the total checked after the loop includes what was unlocked by
            // then.
            if (day % 13 == 0)
                ClaimPassRewards();

            // The event has 7 gifts a month, and the player takes one each day until none is left.
            Exchange(hasGift: dayInCalendar <= 7);
            AssertAgreed();
            // The calculation of dayInCalendar relies on each pass moving the date by exactly one
            // day.
            Restart(days: 1);
        }

        // A pass reward that was skipped on all four visits would leave the number of claims below
        // the total of the table.
        Assert.Equal(Table.Read("BattlePassReward").Sum(row => row.Int("ITEM_AMOUNT")),
            FromServer(() => Account.Events.PassRewards.Values.Sum(taken => taken.Count)));
        var offersInExchange = Table.Read("Server/Exchange").Count;
        Assert.Equal(offersInExchange, FromServer(() => Account.Events.Month.Exchanged.Count));
    }

    /// <summary>In New York, the date in UTC changes at 19:00, between the two visits of each evening.</summary>
    [Fact]
    public void In_every_time_zone_an_evening_has_one_gift()
    {
        var clock = (ManualClock)Server.Options.Clock;
        var newYork = TimeSpan.FromHours(-5);
        // A fixed offset without daylight saving rules keeps the local hour at which the UTC date
        // changes the same on all evenings.
        clock.Zone = TimeZoneInfo.CreateCustomTimeZone("New York", newYork, null, null);
        Dates.Source = clock;
        // This is 23:00 UTC. The three evenings are 30 December, 31 December and 1 January, which
        // is why the gifts are 1, 2 and 1.
        SkipTime(new DateTimeOffset(2098, 12, 30, 18, 0, 0, newYork) - Server.Loop.Now);
        Enter();
        // The calendar begins again with the new year.
        foreach (var gift in (int[])[1, 2, 1])
        {
            Bar.OnClick_Event(false);
            ReceiveAnswers();
            Attend(gift);
            Page.OnClose();
            Exchange(hasGift: true);

            // It is now 20:00, or 01:00 UTC on the next date. If days were counted in UTC, a
            // second gift would be on offer here.
            SkipTime(TimeSpan.FromHours(2));
            Bar.OnClick_Event(false);
            ReceiveAnswers();
            Assert.DoesNotContain(Page.attendanceObjList, cell => cell.todayItem.Active);
            Page.OnClose();
            Exchange(hasGift: false);
            // 2 + 22 hours make a full day, so the next pass starts at 18:00 again.
            SkipTime(TimeSpan.FromHours(22));
        }
    }

    /// <summary>
    /// The package is the cheapest offer of the exchange, which can be bought once a month. It arrives by mail, which
    /// is kept for 31 days.
    /// </summary>
    [Fact]
    public void A_player_online_for_a_month_gets_the_last_mail_and_can_renew_the_package()
    {
        Dates.Source = Server.Options.Clock;
        // The two visits fall on 15 January and, 30 days later, on 14 February, so the second one
        // is in a new month.
        SkipTime(new DateTimeOffset(2099, 1, 15, 6, 0, 0, TimeSpan.Zero) - Server.Loop.Now);
        Enter();
        ReceiveAnswers();
        for (var visit = 0; visit < 2; visit++)
        {
            Give(new Goods(GoodsKind.EventCoins, 15));
            Bar.OnClick_ExchangeEvent();
            ReceiveAnswers();
            var popup = Screens.GetOpen<Popup_ExchangeEvent>()!;
            // On the second visit this shows that the mark of last month's purchase is gone.
            Assert.All(popup.socksItem_Info, item => Assert.False(item.itemBuyComplete.Active));
            popup.OnClick_BuySocksItem(Array.FindIndex(popup.socksItem_Info, item => item.socksBtns.Interactable));
            ReceiveAnswers();
            Assert.Single(popup.socksItem_Info, item => item.itemBuyComplete.Active);
            popup.OnClick_Close();

            // A mail kept for 31 days has 31 - 30 = 1 day left, the number expected in the text
            // below. The client stays online, so the list is reloaded by hand.
            SkipTime(TimeSpan.FromDays(30));
            LobbyMailUI.Reload();
            ReceiveAnswers();
            const int daysLeft = 1425;
            Assert.Equal(string.Format(TLanguageManager.GetText(daysLeft), 1),
                Assert.Single(Mailbox.itemObjArr).uiExpire.Value);
            // Emptying the mailbox lets the second visit count its own mail alone.
            TakeMail();
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Supply_coins_can_be_spent_at_once_and_shuffle_the_supply_box(bool isAtBox)
    {
        // The capsule coins are there for the comparison with User.sp_coin below, which would fail
        // if the purchase set the client's number to 0.
        Give(Goods.Sp(5000), new Goods(GoodsKind.SpCapsuleCoins, 7));
        Enter();
        EnterBox();
        if (isAtBox)
        {
            Page.OnClick_CoinPacks();
            Screens.GetOpen<Popup_BuyCoin>()!.OnClick_BuyCoin();
        }
        else
        {
            Page.OnClick_Buy_SupplyBox_Coin();
            PlayUntil(() => Screens.IsOpen<LobbyShopUI>() && !Screens.IsWaiting);
            Screens.GetOpen<LobbyShopUI>()!.CashShop.itemObjArr.Find(row =>
                row.item.itemType == eCashItemType.SupplyCoin)!.Onclick_Buy();
            Screens.GetOpen<Popup_Info>()!.OnClick_Buy();
        }

        const int coinsAdded = 1181;
        // CloseMessage waits for the answer first, so the balances compared next already include
        // the purchase.
        Assert.Equal(TLanguageManager.GetText(coinsAdded), CloseMessage());
        AssertAgreed();
        if (!isAtBox)
        {
            // The answer to a purchase of coins also has the number of capsule coins.
            Assert.Equal(FromServer(() => Account[GoodsKind.SpCapsuleCoins]), (int)User.sp_coin);
            Screens.GetOpen<LobbyShopUI>()!.OnClose();
            EnterBox();
        }

        Assert.Equal("1", Page.goodsText[0].Value);
        Page.OnClick_SupplyBox_Refresh();
        ReceiveAnswers();
        Assert.Equal(("0", 0), (Page.goodsText[0].Value, FromServer(() => Account[GoodsKind.SupplyCoins])));
    }

    /// <summary>Opens the event page and its tab with the supply box.</summary>
    void EnterBox()
    {
        // The page may still be open from an earlier step, and then only the tab has to be chosen.
        if (!Screens.IsOpen<Lobby_EventPageUI>())
            Bar.OnClick_Event(false);

        ReceiveAnswers();
        Page.OnClick_PageSelect(Lobby_EventPageUI.SupplyBoxTab);
        ReceiveAnswers();
    }

    [Fact]
    public void Coupons_send_mail_and_discounts_cost_the_displayed_price()
    {
        Enter();
        ReceiveAnswers();
        Bar.OnClick_Event(false);
        ReceiveAnswers();
        const int giftInMail = 3020, unknown = 3021, alreadyUsed = 3022, expired = 3023, otherOfSameType = 3024;
        const int checkCode = 1773;
        (string Code, int Answer)[] coupons =
        [
            (" welcome", giftInMail),
            ("WELCOME", alreadyUsed),
            ("KEYRING", giftInMail),
            ("TEAMRED", giftInMail),
            ("TEAMBLUE", otherOfSameType),
            ("FIRSTLIGHT", expired),
            ("x", unknown),
            (" ", checkCode),
        ];
        // The order matters. " welcome" is accepted despite its space and lower case, and so uses
        // up "WELCOME". "TEAMRED" has to come before "TEAMBLUE" for the second to be refused as
        // the same type. A blank code gets another answer than an unknown one.
        foreach (var (code, answer) in coupons)
        {
            Page.couponInputField[1].Text = code;
            Page.OnClick_UseCoupon(false);
            Assert.Equal(TLanguageManager.GetText(answer), CloseMessage());
        }

        // One mail for each accepted coupon: WELCOME, KEYRING and TEAMRED.
        Assert.Equal("3", Bar.remainMailText.Value);
        var gains = Gains(() =>
        {
            Bar.OnClick_MailBox();
            ReceiveAnswers();
            Mailbox.OnClick_ReceiveAll();
            PlayUntil(() => Mailbox.uiNoMail.IsShown);
        });
        Assert.Equal(["200 CASH", "SUPPLY BOX KEY X20", "WEAPON UPGRADE KIT"], gains.Order());
        Mailbox.OnClose();

        Give(Goods.Sp(50000), Goods.Cash(50000));
        Bar.OnClick_Discount();
        ReceiveAnswers();
        var offers = Screens.GetOpen<Popup_Event>()!;
        for (var i = 0; i < 3; i++)
        {
            // Both balances are added up, so the price can be measured whichever of them an offer
            // is paid from.
            var before = User.cash + User.salary;
            offers.OnClick_Buy(i);
            Screens.GetOpen<Popup_Info>()!.OnClick_Buy();
            Assert.Equal(TLanguageManager.GetText(Texts.ThanksForBuying), CloseMessage());
            // The month package pays 60 cash on its first day.
            var firstDay = offers.itemIdList[i].cid == Lobby_MainUI.MonthPackage1ID ? 60 : 0;
            // Cash paid back at once would hide part of the price. If 1000 becomes 760 after
            // buying the month package, the price is 1000 + 60 - 760 = 300.
            var paid = before + firstDay - User.cash - User.salary;
            Assert.Equal(offers.itemDPrice[i].Value, Numbers.Grouped(paid));
        }

        Assert.True(offers.itemPossesion[0].IsShown);
        AssertAgreed();
    }

    /// <summary>Whether the player completes all daily missions, and not only the one to play for 10 minutes.</summary>
    static bool IsActiveDay(int day) => day % 8 == 0;

    /// <summary>Adds what playing matches would have earned. The player's rank rises every day.</summary>
    void AddMatches(int day)
    {
        // The values are assigned to today's record, not added to it. On a quiet day, 600 seconds
        // complete the mission for playing time, while 19 kills and 3 headshots leave the others
        // open, so ClaimMissions expects 1.
        var record = Account.Events.DayOf(Server.Loop.Today);
        record.Seconds = IsActiveDay(day) ? 1200 : 600;
        record.Kills = IsActiveDay(day) ? 100 : 19;
        record.Headshots = IsActiveDay(day) ? 6 : 3;
        Account.Rank = day;
        Server.Transactions.Give(Account, new Goods(GoodsKind.SupplyKeys, 3), new Goods(GoodsKind.EventCoins, 15));
    }

    /// <summary>Claims the gift of the day in the calendar.</summary>
    void Attend(int day)
    {
        var today = Assert.Single(Page.attendanceObjList, cell => cell.todayItem.Active);
        Assert.Equal(day, today.info.reward_day);
        AssertGiven(today.OnClick_Receive);
        Assert.True(Page.pages[Lobby_EventPageUI.AttendanceTab].IsShown && today.receiveOK.IsShown);
    }

    void ClaimMissions(int completed)
    {
        Page.OnClick_PageSelect(Lobby_EventPageUI.MissionTab);
        ReceiveAnswers();
        // FindAll copies the rows into a new array, so claims that hide a button do not disturb
        // the loop.
        var ready = Array.FindAll(Page.DailtMission_Items, row => row.clearButton.IsShown);
        Assert.Equal(completed, ready.Length);
        foreach (var row in ready)
            AssertGiven(row.TouchButton);

        Assert.True(Page.pages[Lobby_EventPageUI.MissionTab].IsShown);
    }

    /// <summary>Opens one box and then a series of ten, for two keys each.</summary>
    void OpenBoxes()
    {
        const int boxes = 11;
        Page.OnClick_PageSelect(Lobby_EventPageUI.SupplyBoxTab);
        ReceiveAnswers();
        var keys = User.supplybox_key;
        // The numbers are read from the displayed texts, so the final comparison also covers what
        // the player sees.
        var left = Page.sItemList.Sum(cell => int.Parse(cell.quantityLeftText.Value));
        AssertGiven(Page.OnClick_OpenSupplyBox);
        var popup = Screens.GetUI<Popup_RewardResultMessageUI>(false)!;
        // The first click shows the first reward of the series, and nine clicks on OK show the
        // others. Each step must add exactly one thing to the account. Gains is evaluated before
        // itemText, so the text belongs to the same step.
        for (var i = 0; i < 10; i++)
            AssertShown(Gains(i == 0 ? Page.OnClick_OpenSupplyBox10Times : popup.OnClick_OK), popup.itemText.Value);

        // The tenth OK ends the series and must not give anything more.
        Assert.Empty(Gains(popup.OnClick_OK));
        Assert.Equal((keys - boxes * ItemRules.KeysForBox, left - boxes),
            (User.supplybox_key, Page.sItemList.Sum(cell => int.Parse(cell.quantityLeftText.Value))));
    }

    /// <summary>Buys the battle pass if the player doesn't have it yet, and claims all unlocked rewards.</summary>
    void ClaimPassRewards()
    {
        Bar.OnClick_BattlePass();
        PlayUntil(() => Screens.IsOpen<Lobby_BattlePass>() && !Screens.IsWaiting);
        var pass = Screens.GetOpen<Lobby_BattlePass>()!;
        if (pass.select_Buttons[0].purchaseButton[0].IsShown)
        {
            pass.OnClick_BuyBattlePass(1);
            // The text is not needed, but the call waits for the purchase, which must be complete
            // before the claimable slots are listed.
            CloseMessage();
        }

        foreach (var slot in pass.battlePassItemList.FindAll(slot => slot.buttonObjs[BattlePassItem.Claimable].Active))
            AssertGiven(slot.OnClick_ReceiveButton, isMailed: true);

        pass.OnClose();
    }

    /// <summary>Takes the gift of the day, if there is one, and buys everything that the event coins can pay.</summary>
    void Exchange(bool hasGift)
    {
        Bar.OnClick_ExchangeEvent();
        ReceiveAnswers();
        var popup = Screens.GetOpen<Popup_ExchangeEvent>()!;
        // SingleOrDefault gives null when no gift is left and throws if two cells are marked as
        // today's.
        var today = popup.attendanceObjList.SingleOrDefault(cell => cell.todayItem.Active);
        Assert.Equal(hasGift, today is not null);
        if (today is not null)
        {
            today.OnClick_ReceiveXMas();
            CloseMessage();
            AssertShown(Gains(TakeMail), today.nameText.Value);
        }

        // Where is evaluated lazily, so each button is tested after the purchases before it. With
        // 15 coins and a first price of 10, an offer for 8 is skipped, as 5 coins are left. A list
        // made in advance would still contain it.
        foreach (var (i, item) in popup.socksItem_Info.Index().Where(entry => entry.Item.socksBtns.Interactable))
        {
            var coins = popup.mySocksAmount;
            popup.OnClick_BuySocksItem(i);
            // The purchase arrives by mail, so the gain is measured while the mail is taken and
            // not at the click.
            AssertShown(Gains(TakeMail), item.itemName);
            Assert.Equal((coins - item.socksBuyAmount, true), (popup.mySocksAmount, item.itemBuyComplete.Active));
        }

        popup.OnClick_Close();
    }

    /// <summary>Checks that a reward is shown to the player and that exactly this reward was received.</summary>
    void AssertGiven(Action claim, bool isMailed = false)
    {
        var gains = Gains(claim);
        var popup = Screens.GetOpen<Popup_RewardResultMessageUI>()!;
        Assert.NotNull(popup.itemImage.picture.Sprite);
        popup.OnClick_OK();
        // A mailed reward reaches the account when the mail is taken. Both lists are joined, so a
        // reward given directly and again by mail would count as two and fail.
        AssertShown(isMailed ? [.. gains, .. Gains(TakeMail)] : gains, popup.itemText.Value);
    }

    /// <summary>
    /// The gain must be part of the shown text, not the reverse. A reward of 200 cash received
    /// twice gives "400 CASH", which a text with "200 CASH" does not contain.
    /// </summary>
    static void AssertShown(List<string> gains, string shown) => Assert.Contains(Assert.Single(gains), shown);

    /// <summary>Takes the only mail in the mailbox.</summary>
    void TakeMail()
    {
        LobbyMailUI.Reload();
        ReceiveAnswers();
        // Fails on an empty mailbox as well as on a second mail, so earlier mail must have been
        // taken before.
        var row = Assert.Single(Mailbox.itemObjArr);
        Assert.NotEqual("", row.uiMail.Value);
        row.OnClick_Receive();
        ReceiveAnswers();
        Assert.Empty(Mailbox.itemObjArr);
        Mailbox.OnClose();
    }

    /// <summary>Closes the message box and returns its text.</summary>
    string CloseMessage()
    {
        ReceiveAnswers();
        var message = Screens.GetOpen<TextUI>()!;
        message.OnClose();
        return message.text.Value;
    }

    /// <summary>
    /// Lets client and server finish their exchange, and fails if the client is still waiting
    /// afterwards.
    /// </summary>
    void ReceiveAnswers()
    {
        Settle();
        Assert.False(Screens.IsWaiting);
    }

    /// <summary>
    /// The things that an action adds to the account, by their names in the game. Each item of a stack is listed.
    /// </summary>
    List<string> Gains(Action action)
    {
        var before = FromServer(Holdings);
        action();
        ReceiveAnswers();
        var gains = new List<string>();
        foreach (var (thing, amount) in FromServer(Holdings))
        {
            var gained = amount - before.GetValueOrDefault(thing);
            // Prices paid and unchanged amounts are left out, so a purchase lists what was bought
            // and not what it cost.
            if (gained <= 0)
                continue;

            // Three supply coins become three entries, but 200 cash or 7 rented days become one,
            // with the amount put in place of {0} if the name has it.
            var entries = thing.IsStack ? gained : 1;
            gains.AddRange(Enumerable.Repeat(string.Format(thing.Name, gained), entries));
        }

        return gains;
    }

    /// <summary>The amounts of everything in the account. For rented things it is the number of days.</summary>
    Dictionary<(string Name, bool IsStack), int> Holdings()
    {
        // One moment is used for the whole list, so the remaining days of rented things are
        // counted from the same time.
        var now = Server.Loop.Now;
        var all = new Dictionary<(string, bool), int>();
        // Amounts under the same key are summed, so two permanent copies of an item count as 2.
        // Rented and permanent copies have different keys and stay apart.
        void Add(string name, bool isStack, int amount) =>
            all[(name, isStack)] = all.GetValueOrDefault((name, isStack)) + amount;

        Add("{0} CASH", isStack: false, Account.Cash);
        Add("{0} SP", isStack: false, Account.Sp);
        Add("SUPPLY BOX KEY X{0}", isStack: false, Account[GoodsKind.SupplyKeys]);
        Add("SUPPLY COIN", isStack: true, Account[GoodsKind.SupplyCoins]);
        foreach (var consumable in Account.Consumables)
        {
            var name = ItemLook.ConsumableCell(consumable.Code, "NAME")!;
            var amount = consumable.IsPermanent ? consumable.Count : consumable.DaysLeft(now);
            Add(name, consumable.IsPermanent, amount);
        }

        foreach (var item in Account.Items)
            Add(NameOf(item.Code), item.IsPermanent, item.IsPermanent ? 1 : item.DaysLeft(now));

        return all;
    }

    /// <summary>
    /// Weapons and other equipment have their names in different tables, so the code decides which
    /// one is read. Underscores become spaces to match the names on the screens.
    /// </summary>
    static string NameOf(string code) =>
        ItemLook.Cell(ItemRules.IsWeapon(code) ? CSVManager.CSVList.Weapon : CSVManager.CSVList.Equipitems, code,
            "NAME")!.Replace('_', ' ');
}
