using System.Numerics;

namespace Ironveil.Tests;

/// <summary>Fingers on a phone's screen: the stick that moves the player, and dragging.</summary>
public class TouchTests : MatchFixture
{
    readonly JoyStickUI stick;

    public TouchTests()
    {
        App.Platform = PlatformKind.Phone;
        Provide("Stick.xml", """
            <Screen class="JoyStickUI">
              <Panel at="200 700" size="200 200" field="background">
                <Panel at="60 60" size="80 80" field="pointer" class="ButtonInput" Key="Joystick"/>
              </Panel>
            </Screen>
            """);
        stick = SceneObject.Copy(Assets.Load<SceneObject>("Stick")!, Screens.MainCanvas.Transform).Get<JoyStickUI>()!;
        // Never shown; only its values matter here.
        var options = new SceneObject("Options");
        stick.option = options.Add<OptionUI>();
        Host.Step();
        Assert.Empty(Errors);
    }

    /// <summary>Runs one frame with touches, each written as "id phase x y".</summary>
    void Touch(params string[] fingers)
    {
        foreach (var finger in fingers)
        {
            var words = finger.Split(' ');
            var position = new Vector2(int.Parse(words[2]), int.Parse(words[3]));
            Player.AddTouch(new Touch(int.Parse(words[0]), position, default, Enum.Parse<TouchPhase>(words[1])));
        }

        Host.Step();
    }

    [Fact]
    public void The_stick_appears_under_a_finger_and_follows_it()
    {
        Touch("3 Began 500 300");
        Assert.Equal(TouchUseFlag.JOYSTICK, InputManager.IsFingerUsed(3));
        Assert.Equal(new Vector2(500, 300), Place(stick.background));

        // A small movement doesn't count, and the handle stays within 100 points of the stick's middle.
        Touch("3 Moved 500 319");
        Assert.Equal(default, stick.Direction);
        Assert.Equal(new Vector2(500, 319), Place(stick.pointer));

        Touch("3 Moved 900 300");
        Assert.Equal(Vector2.UnitX, stick.Direction);
        Assert.Equal(new Vector2(600, 300), Place(stick.pointer));

        // A second finger can't take the stick.
        Touch("3 Stationary 900 300", "4 Began 400 300");
        Assert.Equal(Vector2.UnitX, stick.Direction);
        Assert.Equal(TouchUseFlag.NONE, InputManager.IsFingerUsed(4));

        static Vector2 Place(UiRect rect) => new(MathF.Round(rect.Position.X), MathF.Round(rect.Position.Y));
    }

    [Theory]
    [InlineData(TouchPhase.Ended)]
    [InlineData(TouchPhase.Canceled)]
    public void A_finger_lifted_from_the_stick_can_turn_the_view(TouchPhase end)
    {
        Touch("3 Began 500 300");
        Touch("3 Moved 500 500");
        Assert.Equal(Vector2.UnitY, stick.Direction);
        Touch($"3 {end} 500 500");
        Assert.Equal(default, stick.Direction);
        Assert.Equal(TouchUseFlag.NONE, InputManager.IsFingerUsed(3));

        // The stick doesn't take fingers high up on the screen, so the same finger is free to turn the view there.
        Touch("3 Began 500 900");
        Assert.Equal(TouchUseFlag.NONE, InputManager.IsFingerUsed(3));
    }

    const int LeftHalf = (int)JoyStickUI.TouchPart.Left, RightHalf = (int)JoyStickUI.TouchPart.Right;

    /// <summary>
    /// A stick on the left takes fingers in the left half of the screen, which is 1920 wide, up to a height of 702. A
    /// stick on the right takes all others.
    /// </summary>
    [Theory]
    [InlineData(LeftHalf, 900, 700, true)]
    [InlineData(LeftHalf, 900, 710, false)]
    [InlineData(LeftHalf, 1000, 300, false)]
    [InlineData(RightHalf, 900, 710, true)]
    [InlineData(RightHalf, 900, 300, false)]
    [InlineData(RightHalf, 1000, 300, true)]
    public void The_stick_only_takes_fingers_in_its_part_of_the_screen(int half, int x, int y, bool isTaken)
    {
        stick.isLeft = half;
        Touch($"0 Began {x} {y}");
        Assert.Equal(isTaken, InputManager.IsFingerUsed(0) == TouchUseFlag.JOYSTICK);
    }

    [Fact]
    public void A_fixed_stick_has_to_be_touched_at_its_handle()
    {
        const int fixedStick = 1;
        stick.option!.JoystickMode = fixedStick;
        Touch("5 Began 600 500");
        Assert.Equal(TouchUseFlag.NONE, InputManager.IsFingerUsed(5));
        Touch("5 Ended 600 500");

        // The handle is at 300, 280.
        var home = stick.background.Position;
        Touch("5 Began 300 280");
        Assert.Equal(TouchUseFlag.JOYSTICK, InputManager.IsFingerUsed(5));
        Assert.Equal(home, stick.background.Position);
        Touch("5 Moved 300 980");
        Assert.Equal(1, stick.Direction.Y, 2);
        Assert.True(InputManager.GetKey(KeyEvent.Joystick));
    }

    [Fact]
    public void The_finger_that_turns_the_view_does_not_move_the_player()
    {
        InputManager.SetFingerUse(TouchUseFlag.CAMERA, 2);
        Touch("2 Began 500 300");
        Assert.Equal(TouchUseFlag.CAMERA, InputManager.IsFingerUsed(2));
        InputManager.ClearTouchEvent();
        Assert.Equal(TouchUseFlag.NONE, InputManager.IsFingerUsed(2));
    }

    [Fact]
    public void A_finger_drags_from_its_first_movement()
    {
        // Each finger with its drag state and start. The state is -1 before the first movement, 0 after it and 1 while
        // dragging.
        string State()
        {
            TouchManager.inst.UpdateTouch();
            return string.Join(' ',
                TouchManager.inst.Touches.Select(t => $"{t.Key}:{t.Value.dragState}@{t.Value.startPosition.X}"));
        }

        Touch("1 Began 10 0");
        Assert.Equal("1:-1@10", State());
        Touch("1 Stationary 10 0");
        Assert.Equal("1:-1@10", State());
        Touch("1 Moved 14 0");
        Assert.Equal("1:0@14", State());
        Touch("1 Moved 18 0", "2 Began 50 0");
        Assert.Equal("1:1@14 2:-1@50", State());

        // When a finger is lifted, the stick or the view marks it like this, so that its next touch starts anew.
        // Finger 2 is forgotten, because it no longer has a touch.
        TouchManager.inst.AddSafelyRemoveTouch(1);
        Touch("1 Began 30 0");
        Assert.Equal("1:-1@30", State());
        Touch();
        Assert.Equal("", State());
        Assert.Equal(0, TouchManager.inst.TouchCount);
    }
}
