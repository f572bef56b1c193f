namespace Ironveil.Client;

/// <summary>A control on the screen that presses a logical key.</summary>
public class ButtonInput : Component, IPointerDown, IPointerUp
{
    public KeyEvent Key = KeyEvent.None;

    /// <summary>Whether pointer events are ignored, because other code presses the key.</summary>
    public bool DirectEvent;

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

    /// <summary>Presses a key, unless the control already holds its default key.</summary>
    /// <param name="key"><see cref="KeyEvent.None"/> for the default key of the control.</param>
    public void Down(KeyEvent key)
    {
        if (InputManager.Get[(int)Key])
            return;

        var pressed = (int)(key == KeyEvent.None ? Key : key);
        InputManager.Get[pressed] = true;
        InputManager.GetDown[pressed] = true;
    }

    /// <summary>Releases a key if the control holds its default key.</summary>
    /// <param name="key"><see cref="KeyEvent.None"/> for the default key of the control.</param>
    public void Up(KeyEvent key)
    {
        if (!InputManager.Get[(int)Key])
            return;

        var released = (int)(key == KeyEvent.None ? Key : key);
        InputManager.Get[released] = false;
        InputManager.GetUp[released] = true;
    }

    /// <summary>Drops the control's key without reporting its release.</summary>
    public void Release(KeyEvent key)
    {
        if (!InputManager.Get[(int)Key])
            return;

        InputManager.Get[(int)Key] = false;
        InputManager.GetDown[(int)Key] = false;
        InputManager.GetUp[(int)Key] = false;
    }

    protected override void WhenDisabled() => Release(Key);
}
