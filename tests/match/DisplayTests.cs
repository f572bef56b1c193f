using System.Numerics;

namespace Ironveil.Tests;

/// <summary>What the HUD shows when something happens.</summary>
public class DisplayTests() : PracticeFixture(dummies: 6)
{
    static InGameUI Display => InGameUI.instance!;

    static List<Character> Dummies => [.. PoolingManager.Character.GetList().Where(c => c.IsDummy)];

    /// <summary>
    /// The course of a match: kills, headshots and waits in seconds. A kill by a headshot is reported as both. Kills
    /// count together if they are less than three seconds apart, and the announcement lasts for two. A headshot among
    /// several kills only repeats their announcement.
    /// </summary>
    [Theory]
    [InlineData("kill", "")]
    [InlineData("head", "Headshot")]
    [InlineData("head kill", "Headshot")]
    [InlineData("head kill 2.9 kill 2.9 kill", "Multi kill")]
    [InlineData("head kill 1.5 kill 1", "Double kill")]
    [InlineData("kill 1 kill", "Double kill")]
    [InlineData("kill 2.9 kill 2.9 kill", "Multi kill")]
    [InlineData("kill 1 kill 1 kill 1 kill 1 kill", "Ironveil")]
    [InlineData("kill 1 kill 1 head", "Double kill")]
    [InlineData("kill 1 kill 3.1 kill", "")]
    [InlineData("kill 1 kill 2.1", "")]
    public void Several_kills_in_a_row_are_announced(string course, string expected)
    {
        TLanguageManager.ChangeLanguage(TLanguageManager.Language.English);
        foreach (var step in course.Split(' '))
        {
            if (float.TryParse(step, out var seconds))
                Host.Run(seconds);
            else
                Display.SetKillMarkUI(step == "head");
        }

        Assert.Equal(expected, Display.killCall.Active ? Display.killMarkText.Value : "");
    }

    [Fact]
    public void Kill_effects_can_be_turned_off()
    {
        // The first two kills don't count for an announcement later.
        Display.KillEffect = 0;
        Display.SetKillMarkUI(false);
        Display.SetKillMarkUI(false);
        Display.KillEffect = 1;
        Display.SetKillMarkUI(false);
        Assert.False(Display.killCall.Active);
    }

    [Fact]
    public void A_shorter_flash_never_shortens_a_longer_one()
    {
        static void AssertWhite() => Assert.InRange(Display.flashUI.Color.A, 0.95f, 1.5f);

        // The screen stays white for the given time and then fades for about two seconds.
        Display.FlashBang(time: 3, Power: 1);
        Host.Run(0.5);
        AssertWhite();
        Display.FlashBang(time: 1, Power: 0);
        Host.Run(2);
        AssertWhite();
        // The first flash would stay white for another half second, so this one is longer and replaces it.
        Display.FlashBang(time: 3, Power: 1);
        Host.Run(2.5);
        AssertWhite();
        Host.Run(3);
        Assert.False(Display.flashUI.Owner.Active);
    }

    /// <summary>
    /// The angle is 0 in front and 1 behind. The eight marks are numbered clockwise, beginning in front.
    /// </summary>
    [Theory]
    [InlineData(0f, true, 0)]
    [InlineData(0.1f, false, 0)]
    [InlineData(0.125f, true, 7)]
    [InlineData(0.125f, false, 1)]
    [InlineData(0.5f, true, 6)]
    [InlineData(0.7f, false, 3)]
    [InlineData(0.999f, false, 4)]
    [InlineData(float.NaN, false, -1)]
    public void A_mark_blinks_in_the_direction_of_a_hit(float angle, bool isLeft, int expectedMark)
    {
        Display.SetAttakedPos(angle, isLeft);
        var marks = Display.attackedTr.Children.Select(c => c.Owner.Active).ToList();
        Assert.Equal(expectedMark, marks.IndexOf(true));
        Host.Run(1.1);
        Assert.DoesNotContain(Display.attackedTr.Children, c => c.Owner.Active);
    }

    [Fact]
    public void A_hit_mark_stays_lit_while_hits_continue()
    {
        var mark = Display.attackedTr.Child(0).Owner;
        for (var i = 0; i < 20; i++)
        {
            Display.SetAttakedPos(0, false);
            Host.Run(0.07);
            Assert.True(mark.Active);
        }

        Host.Run(1.1);
        Assert.False(mark.Active);
    }

    [Theory]
    [InlineData(-1, "good")]
    [InlineData(50, "good")]
    [InlineData(51, "warn")]
    [InlineData(200, "warn")]
    [InlineData(201, "red")]
    public void Latency_is_shown_by_a_coloured_light(int milliseconds, string color)
    {
        Display.UpdateLatency(milliseconds);
        Assert.Equal((milliseconds + "ms", Theme.Color(color)), (Display.uiLatency.Value, Display.LatencyImage.Color));
    }

    [Fact]
    public void The_health_bar_drains_faster_with_every_hit()
    {
        var bar = Display.hpUI.hpBar;
        Display.hpUI.Attack(100, attackCheck: false);
        // One hit drains one percent per frame, and three hits three.
        Display.hpUI.Attack(80, attackCheck: true);
        Host.Step();
        Assert.Equal(0.99f, bar.FillAmount, 3);
        Display.hpUI.Attack(60, attackCheck: true);
        Display.hpUI.Attack(50, attackCheck: true);
        Host.Step();
        Assert.Equal(0.96f, bar.FillAmount, 3);
        var normalColour = Display.hpUI.hpColor.Color;
        Host.Run(2);
        Assert.Equal(0.5f, bar.FillAmount, 3);

        // Without a hit, the bar changes at once. Below one half it has another colour.
        Display.hpUI.Attack(49, attackCheck: false);
        Assert.Equal(0.49f, bar.FillAmount, 3);
        Assert.NotEqual(normalColour, Display.hpUI.hpColor.Color);
    }

    [Theory]
    [InlineData(10)]
    [InlineData(60)]
    public void The_health_bar_drains_equally_fast_at_any_frame_rate(int framesPerSecond)
    {
        Display.hpUI.Attack(100, attackCheck: false);
        Display.hpUI.Attack(0, attackCheck: true);
        for (var i = 0; i < framesPerSecond; i++)
            Host.Step(1f / framesPerSecond);

        // After one second. A single hit drains 60 percent of the bar in that time.
        Assert.Equal(0.4f, Display.hpUI.hpBar.FillAmount, 2);
    }

    [Fact]
    public void A_hit_tints_the_screen_for_half_a_second()
    {
        Display.Damage(isPosition: false);
        Host.Run(0.25);
        Assert.InRange(Screens.GetUI<AttackedUI>(false)!.Rect.Opacity, 0.4f, 0.6f);
        // Another hit in that time doesn't extend it.
        Display.Damage(isPosition: false);
        Host.Run(0.3);
        Assert.False(Screens.IsOpen(eUItype.AttackedUI));
    }

    [Theory]
    [InlineData(30, 0, "red")]
    [InlineData(30, 15, "FF8020")]
    [InlineData(30, 16, "white")]
    [InlineData(30, -1, "white")]
    [InlineData(1, 1, "white")]
    public void Low_ammunition_is_shown(int magazine, int rounds, string color)
    {
        const int slot = 0;
        var rifle = Own.Inven!.Weapons[slot]!;
        rifle._Data.Magazine = magazine;
        rifle.CurrentMagazine = rounds;
        rifle.ExtraBullet = 90;
        Display.weaponInfoUI.SetBulletCount(rifle, slot);
        var text = Display.weaponInfoUI.BulletCount[slot];
        Assert.True(Color.TryParse(color, out var expected));
        Assert.Equal((rounds.ToString(), "/ 90"), (text.Value, Display.weaponInfoUI.ReserveCount[slot].Value));
        Assert.InRange(Math.Abs(expected.G - text.Color.G) + Math.Abs(expected.B - text.Color.B), 0, 0.01f);
    }

    [Fact]
    public void Empty_slots_show_their_weapon_type()
    {
        var panel = Display.weaponInfoUI;
        string Shown()
        {
            var slots = panel.Weapons.Select((slot, i) => (slot.Active, IsCovered: panel.BlindImg[i].Active));
            return string.Join(' ', slots.Select(slot => slot switch
            {
                (Active: false, _) => "-",
                (_, IsCovered: true) => "covered",
                _ => "full",
            }));
        }

        // The last three slots are grenades. One of them is visible: the first that isn't empty, or else the first.
        Assert.Equal("full full full full - -", Shown());
        var weapons = Own.Inven!.Weapons;
        panel.SetWeaponData([weapons[0], null, null, null, weapons[4], weapons[5]], []);
        Assert.Equal("full covered covered - full -", Shown());
        panel.SetWeaponData(new Weapon?[6], []);
        Assert.Equal("covered covered covered covered - -", Shown());
        // The knife has no count, so the third one is that of the first grenade.
        Assert.Equal(("-", "/ -", "-"),
            (panel.BulletCount[0].Value, panel.ReserveCount[0].Value, panel.BulletCount[2].Value));

        // Sniper matches only have the main weapon and the knife.
        panel.SetModeInit(EGameModeType.MODETYPE_SNIPER);
        panel.SetWeaponData([weapons[0], null, weapons[2], null, null, null], []);
        Assert.Equal("full - full - - -", Shown());
    }

    [Fact]
    public void Buttons_switch_to_the_other_gun_and_the_next_grenade()
    {
        // The slots: main weapon, pistol, knife, and three kinds of grenades. One button is for guns, one for grenades.
        const int main = 0, pistol = 1, firstGrenade = 3, secondGrenade = 4, thirdGrenade = 5;
        var buttons = Display.weaponChangeUI;
        string Shown() => string.Concat(buttons.Buttons.Select((b, i) => b.Active ? i.ToString() : ""));

        var weapons = Own.Inven!.Weapons;
        var last = weapons[thirdGrenade];
        weapons[thirdGrenade] = null;
        buttons.SetWeaponeChange(weapons);
        Assert.Equal("13", Shown());
        buttons.Touch_WeaponeSelectButton(pistol, null);
        Assert.Equal("03", Shown());
        buttons.Touch_WeaponeSelectButton(firstGrenade, null);
        Assert.Equal("04", Shown());
        buttons.Touch_WeaponeSelectButton(secondGrenade, null);
        Assert.Equal("03", Shown());

        // SetWeaponeChange begins anew with the main weapon in the hand, so the pistol has a button again. The second
        // grenade is used up, so the third one comes after the first.
        weapons[thirdGrenade] = last;
        buttons.SetWeaponeChange(weapons);
        weapons[secondGrenade]!.CurrentMagazine = 0;
        buttons.Touch_WeaponeSelectButton(firstGrenade, null);
        Assert.Equal("15", Shown());

        // The player has no second grenade. The button of the third one stays when the main weapon is drawn.
        buttons.SetWeaponeChange([weapons[main], weapons[pistol], null, weapons[firstGrenade], null, last]);
        buttons.Touch_WeaponeSelectButton(firstGrenade, null);
        buttons.Touch_WeaponeSelectButton(main, null);
        Assert.Equal("15", Shown());

        // With only the main weapon, there is nothing to change to.
        buttons.SetWeaponeChange([weapons[main], null, null, null, null, null]);
        Assert.Equal("", Shown());
        buttons.Touch_WeaponeSelectButton(pistol, null);
        Assert.Equal("", Shown());
    }

    [Fact]
    public void A_grenade_button_switches_to_the_next_grenade_with_ammunition()
    {
        var button = SceneObject.Create("Button").Add<WeaponeInfo_Grenede>();
        button.GrenedeButton = KeyEvent.Weapon5;
        Host.Step();
        // The key that the button holds while it is pressed.
        KeyEvent Press()
        {
            button.DoGrenedeButton();
            var held = Array.FindIndex(InputManager.Get, k => k);
            Host.Step();
            button.UpGrenedeButton();
            Host.Step();
            return held < 0 ? KeyEvent.None : (KeyEvent)held;
        }

        var weapons = Own.Inven!.Weapons;
        weapons[4]!.CurrentMagazine = 0;
        // The first press always selects the button's own grenade, even if none is left.
        Assert.Equal(KeyEvent.Weapon5, Press());
        Assert.Equal(KeyEvent.Weapon6, Press());
        weapons[5]!.CurrentMagazine = 0;
        Assert.Equal(KeyEvent.Weapon4, Press());
        weapons[3]!.CurrentMagazine = 0;
        Assert.Equal(KeyEvent.None, Press());
        weapons[4]!.CurrentMagazine = 1;
        Assert.Equal(KeyEvent.Weapon5, Press());
    }

    [Fact]
    public void The_scoreboard_ranks_each_team()
    {
        var players = Dummies;
        // P0 to P2 are blue, P3 and P4 are red. Equal players keep their order.
        int[] kills = [2, 5, 5, 9, 1];
        for (var i = 0; i < kills.Length; i++)
        {
            players[i].PlayData.KillCount = kills[i];
            players[i].PlayData.TeamFlag = i < 3 ? eTEAMFLAG.BLUETEAM : eTEAMFLAG.REDTEAM;
            players[i].Nickname = "P" + i;
        }

        // Each visible row as index:name#rank. The second team begins at row 8.
        string Shown() => string.Join(' ', Display.scoreUI.table.scoreItems
            .Select((r, i) => r.Owner.Active ? $"{i}:{r.user!.Nickname}#{r.user.PlayData.Rank}" : "")
            .Where(r => r != ""));

        Display.scoreUI.Init(EGameModeType.MODETYPE_TEAMSLAYER,
            new() { [eTEAMFLAG.BLUETEAM] = players[..3], [eTEAMFLAG.REDTEAM] = players[3..5] });
        Assert.Equal("0:P1#1 1:P2#2 2:P0#3 8:P3#1 9:P4#2", Shown());
        Assert.True(Display.scoreUI.table.teamBG.Active && !Display.scoreUI.table.indiBG.Active);

        var everybody = new Dictionary<eTEAMFLAG, List<Character>> { [eTEAMFLAG.INDIVIDUAL] = [Own, .. players[..5]] };
        Own.PlayData.KillCount = 3;
        players[3].PlayData.KillCount = 12;
        Display.scoreUI.Init(EGameModeType.MODETYPE_SINGLE, everybody);
        Assert.Equal("0:P3#1 1:P1#2 2:P2#3 3:Recruit#4 4:P0#5 5:P4#6", Shown());
        string Digits(Transform holder) =>
            string.Concat(holder.Children.Select(c => c.Owner.Get<Image>()!.Sprite!.Name[^1]));
        Assert.Equal(("003", "012"),
            (Digits(Display.miniScoreUI.SingleUI.uiKillCnt), Digits(Display.miniScoreUI.SingleUI.uiTopCnt)));

        Assert.False(Display.scoreUI.table.rightHeadings.Active);
        Display.scoreUI.Init(EGameModeType.MODETYPE_SINGLE,
            new() { [eTEAMFLAG.INDIVIDUAL] = [.. players, .. players] });
        Assert.True(Display.scoreUI.table.rightHeadings.Active, "the ninth player stands in the right half");

        Display.scoreUI.Init(EGameModeType.MODETYPE_SURVIVOR, everybody);
        Assert.Equal("", Shown());
    }

    [Fact]
    public void Old_lines_of_the_kill_feed_make_room_and_all_disappear()
    {
        var players = Dummies;
        var feed = Display.killLogUI;
        string Victims() => string.Join(' ', feed.killLogItems.Select(l => l.Owner.Active ? l.uiVictim.Value : "-"));
        for (var i = 0; i < 5; i++)
        {
            players[i].Nickname = "P" + i;
            // The last one died outside the safe zone. The feed calls this killer "Magnetic".
            feed.SetKillLogData(i == 4 ? null : Own, players[i], "M18_Smoke");
            Host.Run(0.5);
        }

        // There are four lines, so the fifth death replaces the first one.
        Assert.Equal("P4 P1 P2 P3", Victims());
        Assert.Equal("Magnetic", feed.killLogItems[0].uiKiller.Value);
        // All grenades share a picture here.
        Assert.EndsWith("Ingame_M67", feed.killLogItems[0].weaponImg.Sprite!.Name);
        // Each line disappears after three seconds. After this wait, P1 died 3.6 seconds ago, P2 3.1 and P3 2.6.
        Host.Run(1.6);
        Assert.Equal("P4 - - P3", Victims());
        Host.Run(1.5);
        Assert.Equal("- - - -", Victims());
    }

    [Theory]
    [InlineData(600, "10:00")]
    [InlineData(65, "1:05")]
    [InlineData(0, "0:00")]
    [InlineData(-3, "0:00")]
    public void The_clock_counts_down_to_zero(float seconds, string expected)
    {
        // Half a second more, so that the exact frame time doesn't matter.
        Display.miniScoreUI.StartTimeUI(seconds + 0.5f);
        Host.Step();
        Assert.Equal(expected, Display.miniScoreUI.SingleUI.uiTime.Value);
    }

    [Fact]
    public void An_enemy_under_the_crosshair_turns_it_red_and_shows_a_name()
    {
        var target = Dummies[0];
        target.PlayData.TeamFlag = eTEAMFLAG.REDTEAM;
        target.SetPosition(Place + Own.Transform.Forward * 3);
        Host.Run(0.5);
        var chest = target.Transform.Position + new Vector3(0, 1.2f, 0);
        var direction = chest - View.Transform.Position;
        var pitch = -Angles.Degrees(MathF.Asin(direction.Y / direction.Length()));
        var yaw = Angles.Degrees(MathF.Atan2(direction.X, direction.Z));
        View.RotateValue(pitch, yaw);
        Host.Run(0.1);
        Assert.Equal(Theme.Color("aimEnemy"), Display.aimUI.AimTop.Color);
        Assert.True(target.m_nickUI!.Active);

        Own.PlayData.TeamFlag = eTEAMFLAG.REDTEAM;
        Host.Step();
        Assert.Equal(Theme.Color("aim"), Display.aimUI.AimTop.Color);
        Assert.False(target.m_nickUI!.Active);
    }

    [Fact]
    public void Touch_controls_only_appear_on_touch_devices()
    {
        Assert.False(Display.TouchControls.Active);
        eGameButtonType[] touchButtons =
        [
            eGameButtonType.Shot, eGameButtonType.Reload, eGameButtonType.Sit, eGameButtonType.Jump,
            eGameButtonType.Zoom, eGameButtonType.Interaction, eGameButtonType.Walk, eGameButtonType.Reverse,
            eGameButtonType.Move, eGameButtonType.Shot2,
        ];
        Assert.All(touchButtons,
            button => Assert.True(Display.SettingButtons[(int)button].IsWithin(Display.TouchControls)));
    }

    [Fact]
    public void Developers_can_switch_parts_of_a_match_off_and_on()
    {
        var panel = Screens.Open<TurnOff_UI>()!;
        var map = SceneObject.FindOne<SceneMap>()!;
        var models = Dummies[0].Owner.GetAllBelow<ModelRenderer>();
        Host.Step();
        void PressAll()
        {
            panel.TurnOffMapMesh();
            panel.TurnOffCharacterMesh();
            panel.TurnOffSound();
            panel.TurnOffEffect();
            panel.TurnOffGameUI();
        }

        PressAll();
        Assert.All(panel.labels, l => Assert.StartsWith("TurnOn", l.Value));
        Assert.False(map.Enabled || models.Exists(m => m.Enabled) || TurnOff_UI.SoundOn || TurnOff_UI.EffectOn
            || Display.Owner.IsShown);
        Assert.True(panel.Owner.IsShown);
        PressAll();
        Assert.All(panel.labels, l => Assert.StartsWith("TurnOff", l.Value));
        Assert.True(map.Enabled && models.TrueForAll(m => m.Enabled) && TurnOff_UI.SoundOn && TurnOff_UI.EffectOn
            && Display.Owner.IsShown);
    }
}
