using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>Uses the inventory against the local server and checks that all changes are kept.</summary>
public class BelongingsTests : SignedInFixture
{
    const int Weapons = 0, Characters = 1, Costumes = 2;

    const int UpgradeKit = 1260, ExtraLoadouts = (int)LoadoutRules.ExtraItem, RepairCoupon = 4136;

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
        Give(Goods.Item("A031"), Goods.Item("B003", days: 7), Goods.Character(2), Goods.Consumable(UpgradeKit, 2),
            Goods.Timed(ExtraLoadouts, 7), Goods.Emblem(3), Goods.Title(9));
        Enter();
        OpenInventory(Weapons);
        Inventory.ChangeType(false);
        Row("A031").TouchItem();
        var enchant = Screens.Open<Popup_Enchant>(weaponType.SniperRifle)!;
        enchant.DoEnchant();
        Settle();
        enchant.OnClose();
        Assert.Equal(" + 1 HERON 50", Inventory.ButtonNames[0].Value);
        OpenInventory(Characters);
        Row("2").TouchItem();
        OpenInventory(Costumes);
        Row("B003").TouchItem();
        Inventory.OnClose();
        var emblems = Screens.Open<EmbleUI>()!;
        emblems.TouchEmblem(3, true);
        emblems.TouchTitle(9, true);
        emblems.OnClose();
        Settle();
        AssertAgreed();

        Restart(days: 6);
        Enter();
        Assert.Equal(("A031", 1, 2),
            (CodeIn(3, 0), User.kx_item[User.kx_ware[3].iware[0]].enchant_grade, User.MainCharacter!.Value.army));
        Assert.Equal(["B003"], EquipManager.GetLobbyCloth());
        Assert.Equal((3, 9), (User.current_emblem_define_id, User.current_title_define_id));

        Restart(days: 2);
        Enter();
        Assert.Empty(EquipManager.GetLobbyCloth());
        Assert.Equal((2, 2), (User.kx_ware.Count, FromServer(() => Account.Loadouts.Count)));
        AssertAgreed();
    }

    [Theory]
    [InlineData("an invitation into a room")]
    [InlineData("another scene")]
    [InlineData("the end of the game")]
    public void Inventory_and_emblems_are_saved_however_the_screen_is_closed(string end)
    {
        Give(Goods.Item("A031"), Goods.Emblem(3));
        Enter();
        OpenInventory(Weapons);
        Row("A031").TouchItem();
        var rifle = User.kx_ware[0].iware[0];
        Screens.Open<EmbleUI>()!.TouchEmblem(3, true);
        Assert.NotEqual((rifle, 3), Saved());
        switch (end)
        {
            case "an invitation into a room":
                Screens.Open<Lobby_EnterRoomUI>();
                break;
            case "another scene":
                Screens.DestroyAll();
                break;
            default:
                // The tutorial starts with a new player.
                var player = UserInfo.instance.myStats;
                SceneObject.Create("Core").Add<Core>();
                UserInfo.instance.myStats = player;
                App.ReportQuit();
                break;
        }

        PlayUntil(() => Saved() == (rifle, 3));

        (int Weapon, int Emblem) Saved() => FromServer(() => (Account.Loadouts[0].Slots[0], Account.Emblem));
    }

    [Fact]
    public void A_repair_costs_the_displayed_price_or_a_coupon()
    {
        Give(Goods.Consumable(RepairCoupon, 2));
        int[] conditions = [0, 4000, 7000, 9500];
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
        foreach (var duration in (int[])[0, 4000])
        {
            Inventory.OpenReapir(User.kx_item.Values.Single(i => i.duration == duration).iasn, null);
            Screens.GetOpen<InventoryRepairPopup>()!.TouchOK();
            Settle();
        }

        Inventory.RepairAllWeapone();
        Screens.GetOpen<InventoryRepairPopup>()!.TouchOK();
        Host.Run(0.3);
        Settle();
        const int costInSp = 300, costInCash = 18;
        Assert.Equal((sp - costInSp, cash - costInCash, 1u),
            (User.salary, User.cash, User.kx_webitem[RepairCoupon].item_count));
        Assert.All(User.kx_item.Values, item => Assert.Equal(10000, item.duration));
        AssertAgreed();
    }

    [Fact]
    public void A_player_who_has_no_weapon_and_can_not_afford_one_is_lent_one()
    {
        Enter();
        KX_ITEM[] WorkingRifles() =>
            [.. User.kx_item.Values.Where(i => Loadouts.SlotFor(i.itemcode) == LoadoutRules.Primary && i.duration > 0)];
        foreach (var loadout in User.kx_ware)
            loadout.iware[0] = 0;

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
        const int rifleLent = 5360;
        Assert.Equal((7, UIBase.GetLanguageText(rifleLent)),
            (lent.timeleft, Screens.GetOpen<Popup_NoticeText>()!.noticeText.Value));
        Assert.Equal(lent.iasn, Row(lent.itemcode).iasn);
        AssertAgreed();

        // The rental period ends.
        Restart(days: 8);
        Enter();
        Assert.Equal(Assert.Single(WorkingRifles()).iasn, User.kx_ware[0].iware[0]);
    }
}
