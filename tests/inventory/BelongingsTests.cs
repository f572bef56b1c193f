using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>Uses the inventory against the local server and checks that all changes are kept.</summary>
public class BelongingsTests : SignedInFixture
{
    /// <summary>The menus of the inventory.</summary>
    const int Weapons = 0, Characters = 1, Costumes = 2;

    const int UpgradeKit = 1260, ExtraLoadouts = (int)LoadoutRules.ExtraItem, RepairCoupon = 4136,
        MonthPackage = 252633;

    void OpenInventory(int menu)
    {
        Screens.CloseIfOpen(eUItype.TextUI);
        Screens.Open<InventoryUI>();
        Inventory.OpenMenu(menu);
        Host.Run(0.1);
    }

    static Item_Inentory Row(string code) => Inventory.Rows.Last(row => row.itemCode == code);

    string CodeIn(int loadout, int slot) => User.kx_item.GetValueOrDefault(User.kx_ware[loadout].iware[slot]).itemcode;

    [Fact]
    public void Equipped_enchanted_and_worn_items_survive_a_restart_until_they_expire()
    {
        const int woman = 2, emblem = 3, title = 9, loadoutD = 3;
        const string sniperRifle = "A031", cap = "B003";
        Give(Goods.Item(sniperRifle), Goods.Item(cap, days: 7), Goods.Character(woman),
            Goods.Consumable(UpgradeKit, 2), Goods.Timed(ExtraLoadouts, 7), Goods.Emblem(emblem), Goods.Title(title));
        Enter();
        OpenInventory(Weapons);
        // From loadout A back to the last one, D.
        Inventory.ChangeType(add: false);
        Row(sniperRifle).TouchItem();
        var enchant = Screens.Open<Popup_Enchant>(weaponType.SniperRifle)!;
        enchant.DoEnchant();
        Settle();
        enchant.OnClose();
        Assert.Equal(" + 1 HERON 50", Inventory.ButtonNames[0].Value);
        OpenInventory(Characters);
        Row($"{woman}").TouchItem();
        OpenInventory(Costumes);
        Row(cap).TouchItem();
        Inventory.OnClose();
        var emblems = Screens.Open<EmbleUI>()!;
        emblems.TouchEmblem(emblem, true);
        emblems.TouchTitle(title, true);
        emblems.OnClose();
        Settle();
        AssertAgreed();

        Restart(days: 6);
        Enter();
        Assert.Equal(sniperRifle, CodeIn(loadoutD, LoadoutRules.Primary));
        var enchanted = User.kx_item[User.kx_ware[loadoutD].iware[LoadoutRules.Primary]];
        Assert.Equal(1, enchanted.enchant_grade);
        Assert.Equal(woman, User.MainCharacter!.Value.army);
        Assert.Equal([cap], EquipManager.GetLobbyCloth());
        Assert.Equal((emblem, title), (User.current_emblem_define_id, User.current_title_define_id));

        // On the eighth day, the cap and the extra loadouts have expired.
        Restart(days: 2);
        Enter();
        Assert.Empty(EquipManager.GetLobbyCloth());
        Assert.Equal((LoadoutRules.DefaultCount, LoadoutRules.DefaultCount),
            (User.kx_ware.Count, FromServer(() => Account.Loadouts.Count)));
        AssertAgreed();
    }

    /// <summary>The server answers the purchase with the outfits of all characters.</summary>
    [Fact]
    public void Buying_a_character_keeps_the_outfit_that_was_just_chosen_in_the_inventory()
    {
        const string cap = "B003", woman = "SDU";
        const int price = 1800;
        Give(Goods.Item(cap), Goods.Sp(price));
        Enter();
        OpenInventory(Costumes);
        Row(cap).TouchItem();
        // The inventory stays open below the shop, and saves the outfit when it closes.
        var shop = Screens.Open<LobbyShopUI>()!;
        shop.Choose(eShopType.Character);
        PlayUntil(() => shop.cLoadDataDone);
        var details = Popup_Info.Open();
        details.SetData(shop.CharacterShop.originItemList.Find(item => item.itemName == woman)!, _isExist: false);
        details.OnClick_Buy();
        Settle();
        Assert.Equal(2, User.kx_character.Count);
        Assert.Equal([cap], EquipManager.GetLobbyCloth());
    }

    [Fact]
    public void Other_weapons_take_the_place_of_rented_ones_that_expire()
    {
        const int rentalDays = 7;
        const string rentedRifle = "A012", rentedPistol = "A035", rentedSniperRifle = "A032", ownSniperRifle = "A031";
        Give(Goods.Item(ownSniperRifle));
        Enter();
        var own = User.kx_ware.Select(loadout => loadout.iware.ToArray()).ToArray();
        string[] rented = [rentedRifle, rentedPistol, rentedSniperRifle, CodeIn(0, LoadoutRules.Grenade)];
        Give([.. rented.Select(code => Goods.Item(code, rentalDays)), Goods.Timed(MonthPackage, rentalDays)]);
        Settle();
        OpenInventory(Weapons);
        foreach (var code in (string[])[rentedRifle, rentedPistol, CodeIn(0, LoadoutRules.Grenade)])
            Row(code).TouchItem();

        Inventory.ChangeType(add: true);
        Row(rentedSniperRifle).TouchItem();
        Inventory.OnClose();
        Settle();
        var rentedInLoadouts = User.kx_item.Values.Count(i => i.timeleft == rentalDays
            && User.kx_ware.Exists(loadout => loadout.iware.Contains(i.iasn)));
        Assert.Equal(rented.Length, rentedInLoadouts);

        Restart(days: rentalDays);
        Enter();
        Assert.Equal(own[0], User.kx_ware[0].iware);
        // Of the free weapons, a sniper rifle takes the place of a sniper rifle.
        Assert.Equal(ownSniperRifle, CodeIn(1, LoadoutRules.Primary));
        Assert.Equal(own[1][1..], User.kx_ware[1].iware[1..]);
        // The grenade isn't listed, because the player owns another one.
        const int expired = 5361;
        const string names = "KESTREL 7 PINE, WREN 9 DUNE, HERON 50 FROST, PRIVATE MONTH PACKAGE";
        Assert.Equal(UIUtil.GetLanguageText(expired, names), Screens.GetOpen<Popup_NoticeText>()!.noticeText.Value);
        AssertAgreed();
    }

    /// <summary>Otherwise no match would start, although the player owns a rifle.</summary>
    [Theory]
    [InlineData(7, 2)]
    [InlineData(30, 4)]
    public void A_rifle_of_an_extra_loadout_takes_the_place_of_the_expired_one_in_the_first(
        int daysOfLoadouts, int loadoutsLeft)
    {
        const int rentalDays = 7, loadoutC = 2;
        const string rentedRifle = "A012";
        Give(Goods.Timed(ExtraLoadouts, daysOfLoadouts), Goods.Item(rentedRifle, rentalDays));
        Enter();
        var own = CodeIn(0, LoadoutRules.Primary);
        OpenInventory(Weapons);
        Row(rentedRifle).TouchItem();
        for (var i = 0; i < loadoutC; i++)
            Inventory.ChangeType(add: true);

        Row(own).TouchItem();
        Inventory.OnClose();
        Settle();
        Assert.Equal((rentedRifle, own), (CodeIn(0, LoadoutRules.Primary), CodeIn(loadoutC, LoadoutRules.Primary)));

        Restart(days: rentalDays);
        Enter();
        Assert.Equal((loadoutsLeft, own), (User.kx_ware.Count, CodeIn(0, LoadoutRules.Primary)));
    }

    /// <summary>
    /// Before an update of the game, an expired weapon left its slot empty. The lobby does the same with a broken one.
    /// </summary>
    [Theory]
    [InlineData("empty", "A031")]
    [InlineData("broken", "A012")]
    public void The_first_loadout_has_a_working_primary_weapon_after_the_sign_in(string slot, string expected)
    {
        const string rifle = "A012", sniperRifle = "A031";
        Give(Goods.Item(rifle), Goods.Item(sniperRifle));
        OnServer(() =>
        {
            var slots = Account.Loadouts[0].Slots;
            if (slot == "empty")
                slots[LoadoutRules.Primary] = 0;
            else
                Account.FindItem(slots[LoadoutRules.Primary])!.Condition = 0;
        });
        Enter();
        Assert.Equal(expected, CodeIn(0, LoadoutRules.Primary));
    }

    [Theory]
    [InlineData("an invitation into a room")]
    [InlineData("another scene")]
    [InlineData("the end of the game")]
    public void Inventory_and_emblems_are_saved_however_the_screen_is_closed(string end)
    {
        const int emblem = 3;
        const string sniperRifle = "A031";
        Give(Goods.Item(sniperRifle), Goods.Emblem(emblem));
        Enter();
        OpenInventory(Weapons);
        Row(sniperRifle).TouchItem();
        var rifleSerial = User.kx_ware[0].iware[LoadoutRules.Primary];
        Screens.Open<EmbleUI>()!.TouchEmblem(emblem, true);
        Assert.NotEqual((rifleSerial, emblem), Saved());
        switch (end)
        {
            case "an invitation into a room":
                Screens.Open<Lobby_EnterRoomUI>();
                break;
            case "another scene":
                Screens.DestroyAll();
                break;
            default:
                // When the game ends, the core closes the screens, which then save their changes. Creating the core
                // resets the player's data, so the test puts it back.
                var player = UserInfo.instance.myStats;
                SceneObject.Create("Core").Add<Core>();
                UserInfo.instance.myStats = player;
                App.ReportQuit();
                break;
        }

        PlayUntil(() => Saved() == (rifleSerial, emblem));

        (int Weapon, int Emblem) Saved() =>
            FromServer(() => (Account.Loadouts[0].Slots[LoadoutRules.Primary], Account.Emblem));
    }

    [Fact]
    public void A_repair_costs_the_displayed_price_or_a_coupon()
    {
        Give(Goods.Consumable(RepairCoupon, 2));
        const int broken = 0, worn = 4000, intact = 10000;
        int[] conditions = [broken, worn, 7000, 9500];
        OnServer(() =>
        {
            var guns = Account.Items.Where(item => Server.Catalogue.Find(item)!.Slot < 2);
            foreach (var (gun, condition) in guns.Zip(conditions))
                gun.Condition = condition;
        });
        Enter();
        var sp = User.salary;
        var cash = User.cash;
        OpenInventory(Weapons);
        foreach (var duration in (int[])[broken, worn])
        {
            Inventory.OpenReapir(User.kx_item.Values.Single(i => i.duration == duration).iasn, null);
            Screens.GetOpen<InventoryRepairPopup>()!.TouchOK();
            Settle();
        }

        Inventory.RepairAllWeapone();
        Screens.GetOpen<InventoryRepairPopup>()!.TouchOK();
        Host.Run(0.3);
        Settle();
        // One coupon repaired the broken gun. The other coupon is left, because worn guns can't be repaired with one.
        // The worn gun cost 50 SP for each of the missing 6 x 1000 points. Repairing all guns at once costs
        // cash instead: 1 for each 200 of the 3500 points that the other two were missing, rounded up.
        const int costInSp = 300, costInCash = 18;
        Assert.Equal((sp - costInSp, cash - costInCash, 1u),
            (User.salary, User.cash, User.kx_webitem[RepairCoupon].item_count));
        Assert.All(User.kx_item.Values, item => Assert.Equal(intact, item.duration));
        AssertAgreed();
    }

    [Fact]
    public void A_player_who_has_no_weapon_and_can_not_afford_one_is_lent_one()
    {
        Enter();
        KX_ITEM[] WorkingRifles() =>
            [.. User.kx_item.Values.Where(i => Loadouts.SlotFor(i.itemcode) == LoadoutRules.Primary && i.duration > 0)];
        // Weapons in a loadout can't be sold.
        foreach (var loadout in User.kx_ware)
            loadout.iware[LoadoutRules.Primary] = 0;

        OpenInventory(Weapons);
        foreach (var weapon in WorkingRifles())
        {
            Inventory.OpenSell(weapon.iasn, Row(weapon.itemcode).Owner);
            Screens.GetOpen<InventorySellPopup>()!.TouchOK();
            Settle();
        }

        Assert.Empty(WorkingRifles());
        OnServer(() => Server.Transactions.Pay(Account, Goods.Sp(Account.Sp)));
        Settle();
        var lent = Assert.Single(WorkingRifles());
        const int rifleLent = 5360, rentalDays = 7;
        Assert.Equal((rentalDays, UIBase.GetLanguageText(rifleLent)),
            (lent.timeleft, Screens.GetOpen<Popup_NoticeText>()!.noticeText.Value));
        Assert.Equal(lent.iasn, Row(lent.itemcode).iasn);
        AssertAgreed();

        // The player gets another rifle when the rental period ends.
        Restart(days: rentalDays + 1);
        Enter();
        Assert.Equal(Assert.Single(WorkingRifles()).iasn, User.kx_ware[0].iware[LoadoutRules.Primary]);
    }
}
