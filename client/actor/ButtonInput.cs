namespace Ironveil.Client;

/// <summary>A control on the screen that presses a logical key.</summary>
public class ButtonInput : Component
{
    public KeyEvent Key = KeyEvent.None;

    /// <summary>Pointer events do nothing: the control's owner presses the key.</summary>
    public bool DirectEvent;

    public void Down(KeyEvent key)
    {
    }

    public void Up(KeyEvent key)
    {
    }

    /// <summary>Drops a key without an event.</summary>
    public void Release(KeyEvent key)
    {
    }
}
