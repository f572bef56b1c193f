namespace Ironveil.Client;

/// <summary>A control on the screen that presses a logical key.</summary>
public class ButtonInput : Component, IPointerDown, IPointerUp
{
    public KeyEvent Key = KeyEvent.None;

    /// <summary>Pointer events do nothing: the control's owner presses the key.</summary>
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

    /// <summary>Presses a key, unless the control holds its own already.</summary>
    /// <param name="key"><see cref="KeyEvent.None"/> for the control's own.</param>
    public void Down(KeyEvent key)
    {
        if (InputManager.Get[(int)Key])
            return;

        var pressed = (int)(key == KeyEvent.None ? Key : key);
        InputManager.Get[pressed] = true;
        InputManager.GetDown[pressed] = true;
    }

    /// <summary>Lets a key go, if the control holds its own.</summary>
    /// <param name="key"><see cref="KeyEvent.None"/> for the control's own.</param>
    public void Up(KeyEvent key)
    {
        if (!InputManager.Get[(int)Key])
            return;

        var released = (int)(key == KeyEvent.None ? Key : key);
        InputManager.Get[released] = false;
        InputManager.GetUp[released] = true;
    }

    /// <summary>Drops the control's own key: nobody sees that it was let go.</summary>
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
