using System.Numerics;

namespace Ironveil.Tests;

/// <summary>A match played with two fingers.</summary>
public class PhoneTests : PracticeFixture
{
    const float Sensitivity = 22;

    /// <summary>
    /// How far the view turns for each pixel that a finger moves. At a sensitivity of 1 it is 0.024 degrees.
    /// </summary>
    const float DegreesPerPixel = Sensitivity * 0.024f;

    readonly Dictionary<int, Vector2> fingers = [];
    float frameTime = 1 / 60f;

    public PhoneTests()
        : base(platform: PlatformKind.Phone)
    {
        // The stick appears where a finger touches the left half of the screen. With 1 it would have a fixed position.
        const int movingStick = 0;
        Own.m_InGameUI!.optionUI.JoystickMode = movingStick;
        View.ScreenSpeed = Sensitivity;
        // An open area, looking north.
        Own.SetPosition(new Vector3(-11.8f, 0, -26.4f), Vector3.Zero);
        View.RotateValue(0, 0);
        Host.Step();
    }

    /// <summary>Runs one frame. Fingers that aren't listed don't move, and null lifts a finger.</summary>
    void Touch(params (int Finger, Vector2? Position)[] moves)
    {
        foreach (var (finger, position) in moves)
        {
            if (position is null)
                Lift(finger);
            else
                PutOrMove(finger, position.Value);
        }

        foreach (var (finger, position) in fingers.Where(f => !moves.Any(m => m.Finger == f.Key)))
            Player.AddTouch(new Touch(finger, position, default, TouchPhase.Stationary));

        Host.Step(frameTime);
    }

    void Lift(int finger)
    {
        fingers.Remove(finger, out var position);
        Player.AddTouch(new Touch(finger, position, default, TouchPhase.Ended));
    }

    void PutOrMove(int finger, Vector2 position)
    {
        var touch = fingers.TryGetValue(finger, out var before)
            ? new Touch(finger, position, position - before, TouchPhase.Moved)
            : new Touch(finger, position, default, TouchPhase.Began);
        fingers[finger] = position;
        Player.AddTouch(touch);
    }

    [Fact]
    public void One_finger_moves_the_player_and_the_other_one_the_view()
    {
        var start = Place;
        Touch((1, new Vector2(300, 300)), (2, new Vector2(1400, 600)));
        Touch((1, new Vector2(300, 340)), (2, new Vector2(1402, 600)));
        Touch((1, new Vector2(300, 420)), (2, new Vector2(1404, 600)));
        for (var i = 0; i < 30; i++)
            Touch((2, new Vector2(1404 + 10 * i, 600)));

        Assert.InRange(Vector3.Distance(start, Place), 1.5, 3);
        // From 1402 to 1694. The first movement only tells a drag from a tap.
        Assert.Equal(292 * DegreesPerPixel, View.Transform.Euler.Y, 0.5);

        Touch((1, null), (2, null));
        Touch();
        var yaw = View.Transform.Euler.Y;
        Host.Run(0.5);
        // At the top of the left half, a finger moves nothing.
        start = Place;
        Touch((2, new Vector2(300, 1000)));
        Touch((2, new Vector2(400, 1000)));
        Touch((2, new Vector2(600, 1000)));
        Assert.Equal((yaw, start), (View.Transform.Euler.Y, Place));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_finger_that_holds_the_view_at_the_end_of_a_match_is_free_in_the_next_one()
    {
        Touch((2, new Vector2(1400, 600)));
        Assert.Equal(TouchUseFlag.CAMERA, InputManager.IsFingerUsed(2));
        Scenes.StartEmpty("");
        Assert.Equal(TouchUseFlag.NONE, InputManager.IsFingerUsed(2));
    }

    [Theory]
    [InlineData("options")]
    [InlineData("button layout")]
    [InlineData("message")]
    public void A_finger_on_an_open_panel_does_not_move_the_player(string panel)
    {
        void Drag()
        {
            for (var i = 0; i < 20; i++)
                Touch((1, new Vector2(300, 300 + 10 * i)));
        }

        // The player is walking when it opens.
        Drag();
        var options = Own.m_InGameUI!.optionUI;
        if (panel == "message")
            Screens.OpenTextUI(Texts.Notice, Texts.ConnectionLost);
        else
            options.SetModuleOnOff(true);

        if (panel == "button layout")
            options.OnClick_ButtonSetting();

        Touch((1, new Vector2(300, 500)));
        for (var i = 0; i < 30; i++)
            Touch();

        var start = Place;
        Touch((1, null));
        Drag();
        Assert.Equal(start, Place);

        Touch((1, null));
        Screens.CloseIfOpen(eUItype.TextUI);
        Screens.CloseIfOpen(eUItype.ButtonSettingUI);
        options.SetModuleOnOff(false);
        Drag();
        Assert.True(Vector3.Distance(start, Place) > 0.5f, "the stick works again");
    }

    [Theory]
    [InlineData(eGameButtonType.Shot2, JoyStickUI.TouchPart.Left)]
    [InlineData(eGameButtonType.Shot, JoyStickUI.TouchPart.Right)]
    public void A_fire_button_on_the_side_of_the_stick_does_not_move_the_player(
        eGameButtonType button, JoyStickUI.TouchPart side)
    {
        var display = Own.m_InGameUI!;
        display.joystickUI.isLeft = (int)side;
        var place = ((UiRect)display.SettingButtons[(int)button].Transform).ToScreen(default);
        var start = Place;
        for (var i = 0; i < 30; i++)
            Touch((1, place + new Vector2(0, -5 * i)));

        Assert.Equal((start, true), (Place, InputManager.GetKey(KeyEvent.Fire)));

        // Another finger can still move the player.
        var free = new Vector2(side == JoyStickUI.TouchPart.Left ? 300 : 1300, 300);
        for (var i = 0; i < 30; i++)
            Touch((2, free + new Vector2(0, 5 * i)));

        Assert.True(Vector3.Distance(start, Place) > 0.5f);
        Assert.True(InputManager.GetKey(KeyEvent.Fire));
    }

    [Fact]
    public void A_slow_phone_turns_the_view_too()
    {
        frameTime = 1 / 8f;
        for (var i = 0; i <= 10; i++)
            Touch((2, new Vector2(1400 + 10 * i, 600)));

        // The first movement only tells a drag from a tap.
        Assert.Equal(90 * DegreesPerPixel, View.Transform.Euler.Y, 0.1);
    }
}
