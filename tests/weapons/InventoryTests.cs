namespace Ironveil.Tests;

public class InventoryTests : PracticeFixture
{
    static Inventory Weapons => Own.Inven!;

    static string Held => Weapons.CurrentWeapon.OrNull()?.OriginName ?? "";

    public InventoryTests() => Host.Run(1);

    void Press(params Key[] keys)
    {
        foreach (var key in keys)
            Player.Press(key);

        Host.Step();
        foreach (var key in keys)
            Player.Release(key);

        Host.Run(1.5);
    }

    [Fact]
    public void Keys_change_the_weapon_and_the_highest_number_wins()
    {
        Assert.Equal("KESTREL 7", Held);
        Press(Key.Digit1, Key.Digit3);
        Assert.Equal("TERN", Held);
        Press(Key.Digit2);
        Assert.Equal("WREN 9", Held);
        Assert.Same(Weapons.CurrentWeapon!.Get<Animator>(), Own.AnimatorManager!.m_first);
        Assert.Same(Weapons.CurrentWeapon.RecoilData, View._Recoil.Current);

        InputBlock.Change = true;
        Press(Key.Digit1);
        Assert.Equal("WREN 9", Held);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Ammunition_stays_with_the_weapon_until_the_next_life()
    {
        Player.Press(Key.MouseLeft);
        Host.Run(0.5);
        Player.Release(Key.MouseLeft);
        Host.Run(0.3);
        var rifle = Weapons.CurrentWeapon!;
        var left = rifle.CurrentMagazine;
        Assert.InRange(left, 20, 28);
        Press(Key.Digit2);
        Assert.False(rifle.IsActive);
        Press(Key.Digit1);
        Assert.Same(rifle, Weapons.CurrentWeapon);
        Assert.Equal(left, rifle.CurrentMagazine);
        Weapons.Revive();
        Assert.Equal(30, rifle.CurrentMagazine);
    }

    [Fact]
    public void Changing_the_loadout_returns_picked_up_weapons()
    {
        Weapons.Set("M4A1", index: 0, enchant_grade: 0);
        Assert.Equal("M4A1", Weapons.Weapons[0]!.OriginName);
        Weapons.ChangeType(Inventory.TypeValue.B);
        Assert.Equal("MERLIN 3", Weapons.Weapons[0]!.OriginName);
        // The current weapon stays in the hand until the next one is drawn.
        Assert.Equal("KESTREL 7", Held);
        Weapons.ChangeType(Inventory.TypeValue.A);
        Assert.Equal("KESTREL 7", Weapons.Weapons[0]!.OriginName);

        Weapons.ReceiveType(Inventory.TypeValue.None);
        Weapons.ReceiveType((Inventory.TypeValue)200);
        Assert.Equal(Inventory.TypeValue.A, Weapons.m_currentType);
        Weapons.Set("no such weapon", 0, 0);
        Weapons.Set("../Character/Man", 0, 0);
        Assert.Equal("KESTREL 7", Weapons.Weapons[0]!.OriginName);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_picked_up_weapon_shows_no_grade_and_removes_none()
    {
        var label = InGameUI.instance!.weaponInfoUI.ShowEnchant[0];
        var bag = Own.Inven = new Inventory(Own);
        bag.SetType(new() { Weapon1 = "CRAKE 12", Weapon1_enchant_grade = 5 });
        bag.SetType(new() { Weapon1 = "SHRIKE 5", Weapon1_enchant_grade = 7 });
        string Shown(Inventory.TypeValue set)
        {
            Weapons.ReceiveType(set);
            return label.Owner.Active ? label.Value : "";
        }

        Assert.Equal("+ 5", Shown(Inventory.TypeValue.A));
        Own.ReceivePickUp(0, "HERON 50");
        Assert.False(label.Owner.Active);
        Assert.Equal(["+ 7", "+ 5"], [Shown(Inventory.TypeValue.B), Shown(Inventory.TypeValue.A)]);
    }

    [Fact]
    public void Remote_players_hold_their_weapon()
    {
        const int kestrel = 110, wren = 133, soldier = 1003;
        var member = new KX_GAMEROOM_USERINFO
        {
            id = 9,
            country = soldier,
            kx_equip_weapon_info = [new() { primary_unique_id = kestrel, secondary_unique_id = wren }],
        };
        var dummy = Character.CreateCharacter(member, Own.StartPosition!, false)!;
        dummy.InitializeWeapons(member);
        Assert.Same(dummy.RightHand, dummy.Inven!.CurrentWeapon!.Transform.Parent);
        dummy.Inven.ChangeWeapon("no such weapon");
        dummy.Inven.ChangeWeapon("WREN 9");
        Host.Run(2);
        Assert.Equal("WREN 9", dummy.Inven.CurrentWeapon!.OriginName);
        Assert.Equal("KESTREL 7", Held);
        Assert.Equal((false, false, false), (InputBlock.Fire, InputBlock.Reload, InputBlock.Change));
    }
}
