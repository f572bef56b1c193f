namespace Ironveil.Tests;

/// <summary>Loadout A has a rifle, B a shotgun, C a sniper rifle, and D a submachine gun for each hand.</summary>
public class GunTests() : PracticeFixture(0, PlatformKind.Desktop, "KESTREL 7", "CRAKE 12", "HERON 50", "TWIN MERLIN 3")
{
    /// <summary>The camera's field of view without aiming, in degrees.</summary>
    const float FullView = 62;

    static Inventory Weapons => Own.Inven!;

    static T Held<T>() where T : Weapon => (T)Weapons.CurrentWeapon!;

    static Camera Eye => View.Get<Camera>()!;

    void Take(Inventory.TypeValue set)
    {
        Weapons.ChangeType(set);
        Weapons.Revive();
        Host.Run(1);
    }

    int ShotsIn(double seconds)
    {
        var before = Held<Gun>().CurrentMagazine;
        Player.Press(Key.MouseLeft);
        Host.Run(seconds);
        Player.Release(Key.MouseLeft);
        Host.Step();
        return before - Held<Gun>().CurrentMagazine;
    }

    [Theory]
    [InlineData(Inventory.TypeValue.A, 10)]
    [InlineData(Inventory.TypeValue.B, 2)]
    [InlineData(Inventory.TypeValue.C, 1)]
    [InlineData(Inventory.TypeValue.D, 17)]
    public void Every_gun_has_its_fire_rate(Inventory.TypeValue set, int shots)
    {
        Take(set);
        Assert.InRange(ShotsIn(1), shots - 1, shots + 2);
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_first_shot_is_fired_in_the_frame_of_the_key_press()
    {
        Take(Inventory.TypeValue.A);
        Player.Press(Key.MouseLeft);
        Host.Step();
        Assert.Equal(29, Held<Gun>().CurrentMagazine);
        Assert.Equal((false, true, true), (InputBlock.Fire, InputBlock.Reload, InputBlock.Change));
        Assert.Equal(0.1f, Held<Gun>().FireCooldown, 3);
        Assert.True(Held<Gun>().FirePos.Children.Any(f => f.Owner.Active), "a flash is seen");
        Player.Release(Key.MouseLeft);
        Host.Run(0.3);
        Assert.Equal((false, false, false), (InputBlock.Fire, InputBlock.Reload, InputBlock.Change));
    }

    [Fact]
    public void An_empty_magazine_is_reloaded()
    {
        Take(Inventory.TypeValue.A);
        var gun = Held<Gun>();
        gun.CurrentMagazine = 1;
        gun.ExtraBullet = 0;
        Assert.Equal(1, ShotsIn(0.5));
        Host.Run(1);
        Assert.Equal((0, false), (gun.CurrentMagazine, gun.m_reloadBlock));

        gun.ExtraBullet = 90;
        ShotsIn(0.05);
        Assert.True(InputBlock.DoReloading && gun.m_reloadBlock);
        Host.Run(3);
        Assert.Equal((30, 90, false), (gun.CurrentMagazine, gun.ExtraBullet, InputBlock.DoReloading));
    }

    [Fact]
    public void Aiming_narrows_the_field_of_view_and_reloading_resets_it()
    {
        Take(Inventory.TypeValue.A);
        var gun = Held<Gun>();
        var rest = gun.Transform.LocalPosition;
        Player.Press(Key.MouseRight);
        Player.Press(Key.MouseLeft);
        Host.Step();
        Player.Release(Key.MouseRight);
        Player.Release(Key.MouseLeft);
        Assert.True(gun.DoAssist);
        Host.Run(1);
        AssertParts.Equal((true, false, 40f, gun.Assist_Pos),
            (gun.isAssist, gun.DoAssist, Eye.FieldOfView, gun.Transform.LocalPosition));

        Assert.InRange(ShotsIn(0.5), 4, 6);
        Host.Run(0.3);
        Assert.Equal((false, false), (InputBlock.Reload, InputBlock.Change));
        Player.Press(Key.R);
        Host.Run(1);
        Assert.Equal((false, FullView, rest), (gun.isAssist, Eye.FieldOfView, gun.Transform.LocalPosition));
        Assert.True(gun.m_reloadBlock);
    }

    [Fact]
    public void Putting_a_gun_away_resets_the_field_of_view()
    {
        Take(Inventory.TypeValue.A);
        var gun = Held<Gun>();
        gun.DoAimAssist();
        Host.Run(0.5);
        Weapons.Receive(KeyEvent.Weapon2);
        Host.Run(2);
        Assert.Equal((FullView, false), (Eye.FieldOfView, gun.isAssist));
        Held<Gun>().DoAimAssist();
        Assert.False(Held<Gun>().isAssist, "pistols are fired from the hip");
    }

    [Fact]
    public void Two_guns_fire_alternately()
    {
        Take(Inventory.TypeValue.D);
        var guns = Held<GunDual>();
        var sides = "";
        Player.Press(Key.MouseLeft);
        for (var i = 0; i < 30; i++)
        {
            var rounds = guns.CurrentMagazine;
            var isLeft = guns.m_isLeft;
            Host.Step();
            if (guns.CurrentMagazine < rounds)
                sides += isLeft ? 'L' : 'R';
        }

        Assert.StartsWith("RLRLRL", sides);
    }

    [Fact]
    public void A_bolt_action_delays_the_next_shot_and_the_scope_magnifies()
    {
        const int magnification = 4;
        Take(Inventory.TypeValue.C);
        var rifle = Held<Sniper>();
        var pace = View.ScreenSpeed;
        Player.Press(Key.MouseRight);
        Host.Step();
        Player.Release(Key.MouseRight);
        Assert.True(rifle.IsZoom && View.Zoom.Enabled && View.isZoom);
        Assert.Equal(FullView / magnification, View.Zoom.FieldOfView);
        Assert.Equal(pace / magnification * View.ScreenSpeedZoom, View.ScreenSpeed, 0.001f);

        ShotsIn(0.05);
        Host.Run(0.5);
        Assert.True(InputBlock.Reload && InputBlock.Change);
        Host.Run(0.8);
        Assert.False(InputBlock.Reload || InputBlock.Change);

        Weapons.CheckNextWeapon(KeyEvent.Weapon2);
        Assert.False(rifle.IsZoom || View.Zoom.Enabled);
        Assert.Equal(pace, View.ScreenSpeed, 0.001f);
    }

    [Fact]
    public void Remote_players_shots_are_seen_and_heard_unless_they_are_far_behind()
    {
        const int kestrel = 110, soldier = 1003;
        var other = Character.CreateCharacter(new KX_GAMEROOM_USERINFO { id = 9, country = soldier },
            Own.StartPosition!, false)!;
        other.InitializeWeapons(new KX_GAMEROOM_USERINFO
        {
            kx_equip_weapon_info =
            [new() { primary_unique_id = kestrel }]
        });
        Host.Run(1);
        // Fires a shot that many metres in front of the camera, and returns what the player notices of it.
        string Fire(float away)
        {
            other.Transform.Position = View.Transform.Position + View.Transform.Forward * away;
            var gun = (Gun)other.Inven!.CurrentWeapon!;
            foreach (var old in gun.FirePos.Children)
                old.Owner.SetActive(false);

            gun.FireReceive();
            return gun.FirePos.Children.FirstOrDefault(f => f.Owner.Active) is not { } flash ? "nothing"
                : flash.Child(0).Owner.Active ? "flash" : "sound";
        }

        Assert.Equal(["flash", "sound", "nothing"], [Fire(10), Fire(-10), Fire(-20)]);
        Assert.Equal((false, false, false), (InputBlock.Fire, InputBlock.Reload, InputBlock.Change));
    }
}
