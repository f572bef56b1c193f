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

    const int FirstItem = 253001, SecondItem = 253008, RepairCoupon = 4136;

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

    Lobby_EventPageUI OpenBox()
    {
        var page = Open<Lobby_EventPageUI>();
        SendOpenRow();
        Assert.Empty(page.sItemList);
        SendFromLobby(KX_SUPPLYBOX_FULLITEM_ACK, 2, (ushort)1, FirstItem, 5, "A020", (ushort)3, SecondItem, 80,
            "W4136");
        Requests();
        return page;
    }

    void SendOpenRow() => SendFromLobby(KX_SUPPLYBOX_ITEM_ACK, 0, 2, SecondItem, 1, FirstItem, 1);

    void SendPrize() =>
        SendFromLobby(KX_SUUPLYBOX_REWARD_ITEM_NOTICE, (byte)0, 0, (byte)0, (byte)2, (byte)6, RepairCoupon, 10);

    [Fact]
    public void Closing_a_prize_with_the_back_key_ends_a_series_of_boxes()
    {
        var page = OpenBox();
        page.OnClick_OpenSupplyBox10Times();
        page.OnClick_OpenSupplyBox10Times();
        SendPrize();
        Reward.OnClick_OK();
        Assert.Equal(["KX_SUPPLYBOX_USE_REQ " + EventNumber, "KX_SUPPLYBOX_USE_REQ " + EventNumber], Requests());

        SendPrize();
        Screens.TopPopup()!.OnClose();
        Popup_RewardResultMessageUI.Open()!.Init_BattlePassReward("Cash", "50 CASH");
        Reward.OnClick_OK();
        Assert.Empty(Requests());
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
            SendFromLobby(KX_SUPPLYBOX_ITEM_ACK, -9);
            AssertMessage(Texts.Notice, Texts.NoAnswer);
        }
        else if (end == "no answer")
        {
            Host.Run(11);
        }
        else
        {
            SendFromLobby(KX_SUPPLYBOX_REFRESH_ACK, 1);
            SendOpenRow();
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
        SendFromLobby(KX_SUUPLYBOX_UPDATEITEMCOUNT_NOTICE, SecondItem, 79);
        Assert.Equal(["79", "5"], page.sItemList.Select(cell => cell.quantityLeftText.Value));
        SendFromLobby(KX_SUPPLYBOX_FULLITEM_ACK, int.MaxValue, (ushort)1, FirstItem, 4, "A020");
        Assert.Equal("4", Assert.Single(page.content[2..].SelectMany(Rows.Of<SupplyBoxItem>)).quantityLeftText.Value);
        SendFromLobby(KX_SUPPLYBOX_REFRESH_ACK, 7);
        Assert.Equal(0u, User.supplybox_coin);
    }

    [Theory]
    [InlineData(KX_ATTENDANCE_CHECK_ACK, 1, Texts.Notice, Texts.NoAnswer)]
    [InlineData(KX_SUPPLYBOX_USE_ACK, -9, Texts.Notice, Texts.PrizeRefused)]
    [InlineData(KX_SUPPLYBOX_USE_ACK, -8, Texts.Notice, Texts.Disconnected)]
    [InlineData(KX_SUPPLYBOX_FULLITEM_ACK, 0, Texts.Notice, Texts.NoAnswer)]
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
        Assert.Equal(message is not (KX_SUPPLYBOX_USE_ACK or KX_SUPPLYBOX_FULLITEM_ACK), page.openSupplyBox);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Missions_close_only_their_own_busy_popup(bool isPageOpen)
    {
        Open<ServerSelectUI>();
        if (isPageOpen)
            Open<Lobby_EventPageUI>();

        Screens.Wait();
        SendFromLobby(KX_PLATFORM_CHECK_INGAMEMISSION_RECORD_INFO_NOTICE, 1, 10, 7, 5);
        Assert.Equal(!isPageOpen, Screens.IsWaiting);
    }

    [Fact]
    public void Missions_are_loaded_again_when_the_server_finds_a_claimed_one_incomplete()
    {
        Open<Lobby_EventPageUI>();
        SendFromLobby(KX_PLATFORM_INGAMEMISSION_REWARD_ACK, -4);
        AssertMessage(3050, 3053);
        Assert.Equal(["KX_PLATFORM_CHECK_INGAMEMISSION_REWARD_INFO_REQ"], Requests());
    }

    [Fact]
    public void Missions_show_their_progress_and_rows_without_a_mission_are_hidden()
    {
        var page = Open<Lobby_EventPageUI>();
        SendFromLobby(KX_PLATFORM_CHECK_INGAMEMISSION_REWARD_INFO_NOTICE, (ushort)5, 5, "N", 1, "N", 4, "N", 3, "Y",
            9, "N");
        SendFromLobby(KX_PLATFORM_CHECK_INGAMEMISSION_RECORD_INFO_NOTICE, 1, 10, 7, 5);
        Assert.Equal(
            [("35 %", false), ("100 %", true), ("83 %", false), ("100 %", false)],
            page.DailtMission_Items
                .Where(row => row.Owner.IsShown)
                .Select(row => (row.ProgressCount.Value, row.clearButton.IsShown)));
        Assert.Equal(["KX_PLATFORM_CHECK_INGAMEMISSION_RECORD_INFO_REQ",
            "KX_PLATFORM_INGAMEMISSION_REWARDITEM_INFO_REQ"], Requests());

        page.DailtMission_Items[0].TouchButton();
        AssertMessage(MissionTitle, NotComplete);
        page.DailtMission_Items[3].TouchButton();
        page.DailtMission_Items[1].TouchButton();
        Assert.Equal(["KX_PLATFORM_INGAMEMISSION_REWARD_REQ " + Hex(1)], Requests());
    }

    [Theory]
    [InlineData(0, 0, 0, 0, BattlePassItem.Claimable, BattlePassItem.Locked)]
    [InlineData(0, 0, -1, 0, BattlePassItem.Locked, BattlePassItem.Locked)]
    [InlineData(0, 0, 1, 1, BattlePassItem.Received, BattlePassItem.Locked)]
    [InlineData(0, 1, -1, -1, BattlePassItem.Claimable, BattlePassItem.Claimable)]
    [InlineData(1, 1, 0, 1, BattlePassItem.Locked, BattlePassItem.Received)]
    public void Battle_pass_rewards_depend_on_rank_and_ownership(int row, int isOwned, int free, int paid,
        int freeLook, int paidLook)
    {
        object[] info = [1, 0, free, paid, 0, 0, 0, isOwned];
        SendFromLobby(KX_PLATFORM_BATTLEPASS_INFO_ACK, [(ushort)2, .. info, .. info]);
        Host.Run(0.1);
        var looks = Screens.GetOpen<Lobby_BattlePass>()!.battlePassItemList.ConvertAll(slot =>
            Array.FindIndex(slot.buttonObjs, look => look.Active));
        Assert.Equal([freeLook, paidLook], looks[(2 * row)..(2 * row + 2)]);
        Assert.All(looks[4..], look => Assert.Equal(BattlePassItem.Locked, look));
    }

    [Fact]
    public void The_ranks_of_the_battle_pass_follow_the_language()
    {
        SendFromLobby(KX_PLATFORM_BATTLEPASS_INFO_ACK, (ushort)0);
        Host.Run(0.1);
        TLanguageManager.ChangeLanguage(TLanguageManager.Language.Thai);
        Assert.All(Screens.GetOpen<Lobby_BattlePass>()!.battlePassItemList,
            slot => Assert.Equal(Popup_RankUPUI.NameOf(slot.info.rankNum), slot.rankName.Value));
    }

    [Fact]
    public void Taking_all_mail_skips_keys_that_do_not_fit_and_does_not_hang()
    {
        object[] Mail(int number, string title, int item, string end, string message = "") =>
            [number, "", title, item, "", end, 1, message];
        string DateIn(int days) =>
            Dates.UtcNow.AddDays(days).ToString("yyyy-MM-dd HH:mm", System.Globalization.CultureInfo.InvariantCulture);

        User.supplybox_key = 500;
        Screens.Open<Lobby_MainUI>();
        SendFromLobby(KX_PLATFORM_MAIL_INFO_ACK, [(ushort)3, .. Mail(7, "201", 256003, DateIn(10), "3"),
            .. Mail(8, "x", 134, "soon"), .. Mail(9, "211", 255104, DateIn(0))]);
        var box = Screens.GetOpen<LobbyMailUI>()!;
        Assert.Equal(["REPAIR COUPON", "WREN 9 DUNE", "SUPPLY BOX KEY X4"],
            box.itemObjArr.Select(row => row.uiMail.Value));
        Assert.Equal(("ATTENDANCE REWARD 3 DAYS OF USE", "9 DAYS LEFT", "Expired"),
            (box.itemObjArr[0].uiSender.Value, box.itemObjArr[0].uiExpire.Value, box.itemObjArr[1].uiExpire.Value));
        Requests();

        box.OnClick_ReceiveAll();
        SendFromLobby(KX_PLATFORM_MAIL_INFO_ACK, (ushort)0);
        Host.Run(0.5);
        Assert.Equal(["KX_PLATFORM_MAIL_RECIVE_REQ " + Hex(256003, 1, 7),
            "KX_PLATFORM_MAIL_RECIVE_REQ " + Hex(134, 1, 8), "KX_PLATFORM_MAIL_INFO_REQ " + Hex("A")], Requests());
        AssertMessage(Texts.Notice, TooManyKeys);
        Assert.False(IsWaiting);

        // A list that arrives after the player has left does not open the mailbox again.
        LobbyMailUI.Reload();
        Screens.GetOpen<LobbyTopUI>()!.OnClick_Back();
        Host.Run(0.3);
        SendFromLobby(KX_PLATFORM_MAIL_INFO_ACK, (ushort)0);
        Assert.False(Screens.IsOpen<LobbyMailUI>());
    }

    [Fact]
    public void Discounts_of_one_group_are_options_of_one_offer()
    {
        static object[] Discount(int item, int percent, int price, int group, int isOwned = 0) =>
            [item, percent, price, group, isOwned];

        var popup = Open<Popup_Event>();
        User.kx_item[5] = new KX_ITEM { itemcode = "A5815" };
        SendFromLobby(KX_PLATFORM_DISCOUNT_ITEM_LIST_ACK, (ushort)4,
            Discount(1017, percent: 10, price: 900, group: 7),
            Discount(244002, percent: 25, price: 5625, group: 9),
            Discount(1018, percent: 10, price: 2400, group: 7, isOwned: 1),
            Discount(252633, percent: 10, price: 891, group: 3));
        Assert.Equal([900, 2400], popup.itemIdList[0].prices);
        Assert.Equal([true, true, false], popup.itemPossesion.Select(mark => mark.Active));

        popup.offers[2].Owner.GetBelow<Button>()!.Clicked.Raise();
        Assert.Equal(["252633"], Screens.GetOpen<Popup_Info>()!.item_info!.itemIDs);
        SendFromLobby(KX_PLATFORM_DISCOUNT_ITEM_LIST_ACK, (ushort)0);
        Assert.False(popup.Owner.IsShown);
    }

    [Fact]
    public void Banners_rotate_and_can_be_selected()
    {
        var banners = Show<Lobby_MainUI>().Owner.GetBelow<Lobby_EventList>()!;
        int InView() => banners.imageList.IndexOf(Assert.Single(banners.imageList,
            banner => MathF.Abs(banner.LocalPosition.X) < banners.widthSize));

        for (var turn = 1; turn <= 5; turn++)
        {
            Host.Run(3.5);
            Assert.Equal(turn % 4, InView());
        }

        foreach (var target in new[] { 3, 0 })
        {
            banners.GoEventImage(target);
            Host.Run(1);
            Assert.Equal((target, target), (InView(), banners.buttonImageList.FindIndex(mark => mark.Color.A > 0.7f)));
        }
    }
}
