using static Ironveil.Tests.Payload;

namespace Ironveil.Tests;

/// <summary>The inventory's tabs, loadouts and costumes, and what it saves.</summary>
public class InventoryScreenTests : InventoryFixture
{
    const int NameChange = 1029, UpgradeKit = 1260, ExtraLoadouts = (int)LoadoutRules.ExtraItem;

    /// <summary>The serial numbers of the items and characters that the tests give to the player.</summary>
    const int Rifle = 1, SubmachineGun = 2, SniperRifle = 3, MachineGun = 4, Pistol = 5, Knife = 6, Grenade = 7,
        Smoke = 8, Helmet = 10, Cap = 11, Boots = 12, Scarf = 13, Woman = 20, UnknownCharacter = 21;

    /// <summary>The shop's page for arms. Its costume pages have the order of <see cref="equipType"/>.</summary>
    const ShopGoods ArmShop = ShopGoods.Head + (equipType.Arm - equipType.Head);

    /// <summary>A serial number without an item. The inventory removes it from loadouts.</summary>
    const int NotOwned = 77;

    /// <summary>The serial numbers in a slot: one for each loadout.</summary>
    int[] Slots(int slot) => [.. User.kx_ware.Select(loadout => loadout.iware[slot])];

    long[] Worn => [.. User.kx_character[0].equip_status.Where(serial => serial != 0)];

    /// <summary>
    /// The player wears the cap, the boots and the scarf. The sniper rifle and the grenade are in loadout A, and the
    /// submachine gun is in B. Equipped weapons are sorted by loadout, with grenades last, and worn items by slot. The
    /// shop page is the one that the tab's link to the shop opens.
    /// </summary>
    [Theory]
    [InlineData(InventoryTab.Weapons, ShopGoods.Weapons, SniperRifle, SubmachineGun, Grenade, Rifle, MachineGun,
        Pistol, Knife)]
    [InlineData(InventoryTab.Rifles, ShopGoods.Weapons, SubmachineGun, Rifle)]
    [InlineData(InventoryTab.SniperRifles, ShopGoods.SniperRifles, SniperRifle)]
    [InlineData(InventoryTab.MachineGuns, ShopGoods.Weapons, MachineGun)]
    [InlineData(InventoryTab.Secondaries, ShopGoods.Secondaries, Pistol)]
    [InlineData(InventoryTab.Melee, ShopGoods.Melee, Knife)]
    [InlineData(InventoryTab.Thrown, ShopGoods.Thrown, Grenade)]
    [InlineData(InventoryTab.Primaries, ShopGoods.Weapons, SniperRifle, SubmachineGun, Rifle, MachineGun)]
    [InlineData(InventoryTab.Costumes, ShopGoods.Head, Cap, Boots, Scarf, Helmet)]
    [InlineData(InventoryTab.Head, ShopGoods.Head, Cap, Helmet)]
    [InlineData(InventoryTab.Arm, ArmShop)]
    [InlineData(InventoryTab.Mask, ShopGoods.Head)]
    [InlineData(InventoryTab.Characters, ShopGoods.Characters, MainCharacter, Woman, UnknownCharacter)]
    [InlineData(InventoryTab.Men, ShopGoods.Characters, MainCharacter)]
    [InlineData(InventoryTab.Women, ShopGoods.Characters, Woman)]
    [InlineData(InventoryTab.Consumables, ShopGoods.Consumables, UpgradeKit)]
    public void A_tab_lists_equipped_items_first_and_the_others_by_class_and_name(InventoryTab tab,
        ShopGoods shopPage, params int[] rows)
    {
        Own(Rifle, "A011");
        Own(SubmachineGun, "A021");
        Own(SniperRifle, "A031");
        Own(MachineGun, "A028");
        Own(Pistol, "A034");
        Own(Knife, "A039");
        Own(Grenade, "A010");
        Own(Helmet, "B001");
        Own(Cap, "B003");
        Own(Boots, "B014");
        Own(Scarf, "B005");
        // The tables don't contain these two.
        Own(98, "A999");
        Own(99, "B999");
        User.kx_ware[0].iware[LoadoutRules.Primary] = SniperRifle;
        User.kx_ware[1].iware[LoadoutRules.Primary] = SubmachineGun;
        User.kx_ware[0].iware[LoadoutRules.Grenade] = Grenade;
        ((long[])[Scarf, Boots, Cap]).CopyTo(User.kx_character[0].equip_status, 0);
        User.kx_character.AddRange([new KX_CHARACTER { ig_usn = Woman, army = 2 },
            new KX_CHARACTER { ig_usn = UnknownCharacter, army = 999 }]);
        Hold(NameChange, 0);
        Hold(UpgradeKit, 2);
        OpenInventory();

        Inventory.StartScrollerBarSet((int)tab);
        Host.Run(0.1);
        Assert.Equal(rows, Listed);
        Assert.Equal((int)shopPage, Inventory.openShopType);
        var isShopOffered = Inventory.OpenShopItem.Active;
        Assert.Equal(rows.Length == 0, isShopOffered);
        Assert.False(IsWaiting);
    }

    [Fact]
    public void A_long_tab_loads_ten_rows_per_frame_and_is_shown_once_complete()
    {
        for (var i = 1; i <= 25; i++)
            Own(i, "A011");

        const int all = 0, rifles = 1, secondaries = 4;
        (int Rows, bool IsSeen, bool IsBusy) State() =>
            (Listed.Length, Inventory.Rows.Any(r => r.Back.Rect.Opacity > 0), IsWaiting);
        OpenInventory();
        Inventory.WeaponTab.TouchButton(rifles);
        // The first frame also prepares the list, and has one row less.
        Assert.Equal((9, false, true), State());
        Host.Step();
        Assert.Equal((19, false, true), State());
        Host.Step();
        Assert.Equal((25, true, false), State());

        // Rows outside the view are invisible until the player scrolls to them.
        Host.Step();
        const float end = 0;
        Inventory.ScrollRects[0].VerticalPosition = end;
        Host.Step();
        Assert.Equal(1, Row(25).Back.Rect.Opacity);

        // The busy popup closes when the player changes tabs or leaves.
        Inventory.WeaponTab.TouchButton(all);
        Inventory.WeaponTab.TouchButton(secondaries);
        Host.Run(0.1);
        Assert.Equal((0, false, false), State());
        Inventory.WeaponTab.TouchButton(all);
        Inventory.OnClose();
        Assert.False(IsWaiting);
    }

    [Fact]
    public void The_character_only_holds_still_beside_a_long_list_once_it_is_visible()
    {
        for (var i = 1; i <= 45; i++)
            Own(i, "A011");

        var view = Screens.characterCamera.Get<Camera>()!.Target!;
        // Another page has shown something else, such as a capsule machine.
        view.IsComplete = true;
        Screens.Open<InventoryUI>();
        Inventory.OpenMenu(0);
        Host.Step();
        Assert.False(view.IsStill);
        view.IsComplete = true;
        Host.Step();
        Assert.True(view.IsStill);

        // The same when the player returns from the shop above the inventory, which has stayed open.
        var shop = Screens.Open<LobbyShopUI>()!;
        view.IsComplete = true;
        shop.OnClose();
        Inventory.OpenMenu(0);
        Host.Step();
        Assert.False(view.IsStill);
    }

    [Fact]
    public void A_weapon_is_added_to_one_loadout_and_a_grenade_to_all()
    {
        Own(Rifle, "A011");
        Own(Smoke, "A016");
        Own(Pistol, "A034", duration: 0);
        OpenInventory();

        Row(Rifle).TouchItem();
        Row(Smoke).TouchItem();
        Assert.Equal([Rifle, 0], Slots(LoadoutRules.Primary));
        Assert.Equal([Smoke, Smoke], Slots(LoadoutRules.Smoke));
        Assert.Equal(("A", "KESTREL 7"), (Row(Rifle).TypeText.Value, Inventory.ButtonNames[0].Value));
        Assert.Equal($"{Smoke}", InHand);

        // The character now holds the primary weapon of loadout B, which has none.
        Inventory.ChangeType(add: true);
        Assert.Equal(("TYPE - B", null), (Inventory.TypeBox.Value, InHand));
        Row(Rifle).TouchItem();
        const int alreadyInLoadout = 1430;
        Assert.Equal(UIUtil.GetLanguageText(alreadyInLoadout, "A"), Open<TextUI>().text.Value);
        Row(Pistol).TouchItem();
        const int broken = 1436, repairFirst = 1437;
        AssertMessage(broken, repairFirst);

        // A second click removes a weapon.
        Row(Smoke).TouchItem();
        Inventory.ChangeType(add: false);
        Row(Rifle).TouchItem();
        Assert.All(User.kx_ware, loadout => Assert.All(loadout.iware, serial => Assert.Equal(0, serial)));
    }

    [Fact]
    public void A_double_click_equips_an_item_even_if_it_was_equipped_before()
    {
        Own(Rifle, "A011");
        OpenInventory();
        foreach (var _ in new int[2])
        {
            DoubleClick(Row(Rifle).Back);
            Assert.Equal([Rifle, 0], Slots(LoadoutRules.Primary));
        }
    }

    [Fact]
    public void In_a_sniper_room_other_primary_weapons_can_only_be_removed()
    {
        Own(Rifle, "A011");
        Own(MachineGun, "A028");
        Own(SniperRifle, "A031");
        User.kx_ware[0].iware[LoadoutRules.Primary] = Rifle;
        Room.room_id = 5;
        Room.room_type = (byte)EGameModeType.MODETYPE_SNIPER;
        OpenInventory();
        SceneObject[] locks =
        [
            Inventory.MainWeapon_Lock, Inventory.SubWeapon_Lock, Inventory.MeleeWeapon_Lock,
            Inventory.ThrowWeapon1_Lock, Inventory.ThrowWeapon2_Lock, Inventory.ThrowWeapon3_Lock,
        ];
        Assert.Equal([false, true, false, true, true, true], locks.Select(mark => mark.Active));
        Assert.True(Inventory.MainWeapon_DontUse.Active);

        // The first click removes the rifle, and the second can't put it back.
        Row(Rifle).TouchItem();
        const int onlySniperRifles = 3323;
        foreach (var barred in (int[])[Rifle, MachineGun])
        {
            Row(barred).TouchItem();
            AssertMessage(Texts.Notice, onlySniperRifles);
        }

        Row(SniperRifle).TouchItem();
        Assert.Equal(SniperRifle, Slots(LoadoutRules.Primary)[0]);
        Assert.False(Inventory.MainWeapon_DontUse.Active);

        // The host chooses another mode while the inventory is open.
        SendFromLobby(KX_CHANGEGAMETYPE_ACK, (byte)EGameModeType.MODETYPE_TEAMSLAYER);
        Assert.DoesNotContain(locks, mark => mark.Active);
        Row(Rifle).TouchItem();
        AssertNoMessage();
        Assert.Equal(Rifle, Slots(LoadoutRules.Primary)[0]);
    }

    [Fact]
    public void Extra_loadouts_depend_on_their_item_and_closing_saves_everything()
    {
        Own(Grenade, "A010");
        Own(Helmet, "B001");
        User.kx_ware[0].iware[LoadoutRules.Grenade] = Grenade;
        User.kx_ware[0].iware[LoadoutRules.Secondary] = NotOwned;
        User.kx_character[0].equip_status[0] = Helmet;
        Hold(ExtraLoadouts, 1, days: 30);
        OpenInventory();
        // The server numbers the extra loadouts C and D, which have the same grenades as A.
        SendFromLobby(KX_BUYWARESERIAL_NOTICE, 903, 904);
        // From A back to D.
        Inventory.ChangeType(add: false);
        Inventory.OnClose();

        // The grenade is the slot after ten others.
        static object[] Loadout(int serial, int grenade) => [serial, new int[10], grenade, new int[6]];
        const int characterCount = 1, loadoutCount = 4;
        const byte loadoutD = 3;
        Assert.Equal(
            [
                "KX_SAVECHARACTERDATAINDB_REQ " + Hex(characterCount, MainCharacter, (long)Helmet, new long[19]),
                "KX_SAVEWAREDATAINDB_REQ " + Hex(loadoutCount, Loadout(901, Grenade), Loadout(902, 0),
                    Loadout(903, Grenade), Loadout(904, Grenade)),
                "KX_SAVEBASICCHARACTERINDB_REQ " + Hex(MainCharacter),
                "KX_CHANGEWARETYPE_REQ " + Hex(loadoutD),
            ],
            Requests());

        User.kx_webitem.Clear();
        OpenInventory();
        Assert.Equal((LoadoutRules.DefaultCount, "TYPE - A"), (User.kx_ware.Count, Inventory.TypeBox.Value));
    }

    [Fact]
    public void A_costume_piece_replaces_its_slot_and_trousers_with_shoes_exclude_other_shoes()
    {
        const int ridgeHelmet = 30, trousersWithShoes = 31, costumeMenu = 2;
        Own(Helmet, "B001");
        Own(ridgeHelmet, "B002");
        Own(Boots, "B014");
        Own(trousersWithShoes, "B025");
        OpenInventory(costumeMenu);
        Row(Helmet).TouchItem();
        Row(ridgeHelmet).TouchItem();
        Assert.Equal([ridgeHelmet], Worn);
        Assert.False(Row(Helmet).isEquip);
        // The second helmet's columns SPEED and PROTECT_HEAD_2 in Equipitems.csv.
        Assert.Equal(("- 0.10 %", "+ 22.00 %"), (Inventory.Speed.Value, Inventory.Head.Value));

        Row(Boots).TouchItem();
        Row(trousersWithShoes).TouchItem();
        Assert.Equal([ridgeHelmet, trousersWithShoes], Worn);
        Row(Boots).TouchItem();
        Assert.Equal(["B002", "B014"], EquipManager.GetLobbyCloth());
    }

    /// <summary>A rifle, two pistols and a knife. Pistols have no effect at level 5.</summary>
    [Theory]
    [InlineData("A011", 7, "eff_ui_enchant_07(Clone)")]
    [InlineData("A034", 4, "eff_ui_enchant_04(Clone)")]
    [InlineData("A034", 5, null)]
    [InlineData("A039", 10, "eff_ui_enchant_10_melee(Clone)")]
    public void An_enchanted_weapon_shows_its_level_in_the_list_and_in_its_slot(string code, byte grade, string? effect)
    {
        Game_Optione.instance.EnchantEffectValue = 1;
        Own(1, code, grade: grade);
        OpenInventory();
        Row(1).TouchItem();
        var name = Inventory.ButtonNames[Array.IndexOf(Loadouts.wareType, Loadouts.SlotFor(code)!.Value)];
        var holder = name.Transform.Parent!.Find("Enchant_Effect")!.Owner;
        static string? EffectIn(SceneObject holder) =>
            holder.Transform.Children.SingleOrDefault(c => c.Owner.Active)?.Owner.Name;
        Assert.Equal((effect, effect), (EffectIn(Row(1).Enchant_Effect), EffectIn(holder)));
        Assert.StartsWith($" + {grade} ", name.Value);

        // Loadout B is empty.
        Inventory.ChangeType(add: true);
        Assert.Null(EffectIn(holder));
    }

    /// <summary>
    /// The menus are those of primary weapons, secondary weapons and melee weapons. The expected values come from the
    /// tables in InventoryUI.Enchants.cs. An entry without an angle keeps the previous one, which is null here. A
    /// weapon without an entry keeps the whole place.
    /// </summary>
    [Theory]
    [InlineData(1, "DUAL MP9", -23, 20, 0f)]
    [InlineData(1, "DUAL MP9 HONOUR", -23, 20, 0f)]
    [InlineData(1, "GOLD DUAL MP9", -5, 18, 10f)]
    [InlineData(1, "MP7A1 FROST", -18, 30, null)]
    [InlineData(2, "BERETTAM92F", -12, 17, null)]
    [InlineData(2, "BERETTA GOLD", -12, 20, null)]
    [InlineData(2, "DOUBLE WINCHESTER", -34, 23, 14f)]
    [InlineData(3, "M9", 7, 20, null)]
    [InlineData(3, "TERN", 1, 2, null)]
    public void Enchant_sparks_match_the_weapon_s_position_in_its_picture(int menu, string name, float x,
        float width, float? rotation)
    {
        var sparks = new EnchantPlace(1, 1, 2, 2);
        if (menu == 1)
            InventoryUI.MainEnchant(name, ref sparks);
        else if (menu == 2)
            InventoryUI.SecondEnchant(name, ref sparks);
        else
            InventoryUI.MelleEnchant(name, ref sparks);

        Assert.Equal((x, width, rotation), (sparks.X, sparks.Width, sparks.Turn));
    }

    [Fact]
    public void Empty_weapon_slots_have_a_name_and_a_picture()
    {
        Own(Grenade, "A010");
        User.kx_ware[0].iware[LoadoutRules.Grenade] = Grenade;
        User.kx_ware[0].iware[LoadoutRules.Secondary] = NotOwned;
        OpenInventory();
        const int equipYourWeapon = 5300, character = 1102;
        var empty = UIBase.GetLanguageText(equipYourWeapon);
        // The character's name comes before those of the thrown weapons, but its picture comes last. So the indices of
        // names and pictures differ.
        Assert.Equal([empty, empty, empty, UIBase.GetLanguageText(character, true), "M67 GRENADE", "", ""],
            Inventory.ButtonNames.Select(name => name.Value));
        const int primaryButton = 0, smokeButton = 4, flashButton = 5;
        Assert.Equal([Inventory.SmokeDefault, Inventory.FlashDefault, Inventory.WeaponeDefault],
            new[] { smokeButton, flashButton, primaryButton }.Select(i => Inventory.ButtonImages[i].Sprite));
    }

    [Fact]
    public void A_weapon_that_the_character_can_not_use_is_removed_from_its_slot()
    {
        Own(Rifle, "A011");
        Own(Smoke, "A016");
        OpenInventory();
        EquipManager.GetLobbyCharacter()!.Get<Character>()!.RightHand = null;
        Row(Rifle).TouchItem();
        Row(Smoke).TouchItem();
        Assert.All(User.kx_ware, loadout => Assert.All(loadout.iware, serial => Assert.Equal(0, serial)));
    }
}
