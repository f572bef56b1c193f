namespace Ironveil.Client;

/// <summary>A control on the screen that presses a logical key.</summary>
public class ButtonInput : Component, IPointerDown, IPointerUp
{
    /// <summary>The control's own key.</summary>
    public KeyEvent Key = KeyEvent.None;

    /// <summary>Whether pointer events are ignored. No template sets this at the moment.</summary>
    public bool DirectEvent;

    bool IsOwnKeyHeld => InputManager.Get[(int)Key];

    void IPointerDown.OnPointerDown(PointerEvent pointer)
    {
        if (!DirectEvent)
            Down(KeyEvent.None);
    }

    void IPointerUp.OnPointerUp(PointerEvent pointer)
    {
        if (!DirectEvent)
            Up(KeyEvent.None);
    }

    /// <summary>Presses a key. Does nothing while the control's own key is held, whichever key is given.</summary>
    /// <param name="key"><see cref="KeyEvent.None"/> for the control's own key. The game presses no other.</param>
    public void Down(KeyEvent key)
    {
        if (IsOwnKeyHeld)
            return;

        var pressed = (int)(key == KeyEvent.None ? Key : key);
        InputManager.Get[pressed] = true;
        InputManager.GetDown[pressed] = true;
    }

    /// <summary>Releases a key. Does nothing unless the control's own key is held, whichever key is given.</summary>
    /// <param name="key">
    /// <see cref="KeyEvent.None"/> for the control's own key. Only <see cref="JoyStickUI.ReleaseJoystick"/> gives other
    /// keys, which has no effect.
    /// </param>
    public void Up(KeyEvent key)
    {
        if (!IsOwnKeyHeld)
            return;

        var released = (int)(key == KeyEvent.None ? Key : key);
        InputManager.Get[released] = false;
        InputManager.GetUp[released] = true;
    }

    /// <summary>Drops the control's own key without reporting its release.</summary>
    /// <param name="key">Not used.</param>
    public void Release(KeyEvent key)
    {
        if (!IsOwnKeyHeld)
            return;

        InputManager.Get[(int)Key] = false;
        InputManager.GetDown[(int)Key] = false;
        InputManager.GetUp[(int)Key] = false;
    }

    protected override void WhenDisabled() => Release(Key);
}
