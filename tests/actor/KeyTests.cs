using System.Numerics;

namespace Ironveil.Tests;

/// <summary>
/// The keys of the keyboard and the touch button for jumping. <see cref="KeyEvent.None"/> stands for the key of the
/// button itself.
/// </summary>
public class KeyTests : MatchFixture
{
    /// <summary>
    /// Records the state of the jump key in each frame: d if it went down, h while it is held, u if it went up, and a
    /// full stop for the end of the frame.
    /// </summary>
    sealed class KeyRecorder : Component
    {
        [NotStored] public string States = "";

        protected internal override void EveryFrame()
        {
            States += InputManager.GetKeyDown(KeyEvent.Jump) ? "d" : "";
            States += InputManager.GetKey(KeyEvent.Jump) ? "h" : "";
            States += InputManager.GetKeyUp(KeyEvent.Jump) ? "u" : "";
            States += ".";
        }
    }

    readonly KeyRecorder recorder;
    readonly ButtonInput button;

    public KeyTests()
    {
        recorder = SceneObject.Create("Recorder").Add<KeyRecorder>();
        var control = SceneObject.Create("Jump", Screens.MainCanvas.Transform);
        ((UiRect)control.Transform).Size = new Vector2(100);
        control.Add<Image>();
        button = control.Add<ButtonInput>();
        button.Key = KeyEvent.Jump;
        Player.PointAt(((UiRect)control.Transform).ToScreen(default));
    }

    string StatesInNextFrame()
    {
        Host.Step();
        var states = recorder.States;
        recorder.States = "";
        return states;
    }

    [Theory]
    [InlineData(PlatformKind.Desktop, "dh.", "h.", "u.")]
    [InlineData(PlatformKind.Phone, ".", ".", ".")]
    public void Keyboard_keys_only_work_on_a_desktop(PlatformKind platform, string pressed, string held,
        string released)
    {
        App.Platform = platform;
        Player.Press(Key.Space);
        Assert.Equal(pressed, StatesInNextFrame());
        Assert.Equal(held, StatesInNextFrame());
        Player.Release(Key.Space);
        Assert.Equal(released, StatesInNextFrame());
        Assert.Equal(".", StatesInNextFrame());
    }

    [Theory]
    [InlineData(PlatformKind.Desktop)]
    [InlineData(PlatformKind.Phone)]
    public void A_touch_button_presses_its_key_once(PlatformKind platform)
    {
        App.Platform = platform;
        Player.Press(Key.MouseLeft);
        Assert.Equal("dh.", StatesInNextFrame());
        // Pressing or releasing it a second time changes nothing.
        button.Down(KeyEvent.None);
        Assert.Equal("h.", StatesInNextFrame());
        Player.Release(Key.MouseLeft);
        Assert.Equal("u.", StatesInNextFrame());
        button.Up(KeyEvent.None);
        Assert.Equal(".", StatesInNextFrame());
    }

    [Fact]
    public void A_touch_button_that_disappears_drops_its_key()
    {
        button.Down(KeyEvent.None);
        button.Owner.SetActive(false);
        // It is no longer held, but it doesn't count as released by the player either.
        Assert.Equal(".", StatesInNextFrame());
    }

    [Fact]
    public void A_touch_button_can_release_other_keys()
    {
        // The joystick releases all four directions like this, whether they are held or not. It only works while the
        // button's own key is held.
        button.Up(KeyEvent.Left);
        Assert.False(InputManager.GetKeyUp(KeyEvent.Left));
        button.Down(KeyEvent.None);
        button.Up(KeyEvent.Left);
        Assert.True(InputManager.GetKeyUp(KeyEvent.Left));
        Assert.True(InputManager.GetKey(KeyEvent.Jump));
    }

    [Fact]
    public void The_mouse_only_fires_while_the_pointer_is_locked()
    {
        Player.PointAt(default);
        Player.Press(Key.MouseLeft);
        Host.Step();
        Assert.False(InputManager.GetKey(KeyEvent.Fire));
        Input.PointerLocked = true;
        Assert.True(InputManager.GetKey(KeyEvent.Fire));
    }

    [Fact]
    public void Typing_a_message_does_not_move_the_player()
    {
        var field = SceneObject.Create("Message", Screens.MainCanvas.Transform).Add<InputField>();
        Focus.Set(field);
        Player.Press(Key.W);
        Host.Step();
        Assert.False(InputManager.GetKey(KeyEvent.Forward));
        Focus.Set(null);
        Host.Step();
        Assert.True(InputManager.GetKey(KeyEvent.Forward));
    }

    [Fact]
    public void Every_game_action_has_a_key()
    {
        const int actionCount = 48;
        Assert.Equal(actionCount, InputManager.Instance.m_keyList.Length);
        Assert.Equal(Key.W, KeyFor(KeyEvent.Forward));
        Assert.Equal(Key.Digit6, KeyFor(KeyEvent.Weapon6));
        Assert.Equal(Key.M, KeyFor(KeyEvent.MiniMap));
        Assert.Equal(Key.None, KeyFor(KeyEvent.None));

        static Key KeyFor(KeyEvent key) => InputManager.Instance.m_keyList[(int)key];
    }
}
