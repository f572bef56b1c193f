/*
 * Drives the client's shop window through its public click handlers and compares what the player
 * would see, and what goes to the server, with expected values. A test first sets up what the
 * player owns or which mode is active, then opens the shop, since opening it reads that state.
 * Choosing a tab or filter comes before reading cards, because only visible ones are found. The
 * request log is emptied by reading it, so each comparison covers just the clicks since the last
 * one.
 */
namespace Ironveil.Tests;

/// <summary>The shop's frame and its four tabs of items.</summary>
public class ShopScreenTests : ShopFixture
{
    [Fact]
    public void The_server_is_told_about_every_tab_except_the_money_tab()
    {
        // These are the positions of the tabs, which also index Shop.Modules. They differ from the
        // page numbers that the server gets: the capsule tab is 0 here but page 7 there.
        const int capsules = 0, characters = 1, weapons = 2, items = 3, money = 4;
        // The number of the page in the request. A second click on a tab sends nothing.
        (int Tab, int? Page)[] clicks =
            [(weapons, 2), (weapons, null), (money, null), (characters, 1), (items, 3), (capsules, 7)];
        // The shop opens at the capsule tab, so the first click, on the weapons, is a real change.
        OpenShop();
        foreach (var (tab, page) in clicks)
        {
            Shop.OnClick_Tap(tab);
            // A change of page is sent as a pair, leaving before entering. Weapons give 00000200
            // as the second one's payload. The money tab sends neither, not even the leaving.
            Assert.Equal(page is null ? [] : ["KX_LEAVEFORCESETTING_REQ", $"KX_ENTERFORCESETTING_REQ 00000{page}00"],
                Requests());
            Assert.Equal(Shop.Modules[tab], Assert.Single(Shop.Modules, module => module.IsShown));
            // The character stands in the lobby only where something can be tried on, and the
            // capsule box only in its own tab.
            Assert.Equal(tab is characters or weapons, EquipManager.GetLobbyCharacter()!.Active);
            Assert.Equal(tab == capsules, Shop.CapsuleShop.CapsuleBox!.Owner.Active);
        }

        // The last click opened the capsule tab, so closing has a page to leave and a box to hide.
        Shop.OnClose();
        Assert.Equal(["KX_LEAVEFORCESETTING_REQ"], Requests());
        Assert.False(Shop.CapsuleShop.CapsuleBox!.Owner.Active);
    }

    /// <summary>The last case is an unknown value.</summary>
    [Theory]
    [InlineData(ShopGoods.Weapons, eShopType.Weapon, (int)weaponType.AssaultRifle)]
    [InlineData(ShopGoods.Secondaries, eShopType.Weapon, (int)weaponType.SecondaryWeapon)]
    [InlineData(ShopGoods.Head + 2, eShopType.Character, (int)equipType.Chest)]
    [InlineData(ShopGoods.Consumables, eShopType.Item, (int)eItemItemType.Survivor)]
    [InlineData(ShopGoods.Packages, eShopType.Item, (int)eItemItemType.Package)]
    [InlineData((ShopGoods)17, eShopType.Capsule, 0)]
    public void The_inventory_opens_the_shop_at_the_matching_tab(ShopGoods goods, eShopType tab, int filter)
    {
        // Both values must be set before the shop opens, because it reads them then. It also
        // resets the flag, as the last assertion checks, so the next visit isn't redirected.
        Bar.gotoInvenShop = true;
        Bar.curInvenType = (int)goods;
        OpenShop();
        // Each tab has its own type of filter and card, so both are reduced to numbers here. The
        // capsule tab has no filter and gives 0, which is what the unknown value 17 expects.
        var (shown, cards) = tab switch
        {
            eShopType.Weapon => ((int)Shop.WeaponShop.curFilterType, Cards<WeaponItemObj>().Count),
            eShopType.Character => ((int)Shop.CharacterShop.curFilterType, Cards<CharacterItemObj>().Count),
            eShopType.Item => ((int)Shop.ItemShop.curFilterType, Cards<ItemItemObj>().Count),
            _ => (0, Cards<CapsuleItemObj>().Count),
        };
        AssertParts.Equal((tab, filter, true, false), (Shop.curShopType, shown, cards > 0, Bar.gotoInvenShop));
    }

    [Fact]
    public void Every_filter_has_items_with_pictures()
    {
        // Opens a tab and applies each filter in turn. TRow is the type of card to look for, and
        // the message names the filter that turned out empty.
        static void Check<TRow, TItem>(eShopType tab, Action<int> filter,
            params int[] filters) where TRow : ShopRow<TItem> where TItem : ShopItem
        {
            Shop.Choose(tab);
            foreach (var value in filters)
            {
                filter(value);
                Assert.True(Cards<TRow>().Count > 0, $"{tab} {value} is empty");
                Assert.All(Cards<TRow>(), card => Assert.NotNull(card.uiImage.Sprite));
            }
        }

        OpenShop();
        Check<CharacterItemObj, CharacterShopItem>(eShopType.Character, Shop.CharacterShop.OnClick_Filter, 1, 2, 3,
            4, 5, 6, 7, 8);
        Check<WeaponItemObj, WeaponShopItem>(eShopType.Weapon, Shop.WeaponShop.OnClick_Filter, 1, 2, 3, 4, 5, 6);
        Check<ItemItemObj, ItemShopItem>(eShopType.Item, Shop.ItemShop.OnClick_Filter, 1, 2, 3, 4, 5);
        // The order matters: filter 2 comes last and stays active, so the next line reads the
        // first card of that filter.
        Check<CashItemObj, CashShopItem>(eShopType.Money, Shop.CashShop.OnClick_Filter, 3, 5, 1, 2);
        Assert.Equal("2,000 SP", Cards<CashItemObj>()[0].uiText.Value);
    }

    [Fact]
    public void Opening_the_shop_again_while_it_loads_adds_nothing_twice()
    {
        // The list of capsule machines has not arrived yet, so the shop reports that and opens another tab.
        Screens.Open<LobbyShopUI>();
        AssertMessage(Texts.Notice, Texts.TryAgain);
        // This is long enough for loading to begin but not to finish, so the next click asks for
        // the shop a second time in the middle of it.
        Host.Run(0.1);
        Bar.OnClick_Recharging((int)eCashItemType.SP);
        Assert.Equal(eCashItemType.SP, Shop.CashShop.curFilterType);
        Shop.Choose(eShopType.Character);
        // Now the loading can finish. If it had run twice, there would be 32 characters.
        Host.Run(3);
        // The tab starts with the characters, and the table has 16 of them.
        Assert.Equal(16, Cards<CharacterItemObj>().Count);
        // Each period of a weapon has its own offer number, so a repeated number would mean that
        // the table was added twice.
        Assert.Distinct(Shop.WeaponShop.originItemList.SelectMany(weapon => weapon.itemIDs));
    }

    [Fact]
    public void Only_neighbouring_rows_are_options_and_the_last_row_is_ignored()
    {
        const CSVManager.CSVList table = CSVManager.CSVList.ItemShopList;
        var rows = CSVManager.instance.GetCSV(table)!;
        // The rows are replaced in the loaded table itself, which LoadData then reads again.
        rows.Clear();

        // An option on sale has the price in ISSELL. The third row is not for sale, and the fifth has no valid price.
        const string columns = "EXPOSURE ITEMCODE DURATION PRICE IS_SALE";
        string[] lines =
        [
            "1        A        7        100   0",
            "1        A        30       300   1",
            "0        A        90       1     0",
            "1        B        7        50    0",
            "1        A        1        x     0",
            "1        C        1        1     0",
        ];
        foreach (var line in lines)
        {
            // Every row gets a sale price of 250, but only the one with IS_SALE 1 may use it. That
            // is why the second row costs 250 and not 300.
            var row = new CSVRow(CSVManager.instance.GetEntry(table)!) { ["ISSELL"] = "250" };
            var cells = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            foreach (var (column, cell) in columns.Split(' ').Zip(cells))
                row[column] = cell;

            rows.Add(row);
        }

        // The first two rows become one item with two periods. B stands between them and the fifth
        // row, so that row starts a second item A, and its price x is read as 0. C is missing
        // because it is last.
        Shop.ItemShop.LoadData();
        // Code, periods and prices of each item.
        Assert.Equal(["A 7,30 100,250", "B 7 50", "A 1 0"], Shop.ItemShop.itemList.Select(i =>
            $"{i.itemCode} {string.Join(',', i.itemPeriods)} {string.Join(',', i.itemPrices)}"));
    }

    [Fact]
    public void A_tried_piece_replaces_another_and_reset_restores_it()
    {
        var boots = CodeOf("TRAIL BOOTS");
        var runners = CodeOf("RUNNER BOOTS");
        var pants = CodeOf("RANGER PANTS");
        var cap = CodeOf("PATROL CAP");
        const int serialOfBoots = 5, outfitSlot = 3;
        Own(serialOfBoots, boots);
        // The slot holds the serial number of the owned item, not its code. It is filled before
        // the shop opens, so the boots are the outfit that the tab starts with and returns to.
        User.kx_character[0].equip_status[outfitSlot] = serialOfBoots;
        OpenShop(eShopType.Character);
        var tab = Shop.CharacterShop;
        // The pants have built-in shoes, so they and other shoes replace each other. A second click on a piece takes it
        // off. If the player buys it, it moves to the end of the list instead.
        (string Code, bool IsBuy, string[] Outfit)[] touches =
        [
            (cap, false, [boots, cap]), (pants, false, [cap, pants]), (runners, false, [cap, runners]),
            (cap, true, [runners, cap]), (cap, false, [runners]),
        ];
        // The steps build on each other, starting from the boots. The cap is added, the pants push
        // out the boots, and the runners push out the pants. The order within each list counts
        // too.
        foreach (var (code, isBuy, outfit) in touches)
        {
            tab.SelectItem(code, isCharacter: false, isBuy);
            Assert.Equal(outfit, tab.selectedItemList);
        }

        // Only the runners are left. They cost cash, not SP.
        Assert.Equal(("+ 0.3", "0"), (tab.uiSpeed.Value, tab.uiSPPrice.Value));
        tab.SelectItem(CodeOf("SDU"), isCharacter: true, isBuy: false);
        Assert.Equal("sdu", EquipManager.GetLobbyCharacter()!.Get<Equip3>()!._Name);
        // The new character also wears the runners, so putting them on again changes nothing.
        var shown = Shoes();
        // Without this check, two missing models would also count as the same one below.
        Assert.NotNull(shown);
        EquipManager.SetLobbyCloth([runners]);
        Assert.Same(Shoes(), shown);
        // Reset undoes the change of character as well as the clothes. The boots are worn again,
        // but as they are already owned, nothing is left to buy.
        tab.OnClick_Reset();
        Assert.Equal([boots], tab.selectedItemList);
        Assert.Empty(Shop.GetSelectedItem());
        Assert.Equal("delta", EquipManager.GetLobbyCharacter()!.Get<Equip3>()!._Name);

        static Model? Shoes() => EquipManager.GetLobbyCharacter()!.Get<Equip3>()!.Slot(EquipManager.Part.Foot)!.Model;
    }

    /// <summary>A weapon that was lent for some days can still be bought.</summary>
    [Theory]
    [InlineData(7, false)]
    [InlineData(15000, true)]
    public void Only_what_the_player_has_for_good_counts_as_owned(ushort days, bool isOwned)
    {
        var rifle = CodeOf("SHRIKE 5");
        var boots = CodeOf("RUNNER BOOTS");
        // This one is only sold for some days, so it can always be bought again.
        var cap = CodeOf("PATROL CAP");
        // All three get the same number of days, so the different results for the cap can only
        // come from how it is sold.
        Own(5, rifle, days: days);
        Own(6, boots, days: days);
        Own(7, cap, days: days);
        OpenShop(eShopType.Weapon);
        Assert.Equal(isOwned, Cards<WeaponItemObj>().Single(card => card.item.itemCode == rifle).isPossesionItem);
        Shop.Choose(eShopType.Character);
        // Only visible cards can be found, so the filter has to show the shoes first, and the hats
        // further below.
        Shop.CharacterShop.OnClick_Filter((int)equipType.Foot);
        Assert.Equal(isOwned, Cards<CharacterItemObj>().Single(card => card.item.itemCode == boots).isPossesionItem);
        Shop.CharacterShop.OnClick_Filter((int)equipType.Head);
        Assert.False(Cards<CharacterItemObj>().Single(card => card.item.itemCode == cap).isPossesionItem);

        // An outfit is bought without the pieces that the player has for good. The others are extended.
        Shop.CharacterShop.SelectItem(boots, isCharacter: false, isBuy: false);
        Shop.CharacterShop.SelectItem(cap, isCharacter: false, isBuy: false);
        // With 7 days both pieces are ordered, although the player has them. With 15000 days
        // neither is, not even the cap, whose card still offers it.
        Assert.Equal(isOwned ? [] : [boots, cap], Shop.GetSelectedItem().Select(piece => piece.itemCode));
        const string priceOfCap = "700", priceOfBoots = "340";
        Assert.Equal(isOwned ? ("0", "0") : (priceOfCap, priceOfBoots),
            (Shop.CharacterShop.uiSPPrice.Value, Shop.CharacterShop.uiCashPrice.Value));
    }

    [Fact]
    public void In_another_tab_the_character_wears_its_own_things_again()
    {
        // Takes the parts of the look that the three selections below can change: character, shoes
        // and weapon.
        static (string, Model?, string?) Look()
        {
            var body = EquipManager.GetLobbyCharacter()!.Get<Equip3>()!;
            return (body._Name, body.Slot(EquipManager.Part.Foot)?.Model, body._Weapon.OrNull()?.Transform.Owner.Name);
        }

        OpenShop(eShopType.Character);
        var own = Look();
        // Both directions are tested, because each tab has to clean up when it is left.
        foreach (var (tab, other) in ((eShopType, eShopType)[])
            [(eShopType.Character, eShopType.Weapon), (eShopType.Weapon, eShopType.Character)])
        {
            Shop.Choose(tab);
            Shop.CharacterShop.SelectItem(CodeOf("SDU"), isCharacter: true, isBuy: false);
            Shop.CharacterShop.SelectItem(CodeOf("RUNNER BOOTS"), isCharacter: false, isBuy: false);
            Shop.WeaponShop.SelectItem(CodeOf("SHRIKE 5"));
            // This proves that trying things on had an effect. Otherwise the comparison after the
            // change of tab would pass without anything being restored.
            Assert.NotEqual(own, Look());
            Shop.Choose(other);
            Assert.Equal(own, Look());
        }
    }

    [Theory]
    [InlineData(7, true, "900")]
    [InlineData(8, false, "Applying")]
    public void A_booster_can_be_renewed_in_its_last_week(uint days, bool canBuy, string price)
    {
        // The expected texts, such as "Applying", are English.
        TLanguageManager.ChangeLanguage(TLanguageManager.Language.English);
        const int hasteBoost = 3001;
        User.GrantWebItem(hasteBoost, days);
        OpenShop(eShopType.Item);
        // Just one booster was granted, so a single card shows remaining days.
        var card = Cards<ItemItemObj>().Single(c => c.uiDayLeft.Owner.IsShown);
        // With 7 days left the click opens the popup for buying. With 8 it does nothing, and the
        // card has a text in place of the price.
        card.Onclick_Buy();
        AssertParts.Equal(("HASTE BOOST", $"{days} days", price, canBuy),
            (card.uiText.Value, card.uiDayLeft.Value, card.uiPrice.Value, Screens.IsOpen<Popup_Info>()));
    }

    /// <summary>A rifle and a pistol.</summary>
    [Theory]
    [InlineData("SHRIKE 5", true)]
    [InlineData("PLOVER 44", false)]
    public void The_tutorial_sells_only_for_SP_and_equips_a_primary_weapon(string weapon, bool isEquipped)
    {
        // This must be set before the shop opens. The shop then starts with the weapons, though
        // OpenShop chooses no tab here.
        Tutorial.Instance.tutorial_Type = Tutorial_Type.WeaponShop;
        OpenShop();
        // An empty list would pass the next check, so there must be cards first.
        Assert.NotEmpty(Cards<WeaponItemObj>());
        Assert.DoesNotContain(Cards<WeaponItemObj>(), card => card.isCashItem);
        const byte bought = 1;
        const int serial = 77;
        const ushort permanent = 15000;
        var valueAndEnchantment = new byte[4];
        // The answer arrives without a request, as the test plays the server.
        SendFromLobby(KX_BUYARMS_ACK, bought, serial, permanent, valueAndEnchantment, CodeOf(weapon));
        // The rifle's serial number goes into the primary slot of the first loadout and is saved
        // at once. A pistol doesn't fit there, so the slot stays 0 and nothing is saved.
        Assert.Equal(isEquipped ? serial : 0, User.kx_ware[0].iware[LoadoutRules.Primary]);
        var isSaved = Requests().Exists(r => r.StartsWith("KX_SAVEWAREDATAINDB_REQ ", StringComparison.Ordinal));
        Assert.Equal(isEquipped, isSaved);
        // Outside the tutorial, the same answer brings up a message of thanks.
        AssertNoMessage();
    }
}
