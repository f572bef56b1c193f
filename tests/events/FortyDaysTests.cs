using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>The real client collects every reward of the local server, day after day.</summary>
public class FortyDaysTests : SignedInFixture
{
    static LobbyTopUI Bar => Screens.GetUI<LobbyTopUI>(false)!;

    static Lobby_EventPageUI Page => Screens.GetUI<Lobby_EventPageUI>(false)!;

    static LobbyMailUI Mailbox => Screens.GetUI<LobbyMailUI>(false)!;

    [Fact]
    public void Each_displayed_reward_is_received_exactly_once()
    {
        Dates.Source = Server.Options.Clock;
        SkipTime(new DateTimeOffset(2099, 1, 10, 6, 0, 0, TimeSpan.Zero) - Server.Loop.Now);
        for (var day = 0; day < 40; day++)
        {
            OnServer(() => PlayMatches(day));
            Enter();
            ReceiveAnswers();
            Assert.Equal((true, true), (Bar.attendanceNoticeObj!.Active, Bar.missionAlarm.Active));
            Bar.OnClick_Event(false);
            ReceiveAnswers();
            Attend(day < 22 ? day + 1 : day - 21);
            ClaimMissions(day % 8 == 0 ? 8 : 1);
            Assert.Equal((false, false), (Bar.attendanceNoticeObj.Active, Bar.missionAlarm.Active));
            if (day % 10 == 9)
                OpenBoxes();

            Page.OnClose();
            if (day % 13 == 0)
                ClimbPass();

            Exchange(hasGift: day is < 7 or >= 22 and < 29);
            AssertAgreed();
            Restart(days: 1);
        }

        Assert.Equal(Table.Read("BattlePassReward").Sum(row => row.Int("ITEM_AMOUNT")),
            FromServer(() => Account.Events.PassRewards.Values.Sum(taken => taken.Count)));
        Assert.Equal(4, FromServer(() => Account.Events.Month.Exchanged.Count));
    }

    [Fact]
    public void A_player_online_for_a_month_gets_the_last_mail_and_can_renew_the_package()
    {
        Dates.Source = Server.Options.Clock;
        SkipTime(new DateTimeOffset(2099, 1, 15, 6, 0, 0, TimeSpan.Zero) - Server.Loop.Now);
        Enter();
        ReceiveAnswers();
        for (var visit = 0; visit < 2; visit++)
        {
            Give(new Goods(GoodsKind.EventCoins, 15));
            Bar.OnClick_ExchangeEvent();
            ReceiveAnswers();
            var popup = Screens.GetOpen<Popup_ExchangeEvent>()!;
            Assert.All(popup.socksItem_Info, item => Assert.False(item.itemBuyComplete.Active));
            popup.OnClick_BuySocksItem(Array.FindIndex(popup.socksItem_Info, item => item.socksBtns.Interactable));
            ReceiveAnswers();
            Assert.Single(popup.socksItem_Info, item => item.itemBuyComplete.Active);
            popup.OnClick_Close();

            SkipTime(TimeSpan.FromDays(30));
            LobbyMailUI.Reload();
            ReceiveAnswers();
            Assert.Equal(string.Format(TLanguageManager.GetText(1425), 1),
                Assert.Single(Mailbox.itemObjArr).uiExpire.Value);
            TakeMail();
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Supply_coins_can_be_spent_at_once_and_shuffle_the_supply_box(bool isAtBox)
    {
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

        Assert.Equal(TLanguageManager.GetText(1181), TakeMessage());
        AssertAgreed();
        if (!isAtBox)
        {
            Assert.Equal(FromServer(() => Account[GoodsKind.SpCapsuleCoins]), (int)User.sp_coin);
            Screens.GetOpen<LobbyShopUI>()!.OnClose();
            EnterBox();
        }

        Assert.Equal("1", Page.goodsText[0].Value);
        Page.OnClick_SupplyBox_Refresh();
        ReceiveAnswers();
        Assert.Equal(("0", 0), (Page.goodsText[0].Value, FromServer(() => Account[GoodsKind.SupplyCoins])));
    }

    void EnterBox()
    {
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
        foreach (var (code, answer) in new[] { (" welcome", 3020), ("WELCOME", 3022), ("KEYRING", 3020),
            ("TEAMRED", 3020), ("TEAMBLUE", 3024), ("FIRSTLIGHT", 3023), ("x", 3021), (" ", 1773) })
        {
            Page.couponInputField[1].Text = code;
            Page.OnClick_UseCoupon(false);
            Assert.Equal(TLanguageManager.GetText(answer), TakeMessage());
        }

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
            var before = User.cash + User.salary;
            offers.OnClick_Buy(i);
            Screens.GetOpen<Popup_Info>()!.OnClick_Buy();
            Assert.Equal(TLanguageManager.GetText(1166), TakeMessage());
            var firstDay = offers.itemIdList[i].cid == Lobby_MainUI.MonthPackage1ID ? 60 : 0;
            Assert.Equal(offers.itemDPrice[i].Value, Numbers.Grouped(before + firstDay - User.cash - User.salary));
        }

        Assert.True(offers.itemPossesion[0].IsShown);
        AssertAgreed();
    }

    /// <summary>Adds what playing matches would have earned.</summary>
    void PlayMatches(int day)
    {
        var record = Account.Events.DayOf(Server.Loop.Today);
        (record.Seconds, record.Kills, record.Headshots) = day % 8 == 0 ? (1200, 100, 6) : (600, 19, 3);
        Account.Rank = day;
        Server.Transactions.Give(Account, new Goods(GoodsKind.SupplyKeys, 3), new Goods(GoodsKind.EventCoins, 15));
    }

    void Attend(int day)
    {
        var today = Assert.Single(Page.attendanceObjList, cell => cell.todayItem.Active);
        Assert.Equal(day, today.info.reward_day);
        AssertGiven(today.OnClick_Receive);
        Assert.True(Page.pages[0].IsShown && today.receiveOK.IsShown);
    }

    void ClaimMissions(int done)
    {
        Page.OnClick_PageSelect(2);
        ReceiveAnswers();
        var ready = Array.FindAll(Page.DailtMission_Items, row => row.clearButton.IsShown);
        Assert.Equal(done, ready.Length);
        foreach (var row in ready)
            AssertGiven(row.TouchButton);

        Assert.True(Page.pages[2].IsShown);
    }

    void OpenBoxes()
    {
        Page.OnClick_PageSelect(1);
        ReceiveAnswers();
        var keys = User.supplybox_key;
        var left = Page.sItemList.Sum(cell => int.Parse(cell.quantityLeftText.Value));
        AssertGiven(Page.OnClick_OpenSupplyBox);
        var popup = Screens.GetUI<Popup_RewardResultMessageUI>(false)!;
        for (var i = 0; i < 10; i++)
            AssertShown(Gains(i == 0 ? Page.OnClick_OpenSupplyBox10Times : popup.OnClick_OK), popup.itemText.Value);

        Assert.Empty(Gains(popup.OnClick_OK));
        Assert.Equal((keys - 22, left - 11),
            (User.supplybox_key, Page.sItemList.Sum(cell => int.Parse(cell.quantityLeftText.Value))));
    }

    void ClimbPass()
    {
        Bar.OnClick_BattlePass();
        PlayUntil(() => Screens.IsOpen<Lobby_BattlePass>() && !Screens.IsWaiting);
        var pass = Screens.GetOpen<Lobby_BattlePass>()!;
        if (pass.select_Buttons[0].purchaseButton[0].IsShown)
        {
            pass.OnClick_BuyBattlePass(1);
            TakeMessage();
        }

        foreach (var slot in pass.battlePassItemList.FindAll(slot => slot.buttonObjs[BattlePassItem.Claimable].Active))
            AssertGiven(slot.OnClick_ReceiveButton, isMailed: true);

        pass.OnClose();
    }

    void Exchange(bool hasGift)
    {
        Bar.OnClick_ExchangeEvent();
        ReceiveAnswers();
        var popup = Screens.GetOpen<Popup_ExchangeEvent>()!;
        var today = popup.attendanceObjList.SingleOrDefault(cell => cell.todayItem.Active);
        Assert.Equal(hasGift, today is not null);
        if (today is not null)
        {
            today.OnClick_ReceiveXMas();
            TakeMessage();
            AssertShown(Gains(TakeMail), today.nameText.Value);
        }

        foreach (var (i, item) in popup.socksItem_Info.Index().Where(entry => entry.Item.socksBtns.Interactable))
        {
            var coins = popup.mySocksAmount;
            popup.OnClick_BuySocksItem(i);
            AssertShown(Gains(TakeMail), item.itemName);
            Assert.Equal((coins - item.socksBuyAmount, true), (popup.mySocksAmount, item.itemBuyComplete.Active));
        }

        popup.OnClick_Close();
    }

    void AssertGiven(Action claim, bool isMailed = false)
    {
        var gains = Gains(claim);
        var popup = Screens.GetOpen<Popup_RewardResultMessageUI>()!;
        Assert.NotNull(popup.itemImage.picture.Sprite);
        popup.OnClick_OK();
        AssertShown(isMailed ? [.. gains, .. Gains(TakeMail)] : gains, popup.itemText.Value);
    }

    static void AssertShown(List<string> gains, string shown) => Assert.Contains(Assert.Single(gains), shown);

    void TakeMail()
    {
        LobbyMailUI.Reload();
        ReceiveAnswers();
        var row = Assert.Single(Mailbox.itemObjArr);
        Assert.NotEqual("", row.uiMail.Value);
        row.OnClick_Receive();
        ReceiveAnswers();
        Assert.Empty(Mailbox.itemObjArr);
        Mailbox.OnClose();
    }

    string TakeMessage()
    {
        ReceiveAnswers();
        var message = Screens.GetOpen<TextUI>()!;
        message.OnClose();
        return message.text.Value;
    }

    /// <summary>Some answers lead to two more requests.</summary>
    void ReceiveAnswers()
    {
        for (var i = 0; i < 3; i++)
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
        return
        [
            .. FromServer(Holdings)
                .Select(held => (held.Key, More: held.Value - before.GetValueOrDefault(held.Key)))
                .Where(held => held.More > 0)
                .SelectMany(held =>
                    Enumerable.Repeat(string.Format(held.Key.Name, held.More), held.Key.IsCounted ? held.More : 1)),
        ];
    }

    Dictionary<(string Name, bool IsCounted), int> Holdings() => new[]
    {
        (("{0} CASH", false), Account.Cash),
        (("{0} SP", false), Account.Sp),
        (("SUPPLY BOX KEY X{0}", false), Account[GoodsKind.SupplyKeys]),
        (("SUPPLY COIN", true), Account[GoodsKind.SupplyCoins]),
    }
        .Concat(Account.Consumables.Select(c => ((ItemLook.ConsumableCell(c.Code, "NAME")!, c.IsPermanent),
            c.IsPermanent ? c.Count : c.DaysLeft(Server.Loop.Now))))
        .Concat(Account.Items.Select(i => ((NameOf(i.Code), i.IsPermanent),
            i.IsPermanent ? 1 : i.DaysLeft(Server.Loop.Now))))
        .GroupBy(held => held.Item1).ToDictionary(group => group.Key, group => group.Sum(held => held.Item2));

    static string NameOf(string code) =>
        ItemLook.Cell(ItemRules.IsWeapon(code) ? CSVManager.CSVList.Weapon : CSVManager.CSVList.Equipitems, code,
            "NAME")!.Replace('_', ' ');
}
