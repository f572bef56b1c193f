/*
 * Checks which weapon the player holds after key presses, pick-ups and loadout changes, and what
 * stays with a weapon or a loadout. The slots in Weapons.Weapons and the weapon in the hand are
 * separate: a new loadout fills the slots at once, while the hand follows through a change that
 * takes time. Tests therefore let the host run after a key or a pick-up before they look at Held,
 * and often check that the locks in InputBlock are open again. The later tests cover remote
 * players and the rewards for enchanted weapons.
 */
namespace Ironveil.Tests;

/// <summary>
/// Changing weapons and loadouts during a match. Loadout A begins with a KESTREL 7, loadout B with a MERLIN 3.
/// </summary>
public class InventoryTests : PracticeFixture
{
    static Inventory Weapons => Own.Inven!;

    static string Held => Weapons.CurrentWeapon.OrNull()?.OriginName ?? "";

    /// <summary>
    /// Runs before each test, as xUnit creates a new instance for every one, and gives the first
    /// weapon time to be drawn.
    /// </summary>
    public InventoryTests() => Host.Run(1);

    /// <summary>Presses keys at the same time, and waits until the weapon is drawn.</summary>
    void Press(params Key[] keys)
    {
        // All keys go down before the single step, so the game sees them in the same frame.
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
        // The animator and the recoil must follow the weapon. Otherwise the hands or the camera
        // would still move like those of the last one.
        Assert.Same(Weapons.CurrentWeapon!.Get<Animator>(), Own.AnimatorManager!.m_first);
        Assert.Same(Weapons.CurrentWeapon.RecoilData, View._Recoil.Current);

        // With this lock closed, a weapon key has to be ignored without an error.
        InputBlock.Change = true;
        Press(Key.Digit1);
        Assert.Equal("WREN 9", Held);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(20)]
    [InlineData(60)]
    [InlineData(144)]
    public void Picking_up_the_weapon_that_is_being_put_away_draws_it_again(int rate)
    {
        var delta = 1f / rate;
        const ushort noBody = 0;
        Player.Press(Key.Digit2);
        // After a tenth of a second the rifle is still on its way down. The pick-up then asks for
        // the same rifle, so the change must turn round instead of ending with the second weapon.
        Host.Run(0.1, delta);
        Own.ReceivePickUp(noBody, "KESTREL 7");
        Host.Run(2, delta);
        Assert.Equal("KESTREL 7", Held);
        AssertWeaponKeysWork();
    }

    [Theory]
    [InlineData(20)]
    [InlineData(60)]
    [InlineData(144)]
    public void Aiming_right_after_a_weapon_key_does_not_stop_the_change(int rate)
    {
        var delta = 1f / rate;
        // After ten seconds without input, an idle animation plays.
        Assert.True(Host.RunUntil(() => Own.AnimatorManager!.GetCurrent() == PlayerAnimator.AnimationType.Idle2,
            seconds: 12, delta));
        Player.Press(Key.Digit2);
        Host.Step(delta);
        // One frame after the weapon key, the old weapon is still in the hand and could start to
        // aim. Its animation must not replace the one that puts it away.
        Player.Press(Key.MouseRight);
        Host.Run(1.2, delta);
        Assert.Equal("WREN 9", Held);
        AssertWeaponKeysWork();
    }

    [Fact]
    public void Picking_up_a_weapon_of_another_slot_gives_a_second_one()
    {
        const ushort noBody = 0;
        Press(Key.Digit2);
        // The loadout already has a WREN 9 in the second slot. The pick-up goes into the first
        // slot all the same.
        Own.ReceivePickUp(noBody, "WREN 9");
        Host.Run(2);
        Assert.Same(Weapons.Weapons[MatchSlot.Primary], Weapons.CurrentWeapon);
        Press(Key.Digit2);
        Assert.Same(Weapons.Weapons[MatchSlot.Secondary], Weapons.CurrentWeapon);
        // Both weapons have the same name, so comparing names would not show that they are two
        // objects.
        Assert.NotSame(Weapons.Weapons[MatchSlot.Primary], Weapons.CurrentWeapon);
    }

    void AssertWeaponKeysWork()
    {
        // The calling tests leave these keys down, and they have to be up before other weapon keys
        // are tried.
        Player.Release(Key.Digit2);
        Player.Release(Key.MouseRight);
        // The knife slot comes first because the rifle may already be in the hand, where choosing
        // it would prove nothing.
        foreach (var (key, weapon) in new[] { (Key.Digit3, "TERN"), (Key.Digit1, "KESTREL 7") })
        {
            Press(key);
            Assert.Equal(weapon, Held);
            Assert.False(InputBlock.Fire || InputBlock.Reload || InputBlock.Change);
        }
    }

    [Fact]
    public void Ammunition_stays_with_the_weapon_until_the_next_life()
    {
        Player.Press(Key.MouseLeft);
        Host.Run(0.5);
        Player.Release(Key.MouseLeft);
        // The locks from firing must open before a weapon key can work.
        Host.Run(0.3);
        var rifle = Weapons.CurrentWeapon!;
        var left = rifle.CurrentMagazine;
        // Half a second is about 5 shots, which leaves 25 of 30 rounds. The wide range allows for
        // 2 to 10 shots.
        Assert.InRange(left, 20, 28);
        Press(Key.Digit2);
        Assert.False(rifle.IsActive);
        Press(Key.Digit1);
        // Putting a weapon away only deactivates it. The same object comes back, and so do its
        // remaining rounds.
        Assert.Same(rifle, Weapons.CurrentWeapon);
        Assert.Equal(left, rifle.CurrentMagazine);
        Weapons.Revive();
        const int fullMagazine = 30;
        Assert.Equal(fullMagazine, rifle.CurrentMagazine);
    }

    [Fact]
    public void Changing_the_loadout_returns_picked_up_weapons()
    {
        Assert.Equal("M4A1", PrimaryAfter(() => Weapons.Set("M4A1", MatchSlot.Primary, enchant_grade: 0)));
        // Neither Set nor ChangeType changes the weapon in the hand, so that is still the first one.
        Assert.Equal("MERLIN 3", PrimaryAfter(() => Weapons.ChangeType(Inventory.TypeValue.B)));
        Assert.Equal("KESTREL 7", Held);
        // Loadout A gives its own rifle again and not the M4A1 that was put into its slot.
        Assert.Equal("KESTREL 7", PrimaryAfter(() => Weapons.ChangeType(Inventory.TypeValue.A)));

        // Unknown loadouts and weapons are ignored.
        Weapons.ReceiveType(Inventory.TypeValue.None);
        // 200 is no member of the enumeration, but a number from outside can still be cast to it.
        Weapons.ReceiveType((Inventory.TypeValue)200);
        Assert.Equal(Inventory.TypeValue.A, Weapons.m_currentType);
        // The second name would lead out of the weapon folder to another asset. Both names must
        // leave the slot as it is.
        foreach (var name in new[] { "no such weapon", "../Character/Man" })
            Assert.Equal("KESTREL 7", PrimaryAfter(() => Weapons.Set(name, MatchSlot.Primary, enchant_grade: 0)));

        Assert.Empty(Errors);

        // Reads the slot and not the hand, so no time has to pass after the change.
        static string PrimaryAfter(Action change)
        {
            change();
            return Weapons.Weapons[MatchSlot.Primary]!.OriginName;
        }
    }

    [Fact]
    public void A_picked_up_weapon_shows_no_grade_and_removes_none()
    {
        // Two loadouts whose guns have different grades.
        var label = InGameUI.instance!.weaponInfoUI.ShowEnchant[MatchSlot.Primary];
        // A new inventory has no loadouts yet, so the next two calls fill A and B.
        Own.Inven = new Inventory(Own);
        Weapons.SetType(new() { Weapon1 = "CRAKE 12", Weapon1_enchant_grade = 5 });
        Weapons.SetType(new() { Weapon1 = "SHRIKE 5", Weapon1_enchant_grade = 7 });
        string Shown(Inventory.TypeValue set)
        {
            Weapons.ReceiveType(set);
            return label.Owner.Active ? label.Value : "";
        }

        Assert.Equal("+ 5", Shown(Inventory.TypeValue.A));
        const ushort noBody = 0;
        Own.ReceivePickUp(noBody, "HERON 50");
        // The picked-up gun has no grade, so the label is hidden. The 5 belongs to the loadout and
        // is shown again when the player returns to it.
        Assert.False(label.Owner.Active);
        Assert.Equal("+ 7", Shown(Inventory.TypeValue.B));
        Assert.Equal("+ 5", Shown(Inventory.TypeValue.A));

        // Picking up the gun of another loadout doesn't change that one.
        Own.ReceivePickUp(noBody, "SHRIKE 5");
        var pickedUp = Weapons.Weapons[MatchSlot.Primary]!;
        // Must be read before loadout B is chosen, because that changes the size on this same
        // weapon.
        var usualMagazine = pickedUp._Data.Magazine;
        Shown(Inventory.TypeValue.B);
        // A gun that the player already has is used again for the other loadout, and its grade is
        // applied only then.
        Assert.Same(pickedUp, Weapons.Weapons[MatchSlot.Primary]);
        Assert.Equal(usualMagazine + Weapon.ExtraRounds(pickedUp._Data._Group, 7), pickedUp._Data.Magazine);
        // Without this, the line above would also pass if the grade gave no extra rounds at all.
        Assert.True(pickedUp._Data.Magazine > usualMagazine);
    }

    [Fact]
    public void Remote_players_hold_their_weapon()
    {
        const int model = 1003, kestrel7 = 110, wren9 = 133;
        var member = new KX_GAMEROOM_USERINFO
        {
            id = 9,
            country = model,
            kx_equip_weapon_info = [new() { primary_unique_id = kestrel7, secondary_unique_id = wren9 }],
        };
        var other = Character.CreateCharacter(member, Own.StartPosition!, _isMine: false)!;
        other.InitializeWeapons(member);
        Assert.Same(other.RightHand, other.Inven!.CurrentWeapon!.Transform.Parent);
        // An unknown name is ignored, and must not keep the valid change after it from working.
        other.Inven.ChangeWeapon("no such weapon");
        other.Inven.ChangeWeapon("WREN 9");
        Host.Run(2);
        Assert.Equal("WREN 9", other.Inven.CurrentWeapon!.OriginName);

        // The local player isn't affected.
        Assert.Equal("KESTREL 7", Held);
        // The locks are shared, static state, so a change by a remote player could close them for
        // the local one.
        Assert.False(InputBlock.Fire || InputBlock.Reload || InputBlock.Change);
    }

    [Fact]
    public void Players_whose_loadout_is_missing_get_the_first_one()
    {
        const int model = 1003, kestrel7 = 110, shrike5 = 116;
        var member = new KX_GAMEROOM_USERINFO
        {
            id = 9,
            country = model,
            character_type = (byte)Inventory.TypeValue.D,
            kx_equip_weapon_info = [new() { primary_unique_id = kestrel7 }, new() { primary_unique_id = shrike5 }],
        };
        var other = Character.CreateCharacter(member, Own.StartPosition!, _isMine: false)!;
        other.InitializeWeapons(member);
        Assert.Equal((Inventory.TypeValue.A, "KESTREL 7"),
            (other.Inven!.m_currentType, other.Inven.CurrentWeapon!.OriginName));
    }

    [Fact]
    public void Enchanted_weapons_raise_the_reward_in_every_life()
    {
        Weapons.SetType(new() { Weapon1 = "CRAKE 12", Weapon1_enchant_grade = 10 });
        var (points, sp) = (Own.Status.Current.AddPoint, Own.Status.Current.AddSP);
        // If both were 0, the comparison at the end would pass without any bonus.
        Assert.True(points > 0 && sp > 0);
        Own.ReceiveOtherDeath(isHeadshot: false, shooter: 0);
        Own.Revive(0);
        Host.Run(0.1);
        // The bonus must be there again after the death, and not be added a second time.
        Assert.Equal((points, sp), (Own.Status.Current.AddPoint, Own.Status.Current.AddSP));
    }
}
