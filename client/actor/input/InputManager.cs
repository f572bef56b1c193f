using System.Numerics;

namespace Ironveil.Client;

/// <summary>
/// The state of the game's logical keys. Controls on the screen set them. On a desktop, each one also has a key or a
/// mouse button.
/// </summary>
public partial class InputManager : MonoSingleTon<InputManager>
{
    /// <summary>The finger id of a control that no finger uses.</summary>
    public const int NoFinger = -1;

    static readonly int KeyCount = Util.GetEnumCount<KeyEvent>();

    /// <summary>The finger assigned to each control. Fingers are searched in this order.</summary>
    static readonly Dictionary<TouchUseFlag, int> TouchInUseInfo = new()
    {
        [TouchUseFlag.JOYSTICK] = NoFinger,
        [TouchUseFlag.CAMERA] = NoFinger,
    };

    /// <summary>Indexed by <see cref="KeyEvent"/>.</summary>
    [NotStored] public Key[] m_keyList = [];

    static InputManager() => Host.Resetting += Forget;

    /// <summary>The keys held by controls on the screen, by <see cref="KeyEvent"/>.</summary>
    public static bool[] Get { get; set; } = new bool[KeyCount];

    /// <summary>The keys pressed in this frame.</summary>
    public static bool[] GetDown { get; set; } = new bool[KeyCount];

    /// <summary>The keys released in this frame.</summary>
    public static bool[] GetUp { get; set; } = new bool[KeyCount];

    /// <summary>Runs last, to reset the pressed and released keys after everybody has read them.</summary>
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

    /// <summary>Whether the key is held.</summary>
    public static bool GetKey(KeyEvent key) => Get[(int)key] || IsBoundKey(key, Input.IsHeld);

    /// <summary>Whether the key was pressed in this frame.</summary>
    public static bool GetKeyDown(KeyEvent key) => GetDown[(int)key] || IsBoundKey(key, Input.WasPressed);

    /// <summary>Whether the key was released in this frame.</summary>
    public static bool GetKeyUp(KeyEvent key) => GetUp[(int)key] || IsBoundKey(key, Input.WasReleased);

    /// <summary>The mouse movement since the key was pressed or released in this frame.</summary>
    public static Vector2 MouseMoveSince(KeyEvent key) => Input.MouseMoveSince(KeyOf(key));

    /// <summary>Whether a logical key has a key of the device that is in the given state.</summary>
    static bool IsBoundKey(KeyEvent key, Func<Key, bool> isInState)
    {
        var bound = KeyOf(key);
        return bound != Key.None && isInState(bound);
    }

    /// <summary>
    /// The device key that currently counts for a logical key: none on phones, no letters while the player is typing,
    /// and no mouse buttons while the pointer is free, because it then clicks on controls.
    /// </summary>
    static Key KeyOf(KeyEvent key)
    {
        if (Util.IsMobile || Instance.OrNull() is not { } manager)
            return Key.None;

        // An open panel handles these keys first.
        var isForPanels = key is >= KeyEvent.Weapon1 and <= KeyEvent.Weapon6 or KeyEvent.Chatting or KeyEvent.Ranking;
        if (isForPanels && FreePointer.AnyShown)
            return Key.None;

        var bound = manager.m_keyList[(int)key];
        var isMouseButton = bound >= Key.MouseLeft;
        var counts = isMouseButton ? Input.PointerLocked : !Focus.IsTyping;
        return counts ? bound : Key.None;
    }

    /// <summary>The control that a finger is used for.</summary>
    public static TouchUseFlag IsFingerUsed(int fingerIndex)
    {
        foreach (var (use, finger) in TouchInUseInfo)
        {
            if (finger == fingerIndex)
                return use;
        }

        return TouchUseFlag.NONE;
    }

    /// <summary>Assigns a finger to the stick or the view; <see cref="NoFinger"/> releases it.</summary>
    public static void SetFingerUse(TouchUseFlag currentUse, int fingerID) => TouchInUseInfo[currentUse] = fingerID;

    /// <summary>Releases all fingers.</summary>
    public static void ClearTouchEvent()
    {
        SetFingerUse(TouchUseFlag.JOYSTICK, NoFinger);
        SetFingerUse(TouchUseFlag.CAMERA, NoFinger);
    }
}
