namespace Ironveil.Client;

/// <summary>
/// The state of the game's logical keys. Controls on the screen set them; on a desktop each also follows a key or a
/// mouse button.
/// </summary>
public partial class InputManager : MonoSingleTon<InputManager>
{
    static readonly int KeyCount = Util.GetEnumCount<KeyEvent>();

    /// <summary>Which finger steers what; -1 for none. In this order a finger is looked up.</summary>
    static readonly Dictionary<TouchUseFlag, int> TouchInUseInfo = new() { [TouchUseFlag.JOYSTICK] = -1, [TouchUseFlag.CAMERA] = -1 };

    /// <summary>By <see cref="KeyEvent"/>.</summary>
    [NotStored] public Key[] m_keyList = [];

    static InputManager() => Host.Forgetting += Forget;

    /// <summary>Keys held on the screen, by <see cref="KeyEvent"/>.</summary>
    public static bool[] Get { get; set; } = new bool[KeyCount];

    /// <summary>Pressed in this frame.</summary>
    public static bool[] GetDown { get; set; } = new bool[KeyCount];

    /// <summary>Let go in this frame.</summary>
    public static bool[] GetUp { get; set; } = new bool[KeyCount];

    /// <summary>Clears what was pressed and let go when everybody has seen it.</summary>
    protected override int Order => 100;

    protected override void WhenCreated()
    {
        m_keyList = ListKeys();
        Forget();
    }

    static void Forget()
    {
        Get = new bool[KeyCount];
        GetDown = new bool[KeyCount];
        GetUp = new bool[KeyCount];
        ClearTouchEvent();
    }

    protected override void AfterFrame()
    {
        Array.Clear(GetDown);
        Array.Clear(GetUp);
    }

    /// <summary>Held.</summary>
    public static bool GetKey(KeyEvent key) => Get[(int)key] || KeyOf(key) is var bound and not Key.None && Input.IsHeld(bound);

    /// <summary>Pressed in this frame.</summary>
    public static bool GetKeyDown(KeyEvent key) => GetDown[(int)key] || KeyOf(key) is var bound and not Key.None && Input.WasPressed(bound);

    /// <summary>Let go in this frame.</summary>
    public static bool GetKeyUp(KeyEvent key) => GetUp[(int)key] || KeyOf(key) is var bound and not Key.None && Input.WasReleased(bound);

    /// <summary>
    /// The device's key that counts for a logical one now: none on phones, no letters while the player writes, and no
    /// mouse buttons while the pointer is free, since it clicks on controls then.
    /// </summary>
    static Key KeyOf(KeyEvent key)
    {
        if (Util.IsMobile || Instance.OrNull() is not { } manager)
            return Key.None;

        // An open panel takes these first.
        if (FreePointer.AnyShown && key is >= KeyEvent.Weapon1 and <= KeyEvent.Weapon6 or KeyEvent.Chatting or KeyEvent.Ranking)
            return Key.None;

        var bound = manager.m_keyList[(int)key];
        return (bound >= Key.MouseLeft ? Input.PointerLocked : !Focus.IsTyping) ? bound : Key.None;
    }

    /// <summary>What a finger steers.</summary>
    public static TouchUseFlag IsFingerUsed(int fingerIndex)
    {
        foreach (var (use, finger) in TouchInUseInfo)
        {
            if (finger == fingerIndex)
                return use;
        }

        return TouchUseFlag.NONE;
    }

    /// <summary>Gives a finger to the stick or the view; -1 frees it.</summary>
    public static void SetFingerUse(TouchUseFlag currentUse, int fingerID) => TouchInUseInfo[currentUse] = fingerID;

    /// <summary>No finger steers anything.</summary>
    public static void ClearTouchEvent()
    {
        SetFingerUse(TouchUseFlag.JOYSTICK, -1);
        SetFingerUse(TouchUseFlag.CAMERA, -1);
    }
}
