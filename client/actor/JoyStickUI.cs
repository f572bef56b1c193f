using System.Numerics;

namespace Ironveil.Client;

/// <summary>The stick on the screen that moves the player.</summary>
public class JoyStickUI : Component
{
    public enum TouchPart
    {
        None = 0,
        Left = 1,
        Right = 2,
    }

    public UiRect background = null!;
    public UiRect pointer = null!;

    /// <summary>Dead zone in pixels.</summary>
    public float MinPixel = 20;

    /// <summary>Side of the screen: 1 left, 2 right.</summary>
    [NotStored] public int isLeft = 1;

    /// <summary>Length 1, or zero: x sideways, y forward.</summary>
    public Vector2 Direction { get; private set; }

    public void MoveStick(TouchPart part, bool AlwaysOn)
    {
    }

    /// <summary>Whether a place on the screen, in pixels, belongs to the stick's side.</summary>
    public bool IsLeft(Vector2 position) => false;

    public void ReleaseJoystick()
    {
    }
}
