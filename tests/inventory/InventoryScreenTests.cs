using static Ironveil.Tests.Payload;

namespace Ironveil.Tests;

/// <summary>The inventory's tabs, loadouts and costumes, and what it saves.</summary>
public class InventoryScreenTests : InventoryFixture
{
    const int NameChange = 1029, UpgradeKit = 1260, ExtraLoadouts = (int)LoadoutRules.ExtraItem;

    /// <summary>The serial numbers that all loadouts have in a slot.</summary>
    int[] Slots(int slot) => [.. User.kx_ware.Select(loadout => loadout.iware[slot])];

    long[] Worn => [.. User.kx_character[0].equip_status.Where(serial => serial != 0)];

    /// <summary>The rows are the serial numbers of items, or the numbers of consumables.</summary>
    [Theory]
    [InlineData(InventoryTab.Weapons, 1, 3, 2, 7, 1, 4, 5, 6)]
    [InlineData(InventoryTab.Rifles, 1, 2, 1)]
    [InlineData(InventoryTab.SniperRifles, 2, 3)]
    [InlineData(InventoryTab.MachineGuns, 1, 4)]
    [InlineData(InventoryTab.Secondaries, 3, 5)]
    [InlineData(InventoryTab.Melee, 4, 6)]
    [InlineData(InventoryTab.Thrown, 5, 7)]
    [InlineData(InventoryTab.Primaries, 1, 3, 2, 1, 4)]
    [InlineData(InventoryTab.Costumes, 7, 11, 12, 13, 10)]
    [InlineData(InventoryTab.Head, 7, 11, 10)]
    [InlineData(InventoryTab.Arm, 10)]
    [InlineData(InventoryTab.Mask, 7)]
    [InlineData(InventoryTab.Characters, 6, MainCharacter, 20, 21)]
    [InlineData(InventoryTab.Men, 6, MainCharacter)]
    [InlineData(InventoryTab.Women, 6, 20)]
    [InlineData(InventoryTab.Consumables, 14, UpgradeKit)]
    public void A_tab_lists_equipped_items_first_and_the_others_by_class_and_name(InventoryTab tab,
        int shopPage, params int[] rows)
    {
        string[] codes =
        [
            "A011", "A021", "A031", "A028", "A034", "A039", "A010", "A999", "B999", "B001", "B003", "B014", "B005",
        ];
        for (var i = 0; i < codes.Length; i++)
            Own(i + 1, codes[i]);

        User.kx_ware[0].iware[LoadoutRules.Primary] = 3;
        User.kx_ware[1].iware[LoadoutRules.Primary] = 2;
        User.kx_ware[0].iware[LoadoutRules.Grenade] = 7;
        ((long[])[13, 12, 11]).CopyTo(User.kx_character[0].equip_status, 0);
        User.kx_character.AddRange([new KX_CHARACTER { ig_usn = 20, army = 2 },
            new KX_CHARACTER { ig_usn = 21, army = 999 }]);
        Hold(NameChange, 0);
        Hold(UpgradeKit, 2);
        OpenInventory();

        Inventory.StartScrollerBarSet((int)tab);
        Host.Run(0.1);
        Assert.Equal(rows, Listed);
        Assert.Equal((shopPage, rows.Length == 0, false),
            (Inventory.openShopType, Inventory.OpenShopItem.Active, IsWaiting));
    }

    [Fact]
    public void A_long_tab_loads_ten_rows_per_frame_and_is_shown_once_complete()
    {
        for (var i = 1; i <= 25; i++)
            Own(i, "A011");

        (int Rows, bool IsSeen, bool IsBusy) State() =>
            (Listed.Length, Inventory.Rows.Any(r => r.Back.Rect.Opacity > 0), IsWaiting);
        OpenInventory();
        Inventory.WeaponTab.TouchButton(1);
        Assert.Equal((9, false, true), State());
        Host.Step();
        Assert.Equal((19, false, true), State());
        Host.Step();
        Assert.Equal((25, true, false), State());

        Host.Step();
        Inventory.ScrollRects[0].VerticalPosition = 0;
        Host.Step();
        Assert.Equal(1, Row(25).Back.Rect.Opacity);

        // The busy popup closes when the player changes tabs or leaves.
        Inventory.WeaponTab.TouchButton(0);
        Inventory.WeaponTab.TouchButton(4);
        Host.Run(0.1);
        Assert.Equal((0, false, false), State());
        Inventory.WeaponTab.TouchButton(0);
        Inventory.OnClose();
        Assert.False(IsWaiting);
    }

    [Fact]
    public void A_weapon_is_added_to_one_loadout_and_a_grenade_to_all()
    {
        Own(1, "A011");
        Own(2, "A016");
        Own(3, "A034", duration: 0);
        OpenInventory();

        Row(1).TouchItem();
        Row(2).TouchItem();
        Assert.Equal([[1, 0], [2, 2]], [Slots(LoadoutRules.Primary), Slots(LoadoutRules.Smoke)]);
        Assert.Equal(("A", "2", "KESTREL 7"), (Row(1).TypeText.Value, InHand, Inventory.ButtonNames[0].Value));

        Inventory.ChangeType(true);
        Assert.Equal(("TYPE - B", null), (Inventory.TypeBox.Value, InHand));
        Row(1).TouchItem();
        const int alreadyInLoadout = 1430;
        Assert.Equal(UIUtil.GetLanguageText(alreadyInLoadout, "A"), Open<TextUI>().text.Value);
        Row(3).TouchItem();
        const int broken = 1436, repairFirst = 1437;
        AssertMessage(broken, repairFirst);

        Row(2).TouchItem();
        Inventory.ChangeType(false);
        Row(1).TouchItem();
        Assert.All(User.kx_ware, loadout => Assert.All(loadout.iware, serial => Assert.Equal(0, serial)));
    }

    [Fact]
    public void In_a_sniper_room_other_primary_weapons_can_only_be_removed()
    {
        const string rifle = "A011", machineGun = "A028", sniperRifle = "A031";
        Own(1, rifle);
        Own(2, machineGun);
        Own(3, sniperRifle);
        User.kx_ware[0].iware[LoadoutRules.Primary] = 1;
        InventoryUI.inSniperMode = true;
        OpenInventory();
        SceneObject[] locks =
        [
            Inventory.MainWeapon_Lock, Inventory.SubWeapon_Lock, Inventory.MeleeWeapon_Lock,
            Inventory.ThrowWeapon1_Lock, Inventory.ThrowWeapon2_Lock, Inventory.ThrowWeapon3_Lock,
        ];
        Assert.Equal([false, true, false, true, true, true], locks.Select(mark => mark.Active));
        Assert.True(Inventory.MainWeapon_DontUse.Active);

        Row(1).TouchItem();
        const int onlySniperRifles = 3323;
        foreach (var barred in (int[])[1, 2])
        {
            Row(barred).TouchItem();
            AssertMessage(Texts.Notice, onlySniperRifles);
        }

        Row(3).TouchItem();
        Assert.Equal((3, false), (Slots(LoadoutRules.Primary)[0], Inventory.MainWeapon_DontUse.Active));
        Inventory.OnClose();
        Assert.False(InventoryUI.inSniperMode);
    }

    [Fact]
    public void Extra_loadouts_depend_on_their_item_and_closing_saves_everything()
    {
        Own(1, "A010");
        Own(2, "B001");
        User.kx_ware[0].iware[LoadoutRules.Grenade] = 1;
        User.kx_ware[0].iware[LoadoutRules.Secondary] = 77;
        User.kx_character[0].equip_status[0] = 2;
        Hold(ExtraLoadouts, 1, days: 30);
        OpenInventory();
        SendFromLobby(KX_BUYWARESERIAL_NOTICE, 903, 904);
        Inventory.ChangeType(false);
        Inventory.OnClose();

        static object[] Loadout(int serial, int grenade) => [serial, new int[10], grenade, new int[6]];
        Assert.Equal(
            [
                "KX_SAVECHARACTERDATAINDB_REQ " + Hex(1, MainCharacter, 2L, new long[19]),
                "KX_SAVEWAREDATAINDB_REQ " + Hex(4, Loadout(901, 1), Loadout(902, 0), Loadout(903, 1), Loadout(904, 1)),
                "KX_SAVEBASICCHARACTERINDB_REQ " + Hex(MainCharacter),
                "KX_CHANGEWARETYPE_REQ 03",
            ],
            Requests());

        User.kx_webitem.Clear();
        OpenInventory();
        Assert.Equal((2, "TYPE - A"), (User.kx_ware.Count, Inventory.TypeBox.Value));
    }

    [Fact]
    public void A_costume_piece_replaces_its_slot_and_trousers_with_shoes_exclude_other_shoes()
    {
        string[] codes = ["B001", "B002", "B014", "B025"];
        for (var i = 0; i < codes.Length; i++)
            Own(i + 1, codes[i]);

        OpenInventory(2);
        Row(1).TouchItem();
        Row(2).TouchItem();
        Assert.Equal([2], Worn);
        Assert.Equal(("- 0.10 %", "+ 22.00 %", false), (Inventory.Speed.Value, Inventory.Head.Value, Row(1).isEquip));

        Row(3).TouchItem();
        Row(4).TouchItem();
        Assert.Equal([2, 4], Worn);
        Row(3).TouchItem();
        Assert.Equal(["B002", "B014"], EquipManager.GetLobbyCloth());
    }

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

        Inventory.ChangeType(true);
        Assert.Null(EffectIn(holder));
    }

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
        Own(1, "A010");
        User.kx_ware[0].iware[LoadoutRules.Grenade] = 1;
        User.kx_ware[0].iware[LoadoutRules.Secondary] = 77;
        OpenInventory();
        const int equipYourWeapon = 5300, character = 1102;
        var empty = UIBase.GetLanguageText(equipYourWeapon);
        Assert.Equal([empty, empty, empty, UIBase.GetLanguageText(character, true), "M67 GRENADE", "", ""],
            Inventory.ButtonNames.Select(name => name.Value));
        Assert.Equal([Inventory.SmokeDefault, Inventory.FlashDefault, Inventory.WeaponeDefault],
            new[] { 4, 5, 0 }.Select(i => Inventory.ButtonImages[i].Sprite));
    }

    [Fact]
    public void A_weapon_that_the_character_can_not_use_is_removed_from_its_slot()
    {
        Own(1, "A011");
        Own(2, "A016");
        OpenInventory();
        EquipManager.GetLobbyCharacter()!.Get<Character>()!.RightHand = null;
        Row(1).TouchItem();
        Row(2).TouchItem();
        Assert.All(User.kx_ware, loadout => Assert.All(loadout.iware, serial => Assert.Equal(0, serial)));
    }
}
