using System.Numerics;

namespace Ironveil.Tests;

/// <summary>The editor for the touch buttons, opened in a match on a phone.</summary>
public class ButtonLayoutTests() : PracticeFixture(platform: PlatformKind.Phone)
{
    static InGameUI Display => InGameUI.instance!;

    ButtonSettingUI Open()
    {
        Display.optionUI.OnClick_ButtonSetting();
        Host.Run(0.5);
        return Screens.GetOpen<ButtonSettingUI>()!;
    }

    /// <param name="to">The position on the screen. With null, the button is only clicked.</param>
    void Drag(ButtonSettingDrag button, Vector2? to)
    {
        var from = ((UiRect)button.Transform).ToScreen(default);
        Player.PointAt(from);
        Host.Step();
        Player.Press(Key.MouseLeft);
        Host.Step();
        Player.PointAt(to ?? from);
        Host.Step();
        Player.Release(Key.MouseLeft);
        Host.Run(0.1);
    }

    [Fact]
    public void The_default_layout_matches_the_HUD()
    {
        var template = Assets.Load<SceneObject>("UI/InGame/InGameUI")!.Get<InGameUI>()!;
        // Only the default layout is stored, and not yet the player's own.
        Assert.True(Preferences.Has("ShotPosX2_0") && !Preferences.Has("ShotPosX2_1"));
        Assert.Equal(template.SettingButtons.Select(b => b.Transform.LocalPosition),
            Display.SettingButtons.Select(b => b.Transform.LocalPosition));
    }

    [Fact]
    public void Changes_to_position_size_and_visibility_apply_once_saved()
    {
        var editor = Open();
        var stick = editor.Buttons[(int)eGameButtonType.Move];
        var jump = editor.Buttons[(int)eGameButtonType.Jump];
        Drag(editor.Buttons[(int)eGameButtonType.UseInfo], new Vector2(1440, 972));
        Drag(stick, new Vector2(1500, 800));
        Drag(jump, null);
        // The numbers for a scale of 1 and full opacity.
        Assert.Equal(("50", "100"), (editor.uiScaleCount.Value, editor.uiOpacityCount.Value));
        // The jump button becomes as large as possible, nearly transparent, and hidden. OnClick_Scale is the plus
        // button, which moves the slider from 0.98 to its end.
        const int hidden = 1;
        const float largestScale = 2.95f, lowestOpacity = 0.2f;
        editor.scaleSlider.Value = 0.98f;
        editor.OnClick_Scale(true);
        editor.opacitySlider.Value = 0;
        editor.OnClick_Hide(hidden);
        editor.OnClick_Save(true);
        Screens.CloseUI(eUItype.TextUI);

        // The panel of the player belongs to the left side. Beyond the middle (960), it lags behind the pointer by a
        // quarter of the way (ButtonSettingDrag.Lag). The saved position counts from the middle of its parent, which
        // the template puts at 288: 960 + 480 * 3 / 4 - 288 = 1032.
        Assert.Equal(1032, Preferences.GetFloat("UseInfoPosX2_1"));
        Assert.Equal(largestScale, Preferences.GetFloat("JumpScale2_1"), 0.001f);
        Assert.Equal(lowestOpacity, Preferences.GetFloat("JumpOpacity2_1"));
        Assert.False(Display.SettingButtons[(int)eGameButtonType.Jump].Active);
        const int rightSide = 2;
        Assert.Equal(rightSide, Display.joystickUI.isLeft);

        // A reset that isn't saved changes nothing.
        Open().Onclick_Reset();
        Assert.False(jump.isHide);
        editor.OnClick_Close(false);
        Open();
        Assert.True(jump.isHide);
    }

    [Fact]
    public void In_a_wide_window_buttons_appear_in_the_match_where_the_editor_shows_them()
    {
        var window = new Vector2(2400, 1080);
        ButtonSettingUI OpenWide()
        {
            var opened = Open();
            // In the game, drawing a frame gives new screens the size of the window. Nothing is drawn here.
            WindowSized.Fit(window);
            return opened;
        }

        WindowSized.Fit(window);
        Vector3[] PositionsInMatch() => [.. Display.SettingButtons.Select(b => b.Transform.Position)];
        var positions = PositionsInMatch();
        var editor = OpenWide();
        Assert.Equal(positions, editor.Buttons.Select(b => b.Transform.Position));
        editor.OnClick_Close(false);
        Assert.Equal(positions, PositionsInMatch());

        editor = OpenWide();
        Drag(editor.Buttons[(int)eGameButtonType.WeaponInfo], new Vector2(700, 500));
        editor.OnClick_Save(true);
        Screens.CloseUI(eUItype.TextUI);
        Assert.Equal(new Vector3(700, 500, 0),
            Display.SettingButtons[(int)eGameButtonType.WeaponInfo].Transform.Position);
    }

    [Fact]
    public void The_back_key_opens_and_closes_the_menu()
    {
        PressBack();
        Assert.True(Display.optionUI.exitPopup.IsShown);
        PressBack();
        Assert.False(Display.optionUI.exitPopup.Active || View.BlockRotate);

        // The menu can also be opened with its button.
        Display.optionUI.OnClick_OpenPopUp();
        PressBack();
        Assert.False(Display.optionUI.exitPopup.Active || View.BlockRotate);
    }

    [Fact]
    public void The_back_key_closes_the_editor_and_not_the_options_below()
    {
        Display.optionUI.SetModuleOnOff(true);
        Open();
        PressBack();
        Assert.Equal((false, true, false), (Screens.IsOpen(eUItype.ButtonSettingUI),
            Display.optionUI.module.IsShown, Display.optionUI.exitPopup.Active));
    }

    void PressBack()
    {
        Player.Press(Key.Escape);
        Host.Step();
        Player.Release(Key.Escape);
        Host.Step();
    }
}

/// <summary>A rifle in loadout A and a sniper rifle in loadout B, which can both aim.</summary>
public class AimButtonTests() : PracticeFixture(dummies: 0, PlatformKind.Phone, "KESTREL 7", "HERON 50")
{
    bool IsShownWith(Inventory.TypeValue set)
    {
        Own.Inven!.ChangeType(set);
        Own.Inven.Revive();
        Host.Run(1.5);
        return InGameUI.instance!.SettingButtons[(int)eGameButtonType.Zoom].Active;
    }

    [Fact]
    public void A_hidden_button_stays_hidden_with_every_weapon()
    {
        Assert.True(IsShownWith(Inventory.TypeValue.A) && IsShownWith(Inventory.TypeValue.B));
        InGameUI.instance!.optionUI.OnClick_ButtonSetting();
        var editor = Screens.GetOpen<ButtonSettingUI>()!;
        editor.Buttons[(int)eGameButtonType.Zoom].isHide = true;
        editor.OnClick_Save(true);
        Assert.False(IsShownWith(Inventory.TypeValue.A) || IsShownWith(Inventory.TypeValue.B));
    }
}

/// <summary>The same loadouts on a desktop.</summary>
public class LoadoutKeyTests() : PracticeFixture(dummies: 0, PlatformKind.Desktop, "KESTREL 7", "HERON 50")
{
    [Fact]
    public void A_key_opens_the_loadouts_and_a_digit_selects_one()
    {
        foreach (var key in (Key[])[Key.B, Key.Escape, Key.B, Key.Digit2])
        {
            Player.Press(key);
            Host.Step();
            Player.Release(key);
            Host.Run(1.5);
        }

        Assert.Equal(("HERON 50", true), (Own.Inven!.CurrentWeapon!.OriginName, Input.PointerLocked));
    }
}
