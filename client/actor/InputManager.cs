namespace Ironveil.Client;

/// <summary>The state of the game's logical keys: controls on the screen set them, and on a desktop keys and buttons.</summary>
public class InputManager : MonoSingleTon<InputManager>
{
    public static bool[] Get { get; set; } = new bool[48];

    public static bool[] GetDown { get; set; } = new bool[48];

    public static bool[] GetUp { get; set; } = new bool[48];

    public static bool GetKey(KeyEvent key) => false;

    public static bool GetKeyDown(KeyEvent key) => false;

    public static bool GetKeyUp(KeyEvent key) => false;

    /// <summary>What a finger steers.</summary>
    public static TouchUseFlag IsFingerUsed(int fingerIndex) => TouchUseFlag.NONE;

    /// <summary>Gives a finger to the stick or the view; -1 frees it.</summary>
    public static void SetFingerUse(TouchUseFlag currentUse, int fingerID)
    {
    }

    public static void ClearTouchEvent()
    {
    }
}
