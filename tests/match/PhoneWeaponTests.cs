/*
 * Plays phone matches in four modes and checks which weapon or button a touch reaches. The base
 * constructor starts the match and lets it run for 1.5 seconds before the test body begins. Most
 * tests pick a control through Display, pass it to Tap and compare the weapon name that comes
 * back. The mission test sends its own touch, because it needs the finger still down.
 */
using System.Numerics;

namespace Ironveil.Tests;

/// <summary>On a phone, tapping a slot of the weapon panel draws that weapon.</summary>
public abstract class PhoneWeaponFixture : ServerMatchFixture
{
    protected PhoneWeaponFixture(EGameModeType mode, MAP_INDEX map)
        : base(mode, map, platform: PlatformKind.Phone)
    {
        Start();
        Play(1.5);
    }

    protected const string Knife = "TERN";

    protected static InGameUI Display => InGameUI.instance!;

    protected static string Held => Own.Inven!.CurrentWeapon!.OriginName;

    /// <summary>Taps a control, and returns the weapon that is in the hand afterwards.</summary>
    protected string Tap(SceneObject control)
    {
        var rect = (UiRect)control.Transform;
        // Half the sum of opposite corners is the centre in the rect's own coordinates, so edges
        // at -40 and 60 give 10, which ToScreen then converts.
        var middle = rect.ToScreen(new Vector2(rect.MinX + rect.MaxX, rect.MinY + rect.MaxY) / 2);
        Player.AddTouch(new Touch(1, middle, default, TouchPhase.Began));
        // The frame between the two touches lets the game see the press before the release.
        Host.Step();
        Player.AddTouch(new Touch(1, middle, default, TouchPhase.Ended));
        // Drawing takes time, so Held is read only after two more seconds.
        Play(2);
        return Held;
    }
}

public class PhoneSniperTests() : PhoneWeaponFixture(EGameModeType.MODETYPE_SNIPER, MAP_INDEX.MAP_SNIPER_VALLEY)
{
    [Fact]
    public void After_the_knife_a_tap_draws_the_rifle_again()
    {
        var rifle = Held;
        var slots = Display.weaponInfoUI.Weapons;
        // The elements are evaluated from left to right, so the knife is drawn before the rifle is
        // tapped.
        Assert.Equal([Knife, rifle], [Tap(slots[MatchSlot.Melee]), Tap(slots[MatchSlot.Primary])]);
    }

    [Fact]
    public void There_are_no_buttons_for_weapons_that_the_mode_forbids()
    {
        var buttons = Display.weaponChangeUI.Buttons;
        // The player does carry a grenade, so an empty slot can't be why its button is hidden.
        Assert.NotNull(Own.Inven!.Weapons[MatchSlot.Grenade]);
        var grenadeButtons = buttons[MatchSlot.Grenade..];
        Assert.DoesNotContain(grenadeButtons, button => button.IsShown);
        // Changing weapons must not bring the buttons back.
        Tap(Display.weaponInfoUI.Weapons[MatchSlot.Melee]);
        Tap(Display.weaponInfoUI.Weapons[MatchSlot.Primary]);
        Assert.DoesNotContain(grenadeButtons, button => button.IsShown);
    }
}

public class PhoneEventTests() : PhoneWeaponFixture(EGameModeType.MODETYPE_EVENT, MAP_INDEX.MAP_REPAIRCENTER)
{
    [Fact]
    public void After_a_special_grenade_a_tap_draws_the_ordinary_one_again()
    {
        Display.grenadeModeUI.OnClick_Purchase((int)GrenadeType.SickSheep);
        // The purchase doesn't select the sheep, so this is still the ordinary grenade.
        var grenade = Held;
        const int ordinary = 0, sheep = 2;
        var items = Display.grenadeModeUI.grenadeItem;
        // The sheep is tapped first, so the second tap has to switch back.
        Assert.Equal([GrenadeRules.Sheep, grenade], [Tap(items[sheep].mainObj), Tap(items[ordinary].mainObj)]);
    }

    [Fact]
    public void There_are_no_buttons_for_guns_knives_and_missions()
    {
        eGameButtonType[] useless =
            [eGameButtonType.Main, eGameButtonType.Knife, eGameButtonType.Bomb, eGameButtonType.Interaction];
        Assert.DoesNotContain(useless, type => Display.SettingButtons[(int)type].IsShown);
    }
}

public class PhoneMissionTests() : PhoneWeaponFixture(EGameModeType.MODETYPE_TEAM, MAP_INDEX.MAP_REPAIRCENTER)
{
    [Fact]
    public void The_message_about_a_kill_does_not_cover_the_mission_button()
    {
        Display.killCall.SetActive(true);
        Host.Step();
        // A point of the button that the message would cover, from the bottom left of the screen.
        var missionButton = new Vector2(960, 320);
        Player.AddTouch(new Touch(1, missionButton, default, TouchPhase.Began));
        Host.Step();
        // The finger hasn't been lifted, so the key still counts as held.
        Assert.True(InputManager.GetKey(KeyEvent.Interaction));
    }
}

public class PhoneSurvivalTests() : PhoneWeaponFixture(EGameModeType.MODETYPE_SURVIVOR, MAP_INDEX.MAP_SURVIVAL_DESERT)
{
    [Fact]
    public void After_the_knife_a_tap_draws_the_only_gun_again()
    {
        Own.Inven!.Set("KESTREL 7", MatchSlot.Primary, enchant_grade: 0);
        Own.Inven.SetUI();
        var slots = Display.weaponInfoUI.Weapons;
        // The first tap puts the new gun in the hand, so the last one shows a return from the
        // knife.
        Assert.Equal(["KESTREL 7", Knife, "KESTREL 7"],
            [Tap(slots[MatchSlot.Primary]), Tap(slots[MatchSlot.Melee]), Tap(slots[MatchSlot.Primary])]);
    }
}
