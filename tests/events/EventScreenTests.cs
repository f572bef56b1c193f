using System.Numerics;
using static Ironveil.Tests.Payload;

namespace Ironveil.Tests;

/// <summary>The event screens, including answers that the local server never gives.</summary>
public class EventScreenTests : LobbyFixture
{
    /// <summary>The number of the running event, which all requests about supply boxes contain.</summary>
    static readonly string EventNumber = Hex(1909);

    /// <summary>The numbers of texts.</summary>
    const int MissionTitle = 3050, AlreadyClaimed = 3052, NotComplete = 3053, ClaimFailed = 3054,
        DailyAlreadyClaimed = 1887, PassFailed = 2625, MailTitle = 1330, GiftFailed = 2046, TooManyKeys = 1460;

    /// <summary>The prizes in the supply box: 5 rifles and 80 repair coupons.</summary>
    const int RiflePrize = 253001, CouponPrize = 253008;

    const int RepairCoupon = 4136;

    /// <summary>The result of a request to which the server doesn't agree.</summary>
    const int BoxRefused = -9, MissionNotComplete = -4;

    public EventScreenTests()
    {
        CSVManager.instance.ReadAllCsv();
        TLanguageManager.ChangeLanguage(TLanguageManager.Language.English);
        User.supplybox_key = 20;
        User.supplybox_coin = 3;
    }

    static UIManager Screens => UIManager.instance;

    static Popup_RewardResultMessageUI Reward => Screens.GetOpen<Popup_RewardResultMessageUI>()!;

    static T Open<T>() where T : UIBase => Screens.Open<T>()!;

    /// <summary>The box is shown when the client has received both the order of its prizes and their numbers.</summary>
    Lobby_EventPageUI OpenBox()
    {
        var page = Open<Lobby_EventPageUI>();
        SendOrderOfPrizes();
        Assert.Empty(page.sItemList);
        const int prizeCount = 2;
        SendFromLobby(KX_SUPPLYBOX_FULLITEM_ACK, prizeCount, Rifles(5), Coupons(80));
        Requests();
        return page;
    }

    static object[] Rifles(int left)
    {
        const ushort topPrize = 1;
        return [topPrize, RiflePrize, left, "A020"];
    }

    static object[] Coupons(int left)
    {
        const ushort normalPrize = 3;
        return [normalPrize, CouponPrize, left, "W4136"];
    }

    void SendOrderOfPrizes()
    {
        const int done = 0, prizeCount = 2, left = 1;
        SendFromLobby(KX_SUPPLYBOX_ITEM_ACK, done, prizeCount, CouponPrize, left, RiflePrize, left);
    }

    /// <summary>Sends a repair coupon as the prize of an opened box.</summary>
    void SendPrize()
    {
        var unused = new byte[6];
        const byte consumable = 2, counted = 6;
        const int amount = 10;
        SendFromLobby(KX_SUUPLYBOX_REWARD_ITEM_NOTICE, unused, consumable, counted, RepairCoupon, amount);
    }

    [Fact]
    public void Closing_a_prize_with_the_back_key_ends_a_series_of_boxes()
    {
        var page = OpenBox();
        page.OnClick_OpenSupplyBox10Times();
        // Ignored, because the first box is still being opened.
        page.OnClick_OpenSupplyBox10Times();
        SendPrize();
        Reward.OnClick_OK();
        Assert.Equal(["KX_SUPPLYBOX_USE_REQ " + EventNumber, "KX_SUPPLYBOX_USE_REQ " + EventNumber], Requests());

        SendPrize();
        Screens.TopPopup()!.OnClose();
        // The button of the next reward must not open another box.
        Popup_RewardResultMessageUI.Open()!.Init_BattlePassReward("Cash", "50 CASH");
        Reward.OnClick_OK();
        Assert.Empty(Requests());
        // Each prize adds one coupon. The amount in the message is only displayed.
        Assert.Equal(2u, User.kx_webitem[RepairCoupon].item_count);
    }

    [Theory]
    [InlineData("completed")]
    [InlineData("page closed")]
    [InlineData("refused")]
    [InlineData("no answer")]
    public void A_refresh_works_again_however_the_last_one_ended(string end)
    {
        var page = OpenBox();
        page.OnClick_SupplyBox_Refresh();
        if (end == "refused")
        {
            SendFromLobby(KX_SUPPLYBOX_ITEM_ACK, BoxRefused);
            AssertMessage(Texts.Notice, Texts.TryAgain);
        }
        else if (end == "no answer")
        {
            // The busy popup waits for ten seconds. The refresh costs a coin, so it can't be repeated before its
            // answer.
            Host.Run(11);
            AssertMessage(Texts.Notice, Texts.NoAnswerYet);
            Requests();
            page.OnClick_SupplyBox_Refresh();
            AssertMessage(Texts.Notice, Texts.StillNoAnswer);
            Assert.Empty(Requests());
            SendFromLobby(KX_SUPPLYBOX_ITEM_ACK, BoxRefused);
            AssertMessage(Texts.Notice, Texts.TryAgain);
        }
        else
        {
            const int paidCoins = 1;
            SendFromLobby(KX_SUPPLYBOX_REFRESH_ACK, paidCoins);
            SendOrderOfPrizes();
            // A click during the animation, which lasts for less than a second, sends nothing.
            Host.Run(0.4);
            page.OnClick_SupplyBox_Refresh();
            Assert.Equal(["KX_SUPPLYBOX_REFRESH_REQ " + EventNumber], Requests());
            if (end == "page closed")
                page.OnClose();
            else
                Host.Run(0.6);
        }

        Requests();
        Assert.False(IsWaiting);
        page.OnClick_SupplyBox_Refresh();
        Assert.Equal(["KX_SUPPLYBOX_REFRESH_REQ " + EventNumber], Requests());
    }

    [Fact]
    public void The_supply_box_counts_down_and_accepts_a_list_of_another_length()
    {
        var page = OpenBox();
        SendFromLobby(KX_SUUPLYBOX_UPDATEITEMCOUNT_NOTICE, CouponPrize, 79);
        Assert.Equal(["79", "5"], page.sItemList.Select(cell => cell.quantityLeftText.Value));

        // The number of prizes is wrong: the message contains only one.
        SendFromLobby(KX_SUPPLYBOX_FULLITEM_ACK, int.MaxValue, Rifles(4));
        var listsOfPrizes = page.content[2..];
        var prize = Assert.Single(listsOfPrizes.SelectMany(Rows.Of<SupplyBoxItem>));
        Assert.Equal("4", prize.quantityLeftText.Value);

        // More coins than the player has.
        SendFromLobby(KX_SUPPLYBOX_REFRESH_ACK, 7);
        Assert.Equal(0u, User.supplybox_coin);
    }

    [Theory]
    [InlineData(KX_ATTENDANCE_CHECK_ACK, 1, Texts.Notice, Texts.TryAgain)]
    [InlineData(KX_SUPPLYBOX_USE_ACK, -9, Texts.Notice, Texts.PrizeRefused)]
    [InlineData(KX_SUPPLYBOX_USE_ACK, -8, Texts.Notice, Texts.Disconnected)]
    [InlineData(KX_SUPPLYBOX_FULLITEM_ACK, 0, Texts.Notice, Texts.TryAgain)]
    [InlineData(KX_PLATFORM_INGAMEMISSION_REWARD_ACK, -4, MissionTitle, NotComplete)]
    [InlineData(KX_PLATFORM_INGAMEMISSION_REWARD_ACK, -5, MissionTitle, AlreadyClaimed)]
    [InlineData(KX_PLATFORM_INGAMEMISSION_REWARD_ACK, -6, MissionTitle, ClaimFailed)]
    [InlineData(KX_DAILYMISSION_REWARD_ACK, -2, Texts.Notice, DailyAlreadyClaimed)]
    [InlineData(KX_PLATFORM_BATTLEPASS_REWARD_ACK, -5, Texts.Notice, PassFailed)]
    [InlineData(KX_PLATFORM_SP_BATTLEPASS_BUY_ACK, -2, Texts.Notice, PassFailed)]
    [InlineData(KX_PLATFORM_MAIL_RECIVE_ACK, 0, MailTitle, GiftFailed)]
    public void A_refusal_is_explained_and_closes_the_busy_popup(Enum message, int result, int title, int text)
    {
        var page = OpenBox();
        page.OnClick_OpenSupplyBox();
        SendFromLobby(message, result);
        AssertMessage(title, text);
        Assert.False(IsWaiting);
        var isAboutBox = message is KX_SUPPLYBOX_USE_ACK or KX_SUPPLYBOX_FULLITEM_ACK;
        var isStillOpeningBox = page.openSupplyBox;
        Assert.Equal(!isAboutBox, isStillOpeningBox);
    }

    void SendMissionRecord()
    {
        const int matches = 1, minutes = 10, kills = 7, headshots = 5;
        SendFromLobby(KX_PLATFORM_CHECK_INGAMEMISSION_RECORD_INFO_NOTICE, matches, minutes, kills, headshots);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Missions_close_only_their_own_busy_popup(bool isPageOpen)
    {
        // Another screen, which has opened the busy popup if the event page is closed.
        Open<ServerSelectUI>();
        if (isPageOpen)
            Open<Lobby_EventPageUI>();

        Screens.Wait();
        SendMissionRecord();
        Assert.Equal(!isPageOpen, Screens.IsWaiting);
    }

    [Fact]
    public void Missions_are_loaded_again_when_the_server_finds_a_claimed_one_incomplete()
    {
        Open<Lobby_EventPageUI>();
        SendFromLobby(KX_PLATFORM_INGAMEMISSION_REWARD_ACK, MissionNotComplete);
        AssertMessage(MissionTitle, NotComplete);
        Assert.Equal(["KX_PLATFORM_CHECK_INGAMEMISSION_REWARD_INFO_REQ"], Requests());
    }

    [Fact]
    public void Missions_show_their_progress_and_rows_without_a_mission_are_hidden()
    {
        const int tenMinutes = 1, fourHeadshots = 3, sixHeadshots = 4, twentyKills = 5, unknown = 9;
        const ushort missionCount = 5;
        static object[] Mission(int type, bool isClaimed = false) => [type, isClaimed ? "Y" : "N"];

        var page = Open<Lobby_EventPageUI>();
        SendFromLobby(KX_PLATFORM_CHECK_INGAMEMISSION_REWARD_INFO_NOTICE, missionCount, Mission(twentyKills),
            Mission(tenMinutes), Mission(sixHeadshots), Mission(fourHeadshots, isClaimed: true), Mission(unknown));
        SendMissionRecord();

        // The progress, and whether the reward can be claimed.
        Assert.Equal(
            [("35 %", false), ("100 %", true), ("83 %", false), ("100 %", false)],
            page.DailtMission_Items
                .Where(row => row.Owner.IsShown)
                .Select(row => (row.ProgressCount.Value, row.clearButton.IsShown)));
        Assert.Equal(["KX_PLATFORM_CHECK_INGAMEMISSION_RECORD_INFO_REQ",
            "KX_PLATFORM_INGAMEMISSION_REWARDITEM_INFO_REQ"], Requests());

        var incomplete = page.DailtMission_Items[0];
        var complete = page.DailtMission_Items[1];
        var claimed = page.DailtMission_Items[3];
        incomplete.TouchButton();
        AssertMessage(MissionTitle, NotComplete);
        claimed.TouchButton();
        complete.TouchButton();
        Assert.Equal(["KX_PLATFORM_INGAMEMISSION_REWARD_REQ " + Hex(tenMinutes)], Requests());
    }

    /// <summary>
    /// Each rank has a free reward and one of the pass. The states that the server sends are 0 for a reward that was
    /// not claimed, 1 for one that was, and -1 for one that was not and needs the pass, even if it is the free one. The
    /// player has rank 0. The client finds the states of a rank by their position in the server's list, and here both
    /// ranks have the same.
    /// </summary>
    [Theory]
    [InlineData(0, false, 0, 0, BattlePassItem.Claimable, BattlePassItem.Locked)]
    [InlineData(0, false, -1, 0, BattlePassItem.Locked, BattlePassItem.Locked)]
    [InlineData(0, false, 1, 1, BattlePassItem.Received, BattlePassItem.Locked)]
    [InlineData(0, true, -1, -1, BattlePassItem.Claimable, BattlePassItem.Claimable)]
    [InlineData(1, true, 0, 1, BattlePassItem.Locked, BattlePassItem.Received)]
    public void Battle_pass_rewards_depend_on_rank_and_ownership(int rank, bool ownsPass, int freeState,
        int passState, int freeButton, int passButton)
    {
        const ushort rowCount = 2;
        const int pass = 1, unused = 0;
        object[] row = [pass, unused, freeState, passState, unused, unused, unused, ownsPass ? 1 : 0];
        SendFromLobby(KX_PLATFORM_BATTLEPASS_INFO_ACK, rowCount, row, row);
        Host.Run(0.1);
        var buttons = Screens.GetOpen<Lobby_BattlePass>()!.battlePassItemList.ConvertAll(slot =>
            Array.FindIndex(slot.buttonObjs, button => button.Active));
        var first = 2 * rank;
        Assert.Equal([freeButton, passButton], buttons[first..(first + 2)]);

        // The server has sent nothing about the ranks after these two.
        Assert.All(buttons[4..], button => Assert.Equal(BattlePassItem.Locked, button));
    }

    [Fact]
    public void The_ranks_of_the_battle_pass_follow_the_language()
    {
        const ushort rowCount = 0;
        SendFromLobby(KX_PLATFORM_BATTLEPASS_INFO_ACK, rowCount);
        Host.Run(0.1);
        TLanguageManager.ChangeLanguage(TLanguageManager.Language.Thai);
        Assert.All(Screens.GetOpen<Lobby_BattlePass>()!.battlePassItemList,
            slot => Assert.Equal(Popup_RankUPUI.NameOf(slot.info.rankNum), slot.rankName.Value));
    }

    static object[] Mail(int number, string title, int item, string end, string daysOfUse = "")
    {
        const string sender = "", sent = "";
        const int count = 1;
        return [number, sender, title, item, sent, end, count, daysOfUse];
    }

    [Fact]
    public void A_double_click_accepts_only_one_mail()
    {
        const int coupon = 256003, rifle = 134, received = 5;
        const ushort two = 2, one = 1;
        Screens.Open<Lobby_MainUI>();
        SendFromLobby(KX_PLATFORM_MAIL_INFO_ACK, two, Mail(7, "x", coupon, "soon"), Mail(8, "x", rifle, "soon"));
        var firstRow = Screens.GetOpen<LobbyMailUI>()!.itemObjArr[0];
        var accept = firstRow.Owner.GetBelow<Button>()!;
        Requests();
        accept.OnPointerClick(new PointerEvent());
        SendFromLobby(KX_PLATFORM_MAIL_RECIVE_ACK, received);
        SendFromLobby(KX_PLATFORM_MAIL_INFO_ACK, one, Mail(8, "x", rifle, "soon"));
        Assert.Equal("WREN 9 DUNE", firstRow.uiMail.Value);
        accept.OnPointerClick(new PointerEvent { IsSecondClick = true });
        Assert.Single(Requests(), request => request.StartsWith("KX_PLATFORM_MAIL_RECIVE_REQ"));
    }

    [Fact]
    public void Taking_all_mail_skips_keys_that_do_not_fit_and_does_not_hang()
    {
        const int coupon = 256003, rifle = 134, keys = 255104;
        const string attendanceTitle = "201", eventTitle = "211";
        string DateIn(int days) =>
            Dates.UtcNow.AddDays(days).ToString("yyyy-MM-dd HH:mm", System.Globalization.CultureInfo.InvariantCulture);

        User.supplybox_key = ItemRules.MaxKeys;
        Screens.Open<Lobby_MainUI>();
        const ushort mailCount = 3, none = 0;
        SendFromLobby(KX_PLATFORM_MAIL_INFO_ACK, mailCount,
            Mail(7, attendanceTitle, coupon, DateIn(10), daysOfUse: "3"),
            Mail(8, title: "x", rifle, end: "soon"),
            Mail(9, eventTitle, keys, DateIn(0)));
        var box = Screens.GetOpen<LobbyMailUI>()!;
        Assert.Equal(["REPAIR COUPON", "WREN 9 DUNE", "SUPPLY BOX KEY X4"],
            box.itemObjArr.Select(row => row.uiMail.Value));
        // Only full days count. An end that isn't a date is shown as expired, but that mail can still be accepted.
        Assert.Equal(("ATTENDANCE REWARD 3 DAYS OF USE", "9 DAYS LEFT", "Expired"),
            (box.itemObjArr[0].uiSender.Value, box.itemObjArr[0].uiExpire.Value, box.itemObjArr[1].uiExpire.Value));
        Requests();

        box.OnClick_ReceiveAll();
        // Ignored, because the mails are still being accepted. The keys are last and send no request, so the mailbox
        // asks for the new list itself.
        SendFromLobby(KX_PLATFORM_MAIL_INFO_ACK, none);
        Host.Run(0.5);
        Assert.Equal(
            [
                "KX_PLATFORM_MAIL_RECIVE_REQ " + Hex(coupon, 1, 7),
                "KX_PLATFORM_MAIL_RECIVE_REQ " + Hex(rifle, 1, 8),
                "KX_PLATFORM_MAIL_INFO_REQ " + Hex("A"),
            ],
            Requests());
        AssertMessage(Texts.Notice, TooManyKeys);
        Assert.False(IsWaiting);

        // A list that arrives after the player has left does not open the mailbox again.
        LobbyMailUI.Reload();
        Screens.GetOpen<LobbyTopUI>()!.OnClick_Back();
        Host.Run(0.3);
        SendFromLobby(KX_PLATFORM_MAIL_INFO_ACK, none);
        Assert.False(Screens.IsOpen<LobbyMailUI>());
    }

    [Fact]
    public void A_coupon_is_sent_once_until_its_answer()
    {
        const int couponTitle = 1778, invalidCode = 3021, isInvalid = -1;
        var page = Open<Lobby_EventPageUI>();
        page.couponInputField[1].Text = "WELCOME";
        Requests();
        page.OnClick_UseCoupon(false);
        Assert.Equal(["KX_PLATFORM_COUPON_USE_REQ " + Hex("WELCOME")], Requests());
        Assert.True(IsWaiting);
        SendFromLobby(KX_PLATFORM_COUPON_USE_ACK, isInvalid);
        Assert.False(IsWaiting);
        AssertMessage(couponTitle, invalidCode);
    }

    [Fact]
    public void Discounts_of_one_group_are_options_of_one_offer()
    {
        static object[] Discount(int item, int percent, int price, int group, int isOwned = 0) =>
            [item, percent, price, group, isOwned];

        const int firstOption = 1017, secondOption = 1018, package = 244002, monthPackage = 252633;
        const ushort discountCount = 4, none = 0;
        var popup = Open<Popup_Event>();
        // The player has the weapon in the package. It only counts as owned if it isn't lent.
        const ushort lent = 3;
        foreach (var days in new[] { lent, ItemRules.Permanent })
        {
            User.kx_item[5] = new KX_ITEM { itemcode = "A5815", timeleft = (ushort)days };
            SendFromLobby(KX_PLATFORM_DISCOUNT_ITEM_LIST_ACK, discountCount,
                Discount(firstOption, percent: 10, price: 900, group: 7),
                Discount(package, percent: 25, price: 5625, group: 9),
                Discount(secondOption, percent: 10, price: 2400, group: 7, isOwned: 1),
                Discount(monthPackage, percent: 10, price: 891, group: 3));
            Assert.Equal([900, 2400], popup.itemIdList[0].prices);
            Assert.Equal([true, days != lent, false], popup.itemPossesion.Select(mark => mark.Active));
        }

        popup.offers[2].Owner.GetBelow<Button>()!.Clicked.Raise();
        Assert.Equal([$"{monthPackage}"], Screens.GetOpen<Popup_Info>()!.item_info!.itemIDs);
        SendFromLobby(KX_PLATFORM_DISCOUNT_ITEM_LIST_ACK, none);
        Assert.False(popup.Owner.IsShown);
    }

    [Fact]
    public void Offers_closed_with_the_back_key_remember_not_to_show_again_today()
    {
        var discounts = Open<Popup_Event>();
        discounts.OnClick_Check();
        discounts.OnBackKey();
        Assert.True(Open<Popup_Event>().checkOn.Active);

        var exchange = Open<Popup_ExchangeEvent>();
        exchange.OnClick_PopupOffButton(startCheck: false);
        exchange.OnBackKey();
        exchange.OnClick_PopupOffButton(startCheck: true);
        Assert.True(exchange.checkOn.Active);
    }

    [Fact]
    public void Banners_rotate_and_can_be_selected()
    {
        var banners = Show<Lobby_MainUI>().Owner.GetBelow<Lobby_EventList>()!;
        int VisibleBanner() => banners.imageList.IndexOf(Assert.Single(banners.imageList,
            banner => MathF.Abs(banner.LocalPosition.X) < banners.widthSize));

        // There are 4 banners. Each is at rest for 3 seconds and then slides away.
        for (var turn = 1; turn <= 5; turn++)
        {
            Host.Run(3.5);
            Assert.Equal(turn % 4, VisibleBanner());
        }

        foreach (var target in new[] { 3, 0 })
        {
            banners.GoEventImage(target);
            Host.Run(1);
            var markedButton = banners.buttonImageList.FindIndex(mark => mark.Color.A > 0.7f);
            Assert.Equal((target, target), (VisibleBanner(), markedButton));
        }
    }

    [Fact]
    public void A_swipe_over_a_banner_shows_the_next_one_without_opening_its_page()
    {
        var mouse = new ScriptedInput();
        var banners = Show<Lobby_MainUI>().Owner.GetBelow<Lobby_EventList>()!;
        Host.Step();
        var middle = ((UiRect)banners.Transform).ToScreen(Vector2.Zero);
        var last = banners.imageList.Count - 1;
        foreach (var (from, move, to) in new[]
        {
            (0, new Vector2(-100, 20), 1), (1, new Vector2(100, 20), 0), (1, new Vector2(20, 100), 1),
            (0, new Vector2(100, 0), 0), (last, new Vector2(-100, 0), last),
        })
        {
            banners.GoEventImage(from);
            Host.Run(1);
            Swipe(move);
            Assert.Equal((from, move, to), (from, move, banners.nowShowImageNum));
        }

        // While the finger rests on the first banner, the second one slides in. That is the one the player wanted.
        banners.GoEventImage(0);
        Host.Run(1);
        Swipe(new Vector2(-100, 0), seconds: 3);
        Assert.Equal(1, banners.nowShowImageNum);
        Assert.Empty(Host.OpenedAddresses);

        // A double click opens only one page.
        Swipe(new Vector2(3, 0), pause: 0.1f);
        Swipe(new Vector2(3, 0));
        Assert.Single(Host.OpenedAddresses);

        void Swipe(Vector2 move, float seconds = 0, float pause = 0.6f)
        {
            mouse.PointAt(middle);
            mouse.Press(Key.MouseLeft);
            Host.Step();
            mouse.PointAt(middle + move);
            Host.Step();
            Host.Run(seconds);
            mouse.Release(Key.MouseLeft);
            Host.Run(pause);
        }
    }
}
