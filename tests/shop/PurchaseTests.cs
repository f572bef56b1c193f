namespace Ironveil.Tests;

/// <summary>The popups for buying: what they send, and how they handle the answers.</summary>
public class PurchaseTests : ShopFixture
{
    /// <summary>The numbers of texts.</summary>
    const int PurchaseFailedTitle = 12, NotEnoughSp = 1164, NotEnoughCash = 1163, AlreadyOwned = 1168,
        RankTooLow = 1172, TooLittleCash = 1171, TryLater = 1179;

    /// <summary>The result of a successful purchase.</summary>
    const byte Done = 1;

    /// <summary>The serial number of the item that most tests are about.</summary>
    const int Serial = 5;

    /// <summary>Opens the popup with the details of an offer.</summary>
    static void OpenDetails(eShopType tab, string name)
    {
        Shop.Choose(tab);
        var details = Popup_Info.Open();
        if (tab == eShopType.Character)
            details.SetData(Shop.CharacterShop.originItemList.Single(i => i.itemName == name), _isExist: false);
        else if (tab == eShopType.Weapon)
            details.SetData(Shop.WeaponShop.originItemList.Single(i => i.itemName == name), _isExist: false);
        else if (tab == eShopType.Item)
            details.SetData(Shop.ItemShop.itemList.Single(i => i.itemName == name), _isDiscount: false);
        else
            details.SetData(Shop.CashShop.itemList.Single(i => i.itemName == name), _isDiscount: false);
    }

    [Fact]
    public void Each_type_of_item_has_its_own_request()
    {
        // The option is the position of the period or amount. Each option has its own offer number.
        const ushort none = 0;
        const int capsuleCoin = 5, supplyCoin = 6, sp = 2;
        OpenShop();
        (eShopType Tab, string Name, int Option, string Sent)[] cases =
        [
            (eShopType.Character, "SDU", 0, Request(KX_BUYCHARACTER_REQ, 404)),
            (eShopType.Character, "FIELD HELMET", 1, Request(KX_BUYARMS_REQ, 11001, none)),
            (eShopType.Weapon, "KESTREL 7 PINE", 1, Request(KX_BUYARMS_REQ, 21111, none)),
            (eShopType.Weapon, "SHRIKE 5 FROST", 0, Request(KX_BUYCASHITEM_REQ, 21190, none)),
            (eShopType.Item, "WEAPON UPGRADE KIT", 2, Request(KX_BUYSPITEM_REQ, 231260)),
            (eShopType.Item, "NAME CHANGE", 0, Request(KX_BUYDIRECTUSECASHITEM_REQ, 31029)),
            (eShopType.Money, "DUNE PATROL PACK", 0, Request(KX_BUYDIRECTUSECASHITEM_REQ, 244001)),
            (eShopType.Money, "SP CAPSULE COIN X5", 0, Request(KX_BUY_COIN_REQ, capsuleCoin, 243015)),
            (eShopType.Money, "SUPPLY BOX COIN X1", 0, Request(KX_BUY_COIN_REQ, supplyCoin, 252166)),
            (eShopType.Money, "5000 SP", 0, Request(KX_PLATFORM_BUYDIRECTMONEY_REQ, sp, 241002)),
        ];
        foreach (var (tab, name, option, sent) in cases)
        {
            OpenDetails(tab, name);
            Requests();
            Details.OnClick_PeriodBuy(option);
            Assert.Equal([sent], Requests());
            Assert.True(IsWaiting);
            Screens.StopWaiting();
            Details.OnClose();
            ForgetRequests();
        }

        const int boosterOffer = 300000;
        var booster = Shop.ItemShop.itemList[0];

        // The money tab is still open. It doesn't sell boosters, but discounts have their own request in every tab.
        BuyBooster(isDiscount: true, KX_PLATFORM_DISCOUNT_ITEM_BUY_REQ);

        // A booster is also sold outside the shop.
        Shop.OnClose();
        BuyBooster(isDiscount: false, KX_BUYSPITEM_REQ);

        void BuyBooster(bool isDiscount, Enum message)
        {
            Popup_Info.Open().SetData(booster, isDiscount);
            Requests();
            Details.OnClick_Buy();
            Assert.Equal([Request(message, boosterOffer)], Requests());
            Details.OnClose();
            ForgetRequests();
        }
    }

    [Theory]
    [InlineData("SHRIKE 5", NotEnoughSp)]
    [InlineData("SHRIKE 5 FROST", NotEnoughCash)]
    public void Too_little_money_is_reported_before_anything_is_sent(string weapon, int reason)
    {
        OpenShop(eShopType.Weapon);
        OpenDetails(eShopType.Weapon, weapon);
        // One SP less than the first weapon costs, and one cash less than the second one.
        User.salary = 4799;
        User.cash = 2399;
        Details.OnClick_Buy();
        Assert.Empty(Requests());
        Assert.False(IsWaiting);
        AssertMessage(PurchaseFailedTitle, reason);
    }

    [Theory]
    [InlineData(KX_BUYCHARACTER_ACK, 2, AlreadyOwned)]
    [InlineData(KX_BUYARMS_ACK, -4, RankTooLow)]
    [InlineData(KX_BUYDIRECTUSECASHITEM_ACK, -3, TooLittleCash)]
    [InlineData(KX_BUYDIRECTUSECASHITEM_ACK, -5, TryLater)]
    [InlineData(KX_BUY_COIN_ACK, 0, null)]
    public void A_refusal_is_explained_and_closes_the_busy_popup_even_for_a_package(Enum answer, int result,
        int? reason)
    {
        OpenShop();
        OpenDetails(eShopType.Money, "DUNE PATROL PACK");
        Details.OnClick_Buy();
        SendFromLobby(answer, (byte)result, 0);
        Assert.False(IsWaiting);
        var expected = TLanguageManager.GetText(Texts.NotBought);
        if (reason is not null)
            expected += "\n" + TLanguageManager.GetText(reason.Value);

        Assert.Equal(expected, Screens.GetOpen<TextUI>()!.text.Value);
    }

    /// <summary>Some servers have their own answers to the purchase of a month package.</summary>
    [Theory]
    [InlineData(KX_PLATFORM_BUY_MONTHPACKAGE_ACK, Texts.ThanksForBuying)]
    [InlineData(KX_PLATFORM_CHECK_EXIST_MONTHPACKAGE_ACK, Texts.NotBought)]
    public void After_buying_a_month_package_something_else_can_be_bought(Enum answer, int text)
    {
        const int unusedOrRefused = 0;
        OpenShop();
        OpenDetails(eShopType.Money, "DUNE PATROL PACK");
        Details.OnClick_Buy();
        SendFromLobby(answer, unusedOrRefused, Lobby_MainUI.MonthPackage1ID);
        AssertMessage(Texts.Package, text);
        Assert.False(IsWaiting);
        Assert.True(Screens.MayRequest(RequestKind.Purchase));
    }

    [Theory]
    [InlineData("DOUBLE WINCHESTER", 14, 23)]
    [InlineData("BERETTAM92F", 0, 17)]
    [InlineData("BERETTA GOLD", 0, 20)]
    public void Enchant_sparks_match_the_shape_of_an_owned_pistol(string name, float turn, float width)
    {
        Game_Optione.instance.EnchantEffectValue = 1;
        // The angles and widths are those for the names in Popup_Info.SecondPlaces. No weapon in the shop has such a
        // name, so another one gets it.
        var code = CodeOf("WREN 9 DUNE");
        var details = Popup_Info.Open();
        CSVManager.instance.GetCSV(CSVManager.CSVList.WeaponShopList)!.First(row =>
            row["ITEMCODE"] == code)["NAME"] = name;
        const int inNoLoadout = -1;
        Own(Serial, code, grade: 3);
        details.SetData(code, InfoType.DurableWeapon, isBuy: false, Serial, null, null, inNoLoadout);

        // The widths are those for a holder that is 37 wide.
        var sparks = (UiRect)Assert.Single(details.Enchant_Position.Transform.Children);
        var holder = (UiRect)sparks.Parent!;
        Assert.Equal(turn, sparks.LocalEuler.Z, 0.01);
        Assert.Equal(width / 37, sparks.Size.X / holder.Size.X, 0.01);
    }

    [Fact]
    public void Buying_an_owned_weapon_again_renews_it_and_keeps_its_level()
    {
        var code = CodeOf("KESTREL 7 PINE");
        const int almostBroken = 10, daysLeft = 3;
        Own(Serial, code, duration: almostBroken, days: daysLeft, grade: 4);
        OpenShop();
        OpenDetails(eShopType.Weapon, "KESTREL 7 PINE");
        Assert.Equal(("900 / 7D", "2,700 / 30D", true),
            (Details.ui7dBtn.Value, Details.ui30dBtn.Value, Details.threeBtn.IsShown));
        const int week = 0, newSerial = 6;
        const ushort extendedDays = daysLeft + 7, thirtyDays = 30;
        byte[] valueAndEnchantment = [1, 2, 3, 4];
        Details.OnClick_PeriodBuy(week);
        SendFromLobby(KX_BUYARMS_ACK, Done, Serial, extendedDays, valueAndEnchantment, code);
        SendFromLobby(KX_BUYARMS_ACK, Done, newSerial, thirtyDays, valueAndEnchantment, "A018");

        // Both are undamaged, but only the new weapon takes its value and enchantment from the answer.
        var renewed = User.kx_item[Serial];
        var added = User.kx_item[newSerial];
        Assert.Equal(2, User.kx_item.Count);
        AssertParts.Equal((10000, extendedDays, 0, 4, 0, 0), (renewed.duration, renewed.timeleft, renewed.itemvalue,
            renewed.enchant_grade, renewed.enchant_grade2, renewed.enchant_type));
        AssertParts.Equal((10000, thirtyDays, 1, 2, 3, 4), (added.duration, added.timeleft, added.itemvalue,
            added.enchant_grade, added.enchant_grade2, added.enchant_type));
        Assert.False(IsWaiting || Screens.IsOpen<Popup_Info>());
        AssertMessage(Texts.Purchase, Texts.ThanksForBuying);
    }

    [Fact]
    public void An_outfit_is_ordered_piece_by_piece_with_one_message_at_the_end()
    {
        OpenShop(eShopType.Character);
        foreach (var name in new[] { "FIELD HELMET", "TRAIL BOOTS", "TRAIL PACK" })
            Shop.CharacterShop.SelectItem(CodeOf(name), isCharacter: false, isBuy: false);

        Shop.CharacterShop.OnClick_AllBuy();
        var order = Screens.GetOpen<Popup_PurchaseAll>()!;
        // Without the boots, and with the helmet for a longer time. The second click on a period changes nothing.
        const int longer = 1;
        DoubleClick(order.itemObjArr[1].Owner.GetAllBelow<Button>()[^1]);
        order.itemObjArr[0].OnClick_Period(longer);
        order.itemObjArr[0].OnClick_Period(longer);
        var helmet = order.itemsInfo[0];
        var pack = order.itemsInfo[1];
        Assert.Equal((Numbers.Grouped(helmet.itemPrices[longer]), Numbers.Grouped(pack.itemPrices[0])),
            (order.uiSP.Value, order.uiCASH.Value));

        order.OnClick_PurchaseAll();
        order.OnClick_PurchaseAll();
        const ushort unused = 0, thirtyDays = 30, permanent = 15000;
        var valueAndEnchantment = new byte[4];
        Assert.Equal([Request(KX_BUYARMS_REQ, helmet.OptionId(longer), unused)], Requests());
        SendFromLobby(KX_BUYARMS_ACK, Done, 5, thirtyDays, valueAndEnchantment, helmet.itemCode);
        AssertNoMessage();
        // The client asks for the new balance after each purchase, and orders the next piece after 0.1 seconds.
        Host.Run(0.15);
        Assert.Equal(["KX_CHECKBALANCE_REQ", Request(KX_BUYCASHITEM_REQ, pack.OptionId(0), unused)], Requests());
        SendFromLobby(KX_BUYARMS_ACK, Done, 6, permanent, valueAndEnchantment, pack.itemCode);
        AssertMessage(Texts.Purchase, Texts.ThanksForBuying);
        Host.Run(0.15);
        Assert.False(order.Owner.IsShown || IsWaiting);
    }

    [Fact]
    public void Coin_packs_are_ordered_together_if_there_is_enough_money()
    {
        Screens.Open<Popup_BuyCoupon>();
        var packs = Screens.GetOpen<Popup_BuyCoupon>()!;
        Requests();
        // The lists of packs with SP coins and with cash coins. The player has 1000 cash too little for these two.
        User.cash = 4000;
        packs.spDrop.Value = 2;
        packs.cashDrop.Value = 3;
        Assert.Equal("-1000", packs.uiRemainCash.Value);
        AssertMessage(PurchaseFailedTitle, NotEnoughCash);
        packs.OnClick_BuyCoupon();
        Assert.Empty(Requests());

        packs.cashDrop.Value = 1;
        packs.OnClick_BuyCoupon();
        const int capsuleCoin = 5, spPack = 243015, cashPack = 243037;
        Assert.Equal([Request(KX_BUY_COIN_REQ, capsuleCoin, spPack), Request(KX_BUY_COIN_REQ, capsuleCoin, cashPack)],
            Requests());
    }

    /// <summary>
    /// Only guns can be repaired. Rented items can't be sold, dismantled or enchanted. Flashbangs and costumes can
    /// only be dismantled. At the highest grade, 10, only the details of the enchantment remain.
    /// </summary>
    /// <param name="usable">
    /// Which buttons can be used: repair, sell, dismantle, enchant, details of the enchantment.
    /// </param>
    [Theory]
    [InlineData("SHRIKE 5", InfoType.DurableWeapon, 15000, 0, "11111")]
    [InlineData("SHRIKE 5", InfoType.DurableWeapon, 30, 0, "10000")]
    [InlineData("ADZE", InfoType.NormalWeapon, 15000, 10, "01101")]
    [InlineData("Flashbang", InfoType.NormalWeapon, 15000, 0, "00100")]
    [InlineData("TRAIL PACK", InfoType.Equipment, 15000, 0, "00100")]
    [InlineData("TRAIL PACK", InfoType.Equipment, 7, 0, "00000")]
    public void An_owned_item_shows_its_possible_actions(string name, InfoType kind, ushort days,
        byte grade, string usable)
    {
        const int durability = 4500, loadoutB = 1;
        Own(Serial, CodeOf(name), durability, days, grade);
        Popup_Info.Open().SetData(CodeOf(name), kind, isBuy: false, Serial, null, null, loadoutB);
        Host.Step();
        Assert.Equal(usable,
            string.Concat(Details.buttons.GetAllBelow<Button>().Select(button => button.CanUse ? 1 : 0)));
        Assert.Equal(ItemLook.Term(days), Details.uiPeriod.Value);
        Assert.Equal(kind == InfoType.DurableWeapon ? "45% Type - B" : null,
            Details.durabilitySet.IsShown ? $"{Details.durabilityText.Value} {Details.uiType.Value}" : null);
        Assert.False(Details.uiPrice.Owner.IsShown || Details.twoBtn.IsShown);
    }

    [Fact]
    public void A_booster_s_check_box_is_stored()
    {
        // The preference is 1 while the box is unchecked.
        const string key = "CHEK_BOOSTR_Potion Boost";
        Preferences.Set(key, 1);
        Popup_Info.Open().Booster_check.IsOn = true;
        const int potionBoost = 2;
        Details.Open_Booster_CheckBox(true, potionBoost);
        Assert.Equal((false, 1), (Details.Booster_check.IsOn, Preferences.GetInt(key)));
        Details.Booster_check.IsOn = true;
        Assert.Equal(0, Preferences.GetInt(key, -1));
    }
}
