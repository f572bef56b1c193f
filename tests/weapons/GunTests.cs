/*
 * Plays a practice match without dummies through simulated keys, and checks how guns fire, reload,
 * aim and zoom. Most tests call Take to hold the gun of a loadout, press keys through Player, let
 * time pass with Host.Run or Host.Step, and then read the gun, the camera and the shared
 * InputBlock flags. Shots are counted by how far the magazine drops, so a reload in the middle of
 * ShotsIn would spoil the count. The last test leaves the local gun alone and fires that of a
 * remote player instead.
 */
using System.Numerics;

namespace Ironveil.Tests;

/// <summary>Firing, reloading and aiming. The loadouts A to D each have one of the four guns.</summary>
public class GunTests() :
    PracticeFixture(dummies: 0, PlatformKind.Desktop, "KESTREL 7", "CRAKE 12", "HERON 50", "TWIN MERLIN 3")
{
    /// <summary>The rounds in the magazine of the first gun.</summary>
    const int MagazineSize = 30;

    static Inventory Weapons => Own.Inven!;

    /// <summary>
    /// Looks up the weapon in the hand at each use, so after a change it returns the new one. The
    /// cast throws if that weapon has another type.
    /// </summary>
    static T Held<T>() where T : Weapon => (T)Weapons.CurrentWeapon!;

    static Camera Eye => View.Get<Camera>()!;

    /// <summary>The degrees that the camera sees without aiming.</summary>
    const float UsualField = 62;

    /// <summary>Holds the gun of a loadout, with a full magazine.</summary>
    void Take(Inventory.TypeValue set)
    {
        // ChangeType leaves the weapon in the hand as it is. Revive then takes the one of the new
        // loadout and refills the magazine, and the second that follows lets the drawing end
        // before a test presses keys.
        Weapons.ChangeType(set);
        Weapons.Revive();
        Host.Run(1);
    }

    /// <summary>Whether the player can fire, reload and change the weapon.</summary>
    static void AssertAllowed(bool fire, bool reload, bool change)
    {
        // The flags of InputBlock are true while an action is locked, so they are negated here.
        Assert.Equal(fire, !InputBlock.Fire);
        Assert.Equal(reload, !InputBlock.Reload);
        Assert.Equal(change, !InputBlock.Change);
    }

    /// <summary>Fires for some seconds, and counts the shots.</summary>
    int ShotsIn(double seconds)
    {
        // The difference between two readings of the magazine is the result, so the magazine must
        // hold enough rounds for the whole time.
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
        // The range allows for shots at the edges of the second. With 10 expected shots, 9 to 12
        // pass.
        Assert.InRange(ShotsIn(1), shots - 1, shots + 2);
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_first_shot_is_fired_in_the_frame_of_the_key_press()
    {
        Take(Inventory.TypeValue.A);
        Player.Press(Key.MouseLeft);
        Host.Step();
        Assert.Equal(MagazineSize - 1, Held<Gun>().CurrentMagazine);
        // Firing locks reloading and changing but not itself, because a held key has to go on
        // firing.
        AssertAllowed(fire: true, reload: false, change: false);
        // A pause of 0.1 seconds fits the 10 shots per second that are expected of this loadout
        // above.
        Assert.Equal(0.1f, Held<Gun>().FireCooldown, 3);
        Assert.True(Held<Gun>().FirePos.Children.Any(f => f.Owner.Active), "a flash is seen");
        Player.Release(Key.MouseLeft);
        Host.Run(0.3);
        AssertAllowed(fire: true, reload: true, change: true);
    }

    [Fact]
    public void An_empty_magazine_is_reloaded()
    {
        Take(Inventory.TypeValue.A);
        var gun = Held<Gun>();
        // One round and no reserve: half a second would be enough for about five shots, but just
        // one can be fired.
        gun.CurrentMagazine = 1;
        gun.ExtraBullet = 0;
        // Without ammunition, nothing is reloaded.
        Assert.Equal(1, ShotsIn(0.5));
        Host.Run(1);
        Assert.Equal(0, gun.CurrentMagazine);
        Assert.False(gun.m_reloadBlock);

        // In practice mode, the reserve doesn't shrink.
        const int reserve = 90;
        gun.ExtraBullet = reserve;
        // The magazine is empty, so this press fires nothing and starts the reload instead. The
        // count doesn't matter here.
        ShotsIn(0.05);
        Assert.True(InputBlock.DoReloading && gun.m_reloadBlock);
        Host.Run(3);
        Assert.Equal((MagazineSize, reserve), (gun.CurrentMagazine, gun.ExtraBullet));
        Assert.False(InputBlock.DoReloading);
    }

    [Fact]
    public void Aiming_narrows_the_field_of_view_and_reloading_resets_it()
    {
        Take(Inventory.TypeValue.A);
        var gun = Held<Gun>();
        // Has to be read before aiming moves the gun, as it is compared with the place after the
        // reload.
        var usualPlace = gun.Transform.LocalPosition;

        // The gun moves in front of the eye even if the player fires. This takes a moment.
        Player.Press(Key.MouseRight);
        Player.Press(Key.MouseLeft);
        Host.Step();
        Player.Release(Key.MouseRight);
        Player.Release(Key.MouseLeft);
        // DoAssist is true while the gun is on its way to the eye, and isAssist once it has
        // arrived. A second later, they have swapped.
        Assert.True(gun.DoAssist);
        Host.Run(1);
        Assert.True(gun.isAssist);
        Assert.False(gun.DoAssist);
        Assert.Equal(40, Eye.FieldOfView);
        Assert.Equal(gun.Assist_Pos, gun.Transform.LocalPosition);

        // Half a second at 10 shots per second gives about 5, so aiming doesn't change the rate.
        // It also takes rounds out of the magazine before the reload.
        Assert.InRange(ShotsIn(0.5), 4, 6);
        // The locks from firing must open before R is pressed.
        Host.Run(0.3);
        Assert.False(InputBlock.Reload || InputBlock.Change);
        Player.Press(Key.R);
        Host.Run(1);
        Assert.False(gun.isAssist);
        Assert.Equal(UsualField, Eye.FieldOfView);
        Assert.Equal(usualPlace, gun.Transform.LocalPosition);
        // The reload is still running, so the view is reset while it lasts and not by its end.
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
        Assert.Equal(UsualField, Eye.FieldOfView);
        Assert.False(gun.isAssist);
        // The same call that aimed the rifle must have no effect on the second weapon.
        Held<Gun>().DoAimAssist();
        Assert.False(Held<Gun>().isAssist, "pistols are fired from the hip");
    }

    [Fact]
    public void Two_guns_fire_alternately()
    {
        Take(Inventory.TypeValue.D);
        var guns = Held<GunDual>();
        // Which gun fires, in the first half second.
        var sides = "";
        Player.Press(Key.MouseLeft);
        // Thirty steps are half a second. At about 17 shots per second, that is enough for the six
        // shots that are compared.
        for (var i = 0; i < 30; i++)
        {
            var rounds = guns.CurrentMagazine;
            // Must be read before the step, because a shot passes the turn to the other gun.
            var isLeft = guns.m_isLeft;
            Host.Step();
            if (guns.CurrentMagazine < rounds)
                sides += isLeft ? 'L' : 'R';
        }

        Assert.StartsWith("RLRLRL", sides);
    }

    /// <summary>Only the first shot after the pause may come early.</summary>
    [Theory]
    [InlineData(Inventory.TypeValue.A)]
    [InlineData(Inventory.TypeValue.D)]
    public void Shots_missed_during_a_pause_are_not_fired_afterwards(Inventory.TypeValue set)
    {
        Take(set);
        const double seconds = 0.5;
        // The rate without a pause is measured first, for the same time, so the comparison holds
        // for both loadouts.
        var usual = ShotsIn(seconds);
        Player.Press(Key.MouseLeft);
        Host.Run(0.3);
        // A single frame of two seconds. If the gun made up for it, loadout A with its 0.1 seconds
        // between shots would have about 20 more to fire, far above the limit of two extra ones.
        Host.Step(2);
        Assert.InRange(ShotsIn(seconds), usual - 1, usual + 2);
    }

    /// <summary>Two shots of these guns at once would kill almost everybody.</summary>
    [Theory]
    [InlineData(Inventory.TypeValue.B)]
    [InlineData(Inventory.TypeValue.C)]
    public void Shotguns_and_sniper_rifles_do_not_fire_twice_after_a_pause(Inventory.TypeValue set)
    {
        Take(set);
        Player.Press(Key.MouseLeft);
        Host.Run(0.3);
        Host.Step(3);
        // Loadout B fires about twice per second and C once, so 0.3 seconds have room for one
        // shot. A second one could only be left over from the frame of three seconds.
        Assert.Equal(1, ShotsIn(0.3));
    }

    [Theory]
    [InlineData(Inventory.TypeValue.A, false, 18)]
    [InlineData(Inventory.TypeValue.A, true, 40)]
    [InlineData(Inventory.TypeValue.C, true, 77)]
    public void With_the_default_options_a_full_turn_takes_18_cm_and_more_while_aiming(
        Inventory.TypeValue set, bool isAiming, double centimetres)
    {
        Take(set);
        if (isAiming)
            Player.Press(Key.MouseRight);

        // Aiming takes a moment, and the turning speed must be read after it has ended.
        Host.Run(1);
        // A usual mouse has 800 dots per inch.
        const double pixelsPerCentimetre = 800 / 2.54;
        var degreesPerPixel = WindowInput.ToMouseMove(Vector2.UnitX).X * View.DegreesOfMouse;
        // 360 degrees divided by the degrees per pixel are the pixels of a full turn, and about
        // 315 pixels are a centimetre. So 18 cm are about 5670 pixels of 0.0635 degrees each. The
        // result may be off by 1 cm.
        Assert.Equal(centimetres, 360 / degreesPerPixel / pixelsPerCentimetre, 1.0);
    }

    [Fact]
    public void A_bolt_action_delays_the_next_shot_and_the_scope_magnifies()
    {
        Take(Inventory.TypeValue.C);
        const int cross = 1;
        Game_Optione.instance.SniperScopeModeValue = cross;
        var rifle = Held<Sniper>();
        const int magnification = 4;
        // Taken before the scope opens, since the scope lowers ScreenSpeed.
        var turningSpeed = View.ScreenSpeed;
        Player.Press(Key.MouseRight);
        Host.Step();
        Player.Release(Key.MouseRight);
        Assert.True(rifle.IsZoom && View.Zoom.Enabled && View.isZoom);
        // The mode is an index into the styles, so mode 1 shows the second one.
        Assert.Equal([false, true], Own.m_InGameUI!.ScopeStyles.Select(s => s.Active));
        // 62 / 4 = 15.5 degrees. The turning speed is divided by the same 4 and multiplied by the
        // player's own factor for the scope.
        Assert.Equal(UsualField / magnification, View.Zoom.FieldOfView);
        Assert.Equal(turningSpeed / magnification * View.ScreenSpeedZoom, View.ScreenSpeed, 0.001f);

        // The bolt takes more than half a second.
        ShotsIn(0.05);
        Host.Run(0.5);
        Assert.True(InputBlock.Reload && InputBlock.Change);
        Host.Run(0.8);
        Assert.False(InputBlock.Reload || InputBlock.Change);

        Weapons.CheckNextWeapon(KeyEvent.Weapon2);
        // There is no step in between: the scope must close within the call, not when the next
        // weapon appears.
        Assert.False(rifle.IsZoom || View.Zoom.Enabled);
        Assert.Equal(turningSpeed, View.ScreenSpeed, 0.001f);
    }

    [Fact]
    public void A_sensitivity_changed_while_the_scope_is_open_applies_as_soon_as_the_match_continues()
    {
        Take(Inventory.TypeValue.C);
        var rifle = Held<Sniper>();
        rifle.Zoom(true);
        var options = Own.m_InGameUI!.optionUI;
        options.OnClick_OpenPopUp();
        options.OnClick_Options();
        options.CameraSensitivity.Setslider(1);
        options.SnipertSensitivity.Setslider(0);
        options.SetModuleOnOff(false);
        // After the menu, the scope is closed and the full slider gives a speed of 43.
        Assert.Equal((false, 43), (View.isZoom, View.ScreenSpeed));
        rifle.Zoom(true);
        // The lowest scope slider gives a factor of 0.1, and the scope divides by 4: 43 * 0.1 / 4
        // = 1.075.
        Assert.Equal(43 * 0.1f / 4, View.ScreenSpeed, 0.001f);
    }

    [Fact]
    public void Remote_players_shots_are_seen_and_heard_unless_they_are_far_behind()
    {
        const int model = 1003, rifle = 110;
        // In this record, "country" is the number of the character.
        var other = Character.CreateCharacter(new KX_GAMEROOM_USERINFO { id = 9, country = model },
            Own.StartPosition!, _isMine: false)!;
        other.InitializeWeapons(new KX_GAMEROOM_USERINFO
        {
            kx_equip_weapon_info = [new() { primary_unique_id = rifle }],
        });
        Host.Run(1);

        // Fires this many metres in front of the player, or behind them if the number is negative.
        string Fire(float distance)
        {
            other.Transform.Position = View.Transform.Position + View.Transform.Forward * distance;
            var gun = (Gun)other.Inven!.CurrentWeapon!;
            // Hides the effects of earlier calls, so that an active one can only come from this
            // shot.
            foreach (var old in gun.FirePos.Children)
                old.Owner.SetActive(false);

            gun.FireReceive();
            if (gun.FirePos.Children.FirstOrDefault(f => f.Owner.Active) is not { } effect)
                return "nothing";

            // The first child of the effect is the flash. An effect that is active without it can
            // only be heard.
            return effect.Child(0).Owner.Active ? "flash" : "sound";
        }

        Assert.Equal("flash", Fire(10));
        Assert.Equal("sound", Fire(-10));
        // At 10 metres behind the player a shot is still heard, at 20 no longer, so the limit lies
        // between them.
        Assert.Equal("nothing", Fire(-20));
        // Shots of others must not touch the locks, which belong to the local player.
        AssertAllowed(fire: true, reload: true, change: true);
    }
}
