using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>The tab with the capsule machines.</summary>
public class CapsuleTests : ShopFixture
{
    /// <summary>The numbers of the machines. The first one takes SP coins, the second one cash coins.</summary>
    const ushort SpMachine = 4, CashMachine = 1;

    /// <summary>In requests: the kind of coin that the machine takes.</summary>
    const bool TakesSp = false, TakesCash = true;

    /// <summary>The numbers of texts.</summary>
    const int CapsuleMachineTitle = 1108, NotEnoughCoins = 1116, CoinsAdded = 1181;

    const int PrizeSerial = 44, MeleeUpgradeKit = 1784;

    /// <summary>The first fields of an answer with a prize.</summary>
    const byte Drawn = 0, PrizeCount = 1;
    const int WonSp = 0;

    static readonly string Shake = Request(KX_SHAKE_CAPSULE_REQ, TakesSp, SpMachine);

    public CapsuleTests()
    {
        TLanguageManager.ChangeLanguage(TLanguageManager.Language.English);
        User.sp_coin = 30;
        OpenShop();
    }

    static CapsuleShopUI Tab => Shop.CapsuleShop;

    static bool IsBlocked => Screens.IsOpen<StopWnd>();

    /// <summary>Sends a weapon as the prize. With 0 days, it is permanent.</summary>
    void WinWeapon(ushort days)
    {
        const byte weapon = 1;
        const int totalDays = 40;
        SendFromLobby(KX_USE_CAPSULECOIN_ACK, Drawn, WonSp, PrizeCount, weapon, PrizeSerial, "A036", totalDays, days);
    }

    void WinUpgradeKit()
    {
        const byte consumable = 2, counted = 6;
        const int permanent = 15000;
        const short amount = 1;
        SendFromLobby(KX_USE_CAPSULECOIN_ACK, Drawn, WonSp, PrizeCount, consumable, counted, MeleeUpgradeKit, permanent,
            amount);
    }

    [Fact]
    public void Machines_keep_their_order_and_consecutive_periods_of_a_prize_share_a_card()
    {
        const int pistols = 135;
        const ushort capsules = 49, shakes = 13, remaining = 8;
        const byte prizeCount = 1, unused = 0;
        SendFromLobby(KX_CAPSULESHOPUPDATE_ITEMINFO_NOTICE, (byte)SpMachine, capsules, shakes, prizeCount, unused,
            pistols, remaining);
        Assert.Equal(["DUNE MACHINE", "FROST MACHINE"], Cards<CapsuleListObj>().Select(card => card.uiText.Value));

        // OpenShop sends 9 of each prize. The pistols are three prizes, for 1, 7 and 30 days. The first two follow
        // each other, so they share a card. Both cards of the pistols show the new number, and the same periods in their
        // details.
        Assert.Equal([(pistols, remaining), (MeleeUpgradeKit, 9), (pistols, remaining)],
            Cards<CapsuleItemObj>().Select(card => ((int)card.item.cid, (int)card.item.count)));
        Cards<CapsuleItemObj>()[2].Onclick_Item();
        AssertParts.Equal(("TWIN WREN 9", "1/7/30 days", "30 / 90", true),
            (Details.uiName.Value, Details.uiPeriod.Value, Details.uiBullet.Value, Details.oneBtn.IsShown));
    }

    [Fact]
    public void A_draw_uses_the_coins_of_its_machine_and_waits_until_the_machine_stands_still()
    {
        var cashMachine = Cards<CapsuleListObj>()[1];
        cashMachine.Onclick_Item();
        Tab.OnClick_Draw(isShake: false);
        AssertMessage(CapsuleMachineTitle, NotEnoughCoins);
        User.cash_coin = 3;
        // The machine is still moving in.
        Tab.OnClick_Draw(isShake: true);
        Assert.Empty(Requests());
        Host.Run(1);
        Tab.OnClick_Draw(isShake: true);
        Tab.OnClick_Draw(isShake: true);
        Assert.Equal([Request(KX_SHAKE_CAPSULE_REQ, TakesCash, CashMachine)], Requests());
    }

    [Theory]
    [InlineData(1, "TWIN WREN 9 (1DAY)")]
    [InlineData(30, "TWIN WREN 9 (30DAYS)")]
    [InlineData(0, "TWIN WREN 9 (PERMANENT)")]
    public void A_normal_draw_is_requested_when_the_wheel_has_turned(ushort days, string shown)
    {
        Tab.OnClick_Draw(isShake: false);
        Host.Run(1);
        Assert.True(IsBlocked);
        Assert.Empty(Requests());
        Host.Run(1);
        Assert.Equal([Request(KX_USE_CAPSULECOIN_REQ, TakesSp, SpMachine)], Requests());
        WinWeapon(days);
        Assert.Equal((shown, false, false), (Tab.resultWeaponTxt.Value, IsBlocked, Bar.exitBtn.Active));
        // Opening the mail now would skip the rest of a series.
        Assert.False(Bar.menuBox.Active);
        var prize = User.kx_item[PrizeSerial];
        // The total days and the full durability.
        Assert.Equal(("A036", 40, 10000), (prize.itemcode, prize.timeleft, prize.duration));
        Shop.OnClose();
        Assert.True(Bar.exitBtn.Active && Bar.propertyBox.Active && Bar.menuBox.Active);
    }

    [Fact]
    public void Ten_shakes_are_requested_one_by_one()
    {
        var input = new ScriptedInput();
        Tab.OnClick_Draw10Time();
        for (var i = 0; i < 10; i++)
        {
            Assert.Equal([Shake], Requests());
            WinUpgradeKit();
            // Only the first capsule shakes the machine.
            Assert.Equal(i > 0, Tab.resultPopUp.IsShown);
            Host.Run(i == 0 ? 3 : 0.1);
            Assert.True(Tab.resultPopUp.IsShown);
            input.Press(Key.Enter);
            Host.Step();
            input.Release(Key.Enter);
        }

        Assert.Empty(Requests());
        Assert.False(IsBlocked);
        Assert.Equal(10u, User.kx_webitem[MeleeUpgradeKit].item_count);
    }

    [Theory]
    [InlineData(-1, Texts.PrizeRefused)]
    [InlineData(0, NoMessage)]
    public void An_answer_without_a_prize_ends_a_series_and_keeps_the_buttons_working(int result, int message)
    {
        Tab.OnClick_Draw10Time();
        const byte noPrizes = 0;
        SendFromLobby(KX_USE_CAPSULECOIN_ACK, (byte)result, WonSp, noPrizes);
        AssertMessage(Texts.Notice, message);
        Assert.False(IsBlocked);
        Host.Run(3);
        Tab.OnClick_Draw(isShake: true);
        Assert.Equal([Shake, Shake], Requests());
    }

    [Fact]
    public void A_draw_without_an_answer_times_out_and_a_late_prize_is_still_shown()
    {
        Tab.OnClick_Draw10Time();
        // The timeout is ten seconds.
        Host.Run(9);
        Assert.True(IsBlocked);
        Host.Run(2);
        Assert.False(IsBlocked);
        AssertMessage(Texts.Notice, Texts.NoAnswerYet);
        WinWeapon(days: 7);
        Assert.True(Tab.resultPopUp.IsShown);
    }

    [Fact]
    public void A_draw_does_not_wait_for_a_hidden_machine()
    {
        Tab.OnClick_Draw(isShake: false);
        Tab.HideMachine();
        Host.Run(0.1);
        WinWeapon(days: 7);
        Assert.Equal((false, true), (IsBlocked, Tab.resultPopUp.IsShown));
    }

    [Fact]
    public void A_prize_that_arrives_after_the_shop_was_closed_is_kept()
    {
        Tab.OnClick_Draw(isShake: true);
        Shop.OnClose();
        WinWeapon(days: 7);
        Assert.Equal((false, true), (IsBlocked, User.kx_item.ContainsKey(PrizeSerial)));
    }

    /// <summary>
    /// The balances are SP, SP coins, cash coins and supply box coins. Before, the player had 30 SP coins and no
    /// others.
    /// </summary>
    [Theory]
    [InlineData(MY_CURRENT_LOCATION.CAPSULESHOP, "700 5 6 0")]
    [InlineData(MY_CURRENT_LOCATION.EVENT, "700 30 0 5")]
    public void Bought_coins_are_added_on_the_page_where_the_player_is(MY_CURRENT_LOCATION place, string balances)
    {
        User.location = place;
        const byte bought = 1;
        // The answer contains the new balances, not what was bought. On the event page, the first number of coins is
        // for the supply box, and the second is ignored.
        const int sp = 700, spCoins = 5, cashCoins = 6;
        SendFromLobby(KX_BUY_COIN_ACK, bought, sp, spCoins, cashCoins);
        Assert.Equal(balances, $"{User.salary} {User.sp_coin} {User.cash_coin} {User.supplybox_coin}");
        AssertMessage(Texts.Bought, CoinsAdded);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_million_draws_match_the_displayed_odds(bool isShake)
    {
        const int draws = 1_000_000;
        Tab.OnClick_Probability();
        var page = Screens.GetOpen<DrawProbabilityUI>()!;
        var chance = new Random(11);
        foreach (var machines in CapsuleMachine.ReadAll().GroupBy(machine => machine.TakesCash))
        {
            // The page has a list for normal draws, which also has the names, and a list for draws with a shake.
            var takesCash = machines.Key;
            var normalList = takesCash ? page.cashCapsuleNTr : page.spCapsuleNTr;
            var shakeList = takesCash ? page.cashCapsulePTr : page.spCapsulePTr;
            var names = Rows.Of<OddsRow>(normalList);
            var allOdds = Rows.Of<OddsRow>(isShake ? shakeList : normalList);
            var lines = new Queue<(OddsRow Name, OddsRow Odds)>(names.Zip(allOdds));
            foreach (var machine in machines)
            {
                var won = Enumerable.Range(0, draws)
                    .CountBy<int, Capsule>(_ => machine.Draw(chance, isShake), ReferenceEqualityComparer.Instance)
                    .ToDictionary();
                // The line with the name of the machine.
                lines.Dequeue();
                foreach (var prize in machine.Prizes)
                {
                    var (name, odds) = lines.Dequeue();
                    var look = prize.IsWeapon
                        ? ItemLook.Weapon(prize.Goods.Code)
                        : ItemLook.Consumable((uint)prize.Cid);
                    Assert.StartsWith(look.Name, name.prize.Value);
                    Assert.Equal(CSVManager.ToFloat(odds.chance.Value.TrimEnd('%')),
                        100.0 * won[prize] / draws, tolerance: 0.15);
                }
            }

            Assert.Empty(lines);
        }
    }
}
