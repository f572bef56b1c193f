using System.Numerics;

namespace Ironveil.Tests;

public class KeyTests : MatchFixture
{
    /// <summary>Records the state of a key in each frame: d for pressed, h for held, u for released.</summary>
    sealed class Witness : Component
    {
        [NotStored] public string Seen = "";

        protected internal override void EveryFrame()
        {
            Seen += InputManager.GetKeyDown(KeyEvent.Jump) ? "d" : "";
            Seen += InputManager.GetKey(KeyEvent.Jump) ? "h" : "";
            Seen += InputManager.GetKeyUp(KeyEvent.Jump) ? "u" : "";
            Seen += ".";
        }
    }

    readonly Witness witness;
    readonly ButtonInput button;

    public KeyTests()
    {
        witness = SceneObject.Create("Witness").Add<Witness>();
        var control = SceneObject.Create("Jump", Screens.MainCanvas.Transform);
        ((UiRect)control.Transform).Size = new Vector2(100);
        control.Add<Image>();
        button = control.Add<ButtonInput>();
        button.Key = KeyEvent.Jump;
        Player.PointAt(((UiRect)control.Transform).ToScreen(default));
    }

    string Seen()
    {
        Host.Step();
        var seen = witness.Seen;
        witness.Seen = "";
        return seen;
    }

    [Theory]
    [InlineData(PlatformKind.Desktop, "dh.", "h.", "u.")]
    [InlineData(PlatformKind.Phone, ".", ".", ".")]
    public void Keyboard_keys_work_on_a_desktop(PlatformKind platform, params string[] expected)
    {
        App.Platform = platform;
        Player.Press(Key.Space);
        Assert.Equal(expected[0], Seen());
        Assert.Equal(expected[1], Seen());
        Player.Release(Key.Space);
        Assert.Equal(expected[2], Seen());
        Assert.Equal(".", Seen());
    }

    [Theory]
    [InlineData(PlatformKind.Desktop)]
    [InlineData(PlatformKind.Phone)]
    public void A_touch_button_presses_its_key_once(PlatformKind platform)
    {
        App.Platform = platform;
        Player.Press(Key.MouseLeft);
        Assert.Equal("dh.", Seen());
        button.Down(KeyEvent.None);
        Assert.Equal("h.", Seen());
        Player.Release(Key.MouseLeft);
        Assert.Equal("u.", Seen());
        button.Up(KeyEvent.None);
        Assert.Equal(".", Seen());
    }

    [Fact]
    public void A_touch_button_that_disappears_releases_its_key()
    {
        button.Down(KeyEvent.None);
        button.Owner.SetActive(false);
        Assert.Equal(".", Seen());
    }

    [Fact]
    public void A_touch_button_can_press_several_keys()
    {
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
        Assert.Equal(48, InputManager.Instance.m_keyList.Length);
        AssertParts.Equal((Key.W, Key.Digit6, Key.M, Key.None),
            (KeyFor(KeyEvent.Forward), KeyFor(KeyEvent.Weapon6), KeyFor(KeyEvent.MiniMap), KeyFor(KeyEvent.None)));

        static Key KeyFor(KeyEvent key) => InputManager.Instance.m_keyList[(int)key];
    }
}
