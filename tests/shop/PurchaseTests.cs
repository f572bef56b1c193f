namespace Ironveil.Tests;

/// <summary>The popups for buying: what they send, and how they handle the answers.</summary>
public class PurchaseTests : ShopFixture
{
    static void Offer(eShopType tab, string name)
    {
        Shop.Choose(tab);
        var details = Popup_Info.Open();
        if (tab == eShopType.Character)
            details.SetData(Shop.CharacterShop.originItemList.Single(i => i.itemName == name), false);
        else if (tab == eShopType.Weapon)
            details.SetData(Shop.WeaponShop.originItemList.Single(i => i.itemName == name), false);
        else if (tab == eShopType.Item)
            details.SetData(Shop.ItemShop.itemList.Single(i => i.itemName == name), false);
        else
            details.SetData(Shop.CashShop.itemList.Single(i => i.itemName == name), false);
    }

    [Fact]
    public void Each_type_of_item_has_its_own_request()
    {
        const ushort none = 0;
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
            (eShopType.Money, "SP CAPSULE COIN X5", 0, Request(KX_BUY_COIN_REQ, 5, 243015)),
            (eShopType.Money, "SUPPLY BOX COIN X1", 0, Request(KX_BUY_COIN_REQ, 6, 252166)),
            (eShopType.Money, "5000 SP", 0, Request(KX_PLATFORM_BUYDIRECTMONEY_REQ, 2, 241002)),
        ];
        foreach (var (tab, name, option, sent) in cases)
        {
            Offer(tab, name);
            Requests();
            Details.OnClick_PeriodBuy(option);
            Assert.Equal([sent], Requests());
            Assert.True(IsWaiting);
            Screens.StopWaiting();
            Details.OnClose();
        }

        // A discount counts on every tab, and a booster is also sold outside the shop.
        var booster = Shop.ItemShop.itemList[0];
        foreach (var (isDiscount, message) in new (bool, Enum)[] { (true, KX_PLATFORM_DISCOUNT_ITEM_BUY_REQ),
            (false, KX_BUYSPITEM_REQ) })
        {
            Popup_Info.Open().SetData(booster, isDiscount);
            Requests();
            Details.OnClick_Buy();
            Assert.Equal([Request(message, 300000)], Requests());
            Details.OnClose();
            Shop.OnClose();
        }
    }

    [Theory]
    [InlineData("SHRIKE 5", 1164)]
    [InlineData("SHRIKE 5 FROST", 1163)]
    public void Too_little_money_is_reported_before_anything_is_sent(string weapon, int reason)
    {
        OpenShop(eShopType.Weapon);
        Offer(eShopType.Weapon, weapon);
        User.salary = 4799;
        User.cash = 2399;
        Details.OnClick_Buy();
        Assert.Empty(Requests());
        Assert.False(IsWaiting);
        AssertMessage(12, reason);
    }

    [Theory]
    [InlineData(KX_BUYCHARACTER_ACK, 2, 1168)]
    [InlineData(KX_BUYARMS_ACK, -4, 1172)]
    [InlineData(KX_BUYDIRECTUSECASHITEM_ACK, -3, 1171)]
    [InlineData(KX_BUYDIRECTUSECASHITEM_ACK, -5, 1179)]
    [InlineData(KX_BUY_COIN_ACK, 0, 0)]
    public void A_refusal_is_explained_and_closes_the_busy_popup_even_for_a_package(Enum answer, int result, int reason)
    {
        OpenShop();
        Offer(eShopType.Money, "DUNE PATROL PACK");
        Details.OnClick_Buy();
        SendFromLobby(answer, (byte)result, 0);
        Assert.False(IsWaiting);
        Assert.Equal(TLanguageManager.GetText(1167) + (reason == 0 ? "" : "\n" + TLanguageManager.GetText(reason)),
            Screens.GetOpen<TextUI>()!.text.Value);
    }

    [Theory]
    [InlineData("DOUBLE WINCHESTER", 14, 23)]
    [InlineData("BERETTAM92F", 0, 17)]
    [InlineData("BERETTA GOLD", 0, 20)]
    public void Enchant_sparks_match_the_shape_of_an_owned_pistol(string name, float turn, float width)
    {
        Game_Optione.instance.EnchantEffectValue = 1;
        var code = CodeOf("WREN 9 DUNE");
        var details = Popup_Info.Open();
        CSVManager.instance.GetCSV(CSVManager.CSVList.WeaponShopList)!.First(row =>
            row["ITEMCODE"] == code)["NAME"] = name;
        Own(5, code, grade: 3);
        details.SetData(code, InfoType.DurableWeapon, false, 5, null, null, -1);
        var sparks = (UiRect)Assert.Single(details.Enchant_Position.Transform.Children);
        Assert.Equal((turn, width / 37), (sparks.LocalEuler.Z, sparks.Size.X / ((UiRect)sparks.Parent!).Size.X),
            (a, b) => MathF.Abs(a.Item1 - b.Item1) + MathF.Abs(a.Item2 - b.Item2) < 0.01f);
    }

    [Fact]
    public void Buying_an_owned_weapon_again_renews_it_and_keeps_its_level()
    {
        var code = CodeOf("KESTREL 7 PINE");
        Own(5, code, duration: 10, days: 3, grade: 4);
        OpenShop();
        Offer(eShopType.Weapon, "KESTREL 7 PINE");
        Assert.Equal(("900 / 7D", "2,700 / 30D", true),
            (Details.ui7dBtn.Value, Details.ui30dBtn.Value, Details.threeBtn.IsShown));
        Details.OnClick_PeriodBuy(0);
        SendFromLobby(KX_BUYARMS_ACK, (byte)1, 5, (ushort)10, new byte[] { 1, 2, 3, 4 }, code);
        SendFromLobby(KX_BUYARMS_ACK, (byte)1, 6, (ushort)30, new byte[] { 1, 2, 3, 4 }, "A018");
        Assert.Equal(
            ["5 10000 10 0 4 0 0", "6 10000 30 1 2 3 4"],
            User.kx_item.Values.Select(i =>
                $"{i.iasn} {i.duration} {i.timeleft} {i.itemvalue} {i.enchant_grade} {i.enchant_grade2} {i.enchant_type}"));
        Assert.False(IsWaiting || Screens.IsOpen<Popup_Info>());
        AssertMessage(2014, 1166);
    }

    [Fact]
    public void An_outfit_is_ordered_piece_by_piece_with_one_message_at_the_end()
    {
        OpenShop(eShopType.Character);
        foreach (var name in new[] { "FIELD HELMET", "TRAIL BOOTS", "TRAIL PACK" })
            Shop.CharacterShop.SelectItem(CodeOf(name), false, false);

        Shop.CharacterShop.OnClick_AllBuy();
        var order = Screens.GetOpen<Popup_PurchaseAll>()!;
        order.itemObjArr[1].OnClick_Minus();
        order.itemObjArr[0].OnClick_Period(1);
        order.itemObjArr[0].OnClick_Period(1);
        var helmet = order.itemsInfo[0];
        var pack = order.itemsInfo[1];
        Assert.Equal((Numbers.Grouped(helmet.itemPrices[1]), Numbers.Grouped(pack.itemPrices[0])),
            (order.uiSP.Value, order.uiCASH.Value));

        order.OnClick_PurchaseAll();
        order.OnClick_PurchaseAll();
        Assert.Equal([Request(KX_BUYARMS_REQ, helmet.OptionId(1), (ushort)0)], Requests());
        SendFromLobby(KX_BUYARMS_ACK, (byte)1, 5, (ushort)30, new byte[4], helmet.itemCode);
        AssertNoMessage();
        Host.Run(0.15);
        Assert.Equal(["KX_CHECKBALANCE_REQ", Request(KX_BUYCASHITEM_REQ, pack.OptionId(0), (ushort)0)], Requests());
        SendFromLobby(KX_BUYARMS_ACK, (byte)1, 6, (ushort)15000, new byte[4], pack.itemCode);
        AssertMessage(2014, 1166);
        Host.Run(0.15);
        Assert.False(order.Owner.IsShown || IsWaiting);
    }

    [Fact]
    public void Coin_packs_are_ordered_together_if_there_is_enough_money()
    {
        Screens.Open<Popup_BuyCoupon>();
        var packs = Screens.GetOpen<Popup_BuyCoupon>()!;
        Requests();
        User.cash = 4000;
        packs.spDrop.Value = 2;
        packs.cashDrop.Value = 3;
        Assert.Equal("-1000", packs.uiRemainCash.Value);
        AssertMessage(12, 1163);
        packs.OnClick_BuyCoupon();
        Assert.Empty(Requests());

        packs.cashDrop.Value = 1;
        packs.OnClick_BuyCoupon();
        Assert.Equal([Request(KX_BUY_COIN_REQ, 5, 243015), Request(KX_BUY_COIN_REQ, 5, 243037)], Requests());
    }

    /// <param name="usable">Which buttons can be used: repair, sell, dismantle, enchant, details.</param>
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
        Own(5, CodeOf(name), 4500, days, grade);
        Popup_Info.Open().SetData(CodeOf(name), kind, false, 5, null, null, 1);
        Host.Step();
        Assert.Equal(usable,
            string.Concat(Details.buttons.GetAllBelow<Button>().Select(button => button.CanUse ? 1 : 0)));
        Assert.Equal(ItemLook.Term(days), Details.uiPeriod.Value);
        Assert.Equal(kind == InfoType.DurableWeapon ? "45% Type - B" : null,
            Details.durabilitySet.IsShown ? $"{Details.durabilityText.Value} {Details.uiType.Value}" : null);
        Assert.False(Details.uiPrice.Owner.IsShown || Details.twoBtn.IsShown);
    }

    [Fact]
    public void A_booster_s_check_box_turns_its_reminder_off_and_on()
    {
        const string key = "CHEK_BOOSTR_Potion Boost";
        Preferences.Set(key, 1);
        Popup_Info.Open().Booster_check.IsOn = true;
        Details.Open_Booster_CheckBox(true, 2);
        Assert.Equal((false, 1), (Details.Booster_check.IsOn, Preferences.GetInt(key)));
        Details.Booster_check.IsOn = true;
        Assert.Equal(0, Preferences.GetInt(key, -1));
    }
}
