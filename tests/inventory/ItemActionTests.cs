using static Ironveil.Tests.Payload;

namespace Ironveil.Tests;

/// <summary>
/// Repairing, selling, dismantling, using and enchanting: the requests that the client sends, and how it handles the
/// answers.
/// </summary>
public class ItemActionTests : InventoryFixture
{
    /// <summary>The numbers of the titles of messages.</summary>
    const int Repair = 1413, InUse = 1421, Sell = 1423, Use = 1432, DismantleWeapon = 1407, DismantleCostume = 2650,
        Upgrade = 3600;

    /// <summary>The numbers of the texts of messages.</summary>
    const int Undamaged = 1417, Repaired = 1418, CantBeRepaired = 1419, RepairFailed = 1439, TooLittleSp = 1438,
        TooLittleCash = 1440, RemoveWeapon = 1426, RemoveWeaponToSell = 1427, TakeOffCostume = 2652, Sold = 1424,
        CantBeSold = 1443, SaleFailed = 2910, OnlyPermanentWeapons = 2662, OnlyPermanentCostumes = 2663,
        ItemNotOwned = 2655, TooManyCoins = 2657, DismantlingFailed = 2658, Used = 1433, UseFailed = 1434,
        NotNow = 1619, TooManyKeys = 1460, WrongKit = 3604, AtTopLevel = 3606, WeaponNotOwned = 3607,
        MustBeRepaired = 3610, UpgradeFailed = 3611, NoKits = 3618;

    /// <summary>The serial numbers of the items for actions that are impossible.</summary>
    const int EquippedRifle = 1, BrokenRental = 2, Grenade = 3, WornCostume = 4, RentedCostume = 5;

    const int UpgradeKit = 1260, SupplyKey = 4200, Crate = 5001;

    /// <summary>The menus of the inventory.</summary>
    const int CostumeMenu = 2, ConsumableMenu = 3;

    /// <summary>The result of successful requests.</summary>
    const byte Done = 1;

    /// <summary>
    /// One weapon costs 50 SP for each full 1000 points of missing durability. All weapons together cost 1 cash for
    /// each 200 points, rounded up.
    /// </summary>
    [Theory]
    [InlineData("0 SP", 9500)]
    [InlineData("500 SP", 0)]
    [InlineData("11 CP", 9000, 8800)]
    [InlineData("8 CP", 9000, 9500)]
    public void A_repair_shows_its_price_and_ends_with_the_last_weapon(string price, params int[] durations)
    {
        for (var i = 0; i < durations.Length; i++)
            Own(i + 1, "A011", durations[i]);

        OpenInventory();
        var isAll = durations.Length > 1;
        if (isAll)
            Inventory.RepairAllWeapone();
        else
            Row(1).TouchRepair();

        var popup = Open<InventoryRepairPopup>();
        Assert.Equal(price, popup.CostText.Value);
        popup.TouchOK();
        for (var serial = 1; serial <= durations.Length; serial++)
        {
            var request = isAll ? "KX_PLATFORM_TOTAL_REPAIR_REQ" : "KX_REPAIRITEM_REQ";
            Assert.Equal([$"{request} {Hex(serial)}"], Requests());
            Assert.True(IsWaiting);
            SendFromLobby(KX_REPAIRITEM_ACK, Done, serial);
            Host.Run(0.12);
        }

        Assert.Equal(["KX_CHECKBALANCE_REQ"], Requests());
        AssertMessage(Repair, Repaired);
        Assert.False(IsWaiting || popup.Owner.Active || Row(1).RepairImage.Active);
    }

    [Theory]
    [InlineData(0, "500 SP", 1)]
    [InlineData(1000, "450 SP", 0)]
    public void A_coupon_only_repairs_a_broken_weapon(int duration, string price, int requests)
    {
        Own(1, "A011", duration);
        User.GrantWebItem(ItemRules.RepairCoupon, ItemRules.Permanent);
        User.salary = 0;
        OpenInventory();
        Inventory.OpenReapir(1, null);
        var popup = Open<InventoryRepairPopup>();
        Assert.Equal((price, true), (popup.CostText.Value, popup.couponHint.Active));
        popup.TouchOK();
        Assert.Equal(requests, Requests().Count);
    }

    [Theory]
    [InlineData("repair", EquippedRifle, Repair, Undamaged)]
    [InlineData("repair", BrokenRental, Repair, TooLittleSp)]
    [InlineData("repair all", BrokenRental, Repair, TooLittleCash)]
    [InlineData("sell", EquippedRifle, InUse, RemoveWeaponToSell)]
    [InlineData("sell", BrokenRental, Sell, CantBeSold)]
    [InlineData("sell", Grenade, Sell, CantBeSold)]
    [InlineData("dismantle", EquippedRifle, DismantleWeapon, RemoveWeapon)]
    [InlineData("dismantle", BrokenRental, DismantleWeapon, OnlyPermanentWeapons)]
    [InlineData("dismantle", WornCostume, DismantleCostume, TakeOffCostume)]
    [InlineData("dismantle", RentedCostume, DismantleCostume, OnlyPermanentCostumes)]
    public void Impossible_actions_send_no_request(string action, int serial, int title, int text)
    {
        Own(EquippedRifle, "A011");
        Own(BrokenRental, "A021", duration: 0, days: 7);
        Own(Grenade, "A010");
        Own(WornCostume, "B001");
        Own(RentedCostume, "B002", days: 7);
        User.kx_ware[1].iware[LoadoutRules.Primary] = EquippedRifle;
        User.kx_character[0].equip_status[3] = WornCostume;
        // One SP and one cash less than the repair of a broken weapon costs.
        User.salary = 499;
        User.cash = 49;
        OpenInventory();

        Action<int, SceneObject?> open = action switch
        {
            "repair" => Inventory.OpenReapir,
            "sell" => Inventory.OpenSell,
            "dismantle" => Inventory.OpenDestory,
            "repair all" => (_, _) => Inventory.RepairAllWeapone(),
            _ => throw new ArgumentException(action),
        };
        open(serial, null);
        Screens.GetOpen<InventoryRepairPopup>()?.TouchOK();
        AssertMessage(title, text);
        Assert.Empty(Requests());
        Assert.Null(Screens.TopPopup());
    }

    [Theory]
    [InlineData(KX_SELLITEM_ACK, -2, Sell, SaleFailed)]
    // This refusal has no message.
    [InlineData(KX_REPAIRITEM_ACK, -1, 0, NoMessage)]
    [InlineData(KX_REPAIRITEM_ACK, -5, Repair, RepairFailed)]
    [InlineData(KX_REPAIRITEM_ACK, -8, Repair, Undamaged)]
    [InlineData(KX_REPAIRITEM_ACK, -9, Repair, CantBeRepaired)]
    [InlineData(KX_SETITEMATTRIBUTE_ACK, -1, Use, UseFailed)]
    [InlineData(KX_SETITEMATTRIBUTE_ACK, -90, Use, NotNow)]
    [InlineData(KX_PLATFORM_DECOMPOSITION_ACK, -1, DismantleWeapon, ItemNotOwned)]
    [InlineData(KX_PLATFORM_DECOMPOSITION_ACK, -3, DismantleWeapon, TooManyCoins)]
    [InlineData(KX_PLATFORM_DECOMPOSITION_ACK, -7, DismantleWeapon, DismantlingFailed)]
    [InlineData(KX_ENCHANT_ACK, 3, Upgrade, WrongKit)]
    [InlineData(KX_ENCHANT_ACK, 5, Upgrade, AtTopLevel)]
    [InlineData(KX_ENCHANT_ACK, -1, Upgrade, WeaponNotOwned)]
    [InlineData(KX_ENCHANT_ACK, -4, Upgrade, MustBeRepaired)]
    [InlineData(KX_ENCHANT_ACK, -6, Upgrade, UpgradeFailed)]
    public void A_refusal_is_explained_and_leaves_no_busy_popup(Enum answer, int result, int title, int text)
    {
        const int weapon = 1, durability = 5000;
        Own(weapon, "A011", durability);
        OpenInventory();
        // Answers about using and upgrading need no popup, so any will do.
        Action openPopup = answer switch
        {
            KX_SELLITEM_ACK => Row(weapon).TouchSell,
            KX_REPAIRITEM_ACK => Row(weapon).TouchRepair,
            _ => Row(weapon).TouchDestory,
        };
        openPopup();
        Wait();
        const int coins = 0, unused = 0;
        const byte level = 0, unusedByte = 0;
        SendFromLobby(answer, answer switch
        {
            KX_PLATFORM_DECOMPOSITION_ACK => Of(weapon, result, coins),
            KX_ENCHANT_ACK => Of(result, level, unusedByte, weapon, unused),
            _ => Of(unchecked((byte)result), weapon),
        });

        AssertMessage(title, text);
        Assert.Equal((false, durability), (IsWaiting, User.kx_item[weapon].duration));
    }

    [Fact]
    public void Sold_and_dismantled_items_are_removed_for_good()
    {
        const int rifle = 1, helmet = 2;
        Own(rifle, "A011", grade: 3);
        Own(helmet, "B001");
        // Another character wears the helmet.
        User.kx_character.Add(new KX_CHARACTER { ig_usn = 20, army = 2 });
        User.kx_character[1].equip_status[0] = helmet;
        OpenInventory();

        // Level 3 adds 15 percent.
        Row(rifle).TouchSell();
        var price = int.Parse(ItemLook.Cell(CSVManager.CSVList.WeaponShopList, "A011", "RESELL_PRICE")!);
        Assert.Equal($"{price * 115 / 100} SP", Open<InventorySellPopup>().SellText.Value);
        Open<InventorySellPopup>().GetInfo(rifle, Row(rifle).Owner, 1000);
        Assert.Equal("1150 SP", Open<InventorySellPopup>().SellText.Value);
        Open<InventorySellPopup>().TouchOK();
        // The back key doesn't cancel the request.
        Open<InventorySellPopup>().OnClose();
        SendFromLobby(KX_SELLITEM_ACK, Done);
        AssertMessage(Sell, Sold);
        Host.Run(0.1);
        // The list of weapons is empty now, and offers the way to the shop instead.
        Assert.True(Inventory.OpenShopItem.Active);

        // The question names the usual coin, and the result those that the server has paid.
        const int result = 1, paidCoins = 3;
        Inventory.OpenMenu(CostumeMenu);
        Row(helmet).TouchDestory();
        Assert.EndsWith(": 1", Open<InventoryDestoryPopup>().EquitMentText.Value);
        Open<InventoryDestoryPopup>().TouchOK();
        SendFromLobby(KX_PLATFORM_DECOMPOSITION_ACK, helmet, result, paidCoins);
        Assert.False(Open<Popup_Result_DecompositionUI>().isWeapon);
        Assert.EndsWith($": {paidCoins}", Open<Popup_Result_DecompositionUI>().Info.Value);
        Inventory.TouchCostume();
        Assert.Equal(["KX_SELLITEM_REQ " + Hex(rifle), "KX_PLATFORM_DECOMPOSITION_REQ " + Hex(helmet)], Requests());
        Assert.Empty(Listed);
        Assert.Empty(User.kx_item);
        Assert.Equal(0, User.kx_character[1].equip_status[0]);
    }

    [Fact]
    public void A_sold_weapon_disappears_even_if_another_one_arrives_before_the_answer()
    {
        const int sold = 1, given = 2;
        Own(sold, "A021");
        OpenInventory();
        Row(sold).TouchSell();
        Open<InventorySellPopup>().TouchOK();
        // It is listed before the other one.
        Own(given, "A011");
        Inventory.InventoryRenew();
        SendFromLobby(KX_SELLITEM_ACK, Done);
        Host.Run(0.1);
        Assert.Equal([given], Listed);
    }

    [Fact]
    public void A_sold_weapon_disappears_from_a_long_list_that_is_being_filled_again()
    {
        const int count = 60, sold = 50;
        for (var serial = 1; serial <= count; serial++)
            Own(serial, "A021");

        OpenInventory();
        Row(sold).TouchSell();
        Open<InventorySellPopup>().TouchOK();
        Inventory.InventoryRenew();
        SendFromLobby(KX_SELLITEM_ACK, Done);
        Host.Run(0.2);
        Assert.Equal(Enumerable.Range(1, count).Where(serial => serial != sold),
            Inventory.Rows.Select(row => row.iasn).Order());
    }

    [Fact]
    public void A_sold_weapon_disappears_even_if_the_player_has_chosen_a_shorter_list_before_the_answer()
    {
        const int rifle = 1, soldPistol = 2;
        Own(rifle, "A011");
        Own(soldPistol, "A034");
        OpenInventory();
        Row(soldPistol).TouchSell();
        Open<InventorySellPopup>().TouchOK();
        Inventory.StartScrollerBarSet((int)InventoryTab.Secondaries);
        Assert.Equal([soldPistol], Listed);
        SendFromLobby(KX_SELLITEM_ACK, Done);
        Host.Run(0.1);
        Assert.Empty(Listed);
    }

    [Fact]
    public void Opening_a_box_does_not_remove_its_contents()
    {
        const ushort unused = 0;
        const byte consumable = 0, weapon = 1, level = 0;
        const int permanent = 15000, days = 14, serial = 77;
        User.kx_webitem.Clear();
        Hold(SupplyKey, 1);
        Hold(Crate, 1);
        // The player had keys before the box, but has just used the last one.
        User.SpendWebItem(SupplyKey);
        OpenInventory(ConsumableMenu);
        Row(Crate).TouchUes();

        // The answer uses up what the clicked row shows by then. Before it arrives, the notice about the weapon fills
        // all rows again. So the new key must be listed below the box, not in its old place above it.
        SendFromLobby(KX_REWARDITEM_NOTICE, unused, consumable, permanent, SupplyKey);
        SendFromLobby(KX_REWARDITEM_NOTICE, unused, weapon, days, "A012", serial, level);
        SendFromLobby(KX_SETITEMATTRIBUTE_ACK, Done);
        Assert.Equal([(uint)SupplyKey], User.kx_webitem.Keys);
    }

    /// <summary>A box with a weapon for some days. If the player already has it, the time is added.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(14)]
    public void A_box_shows_the_days_that_it_adds(int daysBefore)
    {
        const int serial = 77, days = 23;
        const byte value = 1, unused = 0;
        if (daysBefore > 0)
            User.GrantItem(serial, "A012", (ushort)daysBefore, value, hasFullDurability: true);

        OpenInventory(ConsumableMenu);
        SendFromLobby(KX_BUYARMS_ACK, Done, serial, (ushort)(daysBefore + days), value, unused, unused, unused, "A012");
        Assert.Contains($"{days} ", Open<Popup_RewardResultMessageUI>().itemText.Value);
        Assert.Equal(daysBefore + days, User.kx_item[serial].timeleft);
    }

    [Fact]
    public void Several_consumables_are_used_one_after_the_other()
    {
        Hold(SupplyKey, 4);
        OpenInventory(ConsumableMenu);
        Row(SupplyKey).TouchUes();

        // A held plus button counts slowly at first, then up to the 4 pieces that the player owns.
        var popup = Open<Popup_ItemUse>();
        popup.OnTouchingOKButton();
        Host.Run(1.2);
        Assert.Equal("2", popup.CountText.Value);
        Host.Run(1);
        popup.OffTouchingOKButton();
        popup.countButtonTouch(isAdd: false);
        popup.useButtonTouch();
        for (var left = 3; left > 0; left--)
        {
            AssertNoMessage();
            Assert.Equal(["KX_SETITEMATTRIBUTE_REQ " + Hex((ushort)SupplyKey, "1")], Requests());
            SendFromLobby(KX_SETITEMATTRIBUTE_ACK, Done);
            Assert.Equal($"X {left}", Row(SupplyKey).ItemCount.Value);
        }

        AssertMessage(Use, Used);
        User.supplybox_key = ItemRules.MaxKeys;
        Row(SupplyKey).TouchUes();
        AssertMessage(Texts.Notice, TooManyKeys);
        Assert.Empty(Requests());
    }

    /// <summary>The weapon has level 9 at first. The cases are a success, a failure, and a lower level.</summary>
    [Theory]
    [InlineData(1, 10, 3612)]
    [InlineData(0, 9, 3613)]
    [InlineData(4, 8, 3614)]
    public void An_enchant_attempt_uses_one_kit_and_shows_the_result_after_three_seconds(int result,
        byte grade, int title)
    {
        // The others are at the highest level, rented, or a knife, which needs another kit.
        const int rifle = 1;
        Own(rifle, "A031", grade: 9);
        Own(2, "A031", grade: 10);
        Own(3, "A031", days: 7);
        Own(4, "A039");
        Hold(UpgradeKit, 1);
        OpenInventory();
        // The kit selected last time must be cleared.
        Screens.Open<Popup_Enchant>(weaponType.MeleeWeapon)!.OnClose();
        Screens.Open<Popup_Enchant>(weaponType.SniperRifle, rifle);
        var popup = Open<Popup_Enchant>();
        Assert.Equal([rifle], popup.UseWeaponList.Select(w => w.iasn));
        Assert.Equal(["9", "10"], popup.WeaponInfo.Select(panel => panel.EnchantLV.Value));

        const byte unusedByte = 0;
        const int unused = 0;
        popup.DoEnchant();
        SendFromLobby(KX_ENCHANT_ACK, result, grade, unusedByte, rifle, unused);
        // A second click during the animation does nothing.
        popup.DoEnchant();
        Assert.Equal(["KX_ENCHANT_REQ " + Hex(rifle, (ushort)UpgradeKit, unusedByte)], Requests());
        Host.Run(2.9);
        Assert.Equal((false, "Upgrade Kit : 0"), (popup.EnchantResult.Active, popup.WeaponKitPics.Value));
        Host.Run(0.2);
        Assert.Equal((true, UIBase.GetLanguageText(title)),
            (popup.EnchantResult.Active, popup.EnchantrexultTitle.Value));
        Assert.Equal($" + {grade} HERON 50", Row(rifle).ItemName.Value);

        // The result closes after ten seconds or with the back key. The only kit has been used.
        if (result == 1)
            popup.OnBackKey();
        else
            Host.Run(10);

        Assert.Equal((true, false), (popup.Owner.IsShown, popup.EnchantResult.Active));
        popup.DoEnchant();
        AssertMessage(Upgrade, NoKits);

        // The second kit is for pistols. The player has none, so the arrow and the button do nothing.
        popup.Drop.Value = 1;
        popup.Touch_Arrow(true);
        popup.DoEnchant();
        Assert.Equal((false, 0), (popup.enchantButton.Interactable, Requests().Count));
    }
}
