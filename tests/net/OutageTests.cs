/*
 * Checks that a click repeated during an outage neither charges the account twice nor causes a
 * late error. ClickTwiceDuringOutage holds the common course: it waits for quiet, cuts the
 * network, clicks, reads both messages and restores the network. The tests differ in the click
 * they pass to it and in what they compare afterwards. Balances are read from the account on the
 * server through FromServer, so a wrong number on the client's screen can't distort the result.
 * The last payment test never restores the network and therefore doesn't use the common course.
 */
using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>
/// The network fails for 14 seconds while the player waits for an answer. All requests still arrive, but later than the
/// time limit of the busy popup.
/// </summary>
public class OutageTests : SignedInFixture
{
    const int SupplyKey = 4200, WeaponBox = 5001;

    readonly EmulatedNetwork network;

    public OutageTests()
    {
        network = UseNetwork();
        // A second payment must be affordable, or the server could refuse it for lack of money and
        // hide a double charge. For coins, one purchase takes 1000 of these 50000 SP.
        Give(Goods.Sp(50000), new Goods(GoodsKind.SpCapsuleCoins, 50), new Goods(GoodsKind.SupplyKeys, 10));
        Enter();
    }

    static LobbyTopUI Bar => Screens.GetUI<LobbyTopUI>(false)!;

    static LobbyShopUI Shop => Screens.GetUI<LobbyShopUI>(false)!;

    /// <summary>
    /// The network fails. The player clicks, is told after ten seconds that there is no answer yet, clicks again, and
    /// is told to wait. Then the network works again.
    /// </summary>
    /// <param name="afterwards">What the player does until the network works again.</param>
    void ClickTwiceDuringOutage(Action click, Action? afterwards = null)
    {
        // An answer to an earlier request could close the busy popup.
        Settle();
        network.IsDown = true;
        // The end is counted from the failure, not from the messages. The first message takes ten
        // of the 14 seconds, which leaves about four for the second click and its message.
        var end = Clock.Now + 14;
        click();
        AwaitMessage(Texts.NoAnswerYet);
        click();
        AwaitMessage(Texts.StillNoAnswer);
        // The network is still down here, so whatever the player does now happens before the late
        // answer arrives.
        afterwards?.Invoke();
        PlayUntil(() => Clock.Now > end);
        network.IsDown = false;
        Settle();
    }

    static void CloseMessage() => Screens.GetOpen<TextUI>()!.OnClose();

    void AwaitMessage(int text)
    {
        PlayUntil(() => Screens.IsOpen<TextUI>());
        Assert.Equal(TLanguageManager.GetText(text), Screens.GetOpen<TextUI>()!.text.Value);
        // If the box stayed open, the next call would find it at once and compare the old text
        // instead of waiting for the new one.
        CloseMessage();
    }

    void OpenShop(eShopType tab)
    {
        Bar.OnClick_Shop();
        PlayUntil(() => Screens.IsOpen<LobbyShopUI>() && !Screens.IsWaiting);
        Shop.Choose(tab);
        Host.Run(2);
    }

    [Theory]
    [InlineData("item")]
    [InlineData("coins")]
    [InlineData("repair")]
    [InlineData("capsule")]
    [InlineData("box")]
    public void A_payment_is_made_once(string kind)
    {
        const int wornCondition = 5000, coinPrice = 1000;
        // Prepare only opens the right screen and returns the last click, so nothing has been paid
        // when the balance is read.
        var (click, balance, price) = Prepare();
        var before = FromServer(() => Account[balance]);
        ClickTwiceDuringOutage(click);
        // The exact difference rules out both errors. For coins, the balance has to fall by 1000:
        // 2000 would be a double payment, and 0 a lost one.
        Assert.Equal(before - price, FromServer(() => Account[balance]));

        (Action Click, GoodsKind Balance, int Price) Prepare()
        {
            switch (kind)
            {
                case "item":
                    OpenShop(eShopType.Item);
                    var kit = Shop.ItemShop.itemList.Find(item => item.itemName == "WEAPON UPGRADE KIT")!;
                    Popup_Info.Open().SetData(kit, _isDiscount: false);
                    // The lambda looks up the popup again at each click. The method groups in
                    // other cases are bound to the object that is open now, so both clicks reach
                    // the same one.
                    return (() => Screens.GetOpen<Popup_Info>()!.OnClick_PeriodBuy(0), GoodsKind.Sp, kit.itemPrices[0]);

                case "coins":
                    Screens.Open<Popup_BuyCoin>()!.Init(Screens.GetUI<Lobby_EventPageUI>(true)!, User);
                    return (Screens.GetOpen<Popup_BuyCoin>()!.OnClick_BuyCoin, GoodsKind.Sp, coinPrice);

                case "repair":
                    var weapon = User.kx_item.Values.First(item => ItemRules.IsWeapon(item.itemcode));
                    // The condition is changed on the client and on the server alike. The expected
                    // price is calculated from the same value, so a difference between the two
                    // sides would spoil the comparison.
                    User.kx_item[weapon.iasn] = weapon with { duration = wornCondition };
                    OnServer(() => Account.FindItem(weapon.iasn)!.Condition = wornCondition);
                    Screens.Open<InventoryUI>();
                    Inventory.OpenReapir(weapon.iasn, null);
                    return (Screens.GetOpen<InventoryRepairPopup>()!.TouchOK, GoodsKind.Sp,
                        ItemRules.RepairSp(wornCondition));

                case "capsule":
                    OpenShop(eShopType.Capsule);
                    // A machine that takes cash wouldn't touch the balance of SP capsule coins
                    // that is compared.
                    Shop.CapsuleShop.Choose(Shop.CapsuleShop.dCapsuleInfo.First(machine => !machine.Value.iscash).Key);
                    Host.Run(2);
                    return (() => Shop.CapsuleShop.OnClick_Draw(isShake: true), GoodsKind.SpCapsuleCoins,
                        CapsuleRules.ShakeCoins);

                default:
                    Bar.OnClick_Event(false);
                    PlayUntil(() => Screens.IsOpen<Lobby_EventPageUI>() && !Screens.IsWaiting);
                    var page = Screens.GetOpen<Lobby_EventPageUI>()!;
                    page.OnClick_PageSelect(Lobby_EventPageUI.SupplyBoxTab);
                    // The page is open before its list is filled, so the click has to wait for the
                    // boxes.
                    PlayUntil(() => page.sItemList.Count > 0 && !Screens.IsWaiting);
                    return (page.OnClick_OpenSupplyBox, GoodsKind.SupplyKeys, ItemRules.KeysForBox);
            }
        }
    }

    /// <summary>The answer doesn't name the item, and by then the player looks at something else.</summary>
    [Theory]
    [InlineData(SupplyKey)]
    [InlineData(WeaponBox)]
    public void An_item_that_was_used_late_is_used_up_wherever_the_player_is(int item)
    {
        const int consumableMenu = 3;
        // The name changes are a second item that could be reduced by mistake when the late answer
        // is assigned.
        Give(Goods.Consumable(item), Goods.Consumable((int)ItemRules.NameChange, 2));
        Settle();
        Screens.Open<InventoryUI>();
        Inventory.OpenMenu(consumableMenu);
        Host.Run(0.1);
        var row = Inventory.Rows.Single(row => row.itemCode == $"{item}");
        // The click is bound to this row, and both clicks happen before the inventory is closed.
        // When the answer arrives, the ranking is open, so the update can't depend on the
        // inventory being displayed.
        ClickTwiceDuringOutage(row.TouchUes, afterwards: () =>
        {
            Inventory.OnClose();
            Screens.Open<RankingUI>();
        });
        AssertAgreed();
    }

    /// <summary>Something on the way still confirms what the client sends, so the system notices nothing.</summary>
    [Fact]
    public void If_a_payment_gets_no_answer_for_half_a_minute_the_connection_is_given_up()
    {
        network.IsDown = true;
        var start = Clock.Now;
        Screens.Open<Popup_BuyCoin>()!.Init(Screens.GetUI<Lobby_EventPageUI>(true)!, User);
        Screens.GetOpen<Popup_BuyCoin>()!.OnClick_BuyCoin();
        AwaitMessage(Texts.NoAnswerYet);
        // There is no second click. The same request runs on after the first message until the
        // connection is given up.
        AwaitMessage(Texts.ConnectionLost);
        // The limit counts from the click. The extra second leaves room for the frames in which
        // the boxes open and close.
        Assert.InRange(Clock.Now - start, 30, 31);
    }

    [Fact]
    public void A_room_that_was_created_late_opens_without_an_error()
    {
        Screens.Open<Popup_CreateRoomUI>();
        var popup = Screens.GetOpen<Popup_CreateRoomUI>()!;
        popup.room_name.Text = "Evening match";
        ClickTwiceDuringOutage(popup.OnClick_CreateRoom);
        PlayUntil(() => Screens.IsOpen<Lobby_EnterRoomUI>());
        // An error caused by the second click could arrive after the room has opened, so it gets
        // half a second to appear.
        Host.Run(0.5);
        Assert.False(Screens.IsOpen<TextUI>());
        // The number is assigned with the room's data, so 0 would mean that only the screen had
        // opened.
        Assert.NotEqual(0, UserInfo.instance.myStats.gameRoomData.room_id);
    }
}
