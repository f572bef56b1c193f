using static Ironveil.Tests.Payload;

namespace Ironveil.Tests;

/// <summary>
/// Repairing, selling, dismantling, using and enchanting: the requests that the client sends, and how it handles the
/// answers.
/// </summary>
public class ItemActionTests : InventoryFixture
{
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
        (isAll ? Inventory.RepairAllWeapone : (Action)Row(1).TouchRepair)();
        var popup = Open<InventoryRepairPopup>();
        Assert.Equal(price, popup.CostText.Value);
        popup.TouchOK();
        for (var serial = 1; serial <= durations.Length; serial++)
        {
            Assert.Equal([$"{(isAll ? KX_PLATFORM_TOTAL_REPAIR_REQ : KX_REPAIRITEM_REQ)} {Hex(serial)}"], Requests());
            Assert.True(IsWaiting);
            SendFromLobby(KX_REPAIRITEM_ACK, (byte)1, serial);
            Host.Run(0.12);
        }

        Assert.Equal(["KX_CHECKBALANCE_REQ"], Requests());
        AssertMessage(1413, 1418);
        Assert.False(IsWaiting || popup.Owner.Active || Row(1).RepairImage.Active);
    }

    [Theory]
    [InlineData(0, "0 SP", 1)]
    [InlineData(1000, "450 SP", 0)]
    public void A_coupon_only_repairs_a_broken_weapon(int duration, string price, int requests)
    {
        Own(1, "A011", duration);
        User.GrantWebItem(ItemRules.RepairCoupon, ItemRules.Permanent);
        User.salary = 0;
        OpenInventory();
        Inventory.OpenReapir(1, null);
        var popup = Open<InventoryRepairPopup>();
        Assert.Equal((price, duration > 0), (popup.CostText.Value, popup.couponHint.Active));
        popup.TouchOK();
        Assert.Equal(requests, Requests().Count);
    }

    [Theory]
    [InlineData("repair", 1, 1413, 1417)]
    [InlineData("repair", 2, 1413, 1438)]
    [InlineData("all", 2, 1413, 1440)]
    [InlineData("sell", 1, 1421, 1427)]
    [InlineData("sell", 2, 1423, 1443)]
    [InlineData("sell", 3, 1423, 1443)]
    [InlineData("dismantle", 1, 1407, 1426)]
    [InlineData("dismantle", 2, 1407, 2662)]
    [InlineData("dismantle", 4, 2650, 2652)]
    [InlineData("dismantle", 5, 2650, 2663)]
    public void Impossible_actions_send_no_request(string action, int serial, int title, int text)
    {
        Own(1, "A011");
        Own(2, "A021", duration: 0, days: 7);
        Own(3, "A010");
        Own(4, "B001");
        Own(5, "B002", days: 7);
        User.kx_ware[1].iware[0] = 1;
        User.kx_character[0].equip_status[3] = 4;
        User.salary = 499;
        User.cash = 49;
        OpenInventory();

        Action<int, SceneObject?> open = action switch
        {
            "repair" => Inventory.OpenReapir,
            "sell" => Inventory.OpenSell,
            "dismantle" => Inventory.OpenDestory,
            _ => (_, _) => Inventory.RepairAllWeapone(),
        };
        open(serial, null);
        Screens.GetOpen<InventoryRepairPopup>()?.TouchOK();
        AssertMessage(title, text);
        Assert.Empty(Requests());
        Assert.Null(Screens.TopPopup());
    }

    [Theory]
    [InlineData(KX_SELLITEM_ACK, -2, 1423, 2910)]
    [InlineData(KX_REPAIRITEM_ACK, -1, 0, 0)]
    [InlineData(KX_REPAIRITEM_ACK, -5, 1413, 1439)]
    [InlineData(KX_REPAIRITEM_ACK, -8, 1413, 1417)]
    [InlineData(KX_REPAIRITEM_ACK, -9, 1413, 1419)]
    [InlineData(KX_SETITEMATTRIBUTE_ACK, -1, 1432, 1434)]
    [InlineData(KX_SETITEMATTRIBUTE_ACK, -90, 1432, 1619)]
    [InlineData(KX_PLATFORM_DECOMPOSITION_ACK, -1, 1407, 2655)]
    [InlineData(KX_PLATFORM_DECOMPOSITION_ACK, -3, 1407, 2657)]
    [InlineData(KX_PLATFORM_DECOMPOSITION_ACK, -7, 1407, 2658)]
    [InlineData(KX_ENCHANT_ACK, 3, 3600, 3604)]
    [InlineData(KX_ENCHANT_ACK, 5, 3600, 3606)]
    [InlineData(KX_ENCHANT_ACK, -1, 3600, 3607)]
    [InlineData(KX_ENCHANT_ACK, -4, 3600, 3610)]
    [InlineData(KX_ENCHANT_ACK, -6, 3600, 3611)]
    public void A_refusal_is_explained_and_leaves_no_busy_popup(Enum answer, int result, int title, int text)
    {
        Own(1, "A011", duration: 5000);
        OpenInventory();
        (answer switch
        {
            KX_SELLITEM_ACK => Row(1).TouchSell,
            KX_REPAIRITEM_ACK => Row(1).TouchRepair,
            _ => (Action)Row(1).TouchDestory,
        })();
        Wait();
        SendFromLobby(answer, answer switch
        {
            KX_PLATFORM_DECOMPOSITION_ACK => Of(1, result, 0),
            KX_ENCHANT_ACK => Of(result, (short)0, 1, 0),
            _ => Of(unchecked((byte)result), 1),
        });

        AssertMessage(title, text);
        Assert.Equal((false, 5000), (IsWaiting, User.kx_item[1].duration));
    }

    [Fact]
    public void Sold_and_dismantled_items_are_removed_for_good()
    {
        Own(1, "A011", grade: 3);
        Own(2, "B001");
        User.kx_character.Add(new KX_CHARACTER { ig_usn = 20, army = 2 });
        User.kx_character[1].equip_status[0] = 2;
        OpenInventory();

        Row(1).TouchSell();
        var price = int.Parse(ItemLook.Cell(CSVManager.CSVList.WeaponShopList, "A011", "RESELL_PRICE")!);
        Assert.Equal($"{price * 115 / 100} SP", Open<InventorySellPopup>().SellText.Value);
        Open<InventorySellPopup>().GetInfo(1, Row(1).Owner, 1000);
        Assert.Equal("1150 SP", Open<InventorySellPopup>().SellText.Value);
        Open<InventorySellPopup>().TouchOK();
        // The back key doesn't cancel the request.
        Open<InventorySellPopup>().OnClose();
        SendFromLobby(KX_SELLITEM_ACK, (byte)1);
        AssertMessage(1423, 1424);
        Host.Run(0.1);
        Assert.True(Inventory.OpenShopItem.Active);

        Inventory.OpenMenu(2);
        Row(2).TouchDestory();
        Assert.EndsWith(": 2", Open<InventoryDestoryPopup>().EquitMentText.Value);
        Open<InventoryDestoryPopup>().TouchOK();
        SendFromLobby(KX_PLATFORM_DECOMPOSITION_ACK, 2, 1, 3);
        Assert.False(Open<Popup_Result_DecompositionUI>().isWeapon);
        Assert.EndsWith(": 3", Open<Popup_Result_DecompositionUI>().Info.Value);
        Inventory.TouchCostume();
        Assert.Equal(["KX_SELLITEM_REQ " + Hex(1), "KX_PLATFORM_DECOMPOSITION_REQ " + Hex(2)], Requests());
        Assert.Equal((0, 0, 0L), (Listed.Length, User.kx_item.Count, User.kx_character[1].equip_status[0]));
    }

    [Fact]
    public void Opening_a_box_does_not_remove_its_contents()
    {
        User.kx_webitem.Clear();
        Hold(4200, 1);
        Hold(5001, 1);
        User.SpendWebItem(4200);
        OpenInventory(3);
        Row(5001).TouchUes();

        // The weapon list is rebuilt before the answer arrives.
        SendFromLobby(KX_REWARDITEM_NOTICE, (ushort)0, (byte)0, 15000, 4200u);
        SendFromLobby(KX_REWARDITEM_NOTICE, (ushort)0, (byte)1, 14, "A012", 77, (byte)0);
        SendFromLobby(KX_SETITEMATTRIBUTE_ACK, (byte)1);
        Assert.Equal([4200u], User.kx_webitem.Keys);
    }

    [Fact]
    public void Several_consumables_are_used_one_after_the_other()
    {
        Hold(4200, 4);
        OpenInventory(3);
        Row(4200).TouchUes();
        var popup = Open<Popup_ItemUse>();
        popup.OnTouchingOKButton();
        Host.Run(1.2);
        Assert.Equal("2", popup.CountText.Value);
        Host.Run(1);
        popup.OffTouchingOKButton();
        popup.countButtonTouch(false);
        popup.useButtonTouch();
        for (var left = 3; left > 0; left--)
        {
            AssertMessage(0, 0);
            Assert.Equal(["KX_SETITEMATTRIBUTE_REQ " + Hex((ushort)4200, "1")], Requests());
            SendFromLobby(KX_SETITEMATTRIBUTE_ACK, (byte)1);
            Assert.Equal($"X {left}", Row(4200).ItemCount.Value);
        }

        AssertMessage(1432, 1433);
        User.supplybox_key = 500;
        Row(4200).TouchUes();
        AssertMessage(18, 1460);
        Assert.Empty(Requests());
    }

    [Theory]
    [InlineData(1, 10, 3612)]
    [InlineData(0, 9, 3613)]
    [InlineData(4, 8, 3614)]
    public void An_enchant_attempt_uses_one_kit_and_shows_the_result_after_three_seconds(int result,
        byte grade, int title)
    {
        Own(1, "A031", grade: 9);
        Own(2, "A031", grade: 10);
        Own(3, "A031", days: 7);
        Own(4, "A039");
        Hold(1260, 1);
        OpenInventory();
        // The kit selected last time must be cleared.
        Screens.Open<Popup_Enchant>(weaponType.MeleeWeapon)!.OnClose();
        Screens.Open<Popup_Enchant>(weaponType.SniperRifle, 1);
        var popup = Open<Popup_Enchant>();
        Assert.Equal([1], popup.UseWeaponList.Select(w => w.iasn));
        Assert.Equal(["9", "10"], popup.WeaponInfo.Select(panel => panel.EnchantLV.Value));

        popup.DoEnchant();
        SendFromLobby(KX_ENCHANT_ACK, result, grade, (byte)0, 1, 0);
        popup.DoEnchant();
        Assert.Equal(["KX_ENCHANT_REQ " + Hex(1, (ushort)1260, (byte)0)], Requests());
        Host.Run(2.9);
        Assert.Equal((false, "Upgrade Kit : 0"), (popup.EnchantResult.Active, popup.WeaponKitPics.Value));
        Host.Run(0.2);
        Assert.Equal((true, UIBase.GetLanguageText(title)),
            (popup.EnchantResult.Active, popup.EnchantrexultTitle.Value));
        Assert.Equal($" + {grade} HERON 50", Row(1).ItemName.Value);

        Host.Run(10);
        popup.DoEnchant();
        AssertMessage(3600, 3618);

        // No weapon can use this kit.
        popup.Drop.Value = 1;
        popup.Touch_Arrow(true);
        popup.DoEnchant();
        Assert.Equal((false, 0), (popup.enchantButton.Interactable, Requests().Count));
    }
}
